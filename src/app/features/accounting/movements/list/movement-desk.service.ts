import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { followRecords } from '@core/requests/record-changes';
import type { TransactionRow, TransactionStatus } from '@core/records';
import type { WaitingQuestion } from '@shared/dialogs/confirm-dialog/confirm-questions';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { showSuccess } from '@shared/feedback/attempt';
import { doneText } from '@shared/feedback/done-rows';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
import { statusBody } from '../bulk/bulk-rules';
import type { BulkField } from '../bulk/bulk-rules';
import { BulkSender } from '../bulk/bulk-sender.service';
import type { BulkOutcome } from '../bulk/bulk-sender.service';
import type { MultipleEditionData } from '../bulk/edit-field-dialog.component';
import { Charges, linksCopies } from '../charges.service';
import { bulkStatusLock, changeLock, removalLock } from '../locks';
import { actionErrors } from '../movement';
import { MovementSource } from './movement-source';

type Rows = readonly TransactionRow[];

const openMultipleEdition = dialogOpener<MultipleEditionData, BulkOutcome>(
  async () => (await import('../bulk/edit-field-dialog.component')).AccountingTransactionsEditFieldDialogComponent,
  { size: 'modal-sm' },
);

const statusActions: Record<string, [TransactionStatus, WaitingQuestion, string] | undefined> = {
  mark_as_paid: ['PAID', 'mark-as-paid', 'module.accounting.paid_transactions'],
  mark_as_unpaid: ['NOTPAID', 'mark-as-unpaid', 'module.accounting.not_paid_transactions'],
  mark_as_pending: ['PENDING', 'mark-as-pending', 'module.accounting.pending_transactions'],
};

/** Holds the listed movements and the actions on many of them. */
@Injectable()
export class MovementDesk {
  private readonly charges = inject(Charges);
  private readonly injector = inject(Injector);
  private readonly sender = inject(BulkSender);
  private readonly translate = inject(TranslateService);

  readonly rows = new MovementSource(inject(ApiClubsService), 'Transactions');

  constructor() {
    followRecords(['movement'], () => this.rows.reload());
  }

  async runOnSelected({ rows, key }: SelectionAction<TransactionRow>): Promise<boolean> {
    const outcome = await this.run(key, rows);
    if (!outcome) return false;
    const { skipped, batches } = outcome;
    // No write tells the list of what somebody else has changed.
    if (skipped.changed) this.rows.reload();
    if (Object.keys(skipped).length || batches.length !== 1) {
      void openMultipleEdition(this.injector, { skipped, batches });
    }
    return outcome.changed > 0 && batches.every((batch) => batch.outcome === 'done');
  }

  private run(key: string, rows: Rows): Promise<BulkOutcome | undefined> {
    const statusAction = statusActions[key];
    if (statusAction) return this.changeStatus(rows, ...statusAction);
    if (key === 'remove_transactions') return this.remove(rows);
    return this.editField(rows, key.slice('edit_'.length) as BulkField);
  }

  private async changeStatus(rows: Rows, paymentStatus: TransactionStatus, question: WaitingQuestion, action: string) {
    const changed = changeLock(rows);
    const lockOf = (row: TransactionRow) => bulkStatusLock(row, paymentStatus) ?? changed(row);
    const payment = paymentStatus === 'PAID' && (await this.charges.lockFor(rows, lockOf));
    const { warning, ruleFor } = payment || { ruleFor: () => lockOf };
    const send = () => this.sender.update(rows, ruleFor, (row) => statusBody(row, paymentStatus));
    return this.confirmed({ type: question, count: rows.length, warning }, action, send);
  }

  private remove(rows: Rows) {
    const removed = new Set(rows.map(({ id }) => id));
    const warning = rows.some((row) => linksCopies(row, removed))
      ? this.translate.instant('module.accounting.original_unpaid')
      : undefined;
    const changed = changeLock(rows);
    const send = () => this.sender.remove(rows, (row) => removalLock(row) ?? changed(row));
    return this.confirmed({ type: 'remove-transactions', count: rows.length, warning }, 'remove', send);
  }

  private async editField(transactions: Rows, field: BulkField) {
    const result = await openMultipleEdition(this.injector, { transactions, field });
    if (result?.changed) showSuccess(this.injector, doneText(this.injector, { rows: 'transactions' }, result.changed));
    return result;
  }

  private async confirmed(
    question: { type: WaitingQuestion; count: number; warning?: string },
    action: string,
    send: () => Promise<BulkOutcome>,
  ) {
    let outcome: BulkOutcome | undefined;
    await runConfirmed(this.injector, question, async () => (outcome = await send()), {
      done: { rows: 'transactions', action },
      // Where nothing was changed, a dialog says why.
      changed: () => outcome!.changed || null,
      failed: actionErrors(this.injector),
    });
    return outcome;
  }
}
