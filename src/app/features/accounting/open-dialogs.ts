import type { Id, TransactionRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';

export interface TransactionEditDialogData {
  /** The movement to edit or copy; null creates one. */
  id: Id | null;
  duplicate?: boolean;
  /** What the user was told about other copies. Anything else is asked about before the movement is copied again. */
  warning?: string;
  /** The holder and the payer of a new movement. */
  userId?: Id | null;
  payUserId?: Id | null;
  /** The new movement belongs to a registration request and its purchase. */
  isRequest?: boolean;
  purchaseId?: Id | null;
  requestId?: Id | null;
}

/** A save that fails keeps the dialog open, so it only closes with a result after a success. */
export interface TransactionEditDialogResult {
  response: 'success';
  /** `value` is the server's answer. After a creation `id` is -1 and `value` lists the new movements. */
  transaction: { id: -1; value: TransactionRecord[] } | { id: Id; value: object };
}

export const openTransactionDialog = dialogOpener<TransactionEditDialogData, TransactionEditDialogResult>(
  async () => (await import('./movements/edit/edit-dialog.component')).AccountingTransactionsEditDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);
