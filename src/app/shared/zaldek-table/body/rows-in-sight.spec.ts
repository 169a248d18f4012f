/*
 * Checks which of five rows a band overlaps, and that no height gets lost.
 */
import { rowsInSight } from './rows-in-sight';

it.each([
  ['at the start', 0, 25, { first: 0, last: 3, before: 0, after: 50 }],
  ['in the middle, around a high row', 35, 45, { first: 3, last: 4, before: 30, after: 10 }],
  ['at the end', 75, 500, { first: 4, last: 5, before: 70, after: 0 }],
  ['beyond the end', 900, 950, { first: 5, last: 5, before: 80, after: 0 }],
])('finds the rows in sight %s', (_, top, bottom, expected) => {
  // These rows start at 0, 10, 20, 30 and 70, so the band from 35 to 45 lies within the fourth.
  const heights = [10, 10, 10, 40, 10];
  const sight = rowsInSight(heights, top, bottom);
  expect(sight).toEqual(expected);
  const drawn = heights.slice(sight.first, sight.last).reduce((sum, height) => sum + height, 0);
  expect(sight.before + drawn + sight.after).toBe(80);
});
