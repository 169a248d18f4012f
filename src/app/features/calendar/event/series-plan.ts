import { addDays, dateOf, dayOf } from '@core/days/dates';
import { daysUpTo, pausesIn, placesOf } from '@core/days/repetition';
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

/** Returns how far a change of a series reaches, or of its part from a day on. */
export function reachOf({ recorded, openFrom, next }: SeriesPast, first?: Day): Reach {
  const last = recorded.toSorted().at(-1);
  return last && (!first || first <= last) ? { keepsBefore: openFrom, hasEnded: !next } : {};
}

/** Returns the days of a series, and its trainings with their places among them, which they keep if they are moved alone. */
function placesIn({ record, trainings }: StoredSeries, now: Date) {
  const { clock, series } = editSeries(record);
  const last = addDays(clock.dayOf(now), 365);
  const daysOfRule = series.rule ? daysUpTo(series.rule, series.start, last, clock) : [];
  // A later training would take the place of one that was deleted.
  const held = trainings
    .map(({ event }) => ({ event, day: valuesOf(event, clock).startDate }))
    .filter(({ day }) => day <= last);
  const places = placesOf(
    daysOfRule,
    held.map(({ day }) => day),
  );
  return { daysOfRule, placed: held.map((training, index) => ({ ...training, place: places[index] })) };
}

/** Returns the part of a series that an edit reaches: the whole, or from one of its trainings on. */
export function editedPart(stored: StoredSeries, clicked?: CalendarEventRecord, now = new Date()) {
  const { record } = stored;
  const { daysOfRule, placed } = placesIn(stored, now);
  // Of the clicked training only its place counts, because it may have been moved or renamed alone.
  const first =
    clicked &&
    (placed.find(({ event }) => event.id === clicked.id)?.place ?? valuesOf(clicked, clockOf(record)).startDate);
  const past = pastOf(stored, now);
  const reach = reachOf(past, first);
  const { clock, series, values } = editSeries(record, reach.keepsBefore ?? first);
  const { start } = series;
  const places = placed.map(({ place }) => place).filter((day) => day >= start);
  // Without any training, the platform has not told which of them are held, and none may be deleted.
  const pauses = placed.length
    ? pausesIn(
        daysOfRule,
        placed.map(({ place }) => place),
      )
    : [];
  // The part stays behind the training before it, also a deleted one, and what is still to come stays out of the past.
  const staying = placed.filter(({ place }) => place < start).map(({ day }) => day);
  const before = [...daysOfRule, ...staying].filter((day) => day < start);
  const bounds = [...before.map((day) => addDays(day, 1)), ...(start < past.openFrom ? [] : [past.openFrom])];
  return {
    id: record.id,
    scope: clicked || reach.keepsBefore ? ('multiple' as const) : ('all' as const),
    clock,
    series,
    values,
    reach,
    /** The first day to which the part may be moved. */
    earliest: bounds.sort().at(-1),
    // The clicked training may have been moved alone.
    clickedAt: clicked && !reach.keepsBefore ? instantOf(timeOf(clicked.start)) : series.startsAt,
    places,
    pauses: pauses.filter(([, last]) => last >= start),
  };
}
export type EditedPart = ReturnType<typeof editedPart>;

/** A series that has paused, as over Christmas, still does so, unless somebody chooses a start within the pause. */
const keptPauses = ({ series, pauses }: EditedPart, start: Day) =>
  pauses.filter(([first]) => start === series.start || first > start);

/** Returns what becomes of the other trainings if the edited part starts on a day: those before it go. */
export function planOfEdit(part: EditedPart, start: Day): SeriesPlan {
  const { series, reach, places } = part;
  const skipped: Period[] = places.some((day) => day < start) ? [[series.start, addDays(start, -1)]] : [];
  return { keepsBefore: reach.keepsBefore, free: [...skipped, ...keptPauses(part, start)] };
}

/**
 * Returns where trainings are left after an edit that its plan does not have. The platform ends the old series where the new
 * one starts. If that is later than before, the old trainings of the time between are left, and so is the one that was
 * clicked if it had been moved out of that time.
 */
export function leftoversOf(part: EditedPart, newId: string, start: Day, startsAt: Date): Leftover[] {
  const { id, scope, clock, series, clickedAt } = part;
  const isLater = scope === 'multiple' && startsAt > series.startsAt;
  const skipped = [
    { from: series.startsAt, to: startsAt },
    { from: clickedAt, to: new Date(+clickedAt + 1) },
  ].map((period) => ({ seriesId: id, ...period }));
  const pauses = keptPauses(part, start).map(([first, last]) => {
    const [from, to] = [first, addDays(last, 1)].map((day) => clock.instantOf(day, '00:00'));
    return { seriesId: newId, from, to };
  });
  return [...(isLater ? skipped : []), ...pauses];
}

/** Attendance in the past stays: a deletion that would reach it starts after it, unless nothing else is left. */
export function planOfDeletion(stored: StoredSeries, clicked?: CalendarEventRecord, now = new Date()): Deletion {
  const [past, eventId] = [pastOf(stored, now), stored.record.id];
  const first = clicked && valuesOf(clicked, clockOf(stored.record)).startDate;
  const { keepsBefore } = reachOf(past, first);
  const isKept = keepsBefore && past.next;
  const losing = keepsBefore && !isKept ? past.attended.filter((day) => !first || day >= first).length : 0;
  const start = isKept ? past.next : clicked && timeOf(clicked.start);
  if (!start) return { eventId, type: 'all', losing, leftovers: [] };
  // The platform ends the rule there. Trainings that were moved past its end from an earlier day are left.
  const from = instantOf(start);
  const leftovers = [{ seriesId: eventId, from, to: dateOf(addDays(dayOf(from), 365)) }];
  return { eventId, type: 'multiple', start, losing, leftovers, ...(isKept && { keepsBefore }) };
}
