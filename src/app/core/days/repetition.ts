import { Frequency, RRule, Weekday as RuleWeekday } from 'rrule';
import type { Options } from 'rrule';
import { addDays } from './dates';
import { stampOf, utcDayOf } from './recurrence';
import type { Day } from '../records';
import { deviceClock } from './zone-clock';
import type { ZoneClock } from './zone-clock';

/**
 * The rules by which trainings repeat ("RRULE:" lines of RFC 5545), computed on calendar days.
 * This file brings in `rrule`: import it from lazily loaded code only.
 */

export const weekdays = ['MO', 'TU', 'WE', 'TH', 'FR', 'SA', 'SU'] as const;
export type Weekday = (typeof weekdays)[number];

/** In the order of `rrule`'s frequency codes. */
export const frequencies = ['YEARLY', 'MONTHLY', 'WEEKLY', 'DAILY'] as const;

/** The part of a rule that people can choose. Without `until` and `count` the trainings never end. */
export interface Repetition {
  freq: (typeof frequencies)[number];
  interval: number;
  /** Of a weekly repetition. Without days, the weekday of the start counts. */
  days: Weekday[];
  until?: Day;
  count?: number;
}

export type RepetitionPreset = 'day' | 'week' | 'year' | 'work';

export function weekdayOf(day: Day): Weekday {
  return weekdays[(new Date(day).getUTCDay() + 6) % 7];
}

/** Returns the rule of a preset for a training that starts on a day. A yearly one repeats on the day's number. */
export function presetRule(preset: RepetitionPreset, start: Day): string {
  return {
    day: 'RRULE:FREQ=DAILY',
    week: `RRULE:FREQ=WEEKLY;BYDAY=${weekdayOf(start)}`,
    year: `RRULE:FREQ=YEARLY;WKST=MO;BYYEARDAY=${placeInYear(start).number}`,
    work: 'RRULE:FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR',
  }[preset];
}

/**
 * Reads what `Repetition` can hold. Other parts, such as the "first" of "first Monday", are left out. The end of a
 * series is a day on the clock by which it repeats.
 */
export function readRepetition(line: string, clock = deviceClock()): Repetition {
  const { freq = Frequency.WEEKLY, interval = 1, byweekday, until, count }: Partial<Options> = RRule.parseString(line);
  const days = [byweekday].flat().flatMap((day) => (day instanceof RuleWeekday ? weekdays[day.weekday] : []));
  const repetition: Repetition = { freq: frequencies.at(freq) ?? 'WEEKLY', interval, days };
  if (until) return { ...repetition, until: endsOnDate(line) ? utcDayOf(until) : clock.dayOf(until) };
  return count ? { ...repetition, count } : repetition;
}

/** Returns the rule of a repetition, without its end. */
export function repetitionRule({ freq, interval, days }: Repetition): string {
  const onDays = freq === 'WEEKLY' && days.length ? `;BYDAY=${days.join()}` : '';
  return `RRULE:FREQ=${freq};INTERVAL=${interval}${onDays}`;
}

/**
 * Returns a rule with other choices. What they leave alone keeps its text, so a new end cannot move "first Monday";
 * parts that `Repetition` cannot hold go only when the frequency or the days change.
 */
export function changeRule(line: string, choices: Repetition, allDay: boolean, clock = deviceClock()): string {
  const before = readRepetition(line, clock);
  const { freq, interval, days, until, count } = choices;
  const isSame = freq === before.freq && String(days) === String(before.days);
  const parts = partsOf(isSame ? line : repetitionRule(choices));
  if (isSame && interval !== before.interval) parts.set('INTERVAL', String(interval));
  if (!isSame || until !== before.until || count !== before.count || (until && endsOnDate(line) !== allDay)) {
    parts.delete('UNTIL');
    parts.delete('COUNT');
    if (until) parts.set('UNTIL', allDay ? until.replaceAll('-', '') : lastSecondOf(until, clock));
    else if (count) parts.set('COUNT', String(count));
  }
  return lineOf(parts);
}

/** Returns the rule of a series that is moved from a day to another. What named the old day then names the new one. */
export function moveRule(line: string, from: Day, to: Day): string {
  if (from === to) return line;
  const parts = partsOf(line);
  const namesAfter = namesOf(to);
  for (const [part, names] of Object.entries(namesOf(from))) {
    const listed = parts.get(part)?.split(',') ?? [];
    const index = names.findIndex((name) => listed.includes(name));
    const next = namesAfter[part][index];
    if (index < 0 || listed.includes(next)) continue;
    parts.set(part, listed.map((name) => (name === names[index] ? next : name)).join());
  }
  return lineOf(parts);
}

/** Returns the rule of the part of a series that begins on a day: a number of trainings counts only the remaining ones. */
export function restOfRule(line: string, start: Day, from: Day): string {
  const { count } = RRule.parseString(line);
  if (!count) return line;
  const past = expand(line, start).between(new Date(start), new Date(from), true);
  const left = count - past.filter((date) => utcDayOf(date) < from).length;
  return lineOf(partsOf(line).set('COUNT', String(Math.max(1, left))));
}

/**
 * Returns the rule of a series whose trainings start at a time, with its end moved to the end of its last day. A series
 * that was cut ends shortly before a training, which an earlier hour would bring back.
 */
export function endWithDay(line: string, time: string, clock: ZoneClock): string {
  const { until } = RRule.parseString(line);
  if (!until || endsOnDate(line)) return line;
  const day = clock.dayOf(until);
  const last = clock.timeOf(until) < time ? addDays(day, -1) : day;
  return lineOf(partsOf(line).set('UNTIL', lastSecondOf(last, clock)));
}

/** Returns the first day of a series that is told to start on a day on which its rule may not fall, or the first from a day on. */
export function firstDayOf(line: string, start: Day, from = start): Day {
  const first = expand(line, start).after(new Date(from), true);
  return first ? utcDayOf(first) : from;
}

/** Returns the days of a series up to a day. */
export function daysUpTo(line: string, start: Day, last: Day, clock = deviceClock()): Day[] {
  const { until = last, count } = readRepetition(line, clock);
  const end = until < last ? until : last;
  return expand(line, start).between(new Date(start), new Date(end), true).map(utcDayOf).slice(0, count);
}

/** Returns for each training its day in the series. One that was moved belongs to the nearest day that no other one has. */
export function placesOf(days: readonly Day[], held: readonly Day[]): Day[] {
  const free = new Set(days);
  for (const day of held) free.delete(day);
  return held.map((day) => {
    if (days.includes(day)) return day;
    const distance = (place: Day) => Math.abs(Date.parse(place) - Date.parse(day));
    const place = [...free].sort((a, b) => distance(a) - distance(b)).at(0) ?? day;
    free.delete(place);
    return place;
  });
}

/**
 * Returns the periods in which a series pauses, such as Christmas, by their first and last day: its days without a
 * training, as long as no training stands between them. A longer pause lasts for the whole of a week without trainings,
 * whichever weekdays the series has.
 */
export function pausesIn(days: readonly Day[], held: readonly Day[]): [first: Day, last: Day][] {
  const free = new Set(days.filter((day) => !held.includes(day)));
  const pauses: [Day, Day][] = [];
  days.forEach((day, index) => {
    if (!free.has(day)) return;
    if (free.has(days[index - 1])) pauses.at(-1)![1] = day;
    else pauses.push([day, day]);
  });
  const isFreeWeek = (monday: Day) => days.every((day) => mondayOf(day) !== monday || free.has(day));
  return pauses.map(([first, last]) => {
    if (first === last) return [first, last];
    const [from, to] = [first, last].map(mondayOf);
    return [isFreeWeek(from) ? from : first, isFreeWeek(to) ? addDays(to, 6) : last];
  });
}

export const mondayOf = (day: Day): Day => addDays(day, -weekdays.indexOf(weekdayOf(day)));

/** Without its end, because that is an instant on a clock, not a day. */
function expand(line: string, start: Day): RRule {
  return new RRule({ ...RRule.parseString(line), until: null, count: null, dtstart: new Date(start) });
}

function partsOf(line: string): Map<string, string> {
  const parts = line.trim().toUpperCase().replace('RRULE:', '').split(';');
  return new Map(parts.filter(Boolean).map((part) => part.split('=') as [string, string]));
}

function lineOf(parts: Map<string, string>): string {
  return `RRULE:${Array.from(parts, (part) => part.join('=')).join(';')}`;
}

const endsOnDate = (line: string) => /UNTIL=\d{8}(?!T)/i.test(line);

/** A series that ends with the last second of a day keeps that day's training. */
function lastSecondOf(day: Day, clock: ZoneClock): string {
  return stampOf(new Date(clock.instantOf(day, '23:59').getTime() + 59_000));
}

/** Returns the ways in which the parts of a rule can name a day, in the same order for every day. */
function namesOf(day: Day): Record<string, string[]> {
  const [year, month, date] = day.split('-').map(Number);
  const monthLength = new Date(Date.UTC(year, month, 0)).getUTCDate();
  const weekday = weekdayOf(day);
  const inYear = placeInYear(day);
  return {
    BYDAY: [weekday, Math.ceil(date / 7) + weekday, Math.floor((date - monthLength - 1) / 7) + weekday],
    BYMONTHDAY: [String(date), String(date - monthLength - 1)],
    BYYEARDAY: [String(inYear.number), String(inYear.fromEnd)],
    BYMONTH: [String(month)],
  };
}

/** Returns a day's number within its year, counted from the start (1) and from the end (-1). */
function placeInYear(day: Day): { number: number; fromEnd: number } {
  const year = Number(day.slice(0, 4));
  const daysSince = (start: number) => Math.round((Date.parse(day) - Date.UTC(start)) / 86_400_000);
  return { number: daysSince(year) + 1, fromEnd: daysSince(year + 1) };
}
