import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { database, dialogOf, filterBy, press, rowOf, rowsOf } from './members.ts';

const cardOf = (page: Page) => page.locator('app-user-list-info');
const pagesOf = (page: Page) => cardOf(page).locator('app-navbar-tabs a');
const refusal = 'No puedes ver a este usuario';

test('users open side by side, and a tab keeps its person and page when another closes', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=ana.lopez`);
  await expect(cardOf(page)).toContainText(/Ana López.*Activo.*\d\d\/\d\d\/\d{4} \(3\d años\).*Socio/s);
  await expect(pagesOf(page)).toHaveCount(8);
  for (const link of await pagesOf(page).all()) {
    await link.click();
    await expect(link).toHaveAttribute('aria-current', 'page');
  }

  const strip = page.locator('app-table-tabs');
  await strip.getByText('Usuarios', { exact: true }).click();
  await rowOf(page, 'pla1').getByRole('button', { name: 'Activo' }).click();
  await expect(cardOf(page)).toContainText(/Vega Sahuquillo Mengual.*Jugador/s);
  await pagesOf(page).nth(3).click();
  await expect(pagesOf(page).nth(3)).toHaveAttribute('aria-current', 'page');
  await strip.getByRole('button', { name: /Cerrar.*Ana López/ }).click();
  await expect(strip.getByText('Ana López')).toHaveCount(0);
  await expect(pagesOf(page).nth(3)).toHaveAttribute('aria-current', 'page');
  await pagesOf(page).nth(1).click();
  await expect(pagesOf(page).nth(1)).toHaveAttribute('aria-current', 'page');
  await expect(cardOf(page).getByRole('heading').first()).toContainText('Vega Sahuquillo Mengual');
});

test('a coach sees the card of their own players only', async ({ page, signIn, stubApi }) => {
  await signIn('coa1');
  await page.goto(`${database}/players?user=pla1`);
  await expect(pagesOf(page)).toHaveCount(4);
  await expect(cardOf(page)).not.toContainText('Activo');

  await page.goto(`${database}/players?user=pla2`);
  await expect(cardOf(page)).toContainText(refusal);
  await stubApi(/iscoach/, { status: 500 });
  await page.goto(`${database}/players?user=pla1`);
  await expect(cardOf(page)).toContainText(refusal);
  await expect(pagesOf(page)).toHaveCount(0);
});

test('a new photo shows on the card and in the list, once it is stored', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(`${database}/advanced-list`);
  await filterBy(page, 'Usuario', 'pla1', 1);
  const listed = await rowsOf(page).locator('img').getAttribute('src');
  await rowsOf(page).getByText('Vega', { exact: true }).click();
  const photo = cardOf(page).locator('header img');
  await cardOf(page).getByRole('button', { name: 'Editar imagen' }).click();
  await dialogOf(page).locator('[type=file]').setInputFiles('src/assets/img/icon.png');
  await press(page, 'Recortar');

  const endFailure = await stubApi(/\/logo$/, { status: 500 });
  await press(page, 'Guardar');
  await expect(dialogOf(page).getByRole('alert')).toBeVisible();
  await expect(photo).toHaveAttribute('src', listed!);
  await endFailure();
  await press(page, 'Guardar');
  await expect(photo).toHaveAttribute('src', /^data:/);
  await page.locator('app-table-tabs').getByText('Usuarios', { exact: true }).click();
  await expect(rowsOf(page).locator('img')).not.toHaveAttribute('src', listed!);
});

test("a person's settings are closed to others, whichever slot the URL names", async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto('/es/user/pla1');
  await expect(page).toHaveURL('/es/user/pla1/teams');
  await page.goto('/es/user/pla1/in_app_notifications');
  await expect(page).toHaveURL('/es/user/pla1/in_app_notifications/notifications');
  await page.goto('/es/user/mem1/settings?pos=5');
  await expect(page).toHaveURL(/unauthorized/);
});
