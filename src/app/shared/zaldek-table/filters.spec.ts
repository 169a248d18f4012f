/*
 * Runs rowFilter on rows with a single column and checks which cells are left. The helper kept
 * wraps each cell in a row, filters with the given column settings and unwraps the rest, so a case
 * needs only a filter value, the cells and the expected cells. The last test covers columns with a
 * test of their own.
 */
import { rowFilter } from './filters';
import type { FilterOption, FilterValue, TableRowConfig } from './table-settings';

/**
 * The label differs from the value, so a comparison with the label instead of the value would fail
 * the tests.
 */
const options = (...values: FilterOption['searchValue'][]): FilterOption[] =>
  values.map((searchValue) => ({ nameValue: `label of ${searchValue}`, searchValue }));

/** Returns the cells that match a filter. */
const kept = (value: FilterValue, cells: unknown[], column: TableRowConfig<{ cell: unknown }> = {}) =>
  cells
    .map((cell) => ({ cell }))
    .filter(rowFilter({ cell: value }, { cell: { filter: true, ...column } }))
    .map(({ cell }) => cell);

describe('rowFilter', () => {
  const none = [null, undefined, ''];

  // Each case lists its name, the filter, the cells, those that stay and, if needed, column
  // settings. "José  Pérez" is sought as "joseperez", which is why blanks do not matter. For the
  // chosen 1, the cell 10 is compared as a number and dropped, though its text contains "1". The
  // instants of the last case are built in local time, where month 2 is March, so 0:10 and 23:50
  // fall on the same shown day in whatever zone the test runs.
  it.each<[string, FilterValue, unknown[], unknown[], TableRowConfig<{ cell: unknown }>?]>([
    [
      'reads past blanks, accents and case',
      'José  Pérez',
      ['jose perez', 'JOSEPEREZ', 'Don José Pérez Ruiz', 'José', ...none],
      ['jose perez', 'JOSEPEREZ', 'Don José Pérez Ruiz'],
    ],
    ['takes blanks alone for no filter', '   ', ['Ana', null], ['Ana', null]],
    ['finds 0', '0', [0, 7, false, null], [0]],
    ['finds a part of a number typed as text', '7', [7, 17, 8], [7, 17]],
    ['takes typed numbers whole', '1', [1, 10, 21], [1], { filterType: { type: 'number' } }],
    ['takes amounts whole', 1250, [1250, 12500, 0], [1250], { filterType: { type: 'money' } }],
    ['takes chosen numbers whole', options(1, '30'), [1, 10, 21, '1', '30', null], [1, '1', '30']],
    [
      'finds any of the chosen texts',
      options('Sub 12', 'Senior'),
      ['Sub 12, Sub 14', 'senior', 'Sub 16'],
      ['Sub 12, Sub 14', 'senior'],
    ],
    [
      'matches a cell that is itself an option whole, and other cells by containment',
      options('PAID'),
      ['PAID', 'NOTPAID', 'ERRORPAID', 'PAID, VOIDED'],
      ['PAID', 'PAID, VOIDED'],
      { filterType: { type: 'selector', options: options('PAID', 'NOTPAID', 'ERRORPAID') } },
    ],
    [
      'matches a text that was chosen from the rows whole',
      options('Alevín A'),
      ['Alevín A', 'Alevín A2', null],
      ['Alevín A'],
      { filterType: { type: 'selector' } },
    ],
    ['tells false from nothing among choices', options(false), [true, false, null], [false]],
    ['has no use for options without a value', options(''), ['Ana', null], []],
    [
      'compares days as they are shown',
      '2024-03-05T00:00:00.000+00:00',
      [
        '2024-03-05',
        new Date(2024, 2, 5, 0, 10).toISOString(),
        new Date(2024, 2, 5, 23, 50).toISOString(),
        '2024-03-06',
        null,
      ],
      ['2024-03-05', new Date(2024, 2, 5, 0, 10).toISOString(), new Date(2024, 2, 5, 23, 50).toISOString()],
      { filterType: { type: 'date' } },
    ],
  ])('%s', (_, value, cells, expected, column) => {
    expect(kept(value, cells, column)).toEqual(expected);
  });

  it("asks a column's own test, with the values of the options", () => {
    // Any result but 0 lets the row pass, so the match returns -1 to show that the sign does not
    // count.
    const customFilterFunction = vi.fn((row: { cell: unknown }, wanted: unknown) => (row.cell === wanted ? -1 : 0));
    expect(kept('b', ['a', 'b'], { customFilterFunction })).toEqual(['b']);
    // Chosen options reach the function as one array of their values, not one call for each
    // option.
    kept(options(1, 2), ['a'], { customFilterFunction });
    expect(customFilterFunction).toHaveBeenLastCalledWith({ cell: 'a' }, [1, 2]);
    // An empty filter is not active, so all rows stay although the function would return 0 for
    // them.
    expect(kept('', ['a', 'b'], { customFilterFunction })).toEqual(['a', 'b']);
    // Without the filter flag the column's own function is not asked; its 0 would have dropped
    // both rows, but the text comparison keeps "b".
    expect(kept('b', ['a', 'b'], { customFilterFunction: () => 0, filter: false })).toEqual(['b']);
  });
});
