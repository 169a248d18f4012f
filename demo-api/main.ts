import { createServer } from 'node:http';
import type { Server } from 'node:http';
import { createApp } from './core/app.ts';
import { demoAccounts } from './data/people.ts';
import { apiUrl, demoPassword } from './settings.ts';

const app = await createApp();
/** Another port lets a second one run beside the first. */
const port = Number(process.env['PORT'] ?? apiUrl.port);

/** Reachable from this machine only, by both of the addresses that "localhost" stands for. */
const listen = (address: string) =>
  new Promise<Server>((done, failed) => {
    const server = createServer(app);
    server.once('error', failed);
    server.listen(port, address, () => done(server));
  });
await listen('127.0.0.1');
await listen('::1').catch((error: NodeJS.ErrnoException) => {
  if (error.code === 'EADDRINUSE') throw error;
});

const width = Math.max(...demoAccounts.map(({ username }) => username.length));
const origin = `http://localhost:${port}`;
console.log(`
Demo API at ${origin}, tools at ${origin}/dev

${demoAccounts.map(({ username, about }) => `  ${username.padEnd(width)}  ${about}`).join('\n')}

Everyone signs in with the password ${demoPassword}
`);
