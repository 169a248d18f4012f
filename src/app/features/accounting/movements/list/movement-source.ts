import type { Subscription } from 'rxjs';
import type { TableAnswer } from '@communications/api-clubs.service';
import type { TransactionRow } from '@core/records';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import type { PageRequest } from '@shared/zaldek-table/table-data-source';
import { shownRow } from '../movement';

/** The club's movements, page by page, as the lists show them. */
export class MovementSource extends ServerDataSource<TransactionRow> {
  private mayHaveShifted = false;

  override updateSome(rows: readonly TransactionRow[], changes: Partial<TransactionRow>): void {
    super.updateSome(rows, changes);
    const isFiltered = !!this.externalFilters() || Object.values(this.filters()).some(Boolean);
    this.mayHaveShifted = isFiltered || !!this.sort();
  }

  /** Edited rows may have left the filters or their place in the order, and the next page would skip as many. */
  protected override loadPage({ offset, size }: PageRequest): Subscription {
    const page = this.mayHaveShifted ? { offset: 0, size: offset + size } : { offset, size };
    this.mayHaveShifted = false;
    return super.loadPage(page);
  }

  protected override rowsOf(answer: TableAnswer<TransactionRow>): TransactionRow[] {
    return super.rowsOf(answer).map(shownRow);
  }
}
