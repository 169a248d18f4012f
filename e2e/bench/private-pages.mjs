// `node e2e/bench/private-pages.mjs ROUNDS ORIGIN...` compares the first private page on a slow phone between builds that are
// served at several origins. They are visited in turns, so that other load on the machine meets all of them alike. "Cold" is
// a visit after each new version, "warm" one with every script in the cache. Times are in milliseconds, until the first
// rows show. The demo API and the built servers must be running.
import { chromium } from '@playwright/test';
import { deployment } from '../../src/environments/deployment.ts';
import { browserOptions } from '../chromium.ts';

const pages = {
  movements: { user: 'adm1', path: '/es/admin/accounting/transactions', shown: '.content-row' },
  teams: { user: 'adm1', path: '/es/admin/teams', shown: '.content-row' },
  requests: { user: 'adm1', path: '/es/admin/registrations/requests', shown: '.content-row' },
  calendar: { user: 'adm1', path: '/es/admin/calendar', shown: '.calendar-entry' },
  attendance: { user: 'coa1', path: '/es/team/11/attendance/e3/create', shown: 'main [role=radiogroup]' },
};
const [rounds, ...origins] = process.argv.slice(2);
const chosen = process.env.PAGES?.split(' ') ?? Object.keys(pages);
const median = (values) => Math.round(values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]);
const options = await browserOptions();
// A browser that merely ignored a certificate's errors would keep nothing in its cache.
const trusted = process.env.TRUSTED_KEY ? [`--ignore-certificate-errors-spki-list=${process.env.TRUSTED_KEY}`] : [];
const browser = await chromium.launch({ ...options, args: [...options.args, ...trusted] });

async function signIn(username) {
  const headers = { 'Content-Type': 'application/json' };
  const body = JSON.stringify({ username, clubId: '1' });
  return (await fetch(`${deployment.api.URL}/dev/sessions`, { method: 'POST', headers, body })).text();
}

async function load(context, url, shown) {
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: Number(process.env.EMULATED ?? 4) });
  const slow4G = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000 };
  await session.send('Network.emulateNetworkConditions', slow4G);
  await page.goto(url, { waitUntil: 'commit' });
  // The page takes the time by itself, since it may be too busy to be asked.
  const sight = await page.waitForFunction(
    (selector) => document.querySelector(selector)?.checkVisibility() && performance.now(),
    shown,
    { timeout: 60_000 },
  );
  const time = await sight.jsonValue();
  const figures = await page.evaluate(() => {
    const entries = performance.getEntriesByType('resource');
    const scripts = entries.filter(({ name }) => name.endsWith('.js'));
    const size = entries.reduce((sum, { transferSize }) => sum + transferSize, 0);
    return { scripts: scripts.length, kB: size / 1000 };
  });
  if (process.env.WAVES) console.log(await page.evaluate(waves));
  // Some scripts come after the first rows, and the next visit is to find them in the cache, too.
  await page.waitForLoadState('networkidle');
  await page.close();
  return { time, ...figures };
}

/** Lists what the page has loaded, in the order of its end. */
function waves() {
  const line = ({ name, startTime, responseEnd, transferSize }) =>
    [startTime, responseEnd, transferSize].map((value) => String(Math.round(value)).padStart(7)).join('') +
    `  ${name.replace(location.origin, '')}`;
  return performance.getEntriesByType('resource').map(line).join('\n');
}

async function visit({ user, path, shown }, origin) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    locale: 'es-ES',
    timezoneId: deployment.timeZone,
  });
  await context.addInitScript((values) => Object.assign(localStorage, values), {
    currentUser: await signIn(user),
    current_club_id: '1',
    cookies_acceptance: JSON.stringify({ status: 'accepted' }),
  });
  const cold = await load(context, origin + path, shown);
  const warm = await load(context, origin + path, shown);
  await context.close();
  return { cold: cold.time, warm: warm.time, scripts: cold.scripts, kB: cold.kB };
}

const visits = new Map();
for (let round = -1; round < rounds; round++) {
  for (const name of chosen) {
    for (const origin of origins) {
      const figures = await visit(pages[name], origin);
      // The first round warms up the servers.
      const key = `${name} ${origin.replace('http://localhost', '')}`;
      if (round >= 0) visits.set(key, [...(visits.get(key) ?? []), figures]);
    }
  }
}
await browser.close();
console.table(
  Object.fromEntries(
    [...visits].map(([name, figures]) => [
      name,
      Object.fromEntries(Object.keys(figures[0]).map((key) => [key, median(figures.map((figure) => figure[key]))])),
    ]),
  ),
);
