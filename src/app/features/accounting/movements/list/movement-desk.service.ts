/*
 * Keeps the club's list of movements and carries out the menu's actions on the selected ones.
 * runOnSelected is the way in: run picks a status change, a removal or a field edit by the key.
 * The first two ask for confirmation before the sender writes, while the edit opens its own
 * dialog. All three give back a BulkOutcome, or undefined if nothing was sent, and from it
 * runOnSelected decides on a reload, a report and its answer. The list also reloads when movement
 * records change.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { isCounted } from '@features/accounting/shared/movement-copies';
import { followRecords } from '@core/requests/record-changes';
import type { TransactionRow } from '@core/records';
import type { WaitingQuestion } from '@shared/dialogs/confirm-dialog/confirm-questions';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { showSuccess } from '@shared/feedback/attempt';
import { doneText } from '@shared/feedback/done-rows';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { statusBody } from '../bulk/bulk-rules';
import type { BulkField } from '../bulk/bulk-rules';
import { BulkSender } from '../bulk/bulk-sender.service';
import type { BulkOutcome } from '../bulk/bulk-sender.service';
import type { MultipleEditionData } from '../bulk/edit-field-dialog.component';
import { Charges, leavesRemittances, leftOutOfRemittances, linksCopies } from '../charges.service';
import { bulkStatusLock, changeLock, removalLock } from '../locks';
import { actionErrors } from '../movement';
import { MovementSource } from './movement-source';
import { statusActions } from './status-actions';

/**
 * Serves two purposes by the data it gets: with transactions and a field it edits, with skipped
 * and batches it reports an outcome. The component is imported only when the dialog is opened.
 */
const openMultipleEdition = dialogOpener<MultipleEditionData, BulkOutcome>(
  async () => (await import('../bulk/edit-field-dialog.component')).AccountingTransactionsEditFieldDialogComponent,
  { size: 'modal-sm' },
);

/** Holds the listed movements and the actions on many of them. */
@Injectable()
export class MovementDesk {
  private readonly charges = inject(Charges);
  private readonly injector = inject(Injector);
  private readonly sender = inject(BulkSender);
  private readonly translate = inject(TranslateService);

  /**
   * Must be created in an injection context such as this field initializer, because MovementSource
   * calls inject() for a field of its own.
   */
  readonly rows = new MovementSource(inject(ApiClubsService), 'Transactions');

  constructor() {
    followRecords(['movement'], () => this.rows.reload());
  }

  /**
   * Answers true only if at least one movement was changed and no batch ended other than "done". A
   * cancelled action and one that changed nothing both give false.
   */
  async runOnSelected(chosen: SelectionAction<TransactionRow>): Promise<boolean> {
    const outcome = await this.run(chosen);
    if (!outcome) return false;
    const { skipped, batches } = outcome;
    // No write tells the list of what somebody else has changed.
    if (skipped.changed) this.rows.reload();
    // One batch with nothing skipped needs no report. Anything skipped, several batches or none at
    // all open the dialog, which is not awaited, so the answer does not wait until it is closed.
    if (Object.keys(skipped).length || batches.length !== 1) {
      void openMultipleEdition(this.injector, { skipped, batches });
    }
    return outcome.changed > 0 && batches.every((batch) => batch.outcome === 'done');
  }

  private run(chosen: SelectionAction<TransactionRow>): Promise<BulkOutcome | undefined> {
    // A status key is recognised by its entry in statusActions. Any key that is neither there nor
    // remove_transactions is treated as a field edit.
    if (statusActions[chosen.key]) return this.changeStatus(chosen);
    return chosen.key === 'remove_transactions' ? this.remove(chosen) : this.editField(chosen);
  }

  // The sender gets all selected movements, because it reads them again and tells of each that it leaves out.

  private async changeStatus(chosen: SelectionAction<TransactionRow>) {
    const { rows, selected } = chosen;
    const { status, question, text } = statusActions[chosen.key]!;
    // Built from the selected rows before the question is asked, so it stands for the state the
    // user acted on.
    const changed = changeLock(selected);
    // The status rule comes first: a row that breaks both rules is reported with that lock, not as
    // changed.
    const lockOf = (row: TransactionRow) => bulkStatusLock(row, status) ?? changed(row);
    // Charges are only consulted for a status that counts; otherwise payment is false and the
    // fallback below applies. The wait happens before the question, because its warning may come
    // from here.
    const payment = isCounted({ paymentStatus: status }) && (await this.charges.lockFor(selected, status, lockOf));
    const isLeftOut = status === 'NOTPAID' && rows.some(leavesRemittances);
    const note = isLeftOut ? this.translate.instant(leftOutOfRemittances) : undefined;
    // If Charges gives an answer, both its warning and its rule are used, and the remittance note
    // is not shown. Otherwise every call of ruleFor returns the plain lockOf.
    const { warning, ruleFor } = payment || { warning: note, ruleFor: () => lockOf };
    // Only a function at this point; confirmed() runs it once the user has agreed.
    const send = () => this.sender.update(selected, ruleFor, (row) => statusBody(row, status));
    return this.confirmed(chosen, { type: question, warning }, text, send);
  }

  private remove(chosen: SelectionAction<TransactionRow>) {
    const { rows, selected } = chosen;
    // linksCopies gets the ids of all rows about to go, so it can judge a row along with the
    // others removed in the same step.
    const removed = new Set(rows.map(({ id }) => id));
    const warning = rows.some((row) => linksCopies(row, removed))
      ? this.translate.instant('module.accounting.original_unpaid')
      : undefined;
    const changed = changeLock(selected);
    const send = () => this.sender.remove(selected, (row) => removalLock(row) ?? changed(row));
    return this.confirmed(chosen, { type: 'remove-transactions', warning }, 'remove', send);
  }

  private async editField({ selected: transactions, key }: SelectionAction<TransactionRow>) {
    // "edit_savingId" becomes "savingId", cut in the same way as in the menu's lock rule.
    const field = key.slice('edit_'.length) as BulkField;
    const result = await openMultipleEdition(this.injector, { transactions, field });
    // No success message if the dialog was closed without a result or changed nothing.
    if (result?.changed) showSuccess(this.injector, doneText(this.injector, { rows: 'transactions' }, result.changed));
    return result;
  }

  /**
   * Shows the question, runs send on agreement and passes on the outcome. The question counts only
   * the rows the action can apply to, with leftOut beside them, although send covers the whole
   * selection.
   */
  private async confirmed(
    { rows, leftOut }: SelectionAction<TransactionRow>,
    question: { type: WaitingQuestion; warning?: string },
    action: string,
    send: () => Promise<BulkOutcome>,
  ) {
    // Filled inside the callback and read by changed() after it. It stays undefined if the user
    // declines or send throws, which runOnSelected takes as nothing done.
    let outcome: BulkOutcome | undefined;
    await runConfirmed(
      this.injector,
      { ...question, count: rows.length, leftOut },
      async () => (outcome = await send()),
      {
        done: { rows: 'transactions', action },
        // A dialog says why the others were not changed.
        changed: () => outcome!.changed || null,
        failed: actionErrors(this.injector),
      },
    );
    return outcome;
  }
}
