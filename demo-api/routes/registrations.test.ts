/*
 * Pins how much work the sample data leaves waiting for `adm1`, so a change to that data shows
 * here.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs } from '../core/harness.ts';

test('ten requests and two messages are waiting in the admin area', async () => {
  assert.equal((await callAs('adm1', 'GET', '/clubs/1/inscriptionRequestCount')).answer, 10);
  assert.equal((await callAs('adm1', 'GET', '/clubs/1/club_messages?active=PENDING')).answer.length, 2);
});
