import type { Id, TeamRecord } from '@core/records';

/** Returns the id of a team's club. A team that is not linked to a section names its club only in `club`. */
export const clubIdOf = (team: TeamRecord): Id => (team.teamClub ? team.clubId : (team.club?.id ?? team.clubId));

/** Whether a team's name leads to its page. Visitors cannot open that of a hidden team, whose games they still see. */
export const hasPageIn = (club: Id, team: TeamRecord): boolean =>
  clubIdOf(team) === club && team.teamClub?.visibility !== false;
