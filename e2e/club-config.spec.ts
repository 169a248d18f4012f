/*
 * Works through the club's settings pages: modules, languages, sections, titles and preview image,
 * redirections and the access to the content site. A typical test signs in, opens a page, changes
 * a form and compares what save returns with the expected data. Changes by colleagues go through
 * callAs after the page has loaded, so that it holds an outdated state. Failures and delays come
 * from stubApi, which has to be set up before the action it affects and returns a function that
 * ends it.
 */
import type { Page } from '@playwright/test';
import { choose, closeInfo, save, saveButton, tinyPng } from './club-steps.ts';
import { field, turn } from './controls.ts';
import { expect, test } from './fixtures.ts';

/**
 * The text may be any part of the row, in any case. If it occurs in several rows, an action on the
 * result fails instead of picking one.
 */
const rowOf = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text });

async function rowAction(page: Page, row: string, entry: string): Promise<void> {
  await rowOf(page, row).getByRole('button', { name: 'Acciones' }).click();
  // The entry is looked up on the whole page, so no other menu with such an entry may be open.
  await page.getByRole('menuitem', { name: entry }).click();
}

/**
 * Ticks the rows, runs one entry of the shared menu and confirms it. It returns once the dialog
 * has gone, so the next step does not meet it.
 */
async function bulkAction(page: Page, rows: string[], entry: string): Promise<void> {
  for (const row of rows) await rowOf(page, row).getByRole('checkbox').check();
  // The dot tells this button from the rows' own buttons, which are named Acciones without it.
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Aceptar|Eliminar|Desactivar/ })
    .click();
  await expect(page.getByRole('dialog')).toBeHidden();
}

test('a module that is switched off leaves the menu, and a currency with other decimals is refused', async ({
  page,
  signIn,
  open,
}) => {
  await signIn('adm1');
  await open('/es/admin/config');
  await expect(page).toHaveURL('/es/admin/config/general');
  // The check is for presence in the document rather than visibility, so a link inside a folded
  // menu would count too.
  const menuEntry = page.locator('app-sticky-aside a[href="/es/admin/injuries/list"]');
  await expect(menuEntry).toBeAttached();
  await page.getByRole('switch', { name: 'Lesiones' }).click();
  // The status is the text 'false', not a boolean. The other modules in the list are left
  // unchecked.
  expect((await save(page, '/clubs/1/modules'))['modules']).toContainEqual({
    column: 'injuries',
    status: 'false',
    config: {},
  });
  await expect(page.getByText('Se han guardado los cambios.')).toBeVisible();
  await expect(menuEntry).not.toBeAttached();

  // The yen has no decimals, so amounts kept with another number of decimals would change their
  // meaning. The refusal comes after the module has been saved, and leaves the currency unsaved in
  // the form.
  await choose(page, 'Moneda', /^Yen/);
  await saveButton(page).click();
  await expect(page.getByRole('alert')).toContainText('otro número de decimales');

  await page.getByRole('link', { name: 'Configurar calendario' }).click();
  // The unsaved currency makes the page ask before it is left. The address changes only after the
  // answer.
  await page.getByRole('alertdialog', { name: 'Atención' }).getByRole('button', { name: 'Aceptar' }).click();
  await expect(page).toHaveURL('/es/admin/calendar/config');
});

test("an editor's save keeps what an administrator has changed meanwhile", async ({ page, signIn, open, callAs }) => {
  await signIn('edi1');
  await open('/es/admin/config/general');
  await page.getByRole('switch', { name: 'Permitir solicitudes de rol' }).click();
  // The editor's page is already loaded here and still believes the module to be on. Sending that
  // belief along with the save would switch the module on again.
  await callAs('adm1', 'PUT', '/clubs/1/modules', { modules: [{ column: 'injuries', status: 'false' }] });
  expect(await save(page, '/clubs/config/1')).toMatchObject({ roleRequestPermission: false });
  await expect(page.getByText('Se han guardado los cambios.')).toBeVisible();
  // Reads the club without a user. A module that was saved with the status 'false' is reported
  // here as 'blocked'.
  expect((await callAs(null, 'GET', '/clubs/1')).clubModules.injuries).toBe('blocked');
  await expect(page.locator('a[href$="/admin/config/sections"]')).toHaveCount(0);
});

test('a language is added, activated and made the default; a failed removal brings it back', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  await signIn('sdm', '3');
  await open('/es/admin/config/general');
  const card = (name: string) => page.getByRole('main').getByRole('listitem').filter({ hasText: name });
  // A locator is looked up anew at each use, so this one still works after the card has gone and
  // come back.
  const removal = card('Español').getByRole('button', { name: 'Eliminar' });
  const removeSpanish = async () => {
    await removal.click();
    const question = page.getByRole('alertdialog').filter({ hasText: 'Español' });
    await question.getByRole('button', { name: 'Eliminar' }).click();
  };
  await choose(page, 'Elige el idioma', /^Catalán/);
  // Spanish cannot be removed before another language has taken over as the default, which the
  // next steps arrange: first switched on, then made the default.
  await expect(removal).toBeHidden();
  await card('Catalán').getByRole('switch').click();
  await card('Catalán').getByRole('button', { name: 'Usar por defecto' }).click();
  await expect(card('Catalán')).toContainText('Idioma por defecto');

  // Limiting the stub to DELETE leaves other language requests to the platform.
  const endStub = await stubApi(/language/, { method: 'DELETE', status: 500 });
  await removeSpanish();
  await closeInfo(page, 'No se han podido guardar');
  await endStub();
  // This second attempt is also the proof that the card came back, because it needs the card's
  // button again.
  await removeSpanish();
  // The page was open in the language that is now gone, so its address moves from /es to /ca.
  await expect(page).toHaveURL('/ca/admin/config/general');
});

test('a language that somebody else has made the default meanwhile stays on', async ({
  page,
  signIn,
  open,
  callAs,
  stubApi,
}) => {
  await signIn('sdm');
  await open('/es/admin/config/general');
  const english = page.getByRole('main').getByRole('listitem').filter({ hasText: 'Inglés' });
  // Waits until the page has loaded the languages. Otherwise it might read them after the
  // colleague's change, and there would be no conflict to test.
  await expect(english.getByRole('switch')).toBeEnabled();
  const languages: { id: string; languageCode: string }[] = await callAs(null, 'GET', '/clubs/1/config/language/all');
  const { id, languageCode: code } = languages.find(({ languageCode }) => languageCode === 'EN')!;
  await callAs('sdm', 'PATCH', `/clubs/1/config/language/${id}`, { active: true, default: true, code });
  // The switch has moved by the time that the platform answers.
  const { promise, resolve } = Promise.withResolvers<void>();
  // Holds back the list of languages until resolve is called. Without the delay, the answer could
  // put the switch on again before turn has seen it off.
  await stubApi(/config\/language\/all/, { until: promise });
  await turn(english.getByRole('switch'), 'off');
  resolve();
  await expect(page.getByRole('alert')).toContainText('Ahora es el idioma por defecto');
  await expect(english).toContainText('Idioma por defecto');
  await expect(english.getByRole('switch')).toBeChecked();
});

test('sections are created, ordered, hidden and removed', async ({ page, signIn, open, stubApi }) => {
  await signIn('adm1');
  await open('/es/admin/config/sections');
  await page.getByRole('button', { name: 'Añadir sección' }).click();
  await field(page, 'Nombre de la sección').fill('Minibásquet');
  await choose(page, 'Deporte', 'Baloncesto');
  expect(await save(page, '/clubs/1/sport_section')).toMatchObject({ name: 'Minibásquet', visibility: true });
  await expect(rowOf(page, 'Minibásquet')).toBeVisible();

  await page.getByRole('button', { name: 'Ordenar', exact: true }).click();
  const handle = (name: string) => page.getByRole('button', { name: `: ${name}` });
  await handle('Minibásquet').hover();
  // The target is measured before the button goes down, because the rows may shift during the
  // drag.
  const top = (await handle('Baloncesto').boundingBox())!;
  await page.mouse.down();
  // Ends 4 pixels below the upper edge of the target's handle: with the edge at 200 the pointer
  // stops at 204, which should drop the row before it. The 8 steps send moves in between, as a
  // hand would, instead of a single jump.
  await page.mouse.move(top.x + 60, top.y + 4, { steps: 8 });
  // The wait begins together with the release, so that a quick answer is not missed.
  await Promise.all([page.waitForResponse(/sport_section\/order/), page.mouse.up()]);
  // After a reload the order can only come from what was stored.
  await page.reload();
  // The filters skip rows without a cell, such as a header, and rows without a digit, so that
  // first means the first section.
  await expect(
    page
      .getByRole('row')
      .filter({ has: page.getByRole('cell') })
      .filter({ hasText: /\d/ })
      .first(),
  ).toContainText('Minibásquet');

  const hiddenMark = (name: string) => rowOf(page, name).locator('.fa-eye-slash');
  // The slash at the end keeps the plain list address, which has none, out of the stub.
  const endStub = await stubApi(/sport_section\//, { status: 500 });
  await rowAction(page, 'Baloncesto', 'Desactivar');
  await closeInfo(page, 'No se han podido guardar');
  // A refused change must not leave the mark of a hidden section behind.
  await expect(hiddenMark('Baloncesto')).toHaveCount(0);
  await endStub();

  await bulkAction(page, ['Baloncesto', 'Minibásquet'], 'Desactivar');
  await expect(hiddenMark('Baloncesto')).toBeVisible();
  await expect(hiddenMark('Minibásquet')).toBeVisible();

  await rowOf(page, 'Baloncesto').getByRole('checkbox').check();
  await page.getByRole('button', { name: '· Acciones' }).click();
  // The entry's own name gives the reason why it is disabled.
  const removal = page.getByRole('menuitem', { name: /No se puede eliminar una sección que tiene equipos/ });
  await expect(removal).toBeDisabled();
  // Closes the menu, which would otherwise be in the way of the row's own menu.
  await page.keyboard.press('Escape');
  await rowAction(page, 'Minibásquet', 'Eliminar sección');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Aceptar|Eliminar/ })
    .click();
  await expect(rowOf(page, 'Minibásquet')).toBeHidden();
});

test('whoever hides a section that a colleague has deleted is not told to try again', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const { id } = await callAs('adm1', 'POST', '/clubs/1/sport_section', {
    name: 'Remo',
    sportId: '1',
    visibility: true,
  });
  await signIn('adm1');
  await open('/es/admin/config/sections');
  const row = page.getByRole('row', { name: 'Remo' });
  // The row must be on screen before the colleague deletes the section, or the page would never
  // list it.
  await expect(row).toBeVisible();
  await callAs('adm1', 'DELETE', `/clubs/1/sport_section/${id}`);
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Desactivar' }).click();
  await expect(page.getByRole('alert')).toContainText('alguien lo ha eliminado');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(row).toHaveCount(0);
});

test('a renamed section stays hidden if a colleague has hidden it meanwhile', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  await signIn('adm1');
  await open('/es/admin/config/sections');
  await expect(rowOf(page, 'Fútbol sala')).toBeVisible();
  await callAs('sdm', 'POST', '/clubs/1/sport_section/102', { visibility: false });
  await rowAction(page, 'Fútbol sala', 'Editar sección');
  await field(page, 'Nombre de la sección').fill('Futsal');
  // The list was loaded before the section was hidden. The form must therefore send the present
  // visibility along with the new name, not the one from the list.
  expect(await save(page, '/clubs/1/sport_section/102')).toMatchObject({ name: 'Futsal', visibility: false });
  await expect(rowOf(page, 'Futsal').locator('.fa-eye-slash')).toBeVisible();
});

test('page titles take the new ending only once it is saved', async ({ page, signIn, open, stubApi }) => {
  await signIn('edi1');
  await open('/es/static/politica-de-cookies');
  // Changes the address without loading the document again. pushState alone fires no event, so
  // popstate is sent by hand for the router to notice. A full load would read the titles afresh
  // and hide whether the running page handles them. The address is put between single quotes and
  // must not contain one.
  const visit = (url: string) =>
    page.evaluate(`history.pushState(null, '', '${url}'); dispatchEvent(new PopStateEvent('popstate'))`);
  const fillIn = async () => {
    await visit('/es/admin/config/seo');
    await choose(page, 'Separador', '·');
    await field(page, 'Texto final').fill('Club Demo');
  };

  const endStub = await stubApi(/\/seo$/, { method: 'PATCH', status: 500 });
  await fillIn();
  await saveButton(page).click();
  await expect(page.getByRole('alert')).toContainText('error al guardar');
  await page.goBack();
  // The failed save leaves the form changed, so going back asks first. Accepting drops the
  // changes, and the title must still have the old ending.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Aceptar' }).click();
  await expect(page).toHaveTitle('Política de cookies | Baloncesto y fútbol sala en Valmarín');
  await endStub();

  await fillIn();
  await page.getByRole('button', { name: 'Subir Imagen' }).click();
  await page.locator('input[type=file]').setInputFiles(tinyPng);
  await expect(page.getByRole('dialog')).toContainText('Este tipo de archivo no sirve');
  // The refused image is dropped here, so the save below is about the texts.
  await page.getByRole('button', { name: 'Cancelar' }).click();
  // The next page opens before the club has been read again.
  await stubApi(/\/clubs\/1$/, { method: 'GET', wait: 1500 });
  expect(await save(page, '/clubs/1/seo')).toMatchObject({ separator: '·', pageEnd: 'Club Demo' });
  await expect(page.getByText('Los cambios han sido guardados')).toBeVisible();
  await page.goBack();
  // The reading of the club is still delayed, so the new ending has to come from the save itself.
  await expect(page).toHaveTitle('Política de cookies · Club Demo');
});

test('what is typed while the settings are being saved stays, and is asked about', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  await signIn('edi1');
  await open('/es/admin/config/seo');
  const pageEnd = field(page, 'Texto final');
  // The second of delay leaves room to type again before the first save has ended.
  await stubApi(/\/seo$/, { method: 'PATCH', wait: 1000 });
  await pageEnd.fill('Club');
  await saveButton(page).click();
  await pageEnd.fill('Club Demo');
  await expect(page.getByText('falta lo que has cambiado mientras tanto')).toBeVisible();
  await expect(pageEnd).toHaveValue('Club Demo');
  // The form must still count as changed after the save, since the later text was not part of it.
  // Leaving the page therefore asks.
  await page.locator('fuse-navigation:visible').getByRole('link').first().click();
  await expect(page.getByRole('alertdialog')).toContainText('cambios que no has guardado');
});

test('a preview image is kept until it is removed', async ({ page, signIn, open }) => {
  await signIn('edi1');
  await open('/es/admin/config/seo');
  const card = page.getByRole('group', { name: 'Imagen por defecto' });
  // A screenshot is a real picture as wide as the window, which the check for 1280 pixels below
  // relies on.
  const buffer = await page.screenshot({ type: 'jpeg' });
  await card.getByRole('button', { name: 'Subir Imagen' }).click();
  await page.locator('input[type=file]').setInputFiles({ name: 'vista.jpg', mimeType: 'image/jpeg', buffer });
  // Several buttons may match these words; the last one is taken as the one that confirms.
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Aceptar|Guardar|Subir/ })
    .last()
    .click();
  await expect(card.locator('img')).toBeVisible();
  await save(page, '/clubs/1/seo');
  // The browser forgets the header of the test's world if it asks for the picture while the page is being left.
  await expect(card.locator('img')).toHaveAttribute('src', /\?v=/);
  await expect(card.locator('img')).toHaveJSProperty('complete', true);

  await open('/es/admin/config/seo');
  // This save changes a text and leaves the picture alone, which must not remove it.
  await field(page, 'Texto final').fill('Club Demo');
  await save(page, '/clubs/1/seo');
  await open('/es/admin/config/seo');
  await expect(card.locator('img')).toHaveJSProperty('naturalWidth', 1280);

  await card.getByRole('button', { name: /Eliminar/ }).click();
  await save(page, '/clubs/1/seo');
  await open('/es/admin/config/seo');
  // An image also counts as hidden while the page is still empty, so the card has to be there
  // first.
  await expect(card).toBeVisible();
  await expect(card.locator('img')).toBeHidden();
});

test('another type of season puts the current season back to automatic', async ({ page, signIn, open }) => {
  await signIn('sdm');
  await open('/es/admin/config/general');
  await choose(page, 'Tipo de temporada', 'Año natural');
  // The form resets the season at once, before anything is saved.
  await expect(page.getByRole('combobox', { name: 'Temporada actual' })).toHaveText(/Automática/);
  expect(await save(page, '/clubs/config/1')).toMatchObject({ seasonType: 'NAT' });
  await open('/es/admin/config/general');
  await expect(page.getByRole('combobox', { name: 'Tipo de temporada' })).toHaveText('Año natural');
});

test('a redirection is checked, saved, edited and followed', async ({ page, signIn, open }) => {
  await signIn('edi1');
  await open('/es/admin/config/urlRedirection');
  await rowAction(page, '/antigua', 'Eliminar redirección');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Aceptar|Eliminar/ })
    .click();
  await expect(rowOf(page, '/antigua')).toBeHidden();

  await page.getByRole('button', { name: 'Añadir redirección' }).click();
  const dialog = page.getByRole('dialog');
  const newUrl = field(dialog, 'Dirección nueva');
  const oldUrl = field(dialog, 'Dirección antigua');
  // An old address can lead to one place only, so a second redirection for it is refused at the
  // field.
  await oldUrl.fill('/equipos-viejos/');
  await saveButton(page).click();
  await expect(oldUrl).toHaveAccessibleDescription(/ya tiene otra redirección/);
  await oldUrl.fill('/el equipo/año');
  await newUrl.fill('team/select');
  await saveButton(page).click();
  await expect(newUrl).toHaveAccessibleDescription('El campo debe empezar por /');
  // Old and new address are now equal, so the redirection would lead to itself.
  await newUrl.fill('/el equipo/año');
  await saveButton(page).click();
  await expect(dialog).toContainText('lleva de vuelta');
  await newUrl.fill('/club/contact');
  // Spaces and the ñ are kept as typed. The exact comparison also shows that a new redirection has
  // no id, unlike the edited one below.
  expect(await save(page, '/clubs/1/redirects')).toEqual({ oldUrl: '/el equipo/año', newUrl: '/club/contact' });
  await expect(dialog).toBeHidden();

  await page.getByText('/el equipo/año').click();
  await newUrl.fill('/team/select');
  expect(await save(page, '/clubs/1/redirects')).toHaveProperty('id');
  // The browser encodes the space and the ñ in the request, and the redirection must be found all
  // the same. The target gets the language in front.
  await page.goto('/el equipo/año');
  await expect(page).toHaveURL('/es/team/select');
});

test("the content site's password is kept without ever entering the page", async ({ page, signIn, open, stubApi }) => {
  await signIn('sdm');
  await open('/es/admin/config');
  await field(page, 'URL del club').fill('nuevo.example');
  // Plants an old token, which must be gone after the save.
  await page.evaluate(() => localStorage.setItem('wordpress_token', 'old'));
  const body = { url: 'https://nuevo.example', username: 'editor', postImportUrl: '' };
  // The address was typed without a scheme and is sent with https. The password was left blank,
  // and the exact comparison shows that none is sent.
  expect(await save(page, '/clubs/1/credentials')).toEqual(body);
  await closeInfo(page, 'Se han guardado los datos');
  await expect(page.getByLabel('Contraseña')).toHaveAccessibleDescription(/Ya hay una guardada/);
  expect(await page.evaluate(() => localStorage.getItem('wordpress_token'))).toBeNull();

  await stubApi(/credentials/, { method: 'GET', json: { ...body, password: 'secreta' } });
  await page.reload();
  // The answer contains a password, yet the field stays empty. A save with the blank field must
  // send the known one back instead of wiping it.
  await expect(page.getByLabel('Contraseña')).toHaveValue('');
  expect(await save(page, '/clubs/1/credentials')).toEqual({ ...body, password: 'secreta' });

  await stubApi(/credentials/, { method: 'GET', json: {} });
  await page.reload();
  await saveButton(page).click();
  // With nothing stored, a blank password is no longer accepted.
  await expect(page.getByText('Este campo es obligatorio')).toHaveCount(3);
});
