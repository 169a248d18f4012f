/*
 * Drives the /dev controls over HTTP and checks their effect through ordinary API calls. The
 * harness restarts the demo before each test; within a test the order of calls matters, because a
 * call can use up a disturbance or change the data.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, callAs, origin, tokenOf } from './harness.ts';

test('a disturbance ordered under /dev happens once', async () => {
  // `once` defaults to true. The pattern is anchored at both ends, so /clubs/1 passes and the
  // first /clubs/1/teams uses it up.
  await call('POST', '/dev/disturbances', { body: { path: '/clubs/*/teams', status: 503 } });
  const statuses = [];
  for (const path of ['/clubs/1', '/clubs/1/teams', '/clubs/1/teams']) statuses.push((await call('GET', path)).status);
  assert.deepEqual(statuses, [200, 503, 200]);
});

test('the switch for a large club works once, and only until the next reset', async () => {
  const size = async () => {
    const { answer } = await callAs('adm1', 'POST', '/clubs/1/filter/tableModel/User', { limit: 1, offset: 0 });
    return answer.count;
  };
  const ordinary = await size();
  // The second round checks that a grown club stays within the same bounds.
  for (let time = 0; time < 2; time++) {
    await call('POST', '/dev/big-club');
    assert.ok((await size()) > 4_500);
    assert.ok((await size()) < 5_500);
  }
  await call('POST', '/dev/reset');
  assert.equal(await size(), ordinary);
});

test('a page may not send a body that the contract does not know, and the list of requests says why', async () => {
  console.warn = () => undefined;
  const create = async (headers: object) => {
    const sent = { method: 'POST', body: JSON.stringify({ title: 'IVA' }) };
    const all = { 'Content-Type': 'application/json', Authorization: tokenOf('adm1'), ...headers };
    const response = await fetch(`${origin}/clubs/1/accounting/taxes`, { ...sent, headers: all });
    return { status: response.status, fault: (await response.json()).fault };
  };
  const fault = 'new tax: body.percent is missing';
  assert.deepEqual(await create({ Origin: 'http://localhost:4200' }), { status: 400, fault });
  const { requests } = (await call('GET', '/dev/state')).answer;
  // The newest entry comes first, and /dev calls are answered before the logger runs, so entry 0
  // is the refused POST.
  assert.equal(requests[0].fault, fault);
  assert.equal((await create({})).fault, undefined);
});
