import { environment } from '@environments/environment';
import type { Day, Instant } from './records';

/** The one place that turns instants into calendar days and back. Days never pass through a time zone. */

/** The calendar day of an instant, as the person's clock shows it. */
export function dayOf(value: Date | Instant): Day {
  const date = new Date(value);
  return [
    String(date.getFullYear()).padStart(4, '0'),
    String(date.getMonth() + 1).padStart(2, '0'),
    String(date.getDate()).padStart(2, '0'),
  ].join('-');
}

/** Local midnight of a day, for widgets that work with native dates. */
export function dateOf(day: Day): Date {
  const [year, month, date] = day.slice(0, 10).split('-').map(Number);
  return new Date(year, month - 1, date);
}

export function addDays(day: Day, days: number): Day {
  const date = dateOf(day);
  date.setDate(date.getDate() + days);
  return dayOf(date);
}

/** Whole years from a day to another; someone born on 29 February has a birthday on 1 March of ordinary years. */
export function yearsBetween(from: Day, to: Day): number {
  const years = Number(to.slice(0, 4)) - Number(from.slice(0, 4));
  return to.slice(5, 10) < from.slice(5, 10) ? years - 1 : years;
}

const platformClock = new Intl.DateTimeFormat('sv-SE', {
  timeZone: environment.timeZone,
  dateStyle: 'short',
  timeStyle: 'medium',
});

/** Returns the calendar day of an instant in the platform's zone. */
export function platformDayOf(value: Date | Instant): Day {
  return platformClock.format(new Date(value)).slice(0, 10);
}

/** When a day begins in the platform's zone. */
export function platformMidnight(day: Day): Date {
  const utc = Date.parse(day);
  const ahead = Date.parse(`${platformClock.format(utc).replace(' ', 'T')}Z`) - utc;
  return new Date(utc - ahead);
}

/**
 * When a game is played. One whose hour is still open is written as midnight of the platform's zone: it has its day
 * there, wherever the person is, and no time.
 */
export function playedOn(date: Instant): { day: Day; isTimed: boolean } {
  const [day, time] = platformClock.format(new Date(date)).split(' ');
  return time === '00:00:00' ? { day, isTimed: false } : { day: dayOf(date), isTimed: true };
}
