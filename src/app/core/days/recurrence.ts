import { Frequency, RRule } from 'rrule';
import { addDays, dateOf, platformDayOf } from './dates';
import type { Day } from '../records';
import { recurrenceInOneLine } from './recurrence-line';

/**
 * Series of payments, computed on calendar days so that they are the same in every time zone.
 * This file brings in `rrule`: import it from lazily loaded code only.
 */

const hour = 3_600_000;
const dayLength = 24 * hour;

/** How a series ends. `until` is the last day on which an occurrence may fall. */
export type SeriesEnd = { until: Day; count?: undefined } | { count: number; until?: undefined };

/** Monthly payments. `start` is the day of the first one; `interval` is in months. */
export type PaymentSeries = { start: Day; interval: number } & SeriesEnd;

/** A series as prices and purchase lines store it. */
export interface StoredSeries {
  initDate?: Day | null;
  rrule: string;
}

/** Returns the pay day (1 to 28) in the month of a day. */
export function onPayDay(day: Day, payDay: number): Day {
  return `${day.slice(0, 8)}${String(payDay).padStart(2, '0')}`;
}

/** Returns the one-line rule of a movement or a purchase line, with both stamps at midnight UTC. */
export function movementRule(series: PaymentSeries): string {
  return recurrenceInOneLine(monthlyRule(series, 0));
}

/** Returns the `recurrence` of a price, whose rule has two lines. */
export function priceRecurrence(series: PaymentSeries): { initDate: Day; rrule: string } {
  const noon = dateOf(series.start).setHours(12);
  // The rule is expanded in UTC. More than 12 hours east of it, local noon is still the day before.
  const timeOfDay = Math.max(noon - Date.parse(series.start), 0);
  return { initDate: series.start, rrule: monthlyRule(series, timeOfDay) };
}

/** Reads a stored series, of one line or two. Throws if it has no start or no end. */
export function readSeries({ initDate, rrule }: StoredSeries): PaymentSeries {
  const { dtstart, until, count, interval = 1 } = RRule.parseString(rrule.trim());
  const start = initDate?.slice(0, 10) || (dtstart && dayOfStamp(dtstart));
  if (start && count) return { start, interval, count };
  if (start && until) return { start, interval, until: lastDayOf(until, dtstart, start) };
  throw new Error(`A series of payments needs a start and an end: ${rrule}`);
}

/** Returns the days on which the payments fall. */
export function dueDays(series: PaymentSeries | StoredSeries): Day[] {
  const { start, interval, count, until } = 'rrule' in series ? readSeries(series) : series;
  // A form that is still being filled in has no dues yet; `rrule` would take a count of 0 for "endless".
  if (!(interval >= 1) || !(until || Number(count) >= 1)) return [];
  const end = until ? { until: new Date(until) } : { count };
  const rule = new RRule({ freq: Frequency.MONTHLY, dtstart: new Date(start), interval, ...end });
  return rule.all().map(utcDayOf);
}

/** Returns the number of dues of a payment; 1 unless it is recurrent. */
export function duesOf({ recurrent, recurrence }: { recurrent?: boolean; recurrence?: StoredSeries | null }): number {
  return recurrent && recurrence ? dueDays(recurrence).length : 1;
}

function monthlyRule({ start, interval, count, until }: PaymentSeries, timeOfDay: number): string {
  const stampOn = (day: Day) => stampOf(new Date(Date.parse(day) + timeOfDay));
  const end = until ? `UNTIL=${stampOn(until)}` : `COUNT=${count}`;
  return `DTSTART:${stampOn(start)}\nRRULE:FREQ=MONTHLY;INTERVAL=${interval};${end}`;
}

/** An end written at the start's time of day lies whole days after it, give or take the hour of summer time. */
function lastDayOf(until: Date, dtstart: Date | null | undefined, start: Day): Day {
  if (!dtstart) return dayOfStamp(until);
  const span = until.getTime() - dtstart.getTime();
  const days = Math.round(span / dayLength);
  return Math.abs(span - days * dayLength) <= hour ? addDays(start, days) : dayOfStamp(until);
}

/** Midnight UTC stands for that day. Any other time was written by the clock of the club's office. */
function dayOfStamp(stamp: Date): Day {
  return stamp.getTime() % dayLength === 0 ? utcDayOf(stamp) : platformDayOf(stamp);
}

/** Returns the day that a date shows in UTC, which is how `rrule` counts. */
export function utcDayOf(date: Date): Day {
  return date.toISOString().slice(0, 10);
}

/** Returns an instant as "20240305T000000Z". */
export function stampOf(date: Date): string {
  return date.toISOString().replace(/[-:]|\.\d+/g, '');
}
