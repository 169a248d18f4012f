/*
 * Checks how monthly payment series are written as recurrence rules, read back and expanded into
 * due days. Movements and prices are written in different forms, and both must give the same days
 * in zones on either side of UTC. Rules stored at other hours must also yield the first of each
 * month.
 */
import { dayOf } from './dates';
import { dueDays, duesOf, movementRule, onPayDay, priceRecurrence, readSeries } from './recurrence';
import type { PaymentSeries } from './recurrence';

/**
 * Builds a rule in two lines, the start first; `end` is its UNTIL or COUNT part.
 */
const monthly = (start: string, end: string) => `DTSTART:${start}\nRRULE:FREQ=MONTHLY;INTERVAL=1;${end}`;

// Offsets are in minutes and negative east of UTC. The price times fall at 12:00, 12:00 and 13:00
// on local winter clocks; noon in Auckland would be 23:00 UTC on the day before.
describe.each([
  { zone: 'Europe/Madrid', offset: -60, priceTime: 'T110000Z' },
  { zone: 'America/New_York', offset: 300, priceTime: 'T170000Z' },
  { zone: 'Pacific/Auckland', offset: -780, priceTime: 'T000000Z' },
])('series in $zone', ({ zone, offset, priceTime }) => {
  beforeEach(() => {
    vi.stubEnv('TZ', zone);
    // Fails at once if the stub has no effect, since the tests would otherwise run in the
    // machine's own zone and prove little.
    expect(new Date('2024-01-15').getTimezoneOffset()).toBe(offset);
  });
  afterEach(() => vi.unstubAllEnvs());

  // In the third row the due after 28 March would be 28 May, one day past the end, so two days
  // remain.
  it.each<[PaymentSeries, string, string[]]>([
    [
      { start: onPayDay('2024-10-31', 5), interval: 3, count: 4 },
      'INTERVAL=3;COUNT=4;DTSTART=20241005T000000Z',
      ['2024-10-05', '2025-01-05', '2025-04-05', '2025-07-05'],
    ],
    [
      { start: '2024-03-01', interval: 1, until: '2024-05-01' },
      'INTERVAL=1;UNTIL=20240501T000000Z;DTSTART=20240301T000000Z',
      ['2024-03-01', '2024-04-01', '2024-05-01'],
    ],
    [
      { start: '2024-01-28', interval: 2, until: '2024-05-27' },
      'INTERVAL=2;UNTIL=20240527T000000Z;DTSTART=20240128T000000Z',
      ['2024-01-28', '2024-03-28'],
    ],
  ])('writes, reads and expands the movement %j', (series, parts, days) => {
    // Movements are written at 00:00 UTC in every zone, so the rule's text does not depend on
    // where it is made.
    const rrule = movementRule(series);
    expect(rrule).toBe(`RRULE:FREQ=MONTHLY;${parts}\n`);
    expect(readSeries({ rrule })).toEqual(series);
    expect(dueDays({ rrule })).toEqual(days);
  });

  // UNTIL has the same UTC hour as the start, so the due of 1 June falls on the limit, which is
  // included, and makes six.
  it('writes a price whose first day is the same locally and in UTC, and keeps its last due across summer time', () => {
    const series = { start: '2024-01-01', interval: 1, until: '2024-06-01' };
    const recurrence = priceRecurrence(series);
    expect(recurrence).toEqual({
      initDate: '2024-01-01',
      rrule: monthly(`20240101${priceTime}`, `UNTIL=20240601${priceTime}`),
    });
    expect(dayOf(`2024-01-01T${priceTime.slice(1, 3)}:00Z`)).toBe('2024-01-01');
    expect(readSeries(recurrence)).toEqual(series);
    expect(duesOf({ recurrent: true, recurrence })).toBe(6);
  });

  // 23:30 UTC on 31 December is 00:30 on 1 January in Madrid, and 22:30 UTC on 31 May is 00:30 on
  // 1 June in summer time. The dues must be the first of each month whatever zone reads the rule.
  it.each([
    ['at 00:30 in Madrid, to December', '2024-01-01', '20231231T233000Z', 'UNTIL=20241130T233000Z', 12],
    ['at 00:30 in Madrid, to June', '2024-01-01', '20231231T233000Z', 'UNTIL=20240531T223000Z', 6],
    ['at 00:30 in Madrid, without initDate', null, '20231231T233000Z', 'UNTIL=20240531T223000Z', 6],
    ['at 21:00 in New York', '2024-01-01', '20240102T020000Z', 'UNTIL=20240602T010000Z', 6],
    ['at 09:00 in Auckland', '2024-01-01', '20231231T200000Z', 'UNTIL=20240531T210000Z', 6],
    ['with its end at midnight in Madrid', '2024-01-01', '20240101T153000Z', 'UNTIL=20240531T220000Z', 6],
    ['with a count', '2024-01-01', '20231231T233000Z', 'COUNT=4', 4],
  ])('counts the dues of a rule stored %s', (_case, initDate, start, end, dues) => {
    const days = dueDays({ initDate, rrule: monthly(start, end) });
    expect([days.length, days[0], days[1]]).toEqual([dues, '2024-01-01', '2024-02-01']);
  });

  // A rule with neither COUNT nor UNTIL has to throw, while a count of zero gives no days and a
  // price that does not recur has one due.
  it('never expands a series without an end', () => {
    expect(() => dueDays({ rrule: 'DTSTART:20240101T110000Z\nRRULE:FREQ=MONTHLY' })).toThrow('an end');
    expect(dueDays({ start: '2024-01-01', interval: 1, count: 0 })).toEqual([]);
    expect(duesOf({ recurrent: false })).toBe(1);
  });
});
