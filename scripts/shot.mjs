// Saves screenshots of a page, 390 and 1280 pixels wide, into tmp/:
//   node scripts/shot.mjs http://localhost:4200/es/admin admin adm1
import { chromium } from '@playwright/test';
import { mkdirSync } from 'node:fs';
import { demoPassword, userKey } from '../demo-api/settings.ts';
import { browserOptions } from '../e2e/chromium.ts';
import { encipher } from '../src/app/core/encipher.ts';
import { deployment } from '../src/environments/deployment.ts';

const [address, name = 'page', username] = process.argv.slice(2);

/**
 * Signs in through the API, which must already be running, and returns the object that is stored
 * as `currentUser`. Permissions sent beside the user take precedence over the user's own.
 */
async function sessionOf(username) {
  const credentials = { username, password: encipher(demoPassword, userKey) };
  const answer = await fetch(`${deployment.api.URL}/auth/localEncrypt/token`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ clubId: '1', credentials }),
  });
  const { token, user, userPermissions } = await answer.json();
  return { token, me: { ...user, permissions: userPermissions ?? user.permissions } };
}

mkdirSync('tmp', { recursive: true });
const browser = await chromium.launch(await browserOptions());
/**
 * Without a username this stays undefined, and the page is shown as to a visitor who has not
 * signed in.
 */
const session = username && JSON.stringify(await sessionOf(username));
for (const width of [390, 1280]) {
  // Each page made this way has its own browser context, so storage is filled anew for each width.
  const page = await browser.newPage({ viewport: { width, height: width === 390 ? 844 : 800 } });
  page.on('console', (message) => message.type() === 'error' && console.log(width, message.text()));
  page.on('pageerror', (error) => console.log(width, String(error)));
  // Runs in the page before its own scripts, so the session is there when the application starts.
  // The function cannot see this script's variables, which is why the session is passed as an
  // argument.
  await page.addInitScript((session) => {
    localStorage.setItem('cookies_acceptance', JSON.stringify({ status: 'accepted' }));
    if (session) {
      localStorage.setItem('currentUser', session);
      localStorage.setItem('current_club_id', '1');
    }
  }, session);
  await page.goto(address, { waitUntil: 'networkidle' });
  // WAIT adds milliseconds for what still changes once the network is quiet.
  await page.waitForTimeout(Number(process.env.WAIT ?? 0));
  await page.screenshot({ path: `tmp/${name}-${width}.png`, fullPage: process.env.FULL === '1' });
  console.log(width, page.url(), await page.title());
  await page.close();
}
await browser.close();
