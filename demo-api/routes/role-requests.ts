/*
 * Lets a signed-in person ask a club for the role of player or guardian, and lets the club accept
 * or reject it. What the applicant sends is kept in `data` as a hint: on acceptance, the team or
 * child is taken from the body of the answering call. Answered requests are removed from
 * `db.roleRequests` in either case, so an acceptance remains visible only through its effect on
 * the people.
 */
import { get, patch, post, Refusal, roles, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, foldText, listOf, nextId, notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { RoleRequest } from '../data/role-requests.ts';
import { joinTeam, mergeInto, supervise } from '../domain/memberships.ts';
import { ageOf, findPerson, peopleOf } from '../domain/people.ts';
import { findTeam } from '../domain/teams.ts';

/**
 * Guards the answering route too, not just the reading ones.
 */
const readers = roles('ADM', 'ACC');

/**
 * Names are looked up at reading time, so a corrected name shows at once. The applicant must still
 * exist, or the destructuring throws.
 */
const requestRecord = ({ clubId: _clubId, ...request }: RoleRequest) => {
  const { firstName, lastName, secondSurname, birthdate } = findPerson(request.userId)!;
  return {
    ...request,
    userFirstName: firstName,
    userLastName: lastName,
    userSecondSurname: secondSurname,
    userBirthdate: birthdate,
  };
};

/** `focusId` is a player's team, or the person a guardian supervises (who may be given in `supervised` instead). */
post('/clubs/:club/request', signedIn, ({ club, me, body }) => {
  const { role, focusId, supervised } = body;
  if (role !== 'PLA' && role !== 'TUT') throw new Refusal(400, 'EINVALIDROLE');
  const data: RoleRequest['data'] = {};
  if (role === 'PLA' && focusId) {
    if (findTeam(String(focusId)).clubId !== club.id) throw notFound('ETEAMNOTEXISTS');
    data.teamId = String(focusId);
  } else if (focusId) {
    // A list of one, because the search by name below can yield several.
    data.userId = [String(focusId)];
  }
  if (role === 'TUT' && supervised) {
    const { firstName, lastName, secondSurname, birthdate } = supervised;
    const nameOf = (person: { firstName: string; lastName: string }) =>
      foldText(`${person.firstName} ${person.lastName}`);
    // Second surname and birthdate are not compared, so several people may match, and all of them
    // are kept for the club to choose from.
    const coincident = peopleOf(club.id).filter((person) => nameOf(person) === nameOf(supervised));
    Object.assign(data, { firstName, lastName, secondSurname, birthdate });
    // A person given by `focusId` takes precedence over namesakes. Without any match `userId`
    // stays unset instead of becoming an empty list.
    if (coincident.length) data.userId ??= coincident.map(({ id }) => id);
  }
  const id = nextId(db.roleRequests);
  db.roleRequests.push({ id, clubId: club.id, userId: me!.id, requestedRole: role, data });
  return { id };
});

get('/clubs/:club/request', readers, ({ club }) =>
  db.roleRequests.filter(({ clubId }) => clubId === club.id).map(requestRecord),
);

get('/clubs/:club/request/:request', readers, ({ club, params }) => {
  const found = findOr404(
    db.roleRequests,
    ({ id, clubId }) => id === params['request'] && clubId === club.id,
    'EREQUESTNOTEXISTS',
  );
  return requestRecord(found);
});

/** `linkId` names a player whom the club had registered itself: the applicant's access moves to that record. */
function accept({ club, body }: Call, request: RoleRequest): void {
  const member = (id: unknown) => findOr404(peopleOf(club.id), String(id), 'EUSERNOTEXISTS');
  const applicant = findPerson(request.userId)!;
  if (request.requestedRole === 'TUT') {
    const child = member(body.supervised);
    // A child of 17 can be supervised, a person of 18 cannot.
    if (ageOf(child) >= 18) throw new Refusal(409, 'ESUPERVISEDAGEMAJORITY');
    return supervise(applicant, child, club.id);
  }
  const team = findOr404(
    db.teams,
    ({ id, clubId }) => id === String(body.team) && clubId === club.id,
    'ETEAMNOTEXISTS',
  );
  if (applicant.playerIn[team.id]) throw new Refusal(409, 'EPLAYEREXISTS');
  const linked = body.linkId ? member(body.linkId) : undefined;
  // The record to link must be unused: a past login or a `lockedStatus` other than 1 rules it out.
  if (linked && (linked.lastLogin || linked.lockedStatus !== 1)) throw new Refusal(409, 'EUSERREGISTERED');
  // Merging comes before joining, and it is then the linked record that joins the team, not the
  // applicant's.
  if (linked) mergeInto(linked, applicant, club.id);
  joinTeam(linked ?? applicant, 'players', team);
}

patch('/clubs/:club/request/:requests', readers, (call) => {
  // Finds all the requests before any is accepted, so one unknown id stops the call with nothing
  // changed.
  const requests = listOf(call.params['requests']).map((wanted) =>
    findOr404(db.roleRequests, ({ id, clubId }) => id === wanted && clubId === call.club.id, 'EREQUESTNOTEXISTS'),
  );
  // Any value other than `true` rejects, which just removes the requests. A refusal thrown by
  // `accept` ends the call before the removal, so they stay listed.
  if (call.body.accepted === true) for (const request of requests) accept(call, request);
  db.roleRequests = db.roleRequests.filter((request) => !requests.includes(request));
  return {};
});
