import type { Day } from '@core/records';

/** Writes stored answers for reading. */

const halfDay = 43_200;

/** A custom DATE is its sender's local midnight in seconds. Twelve hours later it is that day in UTC too. */
export const dayOfAnswer = (seconds: number): Day => new Date((seconds + halfDay) * 1000).toISOString().slice(0, 10);

/** Returns the whole minutes and the seconds of a custom TIME, such as "75 05". */
export function durationText(milliseconds: number): string {
  const seconds = Math.floor(milliseconds / 1000);
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(' ');
}

export const reversedDay = (day: string): string => day.slice(0, 10).split('-').reverse().join('-');

/** Returns a text, a number or a flag as a text, and "" for anything else. */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';
}
