/*
 * Checks how teams are listed, linked, hidden and removed, and which status each refused change
 * gets. The tests act through the routes as users with different roles and then read the lists as
 * a visitor, so a change must show in public and not just in the answer to the request.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs, readAsVisitor } from '../core/harness.ts';
import { seasonIds } from '../data/clubs.ts';

const teams = `/clubs/1/teams?seasonId=${seasonIds.running}`;
const idsOf = (entries: { teamId: string }[]) => entries.map(({ teamId }) => teamId);

test("a user's teams are only those they belong to", async () => {
  assert.deepEqual(idsOf(await readAsVisitor(`${teams}&userTeamFirst=false&userId=1006`)), ['11']);
  // A user id without teams must give an empty list, not the unfiltered one.
  assert.deepEqual(await readAsVisitor(`${teams}&userTeamFirst=false&userId=-1`), []);
});

test('a section with linked teams counts them, and is not deleted', async () => {
  const { rows } = await readAsVisitor('/clubs/8/sport_sections');
  assert.deepEqual(
    rows.map(({ numTeams }: { numTeams: number }) => numTeams),
    [4, 0],
  );
  assert.equal((await callAs('adm8', 'DELETE', '/clubs/8/sport_section/801')).status, 409);
});

test('a linked team is listed and hidden by the club without being owned by it', async () => {
  const linked = (await readAsVisitor(teams)).find(({ owner }: { owner: boolean }) => !owner);
  // The entry carries the club that asked, even though `owner` is false.
  assert.equal(linked.team.teamClub.clubId, '1');
  // Visibility is set under `teamClub`, the team's place in this club, and not on the team itself.
  await callAs('adm1', 'PUT', `/clubs/1/teams/${linked.teamId}`, { teamClub: { visibility: false } });
  assert.ok(!idsOf(await readAsVisitor(teams)).includes(linked.teamId));
});

test('a removed team leaves the lists and its coach loses the role', async () => {
  const removal = { type: 'DEL', inverse: true, clubId: '1', clubTeamId: '11', teamData: {} };
  assert.equal((await callAs('adm1', 'POST', '/entity/vinculation', removal)).status, 200);
  assert.ok(!idsOf(await readAsVisitor(teams)).includes('11'));
  // The former coach gets 404 for the report of the removed team.
  assert.equal((await callAs('coa1', 'GET', '/clubs/1/teams/11/report')).status, 404);
});

test('team changes check the right and the request', async () => {
  const team = { name: 'Sénior Femenino', seasonId: seasonIds.running, sectionId: '101' };
  // The cases tell the refusals apart: 409 for a name already taken, 404 for a team the club does
  // not list, 415 for data that does not start like a JPEG. In the fourth, the data starts
  // correctly, so the 403 comes from the right alone. In the last three, a coach may fill the
  // roster of their own team but not remove a player, which its coordinator may.
  for (const [user, verb, path, body, status] of [
    ['adm1', 'POST', '/clubs/1/teams', team, 409],
    ['coa1', 'PUT', '/clubs/1/teams/11', {}, 403],
    ['adm2', 'PUT', '/clubs/2/teams/11', {}, 404],
    ['adm2', 'POST', '/clubs/teams/11/picture', { data: '/9j/AA' }, 403],
    ['adm1', 'POST', '/clubs/teams/11/picture', { data: 'iVBORw0K' }, 415],
    ['adm1', 'POST', '/entity/vinculation', { clubId: '1', entityTeamId: '93600' }, 403],
    ['coa1', 'PATCH', '/clubs/1/teams/12/players', { id: ['1006'] }, 403],
    ['coa1', 'PATCH', '/clubs/1/teams/11/players', { id: ['1006'] }, 200],
    ['coa1', 'DELETE', '/clubs/1/teams/11/players/1006', undefined, 403],
    ['coo1', 'DELETE', '/clubs/1/teams/11/players/1006', undefined, 200],
  ] as const) {
    assert.equal((await callAs(user, verb, path, body)).status, status, `${user} ${verb} ${path}`);
  }
});
