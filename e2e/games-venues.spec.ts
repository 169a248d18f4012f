/*
 * Works through the list of venues and its dialog: adding, editing and deleting, and above all how
 * the address and the position on the map follow each other. The latitude field stands for the
 * position while the dialog is open, and the body of the request to /maps/creation shows what is
 * saved. The wait for such a request starts before the click that sends it, or it could be missed.
 * Several tests first wait for a loaded address or latitude, because the fields are there before
 * the venue's data.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

const dialog = (page: Page) => page.getByRole('dialog');
const address = (page: Page) => dialog(page).getByRole('combobox', { name: 'Dirección' });
const latitude = (page: Page) => dialog(page).getByLabel('Latitud');
const row = (page: Page, name: string) => page.getByRole('row', { name });

test('a venue is added from a searched address, without the device’s position', async ({ page, open, signIn }) => {
  // Collects the texts that the page sends to the address search, to show below that typing does
  // not cause a request for each state of the field.
  const searches: string[] = [];
  page.on('request', (request) => {
    const url = new URL(request.url());
    if (url.pathname === '/maps/search') searches.push(url.searchParams.get('address')!);
  });
  // Replaces the page's timers before it loads, so that a second of waiting can be run through at
  // once.
  await page.clock.install();
  await signIn('adm1');
  await open('/es/admin/stadium');
  await page.getByRole('button', { name: 'Añadir instalación' }).click();
  // Without a device position a new venue starts at latitude 0 and with no address.
  await expect(latitude(page)).toHaveValue('0');
  await expect(address(page)).toHaveValue('');

  await address(page).fill('Av. del');
  await page.clock.runFor(1000);
  await address(page).fill('Av. del P');
  await page.getByRole('option', { name: 'Avenida del Puerto 15' }).click();
  // "Av. del" had a whole second to be searched and was not. The longer text was searched once,
  // without its full stop.
  expect(searches).toEqual(['Av del P']);
  await expect(address(page)).toHaveValue('Avenida del Puerto 15, 46991 Valmarín, España');
  await expect(latitude(page)).toHaveValue('39.41');

  await dialog(page).getByTitle('Localización').hover();
  // Measured after the hover, which has scrolled the marker into view; an earlier box could be out
  // of date.
  const marker = (await dialog(page).getByTitle('Localización').boundingBox())!;
  await page.mouse.move(marker.x + 22, marker.y + 22);
  await page.mouse.down();
  // Drags the marker from 22 pixels below its top edge to 20 above it, 42 pixels north on the map.
  // The latitude rises from 39.41 to 39.42 and a bit, and the old address no longer fits.
  await page.mouse.move(marker.x + 22, marker.y - 20, { steps: 4 });
  await page.mouse.up();
  await expect(latitude(page)).toHaveValue(/^39\.42/);
  await expect(address(page)).not.toHaveValue(/Puerto/);

  await dialog(page).getByRole('button', { name: 'Añadir' }).click();
  // The name is still empty, so the first attempt ends in a single error and leaves the dialog
  // open.
  await expect(dialog(page).locator('mat-error')).toHaveCount(1);
  await dialog(page).getByLabel('Nombre').fill('Arena & Mar');
  await dialog(page).getByRole('button', { name: 'Añadir' }).click();
  await expect(page.getByText('Se ha guardado la instalación.')).toBeVisible();
  await expect(row(page, 'Arena & Mar')).toBeVisible();
});

test('venues without coordinates open, and are saved for their own club', async ({ page, open, signIn }) => {
  await signIn('sdm');
  await open('/es/admin/stadium/sadmin');
  await row(page, 'Anexo del Puerto').click();
  await expect(latitude(page)).toHaveValue('39.41');
  await dialog(page).getByRole('button', { name: 'Cancelar' }).click();
  await row(page, 'Antigua pista').click();
  await expect(address(page)).toHaveValue('Partida de la Era s/n');
  await expect(dialog(page).getByTitle('Localización')).toBeVisible();
  await dialog(page).getByRole('button', { name: 'Cancelar' }).click();

  await row(page, 'Camp del Molí').click();
  // The path must name club 2, to which the venue belongs, although sdm opened it from a list that
  // also holds venues of other clubs.
  const sent = page.waitForRequest(
    (request) => request.method() === 'POST' && request.url().endsWith('/clubs/2/maps/creation'),
  );
  await dialog(page).getByRole('button', { name: 'Editar' }).click();
  expect((await sent).postDataJSON()).toMatchObject({ id: '54', mode: 'API', latitude: 42.1127 });
  await expect(dialog(page)).toHaveCount(0);
});

test('a blank after the address leaves the venue where it is', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/stadium');
  await row(page, 'Polideportivo Poniente').click();
  await expect(address(page)).toHaveValue(/España$/);
  // inputValue reads at once and does not retry, so the address has to be there first.
  const stored = Number(await latitude(page).inputValue());
  await address(page).press('End');
  // Nobody is asked about what is typed and deleted again.
  for (const key of ['x', 'Backspace']) await address(page).press(key);
  await dialog(page).getByRole('button', { name: 'Cerrar' }).click();
  // A question about unsaved changes would be a dialog, too, and would fail this count.
  await expect(dialog(page)).toHaveCount(0);

  await row(page, 'Polideportivo Poniente').click();
  await expect(address(page)).toHaveValue(/España$/);
  await address(page).press('End');
  await address(page).press('Space');
  const sent = page.waitForRequest((request) => request.url().endsWith('/maps/creation'));
  await dialog(page).getByRole('button', { name: 'Editar' }).click();
  expect((await sent).postDataJSON()).toMatchObject({ latitude: stored });
});

test('a typed address takes the position along, or drops it if nobody knows it', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/stadium');
  // The search knows the first address and gives it latitude 39.41. It does not know the second,
  // whose coordinates must become 0 instead of staying those of the old address.
  for (const [typed, position] of [
    ['Avenida del Puerto 15', { latitude: 39.41 }],
    ['Camino sin nombre 9', { latitude: 0, longitude: 0 }],
  ] as const) {
    await row(page, 'Polideportivo Poniente').click();
    await expect(latitude(page)).not.toHaveValue('0');
    // No suggestion is picked, so the position has to be settled by the time the venue is saved.
    await address(page).fill(typed);
    const sent = page.waitForRequest((request) => request.url().endsWith('/maps/creation'));
    await dialog(page).getByRole('button', { name: 'Editar' }).click();
    expect((await sent).postDataJSON()).toMatchObject({ address: typed, ...position });
    await expect(dialog(page)).toHaveCount(0);
  }
});

test('an address that is taken over from a colleague keeps its place', async ({ page, open, signIn, callAs }) => {
  await signIn('adm1');
  await open('/es/admin/stadium');
  await row(page, 'Polideportivo Poniente').click();
  await expect(latitude(page)).not.toHaveValue('0');
  await address(page).fill('Avenida del Puerto 15');
  const { id } = (await callAs(null, 'GET', '/clubs/1/stadiums')).find(({ name }: { name: string }) =>
    /Poniente/.test(name),
  );
  const place = { address: 'Camino sin nombre 9', latitude: 39.5, longitude: -0.4 };
  // Saves the same venue while the dialog holds an unsaved address, so that the two versions
  // conflict.
  await callAs('edi1', 'POST', '/clubs/1/maps/creation', { id, name: 'Polideportivo Poniente', ...place });
  await dialog(page).getByRole('button', { name: 'Editar' }).click();
  const sent = page.waitForRequest((request) => request.url().endsWith('/maps/creation'));
  await page.getByRole('button', { name: 'Dejar lo guardado' }).click();
  // The search does not know this address, as the test above shows, so looking it up again would
  // give 0 and 0. The colleague's coordinates have to come along with the text.
  expect((await sent).postDataJSON()).toMatchObject(place);
});

test('a venue stays when its deletion fails, and the others when it goes', async ({ page, open, signIn, stubApi }) => {
  const remove = async () => {
    await row(page, 'Anexo del Puerto').getByRole('button', { name: 'Acciones' }).click();
    await page.getByRole('menuitem', { name: 'Eliminar' }).click();
    await dialog(page).getByRole('button', { name: 'Eliminar' }).click();
  };
  await signIn('adm1');
  await open('/es/admin/stadium');
  // Makes the deletion of venue 57 fail until mend is called.
  const mend = await stubApi(/\/stadiums\/57/, { method: 'DELETE', status: 500 });
  await remove();
  await expect(page.getByRole('alert')).toContainText('Inténtalo de nuevo');
  await mend();
  await remove();
  await expect(row(page, 'Anexo del Puerto')).toHaveCount(0);
  await expect(page.getByText('Se han guardado los datos')).toBeVisible();
  // isVisible answers at once, so the list may not even vanish for a moment while it loads again.
  expect(await row(page, 'Antigua pista').isVisible()).toBe(true);
});

test('a venue that somebody else has deleted says so, and leaves the list', async ({ page, open, signIn, callAs }) => {
  await signIn('adm1');
  await open('/es/admin/stadium');
  // The row must be in the list before the colleague deletes the venue, or there would be nothing
  // left to open.
  await expect(row(page, 'Anexo del Puerto')).toBeVisible();
  await callAs('edi1', 'DELETE', '/clubs/1/stadiums/57');
  await row(page, 'Anexo del Puerto').click();
  await expect(dialog(page)).toContainText('Ya no existe');
  await dialog(page).getByRole('button', { name: 'Cancelar' }).click();
  await expect(row(page, 'Anexo del Puerto')).toHaveCount(0);
  await expect(row(page, 'Antigua pista')).toBeVisible();
});

test.describe('with the device’s position', () => {
  // Holds for this group only. The first test shows the other case, where a new venue starts at
  // latitude 0.
  test.use({ geolocation: { latitude: 39.41, longitude: -0.32 }, permissions: ['geolocation'] });

  test('a new venue starts there, with its address', async ({ page, open, signIn }) => {
    await signIn('coa1');
    await open('/es/admin/stadium');
    await page.getByRole('button', { name: 'Añadir instalación' }).click();
    await expect(latitude(page)).toHaveValue('39.41');
    await expect(address(page)).toHaveValue(/Valmarín, España$/);
  });
});
