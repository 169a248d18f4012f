/*
 * Tests what the user lookup shows to different callers, and that blocking and deleting take
 * effect. Each test sends its change as a request and reads the result back through the same
 * lookup.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, tokenOf } from '../core/harness.ts';

test('shows outsiders neither the names of a private profile nor anybody’s private data', async () => {
  const [token, outsider] = [tokenOf('pla1'), tokenOf('coa2')];
  const read = async (as = '') =>
    (await call('GET', '/users?username=pla1&clubId=1&expands=address,club', { token: as })).answer[0];
  assert.ok((await read(token)).userAddress.length);
  assert.equal((await read(outsider)).firstName, 'Vega');
  assert.equal((await read(outsider)).email, undefined);
  assert.equal((await read(outsider)).birthdate, undefined);
  await call('PATCH', '/users/1006', { token, body: { dataPrivacy: true } });
  // deepEqual rejects extra fields, so this also proves that the names are gone. The username is
  // the text 'undefined', not a missing value.
  assert.deepEqual(await read(), { id: '1006', username: 'undefined', dataPrivacy: true });
});

test('blocks several people only if every one of them is in the club', async () => {
  const token = tokenOf('adm1');
  const block = (...ids: string[]) =>
    call('POST', '/clubs/1/users', { token, body: { ids, data: ids.map((id) => ({ id, locked: true })) } });
  const statusOf = async () => (await call('GET', '/users?username=fan1&clubId=1', { token })).answer[0].lockedStatus;
  const before = await statusOf();
  // Of these two ids, 999999 is not in the club. The unchanged status below shows that 1010 was
  // not blocked either.
  assert.equal((await block('1010', '999999')).status, 404);
  assert.equal(await statusOf(), before);
  assert.equal((await block('1010')).status, 200);
  assert.equal(await statusOf(), 3);
});

test('serves no page of somebody whom their only club has deleted', async () => {
  const page = async () => (await call('GET', '/users?username=fan1')).answer;
  // Shows that the page exists beforehand, so that the empty list below can be put down to the
  // deletion.
  assert.equal((await page()).length, 1);
  await call('PATCH', '/users/1010', { token: tokenOf('adm1'), body: { clubId: '1', deletedAt: true } });
  assert.deepEqual(await page(), []);
});
