// `node e2e/bench/visits.mjs ROUNDS ORIGIN...` compares the first visit of public pages on a slow phone between builds that
// are served at several origins. They are visited in turns, so that other load on the machine meets all of them alike.
// "Blocking" sums what each task after the first paint takes beyond 50 ms. Times of tasks are those of the main thread's
// own processor, in milliseconds.
import { chromium } from '@playwright/test';
import { browserOptions } from '../chromium.ts';

const pages = (process.env.PAGES ?? '/es /es/games /es/publication/7056 /es/registrations/public/list').split(' ');
const [rounds, ...origins] = process.argv.slice(2);
const median = (values) => Math.round(values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]);
/** On a busy machine, EMULATED=1 is steadier: the processor is not slowed, but its times are multiplied by four. */
const emulated = Number(process.env.EMULATED ?? 4);
const browser = await chromium.launch(await browserOptions());

/** Returns the events of the page's main thread. */
async function traced(page, action) {
  const devTools = await browser.newBrowserCDPSession();
  const events = [];
  devTools.on('Tracing.dataCollected', ({ value }) => events.push(...value));
  const includedCategories = ['devtools.timeline', 'disabled-by-default-devtools.timeline', 'loading'];
  await devTools.send('Tracing.start', { traceConfig: { includedCategories } });
  await action();
  const isComplete = new Promise((done) => devTools.once('Tracing.tracingComplete', done));
  await devTools.send('Tracing.end');
  await isComplete;
  await devTools.detach();
  const { pid, tid } = events.findLast(({ name }) => name === 'firstContentfulPaint');
  const own = events.filter((event) => event.pid === pid && event.tid === tid);
  return own.map((event) => ({ ...event, time: ((event.tdur ?? 0) / 1000) * (4 / emulated) }));
}

async function visit(url) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'es-ES' });
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: emulated });
  const slow4G = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000 };
  await session.send('Network.emulateNetworkConditions', slow4G);
  const events = await traced(page, async () => {
    // Long enough for all that a page does by itself.
    await Promise.all([page.goto(url), page.waitForTimeout(7000)]);
  });
  const { paint, elements } = await page.evaluate(() => {
    const observer = new PerformanceObserver(() => undefined);
    observer.observe({ type: 'largest-contentful-paint', buffered: true });
    return { paint: observer.takeRecords().at(-1).startTime, elements: document.querySelectorAll('*').length };
  });
  await page.context().close();
  const firstPaint = events.find(({ name }) => name === 'firstContentfulPaint').ts;
  const tasks = events.filter(({ name, dur }) => dur && name === 'RunTask');
  const sum = (list, of = ({ time }) => time) => list.reduce((total, event) => total + of(event), 0);
  const named = (name) => events.filter((event) => event.name === name && event.ph !== 'E');
  return {
    paint,
    blocking: sum(
      tasks.filter(({ ts }) => ts > firstPaint),
      ({ time }) => Math.max(0, time - 50),
    ),
    'longest task': Math.max(...tasks.map(({ time }) => time)),
    work: sum(tasks),
    'layout ms': sum(named('Layout')),
    'styles ms': sum(named('UpdateLayoutTree')),
    layouts: named('Layout').length,
    styles: named('UpdateLayoutTree').length,
    elements,
  };
}

const visits = new Map();
for (let round = -1; round < rounds; round++) {
  for (const path of [...pages, '/robots.txt']) {
    for (const origin of path === '/robots.txt' ? origins.slice(0, 1) : origins) {
      const figures = await visit(origin + path);
      // The first round warms up the servers.
      if (round >= 0) visits.set(`${path} ${origin}`, [...(visits.get(`${path} ${origin}`) ?? []), figures]);
    }
  }
}
await browser.close();
console.table(
  Object.fromEntries(
    [...visits].map(([name, figures]) => [
      name.replace('http://localhost', ''),
      Object.fromEntries(Object.keys(figures[0]).map((key) => [key, median(figures.map((figure) => figure[key]))])),
    ]),
  ),
);
