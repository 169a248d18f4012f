/*
 * Checks the season to show, the season in which something new begins, and the seasons whose teams
 * are one's own, side by side for the same day. They agree in midseason and part around its end,
 * so the days lie on and near the boundaries. One set of seasons has a gap in summer; the other
 * has none.
 */
import { endOfFormerSeason, ownSeasons, seasonToShow, seasonToStart } from './seasons';

const season = (id: string, start: string, end: string) => ({
  id,
  start: `${start}T00:00:00.000Z`,
  end: `${end}T00:00:00.000Z`,
});
/** From September to June, in no order. */
const school = [
  season('2027/28', '2027-09-01', '2028-07-01'),
  season('2025/26', '2025-09-01', '2026-07-01'),
  season('2026/27', '2026-09-01', '2027-07-01'),
];
/**
 * Each year ends at the very instant at which the next begins, so one is running at any time from
 * 2026 to 2028.
 */
const calendarYears = [2026, 2027, 2028].map((year) => season(`${year}`, `${year}-01-01`, `${year + 1}-01-01`));

// On 15 June the season has 16 days left, within the 31 of the overlap, so the next one's teams
// are added. Without `2027/28`, which `slice(1)` removes, nothing new can begin in August.
describe.each([
  // Seasons, day, what a screen opens on, where something new begins, whose teams are one's own.
  ['school', school, '2027-01-02', '2026/27', '2026/27', ['2026/27']],
  ['school', school, '2027-06-15', '2026/27', '2026/27', ['2026/27', '2027/28']],
  ['school', school, '2027-07-01', '2026/27', '2027/28', ['2026/27', '2027/28']],
  ['school', school, '2027-08-20', '2026/27', '2027/28', ['2026/27', '2027/28']],
  ['school', school, '2027-09-01', '2027/28', '2027/28', ['2027/28']],
  ['school', school.slice(1), '2027-08-20', '2026/27', undefined, ['2026/27']],
  ['school', school, '2025-08-20', '2025/26', '2025/26', ['2025/26']],
  ['calendar-year', calendarYears, '2027-01-02', '2027', '2027', ['2027']],
  ['calendar-year', calendarYears, '2027-06-15', '2027', '2027', ['2027']],
  ['calendar-year', calendarYears, '2027-12-20', '2027', '2027', ['2027', '2028']],
  ['no', [], '2027-01-02', undefined, undefined, []],
])('with %s seasons', (_, seasons, day, shown, started, own) => {
  it(`on ${day}, people mean ${shown}, begin in ${started} and have their teams in ${own.join(' and ') || 'none'}`, () => {
    const now = Date.parse(day);
    expect(seasonToShow(seasons, null, now)?.id).toBe(shown);
    expect(seasonToStart(seasons, null, now)?.id).toBe(started);
    expect(ownSeasons(seasons, now).map(({ id }) => id)).toEqual(own);
  });
});

// A preferred season is accepted for something new even before it begins, as `2027/28` is in
// February; only its end rules it out.
it('the season that somebody prefers is shown, and nothing new begins in it once it has ended', () => {
  const summer = Date.parse('2027-08-20');
  expect(seasonToShow(school, '2025/26', summer)?.id).toBe('2025/26');
  expect(seasonToStart(school, '2025/26', summer)?.id).toBe('2027/28');
  expect(seasonToStart(school, '2027/28', Date.parse('2027-02-01'))?.id).toBe('2027/28');
  expect(seasonToShow(school, 'unknown', summer)?.id).toBe('2026/27');
});

// The former season is found by its start, and its exclusive end gives the day before: 1 July
// becomes 30 June. The earliest season has none before it.
it.each([
  ['the summer', school, '2027/28', '2027-06-30'],
  ['New Year', calendarYears, '2027', '2026-12-31'],
  ['nothing', school, '2025/26', undefined],
])('%s lies between a season and the one before', (_, seasons, id, end) => {
  expect(
    endOfFormerSeason(
      seasons,
      seasons.find((one) => one.id === id)!,
    ),
  ).toBe(end);
});
