import { defineConfig } from '@playwright/test';
import { spawnSync } from 'node:child_process';
import { clubTimeZone } from './demo-api/settings.ts';
import { browserOptions } from './e2e/chromium.ts';
import './e2e/moved-clock.ts';

/** Only the tests use this port: a rendering server started by hand would not forward their worlds. */
const port = 4310;

const isMoved = !!(process.env['ZONE'] || process.env['TODAY']);

const browser = await browserOptions();
/**
 * A test's pages live for seconds, so it costs more than it gains to compile scripts ahead, or anew to run faster. Their tab
 * stays, and without a limit (in MB) it would gather a gigabyte of former pages, which costs an eighth of all time. A process
 * of its own for the network costs a twentieth. The test runner itself sets PaintHolding and CDPScreenshotNewSurface, but
 * these lists replace its own. RenderDocument stays on, although it costs a tenth: while it was off, a page now and then
 * stopped drawing.
 */
const forShortVisits = [
  '--disable-features=ScriptStreaming,PaintHolding',
  '--enable-features=CDPScreenshotNewSurface,NetworkServiceInProcess2',
  '--js-flags=--no-turbofan --no-maglev --max-old-space-size=300',
];

// In CI each worker keeps itself and its browser on a core of its own, since on a virtual machine it is dear to wake up
// another core. Where there is no `taskset`, they stay free.
const worker = process.env['CI'] && process.env['TEST_PARALLEL_INDEX'];
if (worker) spawnSync('taskset', ['--all-tasks', '--cpu-list', '--pid', worker, String(process.pid)]);

/** Runs the built application in a real browser. Each test has its own copy of the demo data (e2e/fixtures.ts). */
export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  fullyParallel: true,
  workers: process.env['CI'] ? '100%' : undefined,
  retries: process.env['CI'] ? 2 : 0,
  // The limits are generous because the machine may be busy; a passing test never waits for them.
  timeout: 90_000,
  expect: { timeout: 15_000 },
  reporter: [['list']],
  use: {
    // A tab of its own for each test would cost a quarter more, since only the same one keeps the compiled scripts.
    // Playwright empties it between two tests, but keeps what a session of the developer tools has set until it is detached.
    reuseContext: true,
    baseURL: `http://localhost:${port}`,
    viewport: { width: 1280, height: 800 },
    locale: 'es-ES',
    timezoneId: clubTimeZone,
    launchOptions: { ...browser, args: [...browser.args, ...forShortVisits] },
    // Chromium treats a page that a test fulfils as a public one, which needs this permission to call localhost.
    permissions: ['local-network-access'],
    // A trace costs half as much as its test, so only retries have one. To see why a test fails, add `--trace on`.
    trace: { mode: 'on-first-retry', screenshots: false },
  },
  projects: [
    // The longest tests start first, so that none of them runs alone at the end. A trace of some hundred screens would take
    // longer than the walk, whose faults name their links.
    { name: 'walks', testMatch: '**/*menus.spec.ts', use: { trace: 'off' } },
    { name: 'steps', testIgnore: '**/*menus.spec.ts' },
  ],
  webServer: [
    {
      command: 'node --import ./e2e/moved-clock.ts demo-api/main.ts',
      url: 'http://localhost:4201/dev',
      reuseExistingServer: !process.env['CI'] && !isMoved,
      stdout: 'ignore',
    },
    {
      command: 'node --import ./e2e/moved-clock.ts --import ./e2e/forward-world.ts dist/club/server/server.mjs',
      // A rendering server stands anywhere, so no page may depend on its time zone.
      env: { PORT: String(port), TZ: 'UTC' },
      url: `http://localhost:${port}/assets/img/icon.png`,
      // The server logs every call that a test makes fail.
      stderr: 'ignore',
      reuseExistingServer: !process.env['CI'] && !isMoved,
    },
  ],
});
