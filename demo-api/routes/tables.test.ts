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
  assert.equal(found.count, answer.value.length);

  const players = { queries: { userRole_roleId: ['7'], petitionRole: ['2'] } };
  const [all, own] = [await read('adm1', players), await read('coa1', players)];
  assert.equal(all.rows.length, 5);
  assert.ok(all.count > own.count && own.count >= 10, `${all.count} and ${own.count}`);
});
