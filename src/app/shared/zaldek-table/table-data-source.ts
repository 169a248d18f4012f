import { computed, signal } from '@angular/core';
import type { Signal, WritableSignal } from '@angular/core';
import type { Subscription } from 'rxjs';
import { isActive } from './filters';
import type { Filters } from './filters';
import { grows, pageSize } from './paging';
import type { Sort } from './sorting';
import { valueOf } from './table-settings';
import type { ExternalFilters, FilterValue, TableConfigPrototype, TableRowConfig } from './table-settings';

export interface PageRequest {
  offset: number;
  size: number;
}

/** Returns the id of a row as a text, or null if it has none. */
export function idOf(row: object): string | null {
  const id = valueOf(row, 'id');
  return id === undefined || id === null ? null : String(id);
}

/**
 * The rows of a table, with its filters, sort order and page. Screens edit the rows here after changing them on the
 * server. `ClientDataSource` holds all rows; `ServerDataSource` loads them page by page.
 */
export abstract class TableDataSource<Row extends object = object> {
  protected readonly settings = signal<TableConfigPrototype<Row>>({ columns: {} });
  /** Notifies on every write, because a screen may have changed its list in place. */
  protected readonly rows: WritableSignal<readonly Row[]>;
  /** Maps each copy made by `update` to the record that was loaded. */
  private readonly originals = new WeakMap<Row, Row>();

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
  readonly hasNextPage = computed(() => grows(this.settings().paginator) && this.renderedData().length < this.total());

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
  /** Returns all rows that pass the filters, except the given loaded rows. */
  abstract allBut(leftOut: ReadonlySet<Row>, signal?: AbortSignal): Promise<readonly Row[]>;

  /** The table calls this once it is set up. */
  start(settings: TableConfigPrototype<Row>): void {
    this.settings.set(settings);
    this.size.set(pageSize(settings.paginator));
    if (settings.initialFilters) this.externalFilters.set(settings.initialFilters);
    this.restart();
  }

  load(rows: readonly Row[]): void {
    this.rows.set(rows);
    this.restart();
  }

  /** Lists the rows again, including changes made to them in place. The selection stays. */
  abstract refresh(): void;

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
    if (this.loading() || !this.hasNextPage()) return;
    this.page.update((page) => page + 1);
    this.loadPage({ offset: this.data.length, size: this.size() });
  }

  showPage(page: number, size: number): void {
    this.page.set(page);
    this.size.set(size);
    this.loadPage({ offset: page * size, size });
  }

  /** Replaces a row with a changed copy, which keeps its position, its selection and its open panel. */
  update(row: Row, changes: Partial<Row>): void {
    this.updateSome([row], changes);
  }

  /** Applies the same changes to many rows in one pass. */
  updateSome(rows: readonly Row[], changes: Partial<Row>): void {
    const targets = this.findLoaded(rows);
    if (!targets.size) return;
    this.rows.set(this.data.map((row) => (targets.has(row) ? this.copyOf(row, changes) : row)));
  }

  remove(row: Row): void {
    this.removeSome([row]);
  }

  removeSome(rows: readonly Row[]): void {
    const targets = this.findLoaded(rows);
    this.rows.set(this.data.filter((row) => !targets.has(row)));
    this.refill(targets.size);
  }

  /** Whether the screen's filters override a column's. A column without `filterType` yields to any of them. */
  isFilteredOutside({ filterType }: TableRowConfig<Row>): boolean {
    const external = this.externalFilters();
    if (!external || !filterType) return !!external;
    const { filterServerName = '' } = filterType;
    return filterServerName in { ...external.queries, ...external.ranges };
  }

  /** Returns the record that a row was loaded as, which identifies it across calls of `update`. */
  identityOf(row: Row): Row {
    return this.originals.get(row) ?? row;
  }

  /** Gives reloaded rows the identity of the listed ones with the same ids, so that their details stay open. */
  protected keepIdentities(reloaded: readonly Row[]): void {
    const listed = new Map(this.data.map((row) => [idOf(row), this.identityOf(row)]));
    listed.delete(null);
    for (const row of reloaded) {
      const original = listed.get(idOf(row));
      if (original) this.originals.set(row, original);
    }
  }

  /** Repeats the request that failed. */
  retry(): void {}

  /** Cancels the pending request. */
  dispose(): void {}

  /** Starts the list again from its first page. */
  protected restart(): Subscription {
    this.page.set(0);
    this.markReplaced();
    return this.loadPage({ offset: 0, size: this.size() });
  }

  protected markReplaced(): void {
    this.listVersion.update((version) => version + 1);
  }

  protected abstract loadPage(page: PageRequest): Subscription;

  /** Loads the rows that take the place of removed ones. Only server mode needs it. */
  protected refill(_removed: number): void {}

  private visibleFilters(): string[] {
    const { columns } = this.settings();
    return Object.keys(columns).filter((column) => !columns[column].hidden && isActive(this.filters()[column]));
  }

  /**
   * Returns the loaded rows that the given ones stand for. A select-all action in server mode gets fresh records from
   * the export query, so a record that is not loaded is matched by its id.
   */
  private findLoaded(rows: readonly Row[]): Set<Row> {
    const wanted = new Set(rows.map((row) => this.identityOf(row)));
    const found = new Set(this.data.filter((row) => wanted.delete(this.identityOf(row))));
    const ids = new Set([...wanted].map(idOf));
    ids.delete(null);
    if (ids.size) for (const row of this.data) if (ids.has(idOf(row))) found.add(row);
    return found;
  }

  private copyOf(row: Row, changes: Partial<Row>): Row {
    const copy = { ...row, ...changes };
    this.originals.set(copy, this.identityOf(row));
    return copy;
  }
}
