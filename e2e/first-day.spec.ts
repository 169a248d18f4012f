/*
 * Opens the administration of clubs that hold next to nothing yet and checks that its screens say
 * so and offer the next step. Where a test creates its club with callAs, the returned id goes to
 * signIn, so the browser starts inside that club. callAs gets a session of its own and works
 * before any sign-in, whereas call takes the token from the page's local storage and needs signIn
 * first.
 */
import type { Page } from '@playwright/test';
import { tinyPng } from './club-steps.ts';
import { button, choose } from './controls.ts';
import { call, expect, test } from './fixtures.ts';

const main = (page: Page) => page.getByRole('main');

test('a club of which only the name is known is entered, and says what its first team needs', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  // Its lists are empty, and may be null then.
  await callAs(null, 'POST', '/dev/old-club', { lack: 'null' });
  // Without a club id this signs in to club 1, so the new club has to be entered through its row
  // in the table.
  await signIn('sdm');
  const data = { name: 'Club Mínimo', seasonType: 'SAP', languageCode: 'ES', languageRegion: 'ES' };
  await call(page, 'POST', '/clubs', data);
  await open('/es/admin/sadmin');
  const row = page.getByRole('row').filter({ hasText: 'Club Mínimo' });
  await row.getByRole('button', { name: /^Entrar en el club/ }).click();
  await expect(page).toHaveURL(/\/admin\/home$/);
  const menu = page.locator('app-menu-strip');
  // A list given to toHaveText fixes number and order, so a sixth link would fail; toContainText
  // further down allows other links in between.
  await expect(menu.getByRole('link')).toHaveText(['Inicio', 'Equipos', 'Partidos', 'Clasificaciones', 'Contacto']);

  await open('/es/admin/teams/add');
  await expect(main(page)).toContainText('el club todavía no tiene ninguna');
  // toBeHidden also passes for a button that does not exist, so the text above has to be found
  // first: it proves that the screen has been drawn.
  await expect(page.getByRole('button', { name: 'Crear equipo' })).toBeHidden();
  await page.getByRole('link', { name: 'Crear sección' }).click();
  await expect(page).toHaveURL(/\/admin\/config\/sections$/);

  await open('/es/admin/users/database/players');
  await expect(main(page)).toContainText(/Todavía no hay jugadores \(.+\)/);
  await open('/es/admin/publications/list');
  await main(page).getByRole('button', { name: 'Nueva publicación' }).click();
  await expect(page.getByRole('dialog')).toBeVisible();

  await page.setViewportSize({ width: 390, height: 844 });
  await open('/es');
  await expect(page.locator('app-navbar-bottom-primary').getByRole('link')).toContainText([
    'Inicio',
    'Fotos',
    'Contacto',
  ]);
});

test('a club whose empty lists are null reads that there is nothing yet, not that it could not be loaded', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  const data = { name: 'Club Nuevo', seasonType: 'SAP', languageCode: 'ES', languageRegion: 'ES' };
  const { id } = await callAs('sdm', 'POST', '/clubs', data);
  // Gives { column: 'accounting', status: 'true' } and the same for competition; the status is
  // text, not a boolean.
  const modules = ['accounting', 'competition'].map((column) => ({ column, status: 'true' }));
  await callAs('sdm', 'PUT', `/clubs/${id}/modules`, { modules });
  await callAs(null, 'POST', '/dev/old-club', { lack: 'null' });
  await signIn('sdm', id);
  await open('/es/admin/accounting/general');
  await expect(main(page)).toContainText('Todavía no hay movimientos');
  await open('/es/admin/competitions/dashboard');
  await expect(main(page)).toContainText('Todavía no hay competiciones');
});

test('the bars show the crest of a club that has sent no other logo', async ({ page, open, signIn, callAs }) => {
  const data = { name: 'Club Nuevo', seasonType: 'SAP', languageCode: 'ES', languageRegion: 'ES' };
  const { id } = await callAs('sdm', 'POST', '/clubs', data);
  await signIn('sdm', id);
  await open('/es/admin/edit/settings/account');
  await button(page, 'Subir imagen').click();
  const dialog = page.getByRole('dialog');
  await dialog.locator('input[type=file]').setInputFiles(tinyPng);
  await button(dialog, 'Aceptar').click();
  const crest = page.getByRole('complementary').getByRole('presentation').first();
  // naturalWidth is the file's own width, whatever size the styles give the image, and is 0 until
  // the picture has loaded. evaluate reads it just once, so the poll below repeats it.
  const width = () => crest.evaluate((image: HTMLImageElement) => image.naturalWidth);
  await expect.poll(width).toBe(3);
});

test('a team that was stored without a section is listed, and gets one', async ({ page, open, signIn, callAs }) => {
  const data = { name: 'Club Nuevo', seasonType: 'SAP', sportCode: 'BLC', languageCode: 'ES', languageRegion: 'ES' };
  const { id } = await callAs('sdm', 'POST', '/clubs', data);
  const team = await callAs('sdm', 'POST', `/clubs/${id}/teams`, { name: 'Perdidos', seasonId: '2' });
  await signIn('sdm', id);
  await open('/es/admin/teams/list');
  const block = page.getByRole('region', { name: 'Sin sección' });
  // Searches the whole page, not the block, so it still finds the team once it has moved to a
  // section.
  const row = page.getByRole('row').filter({ hasText: 'Perdidos' });
  await expect(block.getByRole('row').filter({ hasText: 'Perdidos' })).toBeVisible();

  await open(`/es/admin/teams/list/${team.id}/edit`);
  await choose(page.getByRole('combobox', { name: 'Sección' }), 'Baloncesto');
  await page.getByRole('button', { name: 'Guardar' }).click();
  // The row comes first: while the list is still loading, the block would be hidden as well and
  // the next check would prove nothing.
  await expect(row).toBeVisible();
  await expect(block).toBeHidden();
});

test('a movement offers the first account once somebody has added it in another tab', async ({
  page,
  open,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  // With json given and no status, the stub answers 200 with an empty list. The returned function
  // removes the stub, so later calls reach the demo API and its accounts.
  const addAccount = await stubApi(/\/accounting\/savings/, { json: [] });
  await open('/es/admin/accounting/transactions/all');
  await main(page).getByRole('button', { name: 'Añadir movimiento' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Concepto').fill('Balones');
  await expect(dialog).toContainText('El club no tiene ninguna caja activa');

  await addAccount();
  // The test never leaves the tab, so it dispatches by hand the event that coming back would
  // raise; the page then asks for the accounts again.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(dialog).not.toContainText('El club no tiene ninguna caja activa');
  const account = dialog.getByRole('combobox', { name: 'Caja' });
  await account.click();
  await page.getByRole('option').first().click();
  await expect(account).not.toHaveText('');
  // The concept was typed before the accounts came, so this shows that their arrival did not reset
  // the form.
  await expect(dialog.getByLabel('Concepto')).toHaveValue('Balones');
});

test('the first training of a new team shows before its first player', async ({ page, open, signIn, callAs }) => {
  const data = { name: 'Club Nuevo', seasonType: 'SAP', sportCode: 'BLC', languageCode: 'ES', languageRegion: 'ES' };
  const { id, section } = await callAs('sdm', 'POST', '/clubs', data);
  await callAs('sdm', 'POST', `/clubs/${id}/teams`, { name: 'Alevín', seasonId: '2', sectionId: section[0].id });
  await signIn('sdm', id);
  await open('/es/admin/attendance/list');
  await main(page).getByRole('button', { name: 'Crear evento' }).click();
  await page.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Título').fill('Primer día');
  await dialog.getByLabel('Hora de inicio').fill('18:00');
  await dialog.getByLabel('Hora de fin').fill('19:30');
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await expect(main(page)).toContainText('Este equipo no tiene jugadores.');
  await main(page).getByRole('button', { name: 'Pasar lista' }).click();
  // A locator is resolved anew at each use: here it means the dialog for the roll, no longer the
  // one in which the event was created.
  await expect(dialog).toContainText('Primer día');
});
