import type { ClubRecord, Id } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

/** Edits a club, or creates one if none is given. Resolves with the saved club. */
export const openClubDataDialog = dialogOpener<{ id: Id } | undefined, ClubRecord>(
  async () => (await import('./sadmin-clubdata.component')).SadminClubdataComponent,
  { fillsPhone: true },
);
