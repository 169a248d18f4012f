import { inject, Injectable } from '@angular/core';
import type dayjs from 'dayjs/esm';
import { InitializeMomentService } from './initialize-moment.service';

export interface LocalTime {
  hours: number;
  minutes: number;
  seconds: number;
  miliseconds: number;
  /** "HH:mm" */
  display: () => string;
}

/** Stored dates as local dates, times and calendar days, written in the language in use. */
@Injectable({ providedIn: 'root' })
export class DateService {
  private readonly initializeMomentService = inject(InitializeMomentService);

  getMoment(): typeof dayjs {
    return this.initializeMomentService.getMoment();
  }

  getLocalDate(value: dayjs.ConfigType): dayjs.Dayjs;
  getLocalDate(value: dayjs.ConfigType, kind: 'date'): Date;
  getLocalDate(value: dayjs.ConfigType, kind: 'string', format?: string): string;
  getLocalDate(value: dayjs.ConfigType, kind?: 'date' | 'string', format = ''): dayjs.Dayjs | Date | string {
    const local = this.initializeMomentService.date(value).local();
    if (kind === 'date') return local.toDate();
    return kind === 'string' ? local.format(format) : local;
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

  /** The local calendar day as midnight UTC: sent like that, it stays the same day in every zone. */
  getOnlyDate(value: dayjs.ConfigType): dayjs.Dayjs;
  getOnlyDate(value: dayjs.ConfigType, kind: string, format?: string): string;
  getOnlyDate(value: dayjs.ConfigType, kind?: string, format = 'YYYY-MM-DD'): dayjs.Dayjs | string {
    const local = this.getLocalDate(value);
    const day = this.getMoment().utc(Date.UTC(local.year(), local.month(), local.date()));
    return kind ? day.format(format) : day;
  }
}
