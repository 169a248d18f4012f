import type { TableAnswer } from '@communications/api-clubs.service';
import type { TransactionRow } from '@core/records';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import { shownRow } from '../movement';

/** The club's movements, page by page, as the lists show them. */
export class MovementSource extends ServerDataSource<TransactionRow> {
  protected override rowsOf(answer: TableAnswer<TransactionRow>): TransactionRow[] {
    return super.rowsOf(answer).map(shownRow);
  }
}
