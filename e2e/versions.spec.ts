/*
 * Simulates a release while a page is open, and other losses of scripts, and checks that people
 * lose neither their typed text nor their way. The tests differ in when the scripts vanish: before
 * a dialog opens, during a save, after a confirmation is shown, or while the page itself loads.
 * Most call deploy once the page is ready and then act on it; the others set up their own routes,
 * to lose, delay or break particular scripts. Expectations then look for a silent recovery or for
 * an alert or button that reloads.
 */
import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { continueAsNew, firstPage } from './sign-up-steps.ts';

/** Puts a new version on the server: the scripts that the open page has not loaded yet are gone until it is reloaded. */
async function deploy(page: Page): Promise<void> {
  // Scripts still on their way would get the 404 too, so the page first has to finish loading what
  // belongs to the old version.
  await page.waitForLoadState('networkidle');
  await page.route('**/*.js', (route) => route.fulfill({ status: 404 }));
  // The first navigation of the main frame stands for the reload that fetches the new version, so
  // it takes the 404s away. Navigations inside an iframe leave them in place.
  page.on('request', (request) => {
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) void page.unroute('**/*.js');
  });
}

test('a post that is published after a new version has replaced the scripts opens, once', async ({ page, signIn }) => {
  // Counts the publishing requests, so that a recovery which sends the post a second time fails
  // the test even though the right page opens.
  let posts = 0;
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().endsWith('/publications')) posts++;
  });
  await signIn('edi1');
  await page.goto('/es');
  await page.getByRole('button', { name: 'Publicar' }).click();
  const editor = page.getByRole('dialog');
  await editor.getByLabel('Título').fill('La nueva versión');
  await deploy(page);
  await editor.getByRole('button', { name: 'Publicar' }).click();

  await expect(page).toHaveURL(/\/publication\/\d+/);
  await expect(page.getByRole('heading', { name: 'La nueva versión', level: 1 })).toBeVisible();
  expect(posts).toBe(1);
});

test('a sign-up goes on over a new version with what was typed', async ({ page }) => {
  await page.goto(firstPage('1101'));
  await deploy(page);
  await continueAsNew(page);
  await expect(field(page, 'Teléfono de contacto 1')).toBeVisible();
  await page.goBack();
  // Going back must show the name typed before the change of version, so the answers have to
  // outlive whatever was loaded anew in between.
  await expect(field(page.getByRole('region', { name: 'No tengo cuenta' }), 'Nombre')).toHaveValue('Marta');
});

test('a changed form stays through a new version, also while it is being saved, and then the link works', async ({
  page,
  signIn,
  stubApi,
}) => {
  const openForm = async () => {
    await page.goto('/es/admin/users/database/full?user=mem1');
    await page.getByRole('link', { name: 'Datos personales' }).click();
  };
  await signIn('adm1');
  await openForm();
  // A locator is looked up afresh at each use, so this one also finds the field after the form has
  // been left and opened again.
  const name = field(page, 'Nombre').first();
  await name.fill('Emiliano');
  await deploy(page);

  const messages = page.getByRole('link', { name: 'Mensajes' }).first();
  await messages.click();
  const alert = page.getByRole('alert').filter({ hasText: 'Hay una versión nueva.' });
  await expect(alert.getByRole('button', { name: 'Recargar' })).toBeVisible();
  await expect(name).toHaveValue('Emiliano');

  // The wait keeps the PATCH unanswered for a while, which gives the test time to click the link
  // during the save.
  const accept = await stubApi(/\/users\/\d+$/, { method: 'PATCH', wait: 2000 });
  // Listening starts before the click, since a request that went out earlier than the listener
  // would be missed and the test would hang.
  const saving = page.waitForRequest((request) => request.method() === 'PATCH');
  await page.getByRole('button', { name: 'Guardar cambios' }).click();
  await saving;
  // The request has gone out but its answer is pending, so the form still counts as changed and
  // the link must not leave it.
  await messages.click();
  await expect(alert).toBeVisible();
  await expect(page.getByRole('status').filter({ hasText: 'Se han guardado los cambios.' })).toBeVisible();
  await accept();
  // The same link that was held back twice now leads on, because the save is over. Opening the
  // form again then shows that the new name was kept.
  await messages.click();
  await expect(page).toHaveURL('/es/admin/messages');
  await openForm();
  await expect(name).toHaveValue('Emiliano');
});

test('a dialog that a new version has replaced offers to reload the page, and then opens', async ({ page, signIn }) => {
  await signIn('edi1');
  await page.goto('/es');
  const comment = page.getByRole('textbox', { name: 'Escribe un comentario' }).first();
  await comment.fill('Allí estaré');
  await deploy(page);
  const publish = page.getByRole('button', { name: 'Publicar' });
  await publish.click();
  const alert = page.getByRole('alert').filter({ hasText: 'Hay una versión nueva.' });
  await expect(alert).toBeVisible();
  await expect(comment).toHaveValue('Allí estaré');

  await comment.clear();
  // Reloading is a navigation of the main frame, so it ends the 404s that deploy set up, and the
  // dialog's script can arrive at the next click.
  await alert.getByRole('button', { name: 'Recargar' }).click();
  await expect(alert).toBeHidden();
  await publish.click();
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('what is sent is called so although a new version has replaced the notice', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/edit/notifications/users');
  await page.getByRole('checkbox', { name: 'Entrenador' }).check();
  await field(page, 'Asunto').fill('Entrenamos');
  await field(page, 'Mensaje').fill('A las ocho');
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  const accept = page.getByRole('button', { name: 'Aceptar' });
  await expect(accept).toBeVisible();
  // The confirmation is already on screen, so the change of version affects what has to load after
  // it is accepted, such as the notice of success.
  await deploy(page);
  await accept.click();
  await expect(page.getByRole('status').filter({ hasText: 'Se ha enviado la notificación.' })).toBeVisible();
  await expect(field(page, 'Asunto')).toHaveValue('');
});

test('a sign-out leads to the home although a new version has replaced the scripts', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/edit/settings/contact');
  await page
    .getByRole('banner')
    .getByRole('button', { name: /Amparo/ })
    .click();
  const signOut = page.getByRole('button', { name: 'Cerrar sesión' });
  await expect(signOut).toBeVisible();
  await deploy(page);
  await signOut.click();
  await expect(page.getByRole('button', { name: 'Iniciar sesión' })).toBeVisible();
  await expect(page.getByRole('main')).toContainText('Publicación fijada');
  await expect(page).toHaveURL('/es');
});

test('a part of the page whose script is lost for a moment comes by itself', async ({ page, open }) => {
  await open('/es');
  await page.waitForLoadState('networkidle');
  // Counts requests for chunks, whichever they are. The values 0 and 1 are aborted and from 2 on
  // they pass, so a final count above 2 proves that at least one request came after the two
  // losses.
  let lost = 0;
  await page.route('**/chunk-*.js', (route) => (lost++ < 2 ? route.abort() : route.fallback()));
  await page.getByRole('button', { name: 'Compartir' }).first().click();
  await expect(page.getByRole('link', { name: 'Whatsapp' })).toBeVisible();
  expect(lost).toBeGreaterThan(2);
});

test('a part of the page whose script stays away is reported, and a reload brings it', async ({ page, open }) => {
  await open('/es');
  await page.waitForLoadState('networkidle');
  await page.route('**/chunk-*.js', (route) => route.abort());
  await page.getByRole('button', { name: 'Compartir' }).first().click();
  const alert = page.getByRole('alert').filter({ hasText: 'Una parte de la página no se ha podido cargar.' });
  await expect(alert).toBeVisible();

  // Unlike the route in deploy, this one survives a navigation, so it has to go before the reload
  // or the chunk would be lost again.
  await page.unroute('**/chunk-*.js');
  await alert.getByRole('button', { name: 'Recargar' }).click();
  await expect(alert).toBeHidden();
  await page.getByRole('button', { name: 'Compartir' }).first().click();
  await expect(page.getByRole('link', { name: 'Whatsapp' })).toBeVisible();
});

test('a page without its main script offers to reload, in the language of its address', async ({ page, signIn }) => {
  await signIn('adm1');
  // Set after signing in, so that the loss of the main script cannot disturb the sign-in itself.
  await page.route('**/main-*.js', (route) => route.abort());
  const languages = { es: 'es-ES', ca: 'ca-ES', el: 'el-GR', nn: 'nn-NO' };
  for (const [prefix, catalogue] of Object.entries(languages)) {
    // The expected label comes from the catalogue of the language: for the prefix el, it is
    // global.state.reload in el-GR.json. The path is relative to the directory the tests are
    // started from.
    const texts = JSON.parse(readFileSync(`src/assets/i18n/${catalogue}.json`, 'utf8'));
    await page.goto(`/${prefix}/admin/home`);
    await expect(page.getByRole('button', { name: texts.global.state.reload })).toBeVisible();
  }
  await page.unroute('**/main-*.js');
  await page.goto('/es/admin/home');
  await expect(page.getByRole('heading', { name: 'Inscripciones pendientes' })).toBeVisible();
});

test('a page whose main script breaks offers to reload', async ({ context }) => {
  // The error is expected, so it must not fail the test.
  const page = await context.newPage();
  // The script arrives with a normal answer and fails when it runs, so nothing that watches for
  // failed requests alone would notice.
  await page.route('**/main-*.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: 'throw new Error("broken")' }),
  );
  await page.goto('/es/auth/login');
  const reload = page.getByRole('button', { name: 'Recargar' });
  await expect(reload).toBeVisible();
  await page.unroute('**/main-*.js');
  await reload.click();
  await expect(reload).toBeHidden();
  await expect(field(page, 'Contraseña')).toBeEditable();
});

test('a first page whose scripts are replaced while it loads opens all the same', async ({ page, signIn }) => {
  await signIn('adm1');
  let loads = 0;
  page.on('request', (request) => {
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) loads++;
  });
  // The main script has arrived just before it was replaced, too.
  let hasMain = false;
  // During the first load one request for the main script passes and sets hasMain, and other
  // scripts get a 404. Once a second navigation has raised loads to 2, every script passes.
  await page.route('**/*.js', (route) => {
    const isThere = loads > 1 || (!hasMain && /\/main-/.test(route.request().url()));
    hasMain ||= isThere;
    return isThere ? route.fallback() : route.fulfill({ status: 404 });
  });
  await page.goto('/es/admin/home');
  await expect(page.getByRole('heading', { name: 'Inscripciones pendientes' })).toBeVisible();
  // One load that failed and one that worked: a third would mean that the page reloads more often
  // than it needs to.
  expect(loads).toBe(2);
});
