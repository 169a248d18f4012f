import { dateOf } from '@core/days/dates';
import type { BirthdayRecord } from '@core/records';
import { clockIn, deviceClock } from '@core/days/zone-clock';
import { attendanceConfig } from './attendance/attendance-scope';
import { birthdayEntries } from './shared/entries';
import { draftOf, editSeries, endsTooEarly, ruleFrom, valuesOf } from './event/event-draft';
import type { EventValues } from './event/event-draft';
import { editedPart, planOfEdit, reachOf } from './event/series-plan';
import { sentDate, statusOf } from './injuries/injury-rules';
import { nearestWithoutSheet } from './shared/attendance/other-training';

describe('birthdays', () => {
  it('gives each year of the window its own day and age', () => {
    const member = { id: '1', firstName: 'A', lastName: 'B', birthdate: '2000-02-29' } as BirthdayRecord;
    const window = { start: dateOf('2023-12-25').toISOString(), end: dateOf('2024-02-05').toISOString() };
    const entries = birthdayEntries([member], window);
    expect(entries.map(({ start, extendedProps }) => [start, extendedProps.calendarEvent.age])).toEqual([
      ['2023-02-28', 23],
      ['2024-02-29', 24],
    ]);
    expect(birthdayEntries([{ ...member, birthdate: '2024-01-20' }], window)).toEqual([]);
  });
});

describe('the sheet of a training that has gone', () => {
  const at = (time: string) => ({ start: time ? { dateTime: `2024-05-06T${time}:00+02:00` } : { date: '2024-05-06' } });

  it.each([
    ['the nearest one, earlier or later', '18:00', { '10:00': false, '17:30': false, '19:00': false }, '17:30'],
    ['none that has a sheet', '18:00', { '17:30': true, '20:00': false }, '20:00'],
    ['an all-day one', '18:00', { '': false }, ''],
    ['nothing if all have sheets', '18:00', { '18:00': true }, undefined],
  ])('is offered to %s', (_, gone, day, expected) => {
    const events = Object.entries(day).map(([time, hasAttendance]) => ({
      id: time,
      hasAttendance,
      googleEvent: { id: time, summary: '', end: at(time).start, ...at(time) },
    }));
    expect(nearestWithoutSheet(events, at(gone))?.id).toBe(expected);
  });
});

describe('the training editor', () => {
  const values: EventValues = {
    title: 'T',
    startDate: '2024-05-06',
    endDate: '2024-05-07',
    moreThanADay: false,
    allDay: false,
    startTime: '18:00',
    endTime: '18:00',
    recurrence: 'none',
  };

  it.each([
    [{}, true],
    [{ endTime: '18:01' }, false],
    [{ startTime: '7:30' }, false],
    [{ moreThanADay: true, endTime: '08:00' }, false],
    [{ moreThanADay: true, endDate: '2024-05-06' }, true],
  ])('compares the times of %o', (change, isRefused) => expect(endsTooEarly({ ...values, ...change })).toBe(isRefused));

  it('saves an unchanged all-day event with the same days', () => {
    const event = { id: 'e', summary: 'T', start: { date: '2024-05-03' }, end: { date: '2024-05-06' } };
    expect(
      draftOf({ ...valuesOf(event), recurrence: 'none' }, { recurrence: '', config: {}, clock: deviceClock() }),
    ).toMatchObject({
      start: '2024-05-03',
      end: '2024-05-05',
      recurrent: false,
      recurrence: null,
    });
  });
});

it('a training in the hour that the clocks skip keeps its length', () => {
  const custom = { recurrence: '', config: {}, clock: clockIn('Europe/Madrid') };
  const night = { title: 'T', startDate: '2027-03-28', endDate: '2027-03-28', moreThanADay: false, allDay: false };
  const draft = draftOf({ ...night, startTime: '02:30', endTime: '03:30', recurrence: 'none' }, custom);
  expect(Date.parse(draft.end) - Date.parse(draft.start)).toBe(3_600_000);
});

describe('a series of Mondays that is edited through a training that was moved and renamed', () => {
  const zoned = (dateTime: string) => ({ dateTime, timeZone: 'Europe/Madrid' });
  const event = (day: string, summary: string) => ({
    id: summary,
    summary,
    start: zoned(`${day}T17:30:00+01:00`),
    end: zoned(`${day}T19:00:00+01:00`),
  });
  const rule = 'RRULE:FREQ=WEEKLY;BYDAY=MO;COUNT=20';
  const series = { ...event('2027-01-04', 'Series'), recurrence: [rule] };
  const clicked = event('2027-01-19', 'Moved');
  const instants = ({ start, end }: { start: string; end: string }) => [start, end].map((at) => new Date(at).toJSON());

  afterEach(() => vi.unstubAllEnvs());

  it.each(['Europe/Madrid', 'America/Los_Angeles', 'Pacific/Auckland'])('keeps its place for a user in %s', (zone) => {
    vi.stubEnv('TZ', zone);
    const sent = (from?: typeof clicked) => {
      const edited = editSeries(series, from);
      const values = { ...edited.values, recurrence: 'custom' as const };
      const custom = { recurrence: ruleFrom(values.startDate, edited.series), config: {}, clock: edited.clock };
      const draft = draftOf(values, custom, edited.series);
      return [draft.name, ...instants(draft), draft.timeZone, draft.recurrence];
    };
    const place = (day: string) => ['Series', `${day}T16:30:00.000Z`, `${day}T18:00:00.000Z`, 'Europe/Madrid'];
    expect(sent()).toEqual([...place('2027-01-04'), rule]);
    expect(sent(clicked)).toEqual([...place('2027-01-18'), 'RRULE:FREQ=WEEKLY;BYDAY=MO;COUNT=18']);
  });

  it('gets no deleted training back at an earlier hour', () => {
    // The trainings from 14 June on were deleted.
    const cut = { ...series, recurrence: ['RRULE:FREQ=WEEKLY;BYDAY=MO;UNTIL=20270614T152959Z'] };
    const edited = editSeries(cut);
    const values = { ...edited.values, startTime: '17:00', recurrence: 'custom' as const };
    const custom = { recurrence: ruleFrom(values.startDate, edited.series), config: {}, clock: edited.clock };
    expect(draftOf(values, custom, edited.series).recurrence).toBe('RRULE:FREQ=WEEKLY;BYDAY=MO;UNTIL=20270613T215959Z');
  });
});

describe('a series of Wednesdays that gets other weekdays', () => {
  const start = { dateTime: '2027-01-06T17:30:00+01:00', timeZone: 'Europe/Madrid' };
  const record = { id: 's', summary: 'S', start, end: start, recurrence: ['RRULE:FREQ=WEEKLY;BYDAY=WE'] };

  it.each([
    ['on the Tuesday of the same week', ['TU'], '2027-01-02', '2027-01-05'],
    ['a week later if that Tuesday is over', ['TU'], '2027-01-06', '2027-01-12'],
    ['on the Friday of the same week', ['FR'], '2027-01-02', '2027-01-08'],
    ['on its Wednesday if that stays', ['MO', 'WE'], '2027-01-02', '2027-01-06'],
  ] as const)('starts %s', (_, days, earliest, expected) => {
    const { clock, series, values } = editSeries(record);
    const custom = { recurrence: series.rule, config: { days: [...days] }, clock };
    const draft = draftOf({ ...values, recurrence: 'custom' }, custom, series, earliest);
    expect(clock.dayOf(draft.start)).toBe(expected);
  });
});

describe('the attendance configuration', () => {
  const teams = [
    ['1', 'a', 'x'],
    ['2', 'b', 'x'],
    ['3', 'b', 'y'],
    ['4', 'b', 'y'],
  ].map(([teamId, sectionId, seasonId]) => ({ teamId, sectionId, seasonId }));
  const tree = { sections: [{ id: 'a' }, { id: 'b' }, { id: 'c' }], seasons: [{ id: 'x' }, { id: 'y' }], teams };
  const switches = { attendance: true, attendanceTeams: false, notifyAttendance: false };
  const ticked = new Set(['1', '2', '3']);

  it('names each team at the highest level that is wholly on', () => {
    expect(attendanceConfig(switches, tree, ticked)).toEqual({
      ...switches,
      sectionsActive: ['a'],
      sectionsInactive: ['b', 'c'],
      seasonsActive: ['b_x'],
      seasonsInactive: ['b_y', 'c_x', 'c_y'],
      teamsActive: ['3'],
      teamsInactive: ['4'],
    });
  });

  it.each([{ attendance: false }, { attendanceTeams: true }])('keeps the choice of teams with %o', (change) => {
    expect(attendanceConfig({ ...switches, ...change }, tree, ticked).teamsActive).toEqual(['3']);
  });
});

describe('a change of a series', () => {
  const at = (day: string) => ({ dateTime: `${day}T19:00:00+01:00`, timeZone: 'Europe/Madrid' });
  const event = (day: string) => ({ id: day, summary: 'T', start: at(day), end: at(day) });
  const series = { ...event('2024-01-03'), recurrence: ['RRULE:FREQ=WEEKLY;BYDAY=WE'] };
  const recorded = ['2024-01-17', '2024-01-10'];
  const past = { recorded, attended: recorded, openFrom: '2024-02-05', next: '2024-02-07' };
  const [stays, startsLater] = [{ earliest: '2024-01-18' }, { earliest: '2024-02-05', keepsBefore: '2024-02-05' }];

  it.each([
    ['as a whole', undefined, startsLater],
    ['from a recorded training on', '2024-01-17', startsLater],
    ['from a training that was moved behind the recorded one of its week', '2024-01-18', startsLater],
    ['from a past training without a sheet on', '2024-01-24', stays],
    ['from a coming training on', '2024-03-06', { earliest: '2024-02-05' }],
  ])('keeps recorded attendance %s', (_, from, reach) => {
    expect(reachOf(past, series, from ? event(from) : undefined)).toMatchObject(reach);
  });

  it('may start anew on any day if nothing was recorded, but not before today if it is still to come', () => {
    const unrecorded = { ...past, recorded: [], attended: [] };
    expect(reachOf(unrecorded, series, event('2024-01-24')).earliest).toBeUndefined();
    expect(reachOf(unrecorded, series, event('2024-03-06')).earliest).toBe('2024-02-05');
  });
});

it.each([
  ['on its own day', '2024-01-03', [['2024-01-17', '2024-01-17']]],
  [
    'a week later',
    '2024-01-10',
    [
      ['2024-01-03', '2024-01-09'],
      ['2024-01-17', '2024-01-17'],
    ],
  ],
  ['within a pause', '2024-01-17', [['2024-01-03', '2024-01-16']]],
])('names the days without trainings of a series that starts %s', (_, start, free) => {
  const at = (day: string) => ({ dateTime: `${day}T19:00:00+01:00`, timeZone: 'Europe/Madrid' });
  const event = (day: string) => ({ id: day, summary: 'T', start: at(day), end: at(day) });
  const record = { ...event('2024-01-03'), recurrence: ['RRULE:FREQ=WEEKLY;BYDAY=WE;COUNT=4'] };
  const trainings = ['2024-01-03', '2024-01-10', '2024-01-24'].map((day) => ({
    event: event(day),
    hasSheet: false,
    isCancelled: false,
  }));
  const part = editedPart({ record, trainings }, undefined, new Date('2024-01-02T12:00Z'));
  expect(planOfEdit(part, start).free).toEqual(free);
});

describe('injuries', () => {
  it.each([
    ['2024-01-01', '2024-01-02', 'recovered'],
    ['2024-01-01', '2024-03-01', 'medical'],
    ['2024-03-01', null, 'injured'],
  ])('with discharges on %s and %s are %s', (medicalDischargeDate, sportDischargeDate, status) => {
    expect(statusOf({ medicalDischargeDate, sportDischargeDate }, Date.parse('2024-02-01'))).toBe(status);
  });

  it('sends a picked day as midnight UTC, and an untouched one as it came', () => {
    const received = dateOf('2024-05-03').toISOString();
    expect([sentDate('2024-05-03', received), sentDate('2024-05-04', received)]).toEqual([
      received,
      '2024-05-04T00:00:00.000Z',
    ]);
  });
});
