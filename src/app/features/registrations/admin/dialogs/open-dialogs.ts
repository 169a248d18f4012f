import type { Id, InscriptionCheckForm, InscriptionRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

/** Copies a registration under a new title and resolves with the copy. */
export const openDuplicateDialog = dialogOpener<{ id: Id }, InscriptionRecord>(
  async () => (await import('./duplicate-dialog.component')).ClubRequestDuplicateInfoDialogComponent,
);

/** Picks among the club's registrations. */
export const openRegistrationPicker = dialogOpener<
  { exclude?: readonly { id: Id }[] },
  { inscriptions: InscriptionRecord[] }
>(async () => (await import('./select-registration-dialog.component')).RegistrationsSelectRegistrationDialogComponent, {
  size: 'modal-lg',
  fillsPhone: true,
});

/** Creates a condition, or edits the one with this id, and resolves with what was saved. */
export const openConditionDialog = dialogOpener<{ id: Id; name: string } | undefined, InscriptionCheckForm>(
  async () => (await import('../conditions/registration-checkform.component')).RegistrationCheckformComponent,
);
