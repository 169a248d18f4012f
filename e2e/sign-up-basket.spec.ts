/*
 * Drives the public list of registrations, the information pages and the first steps of a sign-up,
 * and checks that the basket agrees with them. Small helpers turn a page and a card's title into
 * locators, while stateOf reads the state that the app keeps in the URL fragment. Most steps act
 * on one side, a card, an option or the basket, and look at the other. Stubs, sessions and the
 * clock are set before the page that depends on them is opened.
 */
import type { Page } from '@playwright/test';
import { button, field } from './controls.ts';
import { demoPassword, expect, test } from './fixtures.ts';
import { firstPage, inscriptionIds, pages, startAsNew } from './sign-up-steps.ts';

const card = (page: Page, title: string) => page.getByRole('article', { name: title });
const add = (page: Page, title: string) => button(card(page, title), 'Añadir inscripción');
const basket = (page: Page) => page.getByRole('complementary').locator('app-registration-public-widget');
/**
 * The fragment is percent-encoded JSON behind a "#", which slice(1) drops. Nothing here waits or
 * retries, and JSON.parse throws on a URL without a fragment, so first await something that shows
 * that the step has been reached.
 */
const stateOf = (page: Page) => JSON.parse(decodeURIComponent(new URL(page.url()).hash.slice(1)));

test('the basket follows the list, beside it or at the foot of a phone', async ({ page, open }) => {
  await open(pages);
  await expect(add(page, 'Torneo 3x3')).toBeDisabled();
  // Two quick clicks must add one entry: the array below demands exactly two items in this order,
  // and a second Campus would make three.
  await add(page, 'Campus del Faro').dblclick();
  await add(page, 'Jornada de puertas').click();
  await expect(basket(page).getByRole('listitem')).toHaveText([/Campus del Faro/, /Jornada de puertas/]);
  await button(basket(page), 'Eliminar: Campus del Faro').click();
  await expect(add(page, 'Campus del Faro')).toBeEnabled();

  await card(page, 'Jornada de puertas').getByRole('link').click();
  // The information page opens with the registration already chosen, and the count of 1 below
  // shows that coming here has not added it again.
  await expect(page).toHaveURL(/value=true/);
  await expect(button(page.getByRole('main'), 'Continuar')).toBeVisible();
  await expect(basket(page).getByRole('listitem')).toHaveCount(1);
  await page.getByRole('link', { name: 'Volver a las inscripciones' }).click();

  // From this width on the test reads the basket in app-fixed-summary, whose items it looks for
  // only after pressing "Mis inscripciones".
  await page.setViewportSize({ width: 390, height: 700 });
  const summary = page.locator('app-fixed-summary');
  await expect(button(summary, 'Continuar')).toBeInViewport();
  await summary.getByRole('button', { name: /Mis inscripciones/ }).click();
  await expect(summary.getByRole('listitem')).toHaveText([/Jornada de puertas/]);
  await button(summary, 'Continuar').click();
  await expect(page.getByRole('heading', { name: 'Ya tengo cuenta' })).toBeVisible();
  // The heading has been awaited above because this comparison is made once. The campus that was
  // removed earlier may be in neither array.
  expect(stateOf(page)).toEqual({ ids: [inscriptionIds.openDay], selected: [inscriptionIds.openDay], step: 3 });
});

test('the list and the information page come rendered, and say what cannot be had', async ({ page, open, request }) => {
  // A plain request runs no script, so the title, the heading and the timetable have to be in the
  // HTML that the server sends.
  const list = await (await request.get(`${pages}/list`)).text();
  expect(list).toMatch(/<title>Inscripciones/);
  expect(list).toMatch(/<h2[^>]*>Campus del Faro</);
  const info = await (await request.get(`${pages}/${inscriptionIds.campus}`)).text();
  expect(info).toMatch(/<title>Campus del Faro/);
  expect(info).toContain('<li>De 9:00 a 14:00</li>');

  await open(`${pages}/${inscriptionIds.privateByRole}`);
  await expect(page.getByText('es privada')).toBeVisible();
  await open(`${pages}/${inscriptionIds.closed}`);
  await expect(button(page, 'Añadir inscripción')).toBeDisabled();
  // The parameter alone puts the campus into the basket, and removing it there must free the
  // button of the page.
  await open(`${pages}/${inscriptionIds.campus}?value=true`);
  await expect(basket(page).getByRole('listitem')).toHaveText([/Campus del Faro/]);
  await button(basket(page), 'Eliminar: Campus del Faro').click();
  await expect(button(page, 'Añadir inscripción')).toBeEnabled();
});

test('optional groups keep their bounds, and a reload refills the basket', async ({ page, open }) => {
  const option = (name: string) => page.getByRole('checkbox', { name });
  await open(`${pages}/${inscriptionIds.clinic}?value=true`);
  await button(basket(page), 'Continuar').click();
  await option('Taller de tiro').check();
  // A reload drops whatever the page held in memory, so both the clinic and the ticked workshop
  // have to be restored from outside it.
  await page.reload();
  await expect(basket(page).getByRole('listitem')).toHaveText([/Semana de tecnificación/, /Taller de tiro/]);
  await expect(option('Taller de tiro')).toBeChecked();
  // Clearing the only option ticked so far shows that the three below are disabled for a reason
  // other than that choice.
  await option('Taller de tiro').uncheck();
  for (const name of ['Taller de mates', 'Taller de arbitraje', 'Excursión']) await expect(option(name)).toBeDisabled();

  await option('Taller de bote').check();
  await button(basket(page), 'Continuar').click();
  // One workshop is ticked where two are asked for, and another group has none, so two conditions
  // fail. Focus goes to the first checkbox of the first failing group.
  await expect(page.locator('.condition.fails')).toHaveText([/Elige 2 de/, /Elige al menos 1/]);
  await expect(
    page
      .getByRole('group', { name: /Elige 2 de/ })
      .getByRole('checkbox')
      .first(),
  ).toBeFocused();
  // "Bote" and "defensa" make the two allowed, which closes "tiro". Removing "defensa" in the
  // basket unticks it in the form and opens "tiro" again.
  await option('Taller de defensa').check();
  await expect(option('Taller de tiro')).toBeDisabled();
  await button(basket(page), 'Eliminar: Taller de defensa').click();
  await expect(option('Taller de defensa')).not.toBeChecked();
  await option('Taller de tiro').check();
  await option('Comedor').check();
  await button(page.getByRole('main'), 'Continuar').click();
  await expect(page).toHaveURL(/request_inscription\/1/);
  // Order counts in this comparison. The insurance is among the ids although the test ticks
  // nothing by that name, and the five ids stand against four items in the basket.
  expect(stateOf(page).ids).toEqual([inscriptionIds.clinic, inscriptionIds.insurance, '1112', '1111', '1116']);
  await expect(basket(page).getByRole('listitem')).toHaveCount(4);
  await expect(basket(page).getByRole('button')).toHaveCount(0);
});

test('a registration that the club has deleted leaves the basket of whoever goes back to the list', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('pla1');
  await page.goto(`${pages}/list`);
  // Hides the helper of the same name above and needs no page argument, as it uses the page of
  // this test.
  const card = (name: string) => page.getByRole('article', { name });
  for (const name of ['Jornada de puertas', 'Carné']) {
    await button(card(name), 'Añadir inscripción').click();
    // Waiting for "Continuar" makes sure that the first registration is in the basket before the
    // next one is added or the club deletes it.
    await expect(button(card(name), 'Continuar')).toBeVisible();
  }
  // The list is already open, so the page learns of the deletion only when the sign-up goes on.
  await callAs('adm1', 'DELETE', `/clubs/1/inscription/${inscriptionIds.openDay}`);
  await button(card('Carné'), 'Continuar').click();
  await expect(page.getByText('Ya no existe')).toBeVisible();
  await page.goBack();
  await expect(basket(page).getByRole('listitem')).toHaveText([/Carné/]);
  await button(card('Carné'), 'Continuar').click();
  await expect(page).toHaveURL(/request_inscription/);
  expect(stateOf(page).selected).toEqual([inscriptionIds.supporter]);
});

test('a first page that has failed to load can be left', async ({ page, stubApi }) => {
  // The stub has to be there before the page is opened, or the first request could get through.
  await stubApi(/\/inscription\/\d+\/gender$/, { status: 500 });
  await page.goto(firstPage(inscriptionIds.openDay));
  await expect(page.getByText('No se ha podido cargar')).toBeVisible();
  await page.getByRole('link', { name: 'Equipos' }).first().click();
  await expect(page).toHaveURL(/team\/select/);
});

test('the first page signs in, and a copied link never carries its applicant', async ({ page, signIn }) => {
  // The fragment decodes to "{ids", which is not valid JSON, and the visitor must land on the list
  // instead of a broken step.
  await page.goto(`${pages}/request_inscription/1#%7Bids`);
  await expect(page).toHaveURL(/public\/list$/);

  await page.goto(firstPage(inscriptionIds.openDay));
  const account = page.getByRole('region', { name: 'Ya tengo cuenta' });
  await button(account, 'Iniciar sesión').click();
  // One message for the user name and one for the password, as both are still empty.
  await expect(account.getByText('Este campo es obligatorio')).toHaveCount(2);
  await field(account, 'Nombre de usuario').fill('tut1');
  await field(account, 'Contraseña').fill('wrong');
  await button(account, 'Iniciar sesión').click();
  await expect(account.getByText('No has podido iniciar sesión')).toBeVisible();
  // Somebody who remembers their account is not asked about what they typed beside it.
  await field(page.getByRole('region', { name: 'No tengo cuenta' }), 'Nombre').fill('Marta');
  await field(account, 'Contraseña').fill(demoPassword);
  await button(account, 'Iniciar sesión').click();
  await expect(page.getByRole('checkbox', { name: 'Leo Ribelles' })).toBeVisible();

  // This address still carries the state of the first user. Opened by mem1, it must offer "Yo" and
  // hold id 1009 alone, with nothing left of the former choice.
  const parents = page.url();
  await signIn('mem1');
  await page.goto(parents);
  await expect(page.getByRole('radio', { name: 'Yo' })).toBeChecked();
  expect(stateOf(page).requestBody).toEqual({ id: '1009' });
});

test("a new applicant's data stay in the tab and out of the URL", async ({ page, context }) => {
  await startAsNew(page, inscriptionIds.openDay);
  expect(page.url()).not.toMatch(/marta|1985/i);
  await page.reload();
  await expect(page.getByRole('radio', { name: 'Personas a mi cargo' })).toBeVisible();

  // A new page of the same context shares cookies and local storage but not session storage, so an
  // empty name here shows that the data are bound to the first tab.
  const other = await context.newPage();
  await other.goto(page.url());
  await expect(field(other, 'Nombre')).toHaveValue('');
  await page.goBack();
  await expect(field(page, 'Nombre')).toHaveValue('Marta');
});

test('someone who turns 18 later this year cannot sign others up', async ({ page }) => {
  // With the clock at 1 June and a birthday on 2 June, the applicant is 17 for one more day. In
  // 2030 the date would be 02/06/2012, and subtracting the years alone would wrongly give 18.
  const year = new Date().getFullYear();
  await page.clock.setFixedTime(`${year}-06-01T12:00:00Z`);
  await startAsNew(page, inscriptionIds.supporter, `02/06/${year - 18}`);
  await expect(page.getByRole('heading', { name: 'Mi inscripción' })).toBeVisible();
  // Either outcome will do. Waiting for it matters, because the count of 0 below would also pass
  // on a page that has not loaded yet.
  await expect(page.locator('app-registration-public-form').or(page.locator('app-refusal'))).toBeVisible();
  await expect(page.getByRole('radio', { name: 'Personas a mi cargo' })).toHaveCount(0);
});
