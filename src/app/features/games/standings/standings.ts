import type { Id, PlayoffTieRecord, StandingsRowRecord } from '@core/records';

export type StandingsResponse = { standings: StandingsRowRecord[] } | Record<string, PlayoffTieRecord>;
export type LeagueRow = StandingsRowRecord & { teamPosition: number };

/** Numbers the rows in the platform's order. A row without a team is left out but keeps its position. */
export function leagueRows(response: StandingsResponse): LeagueRow[] {
  const rows = Array.isArray(response.standings) ? response.standings : [];
  return rows.map((row, index) => ({ ...row, teamPosition: index + 1 })).filter(({ team }) => team);
}

/** Moves the ties in which all the viewed teams play to the top, the latest first. */
export function orderedTies(response: StandingsResponse, viewedTeams: readonly Id[]): PlayoffTieRecord[] {
  const ties = (Object.values(response) as PlayoffTieRecord[]).filter((tie) => tie?.team1 && tie.team2);
  const isViewed = ({ team1, team2 }: PlayoffTieRecord) =>
    viewedTeams.length > 0 && viewedTeams.every((id) => id === team1.teamId || id === team2.teamId);
  return [...ties.filter(isViewed).reverse(), ...ties.filter((tie) => !isViewed(tie))];
}
