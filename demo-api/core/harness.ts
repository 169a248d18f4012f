import { createCipheriv, pbkdf2Sync, randomBytes } from 'node:crypto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { after, before, beforeEach } from 'node:test';
import { findPerson } from '../domain/people.ts';
import { demoPassword, userKey } from '../settings.ts';
import { createApp } from './app.ts';
import { restartDemo } from './dev.ts';
import { openSession } from './session.ts';

/** A test file that imports this module gets the whole API at this URL, with fresh data for each test. */
export let origin: string;

const server = createServer();
before(async () => {
  console.log = () => undefined;
  server.on('request', await createApp());
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
beforeEach(restartDemo);
after(() => server.close());

/** Calls the API with a token, or as a visitor without one. */
export async function call(verb: string, path: string, { token = '', body }: { token?: string; body?: unknown } = {}) {
  const response = await fetch(origin + path, {
    method: verb,
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: token }) },
    ...(body !== undefined && { body: JSON.stringify(body) }),
  });
  return { status: response.status, answer: await response.json() };
}

/** Calls the API as one of the demo people. */
export const callAs = (username: string, verb: string, path: string, body?: object) =>
  call(verb, path, { token: tokenOf(username), body });

export const tokenOf = (username: string): string => openSession(findPerson(username)!);

export const readAsVisitor = async (path: string) => (await call('GET', path)).answer;

/** Enciphers a password the way the client does. */
export function encipher(text: string) {
  const [salt, iv] = [randomBytes(256), randomBytes(16)];
  const cipher = createCipheriv('aes-256-cbc', pbkdf2Sync(userKey, salt, 999, 32, 'sha512'), iv);
  const ciphertext = cipher.update(text, 'utf8', 'base64') + cipher.final('base64');
  return { salt: salt.toString('hex'), iv: iv.toString('hex'), ciphertext };
}

export const signIn = (username: string, password = demoPassword) =>
  call('POST', '/auth/localEncrypt/token', { body: { credentials: { username, password: encipher(password) } } });
