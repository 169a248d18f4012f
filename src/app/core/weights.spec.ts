/*
 * Checks both conversions, including 62, which lies below 1000 and so counts as kilograms already.
 */
import { gramsOf, kilogramsOf } from './weights';

it.each([
  [62_500, 62.5],
  [62, 62],
  [0, 0],
])('shows a stored weight of %i as %d kilograms', (stored, kilograms) => {
  expect(kilogramsOf(stored)).toBe(kilograms);
});

it('stores whole grams', () => expect(gramsOf(70.4)).toBe(70_400));
