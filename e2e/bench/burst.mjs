// Lets many visitors ask a build of the rendering server for a page in the same moment, as after a push message to a big
// club. Start the demo API, then:
//   node e2e/bench/burst.mjs dist/club 500 /es
// "/es?visitor=%" asks for a page of their own for each. The server gets the heap that docs/deploy.md recommends. Linux only.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { get } from 'node:http';

const [build = 'dist/club', visitors = '500', path = '/es'] = process.argv.slice(2);
const port = 4340;

/** Returns the status, or 0 if the connection was lost, and the seconds until the whole page was there. */
function visit(_, number = 0) {
  const start = performance.now();
  return new Promise((resolve) => {
    const end = (status) => resolve({ status, seconds: (performance.now() - start) / 1000 });
    const headers = { 'Accept-Encoding': 'gzip, br' };
    get({ port, path: path.replace('%', number), headers, agent: false }, (response) => {
      response.resume().on('end', () => end(response.statusCode));
      response.on('error', () => end(0));
    }).on('error', () => end(0));
  });
}

const server = spawn('node', ['--max-old-space-size=512', `${build}/server/server.mjs`], {
  env: { ...process.env, PORT: String(port) },
});
try {
  await once(server.stdout, 'data');
  server.stdout.resume();
  server.stderr.resume();
  // Its first pages load scripts and are slow.
  for (let page = 0; page < 20; page++) await visit();

  let memory = 0;
  const watch = setInterval(() => {
    // A server that has run out of memory is gone.
    if (server.exitCode !== null || server.signalCode) return clearInterval(watch);
    memory = /VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${server.pid}/status`, 'utf8'))?.[1] ?? memory;
  }, 100);
  const visits = await Promise.all(Array.from({ length: Number(visitors) }, visit));
  clearInterval(watch);
  const waits = (statuses) => visits.filter(({ status }) => statuses(status)).map(({ seconds }) => seconds);
  const answered = waits((status) => status >= 200 && status < 400);
  const longest = (seconds) => `${Math.max(0, ...seconds).toFixed(1)} s`;
  console.log(`${visitors} visitors of ${path}, ${build}`);
  console.log(`answered ${answered.length}, the last after ${longest(answered)}`);
  const refused = waits((status) => status >= 400);
  console.log(`refused ${refused.length}, the last after ${longest(refused)}`);
  console.log(`lost ${waits((status) => !status).length}; highest memory ${Math.round(memory / 1024)} MB`);
} finally {
  server.kill('SIGKILL');
}
