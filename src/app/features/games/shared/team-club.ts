import { inject } from '@angular/core';
import type { Id, TeamRecord } from '@core/records';
import { staffRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';

/** Returns the id of a team's club. A team that is not linked to a section names its club only in `club`. */
export const clubIdOf = (team: TeamRecord): Id => (team.teamClub ? team.clubId : (team.club?.id ?? team.clubId));

/**
 * Returns the rule by which a team's name leads to its page. Everybody sees the games of a hidden team, but only the
 * club's staff can open its page. A team that the club has deleted keeps its games, but belongs to no section any more.
 * Old teams may lack their `teamClub`.
 */
export function injectTeamPageRule(): (team: TeamRecord) => boolean {
  const authService = inject(AuthService);
  const clubsService = inject(ClubsService);
  return (team) => {
    const isDeleted = !team.teamClub && team.sectionId === null;
    const isHidden = (team.teamClub ?? team).visibility === false;
    const isOwn = clubIdOf(team) === clubsService.getClubId();
    return isOwn && !isDeleted && (!isHidden || authService.hasSomeRole(staffRoles));
  };
}
