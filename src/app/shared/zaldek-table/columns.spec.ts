/*
 * Checks how column settings and a user's choice become the columns that a table renders.
 * `columnChoices` settles order and visibility, `shownColumns` turns the active choices into
 * roles, classes and pin offsets, and `longestText` picks the text that a column is measured by.
 * The cases chain these functions as their signatures require, with choices feeding
 * `shownColumns`.
 */
import { statusColumn } from './cells/status-chip.component';
import { columnChoices, longestText, shownColumns } from './columns';
import type { TableConfigPrototype } from './table-settings';

const columns = { a: {}, secret: { hidden: true }, b: { type: 'money', class: 'column-xs' }, c: {} } as const;

it('shows the chosen columns in their order and offers the others after them', () => {
  // Inactive columns are put in parentheses, so one list shows both order and visibility. Unknown
  // and hidden keys are dropped. An empty list hides every column, whereas a missing one shows all
  // that are offered.
  const choices = (columnsVisible?: string[]) =>
    columnChoices({ columns, columnsVisible }).map(({ name, active }) => (active ? name : `(${name})`));
  expect(choices()).toEqual(['a', 'b', 'c']);
  expect(choices(['b', 'a'])).toEqual(['b', 'a', '(c)']);
  expect(choices(['gone', 'c', 'secret'])).toEqual(['c', '(a)', '(b)']);
  expect(choices([])).toEqual(['(a)', '(b)', '(c)']);
});

it('aligns amounts and fixes pinned columns to their side', () => {
  // `c` is pinned to both sides, and the back wins: it gets a right offset and no left one.
  const settings = { columns: { ...columns, a: { stickedFront: true }, c: { stickedFront: true, stickedBack: true } } };
  const [a, b, c] = shownColumns(settings, columnChoices(settings));
  expect(b.classes).toContain('right column-xs');
  expect([!!a.left, !!a.right, !!c.left, !!c.right]).toEqual([true, false, false, true]);
});

it('measures columns by their longest text', () => {
  // Without the given role the only column would become the name, whose cells wrap, and
  // `longestText` returns an empty string for those.
  const [column] = shownColumns({ columns: { a: { role: 'detail' } } }, [{ name: 'a', active: true }]);
  expect(longestText([{ a: 'short' }, { a: null }, { a: 1234567 }, {}], column)).toBe('1234567');
});

describe('shownColumns', () => {
  const custom = { type: 'custom' } as const;

  // Each case gives the settings and the expected roles in column order. With an amount and a
  // state, the amount takes the key role although it is declared later; the state and the date
  // then fill the two line places, which leaves the note as a detail. One role given as 'line'
  // stops the guessing of further lines, so the date in the last case is a detail too.
  it.each<[string, TableConfigPrototype['columns'], string]>([
    [
      'a menu, a picture and the first text',
      {
        actions: custom,
        photo: custom,
        date: { title: 'date', type: 'date' },
        name: { title: 'name' },
        mail: { title: 'mail' },
      },
      'menu icon line name line',
    ],
    [
      'a pinned menu under another key',
      { id: { ...custom, stickedFront: true }, info: { title: 'info', type: 'html' } },
      'menu name',
    ],
    ['no text at all', { date: { title: 'date', type: 'date' }, value: { title: 'value', type: 'money' } }, 'name key'],
    [
      'roles that the screen gives',
      { actions: { ...custom, role: 'icon' }, author: { title: 'author' }, text: { title: 'text', role: 'name' } },
      'icon line name',
    ],
    [
      'an amount before a state, and more columns than a line holds',
      {
        name: { title: 'name' },
        state: { ...statusColumn(() => null) },
        amount: { title: 'amount', type: 'money' },
        date: { title: 'date', type: 'date' },
        note: { title: 'note' },
      },
      'name line key line detail',
    ],
    [
      'a line that the screen chooses',
      { name: { title: 'name' }, date: { title: 'date', type: 'date' }, team: { title: 'team', role: 'line' } },
      'name detail line',
    ],
  ])('finds the roles with %s', (_, columns, roles) => {
    const shown = shownColumns({ columns }, columnChoices({ columns }));
    expect(shown.map(({ role }) => role).join(' ')).toBe(roles);
  });
});
