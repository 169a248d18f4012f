/*
 * Browser tests, run with Playwright, for bank remittances of direct debits, plus one for clients.
 * Each test signs in as `adm1`, prepares its debits through `callAs`, drives the dialogs and then
 * checks visible text, downloaded files or sent data. `stubApi` changes or delays answers, and the
 * function it returns lifts the change again. The dialog and row helpers give locators that are
 * looked up at each use, so one `dialog` constant serves for dialogs opened later. Waits for
 * downloads and popups start before the click that causes them, or the event could be missed.
 */
import { readFile } from 'node:fs/promises';
import {
  api,
  area,
  dailySeries,
  dialogOf,
  field,
  menuOf,
  movement,
  pick,
  press,
  rowOf,
  rowsOf,
  select,
  startRemittance,
  submit,
} from './accounting-steps.ts';
import { expect, test } from './fixtures.ts';
import { runRowAction } from './list-steps.ts';

test.beforeEach(({ signIn }) => signIn('adm1'));

// Follows one remittance through its whole life, so the steps depend on each other: the debits
// taken by the first one are what makes the second attempt come back empty, and the confirmation
// is what later forbids deletion.
test('a remittance is created, handed to the bank and confirmed', async ({ page, callAs, stubApi }) => {
  const seasons: { id: string; title: string }[] = await callAs('adm1', 'GET', '/seasons?type=SAP');
  // The dates follow the seeded season: a title starting with 2024 gives 2025, so the period below
  // runs from 01/03/2025 to 01/04/2025. The test throws here if season `2` is absent.
  const year = Number(seasons.find(({ id }) => id === '2')!.title.slice(0, 4)) + 1;
  await page.goto(`${area}/sepa`);
  const dialog = dialogOf(page);
  const remittance = { name: 'Torneo & cía', payDay: '05/04/2099' };
  // A period in 2001 has no debits; the dialog must stay open and keep the typed name, because the
  // next steps only correct the dates.
  await startRemittance(page, { ...remittance, start: '01/03/2001', end: '01/04/2001' });
  await expect(dialog).toContainText('No hay domiciliaciones pendientes');
  await expect(field(dialog, 'Nombre')).toHaveValue(remittance.name);
  await field(dialog, 'Fecha de inicio').fill(`01/03/${year}`);
  // Both sides of the limit are tried: from 01/03, an end on 02/04 is refused and one on 01/04 is
  // accepted.
  await field(dialog, 'Fecha de fin').fill(`02/04/${year}`);
  await press(dialog, 'Guardar');
  await expect(dialog).toContainText('Última fecha permitida');
  await field(dialog, 'Fecha de fin').fill(`01/04/${year}`);
  await press(dialog, 'Guardar');
  // An array in `toHaveText` fixes the number and order of rows, so exactly two debits are left
  // out, each with its own reason.
  await expect(rowsOf(dialog)).toHaveText([/Miriam Zamorano Bañuls.*su IBAN/, /mandato firmado/]);
  await press(dialog, 'Opciones');
  await page.getByRole('menuitem', { name: 'Exportar' }).click();
  await expect(dialogOf(page)).toContainText('Exportar movimientos');
  await dialogOf(page).getByRole('textbox').fill('excluidos');
  const [sheet] = await Promise.all([page.waitForEvent('download'), page.keyboard.press('Enter')]);
  expect(sheet.suggestedFilename()).toBe('excluidos.xlsx');
  await dialogOf(page).getByRole('button', { name: 'Cerrar' }).first().click();
  // Closing the export must leave the remittance dialog underneath open, as the download comes
  // from it.
  await expect(page.getByRole('dialog')).toHaveCount(1);

  const [download] = await Promise.all([page.waitForEvent('download'), press(dialog, 'Descargar remesa')]);
  expect(download.suggestedFilename()).toBe('Torneo & cía.xml');
  // Node has no `DOMParser`, so the page parses the file. A bare `&` in the XML would show up as a
  // `parsererror` element.
  const figures = await page.evaluate(
    (xml) => {
      const file = new DOMParser().parseFromString(xml, 'text/xml');
      const texts = (name: string) => [...file.querySelectorAll(name)].map(({ textContent }) => textContent);
      return { errors: texts('parsererror'), count: texts('NbOfTxs'), sum: texts('CtrlSum'), dues: texts('InstdAmt') };
    },
    await readFile(await download.path(), 'utf8'),
  );
  // Count and sum appear twice, for the whole file and for its payment block: 4 debits of 35.00
  // make 140.00.
  expect(figures).toEqual({ errors: [], count: ['4', '4'], sum: ['140.00', '140.00'], dues: Array(4).fill('35.00') });
  await dialog.getByRole('button', { name: 'Cerrar' }).first().click();

  // The mandate of somebody who has left the club may be refused, which must not end the page.
  const allow = await stubApi(/users_sepa/, { status: 403 });
  // With the mandate request refused, the second row can't say that the signed mandate is missing
  // and shows the concept of the movement instead. After `allow()`, saving again brings the reason
  // back.
  await startRemittance(page, { ...remittance, start: `01/03/${year}`, end: `01/04/${year}` });
  await expect(dialog).toContainText('No hay domiciliaciones pendientes');
  await expect(rowsOf(dialog)).toHaveText([/Miriam Zamorano.*su IBAN/, /Torneo de primavera/]);
  await allow();

  await press(dialog, 'Guardar');
  await expect(rowsOf(dialog)).toHaveText([/Miriam Zamorano.*su IBAN/, /mandato firmado/]);
  await press(dialog, 'Cancelar');
  await expect(page.getByRole('dialog')).toHaveCount(0);

  // The new remittance is collected in 2099, yet filtering by today finds it, so the filter
  // doesn't go by the collection day.
  await page.getByRole('textbox', { name: 'Fecha' }).click();
  await page.locator('.mat-calendar-body-today').click();
  await expect(rowsOf(page)).toHaveText([/Torneo & cía/]);
  await rowsOf(page).getByText('Torneo & cía').click();
  const totals = page.locator('app-status-totals dd');
  await expect(totals).toHaveText(['0,00 €', '140,00 €', '0,00 €', '0,00 €']);
  expect(await menuOf(rowOf(page, 'Leo Ribelles'))).not.toContain('Eliminar');
  // The bank's file holds the fee, whoever has paid it in cash.
  await runRowAction(rowOf(page, 'Leo Ribelles').first(), 'Confirmar pago');
  await expect(dialog).toContainText('el banco también lo cobrará');
  await press(dialog, 'Cancelar');
  // Confirming moves the whole 140,00 € from the second total to the first, and the button must go
  // so that it can't be done twice.
  await press(page, 'Confirmar remesa');
  await press(dialog, 'Aceptar');
  await expect(page.locator('#page-alerts')).toContainText('Hecho: 1 remesa.');
  await expect(totals).toHaveText(['140,00 €', '0,00 €', '0,00 €', '0,00 €']);
  await expect(page.getByRole('button', { name: 'Confirmar remesa' })).toHaveCount(0);
  await expect(page.getByText('confirma la remesa')).toHaveCount(0);

  // Direct debit is switched off before the list is loaded: existing remittances stay manageable,
  // but the button to add one is hidden. The confirmed remittance refuses deletion while `Seguro
  // deportivo` accepts it.
  await callAs('adm1', 'POST', '/clubs/1/payment/dom/config', { name: 'Domiciliación', active: false });
  await page.goto(`${area}/sepa`);
  await runRowAction(rowOf(page, 'Torneo & cía'), 'Eliminar');
  await expect(dialog).toContainText('No puedes eliminar esta remesa');
  await press(dialog, 'Cancelar');
  await expect(page.getByRole('button', { name: 'Añadir remesa' })).toBeHidden();
  await runRowAction(rowOf(page, 'Seguro deportivo'), 'Eliminar');
  await press(dialog, 'Eliminar');
  await expect(rowOf(page, 'Seguro deportivo')).toHaveCount(0);
});

test('a refused remittance names whose data are missing, however many debits the bank has already', async ({
  page,
  callAs,
}) => {
  // `changes` is spread last, so it overrides the defaults that `movement` supplies.
  const due = (payUserId: string, changes: object) =>
    callAs('adm1', 'POST', `${api}/transaction`, {
      ...movement({ paymentMethod: 'DOM', userId: payUserId, payUserId }),
      ...changes,
    });
  for (let child = 0; child < 2; child++) await due('1008', { recurrence: dailySeries(31) });
  await due('1010', { date: '2024-01-31T00:00:00.000+00:00' });
  const period = { startDate: '2024-01-01', endDate: '2024-01-31', payDate: '2099-04-05' };
  // This first remittance covers the same January dates as the one tried below, so the debits it
  // takes are no longer pending and only the payer without an IBAN remains to be named.
  await callAs('adm1', 'POST', `${api}/sepa/create`, { name: 'Enero', savingId: '1', ...period });

  await page.goto(`${area}/sepa`);
  await startRemittance(page, { name: 'El resto', start: '01/01/2024', end: '31/01/2024', payDay: '05/04/2099' });
  await expect(rowsOf(dialogOf(page))).toHaveText([/Miriam Zamorano.*su IBAN/]);
});

test('a remittance that was left open overnight is not collected on the day before', async ({ page }) => {
  // The clock is installed before the page loads. Thirty minutes after 23:50 it is 00:20 on 31/12,
  // so the collection day typed as valid has passed by the time of saving.
  await page.clock.install({ time: '2030-12-30T23:50:00' });
  await page.goto(`${area}/sepa`);
  await press(page, 'Añadir remesa');
  const dialog = dialogOf(page);
  await field(dialog, 'Nombre').fill('Marzo');
  await field(dialog, 'Fecha de inicio').fill('01/03/2031');
  await field(dialog, 'Fecha de fin').fill('31/03/2031');
  await pick(dialog, 'Caja', 'Principal');
  await field(dialog, 'Fecha de cobro').fill('30/12/2030');
  await page.clock.fastForward('30:00');
  await press(dialog, 'Guardar');
  await expect(dialog).toContainText('Primera fecha permitida: 31/12/2030');
});

test('a remittance that a colleague has confirmed is not confirmed again', async ({ page, callAs }) => {
  const remittances = await callAs('adm1', 'GET', `${api}/sepa/list`);
  const { id } = remittances.find(({ name }: { name: string }) => name === 'Seguro deportivo');
  await page.goto(`${area}/sepa/element/${id}`);
  const confirm = page.getByRole('button', { name: 'Confirmar remesa' });
  // The page must have loaded the unconfirmed state before the colleague acts; otherwise it would
  // never show the button whose stale click is tested.
  await expect(confirm).toBeVisible();
  await callAs('adm1', 'POST', `${api}/sepa/confirm/${id}`, {});
  await confirm.click();
  await expect(page.getByRole('alert')).toContainText('Ha cambiado mientras tanto');
  await expect(confirm).toHaveCount(0);
});

test('a client is created through the import, and loses its tax id and phone', async ({ page }) => {
  await page.goto(`${area}/clients/list`);
  await expect(rowsOf(page)).toHaveCount(4);
  await press(page, 'Añadir cliente o proveedor');
  const dialog = dialogOf(page);
  const taxId = field(dialog, 'Número de identificación fiscal');
  await field(dialog, 'Nombre').fill('Acme; SL');
  await field(dialog, 'Teléfono').fill('+39 02 555 0123');
  // The first tax id is refused by the platform and the second accepted, with the dialog staying
  // open in between.
  await taxId.fill('B00000301');
  await press(dialog, 'Crear');
  await expect(dialog.getByRole('alert')).toContainText('Ha ocurrido un problema al crear el usuario');
  await taxId.fill('B00000777');
  // A semicolon separates the columns, so the one in the name becomes a space: `Acme; SL` turns
  // into `Acme  SL` with two spaces. In the phone, `+` becomes `00` and the spaces go.
  expect(atob((await submit(page, 'Crear')).csv)).toMatch(/\nAcme {2}SL;Cliente;;;[\d-]{10};B00000777;0039025550123$/);

  await runRowAction(rowOf(page, 'B00000777'), 'Editar perfil');
  await expect(field(dialog, 'Teléfono')).toHaveValue('0039025550123');
  await expect(field(dialog, 'Correo electrónico')).toHaveValue('');
  await taxId.clear();
  // `+39 112` has too few digits for the range of 9 to 15, even with `+` written as `00`.
  await field(dialog, 'Teléfono').fill('+39 112');
  await press(dialog, 'Modificar');
  await expect(field(dialog, 'Teléfono')).toHaveAccessibleDescription(/entre 9 y 15/);
  await field(dialog, 'Teléfono').clear();
  expect(await submit(page, 'Modificar')).not.toHaveProperty('email');
  await expect(rowOf(page, 'Acme')).not.toContainText('B00000777');
  await runRowAction(rowOf(page, 'Acme'), 'Editar perfil');
  await expect(field(dialog, 'Nombre')).toHaveValue('Acme  SL');
  await expect(taxId).toHaveValue('');
  await expect(field(dialog, 'Teléfono')).toHaveValue('');
});

test('a bank file is fetched once, however often its button is pressed', async ({ page, stubApi }) => {
  // The answer is held until `resolve()`, which leaves time to see the disabled button while the
  // file is still on its way.
  const { promise, resolve } = Promise.withResolvers<void>();
  const calls: string[] = [];
  page.on(
    'request',
    (request) => /\.xml$/i.test(request.url()) && request.method() === 'GET' && calls.push(request.url()),
  );
  await stubApi(/\.xml$/i, { until: promise });
  await page.goto(`${area}/sepa`);
  const save = rowOf(page, 'Seguro deportivo').getByRole('button', { name: 'Descargar remesa' });
  // A double click sends two clicks in a row; the single entry in `calls` at the end proves that
  // the second started no request.
  await save.dblclick();
  await expect(save).toBeDisabled();
  const download = page.waitForEvent('download');
  resolve();
  expect((await download).suggestedFilename()).toBe('Seguro deportivo.xml');
  await expect(save).toBeEnabled();
  expect(calls).toHaveLength(1);
});

test('a remittance names the past instalments that it leaves out, and leads to what others lack', async ({
  page,
  callAs,
}) => {
  const due = (payUserId: string, date: string) =>
    callAs('adm1', 'POST', `${api}/transaction`, {
      ...movement({ paymentMethod: 'DOM', userId: payUserId, payUserId }),
      date: `${date}T00:00:00.000+00:00`,
    });
  // Only the February debit lies before the period, hence 1 instalment of 10,00 €. The March ones
  // fall inside it, and `Sudadera` has no payer at all.
  await due('1008', '2020-02-10');
  await due('1008', '2020-03-10');
  await due('1010', '2020-03-11');
  const unassigned = { paymentMethod: 'DOM', concept: 'Sudadera', date: '2020-03-12T00:00:00.000+00:00' };
  await callAs('adm1', 'POST', `${api}/transaction`, movement(unassigned));
  await page.goto(`${area}/sepa`);
  await startRemittance(page, { name: 'Marzo', start: '01/03/2020', end: '31/03/2020', payDay: '05/04/2099' });
  const dialog = dialogOf(page);
  await expect(dialog).toContainText('pendientes de antes de este periodo: 1 (10,00 €)');
  await expect(dialog.getByRole('link', { name: 'Miriam Zamorano' })).toHaveAttribute(
    'href',
    /\/es\/admin\/users\/edit\/[^/]+\/payment$/,
  );
  // The link opens a second page, and the movement found there must let its payer be filled in,
  // which is what it lacked.
  const opened = page.waitForEvent('popup');
  await dialog.getByRole('link', { name: 'Sudadera' }).click();
  const incomes = await opened;
  await runRowAction(rowOf(incomes, 'Sudadera'), 'Editar');
  await expect(select(dialogOf(incomes), 'Pagador')).toBeEnabled();
});
