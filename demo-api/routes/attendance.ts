/*
 * Serves attendance sheets, the statistics drawn from them, and call-ups for games. A sheet
 * belongs to one team and one occurrence of a training. It comes into being by recording
 * attendance or by cancelling, both through `addSheet`, which refuses a second one; later edits
 * change the stored sheet. Staff routes see the whole team, while the sheet and call-up routes
 * open to signed-in users cut the rows down to the caller's family.
 */
import type { Fault } from '../../src/app/core/records/activity.ts';
import { get, patch, post, Refusal, selfOr, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import { faults, isPresent } from '../data/calendars.ts';
import type { Sheet } from '../data/calendars.ts';
import {
  administers,
  dateIn,
  findOccurrence,
  occurrencesBetween,
  startOf,
  teamIdOf,
  teamsLedBy,
  teamStaffOr,
} from '../domain/calendars.ts';
import { findGame } from '../domain/games.ts';
import { findPerson } from '../domain/people.ts';
import { memberRecord, membersOf, placementOf, teamRecord } from '../domain/teams.ts';

const path = '/clubs/:club/team/:team/training/:event';
const staff = teamStaffOr('ADM');

/**
 * Finding nothing is a normal result: it means not found when reading or editing, a free place
 * when adding, and `hasAttendance: false` in the table.
 */
const sheetOf = (teamId: string, eventId: string) =>
  db.sheets.find((sheet) => sheet.teamId === teamId && sheet.eventId === eventId);

function storedSheet(call: Call): Sheet {
  const sheet = sheetOf(teamIdOf(call), call.params['event']);
  if (!sheet) throw notFound('ETRAININGNOTEXISTS');
  return sheet;
}

const leads = (call: Call) => administers(call) || teamsLedBy(call).includes(call.params['team']);
/**
 * The caller must be signed in, as `me` is read without a check. Family means the caller and the
 * people they supervise.
 */
const isFamily = ({ me }: Call, userId: string) => me!.id === userId || me!.supervised.includes(userId);

/** People outside the team's staff read only whether it was cancelled, and the rows of their own family. */
get(path, signedIn, (call) => {
  const { teamId, active, rating, notes, attendance } = storedSheet(call);
  const isStaff = leads(call);
  const rows = attendance
    .filter(({ userId }) => isStaff || isFamily(call, userId))
    .flatMap((row) => {
      const person = findPerson(row.userId);
      // A row can outlast its person; it is then left out of the answer but stays in the sheet.
      if (!person) return [];
      const { firstName, lastName, secondSurname, playerIn } = person;
      return { ...row, firstName, lastName, secondSurname, imageId: playerIn[teamId]?.imageId ?? null };
    });
  // Outsiders get -1 in place of the rating. They see the notes of a cancelled training, but not
  // those of one that took place.
  return { active, rating: isStaff ? rating : -1, notes: isStaff || !active ? notes : '', attendance: rows };
});

/** A sheet lists the team's players, and those whom it listed before. */
function valuesIn({ body, params }: Call, before: Sheet['attendance'] = []) {
  // Without the earlier ids, a sheet could no longer be saved with its old rows once one of its
  // players had left the team.
  const known = [...membersOf(params['team'], 'players').map(({ id }) => id), ...before.map(({ userId }) => userId)];
  const rows: Sheet['attendance'] = body.attendance;
  const isValid =
    Array.isArray(rows) && rows.every((row) => known.includes(row.userId) && faults.includes(row.faultType));
  // A rating is -1 or 1 to 5, so 0 is refused, as is a missing one. An empty list of rows passes.
  if (!isValid || ![-1, 1, 2, 3, 4, 5].includes(body.rating)) throw new Refusal(400, 'EINVALIDATTENDANCE');
  // Presence is derived from the fault and not taken from the body, so the two cannot contradict
  // each other. Other fields sent with a row are dropped.
  const attendance = rows.map(({ userId, faultType, notes }) => ({
    userId,
    faultType,
    attendance: isPresent(faultType),
    notes: notes ?? '',
  }));
  return { rating: body.rating, notes: body.notes ?? null, attendance };
}

function addSheet(call: Call, values: Pick<Sheet, 'active' | 'rating' | 'notes' | 'attendance'>): Sheet {
  const [teamId, eventId] = [teamIdOf(call), call.params['event']];
  // Comes first so that no sheet is made for a day on which the team has no such training.
  findOccurrence(teamId, eventId);
  if (sheetOf(teamId, eventId)) throw new Refusal(409, 'ETRAININGEXISTS');
  const sheet = { teamId, eventId, ...values };
  db.sheets.push(sheet);
  return sheet;
}

post(path, staff, (call) => {
  const sheet = addSheet(call, { active: true, ...valuesIn(call) });
  for (const task of db.notifications) {
    // The slashes around both ids make them match whole: team 1 does not match a link to team 11.
    if (task.schemaType === 'TRN' && task.url?.includes(`/${sheet.teamId}/attendance/${sheet.eventId}/`))
      task.done = true;
  }
  return sheet;
});

patch(path, staff, (call) => {
  const sheet = storedSheet(call);
  // The new values do not include `active`, so editing a cancelled sheet leaves it cancelled.
  return Object.assign(sheet, valuesIn(call, sheet.attendance));
});

// A cancelled training is a sheet without rows. It takes the place of the occurrence, so recording
// attendance for it afterwards is answered with 409.
patch(`${path}/cancel`, staff, (call) =>
  addSheet(call, { active: false, rating: -1, notes: call.body.notes ?? '', attendance: [] }),
);

/**
 * Starts from the list of faults and not from the rows, so a fault that never occurred is present
 * with 0.
 */
const countsOf = (rows: { faultType: Fault }[]) =>
  Object.fromEntries(faults.map((fault) => [fault, rows.filter(({ faultType }) => faultType === fault).length]));

get('/clubs/:club/team/:team/attendance/table', staff, (call) => {
  const [teamId, from, to] = [teamIdOf(call), dateIn(call.query['start']), dateIn(call.query['end'])];
  // Occurrences that began before the range are left out. `days` and `events` below are both made
  // from these columns, so the same index means the same training in each.
  const columns = occurrencesBetween(teamId, from, to)
    .filter(({ slot }) => startOf(slot) >= from)
    .map(({ slot, record }) => ({ slot, record, sheet: sheetOf(teamId, record.id) }));
  return {
    days: columns.map(({ slot }) => ({ number: startOf(slot).getDate() })),
    events: columns.map(({ record, sheet }) => ({
      id: record.id,
      googleEvent: record,
      hasAttendance: !!sheet,
      training: sheet && { active: sheet.active, rating: sheet.rating, notes: sheet.notes },
    })),
    players: membersOf(teamId, 'players').map((person) => {
      // Each row gets the id of its occurrence, which becomes the key in `events`. A player
      // missing from a sheet has no key there and adds nothing to the counts.
      const rows = columns.flatMap(({ record, sheet }) =>
        (sheet?.attendance ?? [])
          .filter(({ userId }) => userId === person.id)
          .map((row) => ({ ...row, id: record.id })),
      );
      const events = Object.fromEntries(
        rows.map(({ id, faultType, notes }) => [id, { faultType, attendance: { notes } }]),
      );
      return { ...memberRecord(person, teamId, call.me), attendance: countsOf(rows), events };
    }),
  };
});

get(
  '/clubs/:club/user/:user/attendance/teams',
  selfOr('user', 'ADM', 'EDI', 'ACC', 'COO', 'COA'),
  ({ club, params, query }) => {
    const { id } = findPerson(params['user'])!;
    // Membership is read from the squads as they are now, so a team the person has left is not
    // listed even if its sheets still name them.
    return db.teams
      .filter(
        (team) =>
          placementOf(team, club.id) && team.seasonId === query['seasonId'] && db.squads[team.id]?.players.includes(id),
      )
      .map((team) => {
        const rows = db.sheets.filter(({ teamId }) => teamId === team.id).flatMap(({ attendance }) => attendance);
        return { team: teamRecord(team), attendance: countsOf(rows.filter(({ userId }) => userId === id)) };
      });
  },
);

/** Call-ups are made elsewhere on the platform; here the first twelve of the squad are called up. */
get('/clubs/:club/team/:team/summoning/:game', signedIn, (call) => {
  const [teamId, game] = [teamIdOf(call), findGame(call.params['game'])];
  if (![game.localTeamId, game.visitorTeamId].includes(teamId)) throw notFound('ESUMMONINGNOTEXISTS');
  // The place in the squad is numbered before the family filter, so a parent of the thirteenth
  // player sees `summon: false` and not a call-up as the first of a short list.
  const summoned = membersOf(teamId, 'players').map(({ id }, index) => ({ userId: id, summon: index < 12 }));
  return { date: game.date, summoned: summoned.filter(({ userId }) => leads(call) || isFamily(call, userId)) };
});
