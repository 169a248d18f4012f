/*
 * Drives the club office's validation of inscription requests through a real browser, from the
 * list of received requests to the charged movements. The page is worked as adm1, while `callAs`
 * and `signUpStranger` change the server's data directly, as an applicant, a member or a colleague
 * would. Where such a change falls between two page steps, that position is what the test is
 * about, so moving it alters what is proved. Results are read from the page, from the body of the
 * outgoing request, or back from the API. Amounts are whole cents in the data and decimal commas
 * on screen: 360 is shown as 3,60.
 */
import type { Page } from '@playwright/test';
import { button, choose, field, select, turn } from './controls.ts';
import { apiUrl, expect, test } from './fixtures.ts';
import type { CallAs } from './fixtures.ts';
import { rowOf, runRowAction } from './list-steps.ts';
import { goToPurchase, receivedPage, rowWith, signUpStranger, startValidation, tabs } from './requests-steps.ts';
import { requestsOf } from './sign-up-steps.ts';

/**
 * Unanchored, so it fits the whole address with any inscription and request in between. It needs
 * the `shop/` part: a path such as `/clubs/1/inscription/1133/request/…/user`, used further down
 * for a colleague's decisions, does not match.
 */
const validationCall = /shop\/inscription\/.*\/user/;
/**
 * The filter leaves out matching headings that are in the document but not shown, which would
 * otherwise make the locator ambiguous. The locator is resolved anew at each assertion, so one
 * call per check reads the current sum.
 */
const total = (page: Page) => page.getByRole('heading', { name: /^Total/ }).filter({ visible: true });

/** Names the section of the movements, which sends the validation. */
async function validate(page: Page): Promise<void> {
  // This works only while no section has been chosen: the click has to open the section dialog.
  // Once the section is set, tests click the button directly instead of calling this helper again.
  await button(page, 'Validar inscripción').click();
  const dialog = page.getByRole('dialog').filter({ hasText: 'Sección' });
  // An empty field proves that the section is not preselected, so the choice below is really made
  // by the office.
  await expect(select(dialog, 'Sección')).toHaveText('');
  await choose(select(dialog, 'Sección'), 'Baloncesto');
  await button(dialog, 'Asignar sección').click();
  // Waiting for the dialog to go keeps later checks on `getByRole('dialog')`, such as the one for
  // the card amount, from meeting this one.
  await expect(dialog).toBeHidden();
}

test.beforeEach(({ signIn }) => signIn('adm1'));

test('the validation opens at its top, and not where its last step begins', async ({ page }) => {
  await startValidation(page, 'Iria Bouzas');
  // The payment step's heading has to be in the document first, because a later step that is being
  // built is what could move the page. The scroll position is then read once, without a retry, so
  // both waits must come before it.
  await expect(page.locator('app-registration-payment-data h2').first()).toBeAttached();
  await expect(button(page, 'Buscar entre todos los usuarios')).toBeVisible();
  expect(await page.evaluate(() => window.scrollY)).toBe(0);
});

test('a validation asks for all that it shows at once', async ({ page }) => {
  await page.goto(receivedPage);
  // This local button hides the `validate` helper of the same name inside the test.
  const validate = button(rowOf(page, 'Iria Bouzas').first(), /^Validar/);
  await expect(validate).toBeVisible();
  const calls = [/\/inscriptionData\/request\//, /\/validation\/joined\?/, /\/users\?/];
  // The three waits are set up before the click, so that no request can slip past them.
  const asked = Promise.all(calls.map((call) => page.waitForRequest(call)));
  // Each API call is held until all three have been asked for. If one of them were sent only after
  // the answer to another, `asked` would not resolve, nothing would be let through and the test
  // would time out.
  await page.route(`${apiUrl}/**`, (route) => asked.then(() => route.continue()));
  await validate.click();
  await expect(button(page, /^Vincular usuario/).first()).toBeVisible();
});

test('a validation that could not be loaded opens with the first retry', async ({ page, stubApi }) => {
  await page.goto(receivedPage);
  const validate = button(rowOf(page, 'Iria Bouzas').first(), /^Validar/);
  await expect(validate).toBeVisible();
  // The stub is set only after the list is loaded, so the failure hits the opening of the
  // validation. One pattern covers both the request's data and the user search, so several loads
  // fail together and a single retry has to bring them all back.
  const end = await stubApi(/inscriptionData|\/users\?/, { status: 500 });
  await validate.click();
  await expect(page.getByText('No se ha podido cargar')).toBeVisible();
  // Must finish before the retry is clicked, or the retry would meet the same failure.
  await end();
  await button(page, 'Reintentar').click();
  await expect(button(page, /^Vincular usuario/).first()).toBeVisible();
  await expect(page.getByText('No se ha podido cargar')).toHaveCount(0);
});

test('whoever opens a request that a colleague has rejected leaves it without a question, and sees that in the list', async ({
  page,
  callAs,
}) => {
  await page.goto(receivedPage);
  const row = rowOf(page, 'Iria Bouzas').first();
  // The row must be loaded before the colleague's DELETE. Otherwise the list would already know of
  // the rejection and the stale state under test would not arise.
  await expect(row).toBeVisible();
  await callAs('adm1', 'DELETE', '/clubs/1/inscription/1131/request/1401');
  await button(row, /^Validar/).click();
  await expect(page.getByText('No queda ninguna solicitud pendiente')).toBeVisible();
  await tabs(page).first().click();
  // `row` is a locator and not a stored element, so this finds the row in the list as it is after
  // the return.
  await expect(row).toContainText('Rechazada');
});

test('of an order, one request is validated with its dues and another rejected', async ({ page, callAs }) => {
  await page.goto(receivedPage);
  await button(rowOf(page, 'Trofeo de Navidad'), /^Validar/).click();
  // The request whose button was clicked is not necessarily the one ticked for validation: the
  // order is opened from the row of Trofeo de Navidad, yet Liga de otoño comes preselected.
  await expect(page.getByRole('checkbox', { name: 'Validar: Liga de otoño' })).toBeChecked();
  await expect(page.getByRole('checkbox', { name: 'Validar: Censo de jugadores' })).toBeDisabled();
  await page.getByRole('checkbox', { name: 'Rechazar: Trofeo de Navidad' }).check();
  await button(page, 'Continuar').click();
  // The club knows another telephone number, so somebody has to choose.
  await button(page, 'Validar inscripción').click();
  await page.getByRole('radio', { name: /^En la solicitud/ }).check();
  await goToPurchase(page);
  await expect(page.getByRole('tab').last()).toBeFocused();
  // The heading is split at the colon and the first part is skipped: "Inscripción: Ana Rial" would
  // give "Ana Rial". The name is needed later to find this applicant's row, since other people may
  // have a row with the same title.
  const [, applicant] = (await page.getByRole('heading', { name: /^Inscripción: / }).innerText()).split(': ');
  const summary = page.getByRole('region', { name: 'Resumen' });
  // The `s` flag lets the dot cross line breaks, and the pattern also fixes the order, validation
  // before rejection.
  await expect(summary).toContainText(/Validar: Liga de otoño.*Rechazar: Trofeo de Navidad/s);

  // Leaving with unsent work must raise a question. Cancelling it has to keep the last step and
  // its lines, which the following checks go on to use.
  await tabs(page).first().click();
  await expect(page.getByRole('dialog')).toContainText('quedará sin validar');
  await button(page.getByRole('dialog'), 'Cancelar').click();

  // 39,90 is made up of Equipación at 36,30 and the dues at 3,60. Taking the first line out of the
  // charge must leave exactly the second.
  await expect(total(page)).toContainText('39,90');
  await runRowAction(rowOf(page, 'Equipación'), 'No cobrar');
  await expect(total(page)).toContainText('3,60');
  await validate(page);
  // The tabs belong to the validation, so none being left means that it has closed. Waiting for
  // this also ensures that the request below is read after the sending has ended.
  await expect(tabs(page)).toHaveCount(0);
  // Status 3 is the state of a rejected request, here the one for Trofeo de Navidad.
  expect((await requestsOf(callAs, '1132'))[0].status).toBe(3);

  await button(rowWith(page, 'Liga de otoño', applicant), /^Aceptada/).click();
  await page.locator('app-record-tab-bar').getByText('Movimientos').click();
  // The 3,60 of the last step arrives as three monthly movements of 1,20 each.
  await expect(rowWith(page, 'Cuota - Mensual', '1,20')).toHaveCount(3);
});

// Both directions are needed because they take different ways: accepting Liga de otoño passes
// through the purchase step and the section dialog, while accepting Trofeo de Navidad is sent
// straight from the button.
for (const [accepted, rejected] of [
  ['Liga de otoño', 'Trofeo de Navidad'],
  ['Trofeo de Navidad', 'Liga de otoño'],
])
  test(`whoever returns to the list while the validation for "${accepted}" is sent reads there how it has ended`, async ({
    page,
    callAs,
    stubApi,
  }) => {
    const applicant = { firstName: 'Uxía', lastName: 'Rial', birthdate: '1999-03-14', email: 'uxia@correo.example' };
    await signUpStranger(callAs, applicant, { method: 'CAS' }, '1132');
    await page.goto(receivedPage);
    await button(rowWith(page, 'Uxía Rial', accepted), /^Validar/).click();
    await page.getByRole('checkbox', { name: `Rechazar: ${rejected}` }).check();
    await button(page, 'Continuar').click();
    await button(page, 'Crear usuario').click();
    // `answer` resolves `hasLeft`, which gives the test control over when the sent validation may
    // come to its end.
    const { promise: hasLeft, resolve: answer } = Promise.withResolvers<void>();
    // Only PUT calls are held, so the list can still load while the validation is under way. The
    // end anchor admits `/user` and `/user/multi`.
    await stubApi(/\/user(\/multi)?$/, { method: 'PUT', until: hasLeft });
    const sending = page.waitForRequest((request) => request.method() === 'PUT');
    if (accepted === 'Liga de otoño') {
      await goToPurchase(page);
      await validate(page);
    } else await button(page, 'Validar inscripción').click();
    // The request has to be on its way before the tab is left. Leaving earlier would test an
    // abandoned validation and not one in flight.
    await sending;
    await tabs(page).first().click();
    await button(page.getByRole('dialog'), 'Aceptar').click();
    // The list must be in view before `answer()` is called. The rows are then already there with
    // their old states and have to be brought up to date by the outcome.
    await expect(rowWith(page, 'Uxía Rial', accepted)).toBeVisible();
    answer();
    await expect(page.getByText('Inscripción validada')).toBeVisible();
    await expect(rowWith(page, 'Uxía Rial', accepted)).toContainText('Aceptada');
    await expect(rowWith(page, 'Uxía Rial', rejected)).toContainText('Rechazada');
    await expect(page.getByText('No se han podido enviar')).toHaveCount(0);
  });

test('a minor and three tutors are identified, and three fees are charged as one', async ({ page }) => {
  await startValidation(page, 'Iria Bouzas');
  await button(page, /^Vincular usuario/)
    .first()
    .click();
  // The applicant has just been linked to a user. Going back and choosing to create one instead
  // must undo that link, which the missing `userId` in the request confirms further down.
  await page.getByRole('tab', { name: 'Datos del solicitante' }).click();
  // The `\w` demands at least one character of a name after the phrase, so a message with an empty
  // name would fail.
  await expect(page.getByText(/vincularán al usuario \w/)).toBeVisible();
  await button(page, 'Crear usuario').click();
  // The first tutor is a user already.
  for (const position of [2, 3]) {
    // Waiting for the tutor's own tab ties each click to the right person. The loop starts at 2
    // because tutor 1 needs no decision.
    await expect(page.getByRole('tab', { name: `(${position} / 3)` })).toBeVisible();
    // The second click must not decide the next tutor, whose button appears in the same place.
    await button(page, 'Crear usuario').dblclick({ delay: 50 });
  }
  await goToPurchase(page);

  await page.getByRole('switch').click();
  // Grouping changes the number of payments and not their sum: three fees of 1,20 become one of
  // 3,60.
  await expect(total(page)).toContainText('3,60');
  await button(page, 'Validar inscripción').click();
  // The grouped line has no section yet, and sending must stop with this alert. The edit below
  // supplies both the section and the inscription.
  await expect(page.getByRole('alert').filter({ hasText: 'elige su sección' })).toBeVisible();
  await runRowAction(page.locator('app-purchase-table .content-row'), 'Editar');
  const dialog = page.getByRole('dialog');
  await choose(select(dialog, 'Sección'), 'Baloncesto');
  await choose(select(dialog, 'Inscripción'), 'Liga de otoño');
  await button(dialog, 'Guardar cambios').click();
  await expect(dialog).toBeHidden();

  // The wait begins before the click, since a request that has already gone out would not be
  // caught.
  const sending = page.waitForRequest(validationCall);
  await button(page, 'Validar inscripción').click();
  const { inscriptionData, purchaseData } = (await sending).postDataJSON();
  // `toMatchObject` compares array lengths too, so this also proves that there is one transaction
  // and not three. Its 360 cents are the 3,60 shown above.
  expect(purchaseData.transactions).toMatchObject([{ concept: 'Liga de otoño', value: 360, purchaseId: '91401' }]);
  expect(inscriptionData.userId).toBeUndefined();
  // The order of the tutors counts: the first is linked by id, the second is the payer and the
  // third is sent with personal data to be created.
  expect(inscriptionData.tutorData).toMatchObject([
    { userId: expect.any(String) },
    { owner: true },
    { userData: { firstName: 'Herminia' } },
  ]);
  await expect(rowOf(page, 'Iria Bouzas').getByRole('img', { name: 'Usuario existente' })).toBeVisible();
});

test('an added line is charged in the dues of its series', async ({ page }) => {
  // Next year keeps the dates of the series in the future, whenever the test runs.
  const year = new Date().getFullYear() + 1;
  await startValidation(page, 'Antela Rial');
  await button(page, 'Crear usuario').click();
  await goToPurchase(page);
  // With the existing line out of the charge, the totals below come from the added line alone.
  await runRowAction(rowOf(page, 'Equipación'), 'No cobrar');
  await button(page, 'Añadir').click();
  const dialog = page.getByRole('dialog');
  const number = (name: string) => dialog.getByRole('spinbutton', { name });
  await field(dialog, 'Concepto').fill('Fisio & gimnasio');
  // The price is entered without tax. At 21 % it becomes 24,1879, rounded to 24,19 for each due.
  await dialog.getByLabel('Precio sin impuestos').fill('19,99');
  await choose(select(dialog, 'Impuesto'), 'IVA');
  await choose(select(dialog, 'Método de pago'), 'Efectivo');
  await choose(select(dialog, 'Sección'), 'Baloncesto');
  // Last season's team of the same name is not offered.
  await choose(select(dialog, 'Equipo'), 'Sénior Femenino');
  await choose(select(dialog, 'Tipo'), 'Movimiento periódico');
  await number('Día de pago').fill('29');
  await choose(select(dialog, 'Repetir cada'), '3 meses');
  await field(dialog, 'Mes de inicio').fill(`20/09/${year}`);
  await button(dialog, 'Guardar cambios').click();
  // Two entries are refused together: day 29, and the number of times, which is still empty. The
  // next two lines correct one each.
  await expect(dialog.locator('mat-error')).toHaveCount(2);
  await number('Día de pago').fill('5');
  await number('Número de veces').fill('4');
  await button(dialog, 'Guardar cambios').click();
  // Four dues of 24,19 make 96,76. Rounding comes before the multiplication: four times the
  // unrounded 24,1879 would give 96,75.
  await expect(total(page)).toContainText('96,76');

  await rowOf(page, 'Fisio').getByText('Fisio & gimnasio').click();
  await expect(number('Número de veces')).toHaveValue('4');
  await choose(select(dialog, 'Termina'), 'En una fecha');
  // With payment on the 5th, the first due falls on 5 September although 20/09 was entered as the
  // start. An end on 4 September therefore lies before it and leaves no due at all.
  await field(dialog, 'Fecha de fin').fill(`04/09/${year}`);
  await button(dialog, 'Guardar cambios').click();
  await expect(dialog.locator('mat-error')).toHaveCount(1);
  // The end date itself counts. Every three months from 5 September gives 5 September and 5
  // December, so two dues of 24,19 make 48,38.
  await field(dialog, 'Fecha de fin').fill(`05/12/${year}`);
  await button(dialog, 'Guardar cambios').click();
  await expect(total(page)).toContainText('48,38');

  const sending = page.waitForRequest(validationCall);
  await button(page, 'Validar inscripción').click();
  // One transaction carries the whole series: its value is a single due of 2419 cents and the
  // recurrence holds the repetition. The two separate movements are checked in the record
  // afterwards.
  expect((await sending).postDataJSON().purchaseData.transactions).toMatchObject([
    { value: 2419, date: `${year}-09-05`, recurrence: expect.stringContaining('INTERVAL=3') },
  ]);
  await button(rowOf(page, 'Antela Rial'), /^Aceptada/).click();
  await page.locator('app-record-tab-bar').getByText('Movimientos').click();
  await expect(rowWith(page, 'Fisio & gimnasio', '24,19')).toHaveCount(2);
});

test('instalments that become one payment still charge all', async ({ page, callAs }) => {
  const product = await callAs('adm1', 'GET', '/clubs/1/shop/product/1131');
  const fee = product.productGroup.find(({ name }: { name: string }) => name === 'Cuota');
  // The price is changed inside the loaded product, so the POST below sends the rest back as it
  // was. Three instalments of 1000 cents before tax come to 12,10 each, 36,30 in all.
  Object.assign(fee.productGroupSub[0].productGroupSubPrice[0].data[0], {
    value: 1000,
    recurrence: {
      initDate: '2020-10-05',
      rrule: 'DTSTART:20201005T100000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;COUNT=3',
    },
  });
  await callAs('adm1', 'POST', '/clubs/1/shop/product', product);
  // The page is opened only now, so that it loads the product with the changed fee.
  await page.goto(receivedPage);
  await button(rowOf(page, 'Trofeo de Navidad'), /^Validar/).click();
  await page.getByRole('checkbox', { name: 'Rechazar: Trofeo de Navidad' }).check();
  await button(page, 'Continuar').click();
  await page.getByRole('radio', { name: /^En la solicitud/ }).check();
  await goToPurchase(page);
  const line = rowOf(page, 'Cuota - Mensual');
  const dialog = page.getByRole('dialog');
  await line.getByText('Cuota - Mensual').click();
  await choose(select(dialog, 'Tipo'), 'Movimiento único');
  // Both sides of the arrow must read 36,30. A single payment that took over just one instalment
  // would show 12,10 on the right.
  await expect(dialog.getByRole('status').filter({ hasText: '→' })).toContainText(/36,30.*→.*36,30/);
  await choose(select(dialog, 'Sección'), 'Baloncesto');
  await button(dialog, 'Guardar cambios').click();
  await expect(line).toContainText(/Único.*36,30/s);
  // The joined fee of 36,30 and Equipación at 36,30 make 72,60.
  await expect(total(page)).toContainText('72,60');
  // The single payment keeps the first date of the old series, 5 October 2020, which is past and
  // has to be pointed out.
  await expect(page.getByText('hay cobros con fecha ya pasada (05/10/2020)')).toBeVisible();
});

test.describe('a card', () => {
  // Leaves each test of this group at the open question about charging 36,30 to the card. The
  // section is already set by then, so pressing the validation button again leads straight back to
  // this question.
  test.beforeEach(async ({ page }) => {
    await startValidation(page, 'Antela Rial');
    await button(page, 'Crear usuario').click();
    await goToPurchase(page);
    await validate(page);
    await expect(page.getByRole('dialog')).toContainText('36,30');
  });

  test('is charged only once confirmed, and its refusal is listed', async ({ page }) => {
    // Cancelling must send nothing and keep the step usable. The same validation is then started
    // again and confirmed.
    await button(page.getByRole('dialog'), 'Cancelar').click();
    await expect(page.getByRole('dialog')).toBeHidden();
    await button(page, 'Validar inscripción').click();
    await button(page.getByRole('dialog'), 'Aceptar').click();
    await expect(page.getByText('algunos cobros con tarjeta han fallado')).toBeVisible();
    await expect(rowWith(page, 'Equipación', '36,30')).toBeVisible();
  });

  test('is not charged again after a lost answer', async ({ page }) => {
    let sends = 0;
    // `route.fetch()` carries the request out on the server, and `route.abort()` then withholds
    // the answer from the page. The validation has thus happened while the page cannot know it.
    await page.route(validationCall, async (route) => {
      sends++;
      await route.fetch();
      await route.abort();
    });
    await button(page.getByRole('dialog'), 'Aceptar').click();
    await expect(page.getByText('No ha llegado respuesta')).toBeInViewport();
    await button(page, 'Validar inscripción').click();
    await expect(page.getByText('no se han enviado de nuevo')).toBeVisible();
    // Read only after the message has appeared, when the page has settled the second attempt. A
    // count of 2 would mean that the card could have been charged twice.
    expect(sends).toBe(1);
  });

  test('is not charged again without a question while the answer may still come', async ({ page }) => {
    // The clock has to be replaced before the request goes out, so that the page's waiting time
    // runs on the controlled timers.
    await page.clock.install();
    // The handler neither answers nor aborts, so the request stays open. Unlike in the test
    // before, the answer could still arrive.
    await page.route(validationCall, () => undefined);
    const sending = page.waitForRequest(validationCall);
    await button(page.getByRole('dialog'), 'Aceptar').click();
    await sending;
    // Moves the page 21 seconds on without really waiting. It follows `sending`, because time
    // skipped before the request had started would not count towards its wait.
    await page.clock.fastForward(21_000);
    await expect(page.getByText('No ha llegado respuesta')).toBeVisible();
    // The message goes with a change of the lines.
    for (const state of ['on', 'off'] as const) await turn(page.getByRole('switch', { name: /Agrupar/ }), state);
    await expect(page.getByText('No ha llegado respuesta')).toBeHidden();
    await button(page, 'Validar inscripción').click();
    await expect(page.getByRole('dialog')).toContainText('Puede que ya se haya hecho');
  });
});

test('nobody creates a person anew unasked whom the club knows by name and birth date', async ({ page, callAs }) => {
  const people: Record<string, string>[] = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
  const { firstName, birthdate } = people.find(({ username }) => username === 'mem1')!;
  // The surname is in capitals and lacks the second one, while the birth date is copied from the
  // member. The match with "Villaplana Chillón" must hold in spite of both differences.
  const applicant = { firstName, lastName: 'VILLAPLANA', birthdate, email: 'otro@correo.example' };
  await signUpStranger(callAs, applicant, { method: 'CAS' });
  await startValidation(page, 'Emilio VILLAPLANA');
  const link = button(page, /^Vincular usuario Emilio Villaplana Chillón/);
  // The request comes from another address, so it may also be somebody else.
  await expect(link).toHaveClass(/mat-mdc-outlined-button/);
  await button(page, 'Crear usuario').click();
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('Emilio Villaplana Chillón');
  await button(question, 'Cancelar').click();
  // Cancelling the question must not move on: the applicant's step stays selected, so the existing
  // person can still be linked.
  await expect(page.getByRole('tab', { name: 'Datos del solicitante', selected: true })).toBeVisible();
  await link.click();
  await expect(page.getByText(/La ficha de Emilio .*otro@correo.example/)).toBeVisible();
});

test('what was marked for rejection is rejected although a card has failed', async ({ page, callAs }) => {
  const applicant = { firstName: 'Uxía', lastName: 'Rial', birthdate: '1999-03-14', email: 'uxia@correo.example' };
  const data = { UserPaymentInfo: { id: 'pm_visa_0341_seed' } };
  await signUpStranger(callAs, applicant, { method: 'STR', data }, '1132');
  await page.goto(receivedPage);
  await button(rowWith(page, 'Uxía Rial', 'Liga de otoño'), /^Validar/).click();
  await page.getByRole('checkbox', { name: 'Rechazar: Trofeo de Navidad' }).check();
  await button(page, 'Continuar').click();
  await button(page, 'Crear usuario').click();
  await goToPurchase(page);
  await validate(page);
  await button(page.getByRole('dialog'), 'Aceptar').click();
  await expect(page.getByText('algunos cobros con tarjeta han fallado')).toBeVisible();
  await expect(page.getByText('Inscripción rechazada')).toBeVisible();
  // Reads the requests anew at each call, so polling sees the server's current state. The optional
  // chaining below lets a request that is not found count as not yet rejected and not as an error.
  const rejected = async () => (await requestsOf(callAs, '1132')).find(({ userData }) => userData.firstName === 'Uxía');
  await expect.poll(async () => (await rejected())?.status).toBe(3);
});

test('what was marked for rejection stays pending if the choice of a team is cancelled, and the office is told', async ({
  page,
  callAs,
}) => {
  const applicant = { firstName: 'Uxía', lastName: 'Rial', birthdate: '1999-03-14', email: 'uxia@correo.example' };
  await signUpStranger(callAs, applicant, { method: 'CAS' }, '1132', '1133');
  await page.goto(receivedPage);
  await button(rowWith(page, 'Uxía Rial', 'Equipo de promoción'), /^Validar/).click();
  await page.getByRole('checkbox', { name: 'Rechazar: Trofeo de Navidad' }).check();
  await page.getByRole('checkbox', { name: 'Dejar pendiente: Liga de otoño' }).check();
  await button(page, 'Continuar').click();
  await button(page, 'Crear usuario').click();
  await button(page, 'Validar inscripción').click();
  // Only the choice of a team is cancelled here. The validation has been sent by then, as the
  // state "Asignar equipo" in the list shows.
  await button(page.getByRole('dialog'), 'Cancelar').click();
  await expect(page.getByText('puede que las demás solicitudes no se hayan rechazado')).toBeVisible();
  await expect(tabs(page)).toHaveCount(0);
  // The three rows prove three outcomes: the accepted request lacks just its team, the one marked
  // for rejection has not been rejected, and the one left pending is untouched.
  for (const [title, state] of [
    ['Equipo de promoción', 'Asignar equipo'],
    ['Trofeo de Navidad', 'Validar'],
    ['Liga de otoño', 'Validar'],
  ])
    await expect(rowWith(page, 'Uxía Rial', title)).toContainText(state);
});

test('a stranger who names a member as the payer replaces their account only if the office says so', async ({
  page,
  callAs,
}) => {
  const member = (await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true')).find(
    ({ username }: { username: string }) => username === 'tut1',
  );
  const account = () => callAs('adm1', 'GET', `/clubs/1/users/${member.id}/iban`);
  // Taken before the sign-up, so that the comparison at the end would reveal any change to the
  // member's account, not just a new number.
  const before = await account();
  const { firstName, lastName, birthdate } = member;
  const UserPaymentData = {
    owner: 'Otra Persona',
    IBAN: 'ES9121000418450200051332',
    ownerIdentificationDocument: '12345678Z',
  };
  const payer = { userData: { firstName, lastName, birthdate, email: 'otra@correo.example' }, owner: true };
  const child = { firstName: 'Nerea', lastName: 'Rial', birthdate: '2014-05-05', email: 'nerea@correo.example' };
  await signUpStranger(callAs, child, { method: 'DOM', tutorData: [{ ...payer, UserPaymentData }] });

  // On a phone, the button that links a user must be in sight, too.
  await page.setViewportSize({ width: 390, height: 800 });
  await startValidation(page, 'Nerea Rial');
  await button(page, 'Crear usuario').click();
  await button(page, /^Vincular usuario/)
    .first()
    .click();
  // The stranger's account, which ends in 1332, is offered but must not be preselected. Otherwise
  // the office could replace the member's account without deciding to.
  await expect(page.getByRole('radio', { name: /Otra Persona.*1332/ })).not.toBeChecked();
  await page.getByRole('radio', { name: /^En la ficha/ }).check();
  await expect(page.getByText('Torneo de primavera')).toBeVisible();
  await goToPurchase(page);
  await validate(page);
  await expect(tabs(page)).toHaveCount(0);
  expect(await account()).toEqual(before);
});

test('the sports data of the team dialog reach the platform', async ({ page, callAs }) => {
  await startValidation(page, 'Xiana Mosquera');
  await button(page, 'Crear usuario').click();
  await button(page, 'Validar inscripción').click();
  // `map` keeps the order of the names, so the first select is the team and the second the
  // position.
  const [team, position] = ['Equipo', 'Posición'].map((name) => select(page.getByRole('dialog'), name));
  await choose(position, 'Base');
  // The positions follow the sport of the team.
  await choose(team, /Fútbol Sala Cadete/);
  // "Base" was chosen before the team and does not exist in its sport. It must be dropped and not
  // sent along with the new team.
  await expect(position).not.toContainText('Base');
  await choose(position, 'Portero');
  await button(page.getByRole('dialog'), 'Asignar equipo').click();
  await expect(tabs(page)).toHaveCount(0);
  const [request] = await requestsOf(callAs, '1133');
  expect(request).toMatchObject({ status: 5, playerData: { Player: { position: expect.any(String) } } });
});

for (const place of ['its row', 'its tab']) {
  test(`a request that a colleague has accepted meanwhile is not rejected in ${place}`, async ({ page, callAs }) => {
    await page.goto(receivedPage);
    const row = rowOf(page, 'Xiana Mosquera');
    const reject = button(page, 'Rechazar');
    // The list has to show the request as pending before the colleague accepts it below; the page
    // then acts on an outdated state.
    await expect(row).toContainText('Validar');
    if (place === 'its tab') {
      await row.getByText('Xiana Mosquera').click();
      await expect(reject).toBeVisible();
    }
    // The form's answers are stored as `data` in a request but are sent as `zaldekForm`, hence the
    // renaming.
    const [{ id, userData, data: zaldekForm }] = await requestsOf(callAs, '1133');
    const answers = { userData, tutorData: [], zaldekForm, auxForm: {} };
    await callAs('adm1', 'PUT', `/clubs/1/inscription/1133/request/${id}/user`, answers);
    if (place === 'its tab') await reject.click();
    else await runRowAction(row, 'Rechazar');
    // The button is looked for inside the question, because the page behind it can have one with
    // the same label.
    await button(page.getByRole('alertdialog'), 'Rechazar').click();
    await expect(page.getByRole('alert')).toContainText('alguien la ha aceptado');
    await expect(page.getByText('Asignar equipo').filter({ visible: true }).first()).toBeVisible();
    await expect(reject).toBeHidden();
  });
}

for (const decision of ['accepted', 'rejected']) {
  test(`a request that another desk has ${decision} meanwhile needs no other try`, async ({ page, callAs }) => {
    await startValidation(page, 'Xiana Mosquera');
    // The person is marked for creation before the other desk decides. If the request is accepted
    // there, this plan is outdated when the validation is sent.
    await button(page, 'Crear usuario').click();
    const [{ id, userData, data: zaldekForm }] = await requestsOf(callAs, '1133');
    const path = `/clubs/1/inscription/1133/request/${id}`;
    const answers = { userData, tutorData: [], zaldekForm, auxForm: {} };
    if (decision === 'accepted') await callAs('adm1', 'PUT', `${path}/user`, answers);
    else await callAs('adm1', 'DELETE', path);
    await button(page, 'Validar inscripción').click();
    // The other desk has created the same person, who must not be taken for somebody else.
    await expect(page.getByText('ya no están pendientes')).toBeVisible();
  });
}

test('the office takes cash in place of a card, which stays after a correction in an earlier step', async ({
  page,
}) => {
  await startValidation(page, 'Antela Rial');
  await button(page, 'Crear usuario').click();
  await goToPurchase(page);
  // Fixes the starting point: without it, "Efectivo" below would not prove that the office's
  // choice had replaced the card.
  await expect(rowOf(page, 'Equipación')).toContainText('Tarjeta');
  await page.getByRole('tab', { name: 'Datos de pago' }).click();
  await button(page, 'Continuar').click();
  await choose(select(page, 'Método de pago'), 'Efectivo');
  await button(page, 'Finalizar').click();
  await expect(rowOf(page, 'Equipación')).toContainText('Efectivo');
  await page.getByRole('tab', { name: 'Datos de la inscripción' }).click();
  // A change in an earlier step means passing through the later ones again. The lines must then
  // follow the office's choice of cash and not return to the card named in the request.
  await field(page, 'Teléfono de contacto 1').fill('600 777 888');
  await goToPurchase(page);
  await expect(rowOf(page, 'Equipación')).toContainText('Efectivo');
});

test('the office reads that an option which was chosen has been deleted since', async ({ page, callAs }) => {
  const applicant = { firstName: 'Uxía', lastName: 'Rial', birthdate: '1999-03-14', email: 'uxia@correo.example' };
  // The sign-up must precede the change of the product, so that the request refers to an option
  // that is removed afterwards.
  await signUpStranger(callAs, applicant, { method: 'CAS' });
  const product = await callAs('adm1', 'GET', '/clubs/1/shop/product/1131');
  const productGroup = product.productGroup.filter(({ name }: { name: string }) => name !== 'Equipación');
  const { id, savingId, mandatory, title, productAdditional, productImg } = product;
  // The product is posted with the listed fields and the remaining groups, so Equipación is gone
  // when the validation opens.
  const kept = { id, savingId, mandatory, title, productAdditional, productImg, productGroup };
  await callAs('adm1', 'POST', '/clubs/1/shop/product', kept);
  await startValidation(page, 'Uxía Rial');
  await button(page, 'Crear usuario').click();
  await button(page, 'Validar inscripción').click();
  // The same locator serves twice: in the last step of the validation, and after a fresh load in
  // the payment data of the request.
  const notice = page.getByText('parte de lo que se eligió ya no está disponible');
  await expect(notice).toBeVisible();
  await page.goto(receivedPage);
  await button(rowOf(page, 'Uxía Rial'), 'Uxía Rial').click();
  await page.locator('app-record-tab-bar').getByText('Datos de pago').click();
  await expect(notice).toBeVisible();
});

test.describe('between the first step and the last', () => {
  const bank = { owner: 'Tutora Uno', ownerIdentificationDocument: '12345678Z' };
  const [oldAccount, newAccount] = ['ES9121000418450200051332', 'ES7921000813610123456789'];
  // The assertion at the end means that an unknown username is not reported here but fails where
  // the result is first used.
  const userOf = async (callAs: CallAs, username: string) => {
    const people: { id: string; username: string }[] = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
    return people.find((person) => person.username === username)!;
  };

  test('a payer changes their account, which stays', async ({ page, callAs }) => {
    const payer = await userOf(callAs, 'tut1');
    const account = `/clubs/1/users/${payer.id}/iban`;
    await callAs('tut1', 'POST', account, { ...bank, iban: oldAccount });
    // `userOf` declares only the id and the username, so the cast opens the other fields of the
    // same record.
    const { firstName, lastName, birthdate } = payer as object as Record<string, string>;
    const tutor = { userData: { firstName, lastName, birthdate, email: 'tutora@correo.example' }, owner: true };
    const child = { firstName: 'Nerea', lastName: 'Rial', birthdate: '2014-05-05', email: 'nerea@correo.example' };
    // The request names the same account, so that nobody is asked which one counts.
    const UserPaymentData = { ...bank, IBAN: oldAccount };
    await signUpStranger(callAs, child, { method: 'DOM', tutorData: [{ ...tutor, UserPaymentData }] });
    await startValidation(page, 'Nerea Rial');
    await button(page, 'Crear usuario').click();
    await button(page, /^Vincular usuario/)
      .first()
      .click();
    await goToPurchase(page);
    // Falls after the payment step has shown the old account and before the validation is sent.
    // Earlier, the page would simply have loaded the new account and nothing would have to be
    // asked.
    await callAs('tut1', 'POST', account, { ...bank, iban: newAccount });
    await validate(page);
    // The debits go elsewhere than the payment step has shown.
    const question = page.getByRole('alertdialog');
    // Accounts are recognised by their last four digits: 1332 is the old one and 6789 the new one.
    await expect(question).toContainText(/1332 → .*6789/);
    await button(question, 'Aceptar').click();
    await expect(tabs(page)).toHaveCount(0);
    expect(await callAs('tut1', 'GET', account)).toMatchObject({ iban: newAccount });
  });

  test('a payer changes their account, which stays although the office corrects its holder', async ({
    page,
    callAs,
  }) => {
    const payer = await userOf(callAs, 'tut1');
    const account = `/clubs/1/users/${payer.id}/iban`;
    await callAs('tut1', 'POST', account, { ...bank, iban: oldAccount });
    const { firstName, lastName, birthdate } = payer as object as Record<string, string>;
    const tutor = { userData: { firstName, lastName, birthdate, email: 'tutora@correo.example' }, owner: true };
    const child = { firstName: 'Nerea', lastName: 'Rial', birthdate: '2014-05-05', email: 'nerea@correo.example' };
    // This request names no account of its own, so the payer's stored account is the only one in
    // play.
    await signUpStranger(callAs, child, { method: 'DOM', tutorData: [tutor] });
    await startValidation(page, 'Nerea Rial');
    await button(page, 'Crear usuario').click();
    await button(page, /^Vincular usuario/)
      .first()
      .click();
    await goToPurchase(page);
    await page.getByRole('tab', { name: 'Datos de pago' }).click();
    await button(page, 'Continuar').click();
    await button(page, 'Cambiar IBAN').click();
    await button(page.getByRole('dialog'), 'Aceptar').click();
    await field(page, 'Titular de la cuenta').fill('Tutora Uno Rial');
    // The form was opened with the old account. Saving must send on the corrected holder without
    // writing the old number back over the new one.
    await callAs('tut1', 'POST', account, { ...bank, iban: newAccount });
    await button(page, 'Guardar').click();
    await expect(page.getByText(/guardado.*6789/)).toBeVisible();
    // Both changes have to survive together: the payer's number and the office's holder.
    expect(await callAs('tut1', 'GET', account)).toMatchObject({ iban: newAccount, owner: 'Tutora Uno Rial' });
  });

  test('a member changes their telephone, which stays', async ({ page, callAs }) => {
    const { id } = await userOf(callAs, 'fan1');
    const telephone = (phone1: string) =>
      callAs('fan1', 'PATCH', `/users/${id}`, { clubId: '1', userClub: { phone1 } });
    await page.goto(receivedPage);
    await button(rowOf(page, 'Trofeo de Navidad'), /^Validar/).click();
    await page.getByRole('checkbox', { name: 'Dejar pendiente: Trofeo de Navidad' }).check();
    await button(page, 'Continuar').click();
    await button(page, 'Validar inscripción').click();
    await page.getByRole('radio', { name: /^En la ficha/ }).check();
    await goToPurchase(page);
    // The office has just chosen the number in the member's record, which changes at this point. A
    // validation that wrote back the number it had loaded would undo the change.
    await telephone('600555111');
    await validate(page);
    await expect(tabs(page)).toHaveCount(0);
    const [record] = await callAs('adm1', 'GET', `/clubs/1/users?id=${id}`);
    // The whole record is searched as text, so the check does not depend on which field holds the
    // number.
    expect(JSON.stringify(record)).toContain('600555111');
  });

  test('a colleague creates the mother whom two requests name, and she is offered', async ({ page, callAs }) => {
    const mother = { firstName: 'Carme', lastName: 'Souto', birthdate: '1986-02-03', email: 'carme@correo.example' };
    // Gives the children the birth dates 2014-05-01 and 2014-05-02, with the mother's address for
    // both. Their order matters, as `children[0]` is later sent as Nerea.
    const children = ['Nerea', 'Anxo'].map((firstName, i) => ({
      ...{ firstName, lastName: 'Rial', email: 'carme@correo.example' },
      birthdate: `2014-05-0${i + 1}`,
    }));
    for (const child of children)
      await signUpStranger(callAs, child, { method: 'CAS', tutorData: [{ userData: mother }] });
    await startValidation(page, 'Anxo Rial');
    await button(page, 'Crear usuario').click();
    await expect(page.getByRole('tab', { name: '(1 / 1)' })).toBeVisible();
    await button(page, 'Crear usuario').click();
    await goToPurchase(page);

    const other = (await requestsOf(callAs, '1131')).find(({ userData }) => userData.firstName === 'Nerea')!;
    const inscriptionData = { userData: children[0], tutorData: [{ userData: mother }], zaldekForm: {}, auxForm: {} };
    // The colleague's validation creates Carme after this page has already planned to create her
    // for Anxo.
    await callAs('adm1', 'PUT', `/clubs/1/shop/inscription/1131/request/${other.id}/user`, { inscriptionData });

    await validate(page);
    await expect(page.getByText('Mientras tanto se ha dado de alta a Carme Souto')).toBeVisible();
    await button(page, /^Vincular usuario/).click();
    await goToPurchase(page);
    // The last step still has the section that was chosen there.
    await button(page, 'Validar inscripción').click();
    await expect(tabs(page)).toHaveCount(0);
    const people: object[] = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
    // The children are called Rial, so "Souto" finds only the mother. Two entries would mean that
    // she had been created once for each request.
    expect(people.filter((person) => JSON.stringify(person).includes('Souto'))).toHaveLength(1);
  });

  // A net price of 5000 cents becomes 60,50 with 21 % tax and is still paid by card. With only
  // `CAS` left, the price stays at 36,30 and the method becomes cash.
  for (const [what, changed, line] of [
    ['a price changes', { value: 5000 }, /60,50.*Tarjeta/],
    ['a method is given up', { paymentMethods: ['CAS'] }, /36,30.*Efectivo/],
  ] as const)
    test(`${what}, which is read before it is charged`, async ({ page, callAs }) => {
      await startValidation(page, 'Antela Rial');
      await button(page, 'Crear usuario').click();
      await goToPurchase(page);
      await expect(rowOf(page, 'Equipación')).toContainText(/36,30.*Tarjeta/);
      const product = await callAs('adm1', 'GET', '/clubs/1/shop/product/1131');
      // The change goes to the first price of the last group, which is the one shown as
      // Equipación. It comes after the line has been read at 36,30, so the page holds outdated
      // terms.
      Object.assign(product.productGroup.at(-1).productGroupSub[0].productGroupSubPrice[0].data[0], changed);
      await callAs('adm1', 'POST', '/clubs/1/shop/product', product);
      await button(page, 'Validar inscripción').click();
      await expect(page.getByText('ha cambiado o ya no está disponible')).toBeVisible();
      // Going through the payment step again loads the new terms into the line, which must be
      // shown before anything can be sent.
      await button(page, 'Continuar').click();
      await button(page, 'Finalizar').click();
      await expect(rowOf(page, 'Equipación')).toContainText(line);
      await validate(page);
      // A card payment stops at the question, which must name the new sum. Cash has no such
      // question, so there the validation runs to its end and closes.
      if (what === 'a price changes') await expect(page.getByRole('dialog').filter({ hasText: '60,50' })).toBeVisible();
      else await expect(tabs(page)).toHaveCount(0);
    });
});
