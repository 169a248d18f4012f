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

/**
 * Returns the day of a game, and whether its time is known. If it is not, `start` is the midnight of that day. Whatever shows
 * a game asks here first, and then has `DateService` write the hour. `core/game-state.ts` says what may stand in its place.
 */
export function playedOn(date: Instant): { day: Day; isTimed: boolean; start: Instant } {
  const open = openDayOf(new Date(date));
  if (!open) return { day: dayOf(date), isTimed: true, start: date };
  return { day: open, isTimed: false, start: dateOf(open).toISOString() };
}

/** Neighbours of the platform's zone live by clocks that are up to two hours behind its own. */
const neighbours = { from: 22, distance: 2 * 3_600_000 };

/**
 * Returns the day of a game whose time is still open. It is stored at midnight by the clock of whoever enters it, which may
 * be another one than the reader's: on the Canary Islands, the mainland's midnight is eleven in the evening. There only the
 * platform's midnight counts, because people do play so late. Nobody begins at one in the morning, so for whoever lives east
 * of the one who has entered it, any such hour counts.
 */
function openDayOf(date: Date): Day | null {
  if (date.getMinutes() || date.getSeconds() || date.getMilliseconds()) return null;
  const hour = date.getHours();
  if (hour <= 1) return dayOf(date);
  const platform = clockIn(environment.timeZone);
  return hour >= neighbours.from && platform.timeOf(date) === '00:00' ? platform.dayOf(date) : null;
}

/** Returns the instant from which to ask for the games of a period, so that those without a time on its first day are found. */
export function gamesSince(from: Instant): Instant {
  const midnight = clockIn(environment.timeZone).instantOf(dayOf(from), '00:00');
  const distance = Date.parse(from) - midnight.getTime();
  return distance > 0 && distance <= neighbours.distance ? midnight.toISOString() : from;
}

/**
 * Returns the instant up to which to ask for the nearest games. The platform moves to a later period only if it finds none in
 * this one, so a game without a time on the day after must not count.
 */
export function nearestGamesUntil(to: Instant): Instant {
  const nextPeriod = gamesSince(new Date(Date.parse(to) + 1).toISOString());
  return new Date(Date.parse(nextPeriod) - 1).toISOString();
}
