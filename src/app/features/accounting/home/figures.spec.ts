/*
 * Checks the sums of a season and the years given to its months against results worked out by
 * hand.
 */
import { figuresOf, monthsWithYears } from './figures';

it('takes the expenses from the income, also where the sums arrive as texts', () => {
  const rows = [
    { category_name: 'Cuotas', revenue: 9000, cost: 0 },
    { category_name: 'Bar', revenue: '500', cost: '1200' },
    { category_name: null, revenue: 0, cost: 300 },
  ];
  // The text `500` must be added as a number: 9000 + 500 = 9500, where joining texts would give
  // something else. The costs are 1200 + 300 = 1500, which leaves 8000. Bar has both sides and so
  // appears in both lists.
  expect(figuresOf(rows as Parameters<typeof figuresOf>[0])).toMatchObject({
    revenues: [{ name: 'Cuotas' }, { name: 'Bar' }],
    costs: [{ name: 'Bar' }, { name: 'module.accounting.other' }],
    totalRevenues: 9500,
    totalCosts: 1500,
    totalBalance: 8000,
  });
});

it.each([
  ['within the season', [8, 9, 0, 5], ['2026-9', '2026-10', '2027-1', '2027-6']],
  ['with the next September', [8, 9, 8], ['2026-9', '2026-10', '2027-9']],
  ['with the August before', [7, 8, 9], ['2026-8', '2026-9', '2026-10']],
  ['that begins in its second year', [1, 2], ['2027-2', '2027-3']],
  ['without movements', [], []],
])('tells the years of a series %s', (_, months, expected) => {
  const season = { start: '2026-09-01T00:00:00.000Z', end: '2027-07-01T00:00:00.000Z' };
  // Turns a month number back into a readable date: 24320 is 2026 * 12 + 8, so it reads `2026-9`.
  const named = monthsWithYears(months, season).map((month) => `${Math.floor(month / 12)}-${(month % 12) + 1}`);
  expect(named).toEqual(expected);
});
