/*
 * Pins down the row order that a sort produces and the cycle of orders that header clicks go
 * through. Most cases pass bare cell values through a helper that wraps them in rows and unwraps
 * the result; the stability case builds named rows to tell equal ones apart.
 */
import { nextSort, sortRows } from './sorting';
import type { Sort } from './sorting';
import type { TableRowConfig } from './table-settings';

const sorted = (cells: unknown[], direction: Sort['direction'], column: TableRowConfig = { sort: true }) =>
  sortRows(
    cells.map((cell) => ({ cell })),
    { column: 'cell', direction },
    column,
  ).map(({ cell }) => cell);

describe('sortRows', () => {
  // "2a" stays a string, because `Number` makes NaN of it although `parseFloat` reads 2; "10"
  // becomes 10 and so follows 9.
  it.each([
    ['texts that read as numbers', ['9', '10', 2, '-3'], ['-3', 2, '9', '10']],
    ['accents as people do', ['zeta', 'Ávila', 'ana', 'Zoe'], ['ana', 'Ávila', 'zeta', 'Zoe']],
    ['rows without a value first, texts last', ['b', undefined, 3, 'a', 1], [undefined, 1, 3, 'a', 'b']],
    // Strings among numbers must not disturb the order of the numbers.
    ['numbers among texts', [10, '2a', 3, '1b', 2], [2, 3, 10, '1b', '2a']],
  ])('orders %s', (_, cells, expected) => {
    expect(sorted(cells, 'asc')).toEqual(expected);
    // An exact reversal holds only because no two cells in a list compare as equal; ties would
    // keep their order.
    expect(sorted(cells, 'desc')).toEqual(expected.toReversed());
  });

  it('keeps the order of rows that compare alike, and the list itself, both ways', () => {
    const rows = ['b1', 'a1', 'b2', 'a2'].map((name) => ({ name, letter: name[0] }));
    const names = (direction: Sort['direction']) =>
      sortRows(rows, { column: 'letter', direction }, { sort: true }).map(({ name }) => name);
    expect(names('asc')).toEqual(['a1', 'a2', 'b1', 'b2']);
    // Descending negates the comparison instead of reversing the result, so b1 still precedes b2.
    expect(names('desc')).toEqual(['b1', 'b2', 'a1', 'a2']);
    expect(rows[0].name).toBe('b1');
  });

  it("leaves the direction to a column's own comparison", () => {
    const byLength = (_: string, a: unknown, b: unknown) => String(a).length - String(b).length;
    // The result ascends despite "desc", since `byLength` ignores the direction and no sign is
    // applied to it.
    expect(sorted(['ccc', 'a', 'bb'], 'desc', { sort: true, customSortFunction: byLength })).toEqual([
      'a',
      'bb',
      'ccc',
    ]);
  });
});

it('steps through ascending, descending and unsorted', () => {
  const first = nextSort({ column: 'other', direction: 'desc' }, 'name');
  const second = nextSort(first, 'name');
  expect([first?.direction, second?.direction, nextSort(second, 'name')]).toEqual(['asc', 'desc', null]);
});
