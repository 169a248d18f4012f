import { inject } from '@angular/core';
import { forkJoin, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { TableAnswer } from '@communications/api-clubs.service';
import type { TransactionRow } from '@core/records';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import type { Lookup, Queries } from '@shared/zaldek-table/server-query';
import { shownRow } from '../movement';
import { Relatives } from '../../shared/relatives.service';

/** A name that fits more movements than this is too vague to look for payers, too. */
const longestSearch = 500;

/** The club's movements, page by page, as the lists show them. */
export class MovementSource extends ServerDataSource<TransactionRow> {
  private readonly relatives = inject(Relatives);

  protected override async complete(answer: TableAnswer<TransactionRow>): Promise<TableAnswer<TransactionRow>> {
    return { ...answer, rows: await this.relatives.settle(answer.rows ?? []) };
  }

  protected override rowsOf(answer: TableAnswer<TransactionRow>): TransactionRow[] {
    return super.rowsOf(answer).map(shownRow);
  }

  /** The rows name another payer below the holder, so the holder's filter finds both. */
  protected override lookUp(lookup: Lookup): Observable<Queries> {
    const found = super.lookUp(lookup);
    return lookup.key === 'userId' ? found.pipe(switchMap(({ userId }) => this.concerning(userId))) : found;
  }

  /** The server only joins queries by "and", so the movements that fit one of two are named by their ids. */
  private concerning(people: unknown[]): Observable<Queries> {
    const [held, paid] = [{ userId: people }, { payUserId: people }];
    if (!people.length) return of(held);
    const ask = (queries: Queries, size = longestSearch) =>
      this.api.getFilteredData<TransactionRow>(this.model, queries, { size, offset: 0 });
    const holders = new Set(people.map(String));
    return ask(paid, 1).pipe(
      switchMap(({ count }) => (count > longestSearch ? of(null) : forkJoin([ask(held), ask(paid)]))),
      map((found) => {
        const others = found?.[1].rows?.filter(({ user_id: id }) => !holders.has(String(id))) ?? [];
        if (!found || !others.length || found[0].count > longestSearch) return held;
        return { id: [...(found[0].rows ?? []), ...others].map(({ id }) => id) };
      }),
    );
  }
}
