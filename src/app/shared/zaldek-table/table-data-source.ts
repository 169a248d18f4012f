import { computed, signal } from '@angular/core';
import type { Signal, WritableSignal } from '@angular/core';
import { Subscription } from 'rxjs';
import type { Filters } from './filters';
import { grows, pageSize } from './paging';
import type { Sort } from './sorting';
import { valueOf } from './table-settings';
import type { ExternalFilters, FilterValue, TableConfigPrototype, TableRowConfig } from './table-settings';

export interface PageRequest {
  offset: number;
  size: number;
}

export const idOf = (row: object): unknown => valueOf(row, 'id');

/**
 * The rows behind a table and what they are asked for. Screens edit the rows here after changing them on the server.
 * `ClientDataSource` holds all rows, `ServerDataSource` asks for them page by page.
 */
export abstract class TableDataSource<Row extends object = object> {
  protected readonly settings = signal<TableConfigPrototype<Row>>({ columns: {} });
  /** Announces itself even when a screen has changed the very list that it handed over. */
  protected readonly rows: WritableSignal<readonly Row[]>;
  private readonly origins = new WeakMap<Row, Row>();

  readonly filters = signal<Filters>({});
  readonly externalFilters = signal<ExternalFilters | null>(null);
  readonly sort = signal<Sort | null>(null);
  readonly page = signal(0);
  readonly size = signal(10);
  /** Another one whenever the rows answer something else than before: what was chosen among them is void then. */
  readonly question = signal({});

  readonly loading = signal(false);
  /** The last load has failed. */
  readonly failed = signal(false);

  /** The rows held that pass the filters, in the order in which they came. */
  abstract readonly matching: Signal<readonly Row[]>;
  /** The rows to list: those of the pages shown. */
  abstract readonly renderedData: Signal<readonly Row[]>;
  /** How many rows pass the filters, on all pages. */
  abstract readonly total: Signal<number>;
  readonly hasNextPage = computed(() => grows(this.settings().paginator) && this.renderedData().length < this.total());

  constructor(rows: readonly Row[] = []) {
    this.rows = signal(rows, { equal: () => false });
  }

  /** Every row held. */
  get data(): readonly Row[] {
    return this.rows();
  }

  /** All rows that pass the filters, as of the last `returnQuery`. */
  abstract get exportData(): readonly Row[];
  abstract returnQuery(): Promise<void>;
  /** All rows that pass the filters, except these of the rows held. */
  abstract allBut(leftOut: ReadonlySet<Row>): Promise<readonly Row[]>;

  /** The table hands over its settings once it is set up. */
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

  /** Lists the rows anew, with the changes made to them since. */
  refresh(): void {
    this.rows.set(this.data);
    this.question.set({});
  }

  /** The same from the first page on. */
  reload(): void {
    this.refresh();
  }

  filterBy(filters: Filters): void {
    this.filters.set(filters);
    this.restart();
  }

  filterColumn(column: string, value: FilterValue): void {
    this.filterBy({ ...this.filters(), [column]: value });
  }

  /** Filters that the screen lays over those of the columns. The request may be given up. */
  receiveExternalFilters(filters?: ExternalFilters | null): Subscription {
    this.externalFilters.set(filters ?? null);
    return this.restart();
  }

  sortBy(sort: Sort | null): void {
    this.sort.set(sort);
    this.restart();
  }

  /** The order of the next question. */
  changeSort({ id, start }: { id: string; start: Sort['direction'] }): void {
    this.sort.set({ column: id, direction: start });
  }

  showNextPage(): void {
    if (this.loading() || !this.hasNextPage()) return;
    this.page.update((page) => page + 1);
    this.ask({ offset: this.data.length, size: this.size() });
  }

  showPage(page: number, size: number): void {
    this.page.set(page);
    this.size.set(size);
    this.ask({ offset: page * size, size });
  }

  /** Puts a changed copy into the row's place; it stays chosen, open and where it stood. */
  update(row: Row, changes: Partial<Row>): void {
    if (!this.data.includes(row)) return;
    const changed = { ...row, ...changes };
    this.origins.set(changed, this.identityOf(row));
    this.rows.update((rows) => rows.map((held) => (held === row ? changed : held)));
  }

  remove(row: Row): void {
    this.removeSome([row]);
  }

  /** Rows that an action got from the server's export are other records than those held: they go by their ids. */
  removeSome(rows: readonly Row[]): void {
    const held = new Set(this.data);
    const gone = new Set(rows);
    const ids = new Set(rows.filter((row) => !held.has(row)).map(idOf));
    ids.delete(undefined);
    const left = this.data.filter((row) => !gone.has(row) && !ids.has(idOf(row)));
    const removed = this.data.length - left.length;
    this.rows.set(left);
    this.refill(removed);
  }

  /** A column without a server name gives way to any filter of the screen. */
  isFilteredOutside({ filterType }: TableRowConfig<Row>): boolean {
    const external = this.externalFilters();
    if (!external || !filterType) return !!external;
    const { filterServerName = '' } = filterType;
    return filterServerName in { ...external.queries, ...external.ranges };
  }

  /** The record that a row was before its changes. */
  identityOf(row: Row): Row {
    return this.origins.get(row) ?? row;
  }

  /** Asks again after a failure. */
  retry(): void {}

  /** Ends what is under way. */
  dispose(): void {}

  /** Begins at the first page. */
  protected restart(): Subscription {
    this.page.set(0);
    this.question.set({});
    return this.ask({ offset: 0, size: this.size() });
  }

  /** Fetches rows, where they are not all here. */
  protected ask(_page: PageRequest): Subscription {
    return Subscription.EMPTY;
  }

  /** Makes up for rows that are gone, where not all are here. */
  protected refill(_removed: number): void {}
}
