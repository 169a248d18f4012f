/*
 * Drives the dialog in which news posts are written, translated, edited and given photos, tags and
 * video links. The tests sign in as `edi1`, and those that need an existing post create it through
 * the API with `write` before they open a page. Answers that are refused, fail or hang are
 * arranged before the click that meets them and released before the step that has to succeed. The
 * outcome is then read from the request that was sent, from the API, or from the pages that show
 * the post.
 */
import type { Locator, Page } from '@playwright/test';
import { call, expect, test } from './fixtures.ts';
import { runPostAction } from './news-steps.ts';

/**
 * `write` spreads these defaults first, so the fields of a test win. With languageId '13' and
 * languageCode 'CA' the draft becomes a Catalan post, while isPrivate stays true unless a test
 * says otherwise.
 */
const draft = { asClub: true, isPrivate: true, text: '<p>Os esperamos.</p>', languageId: '11', languageCode: 'ES' };

/**
 * Creates a post without the editor and returns its publicationMasterId. That id stands in the
 * address of the post's page, and passing it to a second call adds another language to the same
 * post.
 */
const write = async (page: Page, post: object): Promise<string> =>
  (await call(page, 'POST', '/new/clubs/1/publications', { ...draft, ...post })).publicationMasterId;

async function choose(editor: Locator, kind: string, list: string, option: string | RegExp): Promise<void> {
  // Names given as strings match any part of a label, without regard to case, so `exact` keeps
  // longer labels that contain the kind from matching too.
  await editor.getByRole('button', { name: kind, exact: true }).click();
  await editor.getByRole('combobox', { name: list }).click();
  // Options are searched in the whole page, so it does not matter whether the open list is drawn
  // inside the dialog. With `first()` a pattern such as /vs/ may fit several games without an
  // error.
  await editor.page().getByRole('option', { name: option }).first().click();
}

test('an editor publishes a post with all that belongs to it, once', async ({ page, signIn, stubApi }) => {
  const sent: unknown[] = [];
  // Collects the body of each post that is sent. Photo uploads go to an address that ends in
  // publication_images, so they do not count here.
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().endsWith('/publications')) sent.push(request.postDataJSON());
  });
  await signIn('edi1');
  await page.goto('/es');
  await page.getByRole('button', { name: 'Publicar' }).click();
  const editor = page.getByRole('dialog');
  const title = editor.getByRole('textbox', { name: 'Título de la publicación' });
  const publish = editor.getByRole('button', { name: 'Publicar' });

  await title.fill('x'.repeat(141));
  await publish.click();
  await expect(title).toHaveAccessibleDescription('El texto es demasiado largo: acórtalo un poco');
  // The title must be refused before any request leaves the browser; a refusal by the server would
  // show up here as an entry.
  expect(sent).toEqual([]);
  await title.fill('Torneo de Reyes');
  // Typing key by key lets the editor turn the leading dash into a list and the line break into
  // its next item. The published post is later expected to hold the two items 'Mañana' and
  // 'Tarde'.
  await editor.getByRole('textbox', { name: 'Contenido de la publicación' }).pressSequentially('- Mañana\nTarde');

  // A screenshot yields real JPEG bytes, so the uploads need no image file on disk.
  const photo = await page.screenshot({ type: 'jpeg' });
  const addPhotos = async (count: number) => {
    // The wait has to begin before the click, or the file chooser could open before anybody
    // listens for it.
    const chooser = page.waitForEvent('filechooser');
    await editor.getByRole('button', { name: 'Añadir imagen' }).click();
    const files = Array.from({ length: count }, (_, i) => `${i}.jpg`);
    await (await chooser).setFiles(files.map((name) => ({ name, mimeType: 'image/jpeg', buffer: photo })));
  };
  await editor.getByRole('button', { name: 'Foto' }).click();
  const endRefusal = await stubApi(/publication_images$/, { status: 415 });
  await addPhotos(1);
  await expect(editor.getByRole('alert')).toContainText('Solo .jpg');
  await expect(title).toHaveValue('Torneo de Reyes');
  await endRefusal();
  // One photo was refused and two are added now. The count of exactly two below shows that the
  // refused one left nothing behind.
  await addPhotos(2);
  await expect(editor.getByRole('button', { name: 'Eliminar imagen' })).toHaveCount(2);
  await expect(editor.getByRole('alert')).toBeHidden();

  // Whoever publishes in their own name sees no switches, so none of them is sent as on.
  const byMail = editor.getByRole('switch', { name: 'Avisar por correo' });
  // Switched on first on purpose: once the post is no longer the club's, the switch disappears,
  // and the request must still say emailNotification false.
  await byMail.click();
  await expect(byMail).toBeChecked();
  await editor.getByRole('checkbox', { name: 'Publicar como club' }).uncheck();
  await expect(editor.getByRole('switch')).toHaveCount(0);
  await choose(editor, 'Equipo', 'Equipos', 'Sénior Femenino');
  await choose(editor, 'Categoría', 'Categoría', 'Cantera');
  await choose(editor, 'Partido', 'Partidos', /vs/);
  await editor.getByRole('checkbox', { name: 'Publicación privada' }).check();
  await expect(editor.getByRole('checkbox', { name: 'Publicar como club' })).toBeDisabled();

  const endFailure = await stubApi(/\/new\/clubs/, { status: 500 });
  await publish.click();
  await expect(editor.getByRole('alert')).toContainText('No se ha podido guardar');
  await endFailure();
  // Empties the array that the listener keeps filling, so the attempt that failed with 500 is not
  // counted with the next one.
  sent.length = 0;
  // The second click of the pair must not send the post again. The last check compares with an
  // array of one entry, so two requests would fail it.
  await publish.dblclick();
  await expect(page).toHaveURL(/\/es\/publication\/\d+$/);
  await expect(editor).toBeHidden();

  const post = page.getByRole('article', { name: 'Torneo de Reyes' });
  await expect(post.locator('.text li')).toHaveText(['Mañana', 'Tarde']);
  await expect(post.locator('app-publication-images').getByRole('button')).toHaveCount(2);
  for (const tag of ['Sénior Femenino', 'Cantera']) await expect(post.getByRole('link', { name: tag })).toBeVisible();
  await expect(post.locator('app-publication-game-widget')).toBeVisible();
  expect(sent).toMatchObject([{ emailNotification: false }]);
});

test('photos keep the order in which they were chosen, and a lost one is sent again alone', async ({
  page,
  signIn,
}) => {
  const names = ['playa.jpg', 'gol.jpg', 'cena.jpg'];
  const photo = await page.screenshot({ type: 'jpeg' });
  // Adds 0, 1 or 2 bytes after the same picture. The three files then differ in their base64 text,
  // by which the handler below tells them apart, while the picture itself stays the same.
  const files = names.map((name, i) => ({
    name,
    mimeType: 'image/jpeg',
    buffer: Buffer.concat([photo, Buffer.alloc(i)]),
  }));
  const sent: string[] = [];
  const stored: string[] = [];
  await page.route(/publication_images$/, async (route) => {
    const { data } = route.request().postDataJSON();
    const index = files.findIndex(({ buffer }) => buffer.toString('base64') === data);
    sent.push(names[index]);
    // The name is recorded just before, so the count is 1 on the first try of gol.jpg, which is
    // cut off, and 2 on the retry, which goes through.
    if (index === 1 && sent.filter((name) => name === names[1]).length === 1) return route.abort();
    // Holds back the first photo until the third is stored, so the answers arrive in another order
    // than the files were chosen. This also needs uploads that run side by side: sent one by one,
    // the third would never start and the poll would time out.
    if (index === 0) await expect.poll(() => stored[2]).toBeTruthy();
    const response = await route.fetch();
    // Filed under the position in which the photo was chosen, not the one in which it arrived.
    // That makes `stored` the order the published post has to show.
    stored[index] = String((await response.json()).id);
    await route.fulfill({ response });
  });
  await signIn('edi1');
  await page.goto('/es');
  await page.getByRole('button', { name: 'Publicar' }).click();
  const editor = page.getByRole('dialog');
  await editor.getByRole('textbox', { name: 'Título de la publicación' }).fill('Torneo de Reyes');
  await editor.getByRole('button', { name: 'Foto' }).click();
  const chooser = page.waitForEvent('filechooser');
  await editor.getByRole('button', { name: 'Añadir imagen' }).click();
  await (await chooser).setFiles(files);

  await expect(editor.getByRole('alert')).toContainText('No se ha podido subir');
  await expect(editor.getByRole('alert')).toContainText('(gol.jpg)');
  await expect(editor.getByText('Fotos por subir: 1')).toBeVisible();
  const publish = editor.getByRole('button', { name: 'Publicar' });
  // As long as a chosen photo is missing, the post cannot go out without it.
  await expect(publish).toBeDisabled();
  await editor.getByRole('button', { name: 'Reintentar: gol.jpg' }).click();
  const request = page.waitForRequest(/\/new\/clubs\/1\/publications$/);
  await publish.click();
  expect((await request).postDataJSON().images).toEqual(stored);
  // Four uploads are expected: one for each photo and a second for gol.jpg. Both lists are sorted
  // because the order of sending is not what is checked here.
  expect(sent.sort()).toEqual([...names, names[1]].sort());
});

test('a photo that comes to a standstill can be sent again, and counts if it arrives after all', async ({
  page,
  signIn,
  stubApi,
}) => {
  const photo = { name: 'gol.jpg', mimeType: 'image/jpeg', buffer: await page.screenshot({ type: 'jpeg' }) };
  const lineIsBack = Promise.withResolvers<void>();
  // The upload gets no answer until the test resolves the promise, which stands for a line that is
  // dead for a while.
  await stubApi(/publication_images$/, { until: lineIsBack.promise });
  await signIn('edi1');
  // The clock is replaced before the page loads, so that the timers the page sets can be moved by
  // hand.
  await page.clock.install();
  await page.goto('/es');
  await page.getByRole('button', { name: 'Publicar' }).click();
  const editor = page.getByRole('dialog');
  await editor.getByRole('button', { name: 'Foto' }).click();
  const chooser = page.waitForEvent('filechooser');
  await editor.getByRole('button', { name: 'Añadir imagen' }).click();
  await (await chooser).setFiles(photo);
  await expect(editor.getByRole('progressbar', { name: 'gol.jpg' })).toBeVisible();

  // Jumps 21 seconds ahead without waiting for them. The upload is still open at this point, and
  // the page must now offer to send it again.
  await page.clock.fastForward(21_000);
  await expect(editor.getByRole('alert')).toContainText('(gol.jpg)');
  const retry = editor.getByRole('button', { name: 'Reintentar: gol.jpg' });
  await expect(retry).toBeVisible();
  // Nobody presses the retry button. The answer to the first upload arrives late and must by
  // itself remove the button, the alert and the count of photos to come.
  lineIsBack.resolve();
  await expect(retry).toBeHidden();
  await expect(editor.getByRole('alert')).toBeHidden();
  await expect(editor.getByText('Fotos por subir')).toBeHidden();
});

test('an editor who works in Spanish changes the Catalan version, and nothing else', async ({ page, signIn }) => {
  await signIn('edi1');
  const tags = { categories: ['104'] };
  const master = await write(page, { title: 'Cena de Reyes', ...tags });
  // Sharing the publicationMasterId makes this a second language of the same post and not a post
  // of its own.
  const catalan = { languageId: '13', languageCode: 'CA', publicationMasterId: master };
  await write(page, { title: 'Sopar de Reis', ...tags, ...catalan });

  await page.goto('/es/admin/publications/list');
  const row = page.getByRole('row').filter({ hasText: 'Cena de Reyes' });
  await row.getByRole('button', { name: 'Editar publicación: CA' }).click();
  const editor = page.getByRole('dialog');
  const title = editor.getByRole('textbox', { name: 'Título de la publicación' });
  await expect(title).toHaveValue('Sopar de Reis');
  await title.fill('Sopar de gala');
  await editor.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(editor).toBeHidden();
  await expect(page.getByRole('row').filter({ hasText: 'Sopar de gala' })).toBeVisible();
  // `row` looks for 'Cena de Reyes' anew each time it is used, so this fails if the save has
  // overwritten the Spanish title.
  await expect(row).toBeVisible();

  await page.goto(`/ca/publication/${master}`);
  await expect(page.getByRole('article', { name: 'Sopar de gala' }).getByRole('link', { name: 'Club' })).toBeVisible();
  await page.goto(`/es/publication/${master}`);
  await expect(page.getByRole('article', { name: 'Cena de Reyes' })).toBeVisible();
});

test('a members-only post is translated for members, with its tags, into a language that is missing', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('edi1');
  const master = await write(page, { title: 'Sopar de Reis', languageId: '13', languageCode: 'CA', teams: ['11'] });
  await page.goto('/ca');
  const post = page.getByRole('article', { name: 'Sopar de Reis' });
  await post.getByRole('button', { name: 'Traduir' }).click();
  const editor = page.getByRole('dialog');
  await expect(editor.getByRole('combobox', { name: /idioma/ })).toContainText('ES-ES');
  await editor.getByRole('textbox', { name: /Títol/ }).fill('Cena de Reyes');
  await expect(editor.getByText('Sopar de Reis')).toBeVisible();
  await editor.getByRole('button', { name: 'Traduir' }).click();
  await expect(page.getByText("La traducció s'ha desat")).toBeVisible();
  await expect(page).toHaveURL(`/ca/publication/${master}`);
  await expect(post).toBeVisible();
  // Asks for the Spanish version as a visitor. `toEqual` allows no further field, so a title or
  // text in the answer would fail the test, as would a translation that had lost the isPrivate of
  // its original.
  const seen = await callAs(null, 'GET', `/clubs/1/publications/${master}?languageId=11`);
  expect(seen).toEqual({ id: expect.any(String), isPrivate: true });
  await page.goto(`/es/publication/${master}`);
  const translation = page.getByRole('article', { name: 'Cena de Reyes' });
  await expect(translation.getByRole('link', { name: 'Sénior Femenino' })).toBeVisible();
});

test('whoever edits a post on its page reads that a colleague has deleted it', async ({ page, signIn, callAs }) => {
  await signIn('edi1');
  const id = await write(page, { title: 'Torneo de Reyes' });
  await page.goto(`/es/publication/${id}`);
  await runPostAction(page.getByRole('article'), 'Editar');
  const editor = page.getByRole('dialog');
  await editor.getByRole('textbox', { name: 'Título de la publicación' }).fill('Torneo');
  // The post vanishes while the editor is open with a changed title, so the save below meets a
  // post that is no longer there.
  await callAs('adm1', 'DELETE', `/clubs/1/publications/${id}`);
  // The page reads the post again, too, after the editor has found nothing.
  const readByPage = page.waitForResponse(/publications\/\d+\?.*languageCode=ES/);
  await editor.getByRole('button', { name: 'Guardar cambios' }).click();
  // Without this wait the alert could be checked before the page has reacted to its own second
  // reading, and a message that disappears right afterwards would go unnoticed.
  await readByPage;
  await expect(editor.getByRole('alert')).toContainText('Ya no existe');
  await editor.getByRole('button', { name: 'Cancelar' }).click();
  await expect(editor).toBeHidden();
  await expect(page).toHaveURL(/publication/);
});

test('tags that are taken away are gone after saving', async ({ page, signIn }) => {
  await signIn('edi1');
  const master = await write(page, { title: 'Viaje a la costa', teams: ['11', '12'] });
  await page.goto(`/es/publication/${master}`);
  const post = page.getByRole('article');
  await runPostAction(post, 'Editar');
  const editor = page.getByRole('dialog');
  // One tag goes and another comes in the same save: from teams 11 and 12, the first is removed
  // and 'Júnior Femenino' is added.
  await editor.getByRole('button', { name: 'Eliminar: Sénior Femenino' }).click();
  await choose(editor, 'Equipo', 'Equipos', 'Júnior Femenino');
  await editor.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(editor).toBeHidden();
  // The array demands exactly these two links in this order, so a 'Sénior Femenino' that survived
  // the save would make three and fail.
  await expect(post.getByRole('link', { name: /Sénior|Júnior/ })).toHaveText([/Sénior Masculino/, /Júnior Femenino/]);
});

test('a video link is refused with its reason, unless its section is closed', async ({ page, signIn, open }) => {
  await signIn('edi1');
  await open('/es');
  await page.getByRole('button', { name: 'Publicar', exact: true }).first().click();
  const dialog = page.getByRole('dialog');
  const publish = dialog.getByRole('button', { name: 'Publicar', exact: true });
  await dialog.getByRole('textbox', { name: 'Título de la publicación' }).fill('Resumen del partido');
  await dialog.getByRole('button', { name: 'Vídeo' }).click();
  const link = dialog.getByRole('textbox', { name: 'Enlace del vídeo' });
  await link.fill('www.example.org/video/1');
  await publish.click();
  await expect(dialog.getByRole('alert')).toContainText('debe ser de YouTube, Vimeo, Facebook o Twitch');
  // This is no address at all, so it calls for another message than a proper address on an
  // unsupported site.
  await link.fill('mi vídeo');
  await publish.click();
  await expect(dialog).toContainText('Escribe la dirección completa');
  // Pressing the button a second time closes the section. The unusable text was never cleared, yet
  // it must no longer keep the post from being published.
  await dialog.getByRole('button', { name: 'Vídeo' }).click();
  await publish.click();
  await expect(page.getByRole('article').getByRole('heading', { name: 'Resumen del partido' })).toBeVisible();
});
