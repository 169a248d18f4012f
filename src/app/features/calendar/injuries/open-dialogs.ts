/*
 * Pairs each dialog for injuries and treatments with the types of its data and its result, and
 * imports the component inside a function, which keeps the dialog's code out of the modules that
 * open it.
 */
import type { Candidate } from '@shared/people/who';
import type { Id, InjuryRecord, InjuryTreatmentRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { Saved } from './injury-rules';

/** `userId` fixes the injured person; otherwise one of `selectedUsers`, or of the whole club, is chosen. */
export type InjuryDialogData = InjuryRecord | { userId: Id | null; selectedUsers: Promise<Candidate[]> };

export const openInjuryDialog = dialogOpener<InjuryDialogData, Saved<InjuryRecord>>(
  async () => (await import('./injury-dialog.component')).InjuriesCreateDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);

export interface TreatmentDialogData {
  injuryId: Id;
  /**
   * Absent when the panel calls `editTreatment` without a record.
   */
  treatment?: InjuryTreatmentRecord;
}

export const openTreatmentDialog = dialogOpener<TreatmentDialogData, Saved<InjuryTreatmentRecord>>(
  async () => (await import('./treatment-dialog.component')).InjuriesTreatmentCreateDialogComponent,
  { fillsPhone: true },
);
