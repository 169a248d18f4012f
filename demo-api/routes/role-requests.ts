import { get, post, Refusal, roles, signedIn } from '../core/api.ts';
import { findPerson } from '../core/people.ts';
import { db } from '../core/store.ts';
import { findTeam } from '../core/teams.ts';
import type { RoleRequest } from '../data/world.ts';

const readers = roles('ADM', 'ACC');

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

/** `focusId` is the team for a player; for a guardian the person in their care, whom `supervised` may describe instead. */
post('/clubs/:club/request', signedIn, ({ club, me, body }) => {
  const { role, focusId, supervised } = body;
  if (role !== 'PLA' && role !== 'TUT') throw new Refusal(400, 'EINVALIDROLE');
  const data: RoleRequest['data'] = {};
  if (role === 'PLA' && focusId) {
    if (findTeam(String(focusId)).clubId !== club.id) throw new Refusal(404, 'ETEAMNOTEXISTS');
    data.teamId = String(focusId);
  } else if (focusId) {
    data.userId = [String(focusId)];
  }
  if (role === 'TUT' && supervised) {
    const { firstName, lastName, birthdate } = supervised;
    Object.assign(data, { firstName, lastName, birthdate });
  }
  const id = String(Math.max(0, ...db.roleRequests.map((request) => Number(request.id))) + 1);
  db.roleRequests.push({ id, clubId: club.id, userId: me!.id, requestedRole: role, data });
  return { id };
});

get('/clubs/:club/request', readers, ({ club }) =>
  db.roleRequests.filter(({ clubId }) => clubId === club.id).map(requestRecord),
);

get('/clubs/:club/request/:request', readers, ({ club, params }) => {
  const found = db.roleRequests.find(({ id, clubId }) => id === params['request'] && clubId === club.id);
  if (!found) throw new Refusal(404, 'EREQUESTNOTEXISTS');
  return requestRecord(found);
});
