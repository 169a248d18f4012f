// Builds the three settings side by side for the browser tests, the single-club ones for the first demo club.
import { spawn } from 'node:child_process';
import { once } from 'node:events';

async function run(command, env = {}) {
  const [status] = await once(
    spawn(command, { shell: true, stdio: 'inherit', env: { ...process.env, ...env } }),
    'exit',
  );
  if (status !== 0) process.exitCode = 1;
}

// The default build checks the types of every source file, those of the other two settings included. CI turns the
// disk cache off, so an unchecked build leaves nothing that the checked one would trust.
const unchecked = { NG_BUILD_TYPE_CHECK: '0', CI: '1' };

await Promise.all([
  run('ng build && npm run postbuild'),
  run('node scripts/build-for-club.mjs club 1', unchecked),
  run('node scripts/build-for-club.mjs phone 1', unchecked),
]);
