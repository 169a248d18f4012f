import type { Html, Id, ListedMember, SportSectionRecord, TeamTableEntry } from '@core/records';
import type { HeldTeam } from '@core/services/team.service';
import { cleanHtml } from '@shared/text/clean-html';

export interface TeamListRow {
  id: Id;
  name: string;
  description: Html;
  imageId: Id | null;
  owner: boolean;
  visibility: boolean;
  numPlayers: number;
  numCoaches: number;
  players: ListedMember[];
  coaches: ListedMember[];
  seasonId: Id;
  sectionId: Id | null;
  team: HeldTeam;
}

export type SectionRows = Pick<SportSectionRecord, 'id' | 'name' | 'visibility'> & { rows: TeamListRow[] };

export function teamRow(entry: TeamTableEntry, name: string, seasonId: Id): TeamListRow {
  const { team, teamId: id, sectionId, visibility, owner } = entry;
  const { description, imageId, numPlayers, numCoaches, players = [], coaches = [] } = team;
  const fields = { description: cleanHtml(description), imageId, numPlayers, numCoaches, players, coaches };
  return { id, name, owner, visibility, seasonId, sectionId, ...fields, team: { ...team, visibility, owner } };
}

/** Returns one block per section that has rows, in the order of the sections. */
export function bySection(rows: TeamListRow[], sections: SportSectionRecord[]): SectionRows[] {
  return sections
    .map(({ id, name, visibility }) => ({ id, name, visibility, rows: rows.filter((row) => row.sectionId === id) }))
    .filter((section) => section.rows.length);
}
