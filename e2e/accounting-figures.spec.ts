/*
 * Checks, in a browser, the sums and columns that the accounting pages show to administrators,
 * members and parents, and who may open those pages at all. Each test signs in, opens a page and
 * compares the rendered text, mostly in Spanish, with fixed amounts. Where the stored data is not
 * enough, callAs changes it through the API beside the page, and stubApi delays or replaces an
 * answer. The expected totals rest on the data that is already there, so a change to that data
 * moves them.
 */
import {
  api,
  area,
  dialogOf,
  field,
  movement,
  pick,
  press,
  rowOf,
  rowsOf,
  select,
  submit,
} from './accounting-steps.ts';
import { expect, test } from './fixtures.ts';
import { runRowAction } from './list-steps.ts';
import { inscriptionIds, requestsOf } from './sign-up-steps.ts';

test('the home shows the season chosen last, and acts on its latest movements', async ({
  page,
  signIn,
  callAs,
  stubApi,
}) => {
  // The API takes cents: 30 becomes the 0,30 € that the page later shows as the one income of
  // season 3.
  await callAs('adm1', 'POST', `${api}/transaction`, movement({ seasonId: '3', value: 30, paymentStatus: 'PAID' }));
  await signIn('adm1');
  await page.goto(area);
  const home = page.locator('app-general-revision');
  const income = home.getByRole('region', { name: 'Ingresos' });
  // Waits for the figures of the first season, so that the changes of season below start from a
  // loaded page.
  await expect(income.getByRole('listitem').filter({ hasText: 'Patrocinios' })).toContainText('100,00 €');

  const seasons: { id: string; title: string }[] = await callAs('adm1', 'GET', '/seasons?type=SAP');
  const titleOf = (id: string) => seasons.find((season) => season.id === id)!.title;
  // Holds back the balance of season 1 until after season 3 has been picked. A page that showed
  // whichever answer came last would end up with the figures of season 1. The $ keeps the pattern
  // from matching an id such as 10.
  await stubApi(/balance\?seasonId=1$/, { wait: 1500 });
  await pick(home, 'Temporada', titleOf('1'));
  await pick(home, 'Temporada', titleOf('3'));
  await expect(income.getByRole('listitem')).toHaveText(['Otros 0,30 €']);

  await home.getByRole('radio', { name: 'Ingresos / Gastos' }).click();
  const [previous, next] = ['Mes anterior', 'Mes siguiente'].map((name) => home.getByRole('button', { name }));
  // isVisible() in the loop below does not wait, so the button has to be there first. Otherwise
  // the loop could end before its first round.
  await expect(next).toBeVisible();
  await expect(previous).toBeHidden();
  while (await next.isVisible()) {
    const month = await home.locator('footer p').innerText();
    await next.click();
    // Each round waits until the month has changed. Without this, the next round could read the
    // old month again and click ahead of the page.
    await expect(home.locator('footer p')).not.toHaveText(month);
  }
  // The last month is June of the year after the one that the title starts with: a title beginning
  // with 2024 gives "Junio 2025".
  await expect(home.locator('footer')).toContainText(`Junio ${Number(titleOf('3').slice(0, 4)) + 1}`, {
    ignoreCase: true,
  });
  // The same check as before the walk through the months, which has given the delayed answer of
  // season 1 time to arrive.
  await expect(income.getByRole('listitem')).toHaveText(['Otros 0,30 €']);

  await runRowAction(rowOf(page, 'Cuota extra'), 'Eliminar');
  await press(dialogOf(page), 'Eliminar');
  await expect(rowOf(page, 'Cuota extra')).toHaveCount(0);
  // Five rows stay although the three figures fall to zero, so those rows add nothing to the sums
  // of the chosen season.
  await expect(rowsOf(page)).toHaveCount(5);
  await expect(home.locator('.figure')).toHaveText(['0,00 €', '0,00 €', '0,00 €']);
});

test('a person’s movements have totals, and take another one for that person', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${area}/clients/list/users`);
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Vega Sahuquillo');
  await expect(rowsOf(page)).toHaveCount(1);
  await rowsOf(page).getByText('Vega').click();
  await expect(page).toHaveURL('/es/admin/users/edit/pla1/transactions');
  const totals = page.locator('app-status-totals dd');
  // A returned fee of 42 € was charged again and paid, so nobody owes it any more. A card that has failed still owes 45 €.
  await expect(totals).toHaveText(['142,00 €', '30,00 €', '50,00 €', '10,00 €']);

  await press(page, 'Añadir movimiento');
  const dialog = dialogOf(page);
  await expect(select(dialog, 'Pagador')).toContainText('Vega Sahuquillo Mengual');
  await field(dialog, 'Concepto').fill('Calcetines');
  await pick(dialog, 'Tipo de movimiento', 'Ingresos');
  await field(dialog, 'Importe (€)').fill('8.5');
  await pick(dialog, 'Caja', 'Bar');
  await pick(dialog, 'Sección', 'Baloncesto');
  await pick(dialog, 'Método de pago', 'TPV virtual');
  // The payment method has dropped the account chosen before it, so the account is picked again
  // afterwards. With the two steps in the other order, the form would lack an account.
  await expect(select(dialog, 'Caja')).not.toContainText('Bar');
  await pick(dialog, 'Caja', 'Principal');
  await field(dialog, 'Fecha del movimiento').fill('05/03/2024');
  // Neither id was picked in this form: holder and payer both come from the person whose record is
  // open.
  expect(await submit(page)).toMatchObject({ userId: '1006', payUserId: '1006' });
  // The 8.5 typed with a point counts as 8,50 €, and 30,00 + 8,50 = 38,50.
  await expect(totals.nth(1)).toHaveText('38,50 €');
});

test('the movements of an accepted request share its purchase, and take the club’s only section', async ({
  page,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  // With a single section in the answer the form has no section field, yet it must still send the
  // id 101.
  await stubApi(/sport_sections$/, { json: { rows: [{ id: '101', name: 'Baloncesto' }] } });
  await page.goto(`${area}/transactions/all`);
  await page.getByRole('textbox', { name: 'Concepto' }).fill('Inscripción al campus');
  await expect(rowsOf(page)).toHaveCount(1);
  await rowsOf(page).getByText('Inscripción al campus').click();
  await page.locator('dt:has-text("inscripción") + dd').getByRole('button').click();
  await expect(page.locator('app-status-totals dd')).toHaveCount(4);

  const dialog = dialogOf(page);
  // Two rounds, because a purchase opened anew for each movement would show at the second one at
  // the latest: both have to carry 8001.
  for (const concept of ['Autobús', 'Comedor']) {
    await press(page, 'Añadir movimiento');
    await field(dialog, 'Concepto').fill(concept);
    await pick(dialog, 'Tipo de movimiento', 'Ingresos');
    await field(dialog, 'Importe (€)').fill('12');
    await pick(dialog, 'Caja', 'Bar');
    await pick(dialog, 'Estado del pago', 'Pendiente');
    await pick(dialog, 'Método de pago', 'Efectivo');
    await field(dialog, 'Fecha del movimiento').fill('05/03/2024');
    // The request names no payer, and its child is none.
    await press(dialog, 'Guardar');
    await expect(select(dialog, 'Pagador')).toHaveAttribute('aria-invalid', 'true');
    await pick(dialog, 'Pagador', 'Vega Sahuquillo Mengual');
    await expect(select(dialog, 'Sección')).toHaveCount(0);
    expect(await submit(page)).toMatchObject({ forInscription: true, purchaseId: '8001', sectionId: '101' });
  }
  // "Comedor" was added after "Autobús" and stands above it, though both bear the same date.
  await expect(rowsOf(page)).toHaveText([/Comedor/, /Autobús/, /Inscripción al campus/]);

  await page.goto('/es/admin/registrations/requests');
  await rowOf(page, 'Xiana Mosquera').getByText('Xiana Mosquera').click();
  await page.locator('app-record-tab-bar').getByText('Movimientos').click();
  await expect(page.locator('app-status-totals dd')).toHaveCount(4);
  // This request shows its four totals too, but offers no button to add a movement. The totals are
  // awaited first, so the button is not merely still loading.
  await expect(page.getByRole('button', { name: 'Añadir movimiento' })).toHaveCount(0);
});

test('a movement joins the purchase that a colleague has opened for the request meanwhile', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('acc1');
  await page.goto('/es/admin/registrations/requests');
  const requests = await requestsOf(callAs, inscriptionIds.closed);
  const { firstName, lastName } = requests.find(({ status }) => status === 5).userData;
  await page.getByRole('textbox', { name: 'Nombre' }).fill(`${firstName} ${lastName}`);
  // Two applicants may have one name.
  const accepted = rowOf(page, 'Inscripción de baloncesto').filter({ hasText: 'Aceptada' });
  await accepted.getByText(firstName).first().click();
  // The wait starts before the click, or the request could be over before anyone listens. The last
  // part of its path is the id of the request.
  const read = page.waitForRequest(/\/transaction\/request\//);
  await page.locator('app-record-tab-bar').getByText('Movimientos').click();
  const requestId = (await read).url().split('/').at(-1);
  await press(page, 'Añadir movimiento');
  const dialog = dialogOf(page);
  await field(dialog, 'Concepto').fill('Comedor');
  await pick(dialog, 'Tipo de movimiento', 'Ingresos');
  await field(dialog, 'Importe (€)').fill('12');
  await pick(dialog, 'Caja', 'Bar');
  await pick(dialog, 'Sección', 'Baloncesto');
  await pick(dialog, 'Pagador', 'Vega Sahuquillo Mengual');
  await pick(dialog, 'Estado del pago', 'Pendiente');
  await pick(dialog, 'Método de pago', 'Efectivo');
  await field(dialog, 'Fecha del movimiento').fill('05/03/2024');
  // The colleague's movement is stored after the form was filled in and before it is sent. The
  // form cannot have known this purchase when it opened, but must still end up in it.
  const first = movement({ requestId, forInscription: true });
  const [{ purchaseId }] = await callAs('adm1', 'POST', `${api}/transaction`, first);
  expect(await submit(page)).toMatchObject({ purchaseId });
  await expect(rowsOf(page)).toHaveCount(2);
});

test('a member sees their own movements, without actions or links', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto('/es/user/pla1/transactions');
  await expect(page.locator('app-status-totals dd')).toHaveCount(4);
  const table = page.locator('app-zaldek-table');
  await rowOf(page, 'Equipación de juego').getByText('Equipación de juego').click();
  // Counts the links of the whole table with one row unfolded: the receipt is the one link a
  // member gets.
  await expect(table.getByRole('link')).toHaveText(['Ver recibo']);
  await expect(table.getByRole('button', { name: /Añadir movimiento|Acciones|Editar|Vega/ })).toHaveCount(0);

  await expect(table.getByRole('columnheader', { name: 'Titular' })).toHaveCount(0);
  await select(table, 'Estado').click();
  // Without exact, the name would also match "No pagado", since Playwright looks for a part of the
  // name and ignores case.
  await page.getByRole('option', { name: 'Pagado', exact: true }).click();
  await expect(rowsOf(page)).toHaveText([/Equipación de juego/, /segundo cobro/]);
});

test('a parent sees which child each fee is for', async ({ page, signIn }) => {
  await signIn('tut1');
  await page.goto('/es/user/tut1/transactions');
  await expect(rowOf(page, 'Seguro deportivo')).toContainText('Leo Ribelles');
  // The holder's name tells the children apart here, while a payer column is left out.
  await expect(page.getByRole('columnheader', { name: 'Pagador' })).toHaveCount(0);
});

test('a club without movements shows zeros in its own currency', async ({ page, signIn, callAs }) => {
  // The module is switched on before the administrator of club 2 signs in and opens the page.
  await callAs('sdm', 'PUT', '/clubs/2/modules', { modules: [{ column: 'accounting', status: true }] });
  await signIn('adm2', '2');
  await page.goto('/ca/admin/accounting');
  // Accepts both the code and the symbol of the forint, and wants no decimals. \s also matches a
  // no-break space between number and currency.
  await expect(page.locator('.figure')).toHaveText(Array(3).fill(/^0\s(HUF|Ft)$/));
  await expect(page.locator('app-last-movements').getByRole('button', { name: 'Afegir moviment' })).toBeVisible();
  await expect(page.locator('app-savings-card')).toHaveCount(0);

  // A count of zero would pass at once on a page that is still loading. Waiting for the balance
  // gives the figures their chance to appear first.
  const balance = page.waitForResponse(/accounting\/balance\?/);
  await page.goto('/ca/admin');
  await balance;
  await expect(page.locator('app-general-revision')).toHaveCount(0);
});

test('only administrators reach the accounting and the payments', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/payments');
  await expect(page.getByText('Últimas licencias').locator('..')).toContainText(/Jugadores 2\s+Entrenadores 1/);

  for (const [person, url] of [
    ['edi1', '/es/payments'],
    ['acc1', `${area}/general`],
    ['coa1', '/es/admin/payment/config'],
  ]) {
    await signIn(person);
    await page.goto(url);
    // The check is repeated until the address changes, so a redirect that comes a little after the
    // page has loaded still counts.
    await expect(page).not.toHaveURL(url);
  }
});
