/*
 * Checks how RRULE lines are written, changed, moved and shortened, and how held trainings are
 * matched with the days of a series. All cases run under three time zones, since a timed UNTIL
 * depends on the device's clock while the resulting days must not. New ends are also tested by
 * expanding the rule with `rrule`, so a part lost from the text shows up as wrong days.
 */
import { RRule } from 'rrule';
import {
  changeRule,
  daysUpTo,
  firstDayOf,
  moveRule,
  pausesIn,
  placesOf,
  presetRule,
  readRepetition,
  restOfRule,
} from './repetition';

/**
 * Nine o'clock UTC comes after the previous day has ended in Los Angeles (07:59:59Z at the latest)
 * and before the same day ends in Auckland (10:59:59Z at the earliest), so an UNTIL at a day's
 * last second cuts correctly in each zone. The cap of 200 stops endless rules.
 */
const daysOf = (line: string, start: string) =>
  new RRule({ ...RRule.parseString(line), dtstart: new Date(`${start}T09:00Z`) })
    .all((_date, index) => index < 200)
    .map((date) => date.toISOString().slice(0, 10));

describe.each([
  { zone: 'Europe/Madrid', endOf30June: '20240630T215959Z' },
  { zone: 'America/Los_Angeles', endOf30June: '20240701T065959Z' },
  { zone: 'Pacific/Auckland', endOf30June: '20240630T115959Z' },
])('repetitions in $zone', ({ zone, endOf30June }) => {
  // `deviceClock` asks for the zone at each call, so it has to be set before the test body runs.
  beforeEach(() => vi.stubEnv('TZ', zone));
  afterEach(() => vi.unstubAllEnvs());

  it.each([
    ['week', '2024-03-04', 'WEEKLY;BYDAY=MO'],
    ['week', '2024-03-31', 'WEEKLY;BYDAY=SU'],
    ['year', '2024-01-01', 'YEARLY;WKST=MO;BYYEARDAY=1'],
    ['year', '2024-07-01', 'YEARLY;WKST=MO;BYYEARDAY=183'],
  ] as const)('writes the preset "%s" from %s', (preset, start, rule) => {
    expect(presetRule(preset, start)).toBe(`RRULE:FREQ=${rule}`);
  });

  it.each([
    ['DAILY', '1997-09-02'],
    ['DAILY;INTERVAL=10', '1997-09-02'],
    ['YEARLY;BYMONTH=1;BYDAY=SU,MO,TU,WE,TH,FR,SA', '1998-01-01'],
    ['WEEKLY;INTERVAL=2;WKST=SU', '1997-09-02'],
    ['WEEKLY;INTERVAL=2;WKST=SU;BYDAY=MO,WE,FR', '1997-09-01'],
    ['MONTHLY;BYDAY=1FR', '1997-09-05'],
    ['MONTHLY;INTERVAL=2;BYDAY=1SU,-1SU', '1997-09-07'],
    ['MONTHLY;BYDAY=-2MO', '1997-09-22'],
    ['MONTHLY;BYMONTHDAY=-3', '1997-09-28'],
    ['MONTHLY;BYMONTHDAY=2,15', '1997-09-02'],
    ['YEARLY;INTERVAL=3;BYYEARDAY=1,100,200', '1997-01-01'],
    ['YEARLY;BYWEEKNO=20;BYDAY=MO', '1997-05-12'],
    ['MONTHLY;BYDAY=SA;BYMONTHDAY=7,8,9,10,11,12,13', '1997-09-13'],
    ['MONTHLY;BYDAY=MO,TU,WE,TH,FR,SA,SU;BYSETPOS=-2', '1997-09-29'],
  ])('changes only the end of FREQ=%s', (rule, start) => {
    const line = `RRULE:FREQ=${rule}`;
    expect(changeRule(line, readRepetition(line), false)).toBe(line);
    const days = daysOf(line, start);
    // The new end must replace COUNT=3: seven days come out, and the seventh is the day of UNTIL
    // itself.
    const ended = changeRule(`${line};COUNT=3`, { ...readRepetition(line), until: days[6] }, false);
    expect(daysOf(ended, start)).toEqual(days.slice(0, 7));
    expect(daysOf(changeRule(ended, { ...readRepetition(ended), until: undefined }, false), start)).toEqual(days);
  });

  // Other days or another frequency rebuild the rule, which drops WKST and 1MO. The last two cases
  // choose nothing new, yet UNTIL is rewritten because its form has to match `allDay`.
  it.each([
    ['WEEKLY;BYDAY=TU', { interval: 2 }, false, 'WEEKLY;BYDAY=TU;INTERVAL=2'],
    ['WEEKLY;WKST=SU;BYDAY=TU;COUNT=5', { days: ['MO', 'WE'] }, false, 'WEEKLY;INTERVAL=1;BYDAY=MO,WE;COUNT=5'],
    ['MONTHLY;BYDAY=1MO', { freq: 'YEARLY' }, false, 'YEARLY;INTERVAL=1'],
    ['DAILY', { until: '2024-06-30' }, false, `DAILY;UNTIL=${endOf30June}`],
    ['DAILY', { until: '2024-06-30' }, true, 'DAILY;UNTIL=20240630'],
    [`DAILY;UNTIL=${endOf30June}`, {}, true, 'DAILY;UNTIL=20240630'],
    ['DAILY;UNTIL=20240630', {}, false, `DAILY;UNTIL=${endOf30June}`],
  ] as const)('changes FREQ=%s by %j', (rule, choices, allDay, changed) => {
    const line = `RRULE:FREQ=${rule}`;
    expect(changeRule(line, { ...readRepetition(line), ...structuredClone(choices) } as never, allDay)).toBe(
      `RRULE:FREQ=${changed}`,
    );
  });

  // A name gives way to one of the same kind: 21 January 2027 is the second Thursday from the end,
  // so -1FR becomes -2TH. In the third case WE is already listed, so the rule stays as it is.
  it.each([
    ['WEEKLY;BYDAY=FR', '2027-01-15', '2027-01-14', 'WEEKLY;BYDAY=TH'],
    ['WEEKLY;BYDAY=MO,WE,FR', '2027-01-15', '2027-01-14', 'WEEKLY;BYDAY=MO,WE,TH'],
    ['WEEKLY;BYDAY=MO,WE', '2027-01-11', '2027-01-13', 'WEEKLY;BYDAY=MO,WE'],
    ['WEEKLY', '2027-01-15', '2027-01-14', 'WEEKLY'],
    ['MONTHLY;BYDAY=1MO', '2027-02-01', '2027-02-09', 'MONTHLY;BYDAY=2TU'],
    ['MONTHLY;BYDAY=-1FR', '2027-01-29', '2027-01-21', 'MONTHLY;BYDAY=-2TH'],
    ['MONTHLY;BYMONTHDAY=15', '2027-01-15', '2027-01-16', 'MONTHLY;BYMONTHDAY=16'],
    ['YEARLY;WKST=MO;BYYEARDAY=183', '2024-07-01', '2024-07-02', 'YEARLY;WKST=MO;BYYEARDAY=184'],
  ])('moves FREQ=%s from %s to %s', (rule, from, to, moved) => {
    expect(moveRule(`RRULE:FREQ=${rule}`, from, to)).toBe(`RRULE:FREQ=${moved}`);
    expect(firstDayOf(`RRULE:FREQ=${moved}`, to)).toBe(to);
  });

  it('counts the trainings that are left of a series of Wednesdays', () => {
    const line = 'RRULE:FREQ=WEEKLY;BYDAY=WE;COUNT=10';
    // The 6th and the 13th are past, while the 20th still counts: 10 - 2 = 8.
    expect(restOfRule(line, '2027-01-06', '2027-01-20')).toBe('RRULE:FREQ=WEEKLY;BYDAY=WE;COUNT=8');
  });

  it('finds the place of a training that was moved', () => {
    const days = ['2027-01-05', '2027-01-07', '2027-01-12', '2027-01-14'];
    // The 5th is as near to the 6th as the 7th is, but its own training has taken it.
    expect(placesOf(days, ['2027-01-05', '2027-01-06', '2027-01-16'])).toEqual([
      '2027-01-05',
      '2027-01-07',
      '2027-01-14',
    ]);
  });

  it('finds the pauses of a series, but takes no moved training for one', () => {
    const days = daysUpTo('RRULE:FREQ=WEEKLY;BYDAY=MO,WE;COUNT=10', '2026-12-14', '2027-06-30');
    expect(days.slice(7)).toEqual(['2027-01-06', '2027-01-11', '2027-01-13']);
    const held = ['2026-12-14', '2026-12-16', '2027-01-06', '2027-01-12'];
    // The 12th is equally far from the 11th and the 13th and takes the earlier, which leaves the
    // 13th as a pause of one day. The first pause stops on the 4th because the 6th was held.
    expect(pausesIn(days, placesOf(days, held))).toEqual([
      ['2026-12-21', '2027-01-04'],
      ['2027-01-13', '2027-01-13'],
    ]);
    // Now the whole week of 4 January is free, so the pause lasts until its Sunday.
    expect(pausesIn(days, ['2026-12-14', '2026-12-16', '2027-01-11', '2027-01-13'])).toEqual([
      ['2026-12-21', '2027-01-10'],
    ]);
  });
});
