/*
 * Runs the application's phone build in a browser page and checks both what the page shows and
 * what it asks of the phone. Taps, back presses, renewed tokens and plugin events go in through
 * `native`, and the calls the application makes come back out of `native.callsTo`, listed by
 * plugin and method. Those lists grow during a test, so later steps look at the last entry or
 * slice off the earlier ones. Listeners, routes and stubs are set up before the step that triggers
 * the request they concern. Many native effects arrive some time after the click, which is why
 * they are polled rather than read once.
 */
import type { Locator, Page } from '@playwright/test';
import { apiUrl, demoPassword, expect } from './fixtures.ts';
import { database, toolbarMenu } from './members.ts';
import { settings } from './people-steps.ts';
import { test } from './phone-fixtures.ts';
import { listUrl, rowAction, rowOf } from './registration-builder.ts';

/**
 * Anchored at the end, so `/es/more` or `/es/media/photos/all` does not pass for the home page.
 */
const home = /\/es$/;
/** The site of the first demo club. The application itself is served from another host. */
const site = 'http://localhost';

/**
 * Takes a page or a locator, so the same helper can be confined to one dialog. The name must match
 * in full, and `first()` keeps a name that occurs twice from failing Playwright's strict mode.
 */
const button = (page: Page | Locator, name: string) => page.getByRole('button', { name, exact: true }).first();
const link = (page: Page, name: string) => page.getByRole('link', { name, exact: true }).first();
const decoded = (base64: string) => Buffer.from(base64, 'base64').toString();

// Follows one token through three states. Each expected entry differs from the one before it, in
// token or in `signedIn`, so a step cannot pass on the request of the previous step.
test('the push token follows the session: sign-in, renewal and sign-out', async ({ page, native }) => {
  const sent: object[] = [];
  // Listens before the first `goto`, because the application sends its token while it starts.
  page.on('request', (request) => {
    if (request.method() !== 'POST' || !request.url().endsWith('/users/device_tokens')) return;
    // The body is kept together with whether the request carried an authorization header, which
    // tells a token registered for a session from one registered without.
    sent.push({ ...request.postDataJSON(), signedIn: 'authorization' in request.headers() });
  });
  // Polls for the newest entry only, so repeated registrations do no harm. `toEqual` compares the
  // whole body: `clubId` has to be the string '1', and an additional field would fail.
  const expectLast = (deviceToken: string, signedIn: boolean) =>
    expect.poll(() => sent.at(-1)).toEqual({ deviceToken, clubId: '1', signedIn });

  await page.goto('/');
  await expect(page.getByRole('heading', { name: 'Accede a tu cuenta' })).toBeVisible();
  await expectLast('token-1', false);
  await expect.poll(() => native.callsTo('StatusBar.setStyle')).toEqual([{ style: 'DEFAULT' }]);
  // Read once and not polled: the token has already been sent here, and a second permission
  // request up to now would fail the test.
  expect(native.callsTo('PushNotifications.requestPermissions')).toHaveLength(1);
  await expect.poll(() => native.isSplashShown()).toBe(false);

  await page.getByRole('textbox', { name: 'Nombre de usuario' }).fill('pla1');
  await page.getByRole('textbox', { name: 'Contraseña' }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(home);
  await expectLast('token-1', true);
  await expect.poll(() => native.isSplashShown()).toBe(false);
  await expect(page.getByText('Utilizamos cookies')).toHaveCount(0);

  await native.renewToken('token-2');
  await expectLast('token-2', true);

  await page.getByRole('button', { name: 'Mi perfil' }).click();
  await button(page, 'Cerrar sesión').click();
  // Signing out sends the same token again, this time without authorization.
  await expectLast('token-2', false);
});

test('an error in the running application does not offer to reload', async ({ page }) => {
  await page.goto('/');
  await expect(page.getByRole('heading', { name: 'Accede a tu cuenta' })).toBeVisible();
  await page.evaluate(() => {
    // The event names the application's own module script as its source, as a real error from the
    // bundle would. The `src` property gives the absolute URL, unlike the raw attribute.
    const { src: filename } = document.querySelector<HTMLScriptElement>('script[type=module][src]')!;
    dispatchEvent(new ErrorEvent('error', { filename, error: new Error('late') }));
  });
  // `toBeHidden` also passes when there is no such button at all.
  await expect(button(page, 'Recargar')).toBeHidden();
});

test('a tapped message opens its page, also when it launches the application', async ({ page, native, signIn }) => {
  await signIn('pla1');
  // Tapped before the page is opened, which is the launch case. The link carries the club's host,
  // yet the URL expected below is still on `phone.localhost`: the path is opened inside the
  // application.
  await native.tapMessage({ redirection: `${site}/es/team/select`, clubId: '1' });
  await page.goto('/');
  await expect(page).toHaveURL(/phone\.localhost:\d+\/es\/team\/select$/);

  // Now the application is running, and the message has a path without host or language and a
  // numeric `clubId`. Both forms have to work.
  await native.tapMessage({ redirection: '/media/photos', clubId: 1 });
  // A message that merely arrives, without a tap, must not navigate: the photos stay open and
  // `/games` does not.
  await native.emit('pushNotificationReceived', { id: '2', data: { redirection: '/games', clubId: '1' } });
  await expect(page.getByRole('heading', { name: 'Fotos' })).toBeVisible();
  await expect.poll(() => native.isSplashShown()).toBe(false);

  // What this one is about has been deleted since.
  await native.tapMessage({ redirection: '/team/999999', clubId: '1' });
  await expect(page.locator('app-page-alert')).toContainText('Este equipo no tiene página pública');
  await expect.poll(() => native.isSplashShown()).toBe(false);
});

test('a tapped message closes the drawer or dialog that would hide its page', async ({ page, native, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/media/photos');
  // Locators are looked up only when used, so they can be listed before their elements exist. `as
  // const` keeps each row a tuple, so that `redirection` is typed as a string and not as a locator
  // or string.
  const layers = [
    [page.getByRole('button', { name: 'Mi perfil' }), button(page, 'Cerrar sesión'), '/media/videos'],
    [button(page, 'Publicar'), button(page.locator('app-publish-dialog'), 'Cancelar'), '/media/photos'],
  ] as const;
  // Each message leads away from the page that is open: from photos to videos, then from videos
  // back to photos. The URL check therefore proves a navigation in both rounds.
  for (const [opener, layer, redirection] of layers) {
    await opener.click();
    // Without this check, a layer that never opened would pass as hidden at the end of the round.
    await expect(layer).toBeVisible();
    await native.tapMessage({ redirection, clubId: '1' });
    await expect(page).toHaveURL(new RegExp(`${redirection}/all$`));
    await expect(layer).toBeHidden();
  }
});

test('a tapped message about the page that is open shows what has happened since', async ({
  page,
  native,
  signIn,
  callAs,
}) => {
  const [{ publicationMasterId }] = await callAs('mem1', 'GET', '/clubs/1/publications');
  const redirection = `/publication/${publicationMasterId}`;
  await signIn('pla1');
  const isPost = (url: string) => url.includes(`/publications/${publicationMasterId}?`);
  // The wait starts before `goto`, or a quick response could be missed. The `?` in `isPost` ends
  // the id, so that 12 does not match 123, and the method check leaves out preflight requests.
  const loading = page.waitForResponse((response) => isPost(response.url()) && response.request().method() === 'GET');
  await page.goto(`/es${redirection}`);
  // Each language has an id of its own.
  const { id } = await (await loading).json();
  await expect(page.getByRole('article').first()).toBeVisible();

  const text = 'Nos vemos el domingo en la puerta';
  // Another member comments through the API, behind the open page's back. The tapped message then
  // names the address already shown, so the text has to come from loading the publication again,
  // not from a change of URL.
  await callAs('mem1', 'POST', `/new/clubs/1/publications/${id}/comments`, { text });
  await native.tapMessage({ redirection, clubId: '1' });
  await expect(page.getByText(text)).toBeVisible();
});

test('a step back from a message of another club leads to the home of that club', async ({
  page,
  native,
  signIn,
  callAs,
}) => {
  const [{ publicationMasterId }] = await callAs('coa2', 'GET', '/clubs/2/publications');
  await signIn('multi1');
  await page.goto('/es/team/16/roster');
  // Waits until the first club has set the title, so that the message really causes a change of
  // club.
  await expect(page).toHaveTitle(/CD Valmarín$|Valmarín$/);
  await native.tapMessage({ redirection: `/publication/${publicationMasterId}`, clubId: '2' });
  await expect(page.getByRole('article').first()).toBeVisible();
  await native.pressBack();
  // Plain history would lead back to `/es/team/16/roster`, a page of the club just left. The home
  // page and the second club's title show that this step was replaced.
  await expect(page).toHaveURL(home);
  await expect(page).toHaveTitle(/UE Puigserena/);
});

test('a message that is tapped after a sign-out asks to sign in, and then opens', async ({ page, native }) => {
  await page.goto('/');
  await button(page, 'Continuar sin registrarme').click();
  // The guest's home page must be ready before the tap, so that the message meets a running
  // application and not a starting one.
  await expect(page).toHaveURL(home);
  await expect(link(page, 'Más (Menú)')).toBeVisible();
  await native.tapMessage({ redirection: '/user/pla1/settings/transactions', clubId: '1' });
  await page.getByRole('textbox', { name: 'Nombre de usuario' }).fill('pla1');
  await page.getByRole('textbox', { name: 'Contraseña' }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/es\/user\/pla1\/settings\/transactions$/);
});

test('a message that is tapped after the session has ended opens once the person has signed in again', async ({
  page,
  native,
  signIn,
  endSessions,
}) => {
  await signIn('pla1');
  await page.goto('/');
  await expect(link(page, 'Más (Menú)')).toBeVisible();
  // The sessions end while the page is already open, so the application finds out only when it
  // next needs the session, here for the tapped page.
  await endSessions();
  await native.tapMessage({ redirection: `${site}/es/user/pla1/settings/transactions`, clubId: '1' });
  await expect(page.getByText('Tu sesión ha caducado')).toBeVisible();
  await page.getByRole('textbox', { name: 'Nombre de usuario' }).fill('pla1');
  await page.getByRole('textbox', { name: 'Contraseña' }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/es\/user\/pla1\/settings\/transactions$/);
});

test('the back button closes what lies over the page before it leaves the page', async ({ page, native, signIn }) => {
  await signIn('adm1');
  await page.goto('/');
  // Reaches the photos by clicks instead of `goto`, which leaves `/es/more` in the application's
  // history for the last back press to return to.
  await link(page, 'Más (Menú)').click();
  await button(page, 'Galería').click();
  await link(page, 'Fotos').click();
  const photos = /\/media\/photos\/all$/;

  const layers = [
    [page.getByRole('button', { name: 'Mi perfil' }), button(page, 'Cerrar sesión')],
    [page.locator('app-photo-grid').getByRole('button').first(), page.locator('.pswp')],
    [button(page, 'Publicar'), button(page.locator('app-publish-dialog'), 'Cancelar')],
  ];
  for (const [opener, layer] of layers) {
    // Checked at the start of each round, this also shows that the back press of the previous
    // round closed its layer without leaving the page.
    await expect(page).toHaveURL(photos);
    await opener.click();
    await expect(layer).toBeVisible();
    await native.pressBack();
    await expect(layer).toBeHidden();
  }
  await expect(page).toHaveURL(photos);
  // With nothing left over the page, the same button now goes back one page.
  await native.pressBack();
  await expect(page).toHaveURL(/\/es\/more$/);
});

test("a photo is shared through the phone's own sheet, and a refusal says so", async ({ page, native, signIn }) => {
  await signIn('pla1');
  await page.goto('/es/media/photos/all');
  await page.locator('app-photo-grid').getByRole('button').first().click();
  await button(page, 'Compartir').click();
  await expect
    .poll(() => native.callsTo('Share.share'))
    .toEqual([expect.objectContaining({ url: expect.stringMatching(`^${site}/es/`) })]);

  native.failures.set('Share.share', 'No activity found');
  // Once the native sheet fails, the browser's share function and the clipboard refuse as well, so
  // no way of sharing is left. `defineProperty` is needed because `navigator.clipboard` has no
  // setter.
  await page.evaluate(() => {
    const refuse = () => Promise.reject(new DOMException('Refused', 'NotAllowedError'));
    Object.defineProperty(navigator, 'share', { value: refuse });
    Object.defineProperty(navigator, 'clipboard', { value: { writeText: refuse } });
  });
  await button(page, 'Compartir').click();
  // The message has to contain the address itself, which is then the only way left to get at it.
  await expect(page.getByRole('alert').filter({ visible: true })).toContainText(/No se ha podido copiar.*\/es\//);
});

test('a member who starts without a connection is offered to try again', async ({ page, native, signIn }) => {
  await signIn('pla1');
  const platform = `${apiUrl}/**`;
  // Cuts off the API alone; the application's own files come from another server and still load.
  // Set before `goto`, so that the first request already fails.
  await page.route(platform, (route) => route.abort());
  await page.goto('/');
  await expect(button(page, 'Reintentar')).toBeVisible();
  // A failed connection must not be taken for a lost session, which would ask a signed-in member
  // for the password.
  await expect(page.getByRole('textbox', { name: 'Contraseña' })).toHaveCount(0);
  await expect(page.getByText('No se ha podido cambiar de club')).toHaveCount(0);
  await expect.poll(() => native.isSplashShown()).toBe(false);
  await page.unroute(platform);
  // Retrying has to recover in place, without the page being loaded again.
  await button(page, 'Reintentar').click();
  await expect(page.getByRole('article').first()).toBeVisible();
});

test("a publication is shared with the address of the club's site", async ({ page, native, signIn }) => {
  // Anchored at both ends, with a single path segment after `publication`. It matches an address
  // and nothing around it, which the WhatsApp check below relies on.
  const address = new RegExp(`^${site}/es/publication/[^/]+$`);
  const share = async (network: string) => {
    await button(page, 'Compartir').click();
    await page.locator('app-share-menu').getByText(network).filter({ visible: true }).click();
  };
  await signIn('pla1');
  await page.goto('/');

  // The back button closes the share menu too, before any network is chosen.
  await button(page, 'Compartir').click();
  await expect(button(page, 'Facebook')).toBeVisible();
  await native.pressBack();
  await expect(button(page, 'Facebook')).toBeHidden();

  const windows: string[] = [];
  // Replaces `window.open` with a function that records the URL in the test, so no window opens.
  await page.exposeFunction('open', (url: string) => windows.push(url));
  // This message stands for a dismissed sheet. Had it opened Facebook's page, that URL would be
  // the first in `windows`, and the comparison after the Twitter share would fail.
  native.failures.set('Share.share', 'Share canceled');
  await share('Facebook');
  await expect
    .poll(() => native.callsTo('Share.share'))
    .toEqual([{ text: expect.stringContaining('puertas abiertas'), url: expect.stringMatching(address) }]);

  // Only a sheet that fails, not one that is dismissed, falls back to the network's own page.
  native.failures.set('Share.share', 'No activity found');
  await share('Twitter');
  await expect.poll(() => windows).toEqual([expect.stringContaining('/intent/tweet')]);

  await share('Whatsapp');
  await expect.poll(() => native.callsTo('AppLauncher.openUrl')).toHaveLength(1);
  const [{ url }] = native.callsTo('AppLauncher.openUrl');
  expect(url).toMatch(/^whatsapp:\/\/send/);
  // `searchParams` undoes the URL encoding, so the text is compared as the receiver would read it.
  expect(new URL(url).searchParams.get('text')).toMatch(address);
});

test("outside links and the privacy policy open in the phone's browser, over the page", async ({ page, native }) => {
  const opened = () => native.callsTo('Browser.open').map(({ url }) => url);
  await page.goto('/');
  await button(page, 'Crear una cuenta nueva').click();
  const name = page.getByRole('textbox', { name: 'Nombre', exact: true });
  // The typed name serves as a marker: it would be gone if the policy had replaced the page
  // instead of opening over it.
  await name.fill('Marta');
  await link(page, 'política de privacidad').click();
  await expect.poll(opened).toEqual([`${site}/es/static/politica-de-privacidad`]);
  await expect(name).toHaveValue('Marta');

  // Leaving the form with something typed in it asks for confirmation first.
  await native.pressBack();
  await button(page.getByRole('alertdialog'), 'Aceptar').click();
  await button(page, 'Continuar sin registrarme').click();
  await link(page, 'Más (Menú)').click();
  await link(page, 'Tienda').click();
  await expect.poll(() => opened().slice(1)).toEqual(['https://tienda.example/valmarin']);
  // Neither link may open a second tab in the browser context.
  expect(page.context().pages()).toHaveLength(1);
});

test('a link in a dialog shows whether an unanswered action has happened', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(listUrl);
  await rowAction(page, 'Campus del Faro', 'Duplicar inscripción');
  const dialog = page.getByRole('dialog', { name: 'Duplicar inscripción' });
  await dialog.getByRole('textbox', { name: 'Título' }).fill('Campus de Pascua');
  // Set just before saving, so that the answer to the duplication is the one that gets lost. The
  // copy found in the list at the end shows that the action did happen.
  await stubApi(/\/duplicate$/, { method: 'POST', lost: true });
  await button(dialog, 'Guardar cambios').click();
  await link(page, 'Comprobar').click();
  await button(page.getByRole('alertdialog'), 'Aceptar').click();
  await expect(dialog).toBeHidden();
  // The copy is the last row, and a phone loads twenty at first.
  await expect(async () => {
    // `toPass` repeats the whole block, so each attempt scrolls further. The short timeout gives
    // way to the next scroll instead of using up the wait on a row that is not loaded yet.
    await page.mouse.wheel(0, 5000);
    await expect(rowOf(page, 'Campus de Pascua')).toBeVisible({ timeout: 500 });
  }).toPass();
});

test("a club's social account is linked in the phone's browser", async ({ page, native, signIn }) => {
  await signIn('edi1');
  await page.goto('/es/admin/social');
  await button(page, 'Vincular').click();
  await page.getByRole('menuitem', { name: /Facebook/ }).click();
  await expect.poll(() => native.callsTo('Browser.open')).toHaveLength(1);

  // A second page plays the phone's browser, since `Browser.open` is only recorded. Sharing the
  // context, it also shares cookies with the first.
  const browser = await page.context().newPage();
  await browser.goto(native.callsTo('Browser.open')[0]['url']);
  const authorization = (await link(browser, 'Autorizar').getAttribute('href'))!;
  // The link may be relative, so it is resolved against the page it came from. A navigation that
  // fails at its end is ignored, because the result is checked in the application.
  await browser.goto(new URL(authorization, browser.url()).href).catch(() => undefined);
  // Tells the application that the browser was closed; the linked account then has to show without
  // a reload by the test.
  await native.emit('browserFinished', {});
  await expect(page.getByRole('region', { name: 'Facebook' })).toContainText('CD Valmarín');
});

test("a document opens in the system's viewer, or the page says that it did not", async ({ page, native, signIn }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'payment'));
  await button(page, 'Descargar mandato').click();
  await expect
    .poll(() => native.callsTo('FileViewer.openDocumentFromLocalPath'))
    .toEqual([{ path: 'file:///cache/documents/document.pdf' }]);
  // The file crosses to the native side as base64, so it is decoded before its first bytes are
  // checked.
  expect(decoded(native.callsTo('Filesystem.writeFile')[0]['data'])).toMatch(/^%PDF/);
  expect(native.callsTo('Filesystem.rmdir')).toEqual([{ path: 'documents', directory: 'CACHE', recursive: true }]);

  native.failures.set('FileViewer.openDocumentFromLocalPath', 'There is no app to open this file.');
  await button(page, 'Descargar mandato').click();
  await expect(page.locator('app-page-alert')).toBeVisible();
});

test('downloads go to the share sheet, under names that stay in their folder', async ({ page, native, signIn }) => {
  // Each share call carries a list of files, flattened here into one list over all calls.
  const shared = () => native.callsTo('Share.share').flatMap(({ files }) => files);
  await signIn('adm1');
  await page.route(
    ({ origin, pathname }) => origin === apiUrl && /sepa/i.test(pathname),
    async (route) => {
      // Lets the real response through and changes one name in it to `../Año 26/27`. The shared
      // file must then be `Año_26_27.xml`: the leading `../` is gone, the space and the slash
      // become underscores, and the `ñ` stays.
      const response = await route.fetch();
      await route.fulfill({ response, body: (await response.text()).replace('Seguro deportivo', '../Año 26/27') });
    },
  );
  await page.goto('/es/admin/accounting/sepa/list');
  await button(page, 'Descargar remesa').click();
  await expect.poll(shared).toEqual(['file:///cache/documents/Año_26_27.xml']);
  expect(decoded(native.callsTo('Filesystem.writeFile')[0]['data'])).toContain('<CtrlSum>');

  await page.goto(database);
  await toolbarMenu(page, 'Exportar usuarios');
  await page.getByRole('dialog').getByRole('textbox').fill('socios');
  await page.keyboard.press('Enter');
  await expect.poll(() => shared().slice(1)).toEqual(['file:///cache/documents/socios.xlsx']);
  await expect(page.getByRole('dialog')).not.toContainText('descargas');
});

test("the card gateway is reached through the club's site, in the phone's browser", async ({
  page,
  native,
  signIn,
}) => {
  const opened = () => native.callsTo('Browser.open').map(({ url }) => url);
  const goOn = button(page, 'Continuar en la web del club');
  // The first address holds an encoded `a+b&c`. It must reach the browser still encoded: a bare
  // `&` would end the parameter after `b`, and a bare `+` would be read as a space.
  const pages = ['/es/store/payment/movement?data=a%2Bb%26c', '/es/store/validation/token?token=good'];
  await signIn('fan1');
  for (const address of pages) {
    await page.goto(address);
    await goOn.click();
    // Compares the last URL in full, so the query has to survive unchanged.
    await expect.poll(() => opened().at(-1)).toBe(site + address);
  }

  await page.goto(settings('fan1', 'payment'));
  await page.locator('#card-gateway').getByRole('button').click();
  await button(page.locator('app-confirm-dialog'), 'Aceptar').click();
  await expect(page.getByRole('dialog').getByText('no puede abrir la pasarela de pago')).toBeVisible();
  await goOn.click();
  // From the settings, it is the settings page itself that opens on the club's site, and the
  // payment goes on from there.
  await expect.poll(() => opened().at(-1)).toBe(site + settings('fan1', 'payment'));
});
