// Runs the demo API and the development server side by side; both end together.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as pause } from 'node:timers/promises';
import { parseArgs } from 'node:util';

const { port = '4200' } = parseArgs({ options: { port: { type: 'string' } }, strict: false }).values;
const address = `http://localhost:${port}`;
const children = [];

function stop(code) {
  for (const child of children) child.kill();
  process.exit(code);
}

/** Runs a script with this very Node: Windows cannot start the `ng` command without a shell. */
function run(args, stdout) {
  const child = spawn(process.execPath, args, { stdio: ['inherit', stdout, 'inherit'] });
  child.on('exit', (code) => stop(code ?? 0));
  children.push(child);
  return child;
}

async function untilPageAnswers() {
  while (!(await fetch(address).catch(() => null))) await pause(500);
}

process.on('SIGINT', () => stop(0));
process.on('SIGTERM', () => stop(0));

// The demo API's greeting is held back, so that the build's output does not push it off the screen.
const api = run(['demo-api/main.ts'], 'pipe');
await once(api.stdout, 'readable');
run(['node_modules/@angular/cli/bin/ng.js', 'serve', ...process.argv.slice(2)], 'inherit');
await untilPageAnswers();
console.log(`\nThe application is at ${address} (other clubs: club2.localhost and club3.localhost, same port)`);
api.stdout.pipe(process.stdout);
