/*
 * Drives the sign-up routes through the harness and checks which token may open an account. The
 * answer to a registration carries a token that completes the account, but activation takes the
 * token from a mailed link, which the tests read out of the recorded mails. For a child who has
 * consented, the token must also come from the guardian's mail.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, encipher, signIn } from '../core/harness.ts';
import { sentMails } from '../core/mail.ts';

test('a new account opens by the mailed link, not by the answer to its sign-up', async () => {
  const person = {
    firstName: 'Ana',
    lastName: 'Ruiz',
    email: 'ana@x.example',
    birthdate: '1999-03-05',
    dataProtection: true,
  };
  const { answer: account } = await call('POST', '/clubs/1/registration', { body: person });
  const body = { ...account, username: 'ana_ruiz', password: encipher('secreta') };
  // The token from the answer is enough to choose a username and password. Ana was born in 1999,
  // so `minor` is false.
  assert.deepEqual((await call('PUT', '/clubs/1/newregistration', { body })).answer, { minor: false });
  // That same token cannot activate the account, because it was made with `mailed: false`.
  assert.equal((await call('POST', '/clubs/1/registration/validation', { body: account })).status, 401);

  await call('POST', '/clubs/1/registration/mail', { body: { ids: [account.id], token: account.token } });
  assert.equal((await signIn('ana_ruiz', 'secreta')).status, 401);
  const mailed = new URL(sentMails()[0].link!).searchParams;
  const validation = { id: mailed.get('tuserId'), token: mailed.get('token') };
  assert.equal((await call('POST', '/clubs/1/registration/validation', { body: validation })).status, 200);
  assert.equal((await signIn('ana_ruiz', 'secreta')).status, 200);
});

test('the account of a child opens by the mail that its guardian gets, not by its own', async () => {
  const linkTo = (address: string) => {
    const { searchParams } = new URL(sentMails().find(({ to }) => to === address)!.link!);
    return { id: searchParams.get('tuserId'), token: searchParams.get('token') };
  };
  const validate = async (body: object) => (await call('POST', '/clubs/1/registration/validation', { body })).status;
  const own = linkTo('new2@correo.example');
  const signInAsChild = async () => (await signIn('new2', 'secreta')).status;

  await call('PUT', `/users/${own.id}/password`, { body: { newPassword: encipher('secreta'), token: own.token } });
  assert.equal(await validate(own), 200);
  // This sign-in has to come before the PATCH and the mail below, after which the child is refused
  // until the guardian's link is used.
  const token = (await signIn('new2', 'secreta')).answer.token;
  const completed = { dataProtection: true, locked: true, validating: true, clubId: '1' };
  await call('PATCH', `/users/${own.id}`, { token, body: completed });
  await call('POST', '/clubs/1/registration/mail', { body: { ids: [own.id], token: own.token } });

  // The array elements run in order, so each sign-in shows the state that the validation before it
  // left behind.
  assert.deepEqual([await validate(own), await signInAsChild()], [401, 401]);
  assert.deepEqual([await validate(linkTo('tut1@correo.example')), await signInAsChild()], [200, 200]);
});
