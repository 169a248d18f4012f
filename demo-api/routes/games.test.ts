/*
 * Checks that the figures of the game, dashboard and user routes agree with each other, and that
 * an empty first load moves to another week. Windows are computed from the current time, so the
 * tests depend on demo games lying around today.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs, readAsVisitor } from '../core/harness.ts';
import { weekOf } from '../domain/games.ts';

test('a first load without games gives the nearest week that has some', async () => {
  const next = weekOf(new Date(Date.now() + 7 * 86_400_000));
  const window = `/games?clubId=1&from=${next.from.toISOString()}&to=${next.to.toISOString()}`;
  // Proves that next week is empty for the club, without which the fallback below would not be
  // tested.
  assert.deepEqual((await readAsVisitor(`${window}&firstLoad=false`)).games, []);
  const { games, from, to } = await readAsVisitor(`${window}&firstLoad=true`);
  assert.ok(games.length);
  // A later start shows that the search went forward. ISO strings in UTC sort like the times they
  // stand for, so comparing text is enough.
  assert.ok(from > next.from.toISOString());
  for (const { date } of games) assert.ok(date >= from && date <= to);
});

test('a week counts the games that a federation organizes, without teams of its own', async () => {
  const { from, to } = weekOf(new Date());
  const { games } = await readAsVisitor(`/games?clubId=3&from=${from.toISOString()}&to=${to.toISOString()}`);
  const { actualWeek } = (await callAs('adm3', 'GET', '/clubs/3/dashboard/competition')).answer;
  assert.ok(games.length);
  // The dashboard counts a game between other clubs once, on the local side, so the two sides add
  // up to the number of listed games.
  assert.equal(actualWeek.local + actualWeek.visitor, games.length);
});

test('the dashboard counts as many users as their list shows', async () => {
  const listed = (await callAs('adm1', 'GET', '/clubs/1/users')).answer;
  const figures = (await callAs('adm1', 'GET', '/clubs/1/stats?type=users')).answer;
  assert.equal(figures.totalUsers, listed.length);
});
