/*
 * Breaks calls, scripts or whole connections, and checks that the page says so, keeps its URL and
 * recovers. Most tests start a fault, look for the shared failure alert, end the fault through the
 * function they were given, and then retry or reload. `stubApi` serves the tests that act in an
 * open page, and `disturbApi` those about pages rendered on the server. The last test is about the
 * alert itself, which must not cover the buttons.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

/**
 * The text is part of the search because other messages use the alert role as well.
 */
const failure = (page: Page) => page.getByRole('alert').filter({ hasText: 'No se ha podido cargar.' });
const retry = (page: Page) => page.getByRole('button', { name: 'Reintentar' });

test('the home is rendered within five seconds while the banners hang', async ({ request, disturbApi }) => {
  const banner = /<img[^>]*banner/;
  // The banner must be there while all is well, or its absence further down would mean nothing.
  expect(await (await request.get('/es')).text()).toMatch(banner);

  // The banners take 30 seconds and the request below gives up after 5, so the page passes only if
  // the server stops waiting for them.
  await disturbApi('/clubs/1/banners*', { wait: 30_000 });
  const response = await request.get('/es', { timeout: 5_000 });
  expect(response.status()).toBe(200);
  const html = await response.text();
  expect(html).toContain('href="/es/publication/');
  expect(html).not.toMatch(banner);
});

test('the inbox keeps its URL while the API is down, and opens on "try again"', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  // The pattern matches any path, so every call to the API is cut off.
  const restore = await stubApi(/./, { abort: true });
  await page.goto('/es/admin/messages');
  await expect(failure(page)).toBeVisible();
  // The wait starts together with the press, so the new failure cannot slip by. It proves that the
  // button sends a request again and does not just redraw the alert.
  await Promise.all([page.waitForEvent('requestfailed'), retry(page).click()]);
  await expect(retry(page)).toBeVisible();
  await expect(page).toHaveURL('/es/admin/messages');

  await restore();
  await retry(page).click();
  await expect(page.getByRole('row').nth(1)).toBeVisible();
  await expect(page).toHaveURL('/es/admin/messages');
});

test('a member whose club fails to load is not asked to sign in', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  const logged: string[] = [];
  page.on('console', (message) => logged.push(message.text()));
  // The pattern ends after the id or at a query, so `/clubs/1` fails while `/clubs/1/banners` and
  // `/clubs/10` still answer.
  const restore = await stubApi(/^\/clubs\/1(\?|$)/, { abort: true });
  await page.goto('/es');
  await expect(failure(page)).toBeVisible();
  await expect(page.locator('app-unavailable')).toBeVisible();

  await restore();
  await retry(page).click();
  await expect(page.getByRole('article').first()).toBeVisible();
  // The load events of the rendered home's images are replayed although the home never opened.
  expect(logged.join()).not.toContain('TypeError');
});

test('a page that opens without its club offers to load the club, and then shows its records', async ({
  page,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  // Here the server answers with an error instead of dropping the connection, and the page must
  // offer the same way back.
  const restore = await stubApi(/^\/clubs\/1(\?|$)/, { status: 502 });
  await page.goto('/es/games');
  await expect(page.locator('app-unavailable')).toBeVisible();
  await restore();
  await retry(page).click();
  await expect(page.locator('a[href*="/games/"]').first()).toBeVisible();
  await expect(page).toHaveURL(/\/es\/games(\?from=|$)/);
});

test('a post that fails to load says so, and opens at the next press', async ({ page, open, stubApi }) => {
  await open('/es');
  // While a rendered card comes alive, its links load a new document.
  await expect(page.locator('main [ngb]')).toHaveCount(0);
  // The id followed by a query singles out one post: `/publications/12?a=1` fails, but the list at
  // `/publications?a=1` still loads.
  const restore = await stubApi(/\/publications\/\d+\?/, { status: 500 });
  const title = page.getByRole('article').first().getByRole('heading').getByRole('link');
  await title.click();
  await expect(failure(page)).toBeVisible();
  // The failed navigation must not change the URL, so the same link can be pressed again from
  // where it stands.
  await expect(page).toHaveURL('/es');

  await restore();
  await title.click();
  await expect(page).toHaveURL(/\/publication\/\d+/);
  await expect(failure(page)).toBeHidden();
});

test('a link whose record fails to load keeps its URL', async ({ page, disturbApi }) => {
  const url = '/es/team/11/roster';
  const restore = await disturbApi('/*teams/11', { status: 500 });
  // `goto` does not throw on an error status, so the 503 can be read from its response.
  expect((await page.goto(url))?.status()).toBe(503);
  await expect(failure(page)).toBeVisible();
  // Articles stand under the failure at the roster's URL. They are gone once the roster itself
  // opens after the reload.
  await expect(page.getByRole('article').first()).toBeVisible();
  await expect(page.getByRole('button', { name: 'Iniciar sesión' })).toBeVisible();
  await expect(page).toHaveURL(url);

  await restore();
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Sénior Femenino', level: 1 })).toBeVisible();
  await expect(page.getByRole('article')).toHaveCount(0);
});

test('a page that cannot be loaded for want of a connection says so, and the open one stays', async ({
  page,
  signIn,
}) => {
  await signIn('adm1');
  await page.goto('/es/admin/messages');
  await expect(page.getByRole('row').nth(1)).toBeVisible();
  // The scripts are cut off after the inbox has opened, so what fails is the code that the next
  // page still has to fetch.
  await page.route('**/*.js', (route) => route.abort());
  await page.locator('a[href="/es/admin/home"]').first().click();
  await expect(failure(page)).toBeVisible();
  await expect(page).toHaveURL('/es/admin/messages');
});

test('an alert that stays keeps no button from being pressed in a low window', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  // In a window this low, the alert and the dialog compete for the same space.
  await page.setViewportSize({ width: 390, height: 450 });
  await signIn('adm1');
  await open('/es/admin/config/urlRedirection');
  const menuOf = (row: string) =>
    page.getByRole('row').filter({ hasText: row }).getByRole('button', { name: 'Acciones' });
  const add = page.getByRole('button', { name: 'Añadir redirección' });
  const dialog = page.getByRole('dialog');
  const alert = page.getByRole('alert');
  const remove = async () => {
    await menuOf('/antigua').click();
    await page.getByRole('menuitem', { name: 'Eliminar redirección' }).click();
    await dialog.getByRole('button', { name: 'Eliminar' }).click();
  };
  const recover = await stubApi(/redirects/, { method: 'DELETE', status: 409 });
  await remove();
  await expect(alert).toBeVisible();
  // The 409 stub ends before the second one is set, so the next deletion gets the delayed 403.
  await recover();
  // The 403 is held back until `fail` is called, so the dialog opens first and the alert arrives
  // on top of it.
  const { promise: dialogIsOpen, resolve: fail } = Promise.withResolvers<void>();
  await stubApi(/redirects/, { method: 'DELETE', status: 403, until: dialogIsOpen });
  await remove();
  await add.click();
  const save = dialog.getByRole('button', { name: 'Guardar cambios' });
  // A visible save button shows that the dialog is open, and only then may the failure arrive.
  await expect(save).toBeVisible();
  fail();
  await expect(alert).toContainText('No tiene permisos');
  // The alert lies over the dialog, which opened later.
  await alert.getByRole('button').click({ trial: true, timeout: 5000 });
  // A trial click runs Playwright's checks without pressing. It times out if another element would
  // receive the press, so both the alert's button and this one must be free.
  await save.click({ trial: true, timeout: 5000 });
  await dialog.getByRole('button', { name: 'Cancelar' }).click();
  // With the dialog closed, the lasting alert must not cover the menu of a table row either.
  await menuOf('/equipos-viejos').click({ trial: true, timeout: 5000 });
});
