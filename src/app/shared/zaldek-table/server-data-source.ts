import { signal } from '@angular/core';
import { finalize, firstValueFrom, forkJoin, map, of, shareReplay, Subscription, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiClubsService, TableAnswer } from '@communications/api-clubs.service';
import { wantedValues } from './filters';
import { grows, lastPage } from './paging';
import { lookupsOf, orderOf, rangesOf } from './server-query';
import type { Lookup } from './server-query';
import { idOf, TableDataSource } from './table-data-source';
import type { PageRequest } from './table-data-source';

type TableApi = Pick<ApiClubsService, 'getFiltersArray' | 'getFilteredData' | 'getExportData'>;
type Queries = Record<string, unknown[]>;

/** Asks the server for each page of a model. What a column is filtered by is looked up there first. */
export class ServerDataSource<Row extends object = object> extends TableDataSource<Row> {
  private readonly count = signal(0);
  private exported: readonly Row[] = [];
  private request = Subscription.EMPTY;
  private asked: PageRequest = { offset: 0, size: 0 };
  /** The latest lookup of each column, answered or under way: made again only when its filter changes. */
  private readonly lookups = new Map<string, { value: string; found: Observable<unknown[]> }>();

  readonly matching = this.rows.asReadonly();
  readonly renderedData = this.matching;
  readonly total = this.count.asReadonly();
  /** Until the first answer there is nothing to say about the rows. */
  override readonly loading = signal(true);

  constructor(
    private readonly api: TableApi,
    private readonly model: string,
  ) {
    super();
  }

  get exportData(): readonly Row[] {
    return this.exported;
  }

  async returnQuery(): Promise<void> {
    const answer = this.queries().pipe(
      switchMap((queries) => this.api.getExportData<Row>(this.model, queries, ...this.restOfQuery())),
    );
    this.exported = (await firstValueFrom(answer, { defaultValue: null }))?.rows ?? [];
  }

  /** The rows come from a query of their own, so those left out are known by their ids, or else by their places. */
  async allBut(leftOut: ReadonlySet<Row>): Promise<readonly Row[]> {
    const places = this.data.flatMap((row, place) => (leftOut.has(this.identityOf(row)) ? [place] : []));
    const ids = new Set(places.map((place) => idOf(this.data[place])));
    await this.returnQuery();
    return this.exported.filter((row, place) => {
      const id = idOf(row);
      return id === undefined ? !places.includes(place) : !ids.has(id);
    });
  }

  /** Asks again for all rows that are shown. */
  override refresh(): void {
    this.question.set({});
    if (grows(this.settings().paginator)) this.ask({ offset: 0, size: Math.max(this.data.length, this.size()) });
    else this.showPage(this.page(), this.size());
  }

  override reload(): void {
    this.lookups.clear();
    this.restart();
  }

  override retry(): void {
    this.ask(this.asked);
  }

  override dispose(): void {
    this.request.unsubscribe();
  }

  protected override restart(): Subscription {
    this.rows.set([]);
    return super.restart();
  }

  /** A new request takes the place of the one under way. */
  protected override ask(page: PageRequest): Subscription {
    this.request.unsubscribe();
    this.loading.set(!!this.settings().paginator);
    if (!this.loading()) return Subscription.EMPTY;
    this.asked = page;
    this.failed.set(false);
    this.request = this.queries()
      .pipe(
        switchMap((queries) => this.api.getFilteredData<Row>(this.model, queries, page, ...this.restOfQuery())),
        finalize(() => this.loading.set(false)),
      )
      .subscribe({
        next: (answer) => this.take(answer, page),
        error: () => this.failed.set(true),
      });
    return this.request;
  }

  /** The rows after those held move up; only the server knows how many are left. */
  protected override refill(removed: number): void {
    const [held, size] = [this.data.length, this.size()];
    if (grows(this.settings().paginator)) this.ask({ offset: held, size: held ? Math.max(removed, 1) : size });
    else this.showPage(Math.min(this.page(), lastPage(this.total() - removed, size)), size);
  }

  private take(answer: TableAnswer<Row>, { offset }: PageRequest): void {
    const rows = answer.rows ?? [];
    this.rows.set(offset && grows(this.settings().paginator) ? [...this.data, ...rows] : rows);
    this.count.set(answer.count ?? 0);
  }

  private queries(): Observable<Queries | undefined> {
    const { columns } = this.settings();
    const lookups = lookupsOf(columns, wantedValues(this.filters(), columns));
    if (!lookups.length) return of(undefined);
    return forkJoin(lookups.map((lookup) => this.lookUp(lookup))).pipe(
      map((found) => Object.fromEntries(lookups.map(({ key, empty }, i) => [key, [...found[i], ...empty]]))),
    );
  }

  private lookUp({ name, value, column, key }: Lookup): Observable<unknown[]> {
    const latest = this.lookups.get(key);
    if (latest?.value === String(value)) return latest.found;
    const found = this.api.getFiltersArray(name, value, column).pipe(
      map((answer) => answer.value ?? []),
      shareReplay(1),
    );
    this.lookups.set(key, { value: String(value), found });
    return found;
  }

  private restOfQuery() {
    const external = this.externalFilters() ?? undefined;
    return [orderOf(this.sort()), rangesOf(this.settings().columns), external] as const;
  }
}
