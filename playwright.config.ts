import { defineConfig } from '@playwright/test';
import { browserOptions } from './e2e/chromium.ts';

const port = 4300;

/** Walk-throughs in a real browser: the built application against the demo API. */
export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  fullyParallel: true,
  workers: process.env['CI'] ? 4 : undefined,
  retries: process.env['CI'] ? 2 : 0,
  // Patient: they wait for what they see, however busy the machine is.
  timeout: 90_000,
  expect: { timeout: 15_000 },
  reporter: [['list']],
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 1280, height: 800 },
    locale: 'es-ES',
    timezoneId: 'Europe/Madrid',
    launchOptions: await browserOptions(),
    // A page that a test answers itself counts as one from outside, which may not call this machine.
    permissions: ['local-network-access'],
    // The page as it was at each step; a film of it would take as much of the machine as the tests.
    trace: { mode: 'retain-on-failure', screenshots: false },
  },
  webServer: [
    {
      command: 'node demo-api/main.ts',
      url: 'http://localhost:4201/dev',
      reuseExistingServer: !process.env['CI'],
      stdout: 'ignore',
    },
    {
      command: 'node dist/club/server/server.mjs',
      env: { PORT: String(port) },
      url: `http://localhost:${port}/assets/img/icon.png`,
      // It tells of every call that a test lets fail.
      stderr: 'ignore',
      reuseExistingServer: !process.env['CI'],
    },
  ],
});
