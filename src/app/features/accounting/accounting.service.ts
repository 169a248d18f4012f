import { Injectable } from '@angular/core';
import type { Id } from '@core/records';
import { EventStream } from '@core/services/event-stream';
import type { TransactionEditDialogData, TransactionEditDialogResult } from './open-dialogs';

/** What a row menu can ask for one movement, once the user has confirmed it. */
export type MovementEvent =
  | 'deleteTransaction'
  | 'confirmTransaction'
  | 'unpayTransaction'
  | 'manageUnpayTransaction'
  | 'sendConfirmTransaction'
  | 'sendConfirmTransactionMail'
  | 'cancelTransaction';

export interface AccountingEvents extends Record<
  MovementEvent,
  Pick<TransactionEditDialogData, 'warning'> & { id: Id }
> {
  /** The edit dialog has closed. */
  editTransactions: TransactionEditDialogResult | undefined;
}

/** The event bus of the accounting screens. */
@Injectable({ providedIn: 'root' })
export class AccountingService extends EventStream<AccountingEvents> {}
