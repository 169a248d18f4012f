import { computed, signal } from '@angular/core';
import { finalize, firstValueFrom, fromEvent, map, NEVER, of, Subscription, switchMap, takeUntil, tap } from 'rxjs';
import type { Observable, ObservableInput } from 'rxjs';
import type { ApiClubsService, TableAnswer } from '@communications/api-clubs.service';
import { isActive, wantedValues } from './filters';
import { LookupCache } from './lookup-cache';
import { grows, lastPage } from './paging';
import { lookupsOf, orderOf, rangesOf } from './server-query';
import type { Lookup, Queries } from './server-query';
import { idOf, TableDataSource } from './table-data-source';
import type { PageRequest } from './table-data-source';

type TableApi = Pick<ApiClubsService, 'getFiltersArray' | 'getFilteredData' | 'getExportData'>;

/** In milliseconds. Afterwards somebody else may have changed the rows that an action is about to judge. */
const exportLifetime = 2 * 60_000;

/** Loads the rows of a server model page by page. The filters in force are first turned into values by lookups. */
export class ServerDataSource<Row extends object = object> extends TableDataSource<Row> {
  private readonly count = signal(0);
  private readonly lookups = new LookupCache((lookup) => this.lookUp(lookup));
  private exported: readonly Row[] = [];
  /** The version of the list that `exported` belongs to, and when it was loaded. */
  private exportedList = { version: -1, time: 0 };
  private request = Subscription.EMPTY;
  private lastRequested: PageRequest = { offset: 0, size: 0 };
  private hasEditedRows = false;
  /** Edited rows may have left the filters or their place in the order, and the next page would skip as many. */
  private mayHaveShifted = false;
  /** The ids of the rows that were removed. The server may go on listing them, as it does with rejected requests. */
  private readonly removed = new Set<string | null>();
  /** How many rows the server lists up to here that this list does not show. */
  private readonly unshown = signal(0);

  readonly matching = this.rows.asReadonly();
  readonly renderedData = this.matching;
  readonly total = computed(() => Math.max(this.count() - this.unshown(), 0));
  /** Starts as true, so that the table does not show "no rows" before the first response. */
  override readonly loading = signal(true);

  constructor(
    protected readonly api: TableApi,
    protected readonly model: string,
  ) {
    super();
  }

  get exportData(): readonly Row[] {
    return this.exported;
  }

  async returnQuery(signal?: AbortSignal): Promise<void> {
    if (this.hasEditedRows) this.expireLookups();
    const answer = this.queries().pipe(
      switchMap((queries) => this.api.getExportData<Row>(this.model, queries, ...this.restOfQuery())),
    );
    const version = this.listVersion();
    const aborted = signal ? fromEvent(signal, 'abort') : NEVER;
    const rows = answer.pipe(
      switchMap((found) => this.complete(found)),
      map((found) => this.rowsOf(found)),
      takeUntil(aborted),
    );
    const exported = await firstValueFrom(rows, { defaultValue: [] });
    signal?.throwIfAborted();
    this.exported = exported;
    this.exportedList = { version, time: Date.now() };
  }

  /**
   * The export query returns other records, so excluded rows are matched by id, or by position if they have none. It can
   * bring many megabytes, so the next action takes the same records, unless the list has changed since.
   */
  async allBut(leftOut: ReadonlySet<Row>, signal?: AbortSignal): Promise<readonly Row[]> {
    const positions = this.data.flatMap((row, position) => (leftOut.has(this.identityOf(row)) ? [position] : []));
    const ids = new Set([...this.removed, ...positions.map((position) => idOf(this.data[position]))]);
    const { version, time } = this.exportedList;
    if (version !== this.listVersion() || Date.now() > time + exportLifetime) await this.returnQuery(signal);
    return this.exported.filter((row, position) => {
      const id = idOf(row);
      return id === null ? !positions.includes(position) : !ids.has(id);
    });
  }

  override updateSome(rows: readonly Row[], changes: Partial<Row>): void {
    super.updateSome(rows, changes);
    this.hasEditedRows = true;
    this.mayHaveShifted = this.isSearched() || Object.values(this.filters()).some(isActive) || !!this.sort();
    this.exportedList.version = -1;
  }

  override removeSome(rows: readonly Row[]): void {
    for (const row of rows) this.removed.add(idOf(row));
    this.removed.delete(null);
    super.removeSome(rows);
  }

  /** Loads all rows that are shown again. */
  refresh(): void {
    this.removed.clear();
    this.exportedList.version = -1;
    if (grows(this.settings().paginator)) this.loadPage({ offset: 0, size: Math.max(this.data.length, this.size()) });
    else this.showPage(this.page(), this.size());
  }

  /** Loads the list again from its first page. */
  reload(): void {
    this.restart();
  }

  override retry(): void {
    this.loadPage(this.lastRequested);
  }

  override dispose(): void {
    this.request.unsubscribe();
  }

  protected override restart(): Subscription {
    this.rows.set([]);
    this.count.set(0);
    return super.restart();
  }

  protected override markReplaced(): void {
    super.markReplaced();
    this.removed.clear();
  }

  /** Cancels the pending request, so the latest one wins. */
  protected loadPage(wanted: PageRequest): Subscription {
    this.request.unsubscribe();
    const { mayHaveShifted } = this;
    const startsAgain = mayHaveShifted && this.isAppended(wanted);
    const page = this.pageOnServer(wanted, startsAgain);
    this.mayHaveShifted = false;
    // Without an answer the list still holds the rows as they were, so the next request must not skip any either.
    const unanswered = () => {
      this.mayHaveShifted ||= mayHaveShifted;
    };
    this.loading.set(!!this.settings().paginator);
    if (!this.loading()) return Subscription.EMPTY;
    this.lastRequested = wanted;
    this.failed.set(false);
    // An appended page reuses the lookups: rows created since then would shift its offset and repeat a row.
    if (!this.isAppended(page)) this.expireLookups();
    this.request = this.queries()
      .pipe(
        switchMap((queries) => this.api.getFilteredData<Row>(this.model, queries, page, ...this.restOfQuery())),
        switchMap((answer) => this.complete(answer)),
        tap({ error: unanswered, unsubscribe: unanswered }),
        finalize(() => this.loading.set(false)),
      )
      .subscribe({
        next: (answer) => this.showAnswer(answer, page, startsAgain),
        error: () => this.failed.set(true),
      });
    return this.request;
  }

  /** Always sends a query, because only the server knows the new total. */
  protected override refill(removed: number): void {
    this.exportedList.version = -1;
    const [loaded, size] = [this.data.length, this.size()];
    if (grows(this.settings().paginator)) this.loadPage({ offset: loaded, size: loaded ? Math.max(removed, 1) : size });
    else this.showPage(Math.min(this.page(), lastPage(this.total() - removed, size)), size);
  }

  /** A list whose rows need more than the server has answered overrides this. */
  protected complete(answer: TableAnswer<Row>): ObservableInput<TableAnswer<Row>> {
    return of(answer);
  }

  /** A list whose rows need preparing before they are shown or exported overrides this. */
  protected rowsOf(answer: TableAnswer<Row>): Row[] {
    return answer.rows ?? [];
  }

  /** Turns a filter into its part of the query. A list whose filters search more than one field overrides this. */
  protected lookUp({ name, value, column, key }: Lookup): Observable<Queries> {
    return this.api.getFiltersArray(name, value, column).pipe(map((answer) => ({ [key]: answer.value ?? [] })));
  }

  private pageOnServer({ offset, size }: PageRequest, startsAgain: boolean): PageRequest {
    const position = this.isAppended({ offset, size }) ? offset + this.unshown() : offset;
    return startsAgain ? { offset: 0, size: position + size } : { offset: position, size };
  }

  private isAppended({ offset }: PageRequest): boolean {
    return offset > 0 && grows(this.settings().paginator);
  }

  private showAnswer(answer: TableAnswer<Row>, page: PageRequest, isSameList: boolean): void {
    const isAppended = this.isAppended(page);
    const listed = new Set(isAppended ? this.data.map(idOf) : []);
    listed.delete(null);
    const answered = this.rowsOf(answer);
    const rows = answered.filter((row) => !listed.has(idOf(row)) && !this.removed.has(idOf(row)));
    const unshown = answered.length - rows.length;
    this.count.set(answer.count ?? 0);
    if (isAppended) {
      this.unshown.update((count) => count + unshown);
      this.rows.set([...this.data, ...rows]);
      // The server still lists the removed rows, so those that take their place come after these.
      if (unshown && !rows.length && this.hasNextPage()) this.loadPage({ offset: this.data.length, size: unshown });
      return;
    }
    this.keepIdentities(rows);
    if (!isSameList) this.removed.clear();
    this.unshown.set(unshown);
    this.rows.set(rows);
  }

  private expireLookups(): void {
    this.lookups.expireAll();
    this.hasEditedRows = false;
  }

  private queries(): Observable<Queries | undefined> {
    const { columns } = this.settings();
    return this.lookups.resolve(lookupsOf(columns, wantedValues(this.filters(), columns)));
  }

  private restOfQuery() {
    const external = this.externalFilters() ?? undefined;
    return [orderOf(this.sort()), rangesOf(this.settings().columns), external] as const;
  }
}
