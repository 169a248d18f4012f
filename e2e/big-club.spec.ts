/*
 * These tests run against a club made large before each of them, to find limits that a small club
 * does not reach: the length of addresses, the number of recipients, the options of a select and
 * the number of requests. The expected totals are counted through the API or read from the page,
 * since the exact size of the demo data is not fixed here. Two tests also listen to the requests
 * of the page, and their listeners must be in place before the page is opened.
 */
import { searchBox } from './controls.ts';
import { button, field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { runOnSelected } from './list-steps.ts';
import { tick } from './notification-steps.ts';

/** A club of 5,000 people, where what works for 300 may fail. */
test.beforeEach(({ callAs }) => callAs(null, 'POST', '/dev/big-club'));

test('an action on everybody reaches everybody, with addresses that any server takes', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const lengths: number[] = [];
  // Collects the length of each address that the page asks for. A list of ids put in a query would
  // show up here.
  page.on('request', (request) => lengths.push(request.url().length));
  const everybody = async (): Promise<{ userClubOne_verified: boolean }[]> =>
    (await callAs('adm1', 'POST', '/clubs/1/filter/tableModel/User', {})).rows;
  const unverified = async () => (await everybody()).filter((row) => !row.userClubOne_verified).length;
  const total = await unverified();
  // With only a few people the lengths measured below would say little, so the test insists on
  // more than 500.
  expect(total).toBeGreaterThan(500);

  await signIn('adm1');
  await open('/es/admin/users/database/full');
  // The first row is the head of the table, and ticking it selects the whole list and not just the
  // rows that are drawn.
  await runOnSelected(page, [page.getByRole('row').first()], 'Verificar');
  // The German format puts a point after the thousands even in numbers of four digits, as the page
  // does: 4321 becomes "4.321". The Spanish one would leave it as "4321".
  await expect(page.getByText(`Hecho: Verificar (${total.toLocaleString('de')} usuarios). Sin cambios`)).toBeVisible();
  expect(await unverified()).toBe(0);
  expect(Math.max(...lengths)).toBeLessThan(5000);
});

test('a message to everybody goes out once, to as many as it says', async ({ page, signIn, open, callAs }) => {
  await signIn('adm1');
  await open('/es/admin/edit/notifications/users');
  for (const group of ['Secciones', 'Equipos', 'Roles']) await tick(page, group, /^Seleccionar tod/);
  const audience = page.getByText(/^Destinatarios \(\d{4}\): /);
  // The summary must stay short: it names a few, then gives the rest as a number, as in "+123
  // más", and ends with the season.
  await expect(audience).toHaveText(/(, [^,]+){4}, \+\d{3} más · 20[\d/-]+$/);
  // The first number in the text is the one in parentheses, the count of recipients.
  const count = Number(/\d+/.exec(await audience.innerText())![0]);
  await field(page, 'Asunto').fill('Asamblea');
  await field(page, 'Mensaje').fill('El lunes a las ocho.');
  await button(page, 'Enviar').click();
  // The second click of the double click must not send the message again, which the empty
  // `earlier` proves below.
  await button(page.getByRole('dialog'), 'Aceptar').dblclick();
  await expect(page.getByText('Se ha enviado la notificación.')).toBeVisible();
  const sent = await callAs('adm1', 'GET', '/clubs/1/messagesSended');
  const [message, ...earlier] = sent.filter(({ data }: { data: string }) => data.includes('Asamblea'));
  expect(earlier).toEqual([]);
  // The set drops repeated ids, so somebody who is in several groups counts once, as in the number
  // announced.
  expect(new Set(message.users).size).toBe(count);
});

test('a select of everybody lists only the first, and its search finds the others', async ({ page, signIn, open }) => {
  await signIn('adm1');
  await open('/es/admin/accounting/transactions');
  await page.getByRole('button', { name: 'Añadir movimiento' }).click();
  const person = page.getByRole('dialog').getByRole('combobox', { name: /^Cliente o proveedor/ });
  await person.click();
  const options = page.getByRole('option');
  // The list says how many it leaves out, a number of four digits, and holds fewer than 110
  // options itself.
  await expect(options.filter({ hasText: /^ ?Hay \d{4} más/ })).toBeVisible();
  expect(await options.count()).toBeLessThan(110);
  // `force` skips the checks that the box is ready for input. The person searched for may be among
  // those left out.
  await searchBox(page).fill('vega sahuquillo', { force: true });
  await options.filter({ hasText: 'Vega Sahuquillo Mengual' }).click();
  await expect(person).toContainText('Vega Sahuquillo Mengual');
});

test('the calendar asks only for the teams that are ticked anew', async ({ page, signIn, open }) => {
  await page.setViewportSize({ width: 1600, height: 900 });
  await signIn('adm1');
  const asked: string[] = [];
  page.on('request', (request) => {
    const { pathname, searchParams } = new URL(request.url());
    // Each entry is the list of teams of one request for games, so the length of `asked` is the
    // number of requests.
    if (pathname === '/games') asked.push(searchParams.get('teams')!);
  });
  await open('/es/admin/calendar/view');
  const entries = page.locator('.calendar-entry');
  await expect(entries.first()).toBeVisible();
  expect(asked).toHaveLength(1);
  // Unticking the three sports takes their teams away, so that the one ticked next stands alone.
  for (const name of ['Baloncesto', 'Fútbol sala', 'Balonmano']) {
    await page.getByRole('complementary').getByRole('checkbox', { name, exact: true }).uncheck();
  }
  await page.getByRole('checkbox', { name: 'Infantil Femenino D' }).first().check();
  await expect(entries.filter({ hasText: 'Infantil Femenino D' }).first()).toBeVisible();
  await expect(entries.filter({ hasText: 'Cadete' })).toHaveCount(0);
  // The games of this team came with the first answer, so ticking it again must not cause a second
  // request.
  expect(asked).toHaveLength(1);
});
