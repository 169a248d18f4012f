// `node e2e/bench/table.mjs` measures how many milliseconds a table of 10,000 rows and 12 columns takes to respond.
// "Work" is the main thread's own time, which does not depend on other load on the machine.
import { chromium } from '@playwright/test';
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { browserOptions } from '../chromium.ts';

/**
 * From e2e/bench/ two steps up lead to the top folder of the project. The path ends in a slash, so
 * `${root}dist/...` below needs none of its own.
 */
const root = fileURLToPath(new URL('../..', import.meta.url));
execFileSync('node_modules/.bin/ng', ['run', 'club:bench'], { cwd: root, stdio: ['ignore', 'ignore', 'inherit'] });

const browser = await chromium.launch(await browserOptions());
const page = await browser.newPage({ viewport: { width: 1280, height: 800 }, locale: 'es-ES' });
page.on('pageerror', (error) => console.error(String(error)));
// No server listens at this host: the route answers each of its requests from the files just
// built. "/" becomes dist/bench/browser/index.html, and any other path is looked up as it stands.
// The route must be set before the page is opened.
await page.route('http://bench.localhost/**', (route) => {
  const { pathname } = new URL(route.request().url());
  return route.fulfill({ path: `${root}dist/bench/browser${pathname === '/' ? '/index.html' : pathname}` });
});
await page.goto('http://bench.localhost/');
const rows = page.locator('.content-row');
await rows.first().waitFor();
await page.waitForTimeout(1000);
console.log(`rows drawn of 10,000: ${await rows.count()}`);

const session = await page.context().newCDPSession(page);
// With thread ticks the metrics count the processor time of the thread, not the time on the clock.
// The domain has to be enabled before the first reading.
await session.send('Performance.enable', { timeDomain: 'threadTicks' });
const workSoFar = async () => {
  const { metrics } = await session.send('Performance.getMetrics');
  // TaskDuration is a running total in seconds, so only the difference between two readings tells
  // what an action cost.
  return metrics.find(({ name }) => name === 'TaskDuration').value * 1000;
};

// Three clicks on a header sort ascending, descending, then restore the original order.
const sort = (column) =>
  Array(3).fill({ selector: `thead tr:first-child th:nth-child(${column}) .sort`, result: '.content-row' });
const type = (text) => ({ selector: '#filters-row td:nth-child(4) input', text, result: '#zaldek-table-total' });
const actions = {
  'sort texts': sort(4),
  'sort amounts': sort(8),
  'type a filter': ['lopez', 'lopez sa', 'munoz', ''].map(type),
  'select all': Array(4).fill({ selector: 'thead input[type=checkbox]', result: 'app-table-header' }),
};

for (const [name, steps] of Object.entries(actions)) {
  const times = [];
  const before = await workSoFar();
  for (let round = 0; round < 5; round++) {
    for (const step of steps) {
      // The expression is evaluated inside the page, which has to define `measure` itself. The
      // step therefore travels as JSON text.
      times.push(await page.evaluate(`measure(${JSON.stringify(step)})`));
      await page.waitForTimeout(100);
    }
  }
  // The difference also holds what the page does during the pauses of 100 ms. It is divided by the
  // number of steps: "sort texts" has 5 rounds of 3 clicks, so by 15, and the median is the entry
  // at index 7.
  const work = (await workSoFar()) - before;
  times.sort((a, b) => a - b);
  const [median, slowest] = [times[Math.floor(times.length / 2)], times.at(-1)];
  const figure = (value) => value.toFixed(0).padStart(5);
  console.log(
    `${name.padEnd(14)} median${figure(median)}  slowest${figure(slowest)}  work${figure(work / times.length)}`,
  );
}
await browser.close();
