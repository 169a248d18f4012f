import { computed } from '@angular/core';
import { Subscription } from 'rxjs';
import { rowFilter } from './filters';
import { lastPage, pageOf } from './paging';
import { sortRows } from './sorting';
import { identityOf, TableDataSource } from './table-data-source';

/** Filters, sorts and pages rows that are all in memory. */
export class ClientDataSource<Row extends object = object> extends TableDataSource<Row> {
  private renewal = Promise.resolve();

  readonly matching = computed(() => this.data.filter(rowFilter(this.filters(), this.settings().columns)));
  readonly total = computed(() => this.matching().length);

  private readonly sorted = computed(() => {
    const sort = this.sort();
    return sortRows(this.matching(), sort, sort ? this.settings().columns[sort.column] : undefined);
  });

  readonly renderedData = computed(() => {
    if (this.isPrinted()) return this.sorted();
    const page = Math.min(this.page(), lastPage(this.total(), this.size()));
    return pageOf(this.sorted(), this.settings().paginator, page, this.size());
  });

  get exportData(): readonly Row[] {
    return this.matching();
  }

  /** `exportData` is always up to date, except while the rows are being read again. */
  returnQuery(): Promise<void> {
    return this.renewal;
  }

  /** Loads the list again once its rows have arrived. An export waits for them. */
  loadLater(rows: Promise<readonly Row[]>): Promise<void> {
    this.loading.set(true);
    const renewal: Promise<void> = rows.then((list) => (renewal === this.renewal ? this.load(list) : this.renewal));
    this.renewal = renewal;
    return renewal;
  }

  async allBut(leftOut: ReadonlySet<unknown>): Promise<readonly Row[]> {
    return this.matching().filter((row) => !leftOut.has(identityOf(row)));
  }

  /** A list that was only loaded again keeps its pages and its selection. */
  override load(rows: readonly Row[]): void {
    const listed = new Map(this.data.map((row) => [identityOf(row), row]));
    const isReadAgain = rows.some((row) => (listed.get(identityOf(row)) ?? row) !== row);
    if (!isReadAgain) return super.load(rows);
    this.rows.set(rows);
    this.loading.set(false);
  }

  reload(): void {
    this.load(this.data.map((row) => ({ ...row })));
  }

  /** Every page is in memory, so this only ends a loading state that the screen has set. */
  protected loadPage(): Subscription {
    this.loading.set(false);
    return Subscription.EMPTY;
  }
}
