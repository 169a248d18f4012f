// node scripts/shot.mjs <address> <name> [user] : pictures of a page, 390 and 1280 pixels wide, into tmp/
import { chromium } from '@playwright/test';
import { mkdirSync } from 'node:fs';
import { browserOptions } from '../e2e/chromium.ts';

const [address, name = 'page', user] = process.argv.slice(2);
mkdirSync('tmp', { recursive: true });
const browser = await chromium.launch(await browserOptions());
for (const width of [390, 1280]) {
  const page = await browser.newPage({ viewport: { width, height: width === 390 ? 844 : 800 } });
  page.on('console', (message) => message.type() === 'error' && console.log(width, message.text()));
  page.on('pageerror', (error) => console.log(width, String(error)));
  await page.goto(address, { waitUntil: 'networkidle' });
  if (user) throw new Error('sign-in comes with its page');
  await page.waitForTimeout(1200);
  await page.screenshot({ path: `tmp/${name}-${width}.png`, fullPage: true });
  console.log(width, page.url(), await page.title());
  await page.close();
}
await browser.close();
