import type { ClubRecord, Id, SportSectionRecord } from '@core/records';

export type Club = Pick<ClubRecord, 'id' | 'type' | 'clubParent'> & {
  section?: Pick<SportSectionRecord, 'id' | 'sportId'>[];
};

export interface Association {
  isSuper: boolean;
  currentClub: Club;
  /** The club whose team is to be added. */
  club: Club;
  /** The sport of the competition's organizer. */
  sportId: Id;
}

/** Returns the club under whose sections the team is kept. A super administrator acts for the chosen club. */
export const hostOf = ({ isSuper, currentClub, club }: Association): Club =>
  isSuper && currentClub.type !== 'ORG' ? club : currentClub;

/** Decides what the team step offers, given the ids of the host's sections for the sport. */
export function associationRules(association: Association, hostSections: readonly Id[]) {
  const { isSuper, currentClub, club, sportId } = association;
  const host = hostOf(association);
  const isOrganizer = host.type === 'ORG';
  const isMainClub = club.id === host.id;
  const isOrganizersParent = isOrganizer && club.id === host.clubParent;
  const hasSections = hostSections.length > 0;
  const clubSections = (club.section ?? []).filter((section) => section.sportId === sportId).map(({ id }) => id);
  const searched = [...clubSections, ...(isOrganizer ? hostSections : [])];
  return {
    /** The sections whose teams are offered. */
    sectionIds: searched.length ? searched : ['-1'],
    /** The section under which a team is linked or created at first. */
    presetSection: ((isOrganizer || isMainClub) && hostSections.at(0)) || null,
    /** A notice takes the place of the teams. */
    lacksSection: isOrganizersParent && !hasSections,
    offersSection: isOrganizersParent && hostSections.length > 1,
    /** If false, the current club must create a section first. A team of another club needs none. */
    canCreateTeam: club.id !== currentClub.id || hasSections,
    /** If false, only teams marked as `owner` are taken unchanged; the others are linked first. */
    takesAnyTeam: isSuper && !isOrganizer,
  };
}
