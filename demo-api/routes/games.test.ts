import assert from 'node:assert/strict';
import { test } from 'node:test';
import { readAsVisitor } from '../core/harness.ts';
import { weekOf } from '../domain/games.ts';

test('a first load without games gives the nearest week that has some', async () => {
  const next = weekOf(new Date(Date.now() + 7 * 86_400_000));
  const window = `/games?clubId=1&from=${next.from.toISOString()}&to=${next.to.toISOString()}`;
  assert.deepEqual((await readAsVisitor(`${window}&firstLoad=false`)).games, []);
  const { games, from, to } = await readAsVisitor(`${window}&firstLoad=true`);
  assert.ok(games.length);
  assert.ok(from > next.from.toISOString());
  for (const { date } of games) assert.ok(date >= from && date <= to);
});
