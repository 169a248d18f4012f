import type { CalendarEventRecord } from '@core/records';
import type { DateService } from '@core/services/date.service';
import { daysOf, timeOf } from './entries';

/** Returns when a training takes place, such as "lunes, 4 de enero de 2027 18:30 - 20:00". */
export function trainingDates(dateService: DateService, event: CalendarEventRecord): string {
  const format = (value: string, pattern: string) => dateService.getLocalDate(value, 'string', pattern);
  const { start, end = start } = event;
  const { first, last } = daysOf(event);
  if ('date' in start) return [...new Set([first, last])].map((day) => format(day, 'LL')).join(' - ');
  return `${format(start.dateTime, 'LLLL')} - ${format(timeOf(end), first === last ? 'LT' : 'LLLL')}`;
}
