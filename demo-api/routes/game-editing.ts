/*
 * Adds, changes and deletes games, and tells a user whether they may edit one. Each write finds
 * its game or group first, then checks the permission, then validates the body, and touches
 * `db.games` last, so a refused call changes nothing. Permissions depend on the organizer, which
 * is reached from the group through its competition. `fieldsOf` builds the complete set of fields
 * for both creating and editing.
 */
import { del, get, post, put, Refusal, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import type { Game } from '../data/games.ts';
import { competitionOf, findGame, findGroup, findOrganization, gameRecord } from '../domain/games.ts';
import { findPerson } from '../domain/people.ts';
import { findTeam } from '../domain/teams.ts';

const statuses = ['pending', 'playing', 'finished', 'deferred', 'teamNotShowed'];
const managers = ['SDM', 'ADM', 'EDI'];

const organizerOf = (groupId: string) => findOrganization(competitionOf(findGroup(groupId)).organizationId);
const holds = (me: Person, clubId: string | undefined, codes: string[]) =>
  rolesIn(me, clubId).some((code) => codes.includes(code));

/** The managers of the organizer's club or of either team's club, and either team's staff, may enter results. */
function mayEdit(me: Person, game: Game): boolean {
  const { type, ownerClubId } = organizerOf(game.groupId);
  // Returning here leaves the clubs and the squads of both teams without a say in such games.
  if (type === 'zaldek') return holds(me, undefined, ['SDM']);
  return (
    holds(me, ownerClubId, managers) ||
    [game.localTeamId, game.visitorTeamId].some((id) => {
      // A team may have no squad, or a squad without one of the lists, so both default to empty.
      // Staff are matched by person id, whatever roles they hold in the club.
      const { coaches = [], coordinators = [] } = db.squads[id] ?? {};
      return holds(me, findTeam(id).clubId, managers) || [...coaches, ...coordinators].includes(me.id);
    })
  );
}

/** Games are added and deleted by the staff of the organizer's club. */
function maySchedule(me: Person, groupId: string): boolean {
  const { type, ownerClubId } = organizerOf(groupId);
  return holds(me, ownerClubId, type === 'zaldek' ? ['SDM'] : [...managers, 'COA', 'COO']);
}

function allow(isAllowed: boolean): void {
  if (!isAllowed) throw new Refusal(403, 'EFORBIDDEN');
}

function check(isValid: unknown, field: string): void {
  if (!isValid) throw new Refusal(400, 'EINVALIDBODY', { field });
}

/** Returns the fields that a body writes. Missing sides and a missing venue stay; whatever else is missing is cleared. */
function fieldsOf(body: Call['body'], groupId: string, before?: Game): Omit<Game, 'id'> {
  check(statuses.includes(body.status), 'status');
  // The date has to parse, because `toISOString` below throws a RangeError on an invalid one.
  check(typeof body.date === 'string' && !Number.isNaN(Date.parse(body.date)), 'date');
  // A side that equals the stored one is accepted even if the group no longer lists the team. In a
  // new game a missing side becomes the text "undefined", which matches no stored side and is
  // refused unless the group lists such an id.
  const side = (key: 'localTeamId' | 'visitorTeamId') => {
    const id = String(body[key] ?? before?.[key]);
    check(id === before?.[key] || findGroup(groupId).teamIds.includes(id), key);
    return id;
  };
  // Accepts null or an integer from 0 to 999. So 0 passes, while -1, 2.5, 1000 and the string "3"
  // are refused.
  const whole = (key: string): number | null => {
    const value = body[key] ?? null;
    check(value === null || (Number.isInteger(value) && value >= 0 && value <= 999), key);
    return value;
  };
  // Scores survive in these two statuses alone. A finished 3-1 that is saved as deferred gets null
  // for both, even if the body repeats them.
  const isScored = body.status === 'playing' || body.status === 'finished';
  const isNoShow = body.status === 'teamNotShowed';
  // At least one side must be marked absent, and both may be. The error names `localNotShowed` in
  // either case.
  check(!isNoShow || body.localNotShowed || body.visitorNotShowed, 'localNotShowed');
  check(side('localTeamId') !== side('visitorTeamId'), 'visitorTeamId');
  return {
    groupId,
    date: new Date(body.date).toISOString(),
    status: body.status,
    localTeamId: side('localTeamId'),
    visitorTeamId: side('visitorTeamId'),
    localScore: isScored ? whole('localScore') : null,
    visitorScore: isScored ? whole('visitorScore') : null,
    localNotShowed: isNoShow && !!body.localNotShowed,
    visitorNotShowed: isNoShow && !!body.visitorNotShowed,
    round: whole('round'),
    stadiumId: body.stadiumId
      ? findOr404(db.stadiums, body.stadiumId, 'ESTADIUMNOTEXISTS').id
      : (before?.stadiumId ?? null),
    statistics: body.statistics ? String(body.statistics) : null,
  };
}

get('/games/:game/edit/permissions/:user', signedIn, ({ me, params }) => {
  const game = findGame(params['game']);
  // Compares the two people by identity, so asking about somebody else gives false even when that
  // person could edit the game.
  return findPerson(params['user']) === me && mayEdit(me, game);
});

post('/games', signedIn, ({ me, body }) => {
  const { id: groupId } = findGroup(body.groupId);
  allow(maySchedule(me!, groupId));
  // The organizer in the body must be the one that the group leads to. It is compared as text, so
  // a number is accepted too.
  check(String(body.organizationId) === organizerOf(groupId).id, 'organizationId');
  const game = { id: nextId(db.games), ...fieldsOf(body, groupId) };
  db.games.push(game);
  return gameRecord(game);
});

put('/games/:game', signedIn, ({ me, params, body }) => {
  const game = findGame(params['game']);
  allow(mayEdit(me!, game));
  // The group comes from the stored game, so a `groupId` in the body can't move it. `fieldsOf`
  // finishes its checks before `Object.assign` starts writing.
  return gameRecord(Object.assign(game, fieldsOf(body, game.groupId, game)));
});

del('/games/:game', signedIn, ({ me, params }) => {
  const game = findGame(params['game']);
  // Both rules must hold. A "COA" of the organizing club may schedule, for example, but can't
  // delete a game whose teams they neither manage nor staff.
  allow(maySchedule(me!, game.groupId) && mayEdit(me!, game));
  db.games.splice(db.games.indexOf(game), 1);
  return {};
});
