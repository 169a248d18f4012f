import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call } from './harness.ts';

test('a disturbance ordered under /dev happens once', async () => {
  await call('POST', '/dev/disturbances', { body: { path: '/clubs/*/teams', status: 503 } });
  const statuses = [];
  for (const path of ['/clubs/1', '/clubs/1/teams', '/clubs/1/teams']) statuses.push((await call('GET', path)).status);
  assert.deepEqual(statuses, [200, 503, 200]);
});
