import { get, post, Refusal, roles, signedIn } from '../core/api.ts';
import { findOr404, nextId, notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { RoleRequest } from '../data/role-requests.ts';
import { findPerson } from '../domain/people.ts';
import { findTeam } from '../domain/teams.ts';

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
    if (findTeam(String(focusId)).clubId !== club.id) throw notFound('ETEAMNOTEXISTS');
    data.teamId = String(focusId);
  } else if (focusId) {
    data.userId = [String(focusId)];
  }
  if (role === 'TUT' && supervised) {
    const { firstName, lastName, birthdate } = supervised;
    Object.assign(data, { firstName, lastName, birthdate });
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
