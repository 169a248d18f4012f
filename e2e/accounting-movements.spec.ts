/*
 * Drives the lists, dialogs and pages in which a club's movements are added, edited, copied, paid
 * and deleted, one by one or in bulk. A typical test stores a movement through callAs, opens a
 * list, starts an action from a row or a selection and compares both the screen and what the API
 * has stored. Many tests let a colleague act through callAs while a row or dialog still shows the
 * former state, so the order of these steps is the very thing under test. stubApi makes requests
 * fail, wait or get lost. Amounts are integer cents in the API and euros on the screen, and
 * expenses are negative.
 */
import type { Locator, Page } from '@playwright/test';
import {
  api,
  area,
  bulkAction,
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
  submit,
} from './accounting-steps.ts';
import { turn } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { runRowAction } from './list-steps.ts';

const list = `${area}/transactions/all`;
const total = (page: Page) => page.locator('#zaldek-table-total');
/**
 * Takes the first of several matching rows, which for a series is the one with the latest date.
 */
const edit = (page: Page, text: string) => runRowAction(rowOf(page, text).first(), 'Editar');

/**
 * The keys of values are the labels of the dialog's fields, and amounts are typed as euros. It
 * returns once the dialog is gone, so that the next step does not meet it.
 */
async function search(page: Page, values: Record<string, string>): Promise<void> {
  await press(page, 'Buscar movimientos');
  for (const [label, value] of Object.entries(values)) await field(dialogOf(page), label).fill(value);
  await press(dialogOf(page), 'Buscar');
  await expect(page.getByRole('dialog')).toBeHidden();
}

// Each test starts as this administrator. Those about an accountant or a parent sign in again as
// somebody else.
test.beforeEach(({ signIn }) => signIn('adm1'));

test('the views list movements by sign and status, and a failed lookup does not keep them away', async ({
  page,
  stubApi,
}) => {
  // The lookup of categories fails throughout the test. The rows below must appear all the same.
  await stubApi(/accounting\/categories/, { status: 500 });
  await page.goto(`${area}/transactions`);
  await expect(page).toHaveURL(list);
  await expect(rowsOf(page)).toHaveCount(20);
  await expect(rowOf(page, 'Valla publicitaria').locator('.success').first()).toBeVisible();
  await expect(rowOf(page, 'Arbitrajes').locator('.danger').first()).toBeVisible();
  // The list begins with 20 rows. Bringing the last one into view makes it fetch more, among them
  // one that is awaited just below.
  await rowsOf(page).last().scrollIntoViewIfNeeded();
  await expect(rowOf(page, 'Seguro deportivo').first()).toBeAttached();

  await page.getByRole('link', { name: 'Gastos' }).click();
  await expect(rowOf(page, 'Arbitrajes').first()).toBeVisible();
  // "Balones" is missing here but present under /transactions/negative a few steps later, so it
  // tells the two views apart. The income "Valla publicitaria" belongs to neither.
  await expect(rowOf(page, /Balones|Valla publicitaria/)).toHaveCount(0);
  await page.locator('app-navbar-tabs').getByText('Movimientos').click();
  await expect(page).toHaveURL(`${area}/transactions/negative`);
  await expect(rowOf(page, 'Balones')).toBeVisible();
  await expect(rowOf(page, 'Valla publicitaria')).toHaveCount(0);

  await page.goto(list);
  await search(page, { 'Importe mínimo (€)': '10', 'Importe máximo (€)': '20' });
  await expect(rowsOf(page)).toHaveText([/Rifa/, /Entradas/, /Bufanda/]);
  // Opening the search again shows the limits still in force, and leaving it with "Cancelar" keeps
  // them. They go with "Quitar filtros", after which the 20 rows are back.
  await press(page, 'Buscar movimientos');
  await expect(field(dialogOf(page), 'Importe máximo (€)')).toHaveValue('20');
  await press(dialogOf(page), 'Cancelar');
  await press(page, 'Quitar filtros');
  await expect(rowsOf(page)).toHaveCount(20);
});

test('an expense is checked, survives a failed save and is sent in cents', async ({ page, stubApi }) => {
  await page.goto(list);
  await press(page, 'Añadir movimiento');
  const dialog = dialogOf(page);
  await field(dialog, 'Concepto').fill('Botiquín');
  await pick(dialog, 'Tipo de movimiento', 'Ingresos');
  await pick(dialog, 'Cliente o proveedor', 'Horno La Espiga');
  // For an income, the chosen supplier is also preset as the payer. Changing the type to an
  // expense must both lock that field and empty it, or the body sent below would still carry a
  // payer.
  await expect(select(dialog, 'Pagador')).toContainText('Horno La Espiga');
  await pick(dialog, 'Tipo de movimiento', 'Gastos');
  await expect(select(dialog, 'Pagador')).toBeDisabled();
  await expect(select(dialog, 'Pagador')).not.toContainText('Horno');
  await select(dialog, 'Método de pago').click();
  // An expense disables these three methods but keeps them in the list, so a maintainer who adds a
  // method has to decide whether it suits an expense.
  await expect(page.getByRole('option', { disabled: true })).toHaveText(['Domiciliación', 'TPV virtual', 'Neobanco']);
  await page.getByRole('option', { name: 'Transferencia' }).click();
  await expect(page.getByRole('listbox')).toBeHidden();
  await pick(dialog, 'Caja', 'Principal');
  await pick(dialog, 'Sección', 'Baloncesto');
  await pick(dialog, 'Estado del pago', 'Pagado');
  await field(dialog, 'Fecha del movimiento').fill('05/03/2024');
  // With the status "Pagado", the day of payment follows the day of the movement without being
  // typed.
  await expect(field(dialog, 'Fecha de pago')).toHaveValue('05/03/2024');

  const amount = field(dialog, 'Importe (€)');
  // Each pair is an amount that must not be saved and the message it gets. 10,005 has more
  // decimals than cents allow, and 0 is refused with a message of its own.
  for (const [typed, message] of [
    ['10,005', 'Escribe un importe válido.'],
    ['0', 'El importe no puede ser cero.'],
    // Meant as fifteen hundred, it must not be saved as 1,50 €.
    ['1.500', 'Escribe un importe válido: 1500 / 1,5'],
  ]) {
    await amount.fill(typed);
    await press(dialog, 'Guardar');
    await expect(dialog.getByText(message)).toBeVisible();
    // After a refused save the cursor is back in the amount, ready for the correction.
    await expect(amount).toBeFocused();
  }
  // Typed before the 0 of an empty field, 19 would become 190.
  await amount.fill('0');
  // Clicks at the left edge, where the cursor would land before the 0. The 0 has to be selected
  // instead, so that typing replaces it.
  await amount.click({ position: { x: 1, y: 5 } });
  await expect.poll(() => page.evaluate(() => String(getSelection())), 'the selected text').toBe('0');
  await page.keyboard.type('19');
  await expect(amount).toHaveValue('19');
  await amount.fill('19,99 €');
  // Fails the first save on purpose. The dialog must stay open with its values, because the same
  // form is sent again once restart has removed the stub.
  const restart = await stubApi(/accounting\/transaction$/, { status: 500 });
  await press(dialog, 'Guardar');
  await expect(dialog.getByRole('alert').last()).toContainText('No se ha podido guardar el movimiento');
  await restart();

  // Days travel as midnight in UTC, whatever the zone of the browser.
  const day = '2024-03-05T00:00:00.000+00:00';
  // toEqual compares the whole body, so an additional value such as a payer would fail the test.
  // The typed 19,99 € became -1999: cents, with the sign taken from the type "Gastos".
  expect(await submit(page)).toEqual({
    ...{ concept: 'Botiquín', value: -1999, date: day, paymentDate: day, description: '', sendMail: false },
    ...{ savingId: '1', seasonId: '2', sectionId: '101', userId: '2004', paymentStatus: 'PAID', paymentMethod: 'TRA' },
  });
  await expect(page.getByText('Movimiento guardado')).toBeVisible();
  await expect(rowOf(page, 'Botiquín')).toContainText('-19,99 €');
});

// Each row holds a locale, an amount typed with that locale's thousands mark, and how the list
// shows it. The escapes are a narrow no-break space and a no-break space, as they come along when
// an amount is copied. The Russian row also has a decimal point where its output has a comma.
for (const [locale, typed, shown] of [
  ['FR-FR', '1\u202f234,5', '1 234,50 €'],
  ['DE-DE', '1.234,5', '1.234,50 €'],
  ['FI-FI', '1 234,5', '1 234,50 €'],
  ['RU-RU', '1\u00a0234.5', '1 234,50 €'],
  ['EN-GB', '1,234.5', '€1,234.50'],
]) {
  test(`a club configured for ${locale} reads an amount with its thousands mark`, async ({ page, callAs, stubApi }) => {
    const club = await callAs(null, 'GET', '/clubs/1');
    // "EN-GB" is split into the language EN and the region GB, the two fields in which the club's
    // settings keep its locale.
    [club.clubConfig.languageCode, club.clubConfig.languageRegion] = locale.split('-');
    // The pattern covers both /clubs/1 and /club with a query, so that whichever way the page
    // reads the club it gets the changed locale. It has to be in place before the page opens.
    await stubApi(/^\/club(s\/1$|\?)/, { json: club });
    await page.goto(list);
    await press(page, 'Añadir movimiento');
    const dialog = dialogOf(page);
    await field(dialog, 'Concepto').fill('Donativo anónimo');
    await pick(dialog, 'Tipo de movimiento', 'Ingresos');
    await pick(dialog, 'Cliente o proveedor', 'Horno La Espiga');
    await pick(dialog, 'Método de pago', 'Transferencia');
    await pick(dialog, 'Caja', 'Principal');
    await pick(dialog, 'Sección', 'Baloncesto');
    await pick(dialog, 'Estado del pago', 'Pagado');
    await field(dialog, 'Fecha del movimiento').fill('05/03/2024');

    // A space counts as a thousands mark only in front of three digits. Read without that rule,
    // "12 50" would be stored as 1250 €.
    await field(dialog, 'Importe (€)').fill('12 50');
    await press(dialog, 'Guardar');
    await expect(dialog.getByText('Escribe un importe válido.')).toBeVisible();
    await field(dialog, 'Importe (€)').fill(typed);
    // The five spellings all mean 1234.50, which is 123450 cents.
    expect(await submit(page)).toMatchObject({ value: 123_450 });
    await expect(rowOf(page, 'Donativo anónimo')).toContainText(shown);
  });
}

// One zone lies behind UTC and one ahead of it. Midnight UTC on 5 July is still the evening of 4
// July in New York, so a date handled in local time would slip by a day in one of them.
for (const timezoneId of ['America/New_York', 'Europe/Madrid']) {
  test.describe(timezoneId, () => {
    test.use({ timezoneId });

    test('a series falls on its pay days, and saving does not move a date', async ({ page }) => {
      await page.goto(list);
      await press(page, 'Añadir movimiento');
      const dialog = dialogOf(page);
      await field(dialog, 'Concepto').fill('Trimestre');
      await pick(dialog, 'Tipo de movimiento', 'Ingresos');
      await field(dialog, 'Importe (€)').fill('60');
      await pick(dialog, 'Caja', 'Bar');
      await pick(dialog, 'Sección', 'Baloncesto');
      await pick(dialog, 'Frecuencia', 'Movimiento periódico');
      await field(dialog, 'Día de pago').fill('5');
      await pick(dialog, 'Repetir cada', '3 meses');
      // Any day of the month will do as the start: the pay day 5 turns 31/10/2024 into a first
      // payment on 05/10/2024, even though that lies before the typed day.
      await field(dialog, 'Mes de inicio').fill('31/10/2024');
      await pick(dialog, 'Termina', 'Tras un número de veces');
      await field(dialog, 'Número de veces').fill('4');
      // The four payments from October 2024 to July 2025 all lie outside the season that the form
      // has chosen, hence the 4.
      await expect(dialog).toContainText('fuera de su temporada: 4');
      await expect(dialog).toContainText('Fecha del primer pago: 05/10/2024');
      await pick(dialog, 'Estado del pago', 'Pagado');
      await pick(dialog, 'Método de pago', 'Efectivo');
      // The rule carries the first pay day as midnight UTC, not the day typed as the start.
      expect((await submit(page)).recurrence).toBe('RRULE:FREQ=MONTHLY;INTERVAL=3;COUNT=4;DTSTART=20241005T000000Z\n');
      // October plus three steps of three months gives January, April and July. The list shows the
      // latest first.
      const days = [/05\/07\/2025/, /05\/04\/2025/, /05\/01\/2025/, /05\/10\/2024/];
      await expect(rowOf(page, 'Trimestre')).toHaveText(days);

      // The second round opens what the first one saved. If loading or saving moved the date by a
      // day, the field or the body would show it here.
      for (let round = 0; round < 2; round++) {
        await edit(page, 'Trimestre');
        await expect(field(dialog, 'Fecha del movimiento')).toHaveValue('05/07/2025');
        const { date } = await submit(page);
        expect(date).toBe('2025-07-05T00:00:00.000+00:00');
      }
      await expect(rowOf(page, 'Trimestre')).toHaveText(days);
    });
  });
}

test('a movement is not booked to an account or a category that a colleague has just taken away', async ({
  page,
  callAs,
}) => {
  await callAs('adm1', 'POST', `${api}/transaction`, movement({ concept: 'Balones' }));
  await page.goto(list);
  await edit(page, 'Balones');
  const dialog = dialogOf(page);
  await pick(dialog, 'Caja', 'Bar');
  await pick(dialog, 'Categoría', 'Varios (Cuotas)');
  // Both are taken away after the form has offered and accepted them, so the choices in the dialog
  // are out of date when it is saved.
  await callAs('adm1', 'PUT', `${api}/savings/2`, { active: false });
  await callAs('adm1', 'DELETE', `${api}/categories/4`);
  await press(dialog, 'Guardar');
  // One save reports one lost choice. The account is named first, and the category comes up once
  // the account has been replaced. last() skips a notice that is still there from before.
  await expect(dialog.getByRole('alert').last()).toContainText('ha eliminado u ocultado «Caja: Bar»');
  await pick(dialog, 'Caja', 'Principal');
  await press(dialog, 'Guardar');
  await expect(dialog.getByRole('alert').last()).toContainText('ha eliminado u ocultado «Categoría: Varios (Cuotas)»');
});

test('a row offers what its method and status allow', async ({ page }) => {
  await page.goto(list);
  expect(await menuOf(rowOf(page, 'Equipación de juego'))).toEqual(['Editar']);
  await edit(page, 'Equipación de juego');
  const dialog = dialogOf(page);
  await field(dialog, 'Concepto').fill('Equipación completa');
  // Counts the fields that can still be changed. A field that is newly locked or unlocked for such
  // a movement changes this number.
  const open = dialog.locator('input:enabled, textarea:enabled, mat-select[aria-disabled=false]');
  await expect(open).toHaveCount(6);
  await pick(dialog, 'Sección', 'Fútbol sala');
  // The locked amount and payer are sent unchanged. The team belonged to the former section, so
  // choosing another section resets it to null.
  expect(await submit(page)).toMatchObject({ value: 10_000, payUserId: '1006', sectionId: '102', teamId: null });
  await expect(rowOf(page, 'Equipación completa')).toContainText('100,00 €');

  await runRowAction(rowOf(page, 'Multa por retraso'), 'Gestionar impago');
  await expect(dialog).toContainText('Nuevo movimiento');
  await expect(select(dialog, 'Estado del pago')).toContainText('Pendiente');
  // The copy starts as pending and must not inherit a day of payment.
  expect(await submit(page)).not.toHaveProperty('paymentDate');
  // The copy stands above its original. The copy is pending with 5,00 €, and the original now says
  // that it was charged again.
  await expect(rowOf(page, 'Multa por retraso')).toHaveText([/Pendiente/, /Reclamado de nuevo: 5,00/]);
  // last() is the original and first() its copy. Both warn about the other one, but in different
  // words: the original says that its money is already in another movement, the copy that its
  // original is still pending.
  await runRowAction(rowOf(page, 'Multa por retraso').last(), 'Gestionar impago');
  await expect(dialogOf(page)).toContainText(
    /Sahuquillo.*Multa por retraso \(5,00.€\).*El mismo dinero ya figura en otro movimiento.*Pendiente/s,
  );
  await press(dialogOf(page), 'Cancelar');
  await runRowAction(rowOf(page, 'Multa por retraso').first(), 'Gestionar impago');
  await expect(dialogOf(page)).toContainText('El original sigue pendiente');
  await press(dialogOf(page), 'Cancelar');
  await runRowAction(rowOf(page, 'Multa por retraso').first(), 'Confirmar pago');
  await press(dialogOf(page), 'Aceptar');
  await expect(page.locator('#page-alerts')).toContainText('Hecho: Confirmar pago (1 movimiento).');
  // Confirming the copy settles the original as well, which keeps its own row and now refers to
  // the other movement.
  await expect(rowOf(page, 'Multa por retraso').last()).toContainText('Cobrado con otro movimiento: 5,00');

  await runRowAction(rowOf(page, 'Cena de socios'), 'Cancelar movimiento');
  await press(dialog, 'Aceptar');
  await expect(rowOf(page, 'Cena de socios')).toContainText('Anulado');

  await rowOf(page, 'Equipación completa').getByText('Equipación completa').click();
  const panel = page.locator('app-accounting-transaction-table-expansion-panel');
  // The tax is contained in the price: 100,00 / 1.21 = 82,64.
  await expect(panel).toContainText('82,64 € + 21% IVA');
  await panel.getByRole('button', { name: 'Vega Sahuquillo' }).first().click();
  await expect(page.getByRole('heading', { level: 2, name: 'Vega Sahuquillo Mengual' })).toBeVisible();
});

test('a returned debit says that a colleague has just charged it again, and its copy fits the next remittance', async ({
  page,
  callAs,
}) => {
  const debit = movement({ paymentMethod: 'DOM', userId: '1007', payUserId: '1008' });
  // Holder and payer are two people here, and the debit is stored as unpaid so that the list below
  // contains it.
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, { ...debit, paymentStatus: 'NOTPAID' });
  await page.goto(`${area}/transactions/unpaid`);
  const row = rowOf(page, 'Cuota extra');
  await row.getByText('Cuota extra').click();
  const panel = page.locator('app-accounting-transaction-table-expansion-panel');
  await expect(panel).toContainText('No pagado');
  // The colleague's copy of 13,50 € is stored after the row and its panel were drawn, so neither
  // knows about it yet.
  await callAs('adm1', 'POST', `${api}/transaction/duplicate/${id}`, { ...debit, value: 1350 });

  await runRowAction(row, 'Gestionar impago');
  await expect(dialogOf(page)).toContainText(/El mismo dinero ya figura en otro movimiento.*13,50/s);
  await press(dialogOf(page), 'Cancelar');
  // Opening the question has read the movement again. After "Cancelar", the row and the open panel
  // must both show what was learned.
  for (const shown of [row, panel]) await expect(shown).toContainText(/Reclamado de nuevo: 13,50/);
  await runRowAction(row, 'Gestionar impago');
  await press(dialogOf(page), 'Aceptar');
  // The copy starts with the date of its original and says so. Taking today's date makes that note
  // go away.
  await press(dialogOf(page), 'Usar la fecha de hoy');
  await expect(dialogOf(page)).not.toContainText('lleva la fecha del original');
  // Another colleague is faster while the dialog is open.
  await callAs('adm1', 'POST', `${api}/transaction/duplicate/${id}`, { ...debit, value: 1400 });
  // The wait is set up before the save. The request goes out after the second question has been
  // accepted, since a copy stored in the meantime calls for a new answer.
  const sent = page.waitForRequest(/transaction\/duplicate/);
  await press(dialogOf(page), 'Guardar');
  // The question names both copies, 13,50 € and 14,00 €, although only the first was there when
  // the dialog opened.
  await expect(dialogOf(page)).toContainText(/ya figura en otro movimiento: .*13,50.*; .*14,00/s);
  await press(dialogOf(page), 'Aceptar');
  const { date } = (await sent).postDataJSON();
  // 86,400,000 ms are one day. Two days leave room for a date that is sent as midnight UTC while
  // the clock has moved on or the local day is another one.
  expect(Date.now() - Date.parse(date)).toBeLessThan(2 * 86_400_000);
  // The third amount is the copy just saved, with the 10,00 € of its original.
  await expect(row).toContainText(/Reclamado de nuevo: 13,50.€ \+ 14,00.€ \+ 10,00/);
});

test('whoever types on while a copy is being stored charges it once', async ({ page, callAs, stubApi }) => {
  const stored = Promise.withResolvers<void>();
  // The answer to the copy is held back until the promise resolves, which gives the test a moment
  // in which the save is under way and the form still open.
  await stubApi(/transaction\/duplicate/, { until: stored.promise });
  const charge = movement({ userId: '1006', paymentStatus: 'NOTPAID' });
  await callAs('adm1', 'POST', `${api}/transaction`, charge);
  await page.goto(`${area}/transactions/unpaid`);
  await runRowAction(rowOf(page, 'Cuota extra'), 'Gestionar impago');
  await press(dialogOf(page), 'Guardar');
  // Typing now changes the form during the save. That must neither keep the dialog open afterwards
  // nor lead to a second request.
  await field(dialogOf(page), 'Concepto').pressSequentially(' de marzo');
  stored.resolve();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(rowOf(page, 'Cuota extra')).toContainText('Reclamado de nuevo');
  await page.goto(list);
  // The original and one copy. The typed addition does not matter to the count, since the text is
  // matched in part, and a third row would be a second charge.
  await expect(rowOf(page, 'Cuota extra')).toHaveCount(2);
});

test('a movement names whom it concerns and who pays it, also when they have left the club', async ({
  page,
  callAs,
}) => {
  const family = { userId: '1007', payUserId: '1008' };
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, movement(family));
  // Holder and payer leave the club after the movement was stored, so their names have to be found
  // although they are no longer among its active users.
  for (const user of Object.values(family))
    await callAs('adm1', 'PATCH', `/clubs/1/users/${user}`, { deletedAt: true });
  await page.goto(list);
  // Each pair is an action and the button that leads on to its form. Editing opens the form
  // directly, so its second value is empty and nothing is pressed.
  for (const [action, verb] of [
    ['Gestionar impago', 'Aceptar'],
    ['Editar', ''],
  ]) {
    await runRowAction(rowOf(page, 'Cuota extra').first(), action);
    if (verb) await press(dialogOf(page), verb);
    await expect(select(dialogOf(page), 'Cliente')).toContainText('Leo Ribelles');
    await expect(select(dialogOf(page), 'Pagador')).toContainText('Teresa Quesada');
    await press(dialogOf(page), 'Cancelar');
  }
  // The page of the movement loads its data apart from the list and has to name the holder too.
  await page.goto(`${area}/transactions/edit/${id}`);
  await expect(select(page, 'Cliente')).toContainText('Leo Ribelles');
});

test('a failed card payment is owed like a returned debit', async ({ page }) => {
  await page.goto(`${area}/transactions/unpaid`);
  await expect(rowOf(page, 'Sudadera')).toContainText(/32,00.*Error en el pago/s);
  await page.goto('/es/admin/users/edit/mem1/transactions');
  // The 32,00 € of the failed card count as unpaid in the member's totals, not as pending.
  await expect(page.locator('app-status-totals')).toContainText(/No pagado: ?32,00/);
});

test('a fine that is paid in parts stays owed for the rest, which the next part starts with', async ({ page }) => {
  await page.goto('/es/admin/users/edit/pla1/transactions');
  const fine = rowOf(page, 'Multa por retraso').last();
  // Collects one part of the fine through a copy. An amount is given for the first part. Without
  // one, a copy exists already, so a question has to be accepted first, and the amount stays as
  // the form has preset it. Returns the cents that were sent.
  const payPart = async (amount?: string) => {
    await runRowAction(fine, 'Gestionar impago');
    if (!amount) await press(dialogOf(page), 'Aceptar');
    await pick(dialogOf(page), 'Estado del pago', 'Pagado');
    if (amount) await field(dialogOf(page), 'Importe (€)').fill(amount);
    return (await submit(page)).value;
  };
  expect(await payPart('2')).toBe(200);
  await expect(fine).toContainText(/Falta por pagar: 3,00/);
  // 50,00 less the 2,00 just paid leaves 48,00.
  await expect(page.locator('app-status-totals')).toContainText(/No pagado: ?48,00/);
  // Confirming the fine itself would count its whole 5,00 on top of the 2,00 already collected.
  // The question therefore names the remaining 3,00 and the action that collects just that.
  await runRowAction(fine, 'Confirmar pago');
  await expect(dialogOf(page)).toContainText(/solo lo que falta \(3,00.€\), elige «Gestionar impago»/);
  await press(dialogOf(page), 'Cancelar');
  // No amount is typed, so the 300 cents are the rest that the form has worked out: 500 - 200.
  expect(await payPart()).toBe(300);
  await expect(fine).toContainText(/Cobrado con otro movimiento: 2,00.€ \+ 3,00/);
  // With both parts paid, 48,00 - 3,00 = 45,00 remain from other movements.
  await expect(page.locator('app-status-totals')).toContainText(/No pagado: ?45,00/);
});

test('a copy that came back owes only what was not paid since', async ({ page, callAs }) => {
  const fine = movement({ concept: 'Multa por tarjeta', value: 500, userId: '1006', paymentStatus: 'NOTPAID' });
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, fine);
  // The first copy is itself unpaid, and the second copy, made from the same original, brings in
  // 2,00 of the 5,00. The same debt now stands in three movements but may be counted once.
  await callAs('adm1', 'POST', `${api}/transaction/duplicate/${id}`, fine);
  await callAs('adm1', 'POST', `${api}/transaction/duplicate/${id}`, { ...fine, value: 200, paymentStatus: 'PAID' });
  await page.goto(`${area}/transactions/unpaid`);
  // The unpaid copy carries what is left, 5,00 - 2,00 = 3,00. The original owes nothing itself and
  // lists its copies: 3,00 still claimed and 2,00 paid.
  const states = [/Falta por pagar: 3,00/, /Reclamado de nuevo: 3,00.€ \+ 2,00/];
  await expect(rowOf(page, 'Multa por tarjeta')).toHaveText(states);
  await page.goto('/es/admin/users/edit/pla1/transactions');
  // The person's own list also has the paid copy, which was stored last and comes first.
  await expect(rowOf(page, 'Multa por tarjeta')).toHaveText([/Pagado/, ...states]);
  // The demo has a fine of 5 euros that is unpaid, too, and a card that failed with 45.
  await expect(page.locator('app-status-totals')).toContainText(/No pagado: ?53,00/);

  // Unfolds that paid copy, whose panel also tells that the money was charged again.
  await rowOf(page, 'Multa por tarjeta').first().getByText('Multa por tarjeta').click();
  await expect(page.locator('app-accounting-transaction-table-expansion-panel li')).toContainText('Reclamado de nuevo');

  // Without that copy, the original owes the rest itself.
  await page.goto(`${area}/transactions/unpaid`);
  // The first row among the unpaid movements is the copy that owes the rest. Once it is deleted,
  // the debt has to fall back to the original and not disappear with it.
  await rowOf(page, 'Multa por tarjeta').first().getByRole('checkbox').check();
  await bulkAction(page, 'Eliminar');
  await press(dialogOf(page), 'Aceptar');
  await expect(rowOf(page, 'Multa por tarjeta')).toHaveText([/Falta por pagar: 3,00/]);
});

test('a corrected concept keeps the amount that somebody else has corrected meanwhile', async ({
  page,
  callAs,
  stubApi,
}) => {
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, movement());
  await page.goto(list);
  await page.getByRole('textbox', { name: 'Concepto' }).fill('Cuota extra');
  await expect(rowsOf(page)).toHaveCount(1);
  await edit(page, 'Cuota extra');
  await field(dialogOf(page), 'Concepto').fill('Derrama');
  // The form was opened before this change and still holds the old amount. Saving a new concept
  // must not write that amount back.
  await callAs('adm1', 'PUT', `${api}/transaction/${id}`, { value: 7777 });

  // The save begins with a read. While that fails, nothing has been sent.
  const end = await stubApi(/\/transaction\/\d+$/, { method: 'GET', status: 503 });
  await press(dialogOf(page), 'Guardar');
  await expect(dialogOf(page)).toContainText('No se ha podido guardar el movimiento');
  await end();
  // The second attempt uses the same open form, so the failed read must have left the typed
  // concept in place.
  await submit(page);
  expect(await callAs('adm1', 'GET', `${api}/transaction/${id}`)).toMatchObject({ concept: 'Derrama', value: 7777 });
});

test('on a phone, a movement that is not paid shows its whole state', async ({ page }) => {
  // A narrow screen, where a row cannot show each of its columns at full width.
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto(list);
  const dinner = rowOf(page, 'Cena de socios');
  await dinner.scrollIntoViewIfNeeded();
  for (const text of ['Cena de socios', 'Pendiente de confirmar'])
    await expect(dinner.getByText(text)).toBeInViewport({ ratio: 1 });
  const therapy = rowOf(page, 'Fisioterapia');
  await therapy.scrollIntoViewIfNeeded();
  await expect(therapy.getByText('Pendiente')).toBeInViewport({ ratio: 1 });
  // The status has priority over the date: less than 30 % of the date may be in view while the
  // status is seen in full.
  await expect(therapy.locator('app-date-row')).not.toBeInViewport({ ratio: 0.3 });
});

test('a pending transfer that is paid in cash, and only in part, is changed by one save', async ({ page, callAs }) => {
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, movement());
  await page.goto(list);
  await edit(page, 'Cuota extra');
  await field(dialogOf(page), 'Importe (€)').fill('8,50');
  await pick(dialogOf(page), 'Método de pago', 'Efectivo');
  await pick(dialogOf(page), 'Estado del pago', 'Pagado');
  // Amount, method and status go together. Were they checked or stored one after the other, the
  // change to paid could lock the rest or leave the full amount paid.
  await submit(page);
  const paid = { value: 850, paymentMethod: 'CAS', paymentStatus: 'PAID' };
  expect(await callAs('adm1', 'GET', `${api}/transaction/${id}`)).toMatchObject(paid);
});

test('a list that the browser has kept beside another site shows what was paid meanwhile', async ({ page, callAs }) => {
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, movement({ userId: '1006' }));
  await page.goto(list);
  await expect(rowOf(page, 'Cuota extra')).toContainText('Pendiente');
  await callAs('adm1', 'PUT', `${api}/transaction/pay/${id}`, {});
  // The tests' browser keeps no pages, so the event stands in for the step back.
  await page.evaluate(() => window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true })));
  // Nothing reloads the page. Browsers send pageshow with persisted set when they bring back a
  // kept page, and the list has to take that as the sign to read its rows again.
  await expect(rowOf(page, 'Cuota extra')).toContainText('Pagado');
});

test('a movement that somebody else has deleted says so, and leaves the list', async ({ page, callAs }) => {
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, movement());
  await page.goto(list);
  await expect(rowOf(page, 'Cuota extra')).toHaveCount(1);
  await callAs('adm1', 'DELETE', `${api}/transaction/${id}`);
  // The row is still on the screen when its menu is used, although the movement is gone. The
  // attempt to edit it reveals that, and also removes the row.
  await edit(page, 'Cuota extra');
  await expect(dialogOf(page)).toContainText('Ya no existe');
  await expect(rowOf(page, 'Cuota extra')).toHaveCount(0);
});

/** What a colleague does first to a movement whose row still shows its former status. */
const settledMeanwhile = {
  'before its second charge': ['NOTPAID', 'Gestionar impago', 'menu'],
  'while its copy is filled in': ['NOTPAID', 'Gestionar impago', 'form'],
  'before its removal': ['PENDING', 'Eliminar', 'menu'],
  'before it is marked as unpaid': ['PENDING', 'No pagado', 'menu'],
  'before the removal of a selection': ['PENDING', 'Eliminar', 'selection'],
} as const;

// The three values of a case are the status the movement starts with, the action tried on it, and
// the point that has been reached when the colleague steps in: nothing opened yet, the form open,
// or the row ticked.
for (const [moment, [paymentStatus, action, opened]] of Object.entries(settledMeanwhile)) {
  test(`a movement that a colleague settles ${moment} stays as it is`, async ({ page, callAs }) => {
    const charge = movement({ paymentMethod: 'CAS', userId: '1006', paymentStatus });
    const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, charge);
    await page.goto(list);
    const row = rowOf(page, 'Cuota extra');
    await expect(row).toBeVisible();
    // Kept as a function because it runs at different times: before the colleague's change for an
    // open form, after it for the menu.
    const begin = () => runRowAction(row, action);
    if (opened === 'selection') await row.getByRole('checkbox').check();
    if (opened === 'form') {
      await begin();
      // Waiting for the filled form makes sure that it was read before the colleague's change.
      await expect(select(dialogOf(page), 'Estado del pago')).toContainText('Pendiente');
    }
    await callAs('adm1', 'PUT', `${api}/transaction/${id}`, { paymentStatus: 'PAID' });

    if (opened === 'menu') await begin();
    if (opened === 'selection') await bulkAction(page, action);
    // From the menu, the action is refused before it asks anything, so there is no button to
    // press. The other two reach the check when they are confirmed.
    if (opened !== 'menu') await press(dialogOf(page), opened === 'form' ? 'Guardar' : 'Aceptar');
    // A refusal from the menu has no dialog to appear in and is shown among the alerts of the
    // page.
    const notice = opened === 'menu' ? page.locator('#page-alerts') : dialogOf(page);
    await expect(notice).toContainText(/ha cambiado mientras tanto/i);
    await expect(row).toHaveText([/Pagado/]);
    // The row could merely look right, so the stored status is read as well.
    expect(await callAs('adm1', 'GET', `${api}/transaction/${id}`)).toMatchObject({ paymentStatus: 'PAID' });
  });
}

for (const action of ['Confirmar pago', 'Gestionar impago', 'Editar']) {
  test(`"${action}" shows the amount that a colleague has corrected, and books no other`, async ({ page, callAs }) => {
    const fee = movement({ value: 5000, paymentMethod: 'CAS', userId: '1006', paymentStatus: 'NOTPAID' });
    const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, fee);
    await page.goto(list);
    const dialog = dialogOf(page);
    await runRowAction(rowOf(page, 'Cuota extra'), action);
    if (action === 'Confirmar pago') await expect(dialog).toContainText('50,00');
    else await expect(field(dialog, 'Importe (€)')).toHaveValue('50');
    // An edit becomes comparable to the other two actions when it marks the movement as paid, as
    // then the amount decides how much money is booked.
    if (action === 'Editar') await pick(dialog, 'Estado del pago', 'Pagado');
    await callAs('adm1', 'PUT', `${api}/transaction/${id}`, { value: 3000 });
    await press(dialog, action === 'Confirmar pago' ? 'Aceptar' : 'Guardar');
    // Instead of booking either amount silently, the dialog shows the old and the new one and
    // asks. Accepting goes on with the 30,00 €.
    await expect(dialog).toContainText(/Importe: 50,00.€ → 30,00.€/);
    await press(dialog, 'Aceptar');
    await expect(page.getByRole('dialog')).toHaveCount(0);
    // After "Gestionar impago" the first row is the new copy, which is pending. The other actions
    // change the movement itself.
    await expect(rowOf(page, 'Cuota extra').first()).toContainText(
      action === 'Gestionar impago' ? 'Pendiente' : 'Pagado',
    );
    // With a copy there are two rows, and both must carry the corrected amount. all() does not
    // wait, which is why the first row was awaited before.
    for (const row of await rowOf(page, 'Cuota extra').all()) await expect(row).toContainText('30,00');
  });
}

for (const editor of ['dialog', 'page']) {
  test(`the ${editor} of a movement leaves a payment alone that a colleague has confirmed`, async ({
    page,
    callAs,
  }) => {
    const fee = movement({ value: 5000, paymentMethod: 'CAS', userId: '1006' });
    const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, fee);
    // The same steps run against the dialog over the list and against the page with an address of
    // its own, as both can edit a movement.
    await page.goto(editor === 'page' ? `${area}/transactions/edit/${id}` : list);
    if (editor === 'dialog') await edit(page, 'Cuota extra');
    // Finds the form by the amount it contains, so one locator serves both editors.
    const form = page.locator('form', { has: field(page, 'Importe (€)') });
    await expect(field(form, 'Importe (€)')).toHaveValue('50');
    // The form still shows a pending movement when the payment is confirmed. Saving its new amount
    // would now alter money that has been received.
    await callAs('adm1', 'PUT', `${api}/transaction/pay/${id}`, {});
    await field(form, 'Importe (€)').fill('40');
    await press(page, 'Guardar');
    await expect(page.getByRole('alert').filter({ hasText: 'ha cambiado mientras tanto' })).toBeVisible();
    // The refusal must not throw away what was typed, while the stored amount stays at 5000 cents.
    await expect(field(form, 'Importe (€)')).toHaveValue('40');
    const stored = await callAs('adm1', 'GET', `${api}/transaction/${id}`);
    expect(stored).toMatchObject({ value: 5000, paymentStatus: 'PAID' });
  });
}

test('a movement that a colleague collects by a copy meanwhile is not marked as paid unseen', async ({
  page,
  callAs,
}) => {
  const charge = movement({ paymentMethod: 'CAS', userId: '1006', paymentStatus: 'NOTPAID' });
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, charge);
  // Stores another paid copy at each call. It runs once while the bulk question is open and once
  // more while the question of the single row is.
  const collect = () =>
    callAs('adm1', 'POST', `${api}/transaction/duplicate/${id}`, { ...charge, paymentStatus: 'PAID' });
  await page.goto(`${area}/transactions/unpaid`);
  const row = rowOf(page, 'Cuota extra');
  await row.getByRole('checkbox').check();
  await bulkAction(page, 'Marcar como pagados');
  await collect();
  await press(dialogOf(page), 'Aceptar');
  await expect(dialogOf(page)).toContainText(/ha cambiado mientras tanto/i);
  // Loads the list anew, which drops the open dialog and the selection before the second half.
  await page.goto(`${area}/transactions/unpaid`);

  await runRowAction(row, 'Confirmar pago');
  await expect(dialogOf(page)).toContainText(/El mismo dinero ya figura en otro movimiento/);
  await collect();
  await press(dialogOf(page), 'Aceptar');
  // The semicolon separates two movements in the message, so it proves that the copy stored while
  // the question was open is listed beside the first one.
  await expect(dialogOf(page)).toContainText(/ya figura en otro movimiento: .*; /);
  await press(dialogOf(page), 'Cancelar');
  expect(await callAs('adm1', 'GET', `${api}/transaction/${id}`)).toMatchObject({ paymentStatus: 'NOTPAID' });
});

test('a copy says that its original has been paid meanwhile, however it is marked as paid', async ({
  page,
  callAs,
}) => {
  const charge = movement({ paymentMethod: 'CAS', userId: '1006', paymentStatus: 'NOTPAID' });
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, charge);
  // Duplicating answers with the new movement itself, whereas a plain POST answers with a list,
  // hence the destructuring above and none here.
  const returned = await callAs('adm1', 'POST', `${api}/transaction/duplicate/${id}`, charge);
  const copy = { ...charge, concept: 'Cuota reclamada', paymentStatus: 'PENDING' };
  // A copy of the copy: original, returned copy, pending copy. What is paid at one end of this
  // chain has to be noticed at the other.
  const { id: copyId } = await callAs('adm1', 'POST', `${api}/transaction/duplicate/${returned.id}`, copy);
  await page.goto(list);
  const row = rowOf(page, 'Cuota reclamada');
  const dialog = dialogOf(page);
  const counts = /El mismo dinero ya figura en otro movimiento: .*10,00.*Pagado/;

  await runRowAction(row, 'Confirmar pago');
  // At this point the original is unpaid and there is nothing to warn about. The check also makes
  // sure that the question was read before the original is paid.
  await expect(dialog).not.toContainText('El mismo dinero');
  await callAs('adm1', 'PUT', `${api}/transaction/${id}`, { paymentStatus: 'PAID' });
  // The warning appears on accepting, because the chain is looked at again before the payment is
  // booked.
  await press(dialog, 'Aceptar');
  await expect(dialog).toContainText(counts);
  await press(dialog, 'Cancelar');

  await edit(page, 'Cuota reclamada');
  await pick(dialog, 'Estado del pago', 'Pagado');
  await press(dialog, 'Guardar');
  await expect(dialog).toContainText(counts);
  // The first "Cancelar" closes the question and the second one the form beneath it.
  await press(dialog, 'Cancelar');
  await press(dialog, 'Cancelar');

  await page.reload();
  await row.getByRole('checkbox').check();
  await bulkAction(page, 'Marcar como pagados');
  // The bulk action warns already when it opens, since the original has long been paid by now. A
  // further payment during the question must then stop it for this row.
  await expect(dialog).toContainText('se contará o se cobrará de más');
  // A colleague pays another copy while the question is open.
  const other = { ...charge, paymentStatus: 'PAID' };
  await callAs('adm1', 'POST', `${api}/transaction/duplicate/${returned.id}`, other);
  await press(dialog, 'Aceptar');
  // Accepting the first warning does not cover the copy paid after it. The row is skipped and
  // reported, and its stored status stays pending.
  await expect(dialog).toContainText('Ha cambiado mientras tanto: 1');
  expect(await callAs('adm1', 'GET', `${api}/transaction/${copyId}`)).toMatchObject({ paymentStatus: 'PENDING' });
});

test('whoever makes a movement pending is told first if a copy has collected its money', async ({ page, callAs }) => {
  // Two things decide whether somebody is told: a copy that is paid, and a status that really
  // changes. The first two cases have both, the third has an unpaid copy, and the fourth is
  // pending before and after.
  const cases = [
    { concept: 'Devuelto', paymentStatus: 'NOTPAID', copied: 'PAID', isTold: true },
    { concept: 'Pagado por error', paymentStatus: 'PAID', copied: 'PAID', isTold: true },
    { concept: 'Devuelto dos veces', paymentStatus: 'NOTPAID', copied: 'NOTPAID', isTold: false },
    { concept: 'Pendiente ya antes', paymentStatus: 'PENDING', copied: 'PENDING', isTold: false },
  ];
  for (const { concept, paymentStatus, copied } of cases) {
    const debit = movement({ concept, paymentStatus, paymentMethod: 'DOM', userId: '1006', payUserId: '1006' });
    const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, debit);
    const copy = { ...debit, concept: 'Copia', paymentStatus: copied };
    await callAs('adm1', 'POST', `${api}/transaction/duplicate/${id}`, copy);
  }
  await page.goto(list);
  // "Devuelto" is also the start of "Devuelto dos veces", so the concept has to match exactly to
  // pick a single row.
  const rowWith = (concept: string) => rowsOf(page).filter({ has: page.getByText(concept, { exact: true }) });
  for (const { concept } of cases) await rowWith(concept).getByRole('checkbox').check();
  const dialog = dialogOf(page);
  // Four rows are ticked and two of them count. The bulk action for pending and the dialog that
  // sets any status must arrive at the same number.
  const counted = 'Seleccionados cuyo dinero ya figura en otro movimiento: 2.';
  await bulkAction(page, 'Marcar como pendientes');
  await expect(dialog).toContainText(counted);
  await press(dialog, 'Cancelar');
  await bulkAction(page, 'Estado del pago');
  await pick(dialog, 'Estado del pago', 'Pendiente');
  await expect(dialog).toContainText(counted);
  await press(dialog, 'Cancelar');

  // The fourth case is left out, as choosing "Pendiente" would change nothing there.
  for (const { concept, isTold } of cases.slice(0, 3)) {
    await runRowAction(rowWith(concept), 'Editar');
    await pick(dialog, 'Estado del pago', 'Pendiente');
    await press(dialog, 'Guardar');
    // Where a paid copy exists, the save waits for an answer. Two cancels close the question and
    // the form, and the movement keeps its status. The remaining case is saved without a question
    // and becomes pending.
    if (isTold) {
      await expect(dialog).toContainText(/El mismo dinero ya figura en otro movimiento: .*10,00.*Pagado/);
      await press(dialog, 'Cancelar');
      await press(dialog, 'Cancelar');
    }
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(rowWith(concept)).toContainText(isTold ? /Pagado|Cobrado/ : 'Pendiente');
  }
});

test('bulk actions skip what is locked, and what is no longer as its row showed it', async ({ page, callAs }) => {
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, movement());
  await page.goto(list);
  await expect(rowsOf(page)).toHaveCount(20);
  await rowsOf(page).last().scrollIntoViewIfNeeded();
  // Three of these rows do not allow a payment by hand. The fourth does, but is changed by a
  // colleague after it was ticked.
  for (const text of ['Seguro deportivo', 'Fisioterapia', 'Cuota de socio', 'Cuota extra']) {
    await rowOf(page, text).first().getByRole('checkbox').check();
  }
  await callAs('adm1', 'PUT', `${api}/transaction/${id}`, { value: 7777 });
  await bulkAction(page, 'Marcar como pagados');
  await press(dialogOf(page), 'Aceptar');
  // All four are refused, the locked ones for their own reasons and the fourth because its amount
  // is no longer the one shown. With nothing done, there is no notice of success either.
  await expect(dialogOf(page)).toContainText('no admiten este cambio: 4');
  await expect(page.getByText('Hecho: 0')).toHaveCount(0);
  await expect(dialogOf(page)).toContainText(
    /El cobro lo gestiona el neobanco: 1\s+Cuota de socio · Emilio Villaplana/,
  );
  await expect(dialogOf(page)).toContainText(/Ha cambiado mientras tanto: 1\s+Cuota extra/);
  await page.keyboard.press('Escape');
  // The list has read the changed row again, so it now shows 77,77 €, still pending.
  await expect(rowOf(page, 'Cuota extra')).toContainText(/77,77.*Pendiente/);

  // All are still selected, since none was changed.
  await bulkAction(page, 'Marcar como pagados');
  await press(dialogOf(page), 'Aceptar');
  // One refusal fewer than before: the selection now goes with the amount of 77,77 € that the row
  // shows, so this movement is paid.
  await expect(dialogOf(page)).toContainText('no admiten este cambio: 3');
  await page.keyboard.press('Escape');
  // The first date is that of the movement, the second the day of the payment that has just been
  // added.
  await expect(rowOf(page, 'Cuota extra')).toContainText(/77,77.*Pagado.*05\/03\/2024.*\d\d\/\d\d\/\d{4}/);
  expect(await callAs('adm1', 'GET', `${api}/transaction/${id}`)).toMatchObject({ value: 7777, paymentStatus: 'PAID' });

  // Deleting follows the same locks: one of the two rows goes, while the other one stays as it
  // was.
  for (const text of ['Cuota de socio', 'Cuota extra']) await rowOf(page, text).first().getByRole('checkbox').check();
  await bulkAction(page, 'Eliminar');
  await press(dialogOf(page), 'Aceptar');
  await page.keyboard.press('Escape');
  await expect(rowOf(page, 'Cuota extra')).toHaveCount(0);
  await expect(rowOf(page, 'Cuota de socio')).toContainText('Pagado');
});

test('the payer chosen for one family does not reach the movements of the one before', async ({ page, callAs }) => {
  // Stores a movement and returns a function that reads its payer at the time of the call. So the
  // payer can be compared before and after a later change.
  const create = async (concept: string) => {
    const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, movement({ concept }));
    return async () => (await callAs('adm1', 'GET', `${api}/transaction/${id}`)).payUserId;
  };
  const [payerOfFirst, payerOfSecond] = [await create('Cuota de Ada'), await create('Cuota de Blas')];
  await page.goto(list);
  const setPayer = async (concept: string, payer: string) => {
    await rowOf(page, concept).getByRole('checkbox').check();
    await bulkAction(page, 'Pagador');
    await pick(dialogOf(page), 'Pagador', payer);
    await submit(page);
    // The next round ticks another row. If this one were still selected, the second payer would
    // reach both movements, so the test waits until it is cleared.
    await expect(rowOf(page, concept).getByRole('checkbox')).not.toBeChecked();
  };
  await setPayer('Cuota de Ada', 'Celia Pardiñas Soriano');
  // Remembers the payer after the first change, to compare it once the second family has got its
  // own.
  const first = await payerOfFirst();
  await setPayer('Cuota de Blas', 'Vega Sahuquillo Mengual');
  expect(await payerOfFirst()).toBe(first);
  expect(await payerOfSecond()).not.toBe(first);
});

test('expenses, which have no payer, are offered none', async ({ page, callAs }) => {
  // A negative value makes the movement an expense.
  await callAs('adm1', 'POST', `${api}/transaction`, movement({ concept: 'Silbatos', value: -1000 }));
  await page.goto(list);
  await rowOf(page, 'Silbatos').getByRole('checkbox').check();
  await press(page, '1 seleccionado · Acciones');
  // The entry stays in the menu but is disabled, and its name ends with the reason, "Gastos".
  await expect(page.getByRole('menuitem', { name: /^Pagador Gastos$/ })).toBeDisabled();
});

test('a selection of all rows goes out in batches, each with its outcome', async ({ page, callAs, stubApi }) => {
  // Three series of 350 make 1050 movements, too many for one batch. The first id of the first
  // series serves as the oldest.
  const series = movement({ recurrence: dailySeries(350) });
  const [{ id: oldest }] = await callAs('adm1', 'POST', `${api}/transaction`, series);
  await callAs('adm1', 'POST', `${api}/transaction`, series);
  await callAs('adm1', 'POST', `${api}/transaction`, series);
  await page.goto(list);
  // Equal limits leave just the movements of exactly 10 €, and the latest date cuts off others
  // that might match the amount.
  await search(page, { 'Importe mínimo (€)': '10', 'Importe máximo (€)': '10', 'Fecha máxima': '31/12/2024' });
  await expect(total(page)).toContainText(/1\.?050/);
  // Selects the 1050 matches, not merely the rows that have been loaded so far.
  await page.getByRole('checkbox', { name: 'Seleccionar todo' }).check();

  await bulkAction(page, 'Categoría');
  await pick(dialogOf(page), 'Categoría', 'Patrocinios');
  // Fails whichever request names the oldest movement in its path. The word boundaries keep a
  // longer id that contains the same digits from failing too.
  const mend = await stubApi(new RegExp(`transaction/.*\\b${oldest}\\b`), { status: 500 });
  await press(dialogOf(page), 'Guardar');
  // The batches follow the list, where the oldest comes last, so the first one succeeds and the
  // one ending at 1050 fails. Each outcome is reported on its own, and the work done is not taken
  // back.
  await expect(dialogOf(page).getByRole('listitem')).toHaveText([/^\D*1 a \d+: hecho/, /a 1050: ha fallado/]);
  await page.keyboard.press('Escape');
  await expect(rowsOf(page).first()).toContainText('Patrocinios');
  await mend();

  await bulkAction(page, 'Importe');
  await pick(dialogOf(page), 'Tipo de movimiento', 'Gastos');
  // Three decimals are refused here just as in the form of a single movement. The dialog stays
  // open for the correction.
  await field(dialogOf(page), 'Importe (€)').fill('12,345');
  await press(dialogOf(page), 'Guardar');
  await expect(dialogOf(page)).toContainText('Escribe un importe válido');
  await field(dialogOf(page), 'Importe (€)').fill('12.5');
  await press(dialogOf(page), 'Guardar');
  await expect(dialogOf(page).getByRole('listitem')).toHaveText([/hecho \(\d+\)/, /hecho \(\d+\)/]);
  // Expenses are not what the search has asked for.
  await expect(rowsOf(page)).toHaveCount(0);
  // 12.5 as an expense is -1250 cents. The category never reached this movement, since its batch
  // had failed, whereas the new amount did.
  expect(await callAs('adm1', 'GET', `${api}/transaction/${oldest}`)).toMatchObject({ value: -1250, categoryId: null });
});

test('a new amount for several expenses leaves them expenses, and a mixed selection has to choose', async ({
  page,
}) => {
  await page.goto(list);
  for (const text of ['Arbitrajes', 'Balones']) await rowOf(page, text).first().getByRole('checkbox').check();
  await bulkAction(page, 'Importe');
  await field(dialogOf(page), 'Importe (€)').fill('100');
  // No type is chosen: both rows are expenses, so the typed 100 is stored as a negative amount.
  await submit(page);
  for (const text of ['Arbitrajes', 'Balones']) await expect(rowOf(page, text).first()).toContainText('-100,00 €');

  for (const text of ['Balones', 'Valla publicitaria']) {
    await rowOf(page, text).first().getByRole('checkbox').check();
  }
  await bulkAction(page, 'Importe');
  await field(dialogOf(page), 'Importe (€)').fill('50');
  // One expense and one income give no common sign to take over. The dialog asks for the type
  // before it saves.
  await press(dialogOf(page), 'Guardar');
  await expect(dialogOf(page)).toContainText('Este campo es obligatorio');
});

test('whoever adds a movement to a filtered list reads that it is not shown, if it is not', async ({ page }) => {
  await page.goto(list);
  const notice = page.getByText('Hay un filtro puesto');
  // Fills in the same pending movement each time, so the concept alone decides whether the filter
  // lets it through.
  const add = async (concept: string) => {
    await press(page, 'Añadir movimiento');
    const dialog = dialogOf(page);
    await field(dialog, 'Concepto').fill(concept);
    await pick(dialog, 'Tipo de movimiento', 'Ingresos');
    await field(dialog, 'Importe (€)').fill('10');
    await pick(dialog, 'Caja', 'Principal');
    await pick(dialog, 'Sección', 'Baloncesto');
    await pick(dialog, 'Estado del pago', 'Pendiente');
    await pick(dialog, 'Método de pago', 'Efectivo');
    await field(dialog, 'Fecha del movimiento').fill('05/03/2024');
    await submit(page);
  };
  await page.getByRole('textbox', { name: 'Concepto' }).fill('Balones');
  await expect(rowsOf(page)).toHaveCount(1);
  await press(page, 'Añadir movimiento');
  // Neither a form that was cancelled nor a bulk change adds anything, so the notice must stay
  // away until a movement has really been stored.
  await press(dialogOf(page), 'Cancelar');
  await page.locator('thead').getByRole('checkbox').first().check();
  await bulkAction(page, 'Marcar como pagados');
  await press(dialogOf(page), 'Aceptar');
  await expect(rowsOf(page)).toContainText('Pagado');
  await expect(notice).toBeHidden();
  // This concept contains the filter's "Balones" and shows up as the second row, so there is
  // nothing to point out.
  await add('Balones de mano');
  await expect(rowsOf(page)).toHaveCount(2);
  await expect(notice).toBeHidden();
  await add('Redes');
  // "Redes" was saved, but the filter hides it. Without the notice, somebody might think it was
  // lost and add it again.
  await expect(notice).toBeVisible();
  // Removing the filter on the concept makes the new movement visible, and the notice has no
  // purpose any more.
  await page.getByRole('button', { name: /^Eliminar: Concepto/ }).click();
  await expect(notice).toBeHidden();
});

// Data may lack a list in two ways, as a field that is absent or as one that is null. The search
// has to cope with both.
for (const lack of ['missing', 'null']) {
  test(`a parent who only pays for others is found where an empty list is ${lack}`, async ({ page, callAs }) => {
    await callAs(null, 'POST', '/dev/old-club', { lack });
    await page.goto(list);
    await page.getByRole('textbox', { name: 'Titular' }).fill('Teresa Quesada');
    await expect(rowsOf(page).first()).toContainText(/Leo Ribelles.*Pagador: Teresa Quesada/s);
  });
}

test('filters tell records of the same name apart, and find who pays', async ({ page }) => {
  await page.goto(`${area}/config`);
  // Several categories share this name, so the last one is taken. A filter by name instead of by
  // id would bring up the movements of its namesakes too.
  await page.getByRole('button', { name: 'Varios', exact: true }).last().click();
  await expect(rowsOf(page)).toHaveText([/Redes de las canastas/]);

  await page.goto(list);
  await page.getByRole('textbox', { name: 'Titular' }).fill('Teresa Quesada');
  // The person searched for is the payer of this row, not its holder, and is still found in the
  // field for the holder.
  await expect(rowsOf(page).first()).toContainText(/Leo Ribelles.*Pagador: Teresa Quesada/s);

  // In the list of unpaid movements, the status tells which ones nobody owes any more.
  await page.goto(`${area}/transactions/unpaid`);
  await expect(rowOf(page, 'Licencia federativa')).toContainText('Cobrado con otro movimiento');
});

test('another season takes no team without saying so, and a date offers its own season', async ({ page, callAs }) => {
  const seasons: { id: string; title: string; end: string }[] = await callAs('adm1', 'GET', '/seasons?type=SAP');
  // Season 2 is the one the movement belongs to, and season 3 the one after it.
  const [running, next] = ['2', '3'].map((id) => seasons.find((season) => season.id === id)!);
  await page.goto(list);
  await rowOf(page, 'Arbitrajes').first().getByRole('checkbox').check();
  await bulkAction(page, 'Sección y equipo');
  const dialog = dialogOf(page);
  await pick(dialog, 'Temporada', next.title);
  await pick(dialog, 'Sección', 'Baloncesto');
  // A team belongs to one season, so the dialog announces that one movement would lose its team.
  // Going back to the former season has to withdraw the note and keep the team, which the body
  // sent below confirms with teamId 11.
  await expect(dialog).toContainText('perderán su equipo: 1');
  await pick(dialog, 'Temporada', running.title);
  await expect(dialog).not.toContainText('perderán su equipo');
  expect(await submit(page)).toMatchObject([{ seasonId: '2', sectionId: '101', teamId: '11' }]);

  await press(page, 'Añadir movimiento');
  // In summer the first day may be the last one of the running season, too.
  const lastDay = next.end.slice(0, 10).split('-').reverse().join('/');
  // lastDay turns the end of the next season round from the form of the API to that of the field:
  // 2025-06-30 would become 30/06/2025.
  await field(dialog, 'Fecha del movimiento').fill(lastDay);
  // The date does not fall in the season preset in the form. The offer names the season that
  // contains it, and taking it also clears the note.
  await press(dialog, `Cambiar a la temporada ${next.title}`);
  await expect(select(dialog, 'Temporada')).toContainText(next.title);
  await expect(dialog.getByText('no cae en la temporada')).toBeHidden();
});

test('scrolling on after a bulk change in a filtered list skips no movement', async ({ page, callAs }) => {
  // Thirty rows are more than the list loads at first, so there is something left to fetch by
  // scrolling.
  await callAs('adm1', 'POST', `${api}/transaction`, movement({ recurrence: dailySeries(30) }));
  await page.goto(list);
  await page.getByRole('textbox', { name: 'Concepto' }).fill('Cuota extra');
  await expect(total(page)).toContainText('30');
  await rowsOf(page).first().getByRole('checkbox').check();
  await bulkAction(page, 'Concepto');
  // The new concept no longer matches the filter, so this row leaves the list and those behind it
  // move up by one.
  await field(dialogOf(page), 'Concepto').fill('Derrama');
  await submit(page);
  await expect(total(page)).toContainText('29');
  await rowsOf(page).last().scrollIntoViewIfNeeded();
  // If the list went on from its old position after losing a row, it would pass over one movement
  // and end with 28 rows.
  await expect(rowOf(page, 'Cuota extra')).toHaveCount(29);
});

test('the page of a movement keeps the locks of the dialog and returns to the list', async ({ page, callAs }) => {
  const rows: { id: string; concept: string }[] = await callAs(
    'adm1',
    'GET',
    '/clubs/1/user/1006/accounting/transactions',
  );
  // The id is looked up through the API, because the page is opened by its address and not from a
  // row.
  await page.goto(`${area}/transactions/edit/${rows.find(({ concept }) => concept === 'Equipación de juego')!.id}`);
  await expect(field(page, 'Importe (€)')).toBeDisabled();
  await field(page, 'Concepto').fill('Equipación completa');
  await press(page, 'Guardar');
  await expect(page.getByText('Movimiento guardado')).toBeVisible();
  // A reload must not report it again.
  await expect(page).toHaveURL(list);
  // The team is still shown after the save, although only the concept was changed.
  await expect(rowOf(page, 'Equipación completa')).toContainText('Sénior Femenino');

  await page.goto(`${area}/transactions/create`);
  const form = page.locator('app-accounting-transactions-edit');
  await field(form, 'Concepto').fill('Agua');
  // This form takes the sign with the amount. The value is chosen with care: 0.29 * 100 is
  // slightly less than 29 in floating point, so cutting off instead of rounding would store 28
  // cents.
  await field(form, 'Importe (€)').fill('-0.29');
  await field(form, 'Fecha').fill('05/03/2024');
  await pick(form, 'Caja', 'Bar');
  await pick(form, 'Sección', 'Baloncesto');
  // The mark of a nested category is no part of its name.
  await pick(form, 'Categoría', 'Alquiler de pistas');
  // Switches the repetition on, which brings up the field for the number of times.
  await turn(form.getByRole('switch'), 'on');
  await field(form, 'Número de veces').fill('2');
  await press(form, 'Guardar');
  // No interval was chosen, and the two dates lie a week apart.
  await expect(rowOf(page, 'Agua')).toHaveText([/-0,29.*Pendiente.*12\/03\/2024/, /05\/03\/2024/]);
});

test('a form that is on its way out sends nothing more', async ({ page }) => {
  // Counts the POST requests that would store a movement. The address of a copy contains the same
  // path, so both halves of the test can use it.
  let sent = 0;
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/accounting/transaction')) sent++;
  });
  /** Clicks again as soon as the button allows it, like the second half of a double click on a fast network. */
  const insist = (within: Locator) =>
    within.getByRole('button', { name: 'Guardar' }).evaluate(async (button: HTMLElement) => {
      // A click on a disabled button does nothing, so the loop gets through only where the form
      // allows a second save. It ends when the button has left the page.
      while (button.isConnected) {
        button.click();
        // The short pause hands control back to the page, which could not save or close the form
        // otherwise.
        await new Promise((resolve) => setTimeout(resolve, 5));
      }
    });

  await page.goto(`${area}/transactions/create`);
  const form = page.locator('app-accounting-transactions-edit');
  await field(form, 'Concepto').fill('Agua');
  await field(form, 'Importe (€)').fill('3');
  await field(form, 'Fecha').fill('04/03/2024');
  await pick(form, 'Caja', 'Bar');
  await pick(form, 'Sección', 'Baloncesto');
  // Scripts that are loaded on demand arrive 200 ms late, which can keep the saved form on the
  // screen longer while the next page loads. That is the time in which a second save could slip
  // through.
  await page.route(/chunk-.*\.js/, (route) => setTimeout(() => void route.fallback(), 200));
  await insist(form);
  // A soft check, so that the copy in the second half is tested even if this one fails.
  expect.soft(sent).toBe(1);

  // Starts the count afresh for the dialog, where the same insistence must lead to a single copy.
  sent = 0;
  await runRowAction(rowOf(page, 'Agua').first(), 'Gestionar impago');
  await press(dialogOf(page), 'Aceptar');
  await expect(select(dialogOf(page), 'Estado del pago')).toContainText('Pendiente');
  await insist(dialogOf(page));
  expect(sent).toBe(1);
});

test('an accountant books what a family pays at the counter', async ({ page, signIn, stubApi }) => {
  await signIn('acc1');
  await page.goto('/es/admin/users/edit/pla1/transactions');
  const fine = rowOf(page, 'Multa por retraso').last();
  await runRowAction(fine, 'Confirmar pago');
  await press(dialogOf(page), 'Aceptar');
  await expect(fine).toContainText('Pagado');
  // A paid movement can still get another concept, and its status must survive that save.
  await runRowAction(fine, 'Editar');
  await field(dialogOf(page), 'Concepto').fill('Multa por retraso, en mano');
  await submit(page);
  await expect(rowOf(page, 'en mano')).toContainText('Pagado');
  await press(page, 'Añadir movimiento');
  // From a person's record, the payer of a new movement is preset, also for an accountant.
  await expect(select(dialogOf(page), 'Pagador')).toContainText('Vega Sahuquillo');
  await press(dialogOf(page), 'Cancelar');

  // The list of all movements, where an administrator would look, is closed to accountants.
  await stubApi(/transaction\/unpay/, { lost: true });
  // The answer to this request gets lost, so the page cannot know whether the change was stored.
  // It has to send the user to a place where this can be checked.
  await runRowAction(rowOf(page, 'en mano'), 'No pagado');
  await press(dialogOf(page), 'Aceptar');
  const check = page.getByRole('alert').getByRole('link', { name: 'Comprobar' });
  // The link leads back to the person's movements, a page that this user is able to open.
  await expect(check).toHaveAttribute('href', '/es/admin/users/edit/pla1/transactions');
});

test('whoever takes a debit that was confirmed by mistake back reads that no remittance would collect it', async ({
  page,
  callAs,
}) => {
  const debit = movement({ concept: 'Cuota de enero', paymentMethod: 'DOM', userId: '1009', payUserId: '1009' });
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, debit);
  // Marks the debit as paid although no remittance has collected it, which is the mistake that the
  // test takes back.
  await callAs('adm1', 'PUT', `${api}/transaction/pay/${id}`);
  await page.goto(list);
  await runRowAction(rowOf(page, 'Cuota de enero'), 'Marcar como no pagado');
  await expect(dialogOf(page)).toContainText('Las remesas solo cobran lo que está pendiente');
  await expect(dialogOf(page)).toContainText('ponlo como pendiente. Puedes hacerlo en «Editar».');
  await press(dialogOf(page), 'Cancelar');
  await rowOf(page, 'Cuota de enero').getByRole('checkbox').check();
  await bulkAction(page, 'Marcar como no pagados');
  // The note must appear wherever the status can become unpaid: in the action of the row, in both
  // bulk dialogs and, at the end, in the form.
  await expect(dialogOf(page)).toContainText('Las remesas solo cobran lo que está pendiente');
  await press(dialogOf(page), 'Cancelar');
  await bulkAction(page, 'Estado del pago');
  await pick(dialogOf(page), 'Estado del pago', 'No pagado');
  await expect(dialogOf(page)).toContainText('Las remesas solo cobran lo que está pendiente');
  await press(dialogOf(page), 'Cancelar');
  // Follows the advice of the note. As a pending movement, the debit can be collected again.
  await bulkAction(page, 'Marcar como pendientes');
  await press(dialogOf(page), 'Aceptar');
  await expect(rowOf(page, 'Cuota de enero')).toContainText('Pendiente');
  await edit(page, 'Cuota de enero');
  await pick(dialogOf(page), 'Estado del pago', 'No pagado');
  await expect(dialogOf(page)).toContainText('Las remesas solo cobran lo que está pendiente');
});

test('whoever makes a returned debit pending reads that no other remittance takes it', async ({ page, callAs }) => {
  const debit = movement({ concept: 'Cuota de enero', paymentMethod: 'DOM', userId: '1008', payUserId: '1008' });
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, debit);
  // First day, last day and pay day are all the date of the debit, so the remittance covers it.
  const days = { startDate: debit.date, endDate: debit.date, payDate: debit.date };
  const { sepa } = await callAs('adm1', 'POST', `${api}/sepa/create`, { name: 'Enero', savingId: '1', ...days });
  await callAs('adm1', 'POST', `${api}/sepa/confirm/${sepa.id}`);
  // Returns the debit after its remittance was confirmed. It is unpaid now but remains part of
  // that remittance.
  await callAs('adm1', 'PUT', `${api}/transaction/unpay/${id}`);
  await page.goto(list);
  const note =
    'Lo que ya está en una remesa no entra en otra. Si el banco lo ha devuelto, cóbralo de nuevo con «Gestionar';
  await rowOf(page, 'Cuota de enero').getByRole('checkbox').check();
  await bulkAction(page, 'Estado del pago');
  await pick(dialogOf(page), 'Estado del pago', 'Pagado');
  // The note depends on the status being chosen: it stays away for "Pagado" and appears for
  // "Pendiente", which might raise the hope of another remittance.
  await expect(dialogOf(page)).not.toContainText(note);
  await pick(dialogOf(page), 'Estado del pago', 'Pendiente');
  await expect(dialogOf(page)).toContainText(note);
  await press(dialogOf(page), 'Cancelar');
  await edit(page, 'Cuota de enero');
  await pick(dialogOf(page), 'Estado del pago', 'Pendiente');
  await expect(dialogOf(page)).toContainText(note);
});

test('no parent is asked for what the other one has paid', async ({ page, callAs, signIn }) => {
  const idOf = async (name: string) => (await callAs('adm1', 'GET', `/clubs/1/users/${name}`)).id as string;
  const [child, mother, father] = [await idOf('pla2'), await idOf('tut1'), await idOf('mem1')];
  // Gives the child a second tutor, so that two people can be charged for the same fee.
  await callAs('adm1', 'POST', `/clubs/1/users/${father}/supervised/${child}`);
  const fee = { ...movement({ concept: 'Torneo de Reyes', value: 3500 }), userId: child };
  // The original is charged to one parent and comes back unpaid. Its first copy goes to the other
  // parent and stays unpaid too, while the second copy is paid by the first parent.
  const [{ id }] = await callAs('adm1', 'POST', `${api}/transaction`, { ...fee, payUserId: father });
  await callAs('adm1', 'PUT', `${api}/transaction/${id}`, { paymentStatus: 'NOTPAID' });
  const copy = (payUserId: string, paymentStatus: string) =>
    callAs('adm1', 'POST', `${api}/transaction/duplicate/${id}`, { ...fee, payUserId, paymentStatus });
  await copy(mother, 'NOTPAID');
  await copy(father, 'PAID');
  await signIn('tut1');
  await page.goto('/es/user/tut1/settings/transactions');
  // The parent who signs in has an unpaid copy and cannot have paid it. The payment lies in a copy
  // charged to somebody else, and must still settle the debt on this page.
  await expect(rowOf(page, 'Torneo de Reyes')).toContainText('Cobrado con otro movimiento');
});

test('nobody is preset to pay for a child, and its tutors come first', async ({ page }) => {
  await page.goto(list);
  await press(page, 'Añadir movimiento');
  const dialog = dialogOf(page);
  await field(dialog, 'Concepto').fill('Torneo de Reyes');
  await pick(dialog, 'Tipo de movimiento', 'Ingresos');
  await field(dialog, 'Importe (€)').fill('35');
  await pick(dialog, 'Caja', 'Principal');
  await pick(dialog, 'Sección', 'Baloncesto');
  await pick(dialog, 'Cliente o proveedor', 'Vega Sahuquillo Mengual');
  // An adult holder is preset as the payer. Choosing a child afterwards must empty the field and
  // leave neither the former adult nor the child in it.
  await expect(select(dialog, 'Pagador')).toContainText('Vega Sahuquillo');
  await pick(dialog, 'Cliente o proveedor', 'Noa Ribelles Quesada');
  await expect(select(dialog, 'Pagador')).not.toContainText(/Vega|Noa/);
  await pick(dialog, 'Estado del pago', 'Pendiente');
  await pick(dialog, 'Método de pago', 'Efectivo');
  await field(dialog, 'Fecha del movimiento').fill('05/03/2024');
  // Saving without a payer is refused, so the empty field cannot be overlooked.
  await press(dialog, 'Guardar');
  await expect(dialog).toContainText('Este campo es obligatorio');
  await select(dialog, 'Pagador').click();
  // Keeps the options with at least two words, which leaves out an entry that is no full name. The
  // first person in the list has to be a tutor of the child.
  const people = page.getByRole('option').filter({ hasText: /\w+ \w+/ });
  await expect(people.first()).toContainText('Teresa Quesada');
  await people.first().click();
  expect(await submit(page)).toMatchObject({ userId: expect.any(String), payUserId: expect.any(String) });
  await expect(rowOf(page, 'Torneo de Reyes')).toContainText('Pagador: Teresa Quesada');
});

test('nobody is preset to pay what a child becomes the holder of, and an adult is', async ({ page, callAs }) => {
  const idOf = async (name: string) => (await callAs('adm1', 'GET', `/clubs/1/users/${name}`)).id as string;
  const [mother, father] = [await idOf('tut1'), await idOf('mem1')];
  const create = async (concept: string, changes: object) =>
    (await callAs('adm1', 'POST', `${api}/transaction`, movement({ concept, userId: father, ...changes })))[0].id;
  // Four starting points for a change of holder: a paid movement and a pending one whose holder
  // pays, one paid by another person, and an expense, which has no payer.
  const ids = [
    await create('Torneo de Reyes', { payUserId: father, paymentStatus: 'PAID' }),
    await create('Torneo de mayo', { payUserId: mother }),
    await create('Torneo de julio', { payUserId: father }),
    await create('Premio del torneo', { value: -1000 }),
  ];
  // Reads the four movements in the order of ids. It returns the set of their holders, which has
  // one entry once they share a holder, and the list of their payers.
  const stored = async () => {
    const all = ids.map((id) => callAs('adm1', 'GET', `${api}/transaction/${id}`));
    const holders = (await Promise.all(all)).map(({ userId, payUserId }) => [userId, payUserId]);
    return [new Set(holders.map(([holder]) => holder)), holders.map(([, payer]) => payer)] as const;
  };
  await page.goto(list);
  const choose = async (holder: string) => {
    // Waits for the four rows, since all() does not. Leaving out the first letter makes the
    // pattern match both "Torneo" and "torneo".
    await expect(rowOf(page, /orneo/)).toHaveCount(4);
    for (const row of await rowOf(page, /orneo/).all()) await row.getByRole('checkbox').check();
    await bulkAction(page, 'Cliente o proveedor');
    await pick(dialogOf(page), 'Cliente o proveedor', holder);
  };
  await choose('Vega Sahuquillo Mengual');
  // In two of the four movements the holder was also the payer, so the payer changes with the
  // holder. A third keeps the other person as its payer, and the expense is not counted.
  await expect(dialogOf(page)).toContainText('Pagador (2/4)');
  await expect(dialogOf(page)).toContainText('Pagador (1/4): Teresa Quesada');
  await expect(select(dialogOf(page), 'Pagador')).toContainText('Vega Sahuquillo Mengual');
  await submit(page);
  const [[vega], payers] = await stored();
  // The first and third payer have followed the new holder, the second is untouched and the
  // expense still has none.
  expect(payers).toEqual([vega, mother, vega, null]);

  await choose('Noa Ribelles Quesada');
  // A child is not preset as the payer, and the former adult must not remain there either. The
  // field is empty and has to be filled in.
  await expect(select(dialogOf(page), 'Pagador')).not.toContainText(/Noa|Vega/);
  await press(dialogOf(page), 'Guardar');
  await expect(dialogOf(page)).toContainText('Este campo es obligatorio');
  await pick(dialogOf(page), 'Pagador', /Teresa Quesada/);
  await pick(dialogOf(page), 'Cliente o proveedor', 'Celia Pardiñas Soriano');
  // An adult as holder replaces the payer that was picked by hand. Going back to the child empties
  // the field again, which is why the payer is picked a second time below.
  await expect(select(dialogOf(page), 'Pagador')).toContainText('Celia Pardiñas Soriano');
  await pick(dialogOf(page), 'Cliente o proveedor', 'Noa Ribelles Quesada');
  await pick(dialogOf(page), 'Pagador', /Teresa Quesada/);
  await submit(page);
  const [[noa], payersOfChild] = await stored();
  // The payer picked for the child reaches the three incomes. The expense in the same selection
  // still gets none.
  expect(payersOfChild).toEqual([mother, mother, mother, null]);

  // The page of a single movement asks alike.
  await callAs('adm1', 'PUT', `${api}/transaction/${ids[0]}`, { userId: father, payUserId: father });
  await page.goto(`${area}/transactions/edit/${ids[0]}`);
  const form = page.locator('app-accounting-transactions-edit');
  // While an adult pays for themselves, this form shows no field for the payer. It appears once a
  // child becomes the holder.
  await expect(select(form, 'Pagador')).toHaveCount(0);
  await pick(form, 'Cliente o proveedor', 'Noa Ribelles Quesada');
  await pick(form, 'Pagador', /Teresa Quesada/);
  await press(form, 'Guardar');
  await expect(page.getByText('Movimiento guardado')).toBeVisible();
  expect(await callAs('adm1', 'GET', `${api}/transaction/${ids[0]}`)).toMatchObject({ userId: noa, payUserId: mother });
});
