/*
 * Drives the admin page for a new registration and compares what was built with what is sent,
 * stored and later asked of a person who signs up. Before each test adm1 signs in and the builder
 * is opened. Results are read from request bodies recorded by sentBodies, from the API through
 * callAs, and from the pages themselves. Stubbed answers take the server's place where a test
 * needs a failure or a delay. A recorder or a stub has to be set up before the click or visit that
 * it is meant to catch.
 */
import type { Page } from '@playwright/test';
import { button, field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import {
  amountField,
  box,
  choose,
  confirmDialog,
  createCondition,
  drag,
  listUrl,
  numberField,
  pickMonth,
  rowOf,
  sentBodies,
  startCustomField,
  startMonthlyDues,
  unfold,
} from './registration-builder.ts';
import { firstPage, sendForm, startAsNew } from './sign-up-steps.ts';

test.beforeEach(async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/registrations/add');
});

/**
 * A click flips the switch, which is on when the builder opens, so a second call in the same test
 * would bring the prices back.
 */
const withoutPrices = (page: Page) => page.getByRole('switch', { name: 'Configurar precios y pagos' }).click();

test('the questions that are built are the ones that the form asks', async ({ page, callAs }) => {
  await withoutPrices(page);
  await button(page, 'Crear inscripción').click();
  await expect(page.getByText('Faltan campos por rellenar')).toBeInViewport();
  await expect(page.getByText('Este campo es obligatorio')).toBeVisible();
  // The percent sign and the ampersand would show faulty escaping; the stored title is compared
  // with this same text below.
  await field(page, 'Título').fill('Campus de 100 % & más');
  await page.locator('.ql-editor').fill('Del 1 al 5 de abril');

  const studies = await unfold(page, 'Estudios');
  await studies
    .getByRole('checkbox', { name: /^Mostrar/ })
    .first()
    .uncheck();
  await studies
    .getByRole('checkbox', { name: /^Obligatorio/ })
    .nth(1)
    .check();
  await field(studies, 'Texto informativo').fill('Para el transporte');
  const address = await unfold(page, 'Dirección');
  await address.getByRole('switch').click();
  await expect(address.getByRole('table')).toBeHidden();
  // Switching a section off and on again does not bring back its ticks: a box that is still ticked
  // is one that cannot be changed.
  await address.getByRole('switch').click();
  await expect(address.getByRole('checkbox', { checked: true, disabled: false })).toHaveCount(0);

  await startCustomField(page, 'Ropa', 'Talla', 'Lista desplegable');
  await field(page, 'Opción 1').fill('S');
  await field(page, 'Opción 2').fill('S');
  await expect(page.getByText('Ya existe')).toHaveCount(2);
  await field(page, 'Opción 2').fill('M');
  await expect(page.getByText('Ya existe')).toHaveCount(0);
  await button(page, 'Añadir opción').click();
  await field(page, 'Opción 3').fill('L');
  await confirmDialog(page, 'Crear campo');
  await drag(page, 'M', 'S');
  await expect(page.getByRole('region', { name: 'Ropa' }).getByRole('listitem')).toHaveText(['M', 'S', 'L']);
  await box(page, 'Obligatorio: Talla').check();

  const conditions = page.getByRole('combobox', { name: 'Condición' });
  await button(page, 'Añadir condición').click();
  await button(page, 'Crear inscripción').click();
  await expect(page.getByText('Debe seleccionar alguna condición')).toBeInViewport();
  await createCondition(page, 'Acepto el horario');
  await expect(conditions).toHaveText('Acepto el horario');
  await expect(page.getByText('Debe seleccionar alguna condición')).toBeHidden();
  await button(page, 'Añadir condición').click();
  await conditions.nth(1).click();
  // A condition that one box holds cannot be picked in another, so the second box needs a
  // different one.
  await expect(page.getByRole('option', { name: 'Acepto el horario' })).toBeDisabled();
  await page.getByRole('option', { name: 'Acepto el reglamento' }).click();
  await box(page, 'Obligatorio: Acepto el horario').check();

  await button(page, 'Crear inscripción').click();
  await expect(page).toHaveURL(listUrl);
  await expect(page.getByText('Inscripción creada')).toHaveCount(1);

  const created = (await callAs(null, 'GET', '/clubs/1/inscriptions?active=true')).at(-1);
  expect(created).toMatchObject({ title: 'Campus de 100 % & más', description: '<p>Del 1 al 5 de abril</p>' });
  const form = await callAs(null, 'GET', `/clubs/1/inscriptions/schemas?inscriptionIds=${created.id}`);
  // school is the field whose Mostrar box was unticked, and course the one made required: a hidden
  // field leaves the schema altogether.
  expect(form.zaldekForm.properties.UserClub.properties).not.toHaveProperty('school');
  expect(form.zaldekForm.properties.UserClub.required).toContain('course');
  expect(form.inscriptionInternalTitles).toEqual({ Estudios: 'Para el transporte' });
  // The key of a custom field is not known here, so the values are compared; the options keep the
  // order left by the drag.
  expect(Object.values(form.auxForm.properties.Ropa.properties)).toEqual([
    { type: 'SELECTOR', options: ['M', 'S', 'L'] },
  ]);
  expect(form.auxForm.properties.Ropa.required).toHaveLength(1);
  expect(form.inscriptionCheckForms).toMatchObject([
    { required: false },
    { description: 'Acepto el horario', required: true },
  ]);

  // startAsNew follows the path of a newcomer, so the stored user of adm1 is removed before it.
  await page.evaluate(() => localStorage.removeItem('currentUser'));
  await startAsNew(page, created.id);
  await expect(page.getByText('Para el transporte')).toBeVisible();
  await expect(field(page, 'Curso')).toHaveAttribute('aria-required', 'true');
  await expect(field(page, 'Colegio actual')).toBeHidden();
  await page.getByRole('combobox', { name: /^Talla\W*$/ }).press('Enter');
  await expect(page.getByRole('option')).toHaveText(['M', 'S', 'L']);
});

test('the page for a new registration can be left when it has failed to load', async ({ page, stubApi }) => {
  await stubApi(/inscription/, { status: 500 });
  await page.goto('/es/admin/registrations/add');
  await expect(button(page, 'Reintentar')).toBeVisible();
  await page.getByRole('navigation', { name: 'Administración' }).getByRole('link', { name: 'Inicio' }).click();
  await expect(page).toHaveURL('/es/admin/home');
});

test('access rules and groups of children are saved as they are shown', async ({ page }) => {
  const posted = sentBodies(page, 'POST', /\/inscriptions$/);
  const dialog = page.getByRole('dialog');
  await field(page, 'Título').fill('Viaje');
  await withoutPrices(page);

  await page.getByRole('switch', { name: 'Inscripción privada' }).click();
  await button(page, 'Elegir equipos').click();
  await dialog.locator('.content-row').getByRole('checkbox').first().check();
  await dialog.getByRole('combobox', { name: 'Sección' }).click();
  await page.getByRole('option').nth(1).click();
  await expect(dialog.getByRole('button', { name: /^Eliminar: / })).toHaveCount(1);
  await confirmDialog(page, 'Confirmar');
  // Nobody ticks Jugador: it appears once a team is confirmed and goes out as PLA, beside the COA
  // of the ticked Entrenador.
  await expect(button(page, 'Eliminar: Jugador')).toBeVisible();
  await button(page, 'Elegir roles').click();
  for (const role of ['Fan', 'Socio']) await expect(box(dialog, role)).toBeDisabled();
  await box(dialog, 'Entrenador').check();
  await confirmDialog(page, 'Confirmar');

  await button(page, 'Añadir inscripciones').click();
  await rowOf(dialog, 'Jornada de puertas abiertas').getByRole('checkbox').check();
  await confirmDialog(page, 'Vincular inscripciones');
  await expect(button(page, 'Eliminar: Jornada de puertas abiertas')).toBeVisible();

  // Adds a group, links the named children to it and returns its locator, found by title, so
  // titles must differ. A locator is looked up afresh at each use, which lets the one dialog
  // locator serve both the title dialog and the list of registrations.
  const addGroup = async (title: string, children: string[]) => {
    await button(page, 'Añadir grupo').click();
    await field(dialog, 'Título').fill(title);
    await confirmDialog(page, 'Guardar cambios');
    const group = page.getByRole('group', { name: title });
    await button(group, 'Añadir inscripciones').click();
    for (const child of children) await rowOf(dialog, child).getByRole('checkbox').check();
    // Campus del Faro already belongs to Extras, and a child of one group is not offered to
    // another.
    if (title === 'Bus') await expect(rowOf(dialog, 'Campus del Faro')).toBeHidden();
    await confirmDialog(page, 'Vincular inscripciones');
    return group;
  };
  const extras = await addGroup('Extras', ['Campus del Faro', 'Torneo 3x3', 'Curso de anotadores']);
  await extras.getByRole('switch', { name: 'Mínimo' }).click();
  // A minimum cannot exceed the number of children: with three linked, 7 becomes 3 when Tab leaves
  // the field.
  await numberField(extras, 'Mínimo').fill('7');
  await page.keyboard.press('Tab');
  await expect(numberField(extras, 'Mínimo')).toHaveValue('3');
  await addGroup('Bus', ['Autobús del campus']);
  // Moving by keyboard has to change the saved order too, so Bus comes before Extras in the
  // request although it was added later.
  await button(page, 'Arrastra para ordenar: Bus').press('ArrowUp');
  await expect(button(page, 'Arrastra para ordenar: Bus')).toBeFocused();

  await button(page, 'Crear inscripción').click();
  await expect(page).toHaveURL(listUrl);
  expect(posted[0].inscription).toMatchObject({
    privateData: { roles: ['COA', 'PLA'], teams: [expect.any(String)], dates: [] },
    childInscriptionsOptionalGroups: [
      { title: 'Bus', min: null, max: null, childInscriptions: ['1108'] },
      { title: 'Extras', min: 3, max: null, childInscriptions: ['1101', '1104', '1105'] },
    ],
  });
});

test('a registration and its prices go in one request, and no failure loses what was typed', async ({
  page,
  signIn,
  stubApi,
  callAs,
}) => {
  const posted = sentBodies(page, 'POST', /\/(inscriptions|shop\/product)$/);
  // Months are given from 1 and Date counts them from 0, so nextYear(1) is 1 January of next year.
  const nextYear = (month: number) => new Date(new Date().getFullYear() + 1, month - 1);
  // Half an hour after midnight in Madrid it is still the day before in UTC.
  await page.clock.setSystemTime(`${new Date().getFullYear()}-12-30T23:30:00Z`);
  await field(page, 'Título').fill('Escuela de tiro');
  await field(page, 'Fecha de inicio').fill('10/03/2040');
  await field(page, 'Fecha de fin').fill('09/03/2040');
  await button(page, 'Configurar precios').click();

  const payment = await startMonthlyDues(page, { saving: 'Bar', price: '20', day: '1' });
  await pickMonth(payment, 'Mes del primer pago', nextYear(1));
  await pickMonth(payment, 'Mes del último pago', nextYear(6));
  await expect(payment).toContainText('Número de pagos: 6');
  // Both end months count: January to June makes 6 payments, January to December 12.
  await pickMonth(payment, 'Mes del último pago', nextYear(12));
  await expect(payment).toContainText('Número de pagos: 12');
  await box(payment, 'Efectivo').check();

  // The ways back are functions, so that each runs in its own round; browser history and the
  // button must both keep the title and the payment.
  for (const goBack of [() => page.goBack(), () => button(page, 'Volver').click()]) {
    await goBack();
    await expect(button(page, 'Configurar precios')).toBeFocused();
    await expect(field(page, 'Título')).toHaveValue('Escuela de tiro');
    await button(page, 'Configurar precios').click();
    // The new step is read out.
    await expect(page.getByRole('group', { name: 'Precios y pagos', exact: true })).toBeFocused();
    await expect(payment).toContainText('Número de pagos: 12');
  }

  // The 300 ms hold the first request open while the second click of the double click arrives; one
  // recorded body shows that it sent nothing.
  const endFailure = await stubApi(/shop\/product$/, { status: 500, wait: 300 });
  await button(page, 'Crear inscripción').dblclick();
  await expect(page.getByRole('alert')).toContainText('No se ha podido crear la inscripción. Inténtalo');
  expect(posted).toHaveLength(1);
  await endFailure();

  // With the stub lifted the request reaches the server, which refuses the dates; the admin is
  // taken back to the first step, at the title.
  await button(page, 'Crear inscripción').click();
  await expect(page.getByText('Revisa las fechas')).toBeVisible();
  await expect(field(page, 'Título')).toBeFocused();
  await field(page, 'Fecha de fin').fill('30/06/2040');
  await button(page, 'Configurar precios').click();
  await button(page, 'Crear inscripción').click();
  await expect(page).toHaveURL(listUrl);
  await expect(page.getByText('Inscripción creada')).toBeVisible();

  // Bodies 0 and 1 belong to the failed and the refused attempt, so the accepted one is at index
  // 2.
  expect(posted).toHaveLength(3);
  expect(posted[2]).toMatchObject({ title: 'Escuela de tiro', productAdditional: [], productImg: [] });
  expect(posted[2].inscriptionData.inscription).toMatchObject({ initialDate: '2040-03-10', finalDate: '2040-06-30' });
  const { id } = (await callAs('adm1', 'GET', '/clubs/1/inscriptions?status=ALL')).at(-1);
  const { productGroup } = await callAs(null, 'GET', `/clubs/1/shop/product/${id}`);
  const [{ value, recurrence }] = productGroup[0].productGroupSub[0].productGroupSubPrice[0].data;
  // The price is stored in hundredths: 20 becomes 2000.
  expect(value).toBe(2000);
  // Monthly steps from 1 January until 1 December give the 12 payments. The pattern leaves the
  // hours and the years open.
  expect(recurrence.rrule).toMatch(
    /^DTSTART:(\d{4})0101T\d\d0000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;UNTIL=\d{4}1201T\d\d0000Z$/,
  );

  const { zaldekForm } = await callAs(null, 'GET', '/clubs/1/inscriptions/schemas?inscriptionIds=1109');
  // A form borrowed from 1109, no player questions and no start date let fan1 send the sign-up
  // with little to fill in.
  const asksLittle = { zaldekForm, playerForm: { properties: {} }, inscription: { initialDate: null } };
  await callAs('adm1', 'PATCH', `/clubs/1/inscription/${id}`, asksLittle);
  await signIn('fan1');
  await page.goto(firstPage(id));
  await sendForm(page);
  // 24,20 is the price of 20 plus 21 %.
  await expect(page.getByText(/12 cuotas de 24,20/)).toBeVisible();
});

for (const hasPrices of [false, true]) {
  test(`a creation ${hasPrices ? 'with' : 'without'} prices that fails after its screen was left says so`, async ({
    page,
    stubApi,
  }) => {
    // Holds back the answer until the admin is on another screen; otherwise the failure could
    // arrive while the builder is still open.
    const answer = Promise.withResolvers<void>();
    await stubApi(/\/(inscriptions|shop\/product)$/, { method: 'POST', until: answer.promise, abort: true });
    await field(page, 'Título').fill('Viaje');
    if (hasPrices) {
      await button(page, 'Configurar precios').click();
      await choose(page, page, 'Elige una caja', 'Bar');
      await field(page, 'Título').fill('Autobús');
      await choose(page, page, 'Tipo de opción', 'Opción única');
      await choose(page, page, 'Tipo de pago', 'Pago único');
      await amountField(page, 'Precio sin impuestos').fill('20');
      await box(page, 'Efectivo').check();
    } else {
      await withoutPrices(page);
    }
    await button(page, 'Crear inscripción').click();
    // A link inside the app keeps the page alive, whereas page.goto would load it anew and lose
    // the pending request.
    await page.locator('a[href="/es/admin/home"]:visible').first().click();
    await expect(page).toHaveURL('/es/admin/home');
    answer.resolve();
    await expect(page.getByRole('alert')).toContainText('No ha llegado respuesta');
  });
}
