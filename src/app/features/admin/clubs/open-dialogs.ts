import type { ClubRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { ClubRow } from './club-row';

/** Edits a club, or creates one if none is given. Resolves with the saved club. */
export const openClubDataDialog = dialogOpener<ClubRow | undefined, ClubRecord>(
  async () => (await import('./sadmin-clubdata.component')).SadminClubdataComponent,
  { fillsPhone: true },
);
