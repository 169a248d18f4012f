import type { Id, OrganizationRecord } from '@core/records';

type Organizer = Pick<OrganizationRecord, 'type' | 'ownerClubId'>;

/** Games of the platform's own organizers can only be viewed. */
export const canEditGames = ({ type }: Pick<Organizer, 'type'>): boolean => type !== 'zaldek';

/** Only the organizer's own club adds and deletes games. */
export const canScheduleGames = (organizer: Organizer, clubId: Id): boolean =>
  canEditGames(organizer) && organizer.ownerClubId === clubId;
