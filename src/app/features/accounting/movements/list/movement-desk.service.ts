import { inject, Injectable, Injector } from '@angular/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { TransactionRow, TransactionStatus } from '@core/records';
import type { WaitingQuestion } from '@shared/dialogs/confirm-dialog/confirm-questions';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
import { isRemovable, statusBody, takesStatus } from '../bulk/bulk-rules';
import type { BulkField } from '../bulk/bulk-rules';
import { BulkSender } from '../bulk/bulk-sender.service';
import type { BulkOutcome } from '../bulk/bulk-sender.service';
import type { MultipleEditionData, MultipleEditionResult } from '../bulk/edit-field-dialog.component';
import { actionErrors, shownRow } from '../movement';
import { MovementSource } from './movement-source';
import type { View } from './views';

type Rows = readonly TransactionRow[];

const openMultipleEdition = dialogOpener<MultipleEditionData, MultipleEditionResult>(
  async () => (await import('../bulk/edit-field-dialog.component')).AccountingTransactionsEditFieldDialogComponent,
  { size: 'modal-sm' },
);

const statusActions: Record<string, [WaitingQuestion, TransactionStatus] | undefined> = {
  mark_as_paid: ['mark-as-paid', 'PAID'],
  mark_as_unpaid: ['mark-as-unpaid', 'NOTPAID'],
  mark_as_pending: ['mark-as-pending', 'PENDING'],
};

/** Holds the listed movements and the actions on many of them. */
@Injectable()
export class MovementDesk {
  private readonly injector = inject(Injector);
  private readonly sender = inject(BulkSender);

  readonly rows = new MovementSource(inject(ApiClubsService), 'Transactions');

  async runOnSelected({ rows, key }: SelectionAction<TransactionRow>, view: View): Promise<void> {
    const outcome = await this.run(key, rows, view);
    if (!outcome || (!outcome.failed && outcome.batches.length === 1)) return;
    await openMultipleEdition(this.injector, { failed: outcome.failed, batches: outcome.batches });
  }

  private run(key: string, rows: Rows, view: View): Promise<BulkOutcome | undefined> {
    const statusAction = statusActions[key];
    if (statusAction) return this.changeStatus(rows, ...statusAction, view);
    if (key === 'remove_transactions') return this.remove(rows);
    return this.editField(rows, key.slice('edit_'.length) as BulkField, view);
  }

  private async changeStatus(rows: Rows, question: WaitingQuestion, paymentStatus: TransactionStatus, view: View) {
    const takes = (row: TransactionRow) => takesStatus(row, paymentStatus);
    const send = () => this.sender.update(rows, takes, (row) => statusBody(row, paymentStatus));
    const outcome = await this.confirmed(question, rows, send);
    if (outcome) this.show(outcome.rows, { paymentStatus }, view);
    return outcome;
  }

  private async remove(rows: Rows) {
    const outcome = await this.confirmed('remove-transactions', rows, () => this.sender.remove(rows, isRemovable));
    if (outcome?.rows.length) this.rows.removeSome(outcome.rows);
    return outcome;
  }

  private async editField(transactions: Rows, field: BulkField, view: View) {
    const result = await openMultipleEdition(this.injector, { transactions, field });
    if (result) this.show(result.rows, result.update, view);
    return result;
  }

  private async confirmed(type: WaitingQuestion, rows: Rows, send: () => Promise<BulkOutcome>) {
    let outcome: BulkOutcome | undefined;
    await runConfirmed(this.injector, { type, count: rows.length }, async () => (outcome = await send()), {
      failed: actionErrors,
    });
    return outcome;
  }

  /** Rows that no longer belong to the view leave it. If they stayed, the next page would skip as many movements. */
  private show(changed: Rows, changes: Partial<TransactionRow>, { status, range }: View): void {
    if (!changed.length) return;
    const { paymentStatus = status, value } = changes;
    const isOutOfRange = range && value !== undefined && (value < range.from || value > range.to);
    if ((status && paymentStatus !== status) || isOutOfRange) return this.rows.removeSome(changed);
    // Only a paid movement has a payment date.
    const undated = paymentStatus && paymentStatus !== 'PAID' && { paymentDate: null };
    const fresh = new Map(changed.map((row) => [row.id, row]));
    for (const row of this.rows.data.filter(({ id }) => fresh.has(id))) {
      this.rows.update(row, { ...shownRow(fresh.get(row.id)!), ...changes, ...undated });
    }
  }
}
