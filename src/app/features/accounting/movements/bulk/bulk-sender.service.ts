import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { Batches, batchesOf } from '@communications/batches';
import type { Id, TransactionChanges, TransactionRow } from '@core/records';
import { beforeSave } from '@core/requests/before-save';
import { Relatives } from '../../shared/relatives.service';
import type { Lock } from '../locks';

/** What became of the movements from `from` to `to` of the selection, counted from 1. */
export interface Batch {
  from: number;
  to: number;
  changed: number;
  hasFailed: boolean;
}

export type Skipped = Partial<Record<Lock | 'missing', number>>;

export interface BulkOutcome {
  /** The movements that were changed, as they were just before. */
  rows: TransactionRow[];
  /** How many movements were left as they were, for each reason. */
  skipped: Skipped;
  batches: Batch[];
}

type Selection = readonly { id: Id }[];
type Rule = (row: TransactionRow) => Lock | null;
/** Returns the rule for a batch, whose movements have just been read. */
type RuleFor = (found: readonly TransactionRow[]) => Rule | Promise<Rule>;

const idsOf = (rows: Selection) => rows.map(({ id }) => id);

function count(skipped: Skipped, reason: Lock | 'missing' | null, more: number): void {
  if (reason && more) skipped[reason] = (skipped[reason] ?? 0) + more;
}

/**
 * Changes many movements, batch after batch. Each batch is read afresh first, so that it neither overwrites what
 * somebody else has just changed nor touches a movement that has been locked since. A batch that fails does not stop
 * the others; the promise is rejected only if something failed and nothing was changed.
 */
@Injectable({ providedIn: 'root' })
export class BulkSender {
  private readonly api = inject(ApiAccountingService);
  private readonly batches = inject(Batches);
  private readonly relatives = inject(Relatives);

  update(
    selection: Selection,
    ruleFor: RuleFor,
    bodyOf: (row: TransactionRow) => TransactionChanges,
  ): Promise<BulkOutcome> {
    return this.run(selection, ruleFor, (rows) => this.api.updateTransaction(idsOf(rows), rows.map(bodyOf)));
  }

  remove(selection: Selection, lockOf: Rule): Promise<BulkOutcome> {
    return this.run(
      selection,
      () => lockOf,
      (rows) => this.api.deleteMovement(idsOf(rows)),
    );
  }

  private async run(selection: Selection, ruleFor: RuleFor, send: (rows: TransactionRow[]) => Observable<unknown>) {
    const outcome: BulkOutcome = { rows: [], skipped: {}, batches: [] };
    const errors: unknown[] = [];
    let done = 0;
    for (const ids of batchesOf(idsOf(selection))) {
      this.batches.progress.set({ done, total: selection.length });
      const batch = { from: done + 1, to: (done += ids.length), changed: 0, hasFailed: false };
      outcome.batches.push(batch);
      try {
        const found = await beforeSave(this.relatives.read(ids));
        const lockOf = await ruleFor(found);
        const rows = found.filter((row) => !lockOf(row));
        if (rows.length) await firstValueFrom(send(rows));
        batch.changed = rows.length;
        outcome.rows.push(...rows);
        count(outcome.skipped, 'missing', ids.length - found.length);
        for (const row of found) count(outcome.skipped, lockOf(row), 1);
      } catch (error) {
        batch.hasFailed = true;
        errors.push(error);
      }
    }
    this.batches.progress.set(null);
    if (errors.length && !outcome.rows.length) throw errors[0];
    return outcome;
  }
}
