/*
 * Checks how a window of games is made from a day, stepped, written as two instants and read back
 * from them. A window is a pair of calendar days with both ends included, so most expectations
 * compare plain day strings. Only the conversions to and from instants depend on the time zone,
 * which those tests set through `TZ`. The last test passes a loaded week on to `firstWindow`.
 */
import { firstWindow } from '../browser/listed-games';
import { instantsOf, isoWeekOf, stepWindow, windowAround, windowBetween } from './game-window';

const days = (first: string, last: string) => ({ first, last });

describe('windows of games', () => {
  // 2026-03-08 is a Sunday, so weeks from Monday reach (0 - 1 + 7) % 7 = 6 days back to 2 March,
  // and weeks from Sunday begin on the day itself. 2028 is a leap year.
  it.each([
    ['2026-03-08', 'week', 1, days('2026-03-02', '2026-03-08')],
    ['2026-03-08', 'week', 0, days('2026-03-08', '2026-03-14')],
    ['2028-02-10', 'month', 1, days('2028-02-01', '2028-02-29')],
  ] as const)('%s lies in its %s, with weeks that start on day %i', (day, kind, firstWeekday, expected) => {
    expect(windowAround(day, kind, firstWeekday)).toEqual(expected);
  });

  it('steps over the end of a month and of a year', () => {
    expect(stepWindow(days('2026-01-01', '2026-01-31'), 1, 'month')).toEqual(days('2026-02-01', '2026-02-28'));
    // A day step counts from the first day of the window, so a range of four days becomes its
    // second day, not the day after its end.
    expect(stepWindow(days('2026-01-01', '2026-01-04'), 1, 'day')).toEqual(days('2026-01-02', '2026-01-02'));
    expect(isoWeekOf('previous', '2027-01-04')).toEqual(days('2026-12-28', '2027-01-03'));
  });

  it('steps by whole weeks from a linked one that begins on another day than the reader’s', () => {
    const linked = days('2026-03-02', '2026-03-08');
    // Seven days before Monday 2 March is 23 February, and the week from Sunday that holds it
    // begins on the 22nd. The step forward lands on 9 March and so overlaps the linked week by a
    // day.
    expect(stepWindow(linked, -1, 'week', 0)).toEqual(days('2026-02-22', '2026-02-28'));
    expect(stepWindow(linked, 1, 'week', 0)).toEqual(days('2026-03-08', '2026-03-14'));
  });

  it.each([
    ['Europe/Madrid', '2026-03-22T23:00:00.000Z', '2026-03-29T21:59:59.999Z'],
    ['Atlantic/Canary', '2026-03-23T00:00:00.000Z', '2026-03-29T22:59:59.999Z'],
    ['America/Bogota', '2026-03-23T05:00:00.000Z', '2026-03-30T04:59:59.999Z'],
  ])('are days by the clock in %s, and the same ones in a link that is opened elsewhere', (zone, from, to) => {
    vi.stubEnv('TZ', zone);
    // In Europe, summer time begins on the last day.
    const week = days('2026-03-23', '2026-03-29');
    expect(instantsOf(week)).toEqual({ from, to });
    // The Madrid week lasts 167 hours, one short of seven days, and still counts as whole days.
    // Both ends are then moved 12 hours inwards, which gives the same dates in each of these
    // zones.
    for (const other of ['Europe/Madrid', 'Atlantic/Canary', 'America/Bogota']) {
      vi.stubEnv('TZ', other);
      expect(windowBetween(from, to)).toEqual(week);
    }
  });

  // None of these spans holds whole days: the first does not end on a minute's last millisecond,
  // the others last 30 and 6 hours. Their ends are therefore read as they are, without the shift
  // to midday.
  it.each([
    ['2026-03-02T12:00:00Z', '2026-03-08T12:00:00Z', days('2026-03-02', '2026-03-08')],
    // The platform may answer from the first game on, which is played in the evening here.
    ['2026-03-07T17:00:00Z', '2026-03-08T22:59:59.999Z', days('2026-03-07', '2026-03-08')],
    ['2026-03-08T17:00:00Z', '2026-03-08T22:59:59.999Z', days('2026-03-08', '2026-03-08')],
  ])('may begin at any hour, as from %s to %s', (from, to, expected) => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    expect(windowBetween(from, to)).toEqual(expected);
  });

  // "1" fails the pattern although some engines parse it as a date, "2026-13-45" passes the
  // pattern but does not parse, and the last pair is in reverse order.
  it.each([
    ['x', 'y'],
    ['1', '2'],
    ['2026-03-02T00:00:00Z', undefined],
    ['2026-13-45', '2026-13-46'],
    ['2026-03-09T00:00:00Z', '2026-03-02T00:00:00Z'],
  ])('ignores from=%s&to=%s', (from, to) => {
    expect(windowBetween(from, to)).toBeNull();
  });

  it.each([
    ['week', days('2026-03-02', '2026-03-08'), { window: days('2026-04-06', '2026-04-12'), isCovered: true }],
    ['month', days('2026-03-01', '2026-03-31'), { window: days('2026-04-01', '2026-04-30'), isCovered: false }],
  ] as const)('knows whether the week of a first load covers the %s it moves to', (kind, asked, expected) => {
    // The response covers one week in April, while the window asked for lies in March. Moving
    // there keeps the kind, so a week is covered by what was loaded and the whole of April is not.
    const response = { ...instantsOf(days('2026-04-06', '2026-04-12')), games: [{ date: '2026-04-11T16:00:00Z' }] };
    expect(firstWindow(asked, response, kind, 1)).toEqual(expected);
  });
});
