import { effect, inject, Injectable } from '@angular/core';
import type { Provider } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DateAdapter, MAT_DATE_FORMATS, NativeDateAdapter } from '@angular/material/core';
import type { MatDateFormats } from '@angular/material/core';
import { MatDatepickerIntl } from '@angular/material/datepicker';
import { TranslateService } from '@ngx-translate/core';
import { addDays, dateOf, dayOf } from '@core/dates';
import type { Day } from '@core/records';
import { InitializeMomentService } from '@core/services/initialize-moment.service';

const invalid: Day = 'invalid';
const shape = /^\d{4}-\d{2}-\d{2}/;

/** Lets Material's date widgets work with calendar days as they are stored, written as the language in use does. */
@Injectable()
export class DayAdapter extends DateAdapter<Day, string> {
  private readonly initializeMomentService = inject(InitializeMomentService);
  private readonly native = new NativeDateAdapter();

  constructor() {
    super();
    effect(() => this.setLocale(this.initializeMomentService.locale()));
  }

  override setLocale(locale: string): void {
    this.native.setLocale(locale);
    super.setLocale(locale);
  }

  getYear = (day: Day) => Number(day.slice(0, 4));
  getMonth = (day: Day) => Number(day.slice(5, 7)) - 1;
  getDate = (day: Day) => Number(day.slice(8, 10));
  getDayOfWeek = (day: Day) => dateOf(day).getDay();
  getYearName = (day: Day) => this.native.getYearName(dateOf(day));
  getNumDaysInMonth = (day: Day) => this.native.getNumDaysInMonth(dateOf(day));
  getMonthNames = (style: 'long' | 'short' | 'narrow') => this.native.getMonthNames(style);
  getDateNames = () => this.native.getDateNames();
  getDayOfWeekNames = (style: 'long' | 'short' | 'narrow') => this.native.getDayOfWeekNames(style);
  getFirstDayOfWeek = () => this.initializeMomentService.date().startOf('week').day();

  clone = (day: Day) => day;
  createDate = (year: number, month: number, date: number) => dayOf(this.native.createDate(year, month, date));
  today = () => dayOf(new Date());
  addCalendarYears = (day: Day, years: number) => dayOf(this.native.addCalendarYears(dateOf(day), years));
  addCalendarMonths = (day: Day, months: number) => dayOf(this.native.addCalendarMonths(dateOf(day), months));
  addCalendarDays = addDays;
  toIso8601 = (day: Day) => day;
  isDateInstance = (value: unknown) => typeof value === 'string';
  isValid = (day: Day) => shape.test(day);
  invalid = () => invalid;

  /** Takes day, month and year in the order of the language, whatever stands between them, and a stored day. */
  parse(text: string): Day | null {
    const numbers = this.numbersIn(text.trim());
    if (!text.trim()) return null;
    if (numbers?.length !== 3) return invalid;
    const order = shape.test(text) ? ['Y', 'M', 'D'] : this.order();
    const [year, month, date] = ['Y', 'M', 'D'].map((part) => numbers[order.indexOf(part)]);
    const day = [year, month.padStart(2, '0'), date.padStart(2, '0')].join('-');
    return year.length === 4 && dayOf(dateOf(day)) === day ? day : invalid;
  }

  /** `form`: a pattern of the date library, or options of the platform's own formatter. */
  format(day: Day, form: string | object): string {
    if (typeof form !== 'string') return this.native.format(dateOf(day), form);
    return this.initializeMomentService.date(day).format(form);
  }

  override deserialize(value: unknown): Day | null {
    if (value === null || value === undefined || value === '') return null;
    if (value instanceof Date) return Number.isNaN(value.getTime()) ? invalid : dayOf(value);
    return typeof value === 'string' && shape.test(value) ? value.slice(0, 10) : invalid;
  }

  /** A phone's number pad has no slash, so eight digits in a row are a day too. */
  private numbersIn(text: string): string[] | undefined {
    if (!/^\d{8}$/.test(text)) return text.match(/\d+/g) ?? undefined;
    const parts = this.order().map((part) => (part === 'Y' ? '(....)' : '(..)'));
    return text.match(parts.join(''))?.slice(1);
  }

  private order(): string[] {
    const written = this.format('1999-02-03', 'L');
    const digits: Record<string, string> = { Y: '9', M: '2', D: '3' };
    return ['Y', 'M', 'D'].sort((a, b) => written.indexOf(digits[a]) - written.indexOf(digits[b]));
  }
}

export const dayFormats: MatDateFormats = {
  parse: { dateInput: 'L' },
  display: {
    dateInput: 'L',
    monthLabel: { month: 'short' },
    monthYearLabel: { year: 'numeric', month: 'short' },
    dateA11yLabel: { year: 'numeric', month: 'long', day: 'numeric' },
    monthYearA11yLabel: { year: 'numeric', month: 'long' },
  },
};

/** The calendar's labels for screen readers. */
@Injectable()
class CalendarLabels extends MatDatepickerIntl {
  constructor() {
    super();
    const choose = 'global.common.choose_date';
    const [close, back, next] = ['global.common.close', 'global.button.back', 'global.button.next'];
    inject(TranslateService)
      .stream([choose, close, back, next])
      .pipe(takeUntilDestroyed())
      .subscribe((texts: Record<string, string>) => {
        this.calendarLabel = this.openCalendarLabel = texts[choose];
        this.switchToMonthViewLabel = this.switchToMultiYearViewLabel = texts[choose];
        this.closeCalendarLabel = texts[close];
        this.prevMonthLabel = this.prevYearLabel = this.prevMultiYearLabel = texts[back];
        this.nextMonthLabel = this.nextYearLabel = this.nextMultiYearLabel = texts[next];
        this.changes.next();
      });
  }
}

/**
 * Add this to the `providers` of a screen that uses Material's date widgets directly. `app-day-field` provides it
 * itself.
 */
export function provideDays(): Provider[] {
  return [
    { provide: DateAdapter, useClass: DayAdapter },
    { provide: MAT_DATE_FORMATS, useValue: dayFormats },
    { provide: MatDatepickerIntl, useClass: CalendarLabels },
  ];
}
