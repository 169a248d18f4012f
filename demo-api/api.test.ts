/*
 * Tests the demo API over HTTP, judging it by the answers and mails that a client would get.
 * `call` sends a request and `encipher` prepares a password; `signIn` and `tokenOf` join the two,
 * so that a test can act as a user by name. The state lives in the demo, which is restarted before
 * each test. Within a test the steps build on one another, so their order matters.
 */
import assert from 'node:assert/strict';
import { createCipheriv, pbkdf2Sync, randomBytes } from 'node:crypto';
import { beforeEach, test } from 'node:test';
import { restartDemo } from './core/dev.ts';
import { origin } from './core/harness.ts';
import { sentMails } from './core/mail.ts';
import { demoPassword, userKey } from './settings.ts';

// Tests change passwords, lock an account and order a failure; without the restart these would
// leak into the next test.
beforeEach(restartDemo);

/**
 * The token goes into the header bare, without a scheme such as Bearer. Leaving `body` out sends
 * none, while null would be sent as JSON.
 */
async function call(verb: string, path: string, { token = '', body }: { token?: string; body?: unknown } = {}) {
  // fetch doesn't reject on 401 or 503, so refusals come back as ordinary results to compare. An
  // answer that isn't JSON would make the call throw.
  const response = await fetch(origin + path, {
    method: verb,
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: token }) },
    ...(body !== undefined && { body: JSON.stringify(body) }),
  });
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  return { status: response.status, answer: (await response.json()) as any };
}

/** As the client enciphers a password. */
function encipher(text: string) {
  const [salt, iv] = [randomBytes(256), randomBytes(16)];
  // AES-256 needs the 32-byte key. The rounds and the hash must match those of the deciphering
  // side, or it derives another key.
  const cipher = createCipheriv('aes-256-cbc', pbkdf2Sync(userKey, salt, 999, 32, 'sha512'), iv);
  // Both calls name base64, so Node carries incomplete groups from the first over to the second
  // and the joined text is valid. The 13 UTF-8 bytes of "otra clave ñ" are padded to 16 and give
  // 24 characters.
  const ciphertext = cipher.update(text, 'utf8', 'base64') + cipher.final('base64');
  return { salt: salt.toString('hex'), iv: iv.toString('hex'), ciphertext };
}

const signIn = (username: string, password = demoPassword) =>
  call('POST', '/auth/localEncrypt/token', { body: { credentials: { username, password: encipher(password) } } });
/**
 * Doesn't check the status: after a refused sign-in the result is undefined.
 */
const tokenOf = async (username: string): Promise<string> => (await signIn(username)).answer.token;

test('signs in with the enciphered password, and nobody else', async () => {
  const { status, answer } = await signIn('coa1');
  assert.equal(status, 200);
  assert.deepEqual(answer.user.roles[0].teamRole[0], { teamId: '11' });
  assert.equal(answer.userPermissions.role.PUB, true);
  // Searching the serialized answer finds the word at any depth, as a key or as a value.
  assert.ok(!JSON.stringify(answer).includes('password'));

  for (const [username, password] of [
    ['coa1', 'wrong'],
    ['nobody', demoPassword],
    ['new1', demoPassword],
  ] as const) {
    // The three refusals must be identical, so that the answer doesn't tell an unknown name from a
    // wrong password. new1 is refused even with the demo password.
    assert.deepEqual(await signIn(username, password), { status: 401, answer: { message: 'UNAUTHORIZED' } }, username);
  }
});

test('checks rights in the club concerned', async () => {
  // Null stands for a visitor without a session, who gets 401, where a signed-in user without the
  // right gets 403. The same body brings adm1 200 in club 1 and 403 in club 2, so the club
  // decides. The rows share one demo, and accepted changes stay for later rows.
  const cases: [username: string | null, verb: string, path: string, body: unknown, status: number][] = [
    ['adm1', 'PATCH', '/clubs/config/1', { currency: 'USD' }, 200],
    ['adm1', 'PATCH', '/clubs/config/2', { currency: 'USD' }, 403],
    ['sdm', 'PATCH', '/clubs/config/2', { currency: 'USD' }, 200],
    ['pla1', 'PATCH', '/clubs/config/1', { currency: 'USD' }, 403],
    [null, 'PATCH', '/clubs/config/1', { currency: 'USD' }, 401],
    // The club in the body must not lend rights over someone who does not belong to it.
    ['adm1', 'PATCH', '/users/1011', { clubId: '1', firstName: 'X' }, 403],
    ['adm3', 'PATCH', '/users/1014', { clubId: '3', email: 'x@x.example' }, 403],
    ['coa1', 'PATCH', '/users/1001', { clubId: '1', email: 'x@x.example' }, 403],
    ['coa1', 'PATCH', '/users/1006', { clubId: '1', userClub: { phone1: '600000000' } }, 200],
    ['fan1', 'PATCH', '/users/1006', { clubId: '1', firstName: 'X' }, 403],
    ['tut1', 'PATCH', '/users/1007', { clubId: '1', biography: 'X' }, 200],
    ['adm1', 'POST', '/clubs/1/users/1010/roles/SDM', {}, 403],
    ['adm1', 'POST', '/clubs/1/users/1011/roles/EDI', {}, 404],
  ];
  for (const [username, verb, path, body, status] of cases) {
    const token = username ? await tokenOf(username) : '';
    assert.equal((await call(verb, path, { token, body })).status, status, `${username} ${verb} ${path}`);
  }
});

test('shows outsiders neither the names of a private profile nor anybody’s private data', async () => {
  const [token, outsider] = [await tokenOf('pla1'), await tokenOf('coa2')];
  const read = async (as = '') =>
    (await call('GET', '/users?username=pla1&clubId=1&expands=address,club', { token: as })).answer[0];
  assert.ok((await read(token)).userAddress.length);
  assert.equal((await read(outsider)).firstName, 'Vega');
  assert.equal((await read(outsider)).email, undefined);
  // User 1006 is pla1, who hides the profile here. The reads above need it still open, so they
  // come first.
  await call('PATCH', '/users/1006', { token, body: { dataPrivacy: true } });
  // The comparison is strict: any further field, such as a name, would fail it.
  assert.deepEqual(await read(), { id: '1006', username: 'undefined', dataPrivacy: true });
});

test('a mailed link sets a password once, also when several accounts share the address', async () => {
  // Looks at the first mail in the list, so call it right after the request that sends the mail.
  const queryOfMail = () => Object.fromEntries(new URL(sentMails()[0]!.link!).searchParams);
  await call('POST', '/reset_password_token', { body: { search: 'familia.monzo@correo.example', clubId: '1' } });
  const { token: listToken } = queryOfMail();
  const { answer: accounts } = await call('GET', `/users/fromToken?token=${listToken}`);
  assert.deepEqual(accounts.map(({ username }: { username: string }) => username).sort(), ['twin1', 'twin2']);

  const { id } = accounts[0];
  // The mailed token only lists the accounts; here it is exchanged for one that belongs to the
  // chosen account.
  const { token } = (await call('GET', `/users/fromToken/user/${id}?token=${listToken}`)).answer;
  const setPassword = (user: string) =>
    call('PUT', `/users/${user}/password`, { body: { newPassword: encipher('otra clave ñ'), token } });
  // Tried before the valid use, so the refusal comes from the wrong account and not from a spent
  // token. The same token then works once for its own account and fails when repeated.
  assert.equal((await setPassword(accounts[1].id)).status, 401);
  assert.equal((await setPassword(id)).status, 200);
  assert.equal((await setPassword(id)).status, 401);
  assert.equal((await signIn(accounts[0].username, 'otra clave ñ')).status, 200);
  assert.equal((await signIn(accounts[0].username)).status, 401);
});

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
  assert.deepEqual((await call('PUT', '/clubs/1/newregistration', { body })).answer, { minor: false });
  // The id and token from the sign-up answer may choose a password and ask for the mail, but they
  // don't confirm the account.
  assert.equal((await call('POST', '/clubs/1/registration/validation', { body: account })).status, 401);

  await call('POST', '/clubs/1/registration/mail', { body: { ids: [account.id], token: account.token } });
  assert.equal((await signIn('ana_ruiz', 'secreta')).status, 401);
  const mailed = new URL(sentMails()[0]!.link!).searchParams;
  const validation = { id: mailed.get('tuserId'), token: mailed.get('token') };
  assert.equal((await call('POST', '/clubs/1/registration/validation', { body: validation })).status, 200);
  assert.equal((await signIn('ana_ruiz', 'secreta')).status, 200);
});

test('the account of a child opens by the mail that its guardian gets, not by its own', async () => {
  // Searches by recipient, because the child and the guardian each get a mail.
  const linkTo = (address: string) => {
    const { searchParams } = new URL(sentMails().find(({ to }) => to === address)!.link!);
    return { id: searchParams.get('tuserId'), token: searchParams.get('token') };
  };
  const validate = async (body: object) => (await call('POST', '/clubs/1/registration/validation', { body })).status;
  const own = linkTo('new2@correo.example');
  const signInAsChild = async () => (await signIn('new2', 'secreta')).status;

  await call('PUT', `/users/${own.id}/password`, { body: { newPassword: encipher('secreta'), token: own.token } });
  // The child's own link works at this point. It stops working once the account is locked and
  // validating, which the PATCH below brings about.
  assert.equal(await validate(own), 200);
  const token = (await signIn('new2', 'secreta')).answer.token;
  const completed = { dataProtection: true, locked: true, validating: true, clubId: '1' };
  await call('PATCH', `/users/${own.id}`, { token, body: completed });
  await call('POST', '/clubs/1/registration/mail', { body: { ids: [own.id], token: own.token } });

  // The array runs its calls in order: first the link is tried, then the sign-in that depends on
  // it.
  assert.deepEqual([await validate(own), await signInAsChild()], [401, 401]);
  assert.deepEqual([await validate(linkTo('tut1@correo.example')), await signInAsChild()], [200, 200]);
});

test('answers the user table page by page, and a coach only with their own team', async () => {
  const read = async (username: string, filter: object) =>
    (
      await call('POST', '/clubs/1/filter/tableModel/User', {
        token: await tokenOf(username),
        body: { limit: 5, offset: 0, filter },
      })
    ).answer;
  const token = await tokenOf('adm1');
  const { answer } = await call('GET', '/clubs/1/table/filters?name=User_surnames&value=sahuqui&column=id', { token });
  assert.ok(answer.value.includes('1006'));
  const found = await read('adm1', { queries: { surnames: answer.value }, order: { firstName: 'ASC' } });
  // `count` covers all matches, not just the page of five, so it can be compared with the number
  // of ids found.
  assert.equal(found.count, answer.value.length);

  const players = { queries: { userRole_roleId: ['7'], petitionRole: ['2'] } };
  const [all, own] = [await read('adm1', players), await read('coa1', players)];
  assert.equal(all.rows.length, 5);
  // The lower bound keeps the comparison meaningful: a coach who saw no players at all would pass
  // the first half.
  assert.ok(all.count > own.count && own.count >= 10, `${all.count} and ${own.count}`);
});

test('a disturbance ordered under /dev happens once', async () => {
  await call('POST', '/dev/disturbances', { body: { path: '/clubs/*/teams', status: 503 } });
  const statuses = [];
  // One request at a time, since the order decides who meets the failure. `/clubs/1` doesn't match
  // the pattern and leaves it pending; the first `/clubs/1/teams` gets the 503 and uses it up.
  for (const path of ['/clubs/1', '/clubs/1/teams', '/clubs/1/teams']) statuses.push((await call('GET', path)).status);
  assert.deepEqual(statuses, [200, 503, 200]);
});
