import { signal } from '@angular/core';
import { finalize, firstValueFrom, fromEvent, map, NEVER, of, Subscription, switchMap, takeUntil } from 'rxjs';
import type { Observable, ObservableInput } from 'rxjs';
import type { ApiClubsService, TableAnswer } from '@communications/api-clubs.service';
import { wantedValues } from './filters';
import { LookupCache } from './lookup-cache';
import { grows, lastPage } from './paging';
import { lookupsOf, orderOf, rangesOf } from './server-query';
import type { Lookup, Queries } from './server-query';
import { identityOf, TableDataSource } from './table-data-source';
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

  readonly matching = this.rows.asReadonly();
  readonly renderedData = this.matching;
  readonly total = this.count.asReadonly();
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

  /** The export query can bring many megabytes, so the next action takes the same records, unless the list has changed. */
  async allBut(leftOut: ReadonlySet<unknown>, signal?: AbortSignal): Promise<readonly Row[]> {
    const { version, time } = this.exportedList;
    if (version !== this.listVersion() || Date.now() > time + exportLifetime) await this.returnQuery(signal);
    return this.exported.filter((row) => !leftOut.has(identityOf(row)));
  }

  reload(): void {
    this.exportedList.version = -1;
    this.loadShown();
  }

  override retry(): void {
    this.loadPage(this.lastRequested);
  }

  override dispose(): void {
    this.request.unsubscribe();
  }

  protected override restart(page?: number): Subscription {
    this.rows.set([]);
    this.count.set(0);
    return super.restart(page);
  }

  /** Cancels the pending request, so the latest one wins. */
  protected loadPage(page: PageRequest): Subscription {
    this.request.unsubscribe();
    this.loading.set(!!this.settings().paginator);
    if (!this.loading()) return Subscription.EMPTY;
    this.lastRequested = page;
    this.failed.set(false);
    const isAppended = page.offset > 0 && grows(this.settings().paginator);
    // An appended page reuses the lookups: rows created since then would shift its offset and repeat a row.
    if (!isAppended) this.lookups.expireAll();
    this.request = this.queries()
      .pipe(
        switchMap((queries) => this.api.getFilteredData<Row>(this.model, queries, page, ...this.restOfQuery())),
        switchMap((answer) => this.complete(answer)),
        finalize(() => this.loading.set(false)),
      )
      .subscribe({ next: (answer) => this.show(answer, isAppended), error: () => this.failed.set(true) });
    return this.request;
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

  private show(answer: TableAnswer<Row>, isAppended: boolean): void {
    const listed = isAppended ? this.data : [];
    const known = new Set(listed.map(identityOf));
    // A row that somebody has added further up moves the last one to the next page.
    this.rows.set([...listed, ...this.rowsOf(answer).filter((row) => !known.has(identityOf(row)))]);
    this.count.set(answer.count ?? 0);
    const last = lastPage(this.count(), this.size());
    if (this.page() > last && !grows(this.settings().paginator)) this.showPage(last, this.size());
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
