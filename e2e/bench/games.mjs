// `node e2e/bench/games.mjs` measures the largest paint of the games pages on a slow phone, and the time that the list
// takes to draw a month of 300 games. The demo API and the built server must be running, the latter on PORT (4300).
import { chromium } from '@playwright/test';
import { browserOptions } from '../chromium.ts';
import { median, origin, reportFirstPaint } from './first-paint.mjs';

const browser = await chromium.launch(await browserOptions());

await reportFirstPaint(browser, ['/es/games', '/es/games/20001/competition', '/es/competitions/standings']);

// The list draws whatever its window holds, so each week stands in for a month and gets 300 games.
const page = await browser.newPage({ viewport: { width: 1280, height: 800 }, locale: 'es-ES' });
await page.goto(`${origin}/es/games`, { waitUntil: 'networkidle' });
await page.route(/\/games\?.*firstLoad/, async (route) => {
  const url = new URL(route.request().url());
  const from = Date.parse(url.searchParams.get('from'));
  for (const key of ['from', 'to']) url.searchParams.delete(key);
  const response = await route.fetch({ url: url.href });
  const [game] = (await response.json()).games;
  const games = Array.from({ length: 300 }, (_, index) => ({
    ...game,
    id: String(from + index),
    date: new Date(from + index * 30 * 60_000).toISOString(),
  }));
  await route.fulfill({ response, json: { games } });
});
const times = [];
for (let round = 0; round < 5; round++) {
  times.push(
    await page.evaluate(async () => {
      const frame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
      performance.clearResourceTimings();
      document.querySelector('app-window-bar > button:last-child').click();
      do await frame();
      while (document.querySelectorAll('app-games-game').length < 300);
      const request = performance.getEntriesByType('resource').find(({ name }) => name.includes('firstLoad'));
      return performance.now() - request.responseEnd;
    }),
  );
}
console.log(`300 games: drawn ${median(times)} ms after the response`);
await browser.close();
