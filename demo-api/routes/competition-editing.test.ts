import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs, readAsVisitor } from '../core/harness.ts';

// Organizer 43 is club 1's private one, and 42 a community organizer that club 1 created.
const school = '/competitions/205';
const schoolGroup = `${school}/phases/305/groups/506`;
const edit = { name: 'Liga Escolar', gender: 'mixed', ruleId: '63' };

test('only those who may edit an organizer change what lies below it', async () => {
  const cases: [string, string, string, object | undefined, number][] = [
    ['edi1', 'PUT', school, edit, 200],
    ['edi1', 'PATCH', '/clubs/1/admin/sport_sections/hasCompetition', [], 200],
    ['coa1', 'PUT', school, edit, 403],
    ['adm2', 'DELETE', schoolGroup, undefined, 403],
    ['adm1', 'DELETE', '/organizations/42', undefined, 403],
    ['adm2', 'POST', '/organizations', { ownerClubId: '1' }, 403],
    // A phase or a rule of another organizer is not reached through one's own.
    ['adm1', 'DELETE', `${school}/phases/301`, undefined, 404],
    ['adm1', 'PUT', `${school}/phases`, [{ id: '301', title: 'Mía' }], 404],
    ['adm1', 'PUT', '/organizations/43/rules/61', { name: 'Mía' }, 404],
    ['adm1', 'PATCH', '/clubs/1/organizations/showClassification', [{ organizationId: '46' }], 403],
    ['adm1', 'PATCH', '/phases/scrapername', { phases: [] }, 403],
    ['adm1', 'GET', '/optimal/clubs', undefined, 403],
    ['sdm', 'POST', '/clubs/1/mergeTeams?target=owTeam', { mergeTeams: [{ srcId: '80001', dstId: '21' }] }, 404],
    ['sdm', 'DELETE', '/organizations/42', undefined, 200],
  ];
  for (const [user, verb, path, body, status] of cases) {
    assert.equal((await callAs(user, verb, path, body)).status, status, `${user} ${verb} ${path}`);
  }
});

test('what games have been played under cannot change', async () => {
  assert.equal((await callAs('sdm', 'PUT', school, { ...edit, ruleId: '79' })).status, 409);
  assert.equal((await callAs('sdm', 'PUT', `${schoolGroup}/associated_teams`, ['15'])).status, 409);
  assert.equal((await callAs('sdm', 'DELETE', '/organizations/43/rules/63')).status, 409);
});

test('removing a competition takes its games along and clears no other', async () => {
  const teamsOfGames = async () =>
    new Set(
      (await readAsVisitor('/games?clubId=1')).games.map(({ localTeamId }: { localTeamId: string }) => localTeamId),
    );
  assert.ok((await teamsOfGames()).has('15'));
  assert.deepEqual((await callAs('adm1', 'DELETE', school)).answer, { organizationId: '43' });
  const left = await teamsOfGames();
  assert.deepEqual([left.has('15'), left.has('11')], [false, true]);
});
