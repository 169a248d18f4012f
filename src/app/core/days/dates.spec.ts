import { latestBirthdate, yearsBetween } from './dates';

it.each([
  ['2026-12-27', '2008-12-27'],
  ['2028-02-29', '2010-02-28'],
])('on %s the youngest adults were born on %s', (today, born) => {
  expect(latestBirthdate(18, today)).toBe(born);
  expect(yearsBetween(born, today)).toBe(18);
});
