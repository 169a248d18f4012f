/*
 * Checks that the two routes for ordering sponsors apply an order as a whole or not at all.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, tokenOf } from '../core/harness.ts';

test('an order that names a deleted category or sponsor changes nothing', async () => {
  const read = async () => (await call('GET', '/clubs/1/sponsors/table')).answer;
  const before = await read();
  const [{ id, children }] = before;
  const gone = { id: '0', order: 1, children: [] };
  // The existing entry comes first with a new order of 99, so a route that wrote before checking
  // the rest would show up in the comparison.
  const orders = {
    'table/category': [{ id, order: 99 }, gone],
    table: [{ id, children: [{ id: children[0].id, order: 99 }] }, gone],
  };
  for (const [path, body] of Object.entries(orders)) {
    const { status } = await call('POST', `/clubs/1/sponsor/${path}`, { token: tokenOf('adm1'), body });
    assert.equal(status, 404);
  }
  assert.deepEqual(await read(), before);
});
