/*
 * Browser tests of the page where a super administrator manages the clubs of the platform. They
 * add and edit clubs, change a logo and switch a club's place on the general application's list,
 * and the last one checks that a club's own administrator is kept out. Requests are caught to
 * compare their bodies, and stubs stand in for long lists, failures and lost responses. A stub
 * that returns a function to end it is ended before the step that needs the real API again.
 */
import { apiUrl, call, expect, test } from './fixtures.ts';

const address = '/es/admin/sadmin';
/** This logo is three pixels wide, which tells it apart from all others. */
const logo = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAMAAAACCAIAAAASFvFNAAAAEElEQVR4nGMQStgAQQxwFgBAWAbNL7KXewAAAABJRU5ErkJggg==',
  'base64',
);

test('a super administrator adds a club, which goes on top', async ({ page, signIn, stubApi }) => {
  await signIn('sdm');
  // One club more than the 20 rows expected below, so the list has to be cut.
  const endDisturbance = await stubApi(/^\/clubs$/, {
    json: Array.from({ length: 21 }, (_, i) => ({ id: '1', name: `Club ${i}` })),
  });
  await page.goto(address);
  // Counting only rows with an edit button leaves out a row of headings.
  const clubs = page.getByRole('row').filter({ has: page.getByRole('button', { name: 'Editar Club' }) });
  await expect(clubs).toHaveCount(20);
  await endDisturbance();

  await page.getByRole('button', { name: 'Añadir club' }).click();
  const dialog = page.getByRole('dialog');
  const save = dialog.getByRole('button', { name: 'Guardar' });
  await dialog.getByRole('combobox', { name: 'Elige el idioma' }).press('Enter');
  await page.getByRole('option', { name: /^Catalán/ }).click();
  // The first attempt has a language but no name, so the dialog must point to the name and put the
  // focus there.
  await save.click();
  const name = dialog.getByRole('textbox', { name: 'Nombre del club' });
  await expect(name).toHaveAccessibleDescription('Este campo es obligatorio');
  await expect(name).toBeFocused();
  await name.fill('Club Nuevo');
  const site = dialog.getByRole('textbox', { name: 'Web del club' });
  await site.fill('nuevo');
  await save.click();
  await expect(site).toHaveAccessibleDescription(/Escribe la dirección completa/);
  // The address lacks the protocol and ends in a slash. The body below shows that the form adds
  // the one and drops the other.
  await site.fill('www.nuevo.example/');
  // The wait starts before the click, since a request sent earlier than the wait would be missed.
  const created = page.waitForRequest((request) => request.method() === 'POST' && request.url() === `${apiUrl}/clubs`);
  await save.click();
  // The season type and the status were not touched in the dialog, so these are its defaults. The
  // one choice of Catalán fills both the language code and the region.
  expect((await created).postDataJSON()).toEqual({
    name: 'Club Nuevo',
    clubUrl: 'https://www.nuevo.example',
    seasonType: 'SAP',
    appStatus: false,
    languageCode: 'CA',
    languageRegion: 'ES',
  });
  await expect(dialog).toBeHidden();
  await expect(clubs.first()).toContainText('Club Nuevo');
});

test('a club is not created again without a question after a lost response', async ({ page, signIn, stubApi }) => {
  await signIn('sdm');
  await page.goto(address);
  await page.getByRole('button', { name: 'Añadir club' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox', { name: 'Nombre del club' }).fill('Club Nuevo');
  await dialog.getByRole('combobox', { name: 'Elige el idioma' }).press('Enter');
  await page.getByRole('option', { name: /^Catalán/ }).click();
  // Only the POST is disturbed, and only once the page has its list.
  await stubApi(/^\/clubs$/, { method: 'POST', lost: true });
  const save = dialog.getByRole('button', { name: 'Guardar' });
  await save.click();
  await expect(dialog).toContainText('no sabemos si se ha hecho');
  // The club may exist by now, so a second press has to ask first instead of sending the same
  // again.
  await save.click();
  await expect(page.getByRole('alertdialog')).toContainText('Puede que ya se haya hecho');
});

test('a club gets a new logo, and keeps it while other things change', async ({ page, signIn }) => {
  await signIn('sdm');
  const data = { name: 'Club Editado', seasonType: 'SAP', languageCode: 'ES', languageRegion: 'ES' };
  // The club is created through the API before the page opens, so that the list already contains
  // it.
  const club = await call<{ id: string }>(page, 'POST', '/clubs', data);
  await page.goto(address);
  const row = page.getByRole('row').filter({ hasText: 'Club Editado' });
  const dialog = page.getByRole('dialog');

  await row.getByRole('button', { name: 'Editar Club' }).click();
  await dialog.getByRole('button', { name: 'Subir imagen' }).click();
  // Uploading opens a second dialog over the first. The locator matches both, and the last one is
  // the upload.
  await dialog.last().locator('input[type=file]').setInputFiles({ name: 'a.png', mimeType: 'image/png', buffer: logo });
  await dialog.last().getByRole('button', { name: 'Aceptar' }).click();
  await expect(dialog.locator('app-club-logo-field img')).toBeVisible();
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(page.getByRole('status').filter({ hasText: 'Se han guardado los datos.' })).toBeVisible();
  await expect(row).toContainText('Club Editado');
  // After a reload the picture can no longer come from the form's preview.
  await page.reload();
  const width = () => row.getByRole('presentation').evaluate((image: HTMLImageElement) => image.naturalWidth);
  // The width is 0 until the image has loaded, hence the polling. Three pixels identify the
  // uploaded logo.
  await expect.poll(width).toBe(3);

  await row.getByRole('button', { name: 'Editar Club' }).click();
  // This edit leaves the logo alone. The comparison of the stored bytes below shows that saving
  // another field neither removes nor re-encodes it.
  await dialog.getByRole('textbox', { name: 'Nombre de federación' }).fill('C. EDITADO');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(row).toContainText('C. EDITADO');
  const stored = await page.request.get(`${apiUrl}/clubs/${club.id}/images/clubTransparent.png`);
  expect(await stored.body()).toEqual(logo);
});

test('a club is put on the list of the general application, unless the platform refuses', async ({
  page,
  signIn,
  stubApi,
}) => {
  // On a screen as narrow as a phone's, the button must still be visible in full.
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn('sdm');
  await page.goto(address);
  const row = page.getByRole('row', { name: 'Voleibol Litoral' });
  const show = row.getByRole('button', { name: 'Mostrar en APP Generica' });
  await expect(show).toBeInViewport({ ratio: 1 });
  // Voleibol Litoral has the id 3, so just the requests for this club fail.
  const endFailure = await stubApi(/clubs\/3$/, { status: 500 });
  await show.click();
  await expect(page.getByRole('alert')).toContainText('El Club no ha podido ser modificado');
  await endFailure();
  const saving = page.waitForRequest((request) => request.method() === 'PUT');
  await show.click();
  // The body carries the club's other data along with the switched status, not the status alone.
  expect((await saving).postDataJSON()).toEqual({ id: '3', name: 'Voleibol Litoral', appStatus: true, jerseys: [] });
  await expect(page.getByRole('status').filter({ hasText: 'El Club ha sido modificado correctamente' })).toBeVisible();
  // The button changes its name with the status. Hiding the club again must bring back the first
  // name, ready to be pressed.
  await row.getByRole('button', { name: 'Ocultar en APP Generica' }).click();
  await expect(show).toBeEnabled();
});

test('the bars and the window follow when the open club is renamed', async ({ page, signIn }) => {
  await signIn('sdm');
  await page.goto(address);
  await page.getByRole('row', { name: 'CD Valmarín' }).getByRole('button', { name: 'Editar Club' }).click();
  await page.getByRole('dialog').getByRole('textbox', { name: 'Nombre del club' }).fill('Club de Valmarín');
  await page.getByRole('dialog').getByRole('button', { name: 'Guardar' }).click();
  // The renamed club is the one whose site is open, so the window's title has to change without a
  // reload.
  await expect(page).toHaveTitle(/Club de Valmarín$/);
  await expect(page.getByRole('row', { name: 'Club de Valmarín' })).toBeVisible();
});

test('a club’s own administrator does not see the clubs of the platform', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(address);
  await expect(page).toHaveURL(/unauthorized/);
  // A table that does not exist also counts as hidden, so this says something only after the
  // redirect has been confirmed.
  await expect(page.getByRole('table')).toBeHidden();
});
