import type dayjs from 'dayjs/esm';
import type { TableRowConfig } from './table-settings';

/** Returns the pattern in which a date column shows a date. */
export const datePattern = (
  { dateFormat, ignoreMidDay }: Pick<TableRowConfig, 'dateFormat' | 'ignoreMidDay'>,
  date: dayjs.Dayjs,
): string => (ignoreMidDay && date.hour() === 0 && date.minute() === 0 ? 'L' : dateFormat || 'L');
