/*
 * Checks the user table together with the column filters that feed it. A filter lookup turns a
 * typed name into user ids, and the table then takes those ids as its `surnames` filter.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, tokenOf } from '../core/harness.ts';

test('answers the user table page by page, and a coach only with their own team', async () => {
  const read = async (username: string, filter: object) =>
    (
      await call('POST', '/clubs/1/filter/tableModel/User', {
        token: tokenOf(username),
        body: { limit: 5, offset: 0, filter },
      })
    ).answer;
  const token = tokenOf('adm1');
  const { answer } = await call('GET', '/clubs/1/table/filters?name=User_surnames&value=sahuqui&column=id', { token });
  assert.ok(answer.value.includes('1006'));
  const found = await read('adm1', { queries: { surnames: answer.value }, order: { firstName: 'ASC' } });
  // `count` covers all matches, not just the page of five, so it must equal the number of ids
  // sent.
  assert.equal(found.count, answer.value.length);

  const players = { queries: { userRole_roleId: ['7'], petitionRole: ['2'] } };
  const [all, own] = [await read('adm1', players), await read('coa1', players)];
  assert.equal(all.rows.length, 5);
  assert.ok(all.count > own.count && own.count >= 10, `${all.count} and ${own.count}`);
});

test('finds the payments of somebody who has left the club by their name', async () => {
  const token = tokenOf('adm1');
  const find = async () =>
    (await call('GET', '/clubs/1/table/filters?name=User_slug&value=leo%20ribelles&column=id', { token })).answer.value;
  const before = await find();
  assert.equal(before.length, 2);
  // Only the first of the two people found is marked as deleted.
  await call('PATCH', `/users/${before[0]}`, { token, body: { clubId: '1', deletedAt: true } });
  // Both ids must come back in the same order, although one person has left.
  assert.deepEqual(await find(), before);
});
