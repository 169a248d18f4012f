// `node e2e/bench/members.mjs` measures the user tables with 5,000 people, against the built application on port 4300
// and the demo API. "Work" is the main thread's own time, which does not depend on other load on the machine.
import { chromium } from '@playwright/test';
import writeExcelFile from 'write-excel-file/node';
import { worldHeader } from '../../demo-api/world-header.ts';
import { deployment } from '../../src/environments/deployment.ts';
import { browserOptions } from '../chromium.ts';

const [site, api] = ['http://localhost:4300', deployment.api.URL];
/**
 * The run gets a world of its own on the demo API. Its id travels in a header with the page's
 * requests, so the thousands of imported people stay in that world, which the last line deletes.
 */
const { id: world } = await (await fetch(`${api}/dev/worlds`, { method: 'POST' })).json();
const browser = await chromium.launch(await browserOptions());
const page = await browser.newPage({
  viewport: { width: 1280, height: 800 },
  extraHTTPHeaders: { [worldHeader]: world },
});
page.setDefaultTimeout(120_000);
const session = await (
  await page.request.post(`${api}/dev/sessions`, { data: { username: 'adm1', clubId: '1' } })
).json();
// Local storage belongs to an origin, so the page must be on the site before the session can be
// stored. An image gives that origin without starting the application, which then finds the user
// signed in at its first load.
await page.goto(`${site}/assets/img/icon.png`);
await page.evaluate((values) => void Object.assign(localStorage, values), {
  currentUser: JSON.stringify(session),
  current_club_id: '1',
  cookies_acceptance: JSON.stringify({ status: 'accepted' }),
});

const devTools = await page.context().newCDPSession(page);
// With thread ticks, TaskDuration counts the processor time of the thread instead of the time on
// the clock. It comes in seconds and grows steadily, hence the factor of 1000 and the subtraction
// in measure.
await devTools.send('Performance.enable', { timeDomain: 'threadTicks' });
const workSoFar = async () =>
  (await devTools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration').value * 1000;

async function measure(name, action) {
  // A pointer that rests on a row would open tooltips.
  await page.mouse.move(0, 0);
  await page.waitForTimeout(500);
  // The clock is read before the first query for work and again before the second, so the elapsed
  // time includes one short query besides the action.
  const [began, before] = [performance.now(), await workSoFar()];
  await action();
  const [elapsed, work] = [performance.now() - began, (await workSoFar()) - before];
  console.log(`${name.padEnd(26)} work ${work.toFixed(0).padStart(5)}  elapsed ${elapsed.toFixed(0).padStart(6)}`);
}

const press = (name) => page.getByRole('dialog').last().getByRole('button', { name, exact: true }).click();
async function menu(name) {
  await page.locator('#zaldek-table-buttons [aria-haspopup=menu]').click();
  await page.getByRole('menuitem', { name }).click();
}

/** Acts inside the page and waits for a text to change, so that the test's own queries add no work. */
const act = (selector, result, text) =>
  page.evaluate(
    async ([selector, result, text]) => {
      // A missing element gives undefined, so its first appearance counts as a change too. That is
      // how the first draw is awaited.
      const look = () => document.querySelector(result)?.textContent;
      const [before, element] = [look(), document.querySelector(selector)];
      // The observer must exist before the action, or a change made during the click itself would
      // be missed and the promise would stay pending.
      const changed = new Promise((done) => {
        const observer = new MutationObserver(() => look() !== before && done(observer.disconnect()));
        observer.observe(document.body, { subtree: true, childList: true, characterData: true });
      });
      // Setting the value from a script fires no event, so the input event is sent by hand.
      // Object.assign returns the element, which allows the chained call.
      if (text === undefined) element.click();
      else Object.assign(element, { value: text }).dispatchEvent(new Event('input'));
      await changed;
      // A task queued within a frame runs after that frame is painted, so the measured work
      // includes layout and paint.
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
    },
    [selector, result, text],
  );

await page.goto(`${site}/es/admin/users/database/full`);
for (const [surname, count] of [
  ['Zubiri', 2000],
  ['Yarza', 2700],
]) {
  const people = Array.from({ length: count }, (_, n) => [`Socio ${n}`, surname, `s${n}@correo.example`, '05/03/1990']);
  const buffer = await writeExcelFile([['firstName', 'lastName', 'email', 'birthdate'], ...people]).toBuffer();
  await menu('Importar usuarios');
  await measure(`import ${count} rows`, async () => {
    await page.locator('[type=file]').setInputFiles({ name: 'socios.xlsx', mimeType: 'application/zip', buffer });
    await press('Aceptar');
    await page.getByText(`Usuarios importados: ${count}`).waitFor();
  });
  await press('Aceptar');
  await page.waitForResponse(/tableModel/);
}

async function measureAdvancedTable(filtered) {
  const total = '#zaldek-table-total';
  await page.getByRole('button', { name: 'Ir a la tabla avanzada' }).waitFor();
  await page.locator('.content-row').first().waitFor();
  await measure('first draw', () =>
    act('[aria-label="Ir a la tabla avanzada"]', 'app-user-list-advanced .content-row'),
  );
  // Both rounds make the same click, and the direction is just a label for the output. The first
  // row's text must change each time, or act goes on waiting.
  for (const direction of ['up', 'down']) await measure(`sort ${direction}`, () => act('thead .sort', '.content-row'));
  // Each text has to change the total shown, because act waits for that. The last one, the surname
  // of the 2000 people in the first import, stays in force for the export below.
  for (const text of ['yarza', 'lop', 'zubiri']) {
    await measure(`filter "${text}" (1 s pause)`, () => act(`input[aria-label="${filtered}"]`, total, text));
  }
}

console.log('The default columns');
await measureAdvancedTable('Usuario');
await page.getByRole('button', { name: 'Configurar' }).click();
await page.getByRole('dialog').getByRole('checkbox').first().waitFor();
// The unticked boxes are collected first and then clicked in one go. Looked up one by one, they
// would shift, since a ticked box no longer matches the selector.
await page
  .getByRole('dialog')
  .locator('input:not(:checked)')
  .evaluateAll((boxes) => boxes.forEach((box) => box.click()));
await press('Guardar');
await page.getByRole('button', { name: 'Ir a la tabla sencilla' }).click();
console.log('All columns');
await measureAdvancedTable('Apellidos');

await menu('Exportar usuarios');
await page.getByRole('dialog').getByRole('textbox').fill('socios');
// The wait for the download starts before the click, so even a very quick download is noticed.
await measure('export 2000 rows', () => Promise.all([page.waitForEvent('download'), press('Exportar')]));
await browser.close();
await fetch(`${api}/dev/worlds/${world}`, { method: 'DELETE' });
