import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { after, before } from 'node:test';
import { createApp } from './app.ts';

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
