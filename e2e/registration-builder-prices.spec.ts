/*
 * Browser tests for the price view of a registration: loading, validating, saving and warning
 * before a change. The hook signs in and opens the list, and from there openView leads to the
 * form. Most tests then compare the form with the product read through callAs, since a wrong save
 * could still look right on the page. stubApi holds back, breaks or alters the answers that the
 * form depends on, and sentBodies records what the page itself posts.
 */
import { button, field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import type { Fixtures } from './fixtures.ts';
import {
  amountField,
  box,
  choose,
  confirmDialog,
  listUrl,
  numberField,
  openView,
  panel,
  rowOf,
  sentBodies,
  unfold,
  viewTabs,
} from './registration-builder.ts';

test.beforeEach(async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(listUrl);
});

test('prices that are still loading do not hold back whoever turns to another tab', async ({ page, stubApi }) => {
  // A promise that never settles keeps the answer open for the whole test, so the tabs have to
  // work without it.
  await stubApi(/\/shop\/product\/\d+$/, { until: new Promise(() => undefined) });
  await openView(page, 'Campus del Faro', 'Editar Precios');
  await button(page, 'Formularios').click();
  await expect(rowOf(page, 'Jornada de puertas abiertas')).toBeVisible();
});

test('a free registration gets its first price', async ({ page, callAs }) => {
  // This registration stays open in its own tab while another is edited. The end of the test
  // returns to it to see that its price has not been mixed up with the other's.
  await openView(page, 'Campus del Faro', 'Editar Precios');
  await button(page, 'Formularios').click();
  await openView(page, 'Jornada de puertas abiertas', 'Editar Precios');
  await expect(page.getByRole('heading', { name: 'Datos de facturación' })).toBeVisible();
  await expect(panel(page, 'Opción de inscripción 1')).toBeHidden();
  await page.getByRole('combobox', { name: 'Elige una caja' }).press('Enter');
  await page.getByRole('option').first().click();
  await field(page, 'Título').fill('Entrada');
  await button(page, 'Guardar cambios').click();
  await expect(page.locator('mat-form-field', { hasText: 'Tipo de opción' })).toContainText(
    'Este campo es obligatorio',
  );

  const deleteButtons = page.getByRole('button', { name: /^Eliminar: Opción/ });
  await choose(page, page, 'Tipo de opción', 'Lista de opciones');
  await expect(panel(page, 'Opción 2')).toBeVisible();
  // A list starts with two options and neither can be removed. Only a third makes every one of
  // them removable.
  await expect(deleteButtons).toHaveCount(0);
  await button(page, 'Añadir opción a la lista').click();
  // Going to a single option and back must not lose the third one, which the count of three below
  // confirms.
  await choose(page, page, 'Tipo de opción', 'Opción única');
  await choose(page, page, 'Tipo de opción', 'Lista de opciones');
  await expect(deleteButtons).toHaveCount(3);

  await choose(page, page, 'Tipo de opción', 'Opción única');
  await choose(page, page, 'Tipo de pago', 'Pago único');
  // The point could separate thousands or decimals, so the form refuses to guess and offers both
  // readings, 1500 and 1,5.
  await amountField(page, 'Precio sin impuestos').fill('1.500');
  await box(page, 'Pago con tarjeta').check();
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Escribe un importe válido: 1500 / 1,5')).toBeVisible();
  await amountField(page, 'Precio sin impuestos').clear();
  // Three decimals are one too many. The amount is typed key by key, which leaves the caret behind
  // the last digit, where the correction below needs it.
  await amountField(page, 'Precio sin impuestos').pressSequentially('19,985');
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Escribe un importe válido.')).toBeVisible();
  // The message was there before, and the caret stands at the end only once the form has given the field the focus back.
  await expect(amountField(page, 'Precio sin impuestos')).toBeFocused();
  // Removing the 5 turns 19,985 into 19,98, which is stored as 1998 in cents.
  await page.keyboard.press('Backspace');
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Inscripción guardada')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Datos de facturación' })).toBeHidden();
  await expect(page).toHaveURL(listUrl);
  await viewTabs(page).getByText('Editar Precios').click();
  await expect(amountField(page, 'Precio sin impuestos')).toHaveValue('19,98');
  // Arrays have to match in length here, so this also proves that the options of the abandoned
  // list were not stored: one group, one option, one price and one payment remain.
  expect(await callAs(null, 'GET', '/clubs/1/shop/product/1109')).toMatchObject({
    title: 'Jornada de puertas abiertas',
    productGroup: [
      {
        productGroupSub: [{ name: null, productGroupSubPrice: [{ data: [{ value: 1998, paymentMethods: ['STR'] }] }] }],
      },
    ],
  });

  await choose(page, page, 'Elige una caja', 'Bar');
  // After the change of account no method is ticked any more, not even the card chosen before, so
  // the next save has to be refused.
  await expect(panel(page, 'Métodos de pago').getByRole('checkbox', { checked: false })).toHaveCount(2);
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Elige al menos un método de pago')).toBeVisible();
  await expect(box(page, 'Transferencia')).toBeFocused();

  await button(page, 'Campus del Faro').click();
  // The change of account is still unsaved, so leaving the tab asks first.
  await confirmDialog(page, 'Aceptar');
  await expect(amountField(page, 'Precio sin impuestos')).toHaveValue('70,25');
});

test('stored prices are never overwritten by a failed load or an outdated number of places', async ({
  page,
  stubApi,
  callAs,
}) => {
  // Recording starts before the first load, so a write at any stage of this test would be counted.
  const posted = sentBodies(page, 'POST', /shop\/product$/);
  const endFailure = await stubApi(/shop\/product\/1102$/, { status: 500 });
  await openView(page, 'Escuela Municipal', 'Editar Precios');
  await expect(page.locator('app-load-failed')).toBeVisible();
  // With nothing loaded there is nothing to save, and a save button here could replace the stored
  // prices with an empty form.
  await expect(button(page, 'Guardar cambios')).toBeHidden();
  await endFailure();
  await page.locator('app-load-failed').getByRole('button').click();

  const option = await unfold(page, 'Infantil masculino');
  const plan = await unfold(option, 'Por meses');
  await unfold(plan, 'Mensualidad');
  await expect(numberField(plan, 'Número de pagos')).toHaveValue('10');
  // Without a name the payment's panel falls back to "Pago 1", the name under which it is folded
  // next.
  await field(plan, 'Nombre').fill('');
  // The panels are folded from the inside out, because folding an outer one first would hide the
  // buttons of those within.
  for (const name of ['Pago 1', 'Por meses', 'Infantil masculino', 'Minibasket', 'Categoría'])
    await button(page, name).click();
  await button(page, 'Guardar cambios').click();
  const unfolded = page.locator('app-fold-panel').getByRole('button', { expanded: true });
  // Only the way to the faulty field may be unfolded. Minibasket holds no error and has to stay
  // shut.
  await expect(unfolded).toHaveText(['Categoría', 'Infantil masculino', 'Por meses', 'Pago 1']);
  await expect(field(plan, 'Nombre')).toBeFocused();
  // The keys go to whatever has the focus, so the name is mended only if the form really led
  // there.
  await page.keyboard.type('Mensualidad');

  const sold = await callAs(null, 'GET', '/clubs/1/shop/product/1102');
  // The stored number of places changes while the form is open, so the form now holds an outdated
  // one that it must not write back.
  sold.productGroup[0].productGroupSub[0].stock = 17;
  await callAs('adm1', 'POST', '/clubs/1/shop/product', sold);
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Inscripción guardada')).toBeVisible();
  // The save with the empty name sent nothing, so only the valid one counts.
  expect(posted).toHaveLength(1);
  expect(await callAs(null, 'GET', '/clubs/1/shop/product/1102')).toEqual(sold);
});

for (const [when, prepare] of [
  [
    'the account is older than its switches',
    async ({ callAs, stubApi }) => {
      const savings = await callAs('adm1', 'GET', '/clubs/1/accounting/savings?active=all');
      // The real answer is kept apart from its properties whose names begin with "allow", which
      // gives an account that says nothing about its payment methods.
      const json = savings.map((saving: object) =>
        Object.fromEntries(Object.entries(saving).filter(([name]) => !name.startsWith('allow'))),
      );
      await stubApi(/accounting\/savings\?/, { json });
    },
  ],
  [
    'the club has switched it off',
    ({ callAs }) =>
      callAs('adm1', 'POST', '/clubs/1/payment/cash/config', { name: 'Efectivo', description: null, active: false }),
  ],
] as [string, (fixtures: Pick<Fixtures, 'callAs' | 'stubApi'>) => Promise<unknown>][]) {
  test(`prices keep a payment method while ${when}`, async ({ page, callAs, stubApi }) => {
    // The preparation has to come before the view is opened, because the form loads the accounts
    // and methods then.
    await prepare({ callAs, stubApi });
    const before = await callAs(null, 'GET', '/clubs/1/shop/product/1102');
    await openView(page, 'Escuela Municipal', 'Editar Precios');
    const option = await unfold(page, 'Infantil masculino');
    await numberField(option, 'Plazas disponibles').fill('44');
    await button(page, 'Guardar cambios').click();
    await expect(page.getByText('Inscripción guardada')).toBeVisible();
    // The edited option is the second in its group, hence index 1. Everything else has to equal
    // the earlier product, so a dropped payment method would fail the comparison.
    before.productGroup[0].productGroupSub[1].stock = 44;
    expect(await callAs(null, 'GET', '/clubs/1/shop/product/1102')).toEqual(before);
  });
}

test('whoever changes a price reads how many sign-ups wait for it, and what they will pay', async ({
  page,
  callAs,
}) => {
  const { id: productId, productGroup } = await callAs('adm1', 'GET', '/clubs/1/shop/product/1101');
  const [{ id: priceId }] = productGroup[0].productGroupSub[0].productGroupSubPrice;
  // Two applicants choose the same price, which is what the "2 ×" in the question counts.
  for (const firstName of ['Uxía', 'Antón']) {
    const userData = { firstName, lastName: 'Rial', birthdate: '1999-03-14', email: 'rial@correo.example' };
    // The request is created first because the call that completes it needs its id. One
    // registration is asked for, so the answer's first entry is the one.
    const created = await callAs(null, 'POST', '/clubs/1/inscriptions/request', { userData, inscriptionIds: ['1101'] });
    const inscriptionData = {
      ...{ zaldekForm: { UserClub: { phone1: '600990341' } }, playerForm: {}, tutorData: [], conditionsAccepted: true },
      ...{ auxForm: { Camiseta: { '1101__1__Talla': 2 } }, inscriptionRequestIds: [created[0].id] },
      checkForms: [{ inscriptionCheckFormId: '1', checked: true }],
    };
    const purchases = [{ productId, prices: [{ priceId, paymentMethod: ['CAS'] }] }];
    const body = { inscriptionData, purchaseData: { purchases } };
    await callAs(null, 'PATCH', '/clubs/1/shop/inscriptions/requests', body);
  }
  await openView(page, 'Campus del Faro', 'Editar Precios');
  const fee = panel(page, 'Una semana');
  await amountField(fee, 'Precio sin impuestos').fill('100');
  const write = sentBodies(page, 'POST', /shop\/product$/);
  await button(page, 'Guardar cambios').click();
  const question = page.getByRole('alertdialog');
  // The amounts are shown with tax: 100 becomes 121,00 at 21 %, and the old 70,25 becomes 85,00.
  // The \s also matches a non-breaking space before the euro sign.
  await expect(question).toContainText(/2 × Una semana: 85,00\s€ → 121,00\s€/);
  await button(question, 'Cancelar').click();
  // Cancelling must send nothing yet keep the typed price, as the next save asks again without
  // refilling the field.
  expect(write).toHaveLength(0);
  await button(page, 'Guardar cambios').click();
  await button(question, 'Aceptar').click();
  await expect(page.getByText('Inscripción guardada')).toBeVisible();
});

test('an old club changes a price while somebody waits who has chosen none', async ({ page, callAs }) => {
  const product = await callAs('adm1', 'GET', '/clubs/1/shop/product/1101');
  // The product and its groups are made optional so that a request may be completed with an empty
  // list of prices.
  for (const part of [product, ...product.productGroup]) part.mandatory = false;
  await callAs('adm1', 'POST', '/clubs/1/shop/product', product);
  const userData = { firstName: 'Uxía', lastName: 'Rial', birthdate: '1999-03-14', email: 'rial@correo.example' };
  const created = await callAs(null, 'POST', '/clubs/1/inscriptions/request', { userData, inscriptionIds: ['1101'] });
  const inscriptionData = {
    ...{ zaldekForm: { UserClub: { phone1: '600990341' } }, playerForm: {}, tutorData: [], conditionsAccepted: true },
    ...{ auxForm: { Camiseta: { '1101__1__Talla': 2 } }, inscriptionRequestIds: [created[0].id] },
    checkForms: [{ inscriptionCheckFormId: '1', checked: true }],
  };
  const body = { inscriptionData, purchaseData: { purchases: [{ productId: product.id, prices: [] }] } };
  await callAs(null, 'PATCH', '/clubs/1/shop/inscriptions/requests', body);
  await callAs(null, 'POST', '/dev/old-club', { lack: 'null' });
  // The hook opened the list before the club was switched, so the page has to be loaded again to
  // work with the changed data.
  await page.goto(listUrl);
  await openView(page, 'Campus del Faro', 'Editar Precios');
  await amountField(panel(page, 'Una semana'), 'Precio sin impuestos').fill('100');
  await button(page, 'Guardar cambios').click();
  // No dialog is answered here: somebody who has chosen no price is not affected by the change, so
  // saving has to go straight through.
  await expect(page.getByText('Inscripción guardada')).toBeVisible();
});
