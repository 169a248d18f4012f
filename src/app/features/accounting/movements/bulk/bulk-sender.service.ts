import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { Id, TransactionChanges, TransactionRow } from '@core/records';

/** The ids of a request stand in its path, whose length servers limit. */
export const batchSize = 200;

/** What became of the movements from `from` to `to` of the selection, counted from 1. */
export interface Batch {
  from: number;
  to: number;
  changed: number;
  hasFailed: boolean;
}

export interface BulkOutcome {
  /** The movements that were changed, as they were just before. */
  rows: TransactionRow[];
  /** The number of movements that did not take the change, or no longer exist. */
  failed: number;
  batches: Batch[];
}

type Selection = readonly { id: Id }[];
type Rule = (row: TransactionRow) => boolean;

const idsOf = (rows: Selection) => rows.map(({ id }) => id);

/**
 * Changes many movements, batch after batch. Each batch is read afresh first, so that it neither overwrites what
 * somebody else has just changed nor touches a movement that has been locked since. A batch that fails does not stop
 * the others; the promise is rejected only if something failed and nothing was changed.
 */
@Injectable({ providedIn: 'root' })
export class BulkSender {
  private readonly api = inject(ApiAccountingService);
  private readonly apiClubsService = inject(ApiClubsService);

  update(selection: Selection, takes: Rule, bodyOf: (row: TransactionRow) => TransactionChanges): Promise<BulkOutcome> {
    return this.run(selection, takes, (rows) => this.api.updateTransaction(idsOf(rows), rows.map(bodyOf)));
  }

  remove(selection: Selection, takes: Rule): Promise<BulkOutcome> {
    return this.run(selection, takes, (rows) => this.api.deleteMovement(idsOf(rows)));
  }

  private async run(selection: Selection, takes: Rule, send: (rows: TransactionRow[]) => Observable<unknown>) {
    const outcome: BulkOutcome = { rows: [], failed: 0, batches: [] };
    const errors: unknown[] = [];
    for (let start = 0; start < selection.length; start += batchSize) {
      const ids = idsOf(selection.slice(start, start + batchSize));
      const batch = { from: start + 1, to: start + ids.length, changed: 0, hasFailed: false };
      outcome.batches.push(batch);
      try {
        const rows = (await this.read(ids)).filter(takes);
        if (rows.length) await firstValueFrom(send(rows));
        batch.changed = rows.length;
        outcome.rows.push(...rows);
        outcome.failed += ids.length - rows.length;
      } catch (error) {
        batch.hasFailed = true;
        errors.push(error);
      }
    }
    if (errors.length && !outcome.rows.length) throw errors[0];
    return outcome;
  }

  private async read(ids: Id[]): Promise<TransactionRow[]> {
    const answer = await firstValueFrom(
      this.apiClubsService.getExportData<TransactionRow>('Transactions', { id: ids }),
    );
    // Whatever the server answers, only movements that the user has chosen may be changed.
    const found = new Map(answer.rows?.map((row) => [row.id, row]));
    return ids.flatMap((id) => found.get(id) ?? []);
  }
}
