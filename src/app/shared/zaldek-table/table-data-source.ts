import { computed, signal } from '@angular/core';
import type { Signal, WritableSignal } from '@angular/core';
import type { Subscription } from 'rxjs';
import { isActive } from './filters';
import type { Filters } from './filters';
import { grows, lastPage, pageSize } from './paging';
import type { Sort } from './sorting';
import { valueOf } from './table-settings';
import type { ExternalFilters, FilterValue, TableConfigPrototype, TableRowConfig } from './table-settings';

export interface PageRequest {
  offset: number;
  size: number;
}

/** What a person has made of a list. The filters are those that the screen has not set itself. */
export interface ShownList {
  filters: Filters;
  search?: ExternalFilters | null;
  sort: Sort | null;
  page: number;
  size: number;
}

/** Returns what tells a row from others and stays the same when the list is read again: its id, if it has one. */
export const identityOf = (row: object): unknown => valueOf(row, 'id') ?? row;

/**
 * The rows of a table, with its filters, sort order and page. `ClientDataSource` holds all rows; `ServerDataSource` loads
 * them page by page.
 */
export abstract class TableDataSource<Row extends object = object> {
  protected readonly settings = signal<TableConfigPrototype<Row>>({ columns: {} });
  /** Notifies on every write, because a screen may have changed its list in place. */
  protected readonly rows: WritableSignal<readonly Row[]>;

  readonly filters = signal<Filters>({});
  readonly externalFilters = signal<ExternalFilters | null>(null);
  readonly sort = signal<Sort | null>(null);
  readonly page = signal(0);
  readonly size = signal(10);
  /** Changes whenever another list takes the place of this one (filter, sort, load), which clears the selection. */
  readonly listVersion = signal(0);

  readonly loading = signal(false);
  /** Whether the last load failed. */
  readonly failed = signal(false);

  /** The page is being printed, so whatever is in memory is drawn. */
  readonly isPrinted = signal(false);

  /** The loaded rows that pass the filters, in loading order. */
  abstract readonly matching: Signal<readonly Row[]>;
  /** The rows of the pages that are shown. */
  abstract readonly renderedData: Signal<readonly Row[]>;
  /** The number of rows that pass the filters, on all pages. */
  abstract readonly total: Signal<number>;
  readonly hasNextPage = computed(
    () => grows(this.settings().paginator) && this.page() < lastPage(this.total(), this.size()),
  );

  /** Whether a column filter that people can see is set. */
  readonly isFiltered = computed(() => this.visibleFilters().length > 0);
  /** The column filters that the list has opened with. */
  readonly presets = signal<Filters>({});
  /** Whether a person has set one of the filters, and not only the screen. */
  readonly isFilteredByHand = computed(() =>
    this.visibleFilters().some((column) => this.filters()[column] !== this.presets()[column]),
  );
  /** Whether the screen has narrowed the list since it started, as a search dialog does. */
  readonly isSearched = computed(() => this.externalFilters() !== (this.settings().initialFilters ?? null));

  /** Whether rows are left out that people may look for here. */
  readonly isNarrowed = computed(() => this.isFilteredByHand() || this.isSearched());

  constructor(rows: readonly Row[] = []) {
    this.rows = signal(rows, { equal: () => false });
  }

  /** All loaded rows. */
  get data(): readonly Row[] {
    return this.rows();
  }

  /** All rows that pass the filters, as of the last `returnQuery`. */
  abstract get exportData(): readonly Row[];
  abstract returnQuery(): Promise<void>;
  /** Returns all rows that pass the filters, except those with the given identities. */
  abstract allBut(leftOut: ReadonlySet<unknown>, signal?: AbortSignal): Promise<readonly Row[]>;

  /** The table calls this once it is set up, with what the list showed if somebody comes back to it. */
  start(settings: TableConfigPrototype<Row>, shown?: ShownList): void {
    this.settings.set(settings);
    this.size.set(shown?.size ?? pageSize(settings.paginator));
    if (settings.initialFilters) this.externalFilters.set(settings.initialFilters);
    if (shown) {
      this.filters.set({ ...this.presets(), ...shown.filters });
      this.sort.set(shown.sort);
      if (shown.search !== undefined) this.externalFilters.set(shown.search);
    }
    this.restart(shown?.page);
  }

  shown(): ShownList {
    const changed = Object.entries(this.filters()).filter(([column, value]) => value !== this.presets()[column]);
    return {
      filters: Object.fromEntries(changed),
      ...(this.isSearched() && { search: this.externalFilters() }),
      sort: this.sort(),
      page: this.page(),
      size: this.size(),
    };
  }

  load(rows: readonly Row[]): void {
    const page = this.data.length ? 0 : this.page();
    this.rows.set(rows);
    this.restart(page);
  }

  /** Lists the rows again, including changes made to them in place. The selection stays. */
  abstract reload(): void;

  filterBy(filters: Filters): void {
    this.filters.set(filters);
    this.restart();
  }

  filterColumn(column: string, value: FilterValue): void {
    this.filterBy({ ...this.filters(), [column]: value });
  }

  /** Removes the column filters that people can see. Those of hidden columns say what the list is about. */
  clearFilters(): void {
    this.filterBy({ ...this.filters(), ...Object.fromEntries(this.visibleFilters().map((column) => [column, null])) });
  }

  /** Sets the screen's own filters, which override those of the columns. Unsubscribe to cancel the request. */
  receiveExternalFilters(filters?: ExternalFilters | null): Subscription {
    this.externalFilters.set(filters ?? null);
    return this.restart();
  }

  sortBy(sort: Sort | null): void {
    this.sort.set(sort);
    this.restart();
  }

  /** Sets the order for the next query without sending one. */
  changeSort({ id, start }: { id: string; start: Sort['direction'] }): void {
    this.sort.set({ column: id, direction: start });
  }

  showNextPage(): void {
    if (this.loading()) return;
    if (this.failed()) return this.retry();
    if (this.hasNextPage()) this.showPage(this.page() + 1, this.size());
  }

  showPage(page: number, size: number): void {
    this.page.set(page);
    this.size.set(size);
    this.loadPage({ offset: page * size, size });
  }

  /** Changes a row in a list that is not read again after writes. The others follow by themselves. */
  update(row: Row, changes: Partial<Row>): void {
    this.rows.set(this.data.map((one) => (identityOf(one) === identityOf(row) ? { ...one, ...changes } : one)));
  }

  /** Whether the screen's filters override a column's. A column without `filterType` yields to any of them. */
  isFilteredOutside({ filterType }: TableRowConfig<Row>): boolean {
    const external = this.externalFilters();
    if (!external || !filterType) return !!external;
    const { filterServerName = '' } = filterType;
    return filterServerName in { ...external.queries, ...external.ranges };
  }

  /** Repeats the request that failed. */
  retry(): void {}

  /** Cancels the pending request. */
  dispose(): void {}

  /** Starts the list again, mostly from its first page. */
  protected restart(page = 0): Subscription {
    this.page.set(page);
    this.listVersion.update((version) => version + 1);
    return this.loadShown();
  }

  /** Loads all rows that are shown. */
  protected loadShown(): Subscription {
    const [page, size] = [this.page(), this.size()];
    const isGrown = grows(this.settings().paginator);
    return this.loadPage(isGrown ? { offset: 0, size: (page + 1) * size } : { offset: page * size, size });
  }

  protected abstract loadPage(page: PageRequest): Subscription;

  private visibleFilters(): string[] {
    const { columns } = this.settings();
    return Object.keys(columns).filter((column) => !columns[column].hidden && isActive(this.filters()[column]));
  }
}
