import type { TrainingEntry } from '@communications/api-calendar.service';
import { addDays, dateOf, dayOf } from '@core/days/dates';
import { shownNameOf } from '@core/people';
import type { BirthdayRecord, CalendarEventRecord, Day, GameRecord, Id, Instant } from '@core/records';

export type EntryKind = 'games' | 'trainings' | 'birthdates';
/** Returns the catalogue key of the kind's name. */
export const nameOfKind = (kind: EntryKind) => `global.common.${kind}`;

export type TeamColorMap = Record<Id, { color: string }>;

/** The range that a calendar shows. */
export interface CalendarWindow {
  start: Instant;
  end: Instant;
}

export type TrainingDetails = TrainingEntry['extendedProps'] & {
  /** Opens the attendance sheet at once. The event view removes it after its first use. */
  autoOpenEdit?: boolean;
};
export interface GameDetails {
  eventType: 'game';
  teamId?: Id;
  game: GameRecord;
}
export interface BirthdayDetails {
  eventType: 'birthdate';
  teamId?: undefined;
  calendarEvent: BirthdayRecord & { age: number };
}

/**
 * An entry of a calendar. `start` and `end` are days if it is `allDay`. Otherwise they are instants.
 */
export interface CalendarDisplayEvent<Details = TrainingDetails | GameDetails | BirthdayDetails> {
  id: Id;
  title: string;
  start: string;
  end: string;
  allDay?: boolean;
  color?: string;
  extendedProps: Details;
}
export type Training = CalendarDisplayEvent<TrainingDetails>;

export const isTraining = (entry: CalendarDisplayEvent): entry is Training =>
  entry.extendedProps.eventType === 'training';

export const timeOf = (time: CalendarEventRecord['start']): string => ('date' in time ? time.date : time.dateTime);

/** Returns when an entry starts or ends. An all-day one does so at midnight. */
export const instantOf = (time: string): Date => (time.length > 10 ? new Date(time) : dateOf(time));

/** Returns an event's first and last day. The platform ends an all-day event on the day after its last. */
export function daysOf({ start, end }: Pick<CalendarEventRecord, 'start' | 'end'>): { first: Day; last: Day } {
  if (!('date' in start)) return { first: dayOf(start.dateTime), last: dayOf((end && timeOf(end)) || start.dateTime) };
  const last = end ? addDays(timeOf(end), -1) : start.date;
  return { first: start.date, last: last < start.date ? start.date : last };
}

/** Companies are stored as people with one of these surnames, "born" on the day on which they were entered. */
const companySurnames = ['Cliente', 'Proveedor', 'EMP'];

/** Returns one entry per member and year of the window, each with the age of that year. */
export function birthdayEntries(members: readonly BirthdayRecord[], { start, end }: CalendarWindow) {
  const entries: CalendarDisplayEvent<BirthdayDetails>[] = [];
  for (let year = new Date(start).getFullYear(); year <= new Date(end).getFullYear(); year++) {
    for (const member of members) {
      const date = member.birthdate.slice(5, 10);
      const day = date === '02-29' ? addDays(`${year}-03-01`, -1) : `${year}-${date}`;
      const age = year - Number(member.birthdate.slice(0, 4));
      // Whoever has no real birth date yet, such as a payer, was "born" this year.
      if (age < 1 || companySurnames.includes(member.lastName)) continue;
      entries.push({
        id: member.id,
        title: `🎊 ${age} 🎊 ${shownNameOf(member)} 🎊`,
        start: day,
        end: day,
        allDay: true,
        extendedProps: { eventType: 'birthdate', calendarEvent: { ...member, age } },
      });
    }
  }
  return entries;
}
