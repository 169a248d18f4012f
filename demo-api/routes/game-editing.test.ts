/*
 * Checks the game writing routes through real calls: `callAs` acts as a named user and
 * `readAsVisitor` reads the result. The first test changes one game and compares two readings of
 * the standings. The second runs a table of calls in order and compares the status of each with
 * the expected one.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs, readAsVisitor } from '../core/harness.ts';

/** Returns a finished game of a team. Team 15 plays in a league of its own club, team 11 in one of the platform's. */
async function finishedGameOf(teamId: string) {
  const { games } = await readAsVisitor(`/games?teamId=${teamId}`);
  return games.find(({ status }: { status: string }) => status === 'finished');
}

test('a no-show replaces the scores, and the standings follow the scoring rule', async () => {
  const game = await finishedGameOf('15');
  const path = `/competitions/${game.competitionId}/phases/${game.phaseId}/groups/${game.groupId}/standings`;
  const rowOfLocal = async () =>
    (await readAsVisitor(path)).standings.find(({ teamId }: { teamId: string }) => teamId === game.localTeamId);
  const save = (body: object) => callAs('adm1', 'PUT', `/games/${game.id}`, { date: game.date, ...body });

  // Deferring the game clears its scores, so the first reading is a baseline without the old
  // result and the difference shows the no-show alone.
  await save({ status: 'deferred' });
  const before = await rowOfLocal();
  // The score of 5 is sent to prove that a no-show discards it. The body has no round and no
  // venue: the round is cleared, while the venue stays.
  const { answer } = await save({ status: 'teamNotShowed', visitorNotShowed: true, localScore: 5 });
  assert.deepEqual([answer.localScore, answer.round, answer.stadiumId], [null, null, game.stadiumId]);
  const after = await rowOfLocal();
  // With the visitors absent, the local side gains 2 ranking points and 20 scored points over the
  // baseline.
  assert.deepEqual([after.rankingPoints - before.rankingPoints, after.pointsScored - before.pointsScored], [2, 20]);
});

test('writes are refused to other clubs, to other teams and under a foreign organizer', async () => {
  const [own, official] = [await finishedGameOf('15'), await finishedGameOf('11')];
  // The two rows with status 400 use a user who may schedule, so they get past the permission
  // check and fail on the body: first on an organizer other than the group's, then on a team
  // playing itself. The row with 200 sends the same game unchanged and shows that it is otherwise
  // accepted.
  for (const [username, verb, path, body, status] of [
    ['adm2', 'PUT', `/games/${own.id}`, own, 403],
    ['coa1', 'PUT', `/games/${own.id}`, own, 403],
    ['adm1', 'PUT', `/games/${official.id}`, official, 403],
    ['adm1', 'DELETE', `/games/${official.id}`, undefined, 403],
    ['pla1', 'POST', '/games', own, 403],
    ['adm1', 'POST', '/games', { ...own, organizationId: '42' }, 400],
    ['adm1', 'POST', '/games', { ...own, visitorTeamId: own.localTeamId }, 400],
    ['adm1', 'POST', '/games', own, 200],
    ['adm2', 'DELETE', '/clubs/2/stadiums/51', undefined, 403],
    ['adm2', 'POST', '/clubs/2/maps/creation', { id: '51', name: 'A', address: 'B', latitude: 1, longitude: 1 }, 404],
  ] as const) {
    assert.equal((await callAs(username, verb, path, body)).status, status, `${username} ${verb} ${path}`);
  }
});
