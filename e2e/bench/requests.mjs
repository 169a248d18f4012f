// `node e2e/bench/requests.mjs [origin]` measures the advanced table with 500 requests and over 120 columns, in
// milliseconds, and counts the calls of one validation. It needs the demo API and the built application running.
import { chromium } from '@playwright/test';
import { worldHeader } from '../../demo-api/world-header.ts';
import { deployment } from '../../src/environments/deployment.ts';
import { browserOptions } from '../chromium.ts';
import { goToPurchase } from '../requests-steps.ts';

const origin = process.argv[2] ?? 'http://localhost:4300';
const headers = { 'Content-Type': 'application/json' };
/**
 * The body decides the method: without one, JSON.stringify gives undefined and a GET is sent,
 * while an empty object is enough for a POST.
 */
const call = async (path, body) =>
  (
    await fetch(deployment.api.URL + path, { method: body ? 'POST' : 'GET', headers, body: JSON.stringify(body) })
  ).json();

const world = await call('/dev/worlds', {});
// The headers object is shared by all calls and filled step by step. The session must come after
// the world's header, and the admin's query after the token.
headers[worldHeader] = world.id;
const session = await call('/dev/sessions', { username: 'adm1' });
headers.Authorization = session.token;

const json = await call('/clubs/1/inscriptionOneAdmin?id=1134');
const [census] = json.inscriptions;
const requests = census.inscriptionRequest;
// Repeats the existing requests until there are 500, each with an id of its own. With three to
// copy from, number 4 would be a copy of requests[1] with the id '4'.
census.inscriptionRequest = Array.from({ length: 500 }, (_, id) => ({
  ...requests[id % requests.length],
  id: `${id}`,
}));
// The extra form fields widen the table; the first draw below waits for at least 100 cells in a
// row.
for (let field = 0; field < 40; field++) json.schemas[`auxForm_Extra_1__${field}__Campo ${field}`] = { type: 'STRING' };

const browser = await chromium.launch(await browserOptions());
const page = await browser.newPage({ locale: 'es-ES', extraHTTPHeaders: { [worldHeader]: world.id } });
await page.addInitScript((values) => Object.assign(localStorage, values), {
  currentUser: JSON.stringify(session),
  current_club_id: '1',
  cookies_acceptance: JSON.stringify({ status: 'accepted' }),
});
const press = (name) => page.getByRole('button', { name, exact: true }).last().click();

await page.goto(`${origin}/es/admin/registrations/requests`, { waitUntil: 'networkidle' });
let calls = 0;
// Listening starts once the page has loaded, so its own calls are left out. Preflight requests are
// skipped, as the browser adds them by itself.
page.on(
  'request',
  (request) => (calls += Number(request.url().startsWith(deployment.api.URL) && request.method() !== 'OPTIONS')),
);
await page
  .getByRole('row', { name: /Antela/ })
  .getByRole('button', { name: 'Validar' })
  .click();
await press('Crear usuario');
await goToPurchase(page);
await press('Validar inscripción');
await page.getByRole('dialog').getByRole('combobox').click();
await page.getByRole('option').first().click();
for (const verb of ['Asignar sección', 'Aceptar']) await press(verb);
await page.getByText('han fallado').waitFor();
console.log(`calls of one validation with prices: ${calls}`);

// Set after the validation, which thus works on the API's real data, and before the list opens.
// The real answer still supplies the status and headers, and only its body is exchanged for the
// enlarged one.
await page.route(/inscriptionOneAdmin/, async (route) => route.fulfill({ response: await route.fetch(), json }));
await page.goto(`${origin}/es/admin/registrations/list`);
await page.getByRole('textbox', { name: 'Inscripción' }).fill('Censo');
await page.locator('.content-row').getByText('Censo de jugadores').click();
// On a busy machine the clock says little, so the processor time of the page's thread is measured too.
const devTools = await page.context().newCDPSession(page);
await devTools.send('Performance.enable', { timeDomain: 'threadTicks' });
const threadTime = async () =>
  (await devTools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration').value * 1000;
await page.getByRole('button', { name: 'Aceptada' }).first().waitFor();
const threadTimeBefore = await threadTime();
/**
 * The click and the clock both run inside the page, so the round trips of the test tool don't
 * count towards the time shown.
 */
const drawn = await page.getByRole('button', { name: /tabla avanzada/i }).evaluate(async (button) => {
  const start = performance.now();
  button.click();
  const columns = () => document.querySelector('app-registrations-id-request .content-row')?.children.length ?? 0;
  // Looks once per frame until the first row has 100 cells; a missing row counts as 0. The extra
  // frame after it lets the one with the complete row be painted before the clock is read.
  while (columns() < 100) await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  return `${columns()} columns: ${(performance.now() - start).toFixed(0)}`;
});
console.log(`first draw of ${drawn} (processor time: ${((await threadTime()) - threadTimeBefore).toFixed(0)})`);

await page.locator('app-registrations-id-request app-table-buttons button').last().click();
await page.getByRole('menuitem', { name: 'Exportar inscripciones' }).click();
await page.getByRole('dialog').getByRole('textbox').fill('censo');
const start = performance.now();
// The download is awaited before Enter is pressed, so the event can't slip by. The time covers
// everything from the key until the download begins.
await Promise.all([page.waitForEvent('download'), page.keyboard.press('Enter')]);
console.log(`export: ${(performance.now() - start).toFixed(0)}`);
await browser.close();
