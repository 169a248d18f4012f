/*
 * Adds season-dependent fields to each row of a server page, according to the seasons chosen in
 * the table's filters.
 */
import type { TableAnswer } from '@communications/api-clubs.service';
import type { UserTableRow } from '@core/records';
import { wantedValues } from '@shared/zaldek-table/filters';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import { bySeason } from '../cells/cell-texts';

/** The club's people, page by page. */
export class UserRows extends ServerDataSource<UserTableRow> {
  protected override rowsOf(answer: TableAnswer<UserTableRow>): UserTableRow[] {
    const { seasons } = wantedValues(this.filters(), this.settings().columns);
    // Wrapping and flattening accepts one value or several: 5 becomes [5], and [5, 6] stays as it
    // is.
    return super.rowsOf(answer).map((row) => ({ ...row, ...bySeason(row, [seasons].flat()) }));
  }
}
