/*
 * Checks how rules turn values into class names: a table of cases runs `cellClasses` on matching
 * and other values, and a second test covers how `rowClasses` joins the results for a row.
 */
import { cellClasses, rowClasses } from './cell-rules';

describe('rules for classes', () => {
  // The text '3' counts as 3, while 'x', [5] and {} become NaN, which is neither above nor equal
  // to a number.
  it.each<[string, '==' | '>', unknown, unknown[], unknown[]]>([
    ['amounts above 0', '>', 0, [150, '3', true], [-20, 0, null, undefined, 'x', [5], {}]],
    ['texts by their order', '>', 'b', ['c'], ['a', 'b']],
    ['a missing section', '==', null, [null, undefined], ['', 0, 'Baloncesto']],
    ['what is switched off', '==', false, [false, 0, ''], [true, null, undefined, 'no']],
    ['a price of nothing', '==', 0, [0, '0', false], [null, 1, 'free', []]],
  ])('know %s', (_, operator, value, matching, others) => {
    const rules = [{ operator, value, trueClass: 'yes', falseClass: 'no' }];
    expect(matching.map((cell) => cellClasses(rules, cell))).toEqual(matching.map(() => 'yes'));
    expect(others.map((cell) => cellClasses(rules, cell))).toEqual(others.map(() => 'no'));
  });

  it('join their classes, leaving out empty ones', () => {
    const rules = [
      { columnName: 'value', operator: '>' as const, value: 0, trueClass: 'success', falseClass: 'danger' },
      { columnName: 'section', operator: '==' as const, value: null, trueClass: 'warning' },
    ];
    // A row without `section` matches null; 'A' does not, and that rule has no `falseClass` to
    // add.
    expect(rowClasses(rules, { value: 5 })).toBe('success warning');
    expect(rowClasses(rules, { value: 5, section: 'A' })).toBe('success');
    expect(rowClasses(undefined, {})).toBe('');
  });
});
