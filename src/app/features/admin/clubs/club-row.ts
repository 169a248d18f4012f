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
