// The demo platform and the application, side by side; both end together.
import { spawn } from 'node:child_process';

const children = [
  spawn('node', ['demo-api/main.ts'], { stdio: 'inherit' }),
  spawn('ng', ['serve', ...process.argv.slice(2)], { stdio: 'inherit' }),
];
const stop = (code) => {
  for (const child of children) child.kill();
  process.exit(code);
};
for (const child of children) child.on('exit', (code) => stop(code ?? 0));
process.on('SIGINT', () => stop(0));
process.on('SIGTERM', () => stop(0));
