import type { GameRecord, Id, OrganizationRecord } from '@core/records';
import { competitionRoles } from '@core/rights';
import type { AuthService } from '@core/services/auth.service';

type Organizer = Pick<OrganizationRecord, 'type' | 'ownerClubId'>;
type Sides = Pick<GameRecord, 'localTeamId' | 'visitorTeamId'>;

/** Only the organizer's own club adds and deletes games. Those of the platform's own organizers can only be viewed. */
export const canScheduleGames = ({ type, ownerClubId }: Organizer, clubId: Id): boolean =>
  type !== 'zaldek' && ownerClubId === clubId;

/** Coaches and coordinators enter the results of their own teams. */
export const mayEditGame = (
  authService: AuthService,
  { localTeamId, visitorTeamId }: Sides,
  { type }: Pick<Organizer, 'type'>,
): boolean =>
  type !== 'zaldek' &&
  (authService.hasSomeRole(competitionRoles) || [localTeamId, visitorTeamId].some((id) => authService.isCoachOf(id)));
