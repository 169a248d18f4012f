import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { Batches, batchesOf } from '@communications/batches';
import type { Part } from '@communications/batches';
import type { Id, TransactionChanges, TransactionRow } from '@core/records';
import { beforeSave } from '@core/requests/before-save';
import { Relatives } from '../../shared/relatives.service';
import type { Lock } from '../locks';

/** The movements that were left as they were, for each reason. */
export type Skipped = Partial<Record<Lock | 'missing', TransactionRow[]>>;

export interface BulkOutcome {
  /** How many movements were changed. */
  changed: number;
  skipped: Skipped;
  /** What became of each batch. A batch answers with how many movements were changed. */
  batches: readonly Part<number>[];
}

type Selection = readonly TransactionRow[];
type Rule = (row: TransactionRow) => Lock | null;
/** Returns the rule for a batch, whose movements have just been read. */
type RuleFor = (found: readonly TransactionRow[]) => Rule | Promise<Rule>;

const idsOf = (rows: Selection): Id[] => rows.map(({ id }) => id);

/**
 * Changes many movements, batch after batch. Each batch is read afresh first, so that it neither overwrites what
 * somebody else has just changed nor touches a movement that has been locked since. The promise is rejected only if no
 * batch has succeeded.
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
    const outcome: BulkOutcome = { changed: 0, skipped: {}, batches: [] };
    const listed = new Map(selection.map((row) => [row.id, row]));
    outcome.batches = await this.batches.writeParts(batchesOf(idsOf(selection)), async (ids) => {
      const found = await beforeSave(this.relatives.read(ids));
      const lockOf = await ruleFor(found);
      const rows = found.filter((row) => !lockOf(row));
      if (rows.length) await firstValueFrom(send(rows));
      outcome.changed += rows.length;
      const present = new Map(found.map((row) => [row.id, row]));
      for (const id of ids) {
        const reason = present.has(id) ? lockOf(present.get(id)!) : 'missing';
        if (reason) (outcome.skipped[reason] ??= []).push(listed.get(id)!);
      }
      return rows.length;
    });
    return outcome;
  }
}
