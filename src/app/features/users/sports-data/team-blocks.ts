/*
 * Turns a person's team entries into the blocks to show, players' first, according to the roles
 * that the viewer holds in each team.
 */
import type { Me, RoleCode, TeamRecord, UserTeamEntry } from '@core/records';
import type { MemberRole } from './sport-positions.service';

export interface TeamBlock {
  team: TeamRecord;
  kind: MemberRole;
  canDelete: boolean;
}

/** Returns the teams in which the viewer may edit a person: a coach their players, a coordinator their coaches too. */
export function teamBlocks(entries: readonly UserTeamEntry[], isAdmin: boolean, viewerRoles: Me['roles']): TeamBlock[] {
  const leads = (code: RoleCode, { team: { id } }: UserTeamEntry) =>
    isAdmin || viewerRoles.some((held) => held.code === code && held.teamRole?.some(({ teamId }) => teamId === id));
  const plays = entries.filter((entry) => entry.player);
  // The set drops repeats and keeps the order of insertion. If the person plays in teams A and B,
  // and the viewer coaches B and coordinates both, the order is B, A.
  const asPlayer = new Set([
    ...plays.filter((entry) => leads('COA', entry)),
    ...plays.filter((entry) => leads('COO', entry)),
  ]);
  const asCoach = entries.filter((entry) => entry.coach && leads('COO', entry));
  const blockOf = (kind: MemberRole) => (entry: UserTeamEntry) => ({
    team: entry.team,
    kind,
    canDelete: leads('COO', entry),
  });
  return [...[...asPlayer].map(blockOf('player')), ...asCoach.map(blockOf('coach'))];
}
