// `node e2e/bench/sign-up.mjs [site]` measures the public list and the largest sign-up form on a phone's screen.
// The demo API and the built server must be running.
import { chromium } from '@playwright/test';
import { browserOptions } from '../chromium.ts';
import { inscriptionIds, startAsNew } from '../sign-up-steps.ts';

const [site = 'http://localhost:4300'] = process.argv.slice(2);
// The server's first page is slow, because it loads its own code.
await fetch(`${site}/es/registrations/public/list`);
const browser = await chromium.launch(await browserOptions());
const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'es-ES', baseURL: site });

/**
 * Holds a promise for the size of each finished request. Every report empties the list, so the
 * second figure covers just what the form loaded beyond the public list.
 */
let weighing = [];
page.on('requestfinished', (request) => {
  const kind = request.resourceType();
  if (!['document', 'script', 'stylesheet', 'font'].includes(kind)) return;
  weighing.push(request.sizes().then(({ responseBodySize }) => responseBodySize));
});
async function kilobytesSinceLast() {
  // Gives late scripts and fonts time to finish, since a request joins the list only when it ends.
  await page.waitForTimeout(1500);
  const sizes = await Promise.all(weighing);
  weighing = [];
  return Math.round(sizes.reduce((sum, size) => sum + size, 0) / 1000);
}

await page.goto(`${site}/es/registrations/public/list`, { waitUntil: 'networkidle' });
const largestPaint = await page.evaluate(
  () =>
    new Promise((resolve) => {
      // The paint happened before this observer exists, so buffered asks for the entries already
      // recorded. The browser adds one whenever a larger element appears, which makes the last the
      // largest so far.
      const observer = new PerformanceObserver((list) => resolve(list.getEntries().at(-1).startTime));
      observer.observe({ type: 'largest-contentful-paint', buffered: true });
    }),
);
console.log(`list: ${await kilobytesSinceLast()} kB of own bytes, largest paint after ${Math.round(largestPaint)} ms`);

await startAsNew(page, inscriptionIds.playerFile);
await page.locator('#allergies').waitFor();
console.log(`form: ${await kilobytesSinceLast()} kB more`);

// Seven more rows of fields make the form heavier before typing is measured.
for (let row = 0; row < 7; row++) await page.locator('#brothers .add').click();
await page.locator('#allergies').focus();
const session = await page.context().newCDPSession(page);
await session.send('Performance.enable', { timeDomain: 'threadTicks' });
const workSoFar = async () => {
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'TaskDuration').value * 1000;
};
// Lets the work of adding those rows and moving the focus end, so that it isn't charged to the
// keys.
await page.waitForTimeout(1000);
const text = 'Polen, frutos secos y penicilina';
const before = await workSoFar();
// The pause between keys leaves room for a paint after each one instead of one paint for several.
await page.keyboard.type(text, { delay: 60 });
/**
 * The text has 32 characters, so 160 ms of work in all would be reported as 5.0 ms per key.
 */
const work = ((await workSoFar()) - before) / text.length;
console.log(
  `${await page.locator('app-sign-up-field').count()} fields: ${work.toFixed(1)} ms of work per key stroke, paint included`,
);
await browser.close();
