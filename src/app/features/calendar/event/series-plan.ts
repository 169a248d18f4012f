import { addDays, dateOf, dayOf } from '@core/days/dates';
import { daysUpTo, pausesIn } from '@core/days/repetition';
import type { CalendarEventRecord, Day } from '@core/records';
import { instantOf, timeOf } from '../shared/entries';
import { clockOf, editSeries, valuesOf } from './event-draft';
import type { Scope } from './modal-host';

type Period = [first: Day, last: Day];

/** A series as it is stored, with its trainings of up to a year from now. */
export interface StoredSeries {
  record: CalendarEventRecord;
  trainings: { event: CalendarEventRecord; hasSheet: boolean; isCancelled: boolean }[];
}

/** What a change or a deletion does besides what was chosen. People see it before they agree. */
export interface SeriesPlan {
  /** The trainings before this day stay as they are, because attendance was taken. */
  keepsBefore?: Day;
  /** The series has no trainings in these periods. */
  free?: Period[];
  /** The number of trainings whose attendance is deleted. */
  losing?: number;
}

/** Where the platform leaves trainings of a series that are to go as well. */
export interface Leftover {
  seriesId: string;
  from: Date;
  to: Date;
}

/** What is deleted. `start` is that of the first training if it is not the whole series. */
export interface Deletion extends SeriesPlan {
  eventId: string;
  type: Scope;
  start?: string;
  leftovers: Leftover[];
}

/** The trainings of a series that have taken place, as far as a change of the series has to leave them alone. */
export interface SeriesPast {
  /** The days whose attendance was taken or whose training was cancelled. */
  recorded: Day[];
  /** Those of them with attendance. */
  attended: Day[];
  /** The first day whose training has neither begun nor a sheet. */
  openFrom: Day;
  /** The start of the first training that is still to come. */
  next?: string;
}

/** How far a change of a series reaches. */
export interface Reach {
  /** Set if it would have reached attendance in the past: the change starts with this day instead. */
  keepsBefore?: Day;
  /** No training is left from then on. */
  hasEnded?: boolean;
  /** The first day to which the change may be moved. */
  earliest?: Day;
}

function pastOf({ record, trainings }: StoredSeries, now: Date): SeriesPast {
  const clock = clockOf(record);
  const today = clock.dayOf(now);
  const inOrder = trainings
    .map(({ event, ...rest }) => ({ ...rest, day: valuesOf(event, clock).startDate, start: timeOf(event.start) }))
    .sort((a, b) => +instantOf(a.start) - +instantOf(b.start));
  const isOver = ({ day, start, hasSheet }: (typeof inOrder)[number]) =>
    day < today || (day === today && (hasSheet || instantOf(start) <= now));
  const recorded = inOrder.filter((training) => training.hasSheet && isOver(training));
  return {
    recorded: recorded.map(({ day }) => day),
    attended: recorded.filter(({ isCancelled }) => !isCancelled).map(({ day }) => day),
    openFrom: inOrder.some((training) => training.day === today && isOver(training)) ? addDays(today, 1) : today,
    next: inOrder.find((training) => !isOver(training))?.start,
  };
}

/** Returns how far a change of a series reaches, or of its part from a training on. */
export function reachOf(
  { recorded, openFrom, next }: SeriesPast,
  series: CalendarEventRecord,
  from?: CalendarEventRecord,
): Reach {
  const last = recorded.toSorted().at(-1);
  const first = from && editSeries(series, from).series.start;
  if (last && (!first || first <= last)) return { earliest: openFrom, keepsBefore: openFrom, hasEnded: !next };
  // Trainings that are still to come are not moved back among those of the past.
  if (first && first >= openFrom) return { earliest: openFrom };
  return { earliest: last && addDays(last, 1) };
}

/** Returns the part of a series that an edit reaches: the whole, or from one of its trainings on. */
export function editedPart(stored: StoredSeries, clicked?: CalendarEventRecord, now = new Date()) {
  const { record, trainings } = stored;
  const reach = reachOf(pastOf(stored, now), record, clicked);
  const { clock, series, values } = editSeries(record, reach.keepsBefore ?? clicked);
  const scope: Scope = clicked || reach.keepsBefore ? 'multiple' : 'all';
  const days = trainings.map(({ event }) => valuesOf(event, clock).startDate).filter((day) => day >= series.start);
  const daysOfRule = series.rule ? daysUpTo(series.rule, series.start, addDays(clock.dayOf(now), 365), clock) : [];
  // The clicked training may have been moved alone.
  const clickedAt = clicked && !reach.keepsBefore ? instantOf(timeOf(clicked.start)) : series.startsAt;
  return { id: record.id, scope, clock, series, values, reach, clickedAt, days, pauses: pausesIn(daysOfRule, days) };
}
export type EditedPart = ReturnType<typeof editedPart>;

/** A series that has paused, as over Christmas, still does so, unless somebody chooses a start within the pause. */
const keptPauses = ({ series, pauses }: EditedPart, start: Day) =>
  pauses.filter(([first]) => start === series.start || first > start);

/** Returns what becomes of the other trainings if the edited part starts on a day: those before it go. */
export function planOfEdit(part: EditedPart, start: Day): SeriesPlan {
  const { series, reach, days } = part;
  const skipped: Period[] = days.some((day) => day < start) ? [[series.start, addDays(start, -1)]] : [];
  return { keepsBefore: reach.keepsBefore, free: [...skipped, ...keptPauses(part, start)] };
}

/**
 * Returns where trainings are left after an edit that its plan does not have. The platform ends the old series where the new
 * one starts. If that is later than before, the old trainings of the time between are left, and so is the one that was
 * clicked if it had been moved past the new start.
 */
export function leftoversOf(part: EditedPart, newId: string, start: Day, startsAt: Date): Leftover[] {
  const { id, scope, clock, series, clickedAt } = part;
  const to = new Date(Math.max(+startsAt, +clickedAt + 1));
  const skipped =
    scope === 'multiple' && startsAt > series.startsAt ? [{ seriesId: id, from: series.startsAt, to }] : [];
  const pauses = keptPauses(part, start).map(([first, last]) => {
    const [from, to] = [first, addDays(last, 1)].map((day) => clock.instantOf(day, '00:00'));
    return { seriesId: newId, from, to };
  });
  return [...skipped, ...pauses];
}

/** Attendance in the past stays: a deletion that would reach it starts after it, unless nothing else is left. */
export function planOfDeletion(stored: StoredSeries, clicked?: CalendarEventRecord, now = new Date()): Deletion {
  const [past, eventId] = [pastOf(stored, now), stored.record.id];
  const { keepsBefore } = reachOf(past, stored.record, clicked);
  const isKept = keepsBefore && past.next;
  const first = clicked && valuesOf(clicked, clockOf(stored.record)).startDate;
  const losing = keepsBefore && !isKept ? past.attended.filter((day) => !first || day >= first).length : 0;
  const start = isKept ? past.next : clicked && timeOf(clicked.start);
  if (!start) return { eventId, type: 'all', losing, leftovers: [] };
  // The platform ends the rule there. Trainings that were moved past its end from an earlier day are left.
  const from = instantOf(start);
  const leftovers = [{ seriesId: eventId, from, to: dateOf(addDays(dayOf(from), 365)) }];
  return { eventId, type: 'multiple', start, losing, leftovers, ...(isKept && { keepsBefore }) };
}
