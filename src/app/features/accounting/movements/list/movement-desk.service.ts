import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { followRecords } from '@core/requests/record-changes';
import type { TransactionChanges, TransactionRow, TransactionStatus } from '@core/records';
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
import type { MultipleEditionData, MultipleEditionResult } from '../bulk/edit-field-dialog.component';
import { Charges, linksCopies } from '../charges.service';
import { bulkStatusLock, changeLock, removalLock } from '../locks';
import { actionErrors, shownRow } from '../movement';
import { Relatives } from '../../shared/relatives.service';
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
  private readonly charges = inject(Charges);
  private readonly injector = inject(Injector);
  private readonly relatives = inject(Relatives);
  private readonly sender = inject(BulkSender);
  private readonly translate = inject(TranslateService);

  readonly rows = new MovementSource(inject(ApiClubsService), 'Transactions');

  /** Whether an action is running that changes the rows here. */
  private changesRows = false;

  constructor() {
    followRecords(['movement'], () => this.rows.refresh(), { whileHidden: () => this.changesRows });
  }

  async runOnSelected({ rows, key }: SelectionAction<TransactionRow>, view: View): Promise<boolean> {
    this.changesRows = true;
    const outcome = await this.run(key, rows, view).finally(() => (this.changesRows = false));
    if (outcome?.skipped.changed) this.rows.refresh();
    if (!outcome) return false;
    const { skipped, batches } = outcome;
    if (Object.keys(skipped).length || batches.length !== 1) {
      void openMultipleEdition(this.injector, { skipped, batches });
    }
    return batches.every(({ outcome }) => outcome === 'done');
  }

  private run(key: string, rows: Rows, view: View): Promise<BulkOutcome | undefined> {
    const statusAction = statusActions[key];
    if (statusAction) return this.changeStatus(rows, ...statusAction, view);
    if (key === 'remove_transactions') return this.remove(rows);
    return this.editField(rows, key.slice('edit_'.length) as BulkField, view);
  }

  private async changeStatus(rows: Rows, question: WaitingQuestion, paymentStatus: TransactionStatus, view: View) {
    const changed = changeLock(rows);
    const lockOf = (row: TransactionRow) => bulkStatusLock(row, paymentStatus) ?? changed(row);
    const payment = paymentStatus === 'PAID' && (await this.charges.lockFor(rows, lockOf));
    const { warning, ruleFor } = payment || { ruleFor: () => lockOf };
    const send = () => this.sender.update(rows, ruleFor, (row) => statusBody(row, paymentStatus));
    const outcome = await this.confirmed(question, rows, send, warning);
    if (outcome) await this.show(outcome.rows, { paymentStatus }, view);
    return outcome;
  }

  private async remove(rows: Rows) {
    const removed = new Set(rows.map(({ id }) => id));
    const warning = rows.some((row) => linksCopies(row, removed))
      ? this.translate.instant('module.accounting.original_unpaid')
      : undefined;
    const changed = changeLock(rows);
    const send = () => this.sender.remove(rows, (row) => removalLock(row) ?? changed(row));
    const outcome = await this.confirmed('remove-transactions', rows, send, warning);
    if (outcome?.rows.length) {
      this.rows.removeSome(outcome.rows);
      await this.renew(outcome.rows);
    }
    return outcome;
  }

  private async editField(transactions: Rows, field: BulkField, view: View) {
    const result = await openMultipleEdition(this.injector, { transactions, field });
    if (!result) return undefined;
    showSuccess(this.injector, doneText(this.injector, 'transactions', result.rows.length));
    await this.show(result.rows, result.changes, view);
    return result;
  }

  private async confirmed(type: WaitingQuestion, rows: Rows, send: () => Promise<BulkOutcome>, warning?: string) {
    let outcome: BulkOutcome | undefined;
    await runConfirmed(this.injector, { type, count: rows.length, warning }, async () => (outcome = await send()), {
      changed: () => outcome!.rows.length,
      failed: actionErrors(this.injector),
    });
    return outcome;
  }

  /** Rows that no longer belong to the view leave it. If they stayed, the next page would skip as many movements. */
  private async show(changed: Rows, changes: TransactionChanges, { status, range }: View): Promise<void> {
    if (!changed.length) return;
    const { paymentStatus = status, value } = changes;
    const isOutOfRange = range && value !== undefined && (value < range.from || value > range.to);
    if ((status && paymentStatus !== status) || isOutOfRange) this.rows.removeSome(changed);
    await this.renew(changed);
  }

  /** Reads the changed movements again, and with them their originals and copies, whose state depends on theirs. */
  private async renew(changed: Rows): Promise<void> {
    const family = new Set(
      changed.flatMap(({ id, parentTransaction_id: originalId, childrenTransactions = [] }) => [
        ...[id, originalId ?? id],
        ...childrenTransactions.map((copy) => copy.id),
      ]),
    );
    const concerned = this.rows.data.filter(
      (row) => family.has(row.id) || family.has(row.parentTransaction_id ?? row.id),
    );
    const listed = new Map(concerned.map((row) => [row.id, row]));
    // Only the server knows what follows from the change, such as the day on which a payment was booked.
    const fresh = await this.relatives.read([...listed.keys()]).catch(() => null);
    if (!fresh) return this.rows.refresh();
    for (const row of await this.relatives.settle(fresh)) this.rows.update(listed.get(row.id)!, shownRow(row));
  }
}
