import type { Page } from '@playwright/test';
import { apiUrl, expect, test } from './fixtures.ts';

/** Three pixels wide: no other logo is. */
const logo = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAMAAAACCAIAAAASFvFNAAAAEElEQVR4nGMQStgAQQxwFgBAWAbNL7KXewAAAABJRU5ErkJggg==',
  'base64',
);

/** Many more clubs than the demo has, and its newest one second in the list. */
async function addOthers(page: Page): Promise<void> {
  await page.route(`${apiUrl}/clubs`, async (route) => {
    if (route.request().method() !== 'GET') return route.continue();
    const response = await route.fetch();
    const clubs = await response.json();
    const [first, ...others] = Array.from({ length: 30 }, (_, i) => ({
      ...clubs[0],
      id: `x${i}`,
      editableName: `Otro ${i}`,
    }));
    return route.fulfill({ response, json: [first, ...clubs.reverse(), ...others] });
  });
}

test('a super administrator adds a club and edits it', async ({ page, signIn }) => {
  const name = `Club Nuevo ${Date.now()}`;
  const rows = page.getByRole('row').filter({ has: page.getByRole('button', { name: 'Editar Club' }) });
  const dialog = page.getByRole('dialog');
  const save = dialog.getByRole('button', { name: 'Guardar' });
  await addOthers(page);
  await signIn('sdm');
  await page.goto('/es/admin/sadmin');
  await expect(rows).toHaveCount(20);

  await page.getByRole('button', { name: 'Añadir club' }).click();
  await dialog.getByRole('combobox', { name: 'Elige el idioma' }).press('Enter');
  await page.getByRole('option', { name: /^Catalán/ }).click();
  await save.click();
  await expect(dialog.getByText('Este campo es obligatorio')).toBeVisible();
  await dialog.getByRole('textbox', { name: 'Nombre del club' }).fill(name);
  const created = page.waitForRequest((request) => request.method() === 'POST' && request.url() === `${apiUrl}/clubs`);
  await save.click();
  expect((await created).postDataJSON()).toEqual({
    name,
    seasonType: 'SAP',
    appStatus: false,
    languageCode: 'CA',
    languageRegion: 'ES',
  });
  await expect(dialog).toBeHidden();
  await expect(rows.first()).toContainText(name);

  const row = rows.filter({ hasText: name });
  await page.reload();
  await expect(rows.nth(1)).toContainText(name);
  await row.getByRole('button', { name: 'Editar Club' }).click();
  await dialog.getByRole('button', { name: 'Subir imagen' }).click();
  await dialog.last().locator('input[type=file]').setInputFiles({ name: 'a.png', mimeType: 'image/png', buffer: logo });
  await dialog.last().getByRole('button', { name: 'Aceptar' }).click();
  await save.click();
  await expect(page.getByRole('status').filter({ hasText: 'Se han guardado los datos.' })).toBeVisible();
  await expect(rows.nth(1)).toContainText(name);

  const widthOfLogo = () => row.getByRole('presentation').evaluate((image: HTMLImageElement) => image.naturalWidth);
  await page.reload();
  await expect.poll(widthOfLogo).toBe(3);
  await row.getByRole('button', { name: 'Editar Club' }).click();
  await dialog.getByRole('textbox', { name: 'Nombre de federación' }).fill('C. NUEVO');
  await save.click();
  await expect(row).toContainText('C. NUEVO');
  await page.reload();
  await expect.poll(widthOfLogo).toBe(3);
});

test('a club is put on the list of the general application, unless the platform refuses', async ({
  page,
  signIn,
  disturb,
}) => {
  await signIn('sdm');
  await page.goto('/es/admin/sadmin');
  const row = page.getByRole('row', { name: 'Voleibol Litoral' });
  const endFailure = await disturb(/clubs\/3$/, { status: 500 });
  await row.getByRole('button', { name: 'Mostrar en APP Generica' }).click();
  await expect(page.getByRole('alert')).toContainText('El Club no ha podido ser modificado');
  await endFailure();
  await row.getByRole('button', { name: 'Mostrar en APP Generica' }).click();
  await expect(page.getByRole('status').filter({ hasText: 'El Club ha sido modificado correctamente' })).toBeVisible();
  await expect(row).toBeVisible();
  await row.getByRole('button', { name: 'Ocultar en APP Generica' }).click();
  await expect(row.getByRole('button', { name: 'Mostrar en APP Generica' })).toBeEnabled();
});

test('a club’s own administrator does not see the clubs of the platform', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/sadmin');
  await expect(page).toHaveURL(/unauthorized/);
  await expect(page.getByRole('table')).toBeHidden();
});
