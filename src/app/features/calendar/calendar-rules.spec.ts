/*
 * Checks the calendar's rules for dates, series and attendance with fixed input, without rendering
 * a component. The groups about editing a series share one chain: editedPart or editSeries turns a
 * record into form values, a clock and a series, these go to draftOf together with a rule, and the
 * resulting draft is compared. Other groups compare what planOfEdit, reachOf or attendanceConfig
 * make of small hand-made lists. Groups that replace the time zone or the clock put it back after
 * each test, because both are shared by the whole process.
 */
import { dateOf } from '@core/days/dates';
import type { BirthdayRecord } from '@core/records';
import { daysUpTo } from '@core/days/repetition';
import type { Weekday } from '@core/days/repetition';
import { clockIn, deviceClock } from '@core/days/zone-clock';
import { attendanceConfig, isListed } from './attendance/attendance-scope';
import { birthdayEntries } from './shared/entries';
import { draftOf, editSeries, endsTooEarly, ruleFrom, valuesOf } from './event/event-draft';
import type { EventValues } from './event/event-draft';
import { editedPart, leftoversOf, planOfEdit, reachOf } from './event/series-plan';
import { sentDate, statusOf } from './injuries/injury-rules';
import { nearestWithoutSheet } from './shared/attendance/other-training';

describe('birthdays', () => {
  // The window touches 2023 and 2024, so each gives an entry, even though neither birthday lies
  // between 25 December and 5 February. A birthday on 29 February falls on the 28th in 2023, which
  // is no leap year.
  it('gives each year of the window its own day and age', () => {
    const member = { id: '1', firstName: 'A', lastName: 'B', birthdate: '2000-02-29' } as BirthdayRecord;
    const window = { start: dateOf('2023-12-25').toISOString(), end: dateOf('2024-02-05').toISOString() };
    const entries = birthdayEntries([member], window);
    expect(entries.map(({ start, extendedProps }) => [start, extendedProps.calendarEvent.age])).toEqual([
      ['2023-02-28', 23],
      ['2024-02-29', 24],
    ]);
    // Born on 20 January 2024, the member has no birthday in 2023 and would turn 0 in 2024, so the
    // day of birth itself gives no entry.
    expect(birthdayEntries([{ ...member, birthdate: '2024-01-20' }], window)).toEqual([]);
    expect(birthdayEntries([{ ...member, lastName: 'Proveedor' }], window)).toEqual([]);
    // The cast lets a record through without the last name that its type demands; the title must
    // then leave the name out and not print "undefined".
    const onlyFirstName = { ...member, lastName: undefined } as unknown as BirthdayRecord;
    expect(birthdayEntries([onlyFirstName], window)[0].title).toBe('🎊 23 🎊 A 🎊');
  });
});

describe('the sheet of a training that has gone', () => {
  // An empty time stands for an all-day training, which has a date in place of a dateTime.
  const at = (time: string) => ({ start: time ? { dateTime: `2024-05-06T${time}:00+02:00` } : { date: '2024-05-06' } });

  // In the first row 17:30 is half an hour from 18:00, 19:00 is an hour and 10:00 is eight. In the
  // second the training at 17:30 drops out because it has a sheet, so the one two hours away wins.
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
    // The all-day training has the empty string as its id, so toBe tells it apart from undefined,
    // which means that nothing was found.
    expect(nearestWithoutSheet(events, at(gone))?.id).toBe(expected);
  });
});

describe('the training editor', () => {
  // The end date is a day later although moreThanADay is off, so these values also show that the
  // end date counts for nothing until that switch is on.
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

  // Equal times on one day are refused, and one minute more is enough. The row with 7:30 rules out
  // a comparison of plain text, in which "7:30" comes after "18:00". Over two days an earlier hour
  // is fine, unless both dates are the same.
  it.each([
    [{}, true],
    [{ endTime: '18:01' }, false],
    [{ startTime: '7:30' }, false],
    [{ moreThanADay: true, endTime: '08:00' }, false],
    [{ moreThanADay: true, endDate: '2024-05-06' }, true],
  ])('compares the times of %o', (change, isRefused) => expect(endsTooEarly({ ...values, ...change })).toBe(isRefused));

  it('saves an unchanged all-day event with the same days', () => {
    // The end date of an all-day event in Google Calendar is the day after its last one. This
    // event covers 3 to 5 May, and the draft names the 5th.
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

// In Madrid the clocks go from 02:00 to 03:00 on 28 March 2027, so 02:30 does not exist. Read with
// the winter offset it is 01:30 UTC, the same instant as 03:30 in summer time, and the training
// would last no time at all.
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
  // The 19th is a Tuesday: this is the training of Monday the 18th, the third of the series, on
  // another day and under another name.
  const clicked = event('2027-01-19', 'Moved');
  // Brings both ends to UTC, so that the comparison does not depend on the offset in which a draft
  // is written.
  const instants = ({ start, end }: { start: string; end: string }) => [start, end].map((at) => new Date(at).toJSON());

  // Without this, later tests would run in the last zone of the table.
  afterEach(() => vi.unstubAllEnvs());

  it.each(['Europe/Madrid', 'America/Los_Angeles', 'Pacific/Auckland'])('keeps its place for a user in %s', (zone) => {
    // Node applies a changed TZ to dates at once. The user's zone must not shift the result, since
    // the series keeps the hours of Madrid.
    vi.stubEnv('TZ', zone);
    // Without an argument the whole series is edited; with a training, the series from that one
    // on.
    const sent = (from?: typeof clicked) => {
      const trainings = [{ event: clicked, hasSheet: false, isCancelled: false }];
      const edited = editedPart({ record: series, trainings }, from);
      const values = { ...edited.values, recurrence: 'custom' as const };
      const custom = { recurrence: ruleFrom(values.startDate, edited.series), config: {}, clock: edited.clock };
      const draft = draftOf(values, custom, edited.series);
      return [draft.name, ...instants(draft), draft.timeZone, draft.recurrence];
    };
    // 17:30 and 19:00 in Madrid are 16:30 and 18:00 UTC in January.
    const place = (day: string) => ['Series', `${day}T16:30:00.000Z`, `${day}T18:00:00.000Z`, 'Europe/Madrid'];
    expect(sent()).toEqual([...place('2027-01-04'), rule]);
    // The edit starts from the training's place in the series, the 18th, and not from the 19th,
    // and it takes the name of the series. Two of the 20 trainings, on the 4th and the 11th, come
    // before it, which leaves 18.
    expect(sent(clicked)).toEqual([...place('2027-01-18'), 'RRULE:FREQ=WEEKLY;BYDAY=MO;COUNT=18']);
  });

  it('gets no deleted training back at an earlier hour', () => {
    // The trainings from 14 June on were deleted.
    const cut = { ...series, recurrence: ['RRULE:FREQ=WEEKLY;BYDAY=MO;UNTIL=20270614T152959Z'] };
    // UNTIL is 17:29:59 in Madrid's summer time, a second before the training of Monday 14 June.
    const edited = editSeries(cut);
    // At 17:00, or 15:00 UTC, the training of 14 June would fall before the old UNTIL and come
    // back. The limit therefore has to move to the end of 13 June in Madrid, which is 21:59:59
    // UTC.
    const values = { ...edited.values, startTime: '17:00', recurrence: 'custom' as const };
    const custom = { recurrence: ruleFrom(values.startDate, edited.series), config: {}, clock: edited.clock };
    expect(draftOf(values, custom, edited.series).recurrence).toBe('RRULE:FREQ=WEEKLY;BYDAY=MO;UNTIL=20270613T215959Z');
  });
});

/**
 * In January 2027 the 4th is a Monday. Each row tells on which days up to the 17th there are trainings, at 19:00, before and
 * after the change. The series began in December, and it is Saturday the 2nd.
 */
describe('a series that gets other weekdays', () => {
  const at = (day: string) => ({ dateTime: `2027-01-${day}T19:00:00+01:00`, timeZone: 'Europe/Madrid' });
  // The id stays the day that the rule gives, even if the training is held on another one. An
  // undefined day falls back to the id.
  const event = (id: string, day = id) => ({ id, summary: 'T', start: at(day), end: at(day) });
  const inJanuary = (days: string[]) => days.map((day) => day.replace('2027-01-', '')).sort();

  interface Circumstances {
    /**
     * Days that the rule gives but that are missing from the trainings.
     */
    deleted?: string[];
    /**
     * From the day that the rule gives to the day on which the training is held.
     */
    moved?: Record<string, string>;
    /**
     * Days, as the rule gives them, that have a sheet.
     */
    attended?: string[];
    /**
     * Day and hour, as in 06T12, with Madrid's winter offset.
     */
    now?: string;
    /**
     * The day in January on which the series starts, in place of 1 December.
     */
    begins?: string;
  }

  afterEach(() => vi.useRealTimers());

  // A row reads: old weekdays, clicked day, new weekdays, days expected in the end. For TU,TH
  // clicked on the 7th and changed to MO,WE, the 5th stays, the 7th becomes Wednesday the 6th, and
  // the 11th and 13th follow. Monday the 4th is not added, as it lies before trainings that stay.
  it.each<[before: string, clicked: string, after: string, expected: string, circumstances?: Circumstances]>([
    // One weekday.
    ['WE', '06', 'TU', '05 12'],
    ['WE', '06', 'FR', '08 15'],
    ['WE', '06', 'MO,WE', '06 11 13'],
    ['WE', '13', 'TU', '06 12'],
    ['WE', '13', 'MO,SU', '06 11 17'],
    // Two.
    ['TU,TH', '05', 'MO,WE', '04 06 11 13'],
    ['TU,TH', '07', 'MO,WE', '05 06 11 13'],
    ['TU,TH', '07', 'TU', '05 12'],
    ['TU,TH', '07', 'FR', '05 08 15'],
    ['TU,TH', '07', 'MO,FR', '05 08 11 15'],
    ['TU,TH', '07', 'TU,WE', '05 06 12 13'],
    ['TU,TH', '05', 'WE,TH', '06 07 13 14'],
    ['TU,TH', '07', 'MO,TH', '05 07 11 14'],
    // Three.
    ['MO,WE,FR', '04', 'TU,TH', '05 07 12 14'],
    ['MO,WE,FR', '06', 'TU,TH', '04 05 07 12 14'],
    ['MO,WE,FR', '08', 'TU,TH', '04 06 07 12 14'],
    ['MO,WE,FR', '08', 'TU', '04 06 12'],
    // The 5th was deleted, or moved to the 6th. The 7th was moved to the 6th, and is clicked there.
    ['TU,TH', '07', 'MO,WE', '06 11 13', { deleted: ['05'] }],
    ['TU,TH', '07', 'MO,TU', '11 12', { deleted: ['05'] }],
    ['TU,TH', '07', 'WE,FR', '06 08 13 15', { moved: { '05': '06' } }],
    ['TU,TH', '07', 'MO,FR', '05 08 11 15', { moved: { '07': '06' } }],
    ['TU,TH', '07', 'MO,WE', '05 06 11 13', { moved: { '07': '09' } }],
    // Attendance was taken on the 5th, and it is the 6th.
    ['TU,TH', '07', 'MO,WE', '05 06 11 13', { attended: ['05'], now: '06T12' }],
    ['TU,TH', '05', 'MO,WE', '05 06 11 13', { attended: ['05'], now: '06T12' }],
    ['TU,TH', 'all', 'MO,FR', '05 08 11 15', { attended: ['05'], now: '06T12' }],
    // The hour of the new weekday has passed.
    ['WE', '06', 'TU', '05 12', { now: '05T12' }],
    ['WE', '06', 'TU', '12', { now: '05T20' }],
    ['TU,TH', '07', 'WE', '05 13', { now: '06T20' }],
    // The whole series, which has not begun.
    ['WE', 'all', 'TU', '05 12', { begins: '06' }],
    ['WE', 'all', 'FR', '08 15', { begins: '06' }],
    ['TU,TH', 'all', 'MO,WE', '04 06 11 13', { begins: '05' }],
    ['WE', 'all', 'TU', '12', { begins: '06', now: '05T20' }],
  ])('%s, from %s on, to %s', (before, clicked, after, expected, circumstances = {}) => {
    const { deleted = [], moved = {}, attended = [], now = '02T12', begins } = circumstances;
    // Has to come before editedPart, which is given no moment here, unlike in the groups further
    // down.
    vi.useFakeTimers({ now: new Date(`2027-01-${now}:00+01:00`) });
    const rule = `RRULE:FREQ=WEEKLY;BYDAY=${before}`;
    // The helper can make days in January alone, so the December start replaces its dateTime and
    // keeps the time zone.
    const start = begins ? at(begins) : { ...at('01'), dateTime: '2026-12-01T19:00:00+01:00' };
    const record = { id: 's', summary: 'T', start, end: start, recurrence: [rule] };
    // Two full weeks from Monday the 4th to Sunday the 17th, or fewer days if the series begins
    // later.
    const days = inJanuary(daysUpTo(rule, begins ? `2027-01-${begins}` : '2027-01-04', '2027-01-17'));
    const trainings = days
      .filter((day) => !deleted.includes(day))
      .map((day) => ({ event: event(day, moved[day]), hasSheet: attended.includes(day), isCancelled: false }));

    // The search goes by id, so a moved training is found by its original day. The word "all"
    // matches no id, and undefined then means the whole series.
    const part = editedPart({ record, trainings }, trainings.find(({ event }) => event.id === clicked)?.event);
    const custom = { recurrence: part.series.rule, config: { days: after.split(',') as Weekday[] }, clock: part.clock };
    const values = { ...part.values, recurrence: 'custom' as const };
    // With WE changed to TU and the time at 05T20, 19:00 on the 5th has passed, so the draft has
    // to begin on the 12th.
    const draft = draftOf(values, custom, part.series, part.earliest);
    const first = draft.start.slice(0, 10);
    // The platform ends the old series there, or replaces it.
    const skipped = leftoversOf(part, 'new', values.startDate, new Date(draft.start)).filter(
      ({ seriesId }) => seriesId === 's',
    );
    // The end of a leftover stretch is not part of it, so a training exactly at that moment stays.
    const isSkipped = (at: Date) => skipped.some(({ from, to }) => at >= from && at < to);
    // Works out which old trainings remain: those before the new start that are not leftovers. In
    // the row just traced the 6th comes before the 12th but was replaced, so it must be skipped.
    // Even "all" can leave old trainings: with attendance taken on the 5th, that day has to
    // survive.
    const old = trainings
      .filter(
        ({ event }) =>
          part.scope === 'multiple' && `2027-01-${event.id}` < first && !isSkipped(new Date(event.start.dateTime)),
      )
      .map(({ event }) => event.start.dateTime.slice(0, 10));
    // Days are not made unique, so a day held by both the old and the new series would appear
    // twice and fail the row.
    expect(inJanuary([...old, ...daysUpTo(draft.recurrence!, first, '2027-01-17')]).join(' ')).toBe(expected);
  });
});

describe('the attendance configuration', () => {
  // Each row is team, section and season: section a has one team, b has one in x and two in y, and
  // c has none.
  const teams = [
    ['1', 'a', 'x'],
    ['2', 'b', 'x'],
    ['3', 'b', 'y'],
    ['4', 'b', 'y'],
  ].map(([teamId, sectionId, seasonId]) => ({ teamId, sectionId, seasonId }));
  const tree = { sections: [{ id: 'a' }, { id: 'b' }, { id: 'c' }], seasons: [{ id: 'x' }, { id: 'y' }], teams };
  const switches = { attendance: true, attendanceTeams: false, notifyAttendance: false };
  const ticked = new Set(['1', '2', '3']);

  // Section a is wholly on, so its seasons and team are not named. Section b lacks team 4: its
  // season x is on through team 2, while y is mixed and names teams 3 and 4 one by one. Section c
  // is off with both seasons, since a group without teams does not count as on.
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

  const none = { sectionsActive: null, seasonsActive: null, teamsActive: null };
  it.each([
    [none, []],
    [{ ...none, sectionsActive: [{ sectionId: 'a' }] }, ['1']],
    [{ ...none, seasonsActive: [{ sectionId: 'b', seasonId: 'x' }] }, ['2']],
    [{ ...none, teamsActive: [{ teamId: '3' }] }, ['3']],
  ])('finds the teams on where a list without entries is null: %o', (lists, on) => {
    // A null list matches nothing. Season x of section b finds team 2 but not team 1, which shares
    // the season, nor team 3, which shares the section.
    expect(teams.filter((team) => isListed(lists, team)).map(({ teamId }) => teamId)).toEqual(on);
  });
});

describe('a change of a series', () => {
  const recorded = ['2024-01-17', '2024-01-10'];
  const past = { recorded, attended: recorded, openFrom: '2024-02-05', next: '2024-02-07' };

  // A boundary is expected where the change would reach a recorded day. From 17 January it reaches
  // that day, so attendance before 5 February is kept; from 24 January both recorded days already
  // lie outside the change.
  it.each([
    ['as a whole', undefined, '2024-02-05'],
    ['from a recorded training on', '2024-01-17', '2024-02-05'],
    ['from a past training without a sheet on', '2024-01-24', undefined],
    ['from a coming training on', '2024-03-06', undefined],
  ])('keeps recorded attendance %s', (_, from, keepsBefore) => {
    expect(reachOf(past, from).keepsBefore).toBe(keepsBefore);
  });
});

describe('the days without trainings of a series', () => {
  const series = (first: string, rule: string) => ({ ...event(first), recurrence: [`RRULE:FREQ=WEEKLY;${rule}`] });
  const at = (day: string) => ({ dateTime: `${day}T19:00:00+01:00`, timeZone: 'Europe/Madrid' });
  const event = (day: string) => ({ id: day, summary: 'T', start: at(day), end: at(day) });
  const heldOn = (days: string[], sheet?: string) =>
    days.map((day) => ({ event: event(day), hasSheet: day === sheet, isCancelled: false }));

  // The rule gives the 3rd, 10th, 17th and 24th, and the 17th has no training. A start on the 10th
  // also frees the 3rd to the 9th. A start on the 17th uses the missing day itself, leaving the
  // 3rd to the 16th.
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
  ])('are named if it starts %s', (_, start, free) => {
    const record = series('2024-01-03', 'BYDAY=WE;COUNT=4');
    const now = new Date('2024-01-02T12:00Z');
    const trainings = heldOn(['2024-01-03', '2024-01-10', '2024-01-24']);
    expect(planOfEdit(editedPart({ record, trainings }, undefined, now), start).free).toEqual(free);
    // An empty list must not be taken for a series whose trainings were all deleted, or every day
    // would be named as free.
    const unread = editedPart({ record, trainings: [] }, undefined, now);
    expect(planOfEdit(unread, start).free).toEqual([]);
  });

  it('are not those whose attendance was taken', () => {
    const record = series('2024-01-02', 'BYDAY=TU,TH;COUNT=6');
    // From Thursday the 4th to Thursday the 11th, all were deleted.
    const trainings = heldOn(['2024-01-02', '2024-01-16', '2024-01-18'], '2024-01-02');
    // The sheet of the 2nd keeps that day out of the result. The free days run from the 4th to
    // Sunday the 14th, beyond the last deleted training on the 11th.
    const part = editedPart({ record, trainings }, undefined, new Date('2024-01-03T12:00Z'));
    expect(planOfEdit(part, part.series.start).free).toEqual([['2024-01-04', '2024-01-14']]);
  });

  // A little more than a year of it is read.
  it.each(['MO', 'MO,WE', 'MO,WE,FR', 'TU,TH'])('stay free in one on %s that never ends', (days) => {
    const record = series('2027-01-04', `BYDAY=${days}`);
    const isHoliday = (day: string) => day >= '2027-01-11' && day <= '2027-01-17';
    // The list stops on 4 January 2028 while the rule goes on; the days after it must not be
    // reported as another pause.
    const all = daysUpTo(record.recurrence[0], '2027-01-04', '2028-01-04');
    const trainings = heldOn(all.filter((day) => !isHoliday(day)));
    const { pauses } = editedPart({ record, trainings }, undefined, new Date('2027-01-02T12:00Z'));
    // With one weekday the pause is just the missing Monday. With several it is the whole week
    // from Monday to Sunday, even for TU,TH, which misses the 12th and the 14th.
    expect(pauses).toEqual([days === 'MO' ? ['2027-01-11', '2027-01-11'] : ['2027-01-11', '2027-01-17']]);
  });
});

describe('injuries', () => {
  // Seen from 1 February 2024, a discharge counts once its date has passed: both give recovered,
  // the medical one alone gives medical, and a medical one still to come gives injured.
  it.each([
    ['2024-01-01', '2024-01-02', 'recovered'],
    ['2024-01-01', '2024-03-01', 'medical'],
    ['2024-03-01', null, 'injured'],
  ])('with discharges on %s and %s are %s', (medicalDischargeDate, sportDischargeDate, status) => {
    expect(statusOf({ medicalDischargeDate, sportDischargeDate }, Date.parse('2024-02-01'))).toBe(status);
  });

  // The received string must return unchanged if the day is the same, whatever hour it holds;
  // rebuilding it could alter the stored moment.
  it('sends a picked day as midnight UTC, and an untouched one as it came', () => {
    const received = dateOf('2024-05-03').toISOString();
    expect([sentDate('2024-05-03', received), sentDate('2024-05-04', received)]).toEqual([
      received,
      '2024-05-04T00:00:00.000Z',
    ]);
  });
});
