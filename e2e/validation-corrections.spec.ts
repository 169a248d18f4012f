/*
 * Two browser tests take the office through validating a sign-up and then check what is left
 * behind. The first corrects a tutor's email, a phone, an IBAN and a child's name while jumping
 * back to earlier tabs, and ends by reading the stored data through the API. The second switches
 * the payment method by turns in the row's dialog and on the payment tab, then changes the
 * product's price after acceptance. Both sign somebody up through the API before the office signs
 * in, because the validation starts from that request.
 */
import { button, choose, field, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { rowOf } from './list-steps.ts';
import { goToPurchase, receivedPage, signUpStranger, startValidation, tabs } from './requests-steps.ts';
import { requestsOf } from './sign-up-steps.ts';

// What the office has decided, corrected or chosen last is what is stored, whatever it looks at in between.

const [first, corrected] = ['ES9121000418450200051332', 'ES7921000813610123456789'];
const bank = { owner: 'Carme Souto', ownerIdentificationDocument: '12345678Z' };
const mother = { firstName: 'Carme', lastName: 'Souto', birthdate: '1986-02-03', email: 'carme@correo.example' };
const child = { firstName: 'Nerea', lastName: 'Rial', birthdate: '2014-05-05', email: 'carme@correo.example' };

test('corrections outlast another look at an earlier step, and another decision there', async ({
  page,
  signIn,
  callAs,
}) => {
  const tutor = { userData: mother, userClub: { phone1: '600990341' }, owner: true };
  // The account is sent with the first IBAN, ending in 1332, so any later 6789 can only come from
  // the correction.
  const UserPaymentData = { ...bank, IBAN: first };
  await signUpStranger(callAs, child, { method: 'DOM', tutorData: [{ ...tutor, UserPaymentData }] });
  await signIn('adm1');
  await startValidation(page, 'Nerea Rial');
  const step = (name: string) => page.getByRole('tab', { name });
  /** The next step has the same fields and the same button, so that both are only used once it is shown. */
  const create = async (next: string) => {
    await button(page, 'Crear usuario').click();
    await expect(page.getByRole('tab', { name: next, selected: true })).toBeVisible();
  };

  await create('Datos de los tutores');
  await field(page, 'Correo electrónico').fill('carme.souto@correo.example');
  await create('Datos de la inscripción');
  await field(page, 'Teléfono de contacto 1').fill('600 777 888');
  await goToPurchase(page);
  await step('Datos de pago').click();
  await button(page, 'Continuar').click();
  await button(page, 'Cambiar IBAN').click();
  await field(page, 'IBAN').fill(corrected);
  // Somebody who corrects a name before saving comes back to what they have typed.
  await step('Datos del solicitante').click();
  await field(page, 'Nombre').fill('Nerea María');
  await create('Datos de los tutores');
  await create('Datos de la inscripción');
  // The new IBAN has been typed but not saved, so this click must lead back to the field with the
  // typed number still in it instead of finishing.
  await button(page, 'Validar inscripción').click();
  await expect(field(page, 'IBAN')).toHaveValue(/6789$/);
  await button(page, 'Guardar').click();
  await expect(page.getByText(/guardado.*6789/)).toBeVisible();

  // The office leaves the payment without its last button, and decides anew who the child is.
  await step('Datos del solicitante').click();
  await field(page, 'Nombre').fill('Nereida');
  await create('Datos de los tutores');
  await expect(field(page, 'Correo electrónico')).toHaveValue('carme.souto@correo.example');
  await create('Datos de la inscripción');
  await expect(field(page, 'Teléfono de contacto 1')).toHaveValue('600 777 888');
  await expect(page.getByRole('definition').filter({ hasText: 'Nereida' })).toBeVisible();
  await goToPurchase(page);
  await expect(page.getByText(/^IBAN: Carme Souto, .*6789$/)).toBeVisible();

  await step('Datos de pago').click();
  await button(page, 'Continuar').click();
  // Cash is chosen without pressing "Finalizar", and leaving the tab must not lose the choice.
  await choose(select(page, 'Método de pago'), 'Efectivo');
  await step('Datos de la inscripción').click();
  await goToPurchase(page);
  await expect(rowOf(page, 'Equipación')).toContainText('Efectivo');
  await button(page, 'Validar inscripción').click();
  await choose(select(page.getByRole('dialog'), 'Sección'), 'Baloncesto');
  await button(page, 'Asignar sección').click();
  // No tabs remain once the validation has closed, so the API is read only after that.
  await expect(tabs(page)).toHaveCount(0);

  const { userId, ownerId, data } = (await requestsOf(callAs, '1131')).at(-1);
  // The phone was typed with spaces and is stored without them.
  expect(data.UserClub.phone1).toBe('600777888');
  // An array pattern must match in length too, so exactly one user may come back for the id.
  expect(await callAs('adm1', 'GET', `/clubs/1/users?id=${userId}`)).toMatchObject([{ firstName: 'Nereida' }]);
  expect(await callAs('adm1', 'GET', `/clubs/1/users?id=${ownerId}`)).toMatchObject([
    { email: 'carme.souto@correo.example' },
  ]);
  // The corrected account is kept although the payment ended up in cash.
  expect(await callAs('adm1', 'GET', `/clubs/1/users/${ownerId}/iban`)).toMatchObject({ iban: corrected });
});

test('a payment that is charged in another way reads so everywhere, and its request keeps the accepted price', async ({
  page,
  signIn,
  callAs,
}) => {
  const product = await callAs('adm1', 'GET', '/clubs/1/shop/product/1131');
  const group = product.productGroup.find(({ name }: { name: string }) => name === 'Equipación');
  // This is a reference into the product, so changing it in offer also changes what is posted.
  const [payment] = group.productGroupSub[0].productGroupSubPrice[0].data;
  const offer = (changes: object) => {
    Object.assign(payment, changes);
    return callAs('adm1', 'POST', '/clubs/1/shop/product', product);
  };
  await offer({ paymentMethods: ['TRA', 'DOM'] });
  await signUpStranger(callAs, mother, { method: 'TRA' });
  await signIn('adm1');
  await startValidation(page, 'Carme Souto');
  await button(page, 'Crear usuario').click();
  await goToPurchase(page);
  // Locators are looked up again at each use, so this one and the dialog serve both rounds.
  const line = rowOf(page, 'Equipación');
  const dialog = page.getByRole('dialog');
  // The price does not name the second method, by which the office may charge nevertheless.
  for (const method of ['Domiciliación', 'Efectivo']) {
    await line.getByText('Equipación').click();
    await choose(select(dialog, 'Método de pago'), method);
    await choose(select(dialog, 'Sección'), 'Baloncesto');
    await button(dialog, 'Guardar cambios').click();
    await expect(line).toContainText(method);
    await page.getByRole('tab', { name: 'Datos de pago' }).click();
    await button(page, 'Continuar').click();
    await expect(select(page, 'Método de pago')).toHaveText(method);
    // Round one goes from Domiciliación in the dialog to Transferencia on the tab; round two sets
    // Efectivo in the dialog and finishes with it unchanged.
    if (method === 'Domiciliación') await choose(select(page, 'Método de pago'), 'Transferencia');
    await button(page, 'Finalizar').click();
    await expect(line).toContainText(method === 'Domiciliación' ? 'Transferencia' : method);
  }
  await button(page, 'Validar inscripción').click();
  await expect(tabs(page)).toHaveCount(0);

  // Only the value changes here, as the payment methods set earlier stay on the same object.
  await offer({ value: 4500 });
  await page.goto(receivedPage);
  await button(rowOf(page, 'Carme Souto').first(), /^Aceptada/).click();
  await page.locator('app-record-tab-bar').getByText('Datos de pago').click();
  // The request was accepted at 3630, shown as 36,30; a total that followed the product would now
  // be 45,00.
  await expect(page.getByRole('heading', { name: /^Total/ })).toContainText('36,30');
});
