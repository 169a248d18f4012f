import type { AssociatedTeamRecord, TeamRecord } from '@core/records';
import { plainText } from '@shared/text/plain-text';

/** Lists each team once: first those of the competition that are not in the group, then the group's own. */
export function listedTeams(
  ofCompetition: readonly AssociatedTeamRecord[],
  ofGroup: readonly AssociatedTeamRecord[],
): TeamRecord[] {
  const candidates = ofCompetition.filter(({ teamId }) => !ofGroup.some((member) => member.teamId === teamId));
  const teams = [...candidates, ...ofGroup].flatMap(({ team }) => team ?? []);
  return [...new Map(teams.map((team) => [team.id, team])).values()];
}

export function matchesSearch({ name, editableName, febName, club }: TeamRecord, search: string): boolean {
  return [name, editableName, febName, club?.name].some((text) => plainText(text).includes(plainText(search.trim())));
}
