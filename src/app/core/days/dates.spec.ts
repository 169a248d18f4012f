/*
 * Checks the conversions between instants and days under several time zones. Most tests stub `TZ`
 * first, because the device's clock decides what `dayOf`, `timeOf` and `instantAt` return. The
 * central case is a game without a time, which is stored as a midnight and must keep its day for
 * readers elsewhere. The last table covers pages that a server drew by another clock.
 */
import { clockIn } from './zone-clock';
import { servedClock } from './served-clock';
import { gamesSince, instantAt, latestBirthdate, nearestGamesUntil, playedOn, timeOf, yearsBetween } from './dates';

// 18 years before 29 February 2028 there is no such day: the date rolls over to 1 March 2010, and
// one day less gives 28 February.
it.each([
  ['2026-12-27', '2008-12-27'],
  ['2028-02-29', '2010-02-28'],
])('on %s the youngest adults were born on %s', (today, born) => {
  expect(latestBirthdate(18, today)).toBe(born);
  expect(yearsBetween(born, today)).toBe(18);
});

// The columns hold 18:00 in winter, 18:00 in summer and the winter day's midnight, as UTC
// instants. Bogota has no summer time, so its two games share the same hour.
describe.each([
  ['Europe/Madrid', '2027-01-16T17:00:00.000Z', '2027-07-16T16:00:00.000Z', '2027-01-15T23:00:00.000Z'],
  ['Atlantic/Canary', '2027-01-16T18:00:00.000Z', '2027-07-16T17:00:00.000Z', '2027-01-16T00:00:00.000Z'],
  ['America/Bogota', '2027-01-16T23:00:00.000Z', '2027-07-16T23:00:00.000Z', '2027-01-16T05:00:00.000Z'],
])('a game that a club in %s enters', (zone, winter, summer, midnight) => {
  beforeEach(() => vi.stubEnv('TZ', zone));

  it('begins by the clock on its wall', () => {
    expect([instantAt('2027-01-16', '18:00'), instantAt('2027-07-16', '18:00')]).toEqual([winter, summer]);
    for (const [date, day] of [
      [winter, '2027-01-16'],
      [summer, '2027-07-16'],
    ]) {
      expect([playedOn(date), timeOf(date)]).toEqual([{ day, isTimed: true, start: date }, '18:00']);
    }
  });

  // A full hour up to one in the morning counts as open, so a single minute is enough to make the
  // time known.
  it('has no time at midnight, and one a minute later', () => {
    expect(instantAt('2027-01-16', '00:00')).toBe(midnight);
    expect(playedOn(midnight)).toEqual({ day: '2027-01-16', isTimed: false, start: midnight });
    expect(playedOn(instantAt('2027-01-16', '0:01')).isTimed).toBe(true);
  });
});

const places = ['Europe/Madrid', 'Atlantic/Canary', 'America/Bogota'];

/** What is read in each of the places. */
it.each([
  ['Europe/Madrid', '2027-01-17', null, '17 open, 17 open, 16 18:00'],
  ['Europe/Madrid', '2027-07-17', null, '17 open, 17 open, 16 17:00'],
  ['Europe/Madrid', '2027-01-17', '23:00', '17 23:00, 17 22:00, 17 17:00'],
  ['Atlantic/Canary', '2027-01-17', null, '17 open, 17 open, 16 19:00'],
  ['Atlantic/Canary', '2027-07-17', null, '17 open, 17 open, 16 18:00'],
  ['Atlantic/Canary', '2027-07-17', '22:00', '17 23:00, 17 22:00, 17 16:00'],
  ['America/Bogota', '2027-01-17', null, '17 06:00, 17 05:00, 17 open'],
  ['America/Bogota', '2027-07-17', null, '17 07:00, 17 06:00, 17 open'],
  ['America/Bogota', '2027-01-17', '23:00', '18 05:00, 18 04:00, 17 23:00'],
])('a game that is entered in %s for %s at %s', (zone, day, time, expected) => {
  // `clockIn` takes the zone as an argument, so the instant does not depend on the stubbed `TZ`.
  const date = clockIn(zone)
    .instantOf(day, time ?? '00:00')
    .toISOString();
  // The same instant is read in each place. Midnight of the 17th in the Canary Islands is 01:00 in
  // Madrid, still open, but 19:00 on the 16th in Bogota, where it passes for a timed game.
  const read = places.map((place) => {
    vi.stubEnv('TZ', place);
    const played = playedOn(date);
    return `${played.day.slice(-2)} ${played.isTimed ? timeOf(date) : 'open'}`;
  });
  expect(read.join(', ')).toBe(expected);
});

// In the Canary Islands the platform's midnight comes one hour before the local one, within the
// two hours allowed, so the start moves back. In Bogota the distance is six hours and the start
// stays.
it.each([
  ['Europe/Madrid', '2027-01-17T23:00:00.000Z', '2027-01-17T23:00:00.000Z'],
  ['Atlantic/Canary', '2027-01-18T00:00:00.000Z', '2027-01-17T23:00:00.000Z'],
  ['America/Bogota', '2027-01-18T05:00:00.000Z', '2027-01-18T05:00:00.000Z'],
])('in %s, the games of a week that begins at %s are asked for from %s', (zone, monday, expected) => {
  vi.stubEnv('TZ', zone);
  expect(gamesSince(monday)).toBe(expected);
  // The previous week must end one millisecond before the new one starts, or a game without a time
  // on Monday would count for both.
  const sundayNight = new Date(Date.parse(monday) - 1).toISOString();
  expect(Date.parse(nearestGamesUntil(sundayNight))).toBe(Date.parse(expected) - 1);
});

// Clocks in Santiago skip from midnight to one on this day, so the game is stored at 01:00 local
// time and still has to count as open.
it('a game without a time has none either on a day that begins at one', () => {
  vi.stubEnv('TZ', 'America/Santiago');
  expect(playedOn(instantAt('2027-09-05', '00:00'))).toMatchObject({ day: '2027-09-05', isTimed: false });
});

// At 23:30 UTC it is 23:30 on the 17th in the Canary Islands but 00:30 on the 18th in Madrid,
// hence "otherDay".
it.each([
  ['Europe/Madrid', '2027-01-17T20:00:00Z', 'own'],
  ['Atlantic/Canary', '2027-01-17T20:00:00Z', 'sameDay'],
  ['Atlantic/Canary', '2027-01-17T23:30:00Z', 'otherDay'],
  ['America/Bogota', '2027-01-17T20:00:00Z', 'sameDay'],
  ['America/Bogota', '2027-01-18T02:00:00Z', 'otherDay'],
])('in %s at %s, a page that was drawn in Madrid shows the time of "%s"', (zone, now, expected) => {
  vi.stubEnv('TZ', zone);
  vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] });
  // -60 is what `getTimezoneOffset` returns in Madrid in January, in minutes.
  document.documentElement.setAttribute('data-clock', '-60');
  expect(servedClock(document)).toBe(expected);
  // Without the attribute the answer is "own" in whatever zone. Removing it also keeps it from
  // reaching later tests, which share the document.
  document.documentElement.removeAttribute('data-clock');
  expect(servedClock(document)).toBe('own');
});
