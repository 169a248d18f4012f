import { environment } from '@environments/environment';
import type { Day, Instant } from '../records';
import { clockIn } from './zone-clock';

/** All conversions between instants and calendar days. Calendar days are never shifted by a time zone. */

/** Returns the calendar day of an instant in the user's time zone. */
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

/** Made when it is first needed, because that takes a slow phone a tenth of a second. */
const platformClock = () => clockIn(environment.timeZone);

/** Returns the calendar day of an instant in the platform's zone. */
export function platformDayOf(value: Date | Instant): Day {
  return platformClock().dayOf(value);
}

/** Returns the time of an instant in the platform's zone, as "HH:mm". */
export function platformTimeOf(value: Date | Instant): string {
  return platformClock().timeOf(value);
}

/** Returns the instant at which the platform's clock shows a day and a time ("H:mm" or "HH:mm"). */
export function platformInstant(day: Day, time: string): Date {
  return platformClock().instantOf(day, time);
}

/** Returns the instant at which a day begins in the platform's time zone. */
export function platformMidnight(day: Day): Date {
  return platformInstant(day, '00:00');
}

/**
 * Returns the day of a game in the platform's zone, so that the rendering server and every visitor agree on it. A game
 * whose time is still open is stored at midnight.
 */
export function playedOn(date: Instant): { day: Day; isTimed: boolean } {
  return { day: platformDayOf(date), isTimed: platformTimeOf(date) !== '00:00' };
}
