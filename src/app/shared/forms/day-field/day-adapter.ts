/*
 * Lets Material's date widgets work on plain "YYYY-MM-DD" strings instead of `Date` objects. Typed
 * text comes in through `parse` and stored values through `deserialize`; both give a day, null for
 * nothing, or a marker for what is no day. `format` writes days in the current locale, and `parse`
 * learns the order of day, month and year from what `format` writes, so the two agree. Arithmetic
 * goes through a `Date` and back. `provideDays` hands out the adapter with its patterns and
 * labels.
 */
import { effect, inject, Injectable } from '@angular/core';
import type { Provider } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DateAdapter, MAT_DATE_FORMATS, NativeDateAdapter } from '@angular/material/core';
import type { MatDateFormats } from '@angular/material/core';
import { MatDatepickerIntl } from '@angular/material/datepicker';
import { TranslateService } from '@ngx-translate/core';
import { addDays, dateOf, dayOf } from '@core/days/dates';
import type { Day } from '@core/records';
import { InitializeMomentService } from '@core/services/initialize-moment.service';

type Style = 'long' | 'short' | 'narrow';

/**
 * Has the type of a day but fails `isValid`, so the widgets report a parse error, where null would
 * pass for an empty field.
 */
const invalid: Day = 'invalid';
/**
 * Has no end anchor, so a timestamp matches too; `deserialize` then cuts "2012-03-05T10:00" to
 * "2012-03-05".
 */
const shape = /^\d{4}-\d{2}-\d{2}/;

/** Lets Material's date widgets work with stored calendar days, formatted for the current language. */
@Injectable()
export class DayAdapter extends DateAdapter<Day, string> {
  private readonly initializeMomentService = inject(InitializeMomentService);
  /** Only for arithmetic: the browser may have no names for the language, as Chrome has none for Basque or Galician. */
  private readonly native = new NativeDateAdapter();

  constructor() {
    super();
    // Setting the locale also tells the widgets to write their dates again, so a shown day follows
    // a change of language.
    effect(() => this.setLocale(this.initializeMomentService.locale()));
  }

  getYear = (day: Day) => Number(day.slice(0, 4));
  /**
   * Material counts months from 0, so "2012-03-05" gives 2.
   */
  getMonth = (day: Day) => Number(day.slice(5, 7)) - 1;
  getDate = (day: Day) => Number(day.slice(8, 10));
  getDayOfWeek = (day: Day) => dateOf(day).getDay();
  getYearName = (day: Day) => String(this.getYear(day));
  getNumDaysInMonth = (day: Day) => this.native.getNumDaysInMonth(dateOf(day));
  getMonthNames = (style: Style) => this.namesOf(12, 'month', style === 'long' ? 'MMMM' : 'MMM');
  getDateNames = () => this.namesOf(31, 'day', 'D');
  getDayOfWeekNames = (style: Style) => this.namesOf(7, 'day', style === 'long' ? 'dddd' : 'dd');
  /**
   * Counts from Sunday as 0, so a locale whose weeks begin on Monday gives 1.
   */
  getFirstDayOfWeek = () => this.initializeMomentService.date().startOf('week').day();

  clone = (day: Day) => day;
  createDate = (year: number, month: number, date: number) => dayOf(this.native.createDate(year, month, date));
  today = () => dayOf(new Date());
  addCalendarYears = (day: Day, years: number) => dayOf(this.native.addCalendarYears(dateOf(day), years));
  /**
   * The native adapter stays within the target month: 2012-01-31 plus one month is 2012-02-29, not
   * a day in March.
   */
  addCalendarMonths = (day: Day, months: number) => dayOf(this.native.addCalendarMonths(dateOf(day), months));
  addCalendarDays = addDays;
  toIso8601 = (day: Day) => day;
  isDateInstance = (value: unknown) => typeof value === 'string';
  isValid = (day: Day) => shape.test(day);
  invalid = () => invalid;

  /** Parses day, month and year in the locale's order with any separator. Also accepts "YYYY-MM-DD". */
  parse(text: string): Day | null {
    const numbers = this.numbersIn(text.trim());
    if (!text.trim()) return null;
    if (numbers?.length !== 3) return invalid;
    const order = shape.test(text) ? ['Y', 'M', 'D'] : this.order();
    // In Spanish, "5/3/2012" gives the numbers 5, 3, 2012 and the order D, M, Y, so the year is
    // the third number, the month the second and the date the first: "2012-03-05".
    const [year, month, date] = ['Y', 'M', 'D'].map((part) => numbers[order.indexOf(part)]);
    const day = [year, month.padStart(2, '0'), date.padStart(2, '0')].join('-');
    // A day that does not exist, such as 2011-02-29, does not come back unchanged from a `Date`,
    // and so is refused. The year needs four digits, as "12" would leave the century open.
    return year.length === 4 && dayOf(dateOf(day)) === day ? day : invalid;
  }

  format(day: Day, pattern: string): string {
    return this.initializeMomentService.date(day).format(pattern);
  }

  override deserialize(value: unknown): Day | null {
    // An empty stored value is no day rather than a wrong one, so it causes no parse error.
    if (value === null || value === undefined || value === '') return null;
    if (value instanceof Date) return Number.isNaN(value.getTime()) ? invalid : dayOf(value);
    return typeof value === 'string' && shape.test(value) ? value.slice(0, 10) : invalid;
  }

  /** Counts from a Sunday that is the first day of a year. */
  private namesOf(length: number, unit: 'day' | 'month', pattern: string): string[] {
    const first = this.initializeMomentService.date('2017-01-01');
    return Array.from({ length }, (_, index) => first.add(index, unit).format(pattern));
  }

  /** A phone's number pad has no slash, so eight digits in a row are a day too. */
  private numbersIn(text: string): string[] | undefined {
    if (!/^\d{8}$/.test(text)) return text.match(/\d+/g) ?? undefined;
    // With the order D, M, Y the pattern is "(..)(..)(....)", which splits "05032012" into 05, 03
    // and 2012. `parse` puts them back by the same order.
    const parts = this.order().map((part) => (part === 'Y' ? '(....)' : '(..)'));
    return text.match(parts.join(''))?.slice(1);
  }

  private order(): string[] {
    // In this sample day 9, 2 and 3 each occur in one part only, so their positions tell the
    // order: "03/02/1999" has 3 first, then 2, then 9, hence D, M, Y.
    const written = this.format('1999-02-03', 'L');
    const digits: Record<string, string> = { Y: '9', M: '2', D: '3' };
    return ['Y', 'M', 'D'].sort((a, b) => written.indexOf(digits[a]) - written.indexOf(digits[b]));
  }
}

export const dayFormats: MatDateFormats = {
  parse: { dateInput: 'L' },
  display: {
    dateInput: 'L',
    monthLabel: 'MMM',
    monthYearLabel: 'MMM YYYY',
    dateA11yLabel: 'LL',
    monthYearA11yLabel: 'MMMM YYYY',
  },
};

/** The calendar's labels for screen readers. */
@Injectable()
class CalendarLabels extends MatDatepickerIntl {
  constructor() {
    super();
    const choose = 'global.common.choose_date';
    const [close, back, next] = ['global.common.close', 'global.button.back', 'global.button.next'];
    // `stream` emits again whenever the language changes, so the labels are not left in the first
    // one.
    inject(TranslateService)
      .stream([choose, close, back, next])
      .pipe(takeUntilDestroyed())
      .subscribe((texts: Record<string, string>) => {
        this.calendarLabel = this.openCalendarLabel = texts[choose];
        this.switchToMonthViewLabel = this.switchToMultiYearViewLabel = texts[choose];
        this.closeCalendarLabel = texts[close];
        this.prevMonthLabel = this.prevYearLabel = this.prevMultiYearLabel = texts[back];
        this.nextMonthLabel = this.nextYearLabel = this.nextMultiYearLabel = texts[next];
        // Widgets that are already drawn take up the new labels only when told so.
        this.changes.next();
      });
  }
}

/**
 * Add this to the `providers` of a screen that uses Material's date widgets directly. `app-day-field` provides it
 * itself.
 */
export function provideDays(): Provider[] {
  // A provider listed after these replaces its counterpart, which is how the month field brings
  // its own formats.
  return [
    { provide: DateAdapter, useClass: DayAdapter },
    { provide: MAT_DATE_FORMATS, useValue: dayFormats },
    { provide: MatDatepickerIntl, useClass: CalendarLabels },
  ];
}
