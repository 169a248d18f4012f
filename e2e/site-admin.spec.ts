/*
 * Drives the browser through the admin area in which a club's site is filled: pages and their
 * translations, the menu, banners and sponsors. Each test signs in and opens an admin address,
 * works there mostly through the Spanish labels on the screen, and then looks for the result in
 * the list, on the public page or in what the API has stored. callAs reads that stored state and
 * also plays the colleague who changes the same data while a form or a question stands open.
 * stubApi disturbs chosen calls, and the function it returns ends that. Responses and new pages
 * are waited for from before the action that causes them, since they could otherwise pass unseen.
 */
import type { Page } from '@playwright/test';
import { choose, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { rowOf, runOnSelected, runRowAction } from './list-steps.ts';
import { drag, handleOf } from './ordering.ts';
import { jpeg as photo } from './teams-steps.ts';

/**
 * The file name matters: the link to the uploaded file is later looked up as 'foto'.
 */
const jpeg = { ...photo, name: 'foto.jpg' };
/**
 * Without exact, Playwright matches a name as a part and ignores case, so 'Guardar' would also
 * find 'Guardar cambios', and a click on two matches fails.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const lineOf = (page: Page, name: string) => page.locator('.line').filter({ has: handleOf(page, name) });
/**
 * A list item also contains the handles of the items nested in it. For the name of a nested item
 * this would therefore match the list of its parent as well, so pass an item of the top level.
 */
const childrenOf = (page: Page, name: string) =>
  page
    .getByRole('listitem')
    .filter({ has: handleOf(page, name) })
    .locator('ul');

test('an editor translates a page, and a failed save loses nothing', async ({ page, open, signIn, stubApi }) => {
  await signIn('edi1');
  await open('/es/admin/content');
  await rowOf(page, 'Instalaciones').getByRole('link', { name: 'Traducir: CA' }).click();
  await expect(page.getByText('Catalán · Traducción de «Instalaciones»')).toBeVisible();
  await page.getByRole('textbox', { name: 'Página' }).fill('Instal·lacions & més');
  const editor = page.locator('.ql-editor');
  // The click puts the cursor into the editor first, because the list button formats the line in
  // which the cursor stands.
  await editor.click();
  await page.locator('.ql-list[value=bullet]').click();
  await page.keyboard.type('Tres pistes');

  // The first attempt gets a 500 and the second goes through. Nothing is typed in between, so the
  // bullet found after reopening the translation proves that the form kept its content through the
  // failure.
  const endFailure = await stubApi(/create_page/, { status: 500 });
  await button(page, 'Crear página').click();
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  await endFailure();
  await button(page, 'Crear página').click();
  await rowOf(page, 'Instalaciones').getByRole('link', { name: 'Editar página: CA' }).click();
  // Quill marks the kind of a list on each item with data-list, so the item is looked up by that
  // and not by a surrounding ul.
  await expect(editor.locator('li[data-list=bullet]')).toHaveText('Tres pistes');

  // The same id is opened under both languages: /ca has to show the new translation, and /es still
  // its own text.
  await open('/ca/content/pages/52');
  await expect(page.getByRole('main').getByRole('listitem').filter({ hasText: 'Tres pistes' })).toBeVisible();
  await open('/es/content/pages/52');
  await expect(page.getByText('Entrenamos y jugamos')).toBeVisible();

  await open('/es/admin/content/pages/basic-edit/111');
  await expect(editor).toContainText('Solo para la junta');
  // Nothing is changed on this page before saving, so the alert answers the content it already
  // has.
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('alert')).toContainText('Usa el interruptor');
});

test('a saved page keeps its table and picture, and its uploaded file opens as a file', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('edi1');
  await open('/es/admin/content');
  await rowOf(page, 'Instalaciones').getByText('Instalaciones').click();
  await page.locator('.ql-editor').getByText('Entrenamos y jugamos').click();
  // Home takes the cursor to the start of the line without selecting anything, so the picture and
  // the file are inserted beside the text and replace none of it.
  await page.keyboard.press('Home');
  // Alignment belongs to the whole line in Quill. The picture inserted into this line afterwards
  // must therefore turn up inside .ql-align-center on the public page.
  await page.locator('.ql-align .ql-picker-label').click();
  await page.locator('.ql-align [data-value=center].ql-picker-item').click();
  const dialog = page.getByRole('dialog');
  // Both tools are served by the same dialog locator. Waiting until it is hidden keeps the second
  // round from working in the dialog of the first.
  for (const tool of ['image', 'file']) {
    await page.locator(`button.ql-${tool}`).click();
    await dialog.locator('input[type=file]').setInputFiles(jpeg);
    await dialog.getByRole('button', { name: /Aceptar|Guardar/ }).click();
    await expect(dialog).toBeHidden();
  }
  // The link has to stand in the editor before the page is saved, or the page could be stored
  // without it.
  await expect(page.locator('.ql-editor a')).toBeVisible();
  await button(page, 'Guardar cambios').click();
  await runRowAction(rowOf(page, 'Instalaciones'), 'Ver página');

  const content = page.locator('.page-content');
  await expect(content.getByRole('row').first().getByRole('cell')).toHaveText(['Pista', 'Uso', 'Aforo']);
  await expect(content.getByRole('row')).toHaveCount(4);
  await expect(content.locator('.ql-align-center img')).toHaveAttribute('src', /^data:image\/jpeg/);
  // The wait starts before the click and is awaited after it. Started later, it could miss a tab
  // that opens at once.
  const opened = page.context().waitForEvent('page');
  await content.getByRole('link', { name: 'foto' }).click();
  await expect(await opened).toHaveURL(/\/word\/files\//);
});

test('a page that is only renamed keeps what the editor cannot write', async ({ page, open, signIn, callAs }) => {
  // The merged cell and the rule are the parts that would show a rewrite by the editor: had it
  // written its own version back, the comparison with the stored content at the end would fail.
  const content = '<table><tbody><tr><td colspan="2">Pista</td></tr><tr><td>A</td><td>B</td></tr></tbody></table><hr>';
  await callAs('edi1', 'PATCH', '/clubs/1/page/word/105', { content });
  await signIn('edi1');
  await open('/es/admin/content/pages/basic-edit/105');
  // Waits for the content to arrive, so that the rename is saved from a loaded form.
  await expect(page.locator('.ql-editor')).toContainText('Pista');
  await page.getByRole('textbox', { name: 'Página' }).fill('Turnos de pista');
  await button(page, 'Guardar cambios').click();
  // The renamed row shows that the saving is over. Read earlier, the stored page could still be
  // the old one.
  await expect(rowOf(page, 'Turnos de pista')).toBeVisible();
  const stored = await callAs('edi1', 'GET', '/clubs/1/page/word/native/105');
  expect(stored.page.post_content).toBe(content);
});

test('a page is duplicated in all its languages, and pages are removed together', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('edi1');
  await open('/es/admin/content/pages/list');
  // A locator is looked up afresh at each use, so this one counts the copies as they come and go.
  const families = rowOf(page, 'Padres & madres');
  await runRowAction(families, 'Duplicar página');
  await button(page, 'Aceptar').click();
  // The row shows before the last translation is copied.
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(families).toHaveCount(2);
  const pages = await callAs<{ relatedPages: { id: number }[] }[]>('edi1', 'GET', '/clubs/1/pages/word?languageId=11');
  // An id above 1000 is taken as the mark of a page created during the test. Three such relatives
  // mean that the copy has its own page in each of three languages and does not point to those of
  // the original.
  expect(pages[0].relatedPages.filter(({ id }) => id > 1000)).toHaveLength(3);

  // Counts the create_page requests over the three attempts below. Request 1 is carried out by
  // route.fetch but its answer is thrown away, request 2 is aborted before it leaves, and from
  // request 3 on they pass.
  let calls = 0;
  await page.route(/create_page/, async (route) => {
    // The first response is lost after the page has been created, and the second request never arrives.
    if (++calls === 1) await route.fetch();
    await (calls > 2 ? route.continue() : route.abort());
  });
  for (const call of [1, 2]) {
    await runRowAction(families.last(), 'Duplicar página');
    await button(page, 'Aceptar').click();
    await expect(page.getByRole('dialog')).toBeHidden();
    // One request for each attempt: after a failure the translations that would follow are not
    // sent.
    expect(calls).toBe(call);
    await expect(page.getByRole('alert')).toContainText('no sabemos si se ha hecho');
    // Three rows in both rounds: the original, the first copy and the page whose answer was lost.
    // The second round adds none, because its request was not carried out.
    await expect(families).toHaveCount(3);
  }
  // The next attempt completes that copy instead of making another.
  await runRowAction(families.last(), 'Duplicar página');
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(families).toHaveCount(3);
  const copies = await callAs<typeof pages>('edi1', 'GET', '/clubs/1/pages/word?languageId=11');
  // Both copies at the head of the list have three relatives. A completed copy that lacked a
  // language would give [3, 2], for example.
  expect(copies.slice(0, 2).map(({ relatedPages }) => relatedPages.length)).toEqual([3, 3]);

  await runOnSelected(page, [families.nth(0), families.nth(1)], 'Eliminar');
  await expect(families).toHaveCount(1);
});

test('a menu item shows its page even while that is hidden, and leaves the site with it', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('edi1');
  const pages = await callAs<{ id: number; title: { rendered: string } }[]>(
    'edi1',
    'GET',
    '/clubs/1/pages/word?languageId=11',
  );
  // The id is looked up by title, and the title has to match in full. The exclamation mark only
  // quiets the compiler: if the page were absent, taking id from undefined would throw here.
  const { id } = pages.find(({ title }) => title.rendered === 'Instalaciones')!;
  const item = { title: 'La pista', type: 'post_type', 'object-id': id, status: 'publish' };
  // Puts the prefix before each name, so 'object-id' is sent as 'menu-item-object-id'.
  const fields = Object.fromEntries(Object.entries(item).map(([name, value]) => [`menu-item-${name}`, value]));
  await callAs('edi1', 'POST', '/clubs/1/create_menu/word', { ...fields, languageId: '11' });
  // The page is hidden after the item has been linked to it, so the form below opens on an item
  // whose page is no longer public.
  await callAs('edi1', 'PATCH', `/clubs/1/page/word/${id}`, { status: 'private' });

  await open('/es/admin/content/menu/list');
  await lineOf(page, 'La pista').locator('.name').click();
  await expect(page.getByRole('combobox', { name: 'Seleccione una página' })).toHaveText('Instalaciones');
  await page.keyboard.press('Escape');

  await page.getByRole('link', { name: 'Páginas' }).first().click();
  // includeHidden finds the link even where the strip does not display it. For the same reason the
  // checks ask whether it is attached and not whether it is visible.
  const link = page.locator('app-menu-strip').getByRole('link', { name: 'La pista', includeHidden: true });
  await expect(link).toBeAttached();
  await runRowAction(rowOf(page, 'Instalaciones'), 'Eliminar');
  await button(page, 'Eliminar').click();
  // There is no reload in between, so the strip itself has to drop the link once the page is
  // removed.
  await expect(link).not.toBeAttached();
});

test('a translation is hidden like its page, also if a colleague hides that meanwhile', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('edi1');
  // Fills in the translation form but leaves it unsaved, so that the colleague can act before the
  // button is pressed. The checked switch proves that the form was opened while the page was still
  // visible.
  const translate = async (language: string, title: string) => {
    await open('/es/admin/content/pages/list');
    await rowOf(page, 'Instalaciones')
      .getByRole('link', { name: `Traducir: ${language}` })
      .click();
    await expect(page.getByRole('switch', { name: 'Visibilidad' })).toBeChecked();
    await page.getByRole('textbox', { name: 'Página' }).fill(title);
  };
  await translate('IT', 'Impianti');
  // The colleague creates a version of page 52 in the same language first, so the save that
  // follows meets an existing one and has to be refused.
  const theirs = { title: 'Strutture', status: 'publish', languageId: '14', pageMasterId: '52' };
  await callAs('adm1', 'POST', '/clubs/1/create_page/word', theirs);
  await button(page, 'Crear página').click();
  await expect(page.getByRole('alert')).toContainText('ya existe en ese idioma');

  await translate('CA', 'Instal·lacions');
  // The open form still has its switch on when the page becomes a draft. The translation must
  // nevertheless be stored as a draft, which the last check reads from the API.
  await callAs('adm1', 'PATCH', '/clubs/1/page/word/103', { title: 'Instalaciones', status: 'draft' });
  await button(page, 'Crear página').click();
  await expect(rowOf(page, 'Instalaciones')).toContainText('Oculta');
  const [translation] = await callAs('edi1', 'GET', '/clubs/1/pages/word?languageId=13');
  expect(translation).toMatchObject({ title: { rendered: 'Instal·lacions' }, status: 'draft' });
});

test('a page is hidden and shown together with its versions in other languages', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('edi1');
  await open('/es/admin/content/pages/list');
  await rowOf(page, 'Nuestra historia').getByText('Nuestra historia').click();
  await page.getByRole('switch', { name: 'Visibilidad' }).click();
  await button(page, 'Guardar cambios').click();
  const question = page.getByRole('dialog');
  await expect(question.getByRole('checkbox', { name: /otros idiomas: Inglés/ })).toBeChecked();
  // Cancelling must leave the form as it was: the next click on save has to bring the same
  // question again, without touching the switch.
  await question.getByRole('button', { name: 'Cancelar' }).click();
  await button(page, 'Guardar cambios').click();
  // The question must be on the screen before the colleague writes, so that it was put together
  // without the Catalan version.
  await expect(question).toBeVisible();
  // Somebody else corrects both versions and adds a third one while the question stands.
  const corrected = { status: 'publish', content: '<p>1988</p>' };
  for (const [id, title] of [
    [101, 'Nuestra historia'],
    [102, 'Our history'],
  ])
    await callAs('adm1', 'PATCH', `/clubs/1/page/word/${id}`, { ...corrected, title });
  const theirs = { ...corrected, title: 'La nostra història', languageId: '13', pageMasterId: '51' };
  await callAs('adm1', 'POST', '/clubs/1/create_page/word', theirs);
  // Accepting does not save yet. The question named only English, so it comes back with Catalan
  // added and needs a second yes.
  await question.getByRole('button', { name: 'Aceptar' }).click();
  await expect(question.getByRole('checkbox', { name: /otros idiomas: Inglés, Catalán/ })).toBeChecked();
  await question.getByRole('button', { name: 'Aceptar' }).click();
  await expect(rowOf(page, 'Nuestra historia')).toContainText('Oculta');
  for (const id of [101, 102]) {
    const stored = await callAs('edi1', 'GET', `/clubs/1/page/word/native/${id}`);
    // The form was opened before the colleague's correction. Finding '<p>1988</p>' together with
    // the draft status shows that hiding did not write the older content back.
    expect(stored.page).toMatchObject({ post_status: 'draft', post_content: corrected.content });
  }

  // A function and not a value, because the Catalan version is read twice: as a draft after hiding
  // and as published at the end.
  const catalan = async () => (await callAs('edi1', 'GET', '/clubs/1/pages/word?languageId=13'))[0];
  expect(await catalan()).toMatchObject({ title: { rendered: theirs.title }, status: 'draft' });

  // With the stored user removed and the address loaded anew, the page is asked for as a visitor
  // would ask, and a draft must not be shown to him.
  await page.evaluate(() => localStorage.removeItem('currentUser'));
  await page.goto('/es/content/pages/101');
  await expect(page.getByText('Esta página no existe')).toBeVisible();

  await signIn('edi1');
  await open('/es/admin/content/pages/list');
  await rowOf(page, 'Nuestra historia').getByText('Nuestra historia').click();
  await page.getByRole('switch', { name: 'Visibilidad' }).click();
  await button(page, 'Guardar cambios').click();
  await expect(question.getByRole('checkbox', { name: /otros idiomas: Inglés, Catalán/ })).toBeChecked();
  await question.getByRole('button', { name: 'Aceptar' }).click();
  await expect(rowOf(page, 'Nuestra historia')).not.toContainText('Oculta');
  expect(await catalan()).toMatchObject({ status: 'publish' });
});

test('menu items are added, renamed, hidden and nested', async ({ page, open, signIn, stubApi, callAs }) => {
  await page.setViewportSize({ width: 1280, height: 1900 });
  await signIn('edi1');
  await open('/es/admin/content/menu/list');
  const dialog = page.getByRole('dialog');
  await button(page, 'Añadir enlace').click();
  await choose(select(page, 'Seleccione un tipo'), 'Personalizado');
  // An address with the javascript scheme has to be refused with a message. The dialog stays open,
  // so the same form is then used for a link to a page.
  await dialog.getByRole('textbox', { name: 'Url de destino' }).fill('javascript:alert(1)');
  await dialog.getByRole('button', { name: 'Añadir enlace' }).click();
  await expect(dialog).toContainText('Escribe la dirección completa');
  await choose(select(page, 'Seleccione un tipo'), 'Página');
  await dialog.getByRole('textbox', { name: 'Nombre' }).fill('Horarios');
  await choose(select(page, 'Seleccione una página'), 'Horarios de secretaría');
  await dialog.getByRole('button', { name: 'Añadir enlace' }).click();
  await expect(page.getByRole('link', { name: 'Horarios', includeHidden: true }).first()).toBeAttached();

  // Saves the item twice without changing it. The field shows 'Inscripciones' while the stored
  // title ends in a space, so the form has to take the space off and put it back. If it failed to
  // take it off, the field would not match in the second round.
  for (let round = 0; round < 2; round++) {
    await lineOf(page, 'Inscripciones').locator('.name').click();
    await expect(dialog.getByRole('textbox', { name: 'Nombre' })).toHaveValue('Inscripciones');
    await dialog.getByRole('button', { name: 'Guardar cambios' }).click();
    await expect(dialog).toBeHidden();
  }
  const items = await callAs<{ title: string }[]>(null, 'GET', '/clubs/1/menu/word?menu=top-menu&languageId=11');
  // toContain compares whole entries of an array, so a title with no space or with two would not
  // pass.
  expect(items.map(({ title }) => title)).toContain('Inscripciones ');
  await lineOf(page, 'Contacto').getByRole('button', { name: 'Acciones' }).click();
  await expect(page.getByRole('menuitem', { name: /Eliminar.*puedes ocultarlo/ })).toBeDisabled();
  await page.keyboard.press('Escape');

  const endFailure = await stubApi(/create_menu/, { status: 500 });
  await runRowAction(lineOf(page, 'Tienda'), 'Ocultar');
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  // After the failed save the line must not carry the picture, or it would look hidden while the
  // item is still shown.
  await expect(lineOf(page, 'Tienda').getByRole('img')).toBeHidden();
  await endFailure();

  // Counts the answered saves of the order. It looks at responses and not at requests, because the
  // reload below must wait until the server has replied.
  let orders = 0;
  page.on(
    'response',
    (response) => response.url().includes('reorder_menu') && response.request().method() === 'POST' && orders++,
  );
  await stubApi(/reorder_menu/, { wait: 300 });
  await drag(page, 'Cantera', 'Inicio', 0.1);
  // Dropped at 0.5 of 'Equipos', 'Tienda' becomes its child. 'Galería', dropped there at 0.4, must
  // not, which the last line checks by the full text of the nested list.
  await drag(page, 'Tienda', 'Equipos', 0.5);
  await expect(handleOf(page, 'Tienda')).toBeFocused();
  await drag(page, 'Galería', 'Equipos', 0.4);
  // Each of the three drags has to be saved. A reload before the third answer could show an order
  // that is not yet complete.
  await expect.poll(() => orders).toBe(3);
  await page.reload();
  await expect(page.locator('.line').first()).toContainText('Cantera');
  await expect(childrenOf(page, 'Equipos')).toHaveText('Tienda');
});

test.describe('on a phone', () => {
  // tap works only in a context with touch, and the height of 600 is what the finger positions
  // below are measured against.
  test.use({ viewport: { width: 390, height: 600 }, hasTouch: true, isMobile: true });

  test('a finger drags a menu item straight down, while the page follows it', async ({ page, open, signIn }) => {
    await signIn('edi1');
    await open('/es/admin/content/menu/list');
    // A trial waits until the handle stands still and nothing covers it.
    await handleOf(page, 'Inicio').tap({ trial: true });
    const { x, y } = (await handleOf(page, 'Inicio').boundingBox())!;
    // The touches are sent over the DevTools protocol, which Playwright offers for Chromium only.
    // It lets the test hold the finger down and move it step by step.
    const session = await page.context().newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchMove', top: number) =>
      session.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: x + 20, y: top }] });

    await touch('touchStart', y + 20);
    // Moves in steps of 20, as a finger would, down to just above 580. The touch at 590 then stays
    // 10 above the lower edge, where the page keeps scrolling.
    for (let top = y + 40; top < 580; top += 20) await touch('touchMove', top);
    await touch('touchMove', 590);
    // Looked at in each frame, because the page goes on until the finger leaves its edge.
    await handleOf(page, 'Foro').evaluate(async (handle) => {
      while (handle.getBoundingClientRect().bottom > innerHeight) await new Promise(requestAnimationFrame);
    });
    // Leaving the edge ends the scrolling. Only then is the position of 'Fotos' measured, since a
    // box read while the page moves would be out of date when the finger gets there.
    await touch('touchMove', 300);
    await touch('touchMove', (await handleOf(page, 'Fotos').boundingBox())!.y + 40);
    // For touchEnd the protocol wants an empty list of points, as no finger is left on the screen.
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await expect(childrenOf(page, 'Galería').getByRole('listitem')).toHaveText([
      'Fotos',
      'Inicio',
      'Álbumes',
      'Vídeos',
    ]);
  });
});

test('the menu says why the entry of the registrations cannot be hidden', async ({ page, open, signIn }) => {
  const reason = 'Solo se muestra mientras hay inscripciones abiertas.';
  await signIn('edi1');
  await open('/es/admin/content/menu/list');
  const line = lineOf(page, 'Inscripciones');
  await line.getByRole('button', { name: 'Acciones' }).click();
  // The reason is part of the entry's accessible name, so a screen reader hears why it is
  // disabled.
  for (const entry of ['Ocultar', 'Eliminar'])
    await expect(page.getByRole('menuitem', { name: `${entry} ${reason}` })).toBeDisabled();
  await page.getByRole('menuitem', { name: 'Editar' }).click();
  await expect(page.getByRole('dialog')).toContainText(reason);
  // A count of zero would also hold while no dialog is open. The text check before it makes sure
  // that the form is there.
  await expect(page.getByRole('dialog').getByRole('switch')).toHaveCount(0);
});

test('banners are added with a picture, edited, ordered and removed', async ({ page, open, signIn, stubApi }) => {
  await signIn('edi1');
  await open('/es/admin/banners');
  await expect(page).toHaveURL('/es/admin/banners/left');
  await choose(select(page, 'Posición del banner'), 'Lateral derecho');
  await expect(rowOf(page, 'Dona material')).toBeVisible();
  // Keeps the last part of the address of each POST and PUT, in the order sent. Other methods are
  // left out.
  const writes: string[] = [];
  page.on('request', (sent) => ['POST', 'PUT'].includes(sent.method()) && writes.push(sent.url().split('/').at(-1)!));

  const dialog = page.getByRole('dialog');
  await button(page, 'Añadir banner').click();
  await dialog.getByRole('textbox', { name: 'Nombre' }).fill('Lotería');
  await dialog.getByRole('textbox', { name: 'Enlace' }).fill('www.loteria.example');
  await dialog.getByRole('switch').click();
  await dialog.getByRole('button', { name: 'Añadir banner' }).click();
  await dialog.locator('input[type=file]').setInputFiles(jpeg);
  await expect(dialog.getByAltText('Lotería')).toBeVisible();
  await button(page, 'Guardar cambios').click();
  await expect(dialog).toBeHidden();

  await rowOf(page, 'https://www.loteria.example').getByText('Lotería').click();
  await dialog.getByRole('textbox', { name: 'Nombre' }).fill('Rifa');
  // Only a PUT to an address ending in a number fails, that is, the change of an existing banner.
  const endFailure = await stubApi(/banners\/\d+$/, { method: 'PUT', status: 500 });
  await button(page, 'Guardar cambios').click();
  await expect(dialog.getByRole('alert')).toContainText('No se ha podido guardar');
  await endFailure();
  await button(page, 'Guardar cambios').click();

  await button(page, 'Ordenar').click();
  await expect(dialog).toBeHidden();
  await drag(page, 'Rifa', 'Busca tu equipo: De 6 a 99 años', 0.2);
  // The two entries '1000' are the failed change and its repetition, both for the new banner. As
  // the whole list is compared, a second 'banners' would reveal that the retry had created another
  // one.
  await expect.poll(() => writes).toEqual(['banners', 'banners_images', '1000', '1000', 'bannersorder']);
  await button(page, 'Volver').last().click();
  await runOnSelected(page, [rowOf(page, 'Busca tu equipo'), rowOf(page, 'Dona material')], 'Eliminar');
  await page.getByRole('link', { name: 'Inicio' }).first().click();
  await expect(page.getByAltText('Rifa').first()).toBeAttached();
  await expect(page.getByAltText(/Dona material/)).toHaveCount(0);
});

test('who moves banners hears that a colleague has deleted one of them', async ({ page, open, signIn, callAs }) => {
  await signIn('edi1');
  await open('/es/admin/banners/top');
  const rows = page.locator('.content-row');
  await expect(rows).toHaveCount(3);
  // all() does not wait for rows to appear, so the count before it is needed to have the three of
  // them loaded.
  for (const row of await rows.all()) await row.getByRole('checkbox').check();
  const banners = await callAs('edi1', 'GET', '/clubs/1/banners');
  const { id } = banners.find(({ position }: { position: string }) => position === 'top');
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Mover', exact: true }).click();
  await choose(select(page.getByRole('dialog'), 'Posición'), 'Lateral derecho');
  // Deleted after the selection was made and the dialog opened, so the move is still sent for
  // three banners of which one is gone.
  await callAs('edi1', 'DELETE', `/clubs/1/banners/${id}`);
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('alert')).toContainText('Alguien ha eliminado un elemento de esta lista');
  await expect(rows).toHaveCount(2);
});

test('a replaced picture also shows once the page is loaded anew', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es');
  const banner = page.locator('#banners-left').getByRole('img');
  // naturalWidth is the width of the picture that the browser has really decoded: 480 for the old
  // one and 800 for the new. An old picture kept in the cache would still give 480 at the end.
  await expect(banner).toHaveJSProperty('naturalWidth', 480);
  await open('/es/admin/banners/left');
  await runRowAction(rowOf(page, 'Tienda del club'), 'Editar');
  await page.getByRole('dialog').locator('input[type=file]').setInputFiles(jpeg);
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await open('/es');
  await expect(banner).toHaveJSProperty('naturalWidth', 800);
});

test('an administrator adds a sponsor and moves it; a protected one stays', async ({ page, open, signIn, stubApi }) => {
  await signIn('adm1');
  await open('/es/admin/sponsor/list');
  await button(page, 'Añadir patrocinador').click();
  await choose(select(page, 'Categoría'), 'Antiguos patrocinadores');
  await expect(page.getByText('Esta categoría está oculta')).toBeVisible();
  await choose(select(page, 'Categoría'), 'Colaboradores');
  await expect(page.getByText('Esta categoría está oculta')).toBeHidden();
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Café Ola');
  await button(page, 'Guardar').click();
  await expect(page.getByRole('alert')).toContainText('Elige una imagen');
  await button(page, 'Subir imagen').click();
  await page.getByRole('dialog').locator('input[type=file]').setInputFiles(jpeg);
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Aceptar|Guardar/ })
    .click();
  await expect(page.getByRole('dialog')).toBeHidden();
  // The request is aborted, so the app gets no answer and cannot tell whether the sponsor was
  // stored. That is why the next save has to ask in an alertdialog before it sends the same again.
  const mend = await stubApi(/\/sponsor$/, { method: 'POST', abort: true });
  await button(page, 'Guardar').click();
  await expect(page.getByRole('alert')).toContainText('no sabemos si se ha hecho');
  await mend();
  await button(page, 'Guardar').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('Se han guardado los cambios.')).toBeVisible();
  await expect(page).toHaveURL('/es/admin/sponsor/list');

  await button(page, 'Ordenar').click();
  const saved = page.waitForResponse(
    (response) => response.url().includes('/sponsor/table?') && response.request().method() === 'POST',
  );
  await drag(page, 'Café Ola', 'Amigos del fútbol sala', 0.5);
  // The reload must not overtake the saving of the new order, or it could cut the request off.
  await saved;
  await page.reload();
  await expect(page.getByRole('region', { name: 'Amigos del fútbol sala' })).toContainText('Café Ola');

  // Exact, because 'Antiguos patrocinadores' contains the same word and case would be ignored.
  const category = page.getByRole('region', { name: 'Patrocinadores', exact: true });
  await rowOf(page, 'Clínica Dársena').getByRole('button', { name: 'Acciones' }).click();
  await expect(page.getByRole('menuitem', { name: /Eliminar/ })).toBeDisabled();
  await page.keyboard.press('Escape');
  // Selects by the box in the header. The deletion that follows has to remove the ordinary sponsor
  // and leave the one whose own delete entry is disabled.
  await category.getByRole('columnheader').getByRole('checkbox').check();
  await category.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Eliminar' }).click();
  await button(page, 'Aceptar').click();
  await expect(category).not.toContainText('Horno Tres Espigas');
  await expect(category).toContainText('Clínica Dársena');
});

test('a club without categories of sponsors is led to its first one', async ({ page, open, signIn, stubApi }) => {
  await signIn('adm1');
  // An empty list stands for a club that has no categories yet.
  await stubApi(/\/sponsors\/table/, { json: [] });
  await open('/es/admin/sponsor/add');
  await page.getByRole('link', { name: 'Añadir categoría' }).click();
  await expect(page).toHaveURL('/es/admin/sponsor/category/add');
});

test('two people put sponsors in order at the same time', async ({ page, open, signIn, callAs }) => {
  await signIn('adm1');
  await open('/es/admin/sponsor/list');
  await button(page, 'Ordenar').click();
  // The page must have loaded the old order before the other person changes it, or there would be
  // no conflict to test.
  await expect(handleOf(page, 'Amigos del fútbol sala')).toBeVisible();
  type Category = { id: string; name: string; children: { id: string; name: string }[] };
  const read = () => callAs<Category[]>('adm1', 'GET', '/clubs/1/sponsors/table?sectionId=-1&publicView=false');
  // At least two sponsors are needed in each category, since neither reversing nor moving down
  // would change a list of one.
  const [first, second] = (await read()).filter(({ children }) => children.length > 1);
  const reversed = first.children.toReversed();
  // Places count from 0, so for two sponsors the former second one gets 0 and the former first one
  // gets 1.
  const order = reversed.map(({ id }, place) => ({ id, order: place }));
  await callAs('adm1', 'POST', '/clubs/1/sponsor/table?sectionId=-1', [{ id: first.id, children: order }]);

  const saved = page.waitForResponse(
    (response) => response.url().includes('/sponsor/table?') && response.request().method() === 'POST',
  );
  // One press moves the first sponsor a place down, from index 0 to 1, and saves at once.
  await handleOf(page, second.children[0].name).press('ArrowDown');
  await saved;
  const namesOf = async ({ id }: Category) =>
    (await read()).find((category) => category.id === id)!.children.map(({ name }) => name);
  // The page still held the old order of the first category. That it stays reversed shows that
  // saving the second did not write the first back.
  expect(await namesOf(first)).toEqual(reversed.map(({ name }) => name));
  expect((await namesOf(second))[1]).toBe(second.children[0].name);
});

test('a renamed category of sponsors keeps the section that its form does not show', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/sponsor/category/edit/804');
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Amigos de la pista');
  const saving = page.waitForRequest((request) => request.method() === 'PATCH');
  await button(page, 'Guardar').click();
  // Checks the request itself: sectionId has to travel along with the new name although the form
  // has no field for it.
  expect((await saving).postDataJSON()).toMatchObject({ name: 'Amigos de la pista', sectionId: '102' });
});

test('an editor is neither offered the sponsors nor let in', async ({ page, open, signIn }) => {
  await signIn('edi1');
  await open('/es/admin/banners/left');
  await expect(page.locator('a[href$="/admin/sponsor"]')).toHaveCount(0);
  await open('/es/admin/sponsor');
  // Retries until the app has led the editor away, so the sponsor address may still show for a
  // moment.
  await expect(page).not.toHaveURL(/sponsor/);
});
