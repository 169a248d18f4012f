import dayjs from 'dayjs/esm';
import type { CalendarEventDraft } from '@communications/api-calendar.service';
import type { CalendarEventRecord, Day } from '@core/records';
import { presetRule } from '@core/recurrence';
import type { RepetitionPreset } from '@core/recurrence';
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

export const timePattern = /^([01]?[0-9]|2[0-3]):[0-5][0-9]$/;

const lastDay = ({ moreThanADay, startDate, endDate }: EventValues) => (moreThanADay ? endDate : startDate);
const padded = (time: string) => time.padStart(5, '0');

/** Times are compared only when both are well formed and lie on one day. */
export function endsTooEarly(values: EventValues): boolean {
  const { allDay, startDate, startTime, endTime } = values;
  if (allDay || lastDay(values) > startDate) return false;
  return timePattern.test(startTime) && timePattern.test(endTime) && padded(startTime) >= padded(endTime);
}

/** Returns the form's values for an event. A change of a whole series passes the series, to keep its days. */
export function valuesOf(event: CalendarEventRecord, daysFrom = event): Omit<EventValues, 'recurrence'> {
  const { first, last } = daysOf(daysFrom);
  const allDay = 'date' in event.start;
  const clock = (time: CalendarEventRecord['start']) => (allDay ? '' : dayjs(timeOf(time)).format('HH:mm'));
  return {
    title: event.summary,
    startDate: first,
    endDate: last,
    moreThanADay: last !== first,
    allDay,
    startTime: clock(event.start),
    endTime: clock(event.end ?? event.start),
  };
}

export function draftOf(values: EventValues, customRule: string): CalendarEventDraft {
  const { title, allDay, startDate, recurrence } = values;
  const at = (day: Day, time: string) => (allDay ? day : dayjs(`${day}T${padded(time)}`).format());
  const rule = recurrence === 'none' ? null : recurrence === 'custom' ? customRule : presetRule(recurrence, startDate);
  return {
    name: title,
    recurrent: rule !== null,
    start: at(startDate, values.startTime),
    end: at(lastDay(values), values.endTime),
    recurrence: rule,
    timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    allDay,
  };
}
