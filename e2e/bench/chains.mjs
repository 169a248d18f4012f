// `node e2e/bench/chains.mjs ORIGIN...` delays each call to the platform, and prints how many calls wait for each other
// until people see what they came for. With one origin, it also names the calls of each wait. The demo API and the built
// servers must be running, with nobody else using them.
//
// A read waits for another only if it needs something from that response, never for what the address, the session or the
// clicked row already tells.
import { chromium } from '@playwright/test';
import { deployment } from '../../src/environments/deployment.ts';
import { browserOptions } from '../chromium.ts';
import { hydration } from '../fixtures.ts';

const origins = process.argv.slice(2);
/** In milliseconds. A page is drawn in less, and so before the response to a call that nobody waits for. */
const delay = 2000;
if (!origins.length) origins.push('http://localhost:4300');

/** The first load of an address, or a tap in an open page. */
const tasks = {
  'home of a typed domain': { path: '/' },
  'post, first load': { path: '/es/publication/7056' },
  'team, first load': { path: '/es/team/11' },
  'team, tap': { path: '/es/team/select', tap: 'main a[href*="/team/"]', shown: 'app-team-home .content-row' },
  'game, first load': { path: '/es/games/20001' },
  'game, tap': {
    path: '/es/games',
    tap: 'main a[href*="/games/"]',
    shown: 'app-game-competition, app-game-stadistics',
  },
  'games, first load': { path: '/es/games' },
  'standings, first load': { path: '/es/competitions/standings' },
  'standings, short address': { path: '/es/competitions' },
  'own payments, tap': {
    ...{ user: 'pla1', path: '/es/user/pla1/settings/general' },
    ...{ tap: 'button:has-text("Movimientos")', shown: 'app-user-edit-payment .content-row' },
  },
  'a coach opens a sheet': {
    ...{ user: 'coa1', path: '/es/team/11/attendance/e3/view' },
    ...{ tap: 'a:has-text("Pasar lista")', shown: 'app-team-attendance-create [role=radiogroup]' },
  },
  'open a person': {
    ...{ user: 'adm1', path: '/es/admin/users/database/full' },
    ...{ tap: '.content-row button:has-text("Vega")', shown: 'app-payment-summary button:has-text("€")' },
  },
  'open a validation': {
    ...{ user: 'adm1', path: '/es/admin/registrations/requests' },
    ...{ tap: 'button:has-text("Validar")', shown: 'app-applicant-step button:has-text("Crear usuario")' },
  },
};

async function dev(method, path, body) {
  const headers = { 'Content-Type': 'application/json' };
  return (await fetch(`${deployment.api.URL}/dev/${path}`, { method, headers, body: JSON.stringify(body) })).json();
}

/** Returns the paths of the calls, in groups: each begins when the first response to the one before can have arrived. */
function waits(requests) {
  const calls = requests
    .filter(({ path }) => !/^\/assets|\.\w+$/.test(path))
    .map(({ date, ms, path }) => ({ path, start: Date.parse(date) - ms }))
    .sort((a, b) => a.start - b.start);
  const groups = [];
  let next = 0;
  for (const { path, start } of calls) {
    if (start >= next) {
      groups.push([]);
      next = start + delay - 2;
    }
    groups.at(-1).push(path);
  }
  return groups;
}

const browser = await chromium.launch(await browserOptions());

/** Opens the page from which a tap leads on, with all that comes alive under the pointer. */
async function open({ user, path, tap }, baseURL) {
  const session = user && (await dev('POST', 'sessions', { username: user }));
  const page = await browser.newPage({ baseURL, locale: 'es-ES', viewport: { width: 1280, height: 800 } });
  await page.addInitScript((values) => Object.assign(localStorage, values), {
    ...(user && { currentUser: JSON.stringify(session), current_club_id: '1' }),
    cookies_acceptance: JSON.stringify({ status: 'accepted' }),
  });
  await page.goto(path, { waitUntil: 'networkidle' });
  await hydration(page);
  await page.locator(tap).first().hover();
  await page.waitForTimeout(1000);
  return page;
}

async function run(task, origin) {
  const load = () => fetch(origin + task.path);
  // The server loads scripts for its first page.
  const page = task.tap ? await open(task, origin) : await load().then(() => null);
  await dev('POST', 'disturbances', { path: '/*', wait: delay, once: false });
  const start = new Date().toISOString();
  if (!page) await load();
  await page?.locator(task.tap).first().click();
  await page?.locator(task.shown).first().waitFor();
  const { requests } = await dev('GET', 'state');
  await dev('DELETE', 'disturbances');
  await page?.close();
  return waits(requests.filter(({ date }) => date > start));
}

const table = {};
try {
  for (const [name, task] of Object.entries(tasks)) {
    table[name] = {};
    for (const origin of origins) {
      const calls = await run(task, origin);
      table[name][origin] = calls.length;
      if (origins.length === 1) console.log([name, ...calls.map((group) => group.join(' '))].join('\n  '));
    }
  }
  console.table(table);
} finally {
  await dev('DELETE', 'disturbances');
  await browser.close();
}
