/*
 * Checks which season a screen opens on and which seasons count as people's own, at fixed moments
 * passed in as `now`, so the results don't depend on the day of the test run. The three sample
 * seasons leave out July and August, and the cases list them in different orders because the
 * choice must follow their dates.
 */
import { ownSeasons, seasonToShow } from './season-to-show';

const season = (id: string, start: string, end: string) => ({ id, start, end });
const last = season('last', '2025-09-01T00:00:00Z', '2026-07-01T00:00:00Z');
const next = season('next', '2026-09-01T00:00:00Z', '2027-07-01T00:00:00Z');
const first = season('first', '2024-09-01T00:00:00Z', '2025-07-01T00:00:00Z');

describe('the season to show', () => {
  // A start belongs to its season and an end does not: on 1 July 2026 `last` is already over, and
  // is chosen only as the latest one to have begun.
  it.each([
    ['the running season', '2026-02-10T12:00:00Z', [first, last, next], undefined, 'last'],
    ['the one that begins at this moment', '2026-09-01T00:00:00Z', [first, last, next], undefined, 'next'],
    ['in summer the one that began last', '2026-07-01T00:00:00Z', [first, last, next], undefined, 'last'],
    [
      'in summer the same one, however the seasons are listed',
      '2026-08-10T12:00:00Z',
      [next, first, last],
      null,
      'last',
    ],
    ['the one that begins first while none has begun', '2024-08-10T12:00:00Z', [next, last, first], undefined, 'first'],
    ['the preferred one', '2026-02-10T12:00:00Z', [first, last, next], 'next', 'next'],
    ['the usual one if the preferred one is not listed', '2026-08-10T12:00:00Z', [first, last], 'next', 'last'],
    ['none if the club has none', '2026-02-10T12:00:00Z', [], 'next', undefined],
  ])('is %s', (_, now, seasons, preferred, id) => {
    expect(seasonToShow(seasons, preferred, Date.parse(now))?.id).toBe(id);
  });
});

describe("the seasons of people's own teams", () => {
  // Before the first season, the one shown and the next one are the same, so `first` must appear
  // once and not twice.
  it.each([
    ['the running one, though the next is on record', '2026-02-10T12:00:00Z', [first, last, next], ['last']],
    ['the former and the next one in summer', '2026-08-10T12:00:00Z', [next, first, last], ['last', 'next']],
    ['the former one until the next is on record', '2026-08-10T12:00:00Z', [first, last], ['last']],
    ['the first one before it begins', '2024-08-10T12:00:00Z', [next, last, first], ['first']],
    ['none if the club has none', '2026-08-10T12:00:00Z', [], []],
  ])('are %s', (_, now, seasons, ids) => {
    expect(ownSeasons(seasons, Date.parse(now)).map(({ id }) => id)).toEqual(ids);
  });
});
