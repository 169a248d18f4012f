import { createServer } from 'node:http';
import type { Server } from 'node:http';
import { createApp } from './core/app.ts';
import { demoAccounts } from './data/people.ts';
import { apiUrl, demoPassword } from './settings.ts';

const app = await createApp();
/** Set PORT to run a second instance. */
const port = Number(process.env['PORT'] ?? apiUrl.port);

/** The API listens on the loopback addresses only, both IPv4 and IPv6. */
const listen = (address: string) =>
  new Promise<Server>((done, failed) => {
    const server = createServer(app);
    server.once('error', (error: NodeJS.ErrnoException) => {
      if (error.code !== 'EADDRINUSE') return failed(error);
      console.error(`Port ${port} is taken: stop what listens there, probably another demo API, and start again.`);
      process.exit(1);
    });
    server.listen(port, address, () => done(server));
  });
await listen('127.0.0.1');
// Not every machine has IPv6.
await listen('::1').catch(() => undefined);

const width = Math.max(...demoAccounts.map(({ username }) => username.length));
const origin = `http://localhost:${port}`;
console.log(`
Demo API at ${origin}, tools at ${origin}/dev

${demoAccounts.map(({ username, about }) => `  ${username.padEnd(width)}  ${about}`).join('\n')}

Everyone signs in with the password ${demoPassword}
`);
