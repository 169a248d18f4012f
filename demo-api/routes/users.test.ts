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
  assert.deepEqual(await read(), { id: '1006', username: 'undefined', dataPrivacy: true });
});
