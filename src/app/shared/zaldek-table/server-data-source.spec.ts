/*
 * Runs ServerDataSource against `people`, an array that plays the server's table. `start` fills it
 * and opens the list, and `answer` takes the one pending query, responds with the requested slice
 * and returns the parameters for comparison. Tests change `people` between queries to act as other
 * users, then check what is listed, counted or selected. Requests stay pending until they are
 * flushed, so the order of calls in a test decides the order of responses.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { RowSelection } from './row-selection';
import { ServerDataSource } from './server-data-source';
import type { PaginatorSettings, TableRowConfig } from './table-settings';

interface Person {
  id?: string;
  name: string;
}

const filterable: TableRowConfig<Person> = {
  filter: true,
  filterType: { filterName: 'User_name', filterServerName: 'id' },
};

describe('ServerDataSource', () => {
  let http: HttpTestingController;
  let source: ServerDataSource<Person>;
  /** What the server holds. */
  let people: Person[];

  const ids = () => source.data.map(({ id }) => id);
  // `expectOne` throws unless exactly one request matches, so each use also proves that nothing
  // was asked twice.
  const query = () => http.expectOne(({ url }) => url.endsWith('/filter/tableModel/User'));
  const lookup = () => http.expectOne(({ url }) => url.includes('/table/filters'));

  /** Responds to the pending query and returns its parameters. */
  function answer() {
    const asked = query();
    // A query without offset and limit gets the whole list, which lets the same helper answer
    // exports.
    const { offset = 0, limit = people.length, filter } = asked.request.body;
    // The clone keeps the listed rows apart from `people`, so rows can be recognised by their
    // identity but not by reference. The count covers the whole table, not just the slice.
    asked.flush({ rows: structuredClone(people.slice(offset, offset + limit)), count: people.length });
    return { offset, limit, ...filter };
  }

  function start(count: number, name: TableRowConfig<Person> = {}, paginator: PaginatorSettings = {}): void {
    people = Array.from({ length: count }, (_, i) => ({ id: String(i + 1), name: `person ${i + 1}` }));
    source.start({ columns: { name }, paginator: { size: 20, paginatorType: 'vertical', ...paginator } });
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
    });
    http = TestBed.inject(HttpTestingController);
    source = new ServerDataSource<Person>(TestBed.inject(ApiClubsService), 'User');
  });
  // Fails a test that leaves a request unclaimed, which is how tests show that no further query
  // was sent.
  afterEach(() => http.verify());

  it('adds a page at a time, and begins anew with another order', () => {
    start(45);
    expect(answer()).toEqual({ offset: 0, limit: 20 });
    source.showNextPage();
    // Asked while the page is still pending, this must neither send a second query nor skip ahead
    // to offset 40.
    source.showNextPage();
    expect(answer()).toEqual({ offset: 20, limit: 20 });
    expect([source.data.length, source.total(), source.hasNextPage()]).toEqual([40, 45, true]);
    source.sortBy({ column: 'name', direction: 'desc' });
    // The old rows go before the response arrives, so rows in the former order are not shown
    // meanwhile.
    expect([source.data.length, source.loading()]).toEqual([0, true]);
    expect(answer()).toEqual({ offset: 0, limit: 20, order: { name: 'DESC' } });
    expect([source.data.length, source.loading()]).toEqual([20, false]);
  });

  it('asks nothing without a paginator', () => {
    // Even a filterable column sends no request here. `loading` starts as true and has to be
    // reset, or the table would wait for ever.
    source.start({ columns: { name: filterable } });
    expect(source.loading()).toBe(false);
  });

  it('looks the filters up whenever the list starts from its first page, but not for further pages', () => {
    start(45, filterable);
    expect(answer()).toEqual({ offset: 0, limit: 20 });

    source.filterColumn('name', 'ana');
    const slow = lookup();
    expect(slow.request.urlWithParams).toMatch(/\?name=User_name&value=ana&column=id$/);
    // The lookup for "ana" is still open. The query must wait for the one for "eva" alone.
    source.filterColumn('name', 'eva');
    lookup().flush({ name: 'User_name', value: [2] });
    expect(answer().queries).toEqual({ id: [2] });
    // This late answer belongs to a filter no longer in force, so the next page still asks for id
    // 2. That page also sends no lookup, as an appended page reuses the values found before.
    slow.flush({ name: 'User_name', value: [1] });
    source.showNextPage();
    expect(answer().queries).toEqual({ id: [2] });

    source.sortBy({ column: 'name', direction: 'asc' });
    lookup().flush({ name: 'User_name', value: [2, 46] });
    expect(answer().queries).toEqual({ id: [2, 46] });
    source.reload();
    lookup().flush({ name: 'User_name', value: [46] });
    expect(answer().queries).toEqual({ id: [46] });
  });

  it('has no total after the query of a new filter has failed', () => {
    vi.spyOn(console, 'error').mockReturnValue();
    start(45);
    answer();
    // The new filter sets the count to 0 before it asks. The failed query brings no other, so the
    // former 45 does not reappear.
    source.filterColumn('name', 'ana');
    query().flush(null, { status: 500, statusText: 'Error' });
    expect([source.failed(), source.total()]).toEqual([true, 0]);
  });

  describe('when a new row reaches the server', () => {
    let selection: RowSelection<Person>;
    const newcomer = { id: '500', name: 'new' };
    beforeEach(() => (selection = new RowSelection(signal(source), signal(undefined))));

    it('hands an action exactly the rows that were ticked one by one', async () => {
      start(2);
      answer();
      for (const row of source.data) selection.toggle(row);
      people.push(newcomer);
      // Both rows are ticked, so the box is too, yet the selection still lists two single rows.
      // `all` therefore returns them without a request, and the newcomer stays out.
      expect([selection.isAll(), selection.count()]).toEqual([true, 2]);
      expect(await selection.all()).toEqual(source.data);
    });

    it.each([
      ['one ticked row', false, ['1']],
      ['all rows but one', true, []],
    ])('does not add it to a selection of %s after the other rows were removed', async (_, all, expected) => {
      start(3);
      answer();
      selection.setAll(all);
      selection.toggle(source.data[0]);
      // All three rows were loaded, so "all but row 1" is carried over as exactly rows 2 and 3.
      // Both are gone, which leaves nothing, and row 500 is not taken for one of them.
      people = [people[0], newcomer];
      source.reload();
      answer();
      expect(selection.count()).toBe(expected.length);
      expect(ids()).toEqual(['1', '500']);
      expect((await selection.all()).map(({ id }) => id)).toEqual(expected);
    });
  });

  it("lays the screen's filters over its own, from the first query on", () => {
    source.filters.set({ name: 'person' });
    start(3, { ...filterable, customRange: { from: 0, to: 9 } });
    // The outside ids replace those from the lookup, while the ranges are narrowed to their
    // overlap: 0 to 9 and 5 to 50 give 5 to 9.
    source.receiveExternalFilters({ queries: { id: [7] }, ranges: { name: { from: 5, to: 50 } } });
    // The pending lookups are awaited, not repeated.
    lookup().flush({ name: 'User_name', value: [1, 2, 3] });
    expect(answer()).toMatchObject({ offset: 0, queries: { id: [7] }, ranges: { name: { from: 5, to: 9 } } });
    expect([
      source.isFilteredOutside(filterable),
      source.isFilteredOutside({}),
      source.isFilteredOutside({ filterType: {} }),
    ]).toEqual([true, true, false]);
  });

  it('repeats no row after somebody has added one further up, and comes to an end', () => {
    start(45);
    answer();
    const known = ids();
    // Everything moves down by one, so offset 20 now begins with row 20, which is already listed
    // and gets dropped.
    people.unshift({ id: '500', name: 'new' });
    source.showNextPage();
    source.showNextPage();
    answer();
    source.showNextPage();
    answer();
    // Row 500 stands above the first page and is missing until a reload. The list ends with 45 of
    // 46 rows, so comparing these two numbers would keep asking for more.
    expect([ids(), source.hasNextPage()]).toEqual([people.slice(1).map(({ id }) => id), false]);
    expect(ids().slice(0, 20)).toEqual(known);
    source.reload();
    // A reload reads the three pages shown in one query of 3 × 20 rows.
    expect(answer()).toEqual({ offset: 0, limit: 60 });
    expect(ids()).toEqual(people.map(({ id }) => id));
  });

  it('shows the page before when the last one has lost its rows', () => {
    start(21, {}, { paginatorType: 'horizontal' });
    answer();
    source.showPage(1, 20);
    answer();
    people.pop();
    source.reload();
    // Page 1 comes back empty with a count of 20, so the last page is now 0. The source asks for
    // it by itself, hence the second answer.
    answer();
    expect(answer()).toEqual({ offset: 0, limit: 20 });
    expect(ids().length).toBe(20);
  });

  it('tells of a failure, and tries again when asked or scrolled', () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const fail = () => query().flush(null, { status: 500, statusText: 'Error' });
    start(45);
    answer();
    source.showNextPage();
    fail();
    expect([source.failed(), source.loading(), ids().length]).toEqual([true, false, 20]);
    source.retry();
    fail();
    // The failed page does not count as shown, so scrolling asks for it again and the list grows
    // from 20 to 40.
    source.showNextPage();
    answer();
    expect([source.failed(), ids().length]).toEqual([false, 40]);
  });

  describe('with rows chosen', () => {
    let selection: RowSelection<Person>;

    beforeEach(() => {
      selection = new RowSelection(signal(source), signal(undefined));
      start(120);
      answer();
      selection.setAll(true);
      selection.toggle(source.data[3]);
    });

    it('hands over all but the one left out, wherever it stands by then', async () => {
      expect(selection.count()).toBe(119);
      // "All" includes rows that arrive later: 121 on the server less row 4 makes 120.
      people.unshift({ id: '500', name: 'new' });
      const chosen = selection.all();
      // Changes made before the response arrives do not affect the requested selection.
      selection.clear();
      answer();
      const rows = await chosen;
      expect(rows.length).toBe(120);
      expect(rows.some(({ id }) => id === '4')).toBe(false);
    });

    // Only 20 of 120 rows are loaded, so "all" survives a reload as long as row 4 and at least one
    // ticked row are still listed. Otherwise the count drops to 0, since row 4 could turn up
    // further down unnoticed.
    it.each([
      ['keeps all but the one left out', () => people.unshift({ id: '500', name: 'new' }), 120],
      ['keeps them after one has gone', () => people.splice(5, 1), 118],
      ['ends "all" if the one left out may now stand further down', () => people.push(...people.splice(3, 1)), 0],
      ['ends "all" if other rows have taken the place of all that were ticked', () => people.splice(0, 20), 0],
    ])('%s when the list is read again', (_, change, count) => {
      change();
      source.reload();
      answer();
      expect(selection.count()).toBe(count);
      expect(selection.loaded().some(({ id }) => id === '4')).toBe(false);
    });

    it('exports the rows for the next action only if they have changed since', async () => {
      const first = selection.all();
      answer();
      await first;
      // No answer is given here: the export is reused while the list version is the same and two
      // minutes have not passed. The reload below discards it, so the last call needs an answer of
      // its own.
      expect((await selection.all()).length).toBe(119);
      source.reload();
      answer();
      selection.setAll(true);
      const afterRefresh = selection.all();
      answer();
      expect((await afterRefresh).length).toBe(120);
    });
  });
});
