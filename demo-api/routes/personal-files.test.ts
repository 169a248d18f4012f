/*
 * Adds an identity document as one user, reads its stored file name from the last entry of the
 * user's documents, and requests that file as five viewers. The owner, `tut1` and `adm1` get 200,
 * `fan1` and `adm2` get 403, and a request without a token gets 401.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, callAs, origin, tokenOf } from '../core/harness.ts';

test('serves an identity file to its owner, their tutor and the staff only', async () => {
  const userDocumentation = [{ id: '-1', imageDocument: 'data:image/jpeg;base64,AAAA' }];
  await callAs('pla2', 'PATCH', '/users/1007', { userDocumentation });
  const { answer } = await callAs('pla2', 'GET', '/users?username=pla2&expands=documentation');
  const path = `/documentation/${answer[0].userDocumentation.at(-1).imageDocument}`;
  for (const [viewer, status] of Object.entries({ pla2: 200, tut1: 200, adm1: 200, fan1: 403, adm2: 403 })) {
    assert.equal((await fetch(origin + path, { headers: { Authorization: tokenOf(viewer) } })).status, status, viewer);
  }
  assert.equal((await call('GET', path)).status, 401);
});
