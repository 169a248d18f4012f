/*
 * Builds the demo's training data around a given date: single events and series, attendance sheets
 * for some past occurrences, and an empty map of attendance lists. Dates are offsets in days from
 * `today`, so the data moves along with the clock. `createCalendars` first fills `trainings`
 * through `add`, which numbers the events by their position, and then writes sheets that refer to
 * `e1` and `e2`. The order of the `add` calls is therefore part of the data.
 */
import type { Fault } from '../../src/app/core/records/activity.ts';
import { clubTimeZone } from '../settings.ts';
import type { Person } from './people.ts';

/** A title and a place in time, on the clock of its zone. An all-day event has no `times`. */
export interface Slot {
  summary: string;
  day: string;
  lastDay: string;
  times: [start: string, end: string] | null;
  /** The time zone of the browser that wrote the series; the platform's own if there is none. */
  timeZone?: string;
}

/** One event, or a series that begins with it. */
export interface Training extends Slot {
  id: string;
  teamId: string;
  rule: string | null;
  /** The occurrences that were changed or deleted (null), by their original day. */
  exceptions: Record<string, Slot | null>;
}

export interface Sheet {
  teamId: string;
  eventId: string;
  active: boolean;
  rating: number;
  notes: string | null;
  attendance: { userId: string; faultType: Fault; attendance: boolean; notes: string }[];
}

export interface AttendanceLists {
  sectionsActive: { sectionId: string }[];
  seasonsActive: { sectionId: string; seasonId: string }[];
  teamsActive: { teamId: string }[];
}

/**
 * `sheet` picks from this list by position, so reordering it changes who was absent and why.
 */
export const faults: Fault[] = ['assits', 'late', 'justify', 'lesion', 'sick', 'notjustify'];
export const isPresent = (fault: Fault): boolean => fault === 'assits' || fault === 'late';

/**
 * The Swedish locale writes dates as YYYY-MM-DD, which `Date.parse` reads as midnight UTC. The day
 * itself is that of the process's own time zone.
 */
export const dayOf = (date: Date): string => date.toLocaleDateString('sv-SE');
/**
 * Counts in UTC, where days have 24 hours, so a clock change cannot shift the result: '2024-03-30'
 * plus 2 gives '2024-04-01'.
 */
export const addDays = (day: string, days: number): string =>
  new Date(Date.parse(day) + days * 86_400_000).toISOString().slice(0, 10);
export const occurrenceId = (seriesId: string, day: string): string => `${seriesId}_${day}`;

/**
 * A bare date parses as midnight UTC. `getDay` would name the day before in zones west of
 * Greenwich.
 */
const weekdayOf = (day: string) => ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'][new Date(day).getUTCDay()];

export function createCalendars(
  today: Date,
  { people, squads }: { people: Person[]; squads: Record<string, { players: string[] }> },
) {
  const inDays = (days: number) => addDays(dayOf(today), days);
  const trainings: Training[] = [];
  // `more` is spread last and overrides the defaults, as `lastDay` does for the event of several
  // days.
  const add = (teamId: string, summary: string, days: number, times: Slot['times'], more: Partial<Training> = {}) => {
    const day = inDays(days);
    trainings.push({
      id: `e${trainings.length + 1}`,
      teamId,
      summary,
      day,
      lastDay: day,
      times,
      rule: null,
      exceptions: {},
      timeZone: clubTimeZone,
      ...more,
    });
  };
  // Pass the same `days` as to `add`, so that BYDAY names the weekday of the first occurrence.
  // Fourteen weeks from day -43 end on day 48, and day 13 is the ninth.
  const weekly = (days: number) => ({ rule: `RRULE:FREQ=WEEKLY;BYDAY=${weekdayOf(inDays(days))};COUNT=14` });

  // The first two series of team 11 fall on yesterday and on tomorrow.
  add('11', 'Táctica en pista', -43, ['19:00', '20:30'], { ...weekly(-43), exceptions: { [inDays(13)]: null } });
  add('11', 'Preparación física', -41, ['18:00', '19:00'], weekly(-41));
  add('11', 'Sesión de tiro', 0, ['10:00', '11:00']);
  add('11', 'Vídeo del rival', 0, ['20:00', '20:45']);
  add('11', 'Concentración', 3, null, { lastDay: inDays(5) });
  add('12', 'Pista del sénior', -42, ['21:00', '22:30'], weekly(-42));
  add('12', 'Reunión de equipo', -70, ['20:00', '21:00'], { rule: 'RRULE:FREQ=MONTHLY;BYDAY=1MO' });
  add('14', 'Técnica individual', -40, ['17:30', '19:00'], weekly(-40));
  add('16', 'Fútbol sala', -39, ['20:30', '22:00'], weekly(-39));
  add('21', 'Entrenament al Molí', -43, ['20:00', '21:30'], weekly(-43));
  add('29', 'Circuit de dalt', 0, ['17:00', '18:00']);
  add('30', 'Circuit de baix', 0, ['18:00', '19:00']);

  const { players } = squads['11'];
  // Stays undefined if nobody is in squad 111 without being in squad 11. The first sheet then
  // lists the current players alone.
  const formerPlayer = people.find(({ id }) => squads['111'].players.includes(id) && !players.includes(id));
  const sheet = (days: number, userIds: string[], shift: number): Sheet => ({
    teamId: '11',
    eventId: occurrenceId('e1', inDays(days)),
    active: true,
    rating: 3 + (shift % 3),
    notes: 'Buena intensidad en defensa.',
    attendance: userIds.map((userId, index) => {
      // With ten players and shift 4, the first gets fault 4 ('sick'), the second fault 5, and the
      // next four run past the list and count as 'assits'. The seventh wraps round to fault 0.
      const faultType = faults[(index + shift) % userIds.length] ?? 'assits';
      return { userId, faultType, attendance: isPresent(faultType), notes: faultType === 'justify' ? 'Examen' : '' };
    }),
  });
  // The offsets must hit real occurrences: -8, -15 and -22 are whole weeks after day -43, where
  // `e1` begins, and -6 is five weeks after -41, where `e2` begins.
  const sheets: Sheet[] = [
    sheet(-8, formerPlayer ? [...players, formerPlayer.id] : players, 0),
    sheet(-15, players, 4),
    sheet(-22, players, 8),
    {
      teamId: '11',
      eventId: occurrenceId('e2', inDays(-6)),
      active: false,
      rating: -1,
      notes: 'Pabellón cerrado por goteras.',
      attendance: [],
    },
  ];

  return {
    trainings,
    sheets,
    /** The teams that have a training calendar. */
    teamCalendars: ['11', '12', '13', '14', '15', '16', '18', '21', '22', '29', '30'],
    attendanceLists: {} as Record<string, AttendanceLists>,
  };
}
