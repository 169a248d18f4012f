// `node e2e/bench/calendar.mjs` measures the script that a team's calendar fetches beyond the team's roster page, and
// the time to draw a month of 400 entries. The demo API and the built server must be running, the latter on PORT (4300).
import { chromium } from '@playwright/test';
import { browserOptions } from '../chromium.ts';
import { median, origin } from './first-paint.mjs';

const browser = await chromium.launch(await browserOptions());
const page = await browser.newPage({ viewport: { width: 1280, height: 800 }, locale: 'es-ES' });

async function scriptsOf(path) {
  // Each visit loads a new document, so the resource entries read below belong to this page alone.
  await page.goto(origin + path, { waitUntil: 'networkidle' });
  return page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .filter(({ name }) => name.endsWith('.js'))
      .map(({ name, encodedBodySize, decodedBodySize }) => ({ name, encodedBodySize, decodedBodySize })),
  );
}

const known = (await scriptsOf('/es/team/11/roster')).map(({ name }) => name);
/**
 * Scripts are compared by their full address, so one that the roster has already loaded does not
 * count for the calendar.
 */
const added = (await scriptsOf('/es/team/11/calendar')).filter(({ name }) => !known.includes(name));
/**
 * `size` is the name of the property to add up, sent or unpacked.
 */
const kB = (size) => Math.round(added.reduce((sum, script) => sum + script[size], 0) / 1000);
console.log(`script of the calendar: ${kB('encodedBodySize')} kB sent, ${kB('decodedBodySize')} kB unpacked`);

// Set only after the script sizes are taken, so those visits got the server's own entries.
await page.route(/optimize\/final/, async (route) => {
  const from = Date.parse(new URL(route.request().url()).searchParams.get('start'));
  const events = Array.from({ length: 400 }, (_, index) => {
    // Entries start two hours apart and last 45 minutes. 400 of them span 800 hours, about 33
    // days, which fills a month.
    const at = (minutes) => ({ dateTime: new Date(from + (index * 120 + minutes) * 60_000).toISOString() });
    return { id: String(index), summary: `From ${from}`, start: at(0), end: at(45) };
  });
  // The real request is still made, and its status and headers are kept: only the body is
  // replaced.
  await route.fulfill({ response: await route.fetch(), json: [{ teamId: '11', googleId: 'bench', events }] });
});
const times = [];
for (let round = 0; round < 5; round++) {
  times.push(
    await page.evaluate(async () => {
      // The timeout inside the frame callback resolves after the browser has had its turn to draw
      // that frame.
      const frame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
      const requests = () => performance.getEntriesByType('resource').filter(({ name }) => name.includes('/clubs/'));
      const isDrawn = () => {
        const feed = requests().find(({ name }) => name.includes('optimize'));
        // Each title carries the start of its period, so entries left from the previous round do
        // not count as drawn. Before the request is listed, the text sought is "From undefined",
        // which no entry has.
        const from = feed && Date.parse(new URL(feed.name).searchParams.get('start'));
        return document.querySelector('.calendar-kit').textContent.includes(`From ${from}`);
      };
      // Without this, `find` would return the request of an earlier round.
      performance.clearResourceTimings();
      document.querySelector('.calendar-bar app-icon-button:nth-child(2) button').click();
      do await frame();
      while (!isDrawn());
      // The text is in the document by now; one more frame lets it reach the screen.
      await frame();
      // Counts from the latest response of the club's calls, so waiting for the network is left
      // out.
      return performance.now() - Math.max(...requests().map(({ responseEnd }) => responseEnd));
    }),
  );
}
// The median of five rounds is the third when sorted, so one slow round does not move it much.
console.log(`400 entries: drawn ${median(times)} ms after the last response`);
await browser.close();
