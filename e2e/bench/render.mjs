// Compares the processor time that builds of the rendering server need for one page. Start the demo API, then:
//   node e2e/bench/render.mjs /es dist/club ../older/dist/club
// The builds take turns, and each process reports its own time, so other work on the machine affects them alike.
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { median } from './first-paint.mjs';

const [path, ...builds] = process.argv.slice(2);
const [warmUpRounds, rounds, rendersPerRound] = [15, 15, 20];
const reporter = `data:text/javascript,process.on('message', () => process.send(process.cpuUsage()))`;

async function start(build, index) {
  const env = { ...process.env, PORT: 4330 + index };
  const child = fork(`${build}/server/server.mjs`, { env, execArgv: ['--import', reporter], silent: true });
  await once(child.stdout, 'data');
  child.stdout.resume();
  child.stderr.pipe(process.stderr);
  return { build, child, url: `http://localhost:${env.PORT}${path}`, times: [] };
}

async function microsecondsUsed(child) {
  child.send('time');
  const [{ user, system }] = await once(child, 'message');
  return user + system;
}

async function microsecondsPerRender({ child, url }) {
  const before = await microsecondsUsed(child);
  for (let render = 0; render < rendersPerRound; render++) {
    const response = await fetch(url, { headers: { 'Accept-Encoding': 'gzip, br' } });
    if (!response.ok) throw new Error(`${url} answered ${response.status}`);
    await response.arrayBuffer();
  }
  return ((await microsecondsUsed(child)) - before) / rendersPerRound;
}

const servers = await Promise.all(builds.map(start));
try {
  for (let round = -warmUpRounds; round < rounds; round++) {
    for (const server of servers) {
      const time = await microsecondsPerRender(server);
      if (round >= 0) server.times.push(time);
    }
  }
  for (const { build, times } of servers) {
    const mean = times.reduce((sum, time) => sum + time) / times.length;
    console.log(`${build}: mean ${(mean / 1000).toFixed(1)} ms, median ${(median(times) / 1000).toFixed(1)} ms`);
  }
} finally {
  for (const { child } of servers) child.kill();
}
