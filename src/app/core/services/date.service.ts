import { inject, Injectable } from '@angular/core';
import type dayjs from 'dayjs/esm';
import { InitializeMomentService } from './initialize-moment.service';
import type { Moment } from './initialize-moment.service';

export interface LocalTime {
  hours: number;
  minutes: number;
  seconds: number;
  miliseconds: number;
  /** "HH:mm" */
  display: () => string;
}

/** The pattern in which lists write a date with its time. */
export const dateAndTime = 'L - LT';

/** How these languages write a day with its month and no year. The date library has no pattern for that. */
const dayAndMonth: Record<string, string> = {
  de: 'D. $1',
  en: '$1 D',
  eu: 'MMMM[ren] D[a]',
  fi: 'D. $1',
  gl: 'D [de] $1',
  nb: 'D. $1',
  pt: 'D [de] $1',
};

/** These languages put a comma between a weekday and the day. */
const commaAfterWeekday = ['de', 'en', 'eu', 'pt', 'ru'];

/** Converts stored dates to local dates, times and calendar days, and formats them in the language in use. */
@Injectable({ providedIn: 'root' })
export class DateService {
  private readonly initializeMomentService = inject(InitializeMomentService);

  getMoment(): Moment {
    return this.initializeMomentService.getMoment();
  }

  getLocalDate(value: dayjs.ConfigType): dayjs.Dayjs;
  getLocalDate(value: dayjs.ConfigType, kind: 'date'): Date;
  getLocalDate(value: dayjs.ConfigType, kind: 'string', format?: string): string;
  getLocalDate(value: dayjs.ConfigType, kind?: 'date' | 'string', format = ''): dayjs.Dayjs | Date | string {
    const local = this.initializeMomentService.date(value).local();
    if (kind === 'date') return local.toDate();
    return kind === 'string' ? local.format(this.localised(format)) : local;
  }

  /** Writes out "L" and "LT" in a pattern as the language in use has them, such as "DD/MM/YYYY". */
  getPattern(format: string): string {
    const formats = this.initializeMomentService.formats();
    return format.replace(/\bLT?\b/g, (name) => formats[name as keyof typeof formats]);
  }

  /**
   * Returns the month's name in the form that follows a day, such as Catalan "d'abril" or Russian "апреля". Use it for
   * the `month` placeholders of the catalogues' date texts.
   */
  getMonthInDate(date: dayjs.Dayjs, format: 'MMMM' | 'MMM' = 'MMMM'): string {
    return date.format(`D ${format}`).replace(/^\d+ /, '');
  }

  getLocalTime(value: dayjs.ConfigType): LocalTime;
  getLocalTime(value: dayjs.ConfigType, list: true): [number, number, number, number];
  getLocalTime(value: dayjs.ConfigType, list = false): LocalTime | [number, number, number, number] {
    const local = this.getLocalDate(value);
    const parts: [number, number, number, number] = [local.hour(), local.minute(), local.second(), local.millisecond()];
    if (list) return parts;
    const [hours, minutes, seconds, miliseconds] = parts;
    return { hours, minutes, seconds, miliseconds, display: () => local.format('HH:mm') };
  }

  /** Returns the local calendar day as midnight UTC, so that it can be sent without shifting by a time zone. */
  getOnlyDate(value: dayjs.ConfigType): dayjs.Dayjs;
  getOnlyDate(value: dayjs.ConfigType, kind: string, format?: string): string;
  getOnlyDate(value: dayjs.ConfigType, kind?: string, format = 'YYYY-MM-DD'): dayjs.Dayjs | string {
    const local = this.getLocalDate(value);
    const day = this.getMoment().utc(Date.UTC(local.year(), local.month(), local.date()));
    return kind ? day.format(format) : day;
  }

  /** Rewrites the "dddd D MMMM" or "D MMMM" of a pattern as the language in use has it. */
  private localised(format: string): string {
    const locale = this.initializeMomentService.locale();
    const parted = commaAfterWeekday.includes(locale) ? format.replace(/\bdddd (?=D)/, 'dddd, ') : format;
    const pattern = dayAndMonth[locale];
    return pattern ? parted.replace(/\bDD? (MMMM?)\b/, pattern) : parted;
  }
}
