import { button } from './controls.ts';
import { expect, test } from './fixtures.ts';

test('the server renders a public profile, whose private tabs stay shut', async ({ page, open, request }) => {
  expect(await (await request.get('/es/user/pla1/teams')).text()).toMatch(/Vega Sahuquillo.*Últimos partidos/s);
  await open('/es/user/pla1');
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Vega Sahuquillo');
  await expect(page.locator('app-navbar-tabs [aria-current]')).toHaveText('Equipos');
  await expect(page.getByRole('link', { name: 'Información', exact: true })).toHaveCount(0);
  await page.goto('/es/user/pla1/info');
  await expect(page).toHaveURL(/auth\/login/);
});

test("a private person's name is in no page source", async ({ page, open, callAs }) => {
  await callAs('pla1', 'PATCH', '/users/1006', { dataPrivacy: true });
  await open('/es/user/pla1');
  await expect(page.getByText('Este perfil es privado.')).toBeVisible();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Usuario Privado');
  await expect(page.locator('app-navbar-tabs')).toHaveCount(0);
  expect(await (await page.request.get('/es/user/pla1/teams')).text()).not.toContain('Sahuquillo');
});

test('a profile without teams lands on its first tab', async ({ page, open }) => {
  await open('/es/user/edi1');
  await expect(page).toHaveURL(/edi1\/posts$/);
});

test('achievements come a few at a time, and a tile opens its detail', async ({ page, open }) => {
  await open('/es/user/edi1/gaming');
  const unlocked = page.locator('#unlocked');
  await expect(unlocked.locator('img')).toHaveCount(6);
  await button(unlocked, 'Ver más').click();
  await expect(unlocked.locator('img').nth(6)).toBeVisible();
  await unlocked.locator('img').first().click();
  await expect(page.getByRole('dialog')).toContainText(/1 punto - Conseguido el .*100 % completado/s);
});

test('a player sees what the club knows of her', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto('/es/user/pla1/info');
  await expect(page.locator('app-user-player-info')).toContainText(/99991006.*Pais\s*España.*Dorsal:/s);
});

test("a player's calendar follows the chosen teams, and a new season selects them all again", async ({
  page,
  signIn,
}) => {
  await signIn('pla1');
  await page.goto('/es/user/pla1/calendar');
  const birthdaysAndGames = page.locator('app-calendar-grid').getByText(/ - |🎊/);
  await expect(birthdaysAndGames.first()).toBeVisible();
  await page.getByRole('combobox', { name: 'Equipos' }).click();
  await page.getByRole('option').click();
  await page.keyboard.press('Escape');
  await expect(birthdaysAndGames).toHaveCount(0);
  await page.getByRole('combobox', { name: 'Temporada' }).click();
  await page.getByRole('listbox', { name: 'Temporada' }).getByRole('option', { selected: false }).first().click();
  await expect(birthdaysAndGames.first()).toBeVisible();
});

test('a player opens one of her requests and returns to the list', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto('/es/user/pla1/registrations');
  await page.locator('.content-row').first().getByText('Vega').click();
  await page.locator('app-registrations-request-id').getByRole('button').first().click();
  await expect(page.locator('.content-row').first()).toBeVisible();
});
