/*
 * Changes people in one place and looks for the change in the others that show them: card, tab
 * strip, list, page title, exported workbook and side menu. openTab and strip switch between open
 * tabs by a click, since a fresh load would fetch the data again and hide a stale copy. callAs
 * acts on the server without the page knowing, the way a colleague at another desk would.
 */
import { readSheet } from 'read-excel-file/node';
import type { Page } from '@playwright/test';
import { field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { bulkMenu, database, dialogOf, filterBy, press, rowMenu, rowOf, rowsOf, toolbarMenu } from './members.ts';
import { save, settings } from './people-steps.ts';

/** What is changed on one screen shows on all others, without a reload. */

const cardOf = (page: Page) => page.locator('app-user-list-info');
const strip = (page: Page) => page.getByRole('navigation', { name: 'Pestañas abiertas' });
const openTab = (page: Page, name: string) => strip(page).getByText(name, { exact: true }).click();

test('a corrected person is corrected on the card, in the list and in the exported file', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/advanced-list`);
  await filterBy(page, 'Usuario', 'pla1', 1);
  await rowsOf(page).getByText('Vega', { exact: true }).click();
  await cardOf(page).getByRole('link', { name: 'Datos personales' }).click();
  await field(page, 'Nombre').fill('Virginia');
  // Emptying this field takes Mengual off the name, so the full name expected below ends in
  // Sahuquillo.
  await field(page, 'Segundo apellido').fill('');
  await field(page, 'Fecha de nacimiento').fill('05/03/2001');
  // fill leaves the focus in the field. The blur makes sure that whatever the form does on leaving
  // the date has happened before the save.
  await field(page, 'Fecha de nacimiento').blur();
  await save(page, /\/users\/1006$/);
  const name = 'Virginia Sahuquillo';
  await expect(cardOf(page).getByRole('heading', { level: 2 }).first()).toHaveText(name);
  await expect(cardOf(page).locator('header')).toContainText('05/03/2001');
  await expect(strip(page)).toContainText(name);
  // Anchored at the start, so the title has to open with the new name, followed by the section.
  await expect(page).toHaveTitle(new RegExp(`^${name} - Datos personales - `));

  await openTab(page, 'Usuarios');
  // A single pattern needs exactly one row, so the filter on pla1 must still be set after the tab
  // switch. The lookahead rejects a row that still shows the old second surname.
  await expect(rowsOf(page)).toHaveText(/Virginia.*Sahuquillo(?! Mengual).*05\/03\/2001/s);
  await toolbarMenu(page, 'Exportar usuarios');
  await dialogOf(page).getByRole('textbox').fill('federacion');
  const exported = page.waitForEvent('download');
  await press(page, 'Exportar');
  const [, line] = await readSheet(await (await exported).path());
  expect(line).toContain('Virginia');
  // The cell must hold a real date and not a text. 05/03/2001 is the 5th of March, read back as
  // midnight UTC.
  expect(line).toContainEqual(new Date('2001-03-05'));
});

test("what the list changes shows on a person's open tab, and the other way round", async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=pla1`);
  const card = cardOf(page).locator('header');
  // The old values are awaited first, so the tab is known to be loaded before the list changes the
  // person. A tab that loaded later would get the new values anyway.
  await expect(card).toContainText('Activo');
  await expect(card.getByRole('img', { name: 'Usuario verificado' })).toBeVisible();
  await openTab(page, 'Usuarios');
  await rowMenu(rowOf(page, 'pla1'), 'Bloquear usuario');
  await press(page, 'Aceptar');
  await rowOf(page, 'pla1').getByRole('checkbox').check();
  await bulkMenu(page, 'Quitar verificación');
  await press(page, 'Aceptar');
  await expect(dialogOf(page)).toBeHidden();
  await strip(page).getByText('Vega').click();
  await expect(card).toContainText('Bloqueado');
  await expect(card.getByRole('img', { name: 'Usuario verificado' })).toHaveCount(0);
});

test('the tab of a deleted person closes, and the others stay', async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await page.goto(`${database}/full`);
  for (const username of ['pla1', 'edi1', 'mem1']) {
    await rowOf(page, username).getByText(username, { exact: true }).click();
    await expect(cardOf(page).getByText(username, { exact: true })).toBeVisible();
    await openTab(page, 'Usuarios');
  }
  // The list and three people make four tabs, in the order Usuarios, pla1, edi1, mem1.
  const tabs = strip(page).locator('.choose');
  await expect(tabs).toHaveCount(4);
  await rowMenu(rowOf(page, 'edi1'), 'Eliminar usuario');
  await dialogOf(page).getByRole('textbox').fill('Eliminar');
  await press(page, 'Eliminar');
  await expect(tabs).toHaveCount(3);

  // A colleague deletes the next one.
  const people: { id: string; username: string }[] = await callAs('adm1', 'GET', '/clubs/1/users');
  // Deletes through the API, so the open page is not told. The people were read after edi1 had
  // gone and before the other two go, so the ids needed here are among them.
  const remove = (name: string) => {
    const { id } = people.find(({ username }) => username === name)!;
    return callAs('adm1', 'PATCH', `/users/${id}`, { clubId: '1', deletedAt: true });
  };
  await remove('mem1');
  // With edi1 gone, index 2 is the tab of mem1. Opening it is when the page finds out: the tab
  // closes, an alert explains why, and the row leaves the list.
  await tabs.nth(2).click();
  await expect(tabs).toHaveCount(2);
  await expect(page.getByRole('alert')).toContainText('Ya no existe');
  await page.getByRole('alert').getByRole('button').click();
  await expect(rowOf(page, 'mem1')).toHaveCount(0);
  // Index 1 is pla1, whose tab must have survived both deletions.
  await tabs.nth(1).click();
  await expect(cardOf(page).getByText('pla1', { exact: true })).toBeVisible();

  // The last one is deleted while somebody edits her data.
  await page.getByText('Datos personales').first().click();
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Vera');
  // The form already holds an unsaved name at this point, so it is the save that runs into the
  // deletion.
  await remove('pla1');
  await page.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(page.getByRole('alert').filter({ hasText: 'Ya no existe' }).first()).toBeVisible();
  await expect(rowOf(page, 'edi1')).toHaveCount(0);
  await expect(rowOf(page, 'pla1')).toHaveCount(0);
});

test("a corrected name shows above the side menu, and a child's in the heading", async ({ page, signIn }) => {
  await signIn('tut1');
  await page.goto(settings('tut1', 'personalData'));
  await field(page, 'Nombre').fill('Tere');
  await save(page, /\/users\/1008$/);
  await expect(page.locator('#navbar-header')).toContainText('Tere Quesada');

  await page.goto(settings('tut1', 'supervised/pla2/personalData'));
  await field(page, 'Nombre').fill('Leonardo');
  await save(page, /\/users\/1007$/);
  await expect(page.locator('app-user-view-info > p')).toContainText('Leonardo');
  // The tutor has edited the child's data, but the menu goes on showing the tutor's own name.
  await expect(page.locator('#navbar-header')).toContainText('Tere Quesada');
});

test("a child's name and picture leave the side column with their pages", async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(settings('pla2', 'personalData'));
  const header = page.locator('#navbar-header');
  await expect(header).toBeVisible();
  // A step through the history to the list of members.
  await page.evaluate(() => {
    // Two entries are pushed and one is taken back, which leaves the browser on the list of
    // members. pushState alone fires no popstate event. It is the step back that tells the app to
    // change the page.
    history.pushState(null, '', '/es/admin/users/database');
    history.pushState(null, '', '/es');
    history.back();
  });
  await expect(page.getByRole('table')).toBeVisible();
  await expect(header).toBeHidden();
});
