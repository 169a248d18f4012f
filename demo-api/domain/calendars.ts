import rrule from 'rrule';
import type { CalendarEventRecord } from '../../src/app/core/records/activity.ts';
import { clockIn } from '../../src/app/core/days/zone-clock.ts';
import { deployment } from '../../src/environments/deployment.ts';
import { Refusal, roles, signedIn } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { notFound } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import { addDays, dayOf, occurrenceId } from '../data/calendars.ts';
import type { Slot, Training } from '../data/calendars.ts';
import { findTeam, placementOf } from './teams.ts';

const { RRule } = rrule;

/** Returns the id of the path's team, which must belong to the path's club. */
export function teamIdOf({ club, params }: Call): string {
  if (!placementOf(findTeam(params['team']), club.id)) throw notFound('ETEAMNOTEXISTS');
  return params['team'];
}

export const administers = ({ me, club }: Call): boolean =>
  !!me && rolesIn(me, club.id).some((code) => code === 'ADM' || code === 'SDM');

/** Returns the teams that the caller coaches or coordinates in the club. */
export const teamsLedBy = ({ me, club }: Call): string[] =>
  (me?.roles ?? [])
    .filter(({ code, clubId }) => clubId === club.id && (code === 'COA' || code === 'COO'))
    .flatMap(({ teamRole }) => teamRole.map(({ teamId }) => teamId));

/** Allows the coaches and coordinators of the path's team, and these roles of the club. */
export const teamStaffOr =
  (...codes: string[]): Right =>
  (call) => {
    signedIn(call);
    if (!teamsLedBy(call).includes(teamIdOf(call))) roles(...codes)(call);
  };

export function dateIn(text: unknown): Date {
  const date = new Date(String(text));
  if (isNaN(date.getTime())) throw new Refusal(400, 'EINVALIDDATE');
  return date;
}

export const clockOf = ({ timeZone = deployment.timeZone }: Pick<Slot, 'timeZone'>) => clockIn(timeZone);

export const startOf = (slot: Slot): Date => clockOf(slot).instantOf(slot.day, slot.times?.[0] ?? '00:00');
const endOf = (slot: Slot): Date =>
  slot.times
    ? clockOf(slot).instantOf(slot.lastDay, slot.times[1])
    : startOf({ ...slot, day: addDays(slot.lastDay, 1) });

/** As in the outside calendar service, an all-day event ends on the day after its last. */
function eventRecord(id: string, slot: Slot): CalendarEventRecord {
  const { summary, day, lastDay, times } = slot;
  if (!times) return { id, summary, start: { date: day }, end: { date: addDays(lastDay, 1) } };
  const { timeZone } = clockOf(slot);
  const at = (date: Date) => ({ dateTime: date.toISOString(), timeZone });
  return { id, summary, start: at(startOf(slot)), end: at(endOf(slot)) };
}

export const seriesRecord = (training: Training): CalendarEventRecord => ({
  ...eventRecord(training.id, training),
  recurrent: !!training.rule,
  ...(training.rule && { recurrence: [training.rule] }),
});

/** Returns the days of a series up to a day. The rule is expanded on days, so summer time moves no training. */
export function seriesDays(series: Training, upTo: string): string[] {
  const { until, ...options } = RRule.parseString(series.rule!);
  return new RRule({ ...options, dtstart: new Date(series.day) })
    .between(new Date(series.day), new Date(upTo), true)
    .map((date) => date.toISOString().slice(0, 10))
    .filter((day) => !until || startOf({ ...series, day }) <= until);
}

export interface Occurrence {
  training: Training;
  slot: Slot;
  /** The day on which the rule puts it; undefined for a single event. */
  day?: string;
  record: CalendarEventRecord;
}

function occurrencesOf(training: Training, upTo: string): Occurrence[] {
  if (!training.rule) return [{ training, slot: training, record: seriesRecord(training) }];
  const length = (Date.parse(training.lastDay) - Date.parse(training.day)) / 86_400_000;
  // An occurrence may have been moved here from a later day.
  const horizon = [upTo, ...Object.keys(training.exceptions)].sort().at(-1)!;
  return seriesDays(training, horizon).flatMap((day) => {
    const slot =
      day in training.exceptions ? training.exceptions[day] : { ...training, day, lastDay: addDays(day, length) };
    if (!slot) return [];
    const record = {
      ...eventRecord(occurrenceId(training.id, day), slot),
      recurrent: true,
      recurringEventId: training.id,
    };
    return { training, slot, day, record };
  });
}

export const trainingsOf = (teamId: string): Training[] =>
  db.trainings.filter((training) => training.teamId === teamId);

export const occurrencesBetween = (teamId: string, from: Date, to: Date): Occurrence[] =>
  trainingsOf(teamId)
    // In a zone further east the day may have changed already.
    .flatMap((training) => occurrencesOf(training, addDays(dayOf(to), 1)))
    .filter(({ slot }) => endOf(slot) >= from && startOf(slot) < to);

export function findOccurrence(teamId: string, eventId: unknown): Occurrence {
  const [seriesId, day = ''] = String(eventId).split('_');
  const training = trainingsOf(teamId).find(({ id }) => id === seriesId);
  const upTo = isNaN(Date.parse(day)) ? training?.day : day;
  const found = training && occurrencesOf(training, upTo!).find(({ record }) => record.id === eventId);
  if (!found) throw notFound('EEVENTNOTEXISTS');
  return found;
}

/** Ends a series just before an instant. */
export function cutSeries(series: Training, before: Date): void {
  const until = series.times
    ? new Date(before.getTime() - 1000).toISOString().replace(/[-:]|\.\d+/g, '')
    : addDays(dayOf(before), -1).replaceAll('-', '');
  series.rule = `${series.rule!.replace(/;(UNTIL|COUNT)=[^;]*/, '')};UNTIL=${until}`;
}

/** As in RFC 5545, an all-day series ends on a date and any other at an instant. */
export const isRule = (line: unknown, allDay: boolean): line is string =>
  /^RRULE:FREQ=(DAILY|WEEKLY|MONTHLY|YEARLY)\b/.test(String(line)) &&
  !(allDay ? /UNTIL=\d{8}T/ : /UNTIL=\d{8}(?!T)/).test(String(line));
