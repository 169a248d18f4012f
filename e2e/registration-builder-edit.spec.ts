/*
 * Opens stored registrations as adm1, changes them in the browser and checks what is left after
 * saving, in the reloaded form, in the stored schema or in the PATCH bodies. Registrations open as
 * tabs beside the list, so two tests also move between tabs to see that they neither mix nor go
 * stale. The shared save helper returns once a reloaded form has replaced the old one; checks made
 * after it therefore read stored data and not what was typed.
 */
import type { Page } from '@playwright/test';
import { button, field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import {
  amountField,
  box,
  listUrl,
  numberField,
  openView,
  panel,
  rowAction,
  rowOf,
  select,
  sentBodies,
  unfold,
  uploadPicture,
} from './registration-builder.ts';

// Lima is behind UTC, so a date read as midnight UTC would show a day early: 2040-03-05 as
// 04/03/2040.
test.use({ timezoneId: 'America/Lima' });
test.beforeEach(({ signIn }) => signIn('adm1'));

/** A successful save loads the registration again, into a new form. */
async function save(page: Page): Promise<void> {
  // The handle stays bound to the old element, and waiting for hidden also ends when that is
  // removed. A locator would match the new form as well and could wait in vain.
  const form = await page.locator('app-registration-form').elementHandle();
  await button(page, 'Guardar cambios').click();
  await form.waitForElementState('hidden');
  await expect(button(page, 'Guardar cambios')).toBeVisible();
}

test('a form that is saved untouched stays as it was, and what is changed comes back', async ({ page, callAs }) => {
  const stored = () => callAs('adm1', 'GET', '/clubs/1/inscriptions/schemas?inscriptionIds=1119&forAdminEdit=true');
  const before = await stored();
  await page.goto(listUrl);
  await rowAction(page, 'Ficha del jugador', 'Editar inscripción');
  await expect(page.locator('.ql-editor')).toContainText('Todos los datos');
  await save(page);
  await expect(page.getByText('Inscripción guardada')).toBeVisible();
  // Compares the whole answer, so a default that the form adds or a value that it drops on loading
  // makes the test fail.
  expect(await stored()).toEqual(before);

  const firstSection = page
    .getByRole('group')
    .filter({ has: page.getByRole('switch') })
    .first();
  await firstSection.getByRole('button').first().click();
  const phone = firstSection
    .getByRole('row')
    .filter({ hasText: /teléfono/i })
    .first();
  await expect(phone.getByRole('checkbox', { checked: true })).toHaveCount(2);
  // Unticking the first box clears the second too, which takes phone1 out of the stored form.
  await phone.getByRole('checkbox').first().uncheck();
  await expect(phone.getByRole('checkbox', { checked: true })).toHaveCount(0);
  await panel(page, 'Estudios').getByRole('switch').click();
  await button(page, 'Arrastra para ordenar: Documentos').press('ArrowUp');
  await button(page, 'Eliminar: Quiero colaborar en la mesa de anotadores').click();
  const conditions = page.getByRole('combobox', { name: 'Condición' });
  await select(page, conditions.first(), 'Quiero colaborar en la mesa de anotadores');
  await save(page);

  await expect(button(page, 'Estudios')).toBeDisabled();
  await expect(conditions).toHaveText([/Autorizo el uso/, /Quiero colaborar/]);
  await expect(box(page, 'Obligatorio: Quiero colaborar en la mesa de anotadores')).toBeChecked();
  const after = await stored();
  expect(after.zaldekForm.properties.UserClub.properties).not.toHaveProperty('phone1');
  // Compared as an array, so the order counts: Documentos was moved up, before Entrenamientos.
  expect(Object.keys(after.auxForm.properties)).toEqual(['Camiseta', 'Documentos', 'Entrenamientos']);
});

test('a group keeps its members when another one is deleted', async ({ page }) => {
  await page.goto(listUrl);
  await openView(page, 'Semana de tecnificación', 'Editar');
  const workshops = await unfold(page, 'Talleres');
  // The maximum is held to the number of members: 9 is too many, and 4 remain after one is
  // deleted.
  await numberField(workshops, 'Máximo').fill('9');
  await page.keyboard.press('Tab');
  await button(workshops, 'Eliminar: Taller de mates').click();
  await expect(numberField(workshops, 'Máximo')).toHaveValue('4');
  await button(page, 'Eliminar: Mediodía').click();
  await save(page);
  await expect(panel(page, 'Mediodía')).toBeHidden();
  await expect(await unfold(page, 'Salidas')).toContainText('Excursión a las islas');
});

test('general data survives a refusal, and a second save repeats nothing', async ({ page, callAs }) => {
  // Sets known dates through the API before the page loads, so the checks do not depend on the
  // dates that 1101 had.
  await callAs('adm1', 'PATCH', '/clubs/1/inscription/1101', {
    inscription: { initialDate: '2040-03-05', finalDate: '2040-06-30' },
  });
  const patches = sentBodies(page, 'PATCH', /\/inscription\/1101$/);
  await page.goto(listUrl);
  await openView(page, 'Renovación de socios', 'Editar');
  await button(page, 'Formularios').click();
  await openView(page, 'Campus del Faro', 'Editar');
  await expect(page.getByText('El formulario ya no se puede cambiar')).toBeVisible();
  await expect(field(page, 'Fecha de inicio')).toHaveValue('05/03/2040');
  await expect(field(page, 'Fecha de fin')).toHaveValue('30/06/2040');

  // Two characters are under the minimum of three; this attempt sends no request, which is why the
  // bodies below do not include it.
  await field(page, 'Título').fill('Ca');
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Escribe entre 3 y 80 caracteres')).toBeVisible();
  await field(page, 'Título').fill('Campus de verano');
  await field(page, 'Fecha de fin').fill('01/01/2040');
  await button(page, 'Añadir precio').click();
  await page.locator('app-price-lines-block').getByLabel('Descripción').nth(2).fill('Un día');
  await amountField(page, 'Precio').nth(2).fill('19,5');
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('alert').filter({ hasText: 'Revisa las fechas' })).toBeInViewport();

  await field(page, 'Fecha de fin').fill('');
  await save(page);
  await save(page);
  const lists = {
    childInscriptions: expect.any(Array),
    childInscriptionsOptionalGroups: expect.any(Array),
    childInscriptionsOptionalGroupsDeleted: [],
  };
  // The skipped first body is the one with the refused date. The next holds just the changed
  // fields, with the emptied date as null; the repeated save sends the lists alone, so the price
  // is not added twice.
  expect(patches.slice(1)).toEqual([
    {
      inscription: { title: 'Campus de verano', finalDate: null, ...lists },
      inscriptionPricesAdd: [{ description: 'Un día', price: 19.5 }],
    },
    { inscription: lists },
  ]);

  await expect(button(page, 'Cerrar: Campus de verano')).toBeVisible();
  await button(page, 'Renovación de socios').click();
  await expect(field(page, 'Título')).toHaveValue('Renovación de socios');
});

test('a second tab of a registration follows what the first tab and the list have changed', async ({ page }) => {
  const tabs = button(page, 'Campus del Faro');
  const picture = page.getByRole('img', { name: 'Imagen', exact: true });
  await page.goto(listUrl);
  await openView(page, 'Campus del Faro', 'Editar');
  await expect(picture).toBeVisible();
  // A second visit from the list opens another tab of the same registration, so first() below is
  // the older one.
  await button(page, 'Formularios').click();
  await openView(page, 'Campus del Faro', 'Editar');
  await button(page, 'Eliminar imagen').click();
  await save(page);

  await tabs.first().click();
  await expect(tabs.first()).toHaveAttribute('aria-current');
  await expect(button(page, 'Subir imagen')).toBeVisible();
  await expect(picture).toBeHidden();
  await uploadPicture(page, 'Subir imagen', 'cartel.png');
  await save(page);
  // A broken picture would have a width of 0; 60 shows that the uploaded file was loaded.
  await expect(picture).toHaveJSProperty('naturalWidth', 60);

  await button(page, 'Formularios').click();
  await rowAction(page, 'Campus del Faro', 'Ocultar');
  await expect(rowOf(page, 'Campus del Faro').getByRole('img', { name: 'Oculto' })).toBeVisible();
  await tabs.first().click();
  await expect(page.getByRole('switch', { name: 'Inscripción visible' })).not.toBeChecked();
});
