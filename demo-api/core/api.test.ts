/*
 * Sends a table of requests to the demo API and compares each response status with the one its row
 * expects. The rows vary the caller, the club and the body, so that the same request succeeds for
 * one person and is refused for another.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, tokenOf } from './harness.ts';

test('checks rights in the club concerned', async () => {
  // Rows work in contrast: adm1 gets 200 on club 1 but 403 on club 2, where sdm gets 200.
  const cases: [username: string | null, verb: string, path: string, body: unknown, status: number][] = [
    ['adm1', 'PATCH', '/clubs/config/1', { currency: 'USD' }, 200],
    ['adm1', 'PATCH', '/clubs/config/2', { currency: 'USD' }, 403],
    ['sdm', 'PATCH', '/clubs/config/2', { currency: 'USD' }, 200],
    ['pla1', 'PATCH', '/clubs/config/1', { currency: 'USD' }, 403],
    [null, 'PATCH', '/clubs/config/1', { currency: 'USD' }, 401],
    // A club id in the body must not grant rights over a person outside that club.
    ['adm1', 'PATCH', '/users/1011', { clubId: '1', firstName: 'X' }, 403],
    ['adm3', 'PATCH', '/users/1014', { clubId: '3', email: 'x@x.example' }, 403],
    ['coa1', 'PATCH', '/users/1001', { clubId: '1', email: 'x@x.example' }, 403],
    ['coa1', 'PATCH', '/users/1006', { clubId: '1', userClub: { phone1: '600000000' } }, 200],
    ['fan1', 'PATCH', '/users/1006', { clubId: '1', firstName: 'X' }, 403],
    ['tut1', 'PATCH', '/users/1007', { clubId: '1', biography: 'X' }, 200],
    // These calls name no club.
    ['adm1', 'PATCH', '/users/1007', { dataPrivacy: true }, 200],
    ['adm1', 'PATCH', '/users/1011', { dataPrivacy: true }, 403],
    ['coa1', 'PATCH', '/users/1001', { dataPrivacy: true }, 403],
    ['coa1', 'PUT', '/users/1006/logo', { data: 'data:image/png;base64,AAAA' }, 200],
    ['fan1', 'PUT', '/users/1006/logo', { data: 'data:image/png;base64,AAAA' }, 403],
    ['adm1', 'POST', '/clubs/1/users/1010/roles/SDM', {}, 403],
    ['adm1', 'POST', '/clubs/1/users/1011/roles/EDI', {}, 404],
  ];
  // Calls run one at a time in table order, and the first mismatch throws, leaving later rows
  // untried.
  for (const [username, verb, path, body, status] of cases) {
    // A null username means a visitor, whose row expects 401 rather than 403.
    const token = username ? tokenOf(username) : '';
    // The message omits the body, so both adm1 rows for /users/1011 would fail with the same text.
    assert.equal((await call(verb, path, { token, body })).status, status, `${username} ${verb} ${path}`);
  }
});
