/*
 * Serves team calendars and the editing of their trainings. A training is stored once, with a
 * slot, an optional repeat rule and exceptions by day; single occurrences are computed from it on
 * reading. An occurrence of a series is known by the series id, an underscore and the day, and
 * attendance sheets refer to that id. Splitting or deleting a series must therefore update the
 * sheets as well. Edits and deletions come in three widths: the whole series, everything from a
 * day on, or one occurrence.
 */
import { anyone, del, get, patch, post, Refusal, roles, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf, notFound } from '../core/records.ts';
import { db, idSequence } from '../core/store.ts';
import type { Slot, Training } from '../data/calendars.ts';
import {
  clockOf,
  cutSeries,
  dateIn,
  findOccurrence,
  isRule,
  occurrencesBetween,
  seriesRecord,
  startOf,
  teamIdOf,
  teamStaffOr,
  trainingsOf,
} from '../domain/calendars.ts';
import { placementOf } from '../domain/teams.ts';

const base = '/clubs/:club/calendar';
const nextEventId = idSequence(1000);

get(
  `${base}/notifications`,
  signedIn,
  ({ club }) => db.attendanceLists[club.id] ?? { sectionsActive: [], seasonsActive: [], teamsActive: [] },
);

post(`${base}/config`, roles('ADM', 'EDI'), ({ club, body }) => {
  // Anything but an array counts as empty, so each save replaces all three lists, and a list left
  // out is cleared.
  const list = (name: string): string[] => (Array.isArray(body[name]) ? body[name].map(String) : []);
  db.attendanceLists[club.id] = {
    sectionsActive: list('sectionsActive').map((sectionId) => ({ sectionId })),
    seasonsActive: list('seasonsActive').map((pair) => ({
      sectionId: pair.split('_')[0],
      seasonId: pair.split('_')[1],
    })),
    teamsActive: list('teamsActive').map((teamId) => ({ teamId })),
  };
  const calendar = {
    attendance: !!body.attendance,
    attendanceTeams: !!body.attendanceTeams,
    notifyAttendance: !!body.notifyAttendance,
  };
  Object.assign(club.record.clubConfig, { calendar });
  return calendar;
});

get(`${base}/events/optimize/final`, anyone, ({ club, query }) => {
  const [from, to] = [dateIn(query['start']), dateIn(query['end'])];
  // Teams without a calendar are dropped silently, and those of other clubs in the filter below.
  const wanted = listOf(query['teams']).filter((id) => db.teamCalendars.includes(id));
  return db.teams
    .filter((team) => wanted.includes(team.id) && placementOf(team, club.id))
    .map(({ id }) => ({
      teamId: id,
      googleId: `calendar-${id}`,
      events: occurrencesBetween(id, from, to).map(({ record }) => record),
    }));
});

get(`${base}/events/:team`, anyone, (call) => trainingsOf(teamIdOf(call)).map(seriesRecord));

get(`${base}/event/:event/:team`, anyone, (call) => {
  const [teamId, eventId] = [teamIdOf(call), call.params['event']];
  const series = trainingsOf(teamId).find(({ id }) => id === eventId);
  // The id of a stored training gives its series record; otherwise it is tried as the id of one
  // occurrence.
  return series ? seriesRecord(series) : findOccurrence(teamId, eventId).record;
});

/** Writes name the last day of an all-day event, not the day after it. */
function slotIn({ body }: Call): Slot {
  const [start, end] = [dateIn(body.start), dateIn(body.end)];
  const { timeZone } = body;
  // An event may end at the moment it starts, but not before.
  if (!String(body.name ?? '').trim() || end < start) throw new Refusal(400, 'EINVALIDEVENT');
  if (body.allDay)
    return { summary: body.name, day: body.start.slice(0, 10), lastDay: body.end.slice(0, 10), times: null };
  // Day and hour are kept as read on the clock of the event's zone, which lets a weekly 18:00
  // training stay at 18:00 when summer time begins.
  const { dayOf, timeOf } = clockOf({ timeZone });
  return { summary: body.name, day: dayOf(start), lastDay: dayOf(end), times: [timeOf(start), timeOf(end)], timeZone };
}

function ruleIn({ body }: Call): string | null {
  if (!body.recurrent) return null;
  if (!isRule(body.recurrence, !!body.allDay)) throw new Refusal(400, 'EINVALIDEVENT');
  return body.recurrence;
}

function addTraining(teamId: string, slot: Slot, rule: string | null): Training {
  const training = { ...slot, id: `e${nextEventId()}`, teamId, rule, exceptions: {} };
  db.trainings.push(training);
  return training;
}

post(`${base}/events/:team`, teamStaffOr('ADM', 'EDI'), (call) => {
  const teamId = teamIdOf(call);
  if (!db.teamCalendars.includes(teamId)) return { error: 'ECALENDARNOTEXISTS' };
  return seriesRecord(addTraining(teamId, slotIn(call), ruleIn(call)));
});

function seriesOf(teamId: string, eventId: unknown): Training {
  // Requires a rule, so a single event is not found here; it is edited or deleted as one
  // occurrence instead.
  return findOr404(trainingsOf(teamId), ({ id, rule }) => id === eventId && rule, 'EEVENTNOTEXISTS');
}

/** The calendar is that of the path's team; `calendarId` is not read. */
patch(`${base}/events/:team`, teamStaffOr('ADM'), (call) => {
  const { eventId, type } = call.body;
  // Slot and rule are checked before any branch, so a bad body changes nothing.
  const [teamId, slot, rule] = [teamIdOf(call), slotIn(call), ruleIn(call)];
  if (type === 'all') {
    const series = seriesOf(teamId, eventId);
    // `renamed` runs before the assignment, while the series still has its old name to compare
    // with. Run afterwards, it would no longer recognise which exceptions carried that name.
    return seriesRecord(Object.assign(series, slot, { rule, exceptions: renamed(series, slot) }));
  }
  if (type === 'multiple') return seriesRecord(splitSeries(seriesOf(teamId, eventId), slot, rule));
  const { training, day } = findOccurrence(teamId, eventId);
  // The key stays the day given by the occurrence id, even when the slot moves the training to
  // another day. Without a day it is a single event, which is changed itself.
  if (day) training.exceptions[day] = slot;
  else Object.assign(training, slot);
  return findOccurrence(teamId, eventId).record;
});

/** Occurrences that were moved, but not renamed, take the new name of their series. */
const renamed = ({ exceptions, summary }: Training, slot: Slot): Training['exceptions'] =>
  Object.fromEntries(
    Object.entries(exceptions).map(([day, moved]) => [
      day,
      moved?.summary === summary ? { ...moved, summary: slot.summary } : moved,
    ]),
  );

/** The later part becomes a series of its own, and takes its exceptions and its sheets along. */
function splitSeries(series: Training, slot: Slot, rule: string | null): Training {
  cutSeries(series, startOf(slot));
  const later = addTraining(series.teamId, slot, rule);
  // An exception on the split day itself is left out, because the new slot describes that day.
  // Days are written year first, so comparing them as text follows the calendar.
  later.exceptions = Object.fromEntries(Object.entries(renamed(series, slot)).filter(([day]) => day > slot.day));
  for (const sheet of db.sheets) {
    const [seriesId, day] = sheet.eventId.split('_');
    // Unlike the exceptions, the sheet of the split day moves too. For a split on 2030-04-08 into
    // e1005, the sheet e7_2030-04-08 becomes e1005_2030-04-08, and that of 1 April stays with e7.
    if (seriesId === series.id && day >= slot.day) sheet.eventId = `${later.id}_${day}`;
  }
  return later;
}

/** A training that is deleted takes its attendance along. Those of a single event have no day. */
function removeSheets({ id }: Training, isGone: (day: string) => boolean): void {
  db.sheets = db.sheets.filter(({ eventId }) => {
    const [seriesId, day = ''] = eventId.split('_');
    // Keeps the sheets of other trainings, and of this one those whose day is not gone. A sheet
    // without a day goes in any case.
    return seriesId !== id || (day && !isGone(day));
  });
}

del(`${base}/events/:team`, teamStaffOr('ADM'), (call) => {
  const [teamId, { eventId, type, start = '' }] = [teamIdOf(call), call.query];
  if (type === 'multiple') {
    const series = seriesOf(teamId, eventId);
    // JavaScript reads a bare date as midnight UTC but a date with a time as local, so midnight is
    // added to make the cut at the start of the local day.
    const from = dateIn(/^[\d-]{10}$/.test(start) ? `${start}T00:00` : start);
    cutSeries(series, from);
    // Compares full start times, so a cut at 20:00 spares the sheet of a training that began at
    // 18:00 that day.
    removeSheets(series, (day) => startOf({ ...series, day }) >= from);
    return { success: true };
  }
  if (type !== 'all' && type !== 'one') throw notFound('EEVENTNOTEXISTS');
  const { training, day } =
    type === 'all' ? { training: seriesOf(teamId, eventId), day: undefined } : findOccurrence(teamId, eventId);
  // A null exception removes one day and leaves the series in place. Without a day, the whole
  // series or the single event is taken out.
  if (day) training.exceptions[day] = null;
  else db.trainings.splice(db.trainings.indexOf(training), 1);
  removeSheets(training, (sheetDay) => !day || sheetDay === day);
  return { success: true };
});

get(`${base}/:team/validate`, anyone, (call) => ({ hasCalendar: db.teamCalendars.includes(teamIdOf(call)) }));

post(`${base}/:team`, teamStaffOr('ADM', 'EDI'), (call) => {
  const teamId = teamIdOf(call);
  // Creating a calendar twice has no further effect; the second call gives the same ids.
  if (!db.teamCalendars.includes(teamId)) db.teamCalendars.push(teamId);
  return { teamId, googleId: `calendar-${teamId}`, name: call.body.name };
});
