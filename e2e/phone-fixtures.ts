import express from 'express';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { test as base } from './fixtures.ts';
import { NativeSide } from './native-side.ts';

const root = 'dist/phone/browser';

/** Runs a test in the phone build, on a phone's screen, with a stand-in for the native side. */
export const test = base.extend<{ native: NativeSide }>({
  viewport: { width: 390, height: 844 },
  hasTouch: true,

  /** Serves the folder as a web view does. The host is not the club's, so a link built on it shows up. */
  // eslint-disable-next-line no-empty-pattern
  baseURL: async ({}, use) => {
    if (!existsSync(root)) throw new Error('The phone build is missing: run "npm run build:all".');
    const server = express()
      .use(express.static(root), (_request, response) => response.sendFile('index.html', { root }))
      .listen(0);
    await once(server, 'listening');
    await use(`http://phone.localhost:${(server.address() as AddressInfo).port}`);
    server.close();
  },

  native: [
    async ({ page }, use) => {
      const native = new NativeSide(page);
      await native.install();
      await use(native);
    },
    { auto: true },
  ],
});
