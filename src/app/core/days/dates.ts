import { environment } from '@environments/environment';
import type { Day, Instant } from '../records';
import { clockIn } from './zone-clock';

/**
 * All conversions between instants and calendar days. Calendar days are never shifted by a time zone.
 *
 * People read and write days and hours by the clock of their device, as `dayOf`, `timeOf` and `instantAt` do. The rendering
 * server knows no reader, and runs in the platform's time zone (src/server.ts). So a browser with another clock hides the
 * hours that were drawn there (the class `by-clock`) until the application has drawn them anew. From more than two hours
 * apart it also hides what depends on the day (`by-day`). Only the days that the platform itself sets, such as those on
 * which a registration opens, are read by its clock (`platformDayOf`).
 *
 * `new Date('2024-03-05')` is still 4 March in America: use `dateOf`, `dayOf` and `addDays`.
 */

/** Returns the calendar day of an instant by the clock of the device. */
export function dayOf(value: Date | Instant): Day {
  const date = new Date(value);
  return [
    String(date.getFullYear()).padStart(4, '0'),
    String(date.getMonth() + 1).padStart(2, '0'),
    String(date.getDate()).padStart(2, '0'),
  ].join('-');
}

/** Writes a time of day as "HH:mm". */
export const timeText = (hours: number, minutes: number): string =>
  [hours, minutes].map((part) => String(part).padStart(2, '0')).join(':');

/** Returns the time of an instant by the clock of the device, as "HH:mm". */
export function timeOf(value: Date | Instant): string {
  const date = new Date(value);
  return timeText(date.getHours(), date.getMinutes());
}

/** Returns the instant at which the clock of the device shows a day and a time ("H:mm" or "HH:mm"). */
export function instantAt(day: Day, time: string): Instant {
  const date = dateOf(day);
  const [hours, minutes] = time.split(':').map(Number);
  date.setHours(hours, minutes);
  return date.toISOString();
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

/** Returns the last day on which somebody who is this old by now can have been born. */
export function latestBirthdate(age: number, today = dayOf(new Date())): Day {
  const day = `${Number(today.slice(0, 4)) - age}${today.slice(4)}`;
  // An ordinary year has no 29 February.
  const existing = dayOf(dateOf(day));
  return existing === day ? day : addDays(existing, -1);
}

/**
 * Returns the day of a stored instant in the platform's zone. The platform stores some calendar days, such as those of a
 * registration, as the instants at which they begin there.
 */
export function platformDayOf(value: Date | Instant): Day {
  return clockIn(environment.timeZone).dayOf(value);
}

/** Returns the day of a game, and whether its time is known. A game whose time is still open is stored at midnight. */
export function playedOn(date: Instant): { day: Day; isTimed: boolean } {
  const day = dayOf(date);
  // Where summer time begins at midnight, that day begins at one.
  return { day, isTimed: Date.parse(date) !== dateOf(day).getTime() };
}
