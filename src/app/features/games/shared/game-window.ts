import { addDays, dateOf, dayOf, playedOn } from '@core/days/dates';
import type { Day, GameRecord, Instant } from '@core/records';

/** A span of calendar days, both ends included. */
export interface GameWindow {
  first: Day;
  last: Day;
}

export type WindowKind = 'day' | 'week' | 'month';
export type WeekType = 'previous' | 'actual' | 'next';

const monday = 1;

/** Returns the day, week or month that holds a day. `firstWeekday` counts from Sunday, which is 0. */
export function windowAround(day: Day, kind: WindowKind, firstWeekday = monday): GameWindow {
  if (kind === 'day') return { first: day, last: day };
  const date = dateOf(day);
  if (kind === 'month') {
    return { first: `${day.slice(0, 8)}01`, last: dayOf(new Date(date.getFullYear(), date.getMonth() + 1, 0)) };
  }
  const first = addDays(day, -((date.getDay() - firstWeekday + 7) % 7));
  return { first, last: addDays(first, 6) };
}

/** Returns the day, week or month before or after a window. */
export function stepWindow({ first, last }: GameWindow, step: -1 | 1, kind: WindowKind, firstWeekday = monday) {
  // A linked week may begin on another day than the reader's weeks do.
  if (kind === 'week') return windowAround(addDays(first, 7 * step), kind, firstWeekday);
  const from = step < 0 || kind === 'day' ? first : last;
  return windowAround(addDays(from, step), kind, firstWeekday);
}

/** Whether a linked window can be shown as it is: any days in day mode, and seven days in week mode. */
export function isWhole({ first, last }: GameWindow, kind: WindowKind): boolean {
  return kind === 'day' || (kind === 'week' && addDays(first, 6) === last);
}

/** Returns last week, this week or next week, from Monday to Sunday. */
export function isoWeekOf(type: WeekType, today: Day = dayOf(new Date())): GameWindow {
  return windowAround(addDays(today, { previous: -7, actual: 0, next: 7 }[type]), 'week');
}

/** Returns the first and the last millisecond of a window, as the API and the URL carry them. */
export function instantsOf({ first, last }: GameWindow): { from: Instant; to: Instant } {
  return {
    from: dateOf(first).toISOString(),
    to: new Date(+dateOf(addDays(last, 1)) - 1).toISOString(),
  };
}

const hour = 3_600_000;

/** Whether two instants hold whole days, of which one is an hour longer or shorter if the clocks are changed. */
function areWholeDays(start: number, end: number): boolean {
  const hours = (end + 1 - start) / hour;
  return (end + 1) % 60_000 === 0 && Math.abs(hours - 24 * Math.max(1, Math.round(hours / 24))) <= 1;
}

/**
 * Returns the days between two instants, or null unless both are readable and in order. Whole days end with their last
 * millisecond. In a link that comes from another time zone they begin and end at any hour, and their middle tells which
 * days are meant.
 */
export function windowBetween(from: unknown, to: unknown): GameWindow | null {
  if (!isInstant(from) || !isInstant(to) || Date.parse(from) > Date.parse(to)) return null;
  const [start, end] = [Date.parse(from), Date.parse(to)];
  const middle = areWholeDays(start, end) ? 12 * hour : 0;
  return { first: dayOf(new Date(start + middle)), last: dayOf(new Date(end - middle)) };
}

export function isPlayedIn({ first, last }: GameWindow, game: Pick<GameRecord, 'date'>): boolean {
  const { day } = playedOn(game.date);
  return first <= day && day <= last;
}

function isInstant(value: unknown): value is Instant {
  return typeof value === 'string' && /^[12]\d{3}-\d\d-\d\d/.test(value) && !Number.isNaN(Date.parse(value));
}
