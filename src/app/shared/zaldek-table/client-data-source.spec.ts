/*
 * Checks that `ClientDataSource` filters, sorts, pages, reloads and exports rows held in memory.
 * Most cases get a started source from `sourceOf`, drive it through its public methods and read
 * the result back through `ids`. Ids run from 1 in loading order, so a list of ids shows both
 * which rows are rendered and in what order.
 */
import { ClientDataSource } from './client-data-source';
import type { PaginatorSettings } from './table-settings';

interface Row {
  id: number;
  name: string;
}

/**
 * The names follow the zero-based index, not the id: id 1 is 'even' and id 2 is 'odd'. Filtering
 * by 'odd' therefore leaves the even ids.
 */
function sourceOf(count: number, paginator?: PaginatorSettings): ClientDataSource<Row> {
  const rows = Array.from({ length: count }, (_, i) => ({ id: i + 1, name: i % 2 ? 'odd' : 'even' }));
  const source = new ClientDataSource<Row>(rows);
  source.start({ columns: { id: { sort: true }, name: { filter: true } }, paginator });
  return source;
}
const ids = (source: ClientDataSource<Row>) => source.renderedData().map(({ id }) => id);

describe('ClientDataSource', () => {
  it('adds pages below each other, and begins anew with each filter and order', () => {
    const source = sourceOf(45, { size: 20, paginatorType: 'vertical' });
    // Each length is read before the next page is added, so the three values are the states after
    // zero, one and two steps.
    const lengths = [0, 0, 0].map(() => {
      const { length } = ids(source);
      source.showNextPage();
      return length;
    });
    expect(lengths).toEqual([20, 40, 45]);
    expect(source.hasNextPage()).toBe(false);
    source.sortBy({ column: 'id', direction: 'desc' });
    expect([ids(source).length, ids(source)[0]]).toEqual([20, 45]);
  });

  it('turns pages, and never shows one that is no longer there', () => {
    const source = sourceOf(45, { size: 20, paginatorType: 'horizontal' });
    source.showPage(2, 20);
    expect(ids(source)).toEqual([41, 42, 43, 44, 45]);
    // Page 2 is the third page, and 40 rows fill only two. The page is capped when rendering, so
    // the list starts at 21 instead of being empty.
    source.load(sourceOf(40).data);
    expect(ids(source)[0]).toBe(21);
    source.filterColumn('name', 'odd');
    expect([ids(source)[0], source.total()]).toEqual([2, 20]);
  });

  it('keeps its pages when the same list is loaded again, and begins anew with another', () => {
    const source = sourceOf(45, { size: 20, paginatorType: 'vertical' });
    source.showNextPage();
    // These are new objects with known ids, which counts as the same list read again. Ids 46 to
    // 145 below match no loaded row, so the source goes back to its first page.
    source.load(sourceOf(44).data);
    expect(ids(source).length).toBe(40);
    source.load(sourceOf(145).data.slice(45));
    expect(ids(source)).toEqual(Array.from({ length: 20 }, (_, i) => i + 46));
  });

  it('lists everything without a paginator', () => {
    expect(ids(sourceOf(45)).length).toBe(45);
  });

  it('changes a row again that was changed before, and no stranger', () => {
    const source = sourceOf(2);
    const [first] = source.data;
    // `first` stays the original object throughout. The second update still finds the row because
    // rows are matched by identity, not by reference.
    source.update(first, { name: 'read' });
    source.update({ id: 9, name: 'not loaded' }, { name: 'a stranger' });
    source.update(first, { name: 'unread' });
    expect(source.data.map(({ name }) => name)).toEqual(['unread', 'odd']);
    expect(first.name).toBe('even');
  });

  it.each(['reload', 'load'] as const)('ends a loading state set by the screen at the next %s', (step) => {
    const source = sourceOf(3);
    source.loading.set(true);
    source[step]([]);
    expect(source.loading()).toBe(false);
  });

  it('shows what the screen has changed in its own list', () => {
    const rows = [{ id: 1, name: 'a' }];
    const source = new ClientDataSource<Row>(rows);
    expect(ids(source)).toEqual([1]);
    rows.push({ id: 2, name: 'b' });
    // Pushing to the array notifies no signal. `reload` copies the rows into a new array, which
    // makes the computed lists run again.
    source.reload();
    expect(ids(source)).toEqual([1, 2]);
  });

  it('exports what passes the filters, in the order in which it came', () => {
    const source = sourceOf(5, { size: 1, paginatorType: 'vertical' });
    source.sortBy({ column: 'id', direction: 'desc' });
    source.filterColumn('name', 'even');
    expect(source.exportData.map(({ id }) => id)).toEqual([1, 3, 5]);
  });
});
