// `node e2e/bench/accounting.mjs [origin]` measures the movement list with 10,000 movements, in milliseconds.
// The script needs the demo API and the built application running, and works in a demo world of its own.
import { chromium } from '@playwright/test';
import { gzipSync } from 'node:zlib';
import { worldHeader } from '../../demo-api/world-header.ts';
import { deployment } from '../../src/environments/deployment.ts';
import { browserOptions } from '../chromium.ts';

const origin = process.argv[2] ?? 'http://localhost:4300';
const headers = { 'Content-Type': 'application/json' };
/**
 * `headers` is read at each call, so what is added to it below goes along with every later post.
 */
const post = async (path, body = {}) =>
  (await fetch(deployment.api.URL + path, { method: 'POST', headers, body: JSON.stringify(body) })).json();

/**
 * The order matters: the session is opened inside the new world, and the movements need both the
 * world and the token.
 */
const world = await post('/dev/worlds');
headers[worldHeader] = world.id;
const session = await post('/dev/sessions', { username: 'adm1' });
headers.Authorization = session.token;
// 25 series of 400 days make the 10,000 movements. The first five have the value 777, so the
// filter for 7.77 below finds 5 × 400 = 2,000.
for (let series = 0; series < 25; series++) {
  await post('/clubs/1/accounting/transaction', {
    ...{ concept: `Serie ${series}`, value: series < 5 ? 777 : 1000, date: '2024-01-01', savingId: '1' },
    recurrence: 'RRULE:FREQ=DAILY;COUNT=400;DTSTART=20240101T000000Z',
  });
}

const browser = await chromium.launch(await browserOptions());
/**
 * The header puts the browser's requests in the same world as the posts above.
 */
const page = await browser.newPage({ locale: 'es-ES', extraHTTPHeaders: { [worldHeader]: world.id } });
// Runs before the page's own scripts, so the application finds the session at its start and no
// login form has to be filled in.
await page.addInitScript((values) => Object.assign(localStorage, values), {
  currentUser: JSON.stringify(session),
  current_club_id: '1',
  cookies_acceptance: JSON.stringify({ status: 'accepted' }),
});
/**
 * The last match is taken because a button of the same name can stand earlier in the document.
 */
const press = (name) => page.getByRole('button', { name, exact: true }).last().click();
const choose = (name) => page.getByRole('menuitem', { name }).click();

async function measure(name, action, result) {
  const start = performance.now();
  // `result` is called first, so that it is already listening when the action starts and a quick
  // download is not missed.
  await Promise.all([result(), action()]);
  console.log(`${name.padEnd(28)}${(performance.now() - start).toFixed(0).padStart(6)}`);
}

const scripts = [];
// Keeps promises of the bodies, which are awaited together after the page has settled.
page.on('response', (answer) => answer.url().endsWith('.js') && scripts.push(answer.body()));
await page.goto(`${origin}/es/admin/accounting/general`, { waitUntil: 'networkidle' });
/**
 * The scripts are compressed here, so the figure does not depend on how the server sends them.
 */
const bytes = (await Promise.all(scripts)).reduce((sum, script) => sum + gzipSync(script).length, 0);
console.log(`scripts of the accounting home: ${scripts.length} files, ${(bytes / 1000).toFixed(0)} kB gzipped`);

const rows = page.locator('.content-row');
await page.goto(`${origin}/es/admin/accounting/transactions/all`, { waitUntil: 'networkidle' });
await measure(
  'next page',
  () => rows.last().scrollIntoViewIfNeeded(),
  () => rows.nth(20).waitFor({ state: 'attached' }),
);

await page.getByRole('textbox', { name: 'Importe' }).fill('7.77');
// The total must read 2000 or 2.000 before all are selected, or the selection could be made on the
// unfiltered list.
await page.locator('#zaldek-table-total', { hasText: /^\s*2\.?000\b/ }).waitFor();
await page.getByRole('checkbox', { name: 'Seleccionar todo' }).check();
await page.getByRole('button', { name: '· Acciones' }).click();
await choose('Marcar como pagados');
await measure(
  'mark 2,000 as paid',
  () => press('Aceptar'),
  () => page.getByText(/ a 2000: hecho/).waitFor(),
);
await page.keyboard.press('Escape');

await press('Opciones');
/**
 * The measured time includes opening the dialog and typing the name, up to the start of the
 * download.
 */
const exportAll = async () => {
  await choose('Exportar movimientos');
  await page.getByRole('dialog').getByRole('textbox').fill('movements');
  await press('Exportar');
};
await measure('export 2,000', exportAll, () => page.waitForEvent('download'));

await browser.close();
await fetch(`${deployment.api.URL}/dev/worlds/${world.id}`, { method: 'DELETE' });
