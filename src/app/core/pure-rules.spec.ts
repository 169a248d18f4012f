/*
 * Each case feeds literal values to one imported function of the core and compares the result with
 * a literal, so the expected values below record the exact output. No state passes from one case
 * to another, and they can run in any order. Where a table of rows is given to `it.each`, each row
 * fills both the test's title and its arguments.
 */
import { isSamePage } from './back-history';
import { Base64Text } from './base64-text';
import { addDays, dayOf, yearsBetween } from './days/dates';
import { recurrenceInOneLine } from './days/recurrence-line';
import { colourVariables } from './services/club-theme';
import { concatRanges } from './services/ranges';
import { underSections } from './team-sections';

describe('days', () => {
  it('keep to the calendar of the person', () => {
    // Months count from 0, so 11 is December. The time is local: well west of Greenwich it is
    // already 1 January in UTC, so a day taken from the UTC date would fail there.
    expect(dayOf(new Date(2021, 11, 31, 23, 30))).toBe('2021-12-31');
    // 2024 is a leap year, so the two steps are 29 February and 1 March.
    expect(addDays('2024-02-28', 2)).toBe('2024-03-01');
    // A day on which the clocks change has 23 hours.
    expect(addDays('2024-03-30', 1)).toBe('2024-03-31');
    expect(addDays('2024-03-31', 1)).toBe('2024-04-01');
  });

  // A year counts only once its anniversary is reached. One day short of 6 March gives 17, and
  // someone born on 29 February is still 17 on 28 February of a common year.
  it.each([
    ['2008-03-05', '2026-03-05', 18],
    ['2008-03-06', '2026-03-05', 17],
    ['2008-02-29', '2026-02-28', 17],
  ])('from %s to %s are %s years', (from, to, years) => {
    expect(yearsBetween(from, to)).toBe(years);
  });
});

it('a list names the sections of its teams only if the club has several', () => {
  const teams = ['2', null, '1'].map((sectionId) => ({ sectionId }));
  const [basketball, football] = [
    { id: '1', name: 'Basketball' },
    { id: '2', name: 'Football' },
  ];
  // With no section or just one, the teams come back in their given order and without headings.
  for (const sections of [undefined, [], [basketball]]) expect(underSections(teams, sections)).toEqual(teams);
  // The order follows the list of sections, not the teams, and a team without a section comes
  // last.
  expect(underSections(teams, [basketball, football])).toEqual([
    { sectionId: '1', heading: 'Basketball' },
    { sectionId: '2', heading: 'Football' },
    { sectionId: null },
  ]);
});

describe('table ranges', () => {
  it('are narrowed where both name a column, without touching either', () => {
    const table = { date: { from: '2021-01-01', to: '2021-12-31' } };
    const extra = { date: { from: '2021-06-01', to: '2022-06-30' }, amount: { from: 0, to: 100 } };
    const merged = concatRanges(table, extra);
    // The later start and the earlier end win, which leaves June to December 2021. `amount` stands
    // in one table only and is taken over whole.
    expect(merged).toEqual({ date: { from: '2021-06-01', to: '2021-12-31' }, amount: { from: 0, to: 100 } });
    // If the result shared its range object with `extra`, this write would turn 100 into 5 there.
    merged['amount'].to = 5;
    expect(extra.amount.to).toBe(100);
  });
});

describe('the back history', () => {
  // These rows agree with comparing the last segment alone: 14 differs from 12, while `members`
  // matches `members` and 12 matches 12 under another parent.
  it.each([
    ['/es/team/14', '/es/team/12', false],
    ['/es/team/14/members', '/es/team/12/members', true],
    ['/es/games/12', '/es/team/12', true],
    ['/es/team/12/members', '/es/team/12', false],
  ])('%s after %s is the same page: %s', (address, other, isSame) => {
    expect(isSamePage(address, other)).toBe(isSame);
  });
});

it('a recurrence is saved in one line, its rule first', () => {
  // The start moves behind the rule as one more `;` part, with `=` in place of the colon.
  expect(recurrenceInOneLine('DTSTART:20240901T000000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1')).toBe(
    'RRULE:FREQ=MONTHLY;INTERVAL=1;DTSTART=20240901T000000Z\n',
  );
  // Without a start line the text stays as it is, and no line break is added.
  expect(recurrenceInOneLine('RRULE:FREQ=DAILY')).toBe('RRULE:FREQ=DAILY');
});

it('a colour gives its variable and the three parts; a missing one is blue', () => {
  // The null falls back to 220, 90 and 56. The hue has no unit, while the other two parts carry a
  // percent sign.
  expect(colourVariables('--link-color', null)).toEqual([
    ['--link-color', 'hsl(220, 90%, 56%)'],
    ['--link-color-h', '220'],
    ['--link-color-s', '90%'],
    ['--link-color-l', '56%'],
  ]);
});

it('Base64 texts survive the way there and back', () => {
  expect(Base64Text.encode('abc')).toBe('YWJj');
  // A line break inside the encoded text must not change the result.
  expect(Base64Text.decode('YW\nJj')).toBe('abc');
  expect(Base64Text.getExtension('data:image/png;base64,xx')).toBe('png');
});
