/*
 * Puts dialogs and forms through slow scripts, double clicks, expired sessions and typing during a
 * save. Scripts are held or delayed only after the page has been opened, since it needs them
 * itself to come alive. endSessions ends the sessions on the server alone, so the page learns of
 * it from its next call, and signInAgain then goes through the sign-in that follows. Locators are
 * resolved at each use, so one declared early also serves after a reload.
 */
import type { Page } from '@playwright/test';
import { button, choose, field, select } from './controls.ts';
import { demoPassword, expect, holdFiles, test } from './fixtures.ts';
import { sentBodies } from './registration-builder.ts';

/**
 * Waits for the notice of the expired session, so the caller must first trigger a call that fails.
 * It returns once dialog and notice are both gone, and the caller can then repeat its action.
 */
async function signInAgain(page: Page, username: string): Promise<void> {
  await expect(page.getByRole('alert').filter({ hasText: 'Tu sesión ha caducado' })).toBeVisible();
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByRole('textbox').first()).toHaveValue(username);
  // The keys below go to whatever has the focus, so typing before this holds could lose the
  // password.
  await expect(dialog.getByLabel('Contraseña')).toBeFocused();
  await page.keyboard.type(demoPassword);
  await page.keyboard.press('Enter');
  await expect(dialog).toBeHidden();
  await expect(page.getByText('Tu sesión ha caducado')).toBeHidden();
}

test('a double click while scripts are slow opens one editor, which publishes', async ({ page, signIn, open }) => {
  await signIn('edi1');
  await open('/es');
  await page.route('**/*.js', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 300));
    await route.fallback();
  });
  await page.getByRole('button', { name: 'Publicar' }).dblclick();
  const editor = page.getByRole('dialog');
  const title = editor.getByRole('textbox', { name: 'Título de la publicación' });
  await expect(title).toBeFocused();
  await expect(page.locator('app-publish-dialog')).toHaveCount(1);

  await editor.getByRole('button', { name: 'Equipo', exact: true }).click();
  await expect(editor.getByRole('combobox').first()).toBeVisible();
  await expect(editor.locator('mat-error')).toHaveCount(0);
  await title.fill('Un solo editor');
  await editor.getByRole('button', { name: 'Publicar' }).click();
  await expect(page).toHaveURL(/\/publication\/\d+/);
  await expect(page.getByRole('heading', { name: 'Un solo editor' })).toBeVisible();
});

test('the page shows that a dialog is on its way while its scripts are', async ({ page, open }) => {
  await open('/es');
  const loadScripts = await holdFiles(page, '**/*.js');
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  await expect(page.getByRole('progressbar')).toBeVisible();
  loadScripts();
  await expect(page.getByRole('dialog')).toBeVisible();
  await expect(page.getByRole('progressbar')).toBeHidden();
});

test('the second click of a double click that closes a dialog presses nothing behind it', async ({ page, signIn }) => {
  await signIn('edi1');
  await page.goto('/es/admin/publications/categories');
  await page.getByRole('button', { name: 'Añadir categoría' }).click();
  // Material puts dialogs outside app-root, so this listener hears only clicks on the page behind.
  // It is added after the click that opens the dialog, which would otherwise count.
  await page.evaluate(() =>
    document.querySelector('app-root')!.addEventListener('click', () => (document.title = 'Pressed')),
  );
  const dialog = page.getByRole('dialog');
  // Its buttons move until it has its full size.
  await expect(dialog.locator('.mat-mdc-dialog-surface')).toHaveCSS('transform', 'none');
  // A busy device handles the second click late.
  await dialog.getByRole('button', { name: 'Cancelar' }).dblclick({ delay: 800 });
  await expect(dialog).toBeHidden();
  await expect(page).not.toHaveTitle('Pressed');
});

test('a comment survives an expired session and goes out after sign-in', async ({
  page,
  signIn,
  open,
  endSessions,
}) => {
  await signIn('mem1');
  await open('/es/publication/7001');
  const field = page.getByRole('textbox', { name: 'Escribe un comentario' });
  const send = page.locator('app-comment-box').getByRole('button', { name: 'Comentar' });
  await field.fill('¡Qué partidazo!');
  await endSessions();
  await send.click();

  await signInAgain(page, 'mem1');
  // Signing in keeps the text but does not send it, hence the second click.
  await expect(field).toHaveValue('¡Qué partidazo!');
  await send.click();
  await expect(page.getByRole('article').getByRole('listitem').last()).toContainText('¡Qué partidazo!');
});

test("a failed save on a phone shows its message's button above the lower bar", async ({
  page,
  signIn,
  endSessions,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn('mem1');
  await page.goto('/es/user/mem1/settings/personalData');
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Emilia');
  await endSessions();
  await page.getByRole('button', { name: 'Guardar' }).click();
  const wayOn = page.getByRole('alert').getByRole('button', { name: 'Iniciar sesión' });
  // Looks at the point halfway across the button and 2 pixels above its lower edge: with x 100,
  // width 80 and bottom 700 that is (140, 698). If the bar covers it, the browser returns an
  // element of the bar; outside the window it returns null. Both give false.
  const isUncovered = (element: Element) => {
    const { x, width, bottom } = element.getBoundingClientRect();
    return document.elementFromPoint(x + width / 2, bottom - 2) === element;
  };
  await expect.poll(() => wayOn.evaluate(isUncovered)).toBe(true);
});

test('a list offers sign-in when the session has expired, then loads', async ({ page, signIn, open, endSessions }) => {
  await signIn('adm1');
  await open('/es/admin/publications/categories');
  await expect(page.getByRole('row').nth(2)).toBeVisible();
  await endSessions();
  await page.locator('a[href$="/commentList"]:visible').first().click();

  await signInAgain(page, 'adm1');
  await expect(page.getByRole('row').nth(2)).toBeVisible();
});

test('a form is not sent again while the page that follows it is loading', async ({ page, signIn, open }) => {
  await signIn('coa1');
  await open('/es/team/11/attendance/e3/create');
  await page.getByRole('radio', { name: '3 / 5' }).check();
  // Has to listen before the first click, or that sheet would be missing from the count.
  const sheets = sentBodies(page, 'POST', /training\/e3/);
  const release = await holdFiles(page, '**/*.js');

  const save = page.getByRole('main').locator('button[type=submit]');
  // The wait starts together with the click, so the request cannot slip past it. Once a script is
  // asked for, the next page is on its way and stays so until release.
  await Promise.all([page.waitForRequest('**/*.js'), save.click()]);
  // force skips Playwright's wait for a clickable button, so the click is tried even while the
  // button is disabled or covered.
  await save.click({ force: true });
  release();
  await expect(page).toHaveURL(/\/view$/);
  expect(sheets).toHaveLength(1);
});

test('whoever types on while a form is being saved hears that this is not saved yet, and saves it without a question', async ({
  page,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  await page.goto('/es/admin/users/edit/pla2/contact');
  const [street, postalCode] = ['Dirección', 'Código postal'].map((label) => field(page, label).first());
  await street.fill('Calle Nueva, 3 ');
  await button(page, 'Añadir dirección').click();
  // Until there are two, last() would still mean the first address.
  await expect(field(page, 'Dirección')).toHaveCount(2);
  const added = field(page, 'Dirección').last();
  await added.fill('Calle del Faro');
  await choose(select(page, 'País').last(), 'Argentina');
  // Until the country's regions have come, nobody knows whether one must be chosen.
  await expect(page.locator('form', { has: added })).toHaveClass(/ng-valid/);
  const { promise, resolve } = Promise.withResolvers<void>();
  // Without status, json or abort the stub only holds the PATCH back. Once the promise resolves,
  // the call goes on to the API with the body it had when sent, so without the edits below.
  const release = await stubApi(/\/users\/\d+$/, { method: 'PATCH', until: promise });
  await Promise.all([page.waitForRequest((request) => request.method() === 'PATCH'), street.press('Enter')]);
  await street.fill('Calle Nueva, 5');
  await added.fill('Calle del Faro, 7');
  await postalCode.fill('46002');
  // The first save is still held here, so this Enter asks for another one in the middle of it.
  await postalCode.press('Enter');
  resolve();
  await expect(page.getByText('falta lo que has cambiado mientras tanto')).toBeVisible();
  await release();
  await postalCode.press('Enter');
  await expect(page.getByText('Se han guardado los cambios.')).toBeVisible();
  // Drops what the form holds, so the values below come from the server.
  await page.reload();
  await expect(street).toHaveValue('Calle Nueva, 5');
  await expect(postalCode).toHaveValue('46002');
  await expect(added).toHaveValue('Calle del Faro, 7');
  // If both saves had created the added address, there would be three.
  await expect(field(page, 'Dirección')).toHaveCount(2);
});
