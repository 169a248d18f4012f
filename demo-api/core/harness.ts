import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { after, before } from 'node:test';
import { createApp } from './app.ts';
import { openSession } from './session.ts';
import { db } from './store.ts';

/** For tests: the whole server runs at this address while the tests of the file do. */
export let origin: string;

const server = createServer();
before(async () => {
  console.log = () => undefined;
  server.on('request', await createApp());
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
after(() => server.close());

/** Calls the server as one of the demo people. */
export async function callAs(username: string, verb: string, path: string, body?: object) {
  const response = await fetch(origin + path, {
    method: verb,
    headers: {
      'Content-Type': 'application/json',
      Authorization: openSession(db.people.find((person) => person.username === username)!),
    },
    ...(body && { body: JSON.stringify(body) }),
  });
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  return { status: response.status, answer: (await response.json()) as any };
}
