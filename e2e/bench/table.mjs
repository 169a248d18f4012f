// node e2e/bench/table.mjs : how long a table of 10,000 rows and 12 columns takes to answer, in milliseconds
import { chromium } from '@playwright/test';
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { browserOptions } from '../chromium.ts';

const root = fileURLToPath(new URL('../..', import.meta.url));
execFileSync('node_modules/.bin/ng', ['run', 'club:bench'], { cwd: root, stdio: ['ignore', 'ignore', 'inherit'] });

const browser = await chromium.launch(await browserOptions());
const page = await browser.newPage({ viewport: { width: 1280, height: 800 }, locale: 'es-ES' });
page.on('pageerror', (error) => console.error(String(error)));
await page.route('http://bench.localhost/**', (route) => {
  const { pathname } = new URL(route.request().url());
  return route.fulfill({ path: `${root}dist/bench/browser${pathname === '/' ? '/index.html' : pathname}` });
});

await page.addInitScript(() => {
  // A filter waits for a pause in typing: its time begins when that is over.
  const { setTimeout } = window;
  window.setTimeout = (run, delay, ...rest) => {
    const begin = () => {
      window.began = performance.now();
      run(...rest);
    };
    return setTimeout(delay === 1000 ? begin : run, delay, ...rest);
  };

  /** From what the person does until its result is on the screen. */
  window.measure = async (selector, act, shown) => {
    const look = () => document.querySelector(shown)?.textContent;
    const before = look();
    const element = document.querySelector(selector);
    window.began = performance.now();
    if (act === undefined) element.click();
    else {
      element.value = act;
      element.dispatchEvent(new Event('input'));
    }
    while (look() === before) await new Promise((done) => requestAnimationFrame(done));
    // The frame that begins now shows the result; the message arrives when it is painted.
    const { port1, port2 } = new MessageChannel();
    await new Promise((done) => {
      port1.onmessage = done;
      port2.postMessage(null);
    });
    return performance.now() - window.began;
  };
});
await page.goto('http://bench.localhost/');
await page.locator('.content-row').first().waitFor();

const column = (i) => `thead tr:first-child th:nth-child(${i}) .sort`;
const filter = '#filters-row td:nth-child(4) input';
const total = '#zaldek-table-total';
const firstRow = '.content-row';
const actions = {
  'sort texts': [[column(4)], [column(4)], [column(4)]].map(([selector]) => [selector, undefined, firstRow]),
  'sort amounts': [[column(8)], [column(8)], [column(8)]].map(([selector]) => [selector, undefined, firstRow]),
  'type a filter': ['lopez', 'lopez sa', 'munoz', ''].map((typed) => [filter, typed, total]),
  'select all': Array(4).fill(['thead input[type=checkbox]', undefined, 'app-table-header']),
};

console.log(`rows drawn of 10,000: ${await page.locator('.content-row').count()}`);
for (const [name, steps] of Object.entries(actions)) {
  const times = [];
  for (let round = 0; round < 5; round++) {
    for (const step of steps) {
      times.push(await page.evaluate((step) => window.measure(...step), step));
      await page.waitForTimeout(100);
    }
  }
  times.sort((a, b) => a - b);
  const at = (share) => times[Math.floor((times.length - 1) * share)].toFixed(0).padStart(4);
  console.log(`${name.padEnd(14)} median${at(0.5)}   slowest${at(1)}`);
}
await browser.close();
