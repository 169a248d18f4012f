/*
 * Checks that two trailing bracket groups are cut from a team's title, but a single one stays.
 */
import { teamName } from './cell-texts';

it.each([
  ['Infantil (2026/27) (Baloncesto)', 'Infantil'],
  ['Infantil (A) (2026/27) (Baloncesto)', 'Infantil (A)'],
  ['Infantil (B) (2015) (2026/27) (Baloncesto)', 'Infantil (B) (2015)'],
  ['Infantil (A)', 'Infantil (A)'],
])('shows the team %s as %s', (title, name) => {
  expect(teamName(title)).toBe(name);
});
