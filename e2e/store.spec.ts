/*
 * Covers paying by link, validating a card and the product wizard of the shop. The payment tests
 * follow a link to the card gateway, step back or pay, and then try the same payment again, in one
 * case after a second browser has paid in between. Where the page leaves for the gateway by
 * itself, goto waits only for commit, as the load may never finish. The wizard test is one long
 * path in which later steps depend on what earlier ones typed.
 */
import type { Page } from '@playwright/test';
import { choose, select } from './controls.ts';
import { demoPassword, expect, test } from './fixtures.ts';

/**
 * Names are matched whole because some contain others: Pago, Añadir pago and Plan de pago are
 * three buttons, and Eliminar is also the start of Eliminar: 1.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a payment link leads to the gateway, and cannot be paid twice', async ({ page, request }) => {
  expect(await (await request.get('/es/store/payment/movement?data=good')).text()).not.toContain('Ds_Signature');
  const posted = page.waitForRequest(/card-gateway/);
  await page.goto('/es/store/payment/movement?data=good', { waitUntil: 'commit' });
  expect((await posted).headers()['referer']).toBeFalsy();
  await expect(page.getByRole('term')).toHaveText(['Ds_SignatureVersion', 'Ds_MerchantParameters', 'Ds_Signature']);
  // A step back leaves the gateway, instead of opening it again.
  await page.goBack();
  await expect(page.getByText('Pulsa el botón para abrir la pasarela')).toBeVisible();
  await button(page, 'Continuar').click();
  await button(page, 'Pagar').click();
  await expect(page.getByText('Operación autorizada.')).toBeVisible();

  await page.goto('/es/store/payment/movement?data=good');
  await expect(page.getByRole('status').filter({ hasText: 'Este pago ya está hecho' })).toBeVisible();
  await page.goto('/es/store/payment/movement?data=cash');
  await expect(page.getByText('Este pago ya no está disponible')).toBeVisible();
});

for (const isOpened of [true, false]) {
  const start = isOpened ? 'steps back from the gateway' : 'waits for a gateway that does not open';
  test(`whoever ${start} and goes on later does not pay what was paid meanwhile`, async ({ page, openBrowser }) => {
    const link = '/es/store/payment/movement?data=good';
    // An aborted request keeps the browser on the payment page, as a gateway that does not open
    // would.
    if (!isOpened) await page.route(/card-gateway/, (route) => route.abort('aborted'));
    await page.goto(link, { waitUntil: 'commit' });
    if (isOpened) {
      // The gateway has to be on screen before the step back, or there would be no history entry
      // to leave.
      await expect(button(page, 'Pagar')).toBeVisible();
      await page.goBack();
    }
    await expect(button(page, 'Continuar')).toBeVisible();
    // The first page keeps the state it had before this payment, so Continuar has to ask again
    // rather than submit what it holds.
    const other = await openBrowser();
    await other.goto(link, { waitUntil: 'commit' });
    await button(other, 'Pagar').click();
    await expect(other.getByText('Operación autorizada.')).toBeVisible();
    await button(page, 'Continuar').click();
    await expect(page.getByRole('status').filter({ hasText: 'Este pago ya está hecho' })).toBeVisible();
  });
}

test('a payment link to a host of no club asks for a sign-in, which leads on to it', async ({ page, baseURL }) => {
  await page.goto(`${baseURL!.replace('localhost', 'app.localhost')}/es/store/payment/movement?data=paid`);
  await page.getByRole('textbox', { name: 'Nombre de usuario' }).fill('pla1');
  await page.getByRole('textbox', { name: 'Contraseña' }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('status').filter({ hasText: 'Este pago ya está hecho' })).toBeVisible();
});

test('a card link without a token says so, and a failure offers another try', async ({ page, stubApi }) => {
  await page.goto('/es/store/validation/token');
  await expect(page.getByText('Este enlace no es válido')).toBeVisible();
  // An empty object has none of the form's fields, which makes the page offer another try. The
  // stub must end before the click, since the click repeats the call.
  const endFailure = await stubApi(/redsys\/form/, { json: {} });
  await page.goto('/es/store/validation/token?token=good');
  await expect(button(page, 'Reintentar')).toBeVisible();
  await endFailure();
  await button(page, 'Reintentar').click();
  await expect(page.getByRole('term')).toHaveCount(3);
});

test('the product wizard keeps what was typed, and says that it stores nothing', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/store');
  await button(page, 'Añadir producto').click();
  const notice = page.getByText('Los productos no se guardan desde aquí');
  await expect(notice).toBeVisible();
  await page.getByRole('textbox', { name: 'Título' }).fill('Camiseta');
  await page.getByRole('textbox', { name: 'Descripción' }).fill('De algodón');
  await choose(select(page, 'Estado'), 'Activo');
  const period = page.getByRole('switch', { name: 'Periodo de venta' });
  await period.click();
  await button(page, 'Continuar').click();
  await expect(page.getByText('Este campo es obligatorio')).toHaveCount(3);
  await period.click();
  await button(page, 'Eliminar').click();
  await button(page, 'Continuar').click();

  await choose(select(page, 'Tipo de producto'), 'Producto simple');
  const sale = page.getByRole('switch', { name: 'Precio de oferta' });
  await sale.click();
  const salePrice = page.getByRole('textbox', { name: 'Precio de oferta' });
  await salePrice.fill('9.5');
  // Switching off removes the field but not its value: the 9.5 typed before is back as 9,5, with a
  // decimal comma, once the switch is on again.
  await sale.click();
  await expect(salePrice).toHaveCount(0);
  await sale.click();
  await expect(salePrice).toHaveValue('9,5');
  await sale.click();

  const plans = page.getByRole('switch', { name: 'Ofrecer planes de pago' });
  await plans.click();
  await button(page, 'Plan de pago').click();
  await button(page, 'Añadir pago').click();
  // The last of the buttons called Pago is opened, so that the choices below concern the last
  // payment.
  await button(page, 'Pago').last().click();
  await choose(select(page, 'Frecuencia'), 'Pago periódico');
  await choose(select(page, 'Día de pago'), '28');
  await choose(select(page, 'Fin de los pagos'), 'En un mes concreto');
  // The button of the calendar is not inside the input, so the locator climbs two elements to the
  // field around both.
  await page.getByRole('textbox', { name: 'Mes del último pago' }).locator('../..').getByRole('button').click();
  // The last cell of the year grid and then the first cell of its months give January of the last
  // year shown, so the value begins with 01/.
  await page.getByRole('gridcell').last().click();
  await page.locator('mat-year-view').getByRole('gridcell').first().click();
  await expect(page.getByRole('textbox', { name: 'Mes del último pago' })).toHaveValue(/^01\//);
  // The calendar takes the focus back to its field once it has closed.
  await expect(page.locator('mat-calendar')).toBeHidden();
  await choose(select(page, 'Fin de los pagos'), 'Después de');
  await expect(page.getByRole('spinbutton', { name: 'Duración' })).toHaveValue('');
  await plans.click();

  await choose(select(page, 'Tipo de producto'), 'Producto con variaciones');
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Talla');
  await page.getByRole('textbox', { name: 'Valores' }).fill('S,M,L');
  await choose(select(page, 'Talla'), 'S');
  await button(page, 'Añadir variación').click();
  await page.getByRole('combobox', { name: 'Talla' }).nth(1).press('Enter');
  // The first variation holds S, so the second may not take it. Once a single variation is left, S
  // can be chosen.
  await expect(page.getByRole('option', { name: 'S', exact: true })).toBeDisabled();
  await page.keyboard.press('Escape');
  await button(page, 'Eliminar: 1').click();
  await expect(page.getByRole('combobox', { name: 'Talla' })).toHaveCount(1);
  await choose(select(page, 'Talla'), 'S');

  // The button 1 returns to the first step; the checks after it prove that both steps kept their
  // fields.
  await button(page, '1').first().click();
  await expect(page.getByRole('textbox', { name: 'Título' })).toHaveValue('Camiseta');
  await button(page, 'Continuar').click();
  await expect(page.getByRole('textbox', { name: 'Valores' })).toHaveValue('S,M,L');
  // The notice stays away from this middle step and shows again on the next.
  await expect(notice).toBeHidden();
  await button(page, 'Continuar').click();
  await expect(notice).toBeVisible();
});
