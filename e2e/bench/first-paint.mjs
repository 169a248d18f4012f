// Measures the first visit of public pages on a slow phone, for the scripts beside it that name the pages.

export const origin = `http://localhost:${process.env.PORT ?? 4300}`;
export const median = (values) => Math.round(values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]);

async function firstVisit(browser, path) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'es-ES' });
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const slow4G = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000 };
  await session.send('Network.emulateNetworkConditions', slow4G);
  await page.goto(origin + path, { waitUntil: 'networkidle' });
  const figures = await page.evaluate(() => {
    const entriesOf = (type) => {
      const observer = new PerformanceObserver(() => undefined);
      observer.observe({ type, buffered: true });
      return observer.takeRecords();
    };
    const shift = entriesOf('layout-shift').reduce((sum, { value }) => sum + value, 0);
    return { paint: entriesOf('largest-contentful-paint').at(-1).startTime, shift };
  });
  await page.close();
  return figures;
}

/** Prints the largest paint and the layout shift of each page, from three visits. */
export async function reportFirstPaint(browser, paths) {
  for (const path of paths) {
    const visits = [await firstVisit(browser, path), await firstVisit(browser, path), await firstVisit(browser, path)];
    const shift = Math.max(...visits.map((visit) => visit.shift)).toFixed(3);
    console.log(`${path}: largest paint ${median(visits.map(({ paint }) => paint))} ms, layout shift ${shift}`);
  }
}
