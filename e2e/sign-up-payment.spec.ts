/*
 * Drives the price and payment steps of the public sign-up in a browser, against a demo backend
 * that `callAs` also reads and changes directly. A test usually sends the form to reach the
 * prices, goes on to the payment and presses `Finalizar`, while `stubApi` spoils or delays chosen
 * answers and the function it returns lifts the stub. Sending the form already leaves a request
 * with status 1 and finishing turns it into 2, so that number tells an unfinished purchase from a
 * sent one. Stubs and waits must be in place before the click that triggers the call.
 */
import type { Page } from '@playwright/test';
import { taxIds } from '../demo-api/data/accounting.ts';
import { button, choose, group, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import {
  acceptPrivacy,
  applyForChild,
  departure,
  fillAccount,
  fillCard,
  finish,
  firstPage,
  goOn,
  inscriptionIds,
  method,
  requestsOf,
  sendCall,
  sendForm,
  sent,
  startAsNew,
  total,
} from './sign-up-steps.ts';

async function openPrices(page: Page, id = inscriptionIds.supporter): Promise<void> {
  await page.goto(firstPage(id));
  await sendForm(page);
}

test('prices add their tax and dues, and each payment gets a method that can be charged', async ({
  page,
  signIn,
  stubApi,
  callAs,
}) => {
  await signIn('fan1');
  await openPrices(page);
  await expect(total(page)).toHaveText(/12,10/);
  await expect(page.getByRole('checkbox', { name: 'Acompañante infantil' })).toBeDisabled();
  // Ten months come to ten times the first total, 10 × 12,10 = 121,00, whereas January to May is
  // shown as five instalments of 12,10.
  await choose(select(page, 'Elige una opción'), 'Diez meses');
  await expect(total(page)).toHaveText(/121,00/);
  await choose(select(page, 'Elige una opción'), 'De enero a mayo');
  await expect(page.getByText(/5 cuotas de 12,10/)).toBeVisible();
  await choose(select(page, 'Elige una opción'), 'En dos pagos');
  await goOn(page).click();

  const [first, second] = [group(page, 'Primer pago'), group(page, 'Segundo pago')];
  await expect(button(page, 'Finalizar')).toBeDisabled();
  await button(first, 'Añadir IBAN').click();
  await choose(method(second), 'Efectivo');
  await choose(method(second), 'Domiciliación');
  await expect(first.getByText('Este campo es obligatorio')).toHaveCount(3);
  // The second payment goes back to cash before the account is typed, because `fillAccount` looks
  // for its fields in the whole page and would fail if two account forms were open.
  await choose(method(second), 'Efectivo');

  await fillAccount(page, 'ES00 2100 0418 4502 0005 1332');
  await expect(page.getByText('Revisa el IBAN')).toBeVisible();
  // The next number is valid, so this time the refusal comes from the stubbed answer and finishing
  // stays blocked. What was typed must survive it, since after `mend` the test presses `Guardar`
  // without filling the form again.
  const mend = await stubApi(/\/iban$/, { method: 'POST', status: 400 });
  await fillAccount(page, 'es91 2100 0418 4502 0005 1332');
  await expect(page.getByText('No se ha podido guardar')).toBeVisible();
  await expect(button(page, 'Finalizar')).toBeDisabled();
  await mend();
  await button(page, 'Guardar').click();
  await expect(first).toContainText('IBAN guardado: ES******************1332');
  await expect(button(first, 'Descargar mandato')).toBeVisible();

  // The wait starts before the click and is awaited after it; if it began later, the request could
  // already be gone.
  const sending = departure(page);
  await button(page, 'Finalizar').click();
  const { purchaseData, inscriptionData } = (await sending).postDataJSON();
  expect(purchaseData.purchases[0].prices).toMatchObject([{ paymentMethod: ['DOM', 'CAS'] }]);
  // The account was saved for the user beforehand, so it does not travel with the form. The last
  // check finds it there in capitals and without spaces, although it was typed as `es91 2100` and
  // so on.
  expect(inscriptionData.zaldekForm.UserPaymentData).toBeUndefined();
  await expect(page.getByText(sent)).toBeVisible();
  expect((await callAs('fan1', 'GET', '/clubs/1/users/1010/iban')).iban).toBe('ES9121000418450200051332');
});

test('stored payment data change only after a warning, and a refused card is not kept', async ({
  page,
  signIn,
  stubApi,
}) => {
  const pending = {
    id: '1',
    user_id: '1009',
    concept: 'Cuota de socio',
    value: 9000,
    date: '2030-01-05',
    paymentMethod: 'DOM',
    paymentStatus: 'PENDING',
  };
  await signIn('mem1');
  await stubApi(/accounting\/transactions/, { json: [pending] });
  await openPrices(page);
  await goOn(page).click();
  await button(page, 'Cambiar IBAN').click();
  await expect(page.getByRole('dialog').or(page.getByRole('alertdialog'))).toContainText('Cuota de socio');
  await button(page, 'Cancelar').click();
  await expect(page.getByText('Cuota de socio')).toHaveCount(0);
  await expect(page.getByText('IBAN guardado')).toBeVisible();
  await expect(button(page, 'Finalizar')).toBeEnabled();

  await choose(method(page), 'Pago con tarjeta');
  // This time the warning is accepted, but the card typed next is refused. Cancelling must bring
  // back the stored card ending in 4242.
  await button(page, 'Cambiar tarjeta').click();
  await button(page, 'Aceptar').click();
  await fillCard(page, '4000000000000341');
  await expect(page.getByText('La tarjeta ha sido rechazada')).toBeVisible();
  await expect(button(page, 'Finalizar')).toBeDisabled();
  await button(page, 'Cancelar').click();
  await expect(page.getByText('**** 4242')).toBeVisible();
});

test('the form says that prices follow, but only where there are some', async ({ page, signIn }) => {
  await signIn('fan1');
  const notice = page.getByText('Después verás el precio');
  await page.goto(firstPage(inscriptionIds.supporter));
  await expect(notice).toBeVisible();
  // The response is awaited before the notice is checked for absence. Otherwise `toBeHidden` could
  // pass before the products had arrived, when the page had nothing to decide by.
  const products = page.waitForResponse(/\/shop\/products\//);
  await page.goto(firstPage(inscriptionIds.openDay));
  await products;
  await expect(button(page, 'Enviar inscripción')).toBeVisible();
  await expect(notice).toBeHidden();
});

test("a visitor's card outlasts a failed send, and travels on the parent who pays", async ({
  page,
  callAs,
  stubApi,
}) => {
  await startAsNew(page, inscriptionIds.supporter);
  await applyForChild(page, 'Nora', '10/10/2019');
  await acceptPrivacy(page);
  await sendForm(page);
  await goOn(page).click();
  await choose(method(page), 'Pago con tarjeta');
  await button(page, 'Guardar').click();
  await expect(page.getByText('Debe rellenar todos los campos')).toBeVisible();
  await fillCard(page, '4242424242424242');
  await expect(page.getByText('**** 4242')).toBeVisible();
  const mend = await stubApi(sendCall, { abort: true });
  await button(page, 'Finalizar').click();
  await expect(page.getByText('No ha llegado respuesta')).toBeVisible();
  await mend();
  // After the failure the visitor sends the form again, and the card must still be shown without a
  // second `fillCard`.
  await sendForm(page);
  await goOn(page).click();
  await expect(page.getByText('**** 4242')).toBeVisible();
  await button(page, 'Finalizar').click();
  await expect(page.getByText(sent)).toBeVisible();

  // `tutorData` holds the parent and `data` the child. A matched array must have the same length,
  // so exactly one tutor is expected, and the card belongs to that one.
  const [{ tutorData, data }] = await requestsOf(callAs, inscriptionIds.supporter);
  expect(tutorData).toMatchObject([
    { owner: true, userData: { firstName: 'Marta' }, UserPaymentInfo: { id: expect.stringContaining('4242') } },
  ]);
  expect(data.UserPaymentInfo).toBeUndefined();
});

test('nothing is sent while the prices cannot be had or the applicant is barred', async ({
  page,
  signIn,
  stubApi,
  callAs,
}) => {
  await signIn('fan1');
  const mend = await stubApi(/accounting\/taxes/, { status: 500 });
  await stubApi(/\/iban$/, { status: 404 });
  await openPrices(page);
  await expect(page.getByText('No se ha podido cargar')).toBeVisible();
  await mend();
  await button(page, 'Reintentar').click();
  await expect(total(page)).toBeVisible();
  // Sending the form has already recorded a request, so the status is what counts: there is one
  // request, still at 1, even after the prices have loaded.
  expect(await requestsOf(callAs, inscriptionIds.supporter)).toMatchObject([{ status: 1 }]);

  // A plain image is opened first, so that the next address loads the application from scratch.
  // Playwright does not reload a page when the address changes only after the `#`.
  await page.goto('/assets/img/icon.png');
  await openPrices(page, inscriptionIds.deletedTax);
  await expect(page.getByText('No podemos calcular los precios')).toBeVisible();
  await expect(page.getByRole('main').getByRole('button')).toHaveCount(0);

  // The club makes the group for children required while the adult fills the form.
  const [product] = await callAs(null, 'GET', `/clubs/1/shop/products/${inscriptionIds.supporter}`);
  product.productGroup[1].mandatory = true;
  await stubApi(/shop\/products\//, { json: [product] });
  await page.goto('/assets/img/icon.png');
  await openPrices(page);
  await expect(page.getByText('No puedes continuar con esta inscripción')).toBeVisible();
  await expect(goOn(page)).toBeDisabled();
});

test('nobody owes another price than they have agreed to, whatever the office changes meanwhile', async ({
  page,
  signIn,
  stubApi,
  callAs,
}) => {
  const notice = page.getByText('ha cambiado o ya no está disponible');
  const setTax = (percent: number) =>
    callAs('adm1', 'PATCH', `/clubs/1/accounting/taxes/${taxIds.general}`, { percent });
  const request = async () => (await requestsOf(callAs, inscriptionIds.supporter)).at(-1);
  await signIn('mem1');
  await openPrices(page);
  await choose(select(page, 'Elige una opción'), 'En dos pagos');
  await goOn(page).click();
  await choose(method(page).last(), 'Efectivo');
  const before = await total(page).innerText();

  await setTax(50);
  // Finishing reads the prices again before the purchase is sent. As the total has moved, the page
  // shows the prices with a notice, keeps the choice of two payments and leaves the request at 1.
  await button(page, 'Finalizar').click();
  await expect(notice).toBeVisible();
  await expect(total(page)).not.toHaveText(before);
  await expect(select(page, 'Elige una opción')).toHaveText('En dos pagos');
  expect(await request()).toMatchObject({ status: 1 });

  await goOn(page).click();
  await expect(method(page).last()).toHaveText('Efectivo');
  // The payer last saw the total at 50, so the return to 21 is a change as well, and the notice
  // must appear even after a reload.
  await setTax(21);
  await page.reload();
  await expect(notice).toBeVisible();
  await expect(total(page)).toHaveText(before);

  // The office no longer offers what was chosen.
  await goOn(page).click();
  const [{ inscriptionId, ...product }] = await callAs(
    null,
    'GET',
    `/clubs/1/shop/products/${inscriptionIds.supporter}`,
  );
  // `option` is the same object that sits inside `product`, so cutting its prices to the first one
  // changes what is posted. The choice of two payments is gone and the total falls back to 12,10.
  const [option] = product.productGroup[0].productGroupSub;
  option.productGroupSubPrice = option.productGroupSubPrice.slice(0, 1);
  await callAs('adm1', 'POST', '/clubs/1/shop/product', product);
  await button(page, 'Finalizar').click();
  await expect(total(page)).toHaveText(/12,10/);
  expect(await request()).toMatchObject({ inscriptionId, status: 1 });

  await goOn(page).click();
  // Finishing needs the taxes again, so cutting that call stops the sending. Once it works,
  // another press on the same page is enough.
  const mend = await stubApi(/accounting\/taxes/, { abort: true });
  await button(page, 'Finalizar').click();
  await expect(page.getByText('No se han podido enviar los datos')).toBeVisible();
  await mend();
  await button(page, 'Finalizar').click();
  await expect(page.getByText(sent)).toBeVisible();
  expect(await request()).toMatchObject({ status: 2 });
});

const accountOf = (iban: string) => ({ owner: 'Emma', ownerIdentificationDocument: 'PA1234567', iban });

/** Where the data of a payer are stored, and two versions of them, each after its last digits. */
const payerData = {
  Domiciliación: {
    path: '/clubs/1/users/1009/iban',
    versions: { 1332: accountOf('ES9121000418450200051332'), 6789: accountOf('ES7921000813610123456789') },
  },
  'Pago con tarjeta': {
    path: '/clubs/1/payment/stripe/accounts/link/1009',
    versions: { 1881: { data: { id: 'pm_visa_1881_a' } }, 4444: { data: { id: 'pm_visa_4444_b' } } },
  },
};

for (const [option, { path, versions }] of Object.entries(payerData)) {
  test(`"${option}" asks if it would charge another account or card than the payer has seen`, async ({
    page,
    signIn,
    callAs,
  }) => {
    // JavaScript lists keys that look like whole numbers in ascending order, however they are
    // written: 1332 before 6789, 1881 before 4444. The version to be shown first must therefore
    // have the lower digits.
    const [[shown, former], [stored, present]] = Object.entries(versions);
    const request = async () => (await requestsOf(callAs, inscriptionIds.supporter)).at(-1);
    await callAs('adm1', 'POST', path, former);
    await signIn('mem1');
    await openPrices(page);
    await goOn(page).click();
    await choose(method(page), option);
    await expect(page.getByText(new RegExp(`\\* ?${shown}`))).toBeVisible();

    await callAs('adm1', 'POST', path, present);
    await button(page, 'Finalizar').click();
    const question = page.getByRole('alertdialog');
    await expect(question).toContainText(new RegExp(`${shown} → .*${stored}`));
    // Cancelling leaves the request at 1 but brings up the new digits. The payer has now seen
    // them, so the next press goes through.
    await button(question, 'Cancelar').click();
    await expect(question).toHaveCount(0);
    await expect(page.getByText(new RegExp(`\\* ?${stored}`))).toBeVisible();
    expect(await request()).toMatchObject({ status: 1 });
    await button(page, 'Finalizar').click();
    await expect(page.getByText(sent)).toBeVisible();
  });
}

test('the last place stays with the person whose request may have taken it', async ({
  page,
  signIn,
  stubApi,
  callAs,
}) => {
  const path = `/clubs/1/shop/products/${inscriptionIds.supporter}`;
  const [product] = await callAs(null, 'GET', path);
  product.productGroup[0].productGroupSub[0].stock = 1;
  await callAs('adm1', 'POST', '/clubs/1/shop/product', product);
  await signIn('mem1');
  await openPrices(page);
  await goOn(page).click();
  // With `lost` the answer disappears, not the request: the page reports no response, yet the
  // stock has gone from 1 to 0. The same person must still be able to finish afterwards, although
  // no place is left.
  const mend = await stubApi(sendCall, { method: 'PATCH', lost: true });
  await button(page, 'Finalizar').click();
  await expect(page.getByText('No ha llegado respuesta')).toBeVisible();
  await mend();
  expect((await callAs(null, 'GET', path))[0].productGroup[0].productGroupSub[0].stock).toBe(0);
  await sendForm(page);
  await finish(page);
  await expect(page.getByText(sent)).toBeVisible();
});

test('whoever goes back while the prices are read again sends nothing', async ({ page, signIn, stubApi, callAs }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn('mem1');
  await openPrices(page);
  await goOn(page).click();
  // The promise holds back the products until `resolve` is called, which leaves time to go back
  // and choose again while the first attempt is still waiting.
  const { promise, resolve } = Promise.withResolvers<void>();
  await stubApi(/shop\/products\//, { until: promise });
  await button(page, 'Finalizar').click();
  await page.getByRole('banner').getByRole('button', { name: 'Volver' }).click();
  await choose(select(page, 'Elige una opción'), 'En dos pagos');
  await goOn(page).click();
  // The late answer belongs to the abandoned attempt. Waiting for an enabled `Finalizar` lets the
  // page settle before the request is checked to be still at 1.
  resolve();
  await expect(button(page, 'Finalizar')).toBeEnabled();
  expect(await requestsOf(callAs, inscriptionIds.supporter)).toMatchObject([{ status: 1 }]);
});
