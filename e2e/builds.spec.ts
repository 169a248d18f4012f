/*
 * These tests run the finished builds and not the development server, so "npm run build:all" must
 * have been run before. One starts the server of the single-club build as a process of its own,
 * through the `baseURL` fixture, and visits it under another club's host. The other starts no
 * server and searches the built files for traces of the native bridge.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { globSync, readFileSync } from 'node:fs';
import { demoPassword, expect, test as base } from './fixtures.ts';

/**
 * Parallel workers add their index to this port, so the first uses 4311 and the second 4312.
 */
const port = 4311;

/** The single-club build is reached under another club's host, so only the id given at build time can name the club. */
const test = base.extend({
  // eslint-disable-next-line no-empty-pattern
  baseURL: async ({}, use, { parallelIndex }) => {
    const PORT = String(port + parallelIndex);
    const server = spawn(
      process.execPath,
      ['--import', './e2e/forward-world.ts', 'dist/single-club/server/server.mjs'],
      {
        env: { ...process.env, PORT },
        stdio: ['ignore', 'pipe', 'inherit'],
      },
    );
    // The promise is made at once, so that an exit during the start is not missed.
    const exit = once(server, 'exit');
    // The first output counts as the sign that the server is ready. The exit takes part in the
    // race because a server that fails without a word would otherwise keep the test waiting until
    // its time is over.
    await Promise.race([once(server.stdout, 'data'), exit]);
    if (server.exitCode !== null) throw new Error('The single-club build did not start: run "npm run build:all".');
    await use(`http://club2.localhost:${PORT}`);
    // The exit is awaited so that the port is free again when the next test of this worker starts
    // its own server.
    server.kill();
    await exit;
  },
});

test('the single-club build renders its club, and its home asks for a sign-in', async ({ page }) => {
  const response = await page.goto('/es/static/politica-de-privacidad');
  // The text of the response is what the server sent, before any script of the page has run, so
  // the club's name in it proves the rendering.
  expect(await response!.text()).toMatch(/<title>[^<]*Valmarín/);

  await page.goto('/');
  await expect(page).toHaveURL(/\/es\/auth\/login$/);
  await page.getByRole('textbox', { name: 'Nombre de usuario' }).fill('pla1');
  await page.getByRole('textbox', { name: 'Contraseña' }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('article').first()).toBeVisible();

  // The rendering server does not know the session, and must not send a member back to the sign-in page.
  for (const address of ['/es', '/', '/es/no/such/page']) {
    await page.goto(address);
    await expect(page.getByRole('article').first(), address).toBeVisible();
    await expect(page).toHaveURL(/\/es$/);
  }
});

base('the native bridge is in the phone build and in no other', () => {
  const holdsBridge = (build: string) => {
    const files = globSync(`dist/${build}/**/*.{js,mjs,html,txt}`);
    // Without this check a build that is missing would pass as one without the bridge.
    expect(files, `files of ${build}`).not.toEqual([]);
    return files.some((file) => /capacitor|androidBridge/i.test(readFileSync(file, 'utf8')));
  };
  // The filter keeps the builds that hold a trace, so one comparison covers both the presence and
  // the two absences.
  expect(['club', 'single-club', 'phone'].filter(holdsBridge)).toEqual(['phone']);
});
