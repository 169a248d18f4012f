import type { Injector } from '@angular/core';
import type { CalendarEventRecord } from '@core/records';
import { DateService } from '@core/services/date.service';
import type { ChangedMeanwhile } from '@shared/dialogs/confirm-changes';
import { daysOf, timeOf } from './entries';

/** The message for a 404: a change of the series gives its trainings other ids, so it may still take place. */
export const trainingGone = 'module.calendar.training_changed';

/** Returns when a training takes place, such as "lunes, 4 de enero de 2027 18:30 - 20:00". */
export function trainingDates(dateService: DateService, event: CalendarEventRecord): string {
  const format = (value: string, pattern: string) => dateService.getLocalDate(value, 'string', pattern);
  const { start, end = start } = event;
  const { first, last } = daysOf(event);
  if ('date' in start) return [...new Set([first, last])].map((day) => format(day, 'LL')).join(' - ');
  return `${format(start.dateTime, 'LLLL')} - ${format(timeOf(end), first === last ? 'LT' : 'LLLL')}`;
}

/** Tells when a training was shown to take place and when it does. */
export function timeChange(
  injector: Injector,
  shown: CalendarEventRecord,
  event: CalendarEventRecord,
): ChangedMeanwhile {
  const [before, now] = [shown, event].map((training) => trainingDates(injector.get(DateService), training));
  return { label: 'global.common.date', before, now };
}
