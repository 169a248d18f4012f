/*
 * Gives the translation key of a weekday's name; the `Record` type makes a missing weekday a
 * compile error.
 */
import type { Weekday } from '@core/days/repetition';

export const weekdayKeys: Record<Weekday, string> = {
  MO: 'global.common.monday',
  TU: 'global.common.tuesday',
  WE: 'global.common.wednesday',
  TH: 'global.common.thursday',
  FR: 'global.common.friday',
  SA: 'global.common.saturday',
  SU: 'global.common.sunday',
};
