import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { apiUrl, expect, holdFiles, test } from './fixtures.ts';

/**
 * The application's own bytes that a phone fetches for a first page: page with its styles, scripts, texts and fonts. A page that
 * misses a text among those for visitors fetches the whole catalogue, which no budget allows. Each budget leaves one or
 * two kilobytes for what varies from build to build.
 */
const budgets = {
  '/es': 311_500,
  '/es/content/pages/51': 281_000,
  '/es/games': 307_000,
  '/es/games/20001/competition': 303_500,
  '/es/games/20001/map': 342_500,
  '/es/competitions/standings': 296_500,
  '/es/registrations/public/list': 324_000,
  '/es/registrations/public/1101': 334_000,
};

test.use({ reuseContext: false, viewport: { width: 390, height: 844 } });

/** The page's content is the last to come alive; Angular then takes its marks away. Bars that nobody sees keep theirs. */
async function openPage(page: Page, url = '/es'): Promise<void> {
  await page.goto(url);
  await expect(page.locator('main [ngb]')).toHaveCount(0);
  await page.waitForLoadState('networkidle');
}

for (const [url, budget] of Object.entries(budgets)) {
  test(`a first visit to ${url} stays within its weight`, async ({ page }) => {
    const weights: Record<string, number> = { document: 0, script: 0, font: 0 };
    const weighing: Promise<unknown>[] = [];
    page.on('requestfinished', (request) => {
      const kind = request.resourceType();
      if (kind in weights) weighing.push(request.sizes().then((sizes) => (weights[kind] += sizes.responseBodySize)));
    });
    await openPage(page, url);
    // On a busy machine the last scripts are asked for after a pause.
    for (let known = -1; known < weighing.length; await page.waitForTimeout(1000)) known = weighing.length;
    page.removeAllListeners('requestfinished');
    await Promise.all(weighing);

    const total = Object.values(weights).reduce((sum, size) => sum + size);
    console.log(`First visit to ${url}: ${total} bytes, ${JSON.stringify(weights)}`);
    expect(Object.values(weights)).not.toContain(0);
    expect(total).toBeLessThan(budget);
  });
}

test('the home has few elements and is laid out few times, which is what a slow phone waits for', async ({ page }) => {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Performance.enable');
  await openPage(page);
  const { metrics } = await devTools.send('Performance.getMetrics');
  const layouts = metrics.find(({ name }) => name === 'LayoutCount')!.value;
  const elements = await page.locator('*').count();
  const comments = await page.locator('app-publication-comments li').count();
  console.log(`The home has ${elements} elements, ${comments} comments, and was laid out ${layouts} times`);
  // The demo has more comments at some hours than at others.
  expect(elements).toBeLessThan(460 + 11 * comments);
  expect(layouts).toBeLessThan(30);
});

test('a signed-in start asks nothing twice, and asks for the rights beside the club', async ({ page, signIn }) => {
  await signIn('adm1');
  const rightsAsked = page.waitForRequest(/\/permissions$/);
  await page.route(`${apiUrl}/clubs/1`, (route) => rightsAsked.then(() => route.continue()));
  const calls: string[] = [];
  page.on('request', (request) => request.resourceType() === 'fetch' && calls.push(request.url()));
  await openPage(page);

  expect(calls.filter((url) => url.includes('/permissions'))).toHaveLength(1);
  expect(calls).toEqual([...new Set(calls)]);
});

test("a link to a team's page in the administration reads the team once", async ({ page, signIn }) => {
  await signIn('adm1');
  const reads: string[] = [];
  page.on('request', (request) => request.url().endsWith('/teams/11') && reads.push(request.method()));
  await page.goto('/es/admin/teams/list/11/injuries');
  await expect(page.locator('app-general-injuries-view')).toBeVisible();
  expect(reads).toEqual(['GET']);
});

test("an address asks for its regions and towns beside the countries' list", async ({ page, signIn }) => {
  await signIn('pla1');
  const townsAsked = page.waitForRequest(/\/regions\/\d+\/cities$/);
  await page.route(/\/newcountries$/, (route) => townsAsked.then(() => route.continue()));
  await page.goto('/es/user/pla1/settings/contact');
  await expect(page.getByRole('combobox', { name: 'País' })).toContainText('España');
  await expect(page.getByRole('combobox', { name: 'Ciudad' })).toBeEnabled();
});

/** The first call is held back until the second one has been sent, which needs nothing of it. */
for (const [user, path, first, second, shown] of [
  [
    'pla1',
    '/es/user/pla1/settings/payment',
    /\/redsys\/user\//,
    /\/transactions$/,
    'app-user-edit-payment .content-row',
  ],
  ['pla1', '/es/user/pla1/settings/general', /\/roles$/, /\/transactions$/, '#roles'],
  ['coa1', '/es/team/11/attendance/e3/create', /\/training\/e3$/, /\/teams\/11\/players$/, '[role=radiogroup]'],
] as const) {
  test(`${path} asks for all that it shows at once`, async ({ page, signIn }) => {
    await signIn(user);
    const secondAsked = page.waitForRequest(second);
    await page.route(first, (route) => secondAsked.then(() => route.continue()));
    await page.goto(path);
    await expect(page.locator(shown).first()).toBeVisible();
  });
}

// The home would not do: which of its lines wrap differently depends on the posts and the dates of the day.
test('the list of registrations keeps its place when the club’s fonts arrive late', async ({ page }) => {
  // The cookie notice would count, too.
  await page.addInitScript(() => localStorage.setItem('cookies_acceptance', JSON.stringify({ status: 'accepted' })));
  // The machine may have none of the fonts that stand in for the club's, so it gets Android's.
  await page.route('**/public/list', async (route) => {
    const response = await route.fetch();
    const html = await response.text();
    const body = html.replaceAll("local('Roboto')", roboto(400)).replaceAll("local('Roboto Bold')", roboto(700));
    await route.fulfill({ response, body });
  });
  const loadFonts = await holdFiles(page, '**/css/fonts/*');
  await page.goto('/es/registrations/public/list', { waitUntil: 'domcontentloaded' });
  await page.waitForFunction(() => performance.getEntriesByName('first-contentful-paint').length);
  const start = await page.evaluate(() => performance.now());
  loadFonts();
  await page.waitForLoadState('networkidle');

  const shift = await page.evaluate((start) => {
    const observer = new PerformanceObserver(() => undefined);
    observer.observe({ type: 'layout-shift', buffered: true });
    const shifts = observer.takeRecords() as (PerformanceEntry & { value: number })[];
    return shifts.reduce((sum, { startTime, value }) => (startTime < start ? sum : sum + value), 0);
  }, start);
  expect(shift).toBeLessThan(0.02);
});

function roboto(weight: number): string {
  const file = readFileSync(`node_modules/@fontsource/roboto/files/roboto-latin-${weight}-normal.woff2`);
  return `url(data:font/woff2;base64,${file.toString('base64')})`;
}
