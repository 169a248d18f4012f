/*
 * Checks the filtering of categories and sponsors together with the logo sizes.
 */
import type { SponsorCategory } from '@core/records';
import { shownCategories } from './shown-sponsors';

const category = (id: string, visibility: boolean, ...sponsors: boolean[]) =>
  ({ id, visibility, children: sponsors.map((isVisible) => ({ visibility: isVisible })) }) as SponsorCategory;

it('leaves out what is hidden, and still counts it for the size of the logos', () => {
  const tree = [
    category('a', false, true),
    category('b', true, true, false),
    category('c', true, false),
    category('d', true, true),
  ];
  // The hidden "a" still takes position 0, so "b" gets 110. "c" has no visible sponsor and drops
  // out, and "d" at position 3 falls back to 90.
  expect(shownCategories(tree)).toMatchObject([
    { id: 'b', isLarge: false, logoHeight: 110, children: [{ visibility: true }] },
    { id: 'd', isLarge: false, logoHeight: 90 },
  ]);
});
