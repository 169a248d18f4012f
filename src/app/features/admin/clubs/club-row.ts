import type { ClubRecord, Id } from '@core/records';

/** A club as the list shows it. */
export interface ClubRow extends ClubRecord {
  /** Identifies the logo shown beside the names. */
  image: { item: 'club'; id: Id };
}

export function clubRow(club: ClubRecord): ClubRow {
  return {
    ...club,
    editableName: club.editableName || club.name || club.febName,
    image: { item: 'club', id: club.id },
  };
}

declare module '@core/services/app.service' {
  interface AppEvents {
    /** A club was edited from its row. */
    validateClub: ClubRecord;
    /** A club was added to or removed from the list of the generic mobile app. */
    genericPublishClub: { saved: boolean };
  }
}
