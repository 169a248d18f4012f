/*
 * Tests signing in and recovering a password through the same calls a client makes. The recovery
 * test is a chain in which each step uses what the one before returned: the mailed token lists the
 * accounts, choosing one gives a second token, and that one sets the password.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, encipher, signIn } from '../core/harness.ts';
import { sentMails } from '../core/mail.ts';
import { demoPassword } from '../settings.ts';

test('signs in with the enciphered password, and nobody else', async () => {
  const { status, answer } = await signIn('coa1');
  assert.equal(status, 200);
  assert.deepEqual(answer.user.roles[0].teamRole[0], { teamId: '11' });
  assert.equal(answer.userPermissions.role.PUB, true);
  // Searches the whole answer as text, so a password field at any depth would be found.
  assert.ok(!JSON.stringify(answer).includes('password'));

  // The three refusals must look alike, so the answer does not tell whether the account exists.
  for (const [username, password] of [
    ['coa1', 'wrong'],
    ['nobody', demoPassword],
    ['new1', demoPassword],
  ] as const) {
    assert.deepEqual(await signIn(username, password), { status: 401, answer: { message: 'UNAUTHORIZED' } }, username);
  }
});

test('a mailed link sets a password once, also when several accounts share the address', async () => {
  // Reads the mail when called, so it has to follow the request that sends it.
  const queryOfMail = () => Object.fromEntries(new URL(sentMails()[0].link!).searchParams);
  await call('POST', '/reset_password_token', { body: { search: 'familia.monzo@correo.example', clubId: '1' } });
  const { token: listToken } = queryOfMail();
  const { answer: accounts } = await call('GET', `/users/fromToken?token=${listToken}`);
  assert.deepEqual(accounts.map(({ username }: { username: string }) => username).sort(), ['twin1', 'twin2']);

  const { id } = accounts[0];
  const { token } = (await call('GET', `/users/fromToken/user/${id}?token=${listToken}`)).answer;
  const setPassword = (user: string) =>
    call('PUT', `/users/${user}/password`, { body: { newPassword: encipher('otra clave ñ'), token } });
  // The token was issued for the first account and must not work for its twin.
  assert.equal((await setPassword(accounts[1].id)).status, 401);
  assert.equal((await setPassword(id)).status, 200);
  // The same call as the line before, now refused because the token has been used.
  assert.equal((await setPassword(id)).status, 401);
  // The space and the ñ also show that enciphering keeps such characters intact.
  assert.equal((await signIn(accounts[0].username, 'otra clave ñ')).status, 200);
  assert.equal((await signIn(accounts[0].username)).status, 401);
});
