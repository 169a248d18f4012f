import dayjs from 'dayjs/esm';
import type { CalendarEventDraft } from '@communications/api-calendar.service';
import { addDays, dateOf, timeText } from '@core/days/dates';
import type { CalendarEventRecord, Day } from '@core/records';
import {
  changeRule,
  endWithDay,
  firstDayOf,
  mondayOf,
  moveRule,
  presetRule,
  readRepetition,
  restOfRule,
  weekdayOf,
} from '@core/days/repetition';
import type { Repetition, RepetitionPreset } from '@core/days/repetition';
import { clockIn, deviceClock } from '@core/days/zone-clock';
import type { ZoneClock } from '@core/days/zone-clock';
import { daysOf, timeOf } from '../shared/entries';

export interface EventValues {
  title: string;
  startDate: Day;
  moreThanADay: boolean;
  allDay: boolean;
  startTime: string;
  endTime: string;
  endDate: Day;
  recurrence: 'none' | 'custom' | RepetitionPreset;
}
export type EventFields = Omit<EventValues, 'recurrence'>;

/** A series that is being edited, or its part from one of its trainings on. */
export interface EditedSeries {
  rule: string;
  /** The first day, and the instant at which its training starts. */
  start: Day;
  startsAt: Date;
}

/** Owned by the editor, and shared with the form of a custom repetition. */
export interface RecurrenceRecord {
  /** The rule that the choices change. */
  recurrence: string;
  /** What the user has chosen. The last valid choices count. */
  config: Partial<Repetition>;
  /** The rule names days of this clock: for a new event that of the device, else that of the series. */
  clock: ZoneClock;
}

export const timePattern = /^([01]?[0-9]|2[0-3]):[0-5][0-9]$/;

const lastDay = ({ moreThanADay, startDate, endDate }: EventValues) => (moreThanADay ? endDate : startDate);
const padded = (time: string) => time.padStart(5, '0');
const daysBetween = (from: Day, to: Day) => (Date.parse(to) - Date.parse(from)) / 86_400_000;

/** Two people may have moved the same training. Its hours then belong together: those of one person count. */
export const withHours = ({ startTime, endTime, ...values }: EventValues) => ({
  ...values,
  hours: startTime && `${startTime} – ${endTime}`,
});
export type HourValues = ReturnType<typeof withHours>;
export function timesOf(hours: string): Pick<EventValues, 'startTime' | 'endTime'> {
  const [startTime = '', endTime = ''] = hours.split(' – ');
  return { startTime, endTime };
}

/** Times are compared only when both are well formed and lie on one day. */
export function endsTooEarly(values: EventValues): boolean {
  const { allDay, startDate, startTime, endTime } = values;
  if (allDay || lastDay(values) > startDate) return false;
  return timePattern.test(startTime) && timePattern.test(endTime) && padded(startTime) >= padded(endTime);
}

/** Returns the minutes between two times of one day. It is NaN unless both are well formed. */
export function minutesBetween(from: string, to: string): number {
  const [start, end] = [from, to].map((time) => {
    const [hours, minutes] = timePattern.test(time) ? time.split(':').map(Number) : [NaN, NaN];
    return 60 * hours + minutes;
  });
  return end - start;
}

/** Returns the time so many minutes after another. It is null if that is another day, or if `time` is not well formed. */
export function timeAfter(time: string, minutes: number): string | null {
  const total = minutesBetween('00:00', time) + minutes;
  if (!(total < 24 * 60)) return null;
  return timeText(Math.floor(total / 60), total % 60);
}

export function valuesOf(event: CalendarEventRecord, clock = deviceClock()): EventFields {
  const { start, end = start } = event;
  const allDay = 'date' in start;
  const { first, last } = allDay
    ? daysOf(event)
    : { first: clock.dayOf(timeOf(start)), last: clock.dayOf(timeOf(end)) };
  return {
    title: event.summary,
    startDate: first,
    endDate: last,
    moreThanADay: last !== first,
    allDay,
    startTime: allDay ? '' : clock.timeOf(timeOf(start)),
    endTime: allDay ? '' : clock.timeOf(timeOf(end)),
  };
}

/** Returns the clock by which a series repeats. */
export function clockOf({ start }: CalendarEventRecord): ZoneClock {
  return 'dateTime' in start && start.timeZone ? clockIn(start.timeZone) : deviceClock();
}

/** Returns a series and its values, or those of its part from a day on. */
export function editSeries(record: CalendarEventRecord, from?: Day) {
  const clock = clockOf(record);
  const values = valuesOf(record, clock);
  const line = record.recurrence?.find((text) => text.startsWith('RRULE:')) ?? '';
  const rule = line && !values.allDay ? endWithDay(line, values.startTime, clock) : line;
  const first = values.startDate;
  const start = rule && from ? firstDayOf(rule, first, from) : first;
  const startsAt = values.allDay ? dateOf(start) : clock.instantOf(start, values.startTime);
  const series: EditedSeries = { start, startsAt, rule: rule && restOfRule(rule, first, start) };
  return {
    clock,
    series,
    values: { ...values, startDate: start, endDate: addDays(values.endDate, daysBetween(first, start)) },
  };
}

/** Returns the rule that a custom repetition starts from: that of the series, or a weekly one. It follows the start. */
export function ruleFrom(startDate: Day, series?: EditedSeries): string {
  if (series?.rule) return moveRule(series.rule, series.start, startDate);
  return `RRULE:FREQ=WEEKLY;INTERVAL=1;BYDAY=${weekdayOf(startDate)}`;
}

/** Returns the draft of a training. `earliest` is the first day to which that of an edited series may be moved. */
export function draftOf(
  values: EventValues,
  custom: RecurrenceRecord,
  series?: EditedSeries,
  earliest = '',
): CalendarEventDraft {
  const { title, allDay, startDate, startTime } = values;
  const { clock } = custom;
  const rule = ruleOf(values, custom);
  // The calendar service counts the start as a training, even on a day on which the rule does not fall.
  let first = rule && rule !== series?.rule ? firstDayOf(rule, startDate) : startDate;
  if (rule && first !== startDate && startDate === series?.start) {
    // The first training gets another weekday. It moves within its week, so that no week is left without one.
    const today = clock.dayOf(new Date());
    const open = clock.instantOf(today, startTime || '00:00') > new Date() ? today : addDays(today, 1);
    const from = [mondayOf(startDate), earliest, open].sort()[2];
    first = firstDayOf(rule, from < startDate ? from : startDate);
  }
  const last = addDays(lastDay(values), daysBetween(startDate, first));
  const [start, end] = allDay
    ? [first, last]
    : instantsOf(clock, [first, startTime], [last, values.endTime]).map((date) => dayjs(date).format());
  return {
    name: title,
    recurrent: rule !== null,
    start,
    end,
    recurrence: rule,
    timeZone: clock.timeZone,
    allDay,
  };
}

/** An hour that the clocks skip when summer time begins counts from where they go on, and the training keeps its length. */
function instantsOf(clock: ZoneClock, ...places: [day: Day, time: string][]): Date[] {
  const [start, end] = places.map(([day, time]) => clock.instantOf(day, time));
  if (end > start) return [start, end];
  const [from, to] = places.map(([day, time]) => Date.parse(`${day}T${padded(time)}Z`));
  return [start, new Date(start.getTime() + to - from)];
}

function ruleOf({ recurrence: kind, startDate, allDay }: EventValues, custom: RecurrenceRecord): string | null {
  if (kind === 'none') return null;
  if (kind !== 'custom') return presetRule(kind, startDate);
  const { recurrence, config, clock } = custom;
  return changeRule(recurrence, { ...readRepetition(recurrence, clock), ...config }, allDay, clock);
}
