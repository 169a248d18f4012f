// `node e2e/bench/prices.mjs [site]` measures the time from a key stroke to the next paint in a price configurator with
// 5 groups of 10 options. The demo API and the built server must be running.
import { chromium } from '@playwright/test';
import { worldHeader } from '../../demo-api/world-header.ts';
import { deployment } from '../../src/environments/deployment.ts';
import { browserOptions } from '../chromium.ts';

const site = process.argv[2] ?? 'http://localhost:4300';
const api = deployment.api.URL;
const world = await (await fetch(`${api}/dev/worlds`, { method: 'POST' })).json();
const browser = await chromium.launch(await browserOptions());
const page = await browser.newPage({
  viewport: { width: 1280, height: 800 },
  extraHTTPHeaders: { [worldHeader]: world.id },
});
/**
 * Requests made through the page's context carry its extra headers, so the session and the product
 * below are created in the same world that the page will show.
 */
const post = async (path, data, headers) => (await page.request.post(api + path, { data, headers })).json();

const session = await post('/dev/sessions', { username: 'adm1', clubId: '1' });
/**
 * Counts from 1, so numbered(5, make) calls make with 1 to 5, which gives 'Grupo 1' to 'Grupo 5'.
 */
const numbered = (length, make) => Array.from({ length }, (_, index) => make(index + 1));
const price = { data: [{ recurrent: false, value: 1000, tax: '1', paymentMethods: ['CAS'] }] };
const productGroup = numbered(5, (group) => ({
  name: `Grupo ${group}`,
  productGroupAttributes: [],
  productGroupSub: numbered(10, (option) => ({ name: { title: `Talla ${option}` }, productGroupSubPrice: [price] })),
}));
await post(
  '/clubs/1/shop/product',
  { inscriptionId: '1109', savingId: '1', productGroup },
  { Authorization: session.token },
);

// The script runs in every new document before the application's own code, so the user is already
// signed in when the first page starts.
await page.addInitScript(
  (user) => Object.assign(localStorage, { currentUser: user, current_club_id: '1' }),
  JSON.stringify(session),
);
await page.goto(`${site}/es/admin/registrations/list`);
await page.getByRole('cell', { name: 'Jornada de puertas abiertas', exact: true }).click();
await page.getByRole('link', { name: 'Editar Precios' }).click();
const title = page.getByRole('textbox', { name: 'Título' }).first();
await title.waitFor();

async function measure(name) {
  // The event's time stamp and performance.now() share one clock, so their difference covers the
  // wait in the queue, the handlers and the paint. Assigning onkeydown replaces the handler of the
  // previous measurement; an added listener would record each key twice.
  await title.evaluate((input) => {
    globalThis.times = [];
    // A task that is queued during a frame runs right after its paint.
    input.onkeydown = ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => globalThis.times.push(performance.now() - timeStamp)));
  });
  // The text has 25 characters, so with one time for each key the median is the sorted entry at 25
  // >> 1 = 12.
  await title.pressSequentially('de la temporada que viene', { delay: 150 });
  const times = (await page.evaluate(() => globalThis.times)).sort((a, b) => a - b);
  console.log(`${name}: median ${times[times.length >> 1].toFixed(0)} ms, slowest ${times.at(-1).toFixed(0)} ms`);
}

await measure('as it opens');
// The same selector serves both rounds: unfolding the groups brings up their options as folded
// panels, which the second round then opens. The pause keeps the unfolding itself out of the
// times.
for (const level of ['groups', 'options']) {
  await page
    .locator('app-fold-panel > .head > [aria-expanded=false]')
    .evaluateAll((all) => all.forEach((fold) => fold.click()));
  await page.waitForTimeout(3000);
  await measure(`all ${level} unfolded`);
}
await browser.close();
await fetch(`${api}/dev/worlds/${world.id}`, { method: 'DELETE' });
