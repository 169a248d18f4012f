/*
 * Drives the administration of news: hiding and translating posts, ordering categories, handing
 * out permissions and deciding on reported comments. A test signs in and often prepares its data
 * through the API, with call from its own page or callAs for someone else. It then works on the
 * list as a user would, finding rows by their text. Results are checked on the screen and, where
 * that could mislead, also through the API or with another user's eyes. Stubs make a request fail
 * or hang, and callAs lets a colleague change data while the page shows an older state.
 */
import { call, expect, test } from './fixtures.ts';
import { rowOf, runOnSelected, runRowAction } from './list-steps.ts';
import { runPostAction } from './news-steps.ts';
import { drag as dragLine } from './ordering.ts';

test('chosen publications leave the club’s page together, unless the platform refuses', async ({
  page,
  signIn,
  stubApi,
}) => {
  await signIn('adm3', '3');
  // The posts need a language that this club has, so the first one configured is taken.
  const [{ id: languageId }] = await call<{ id: string }[]>(page, 'GET', '/clubs/3/config/language/all');
  const titles = ['Bases de la copa', 'Bases de la liga', 'Bases del torneo'];
  for (const title of titles) {
    await call(page, 'POST', '/new/clubs/3/publications', { asClub: true, title, languageId });
  }
  // The pattern fits the third title too, since "del" begins with "de".
  const cards = page.getByRole('article', { name: /^Bases de/ });
  await page.goto('/es');
  await expect(cards).toHaveCount(3);

  await page.goto('/es/admin/publications/list');
  const rows = titles.map((title) => rowOf(page, title));
  const hidden = page.getByRole('img', { name: 'Publicación oculta' });
  // The pattern allows ids joined by commas, as in /publications/12,13,14, so one refusal covers
  // the whole selection. The returned function lifts the stub.
  const endFailure = await stubApi(/\/publications\/[\d,]+$/, { status: 500 });
  await runOnSelected(page, rows, 'Ocultar');
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  // After the refusal no row may look hidden, not even for part of the selection. The rows are
  // locators that are looked up afresh, so they serve again for the second attempt.
  for (const row of rows) await expect(row.locator(hidden)).toBeHidden();
  await endFailure();

  await runOnSelected(page, rows, 'Ocultar');
  for (const row of rows) await expect(row.locator(hidden)).toBeVisible();
  await page.goto('/es');
  // A page that is still loading has no cards either. Waiting for some other post first makes the
  // zero below mean something.
  await expect(page.getByRole('article')).not.toHaveCount(0);
  await expect(cards).toHaveCount(0);
});

test('the text of another language is edited from the list', async ({ page, signIn }) => {
  await signIn('edi1');
  const path = '/clubs/1/publications';
  // The old date keeps the post off the first page, so only the filter finds it.
  const write = async (title: string, languageId: string, publicationMasterId = '-1') => {
    // With -1 the post is a new one; with the id of an existing post the text becomes its
    // translation, as the Catalan title does for the Spanish one.
    const post = { asClub: true, isPrivate: true, categories: ['104'], title, languageId, publicationMasterId };
    const { id } = await call<{ id: string }>(page, 'POST', `/new${path}`, post);
    await call(page, 'PUT', `${path}/${id}`, { date: '2020-01-05T09:00:00.000Z', languageId });
    return id;
  };
  const spanish = await write('Cena de gala', '11');
  const catalan = await write('Sopar de gala', '13', spanish);

  await page.goto('/es/admin/publications/list');
  // Capitals check that the filter ignores case. The words occur in both titles, so both rows stay
  // in the list after the edit.
  await page.getByRole('textbox', { name: 'Publicación' }).fill('DE GALA');
  const row = rowOf(page, 'Cena de gala');
  // A language without a text offers to translate, while one that has a text offers to edit.
  await expect(row.getByRole('button', { name: 'Traducir: EN' })).toBeVisible();
  await row.getByRole('button', { name: 'Editar publicación: CA' }).click();
  const editor = page.getByRole('dialog');
  // The tags are typed as plain characters. They must come back as such in the list and from the
  // API, neither dropped nor turned into bold type.
  await editor.getByRole('textbox', { name: 'Título de la publicación' }).fill('Sopar <b>de gala</b>');
  await editor.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(editor).toBeHidden();
  await expect(rowOf(page, 'Sopar <b>de gala</b>')).toBeVisible();
  await expect(row).toBeVisible();
  const { card } = await call<{ card: { title: string; categories: unknown[] } }>(page, 'GET', `${path}/${catalan}`);
  // The editor changed just the title, so the one category given at the creation must still be
  // there.
  expect([card.title, card.categories.length]).toEqual(['Sopar <b>de gala</b>', 1]);
});

test('a post without a language, which is shown in all of them, is edited and stays so', async ({ page, signIn }) => {
  await signIn('edi1');
  await page.goto('/es/admin/publications/list');
  await page.getByRole('textbox', { name: 'Publicación' }).fill('abonos');
  await rowOf(page, 'Vendo dos abonos').getByText('Vendo dos abonos').click();
  const editor = page.getByRole('dialog');
  // The new title still contains "abonos", so the filter set above does not remove the row.
  await editor.getByRole('textbox', { name: 'Título de la publicación' }).fill('Vendo dos abonos, fila 4');
  const saved = page.waitForResponse((response) => response.request().method() === 'PUT');
  await editor.getByRole('button', { name: 'Guardar cambios' }).click();
  // The body of the request is checked because an editor could easily fill in the language of the
  // page, and then the post would no longer show in the others. Other fields are not compared.
  expect((await saved).request().postDataJSON()).toMatchObject({ languageId: null, languageCode: null });
  await expect(editor).toBeHidden();
  await expect(rowOf(page, 'fila 4')).toBeVisible();
});

test('categories are put in order, and a parent never goes without its sub-categories', async ({
  page,
  signIn,
  stubApi,
}) => {
  await signIn('edi1');
  const path = '/clubs/1/publications/categories';
  const [parent, child] = ['Escuela de verano', 'Campus de playa'];
  await page.goto('/es/admin/publications/categories');
  const dialog = page.getByRole('dialog');
  for (const category of [parent, child]) {
    await page.getByRole('button', { name: 'Añadir categoría' }).click();
    // The first click comes with an empty name, to see that the form refuses it and stays open for
    // the second.
    await dialog.getByRole('button', { name: 'Crear categoría' }).click();
    await expect(dialog.getByText('Este campo es obligatorio')).toBeVisible();
    await dialog.getByRole('textbox', { name: 'Nombre de la categoría' }).fill(category);
    await dialog.getByRole('button', { name: 'Crear categoría' }).click();
    await expect(rowOf(page, category)).toBeVisible();
  }

  const order = () => page.getByRole('button', { name: 'Ordenar', exact: true }).click();
  const drag = async (category: string, onto: string, depth: number) => {
    // The wait starts before the line is dropped, or a quick answer could be missed. It accepts an
    // answer with any status, so the helper also serves for the refused order below.
    const saved = page.waitForResponse(/\/categoriesorder$/);
    await dragLine(page, category, onto, depth);
    await saved;
  };
  await order();
  // Dropping the line at this depth makes it a sub-category. The reload then proves that the
  // server keeps it, as the dash before the name comes from fresh data.
  await drag(child, parent, 0.5);
  await page.reload();
  await expect(rowOf(page, `— ${child}`)).toBeVisible();

  // A parent cannot be hidden or removed without its sub-categories.
  await rowOf(page, parent).getByRole('button', { name: 'Acciones' }).click();
  await expect(page.getByRole('menuitem', { name: 'Ocultar' })).toBeDisabled();
  await expect(page.getByRole('menuitem', { name: 'No se puede eliminar porque tiene subcategorías' })).toBeDisabled();
  // The menu has to be closed before the next step, which works on the list beneath it.
  await page.keyboard.press('Escape');
  await rowOf(page, parent).getByRole('checkbox').check();
  await page.getByRole('button', { name: '· Acciones' }).click();
  await expect(page.getByRole('menuitem', { name: 'Eliminar Tienen subcategorías' })).toBeDisabled();
  await page.keyboard.press('Escape');

  await order();
  const endFailure = await stubApi(/\/categoriesorder$/, { status: 500 });
  await drag(child, 'Crónicas', 0.1);
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  await endFailure();
  // When the save is refused, the child must return to its parent's entry instead of staying where
  // it was dropped.
  await expect(page.getByRole('listitem').filter({ hasText: parent })).toContainText(child);
  await drag(child, 'Crónicas', 0.1);
  await page.reload();
  await expect(page.getByRole('row').nth(2)).toContainText(child);

  // The child has been moved away from the parent by now, so the bulk removal that was disabled
  // above can go ahead.
  await runOnSelected(page, [rowOf(page, parent), rowOf(page, child)], 'Eliminar');
  await expect(rowOf(page, parent)).toBeHidden();
  // The club has other categories, so only these two names are looked for in the answer.
  const left = await call<{ name: string }[]>(page, 'GET', path);
  expect(left.filter((category) => [parent, child].includes(category.name))).toEqual([]);
});

test('a category that the menu leads to is hidden only after a question', async ({ page, signIn, callAs }) => {
  const warning = 'Los enlaces del menú a esta categoría dejarán de funcionar.';
  const isHidden = (name: string) => rowOf(page, name).getByRole('img', { name: 'No visible' });
  // This category has no link in the menu, so hiding it must take effect at once. If a question
  // came up, the mark checked below would not appear.
  await callAs('edi1', 'POST', '/clubs/1/publications/categories', { name: 'Sin enlace' });
  await signIn('edi1');
  await page.goto('/es/admin/publications/categories');
  await runRowAction(rowOf(page, 'Sin enlace'), 'Ocultar');
  await expect(isHidden('Sin enlace')).toBeVisible();

  const question = page.getByRole('dialog');
  await runRowAction(rowOf(page, 'Cantera'), 'Ocultar');
  await expect(question).toContainText(warning);
  await question.getByRole('button', { name: 'Cancelar' }).click();
  // Cancelling must leave the category visible. Removal is tried next and cancelled too, so the
  // category is still there for the last attempt, which is accepted.
  await expect(isHidden('Cantera')).toHaveCount(0);
  await runRowAction(rowOf(page, 'Cantera'), 'Eliminar');
  await expect(question).toContainText(warning);
  await question.getByRole('button', { name: 'Cancelar' }).click();
  await runRowAction(rowOf(page, 'Cantera'), 'Ocultar');
  await question.getByRole('button', { name: 'Aceptar' }).click();
  await expect(isHidden('Cantera')).toBeVisible();
});

test('a role comments while it may', async ({ page, signIn }) => {
  const comment = page.getByRole('article').getByRole('button', { name: 'Comentar', exact: true });
  // Sets the switch as an administrator, then opens a post as a fan, so that the caller can look
  // at the comment button with the fan's eyes.
  const setFans = async (isOn: boolean) => {
    await signIn('adm1');
    await page.goto('/es/admin/publications/permissions');
    const ofFans = rowOf(page, 'Comentar').getByRole('switch').last();
    // A click reverses the switch, whatever its state, so it is clicked only when it differs from
    // the wish. The test thus does not depend on the state it finds.
    if ((await ofFans.isChecked()) !== isOn) await ofFans.click();
    await expect(ofFans).toBeChecked({ checked: isOn });
    await page.getByRole('button', { name: 'Guardar cambios' }).click();
    // The message must appear before the user changes, or the fan could read the old permissions.
    await expect(page.getByRole('status').filter({ hasText: 'Se han guardado los cambios.' })).toBeVisible();
    await signIn('fan1');
    await page.goto('/es/publication/7001');
    // The button is also absent while the page loads, so the post itself must show before the
    // caller checks for it.
    await expect(page.getByRole('article')).toBeVisible();
  };
  // Switching on comes first: it proves that the button can be found, so its later absence is due
  // to the permission.
  await setFans(true);
  await expect(comment).toBeVisible();
  await setFans(false);
  await expect(comment).toBeHidden();
});

test('one coach may not publish until the block is lifted; an editor hands out nothing', async ({ page, signIn }) => {
  const users = '/es/admin/publications/permissions/user';
  const publish = page.getByRole('button', { name: 'Publicar', exact: true });
  // Looks at the home page as the coach. The posts must have come first, as a button that has not
  // been drawn yet would pass for one that is withheld.
  const isOffered = async (shown: boolean) => {
    await signIn('coa1');
    await page.goto('/es');
    await expect(page.getByRole('article')).not.toHaveCount(0);
    await expect(publish).toBeVisible({ visible: shown });
  };
  await signIn('adm1');
  await page.goto(users);
  await page.getByRole('button', { name: 'Asignar permisos' }).click();
  const dialog = page.getByRole('dialog');
  const save = dialog.getByRole('button', { name: 'Guardar cambios' });
  await dialog.getByRole('button', { name: 'Bloqueados: Publicar' }).click();
  // A permission alone is not enough to save: somebody must be chosen as well.
  await expect(save).toBeDisabled();
  await dialog.getByRole('textbox', { name: 'Buscar usuario' }).fill('Nuria Torre');
  // Another coach has the same name, and comes second.
  await dialog
    .getByRole('button', { name: /^Seleccionar: Nuria/ })
    .first()
    .click();
  // The name alone does not tell the two coaches apart, so the chosen entry must add details in
  // brackets, with four digits among them.
  await expect(dialog.locator('.chosen li')).toHaveText(/Nuria Torregrosa Gandía \(.*\d{4}.*\)/);
  await save.click();
  const coach = rowOf(page, 'Nuria Torregrosa');
  // A blocked permission shows in the list as a switch that is off.
  await expect(coach.getByRole('switch', { name: 'Publicar' })).not.toBeChecked();
  await isOffered(false);

  await signIn('adm1');
  await page.goto(users);
  await runRowAction(coach, 'Quitar de la lista');
  // The request goes out only once the question is accepted, so it is early enough to start
  // waiting here. Without the wait, the coach could sign in before the block is lifted.
  const removed = page.waitForResponse((response) => response.request().method() === 'DELETE');
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await removed;
  await expect(coach).toBeHidden();
  await isOffered(true);

  await signIn('edi1');
  await page.goto(users);
  await expect(page).toHaveURL(/unauthorized/);
});

test('one permission after another is switched without waiting for the list', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto('/es/admin/publications/permissions/user');
  const switches = page.getByRole('switch');
  await expect(switches.first()).toBeVisible();
  // This promise never settles, so a reload of the list hangs for the rest of the test. The stub
  // comes after the first switch shows, because it would otherwise stop the first load too.
  await stubApi(/permission\/users/, { until: new Promise(() => undefined) });
  for (const place of [0, 1]) {
    await expect(switches.nth(place)).toBeChecked();
    // The address for saving has "permissions/" and ends in "/user", which the stub's pattern
    // "permission/users" does not fit, so saving still works.
    const saved = page.waitForResponse(/permissions\/\w+\/user$/);
    await switches.nth(place).click();
    await saved;
  }
  // Both are looked at again at the end, since the second click must not bring back the old state
  // of the first.
  for (const place of [0, 1]) await expect(switches.nth(place)).not.toBeChecked();
});

test('permissions go to nobody before the user sees who of those chosen is gone', async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await page.goto('/es/admin/publications/permissions/user');
  await page.getByRole('button', { name: 'Asignar permisos' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Permitidos: Notificar' }).click();
  for (const name of ['Vega Sahuquillo', 'Nuria Torregrosa']) {
    await dialog.getByRole('textbox', { name: 'Buscar usuario' }).fill(name);
    await dialog
      .getByRole('button', { name: `Seleccionar: ${name}` })
      .first()
      .click();
  }
  // The first of the two is deleted after being chosen, so the open dialog holds somebody who no
  // longer exists.
  await callAs('adm1', 'PATCH', '/users/1006', { clubId: '1', deletedAt: true });
  const save = dialog.getByRole('button', { name: 'Guardar cambios' });
  await save.click();
  await expect(dialog.getByRole('alert')).toContainText('alguien lo ha eliminado');
  // A list with one pattern demands exactly one entry: the deleted user is taken out and the other
  // stays chosen.
  await expect(dialog.locator('.chosen li')).toHaveText([/Nuria/]);
  // The first save gave the permission to nobody, so the user has to confirm the shortened list
  // with a second one.
  await save.click();
  await expect(rowOf(page, 'Nuria Torregrosa').getByRole('switch', { name: 'Notificar' })).toBeChecked();
});

test('an accepted report hides the comment, a rejected one leaves it', async ({ page, signIn }) => {
  await signIn('edi1');
  const path = '/clubs/1/publications/7001/comments';
  const texts = ['Vendo entradas', 'Menudo robo', 'Qué vergüenza'];
  for (const text of texts) {
    const { id } = await call<{ id: string }>(page, 'POST', `/new${path}`, { text });
    // Marking the comment as reported is what brings it into the list of reports.
    await call(page, 'PATCH', `/clubs/1/publications/8001/comments/${id}`, { informed: true });
  }
  await page.goto('/es/admin/publications/commentList');
  const [sale, robbery, shame] = texts.map((text) => rowOf(page, text));
  await runRowAction(sale, 'Aceptar denuncia');
  await page.getByRole('dialog').getByRole('button', { name: 'Eliminar' }).click();
  // An accepted report stays in the list with this mark, whereas a rejected one leaves it. That is
  // why the same row can be used again further down.
  await expect(sale).toContainText('Eliminado');
  // Reads what is published under the post and keeps just the texts of this test, as other
  // comments may be there. The order of the answer is kept.
  const seen = async () => {
    const comments = await call<{ text: string }[]>(page, 'GET', path);
    return comments.map(({ text }) => text).filter((text) => texts.includes(text));
  };
  await runOnSelected(page, [robbery], 'Rechazar denuncias', 'Rechazar');
  await expect(robbery).toBeHidden();
  // The first text is gone because its report was accepted. The second was rejected and the third
  // is still undecided, so both remain published.
  expect(await seen()).toEqual(texts.slice(1));

  // The question promises that the comments stay published, so those that were hidden are shown again.
  await runRowAction(sale, 'Rechazar denuncia');
  await expect(page.getByRole('dialog')).toContainText('Los comentarios eliminados volverán a publicarse.');
  await page.getByRole('dialog').getByRole('button', { name: 'Cancelar' }).click();
  // One of the two was deleted and the other was still waiting, so a single rejection has to bring
  // back the first and keep the second.
  await runOnSelected(page, [sale, shame], 'Rechazar denuncias', 'Rechazar');
  await expect(sale).toBeHidden();
  expect(await seen()).toEqual(texts);
});

test('a report on which a colleague has decided meanwhile stays as it was decided', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('edi1');
  const path = '/clubs/1/publications/7001/comments';
  // Writes a comment, reports it and returns its address in the API, through which the colleague
  // decides on it later.
  const report = async (text: string) => {
    const { id } = await call<{ id: string }>(page, 'POST', `/new${path}`, { text });
    const comment = `/clubs/1/publications/8001/comments/${id}`;
    await call(page, 'PATCH', comment, { informed: true });
    return comment;
  };
  const [rejected, accepted] = [await report('Menudo robo'), await report('Vendo entradas')];
  await page.goto('/es/admin/publications/commentList');
  // The list must have loaded before the colleague acts, so that the page still offers both
  // reports as open.
  await expect(rowOf(page, 'Vendo entradas')).toBeVisible();
  // Taking back the report rejects it, and making the comment inactive accepts the report.
  await callAs('adm1', 'PATCH', rejected, { informed: false });
  await callAs('adm1', 'PATCH', accepted, { active: false });

  await runRowAction(rowOf(page, 'Menudo robo'), 'Aceptar denuncia');
  await page.getByRole('dialog').getByRole('button', { name: 'Eliminar' }).click();
  await expect(page.getByRole('alert')).toContainText('ya está resuelta');
  await expect(rowOf(page, 'Menudo robo')).toBeHidden();
  // The refusal also refreshes the list: this row was never touched here, yet it now shows the
  // colleague's decision.
  await expect(rowOf(page, 'Vendo entradas')).toContainText('Eliminado');
  const seen = await call<{ text: string }[]>(page, 'GET', path);
  // The attempt to accept came too late, so the comment must not have been deleted.
  expect(seen.map(({ text }) => text)).toContain('Menudo robo');
});

test('a post in several languages is hidden and deleted in all of them, if the editor says so', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  await signIn('edi1');
  const write = (title: string, languageId: string, publicationMasterId = '-1') =>
    call(page, 'POST', '/new/clubs/1/publications', { asClub: true, title, languageId, publicationMasterId });
  const { publicationMasterId: master } = await write('Foto de la piscina', '11');
  await write('Foto de la platja', '13', master);
  // Asks for the club's posts with no user given, to learn what the public gets. The versions
  // share the master id, so one that is still visible in any language is enough for true.
  const seen = async () => {
    const posts = await callAs<{ publicationMasterId: string }[]>(null, 'GET', '/clubs/1/publications');
    return posts.some((post) => post.publicationMasterId === master);
  };

  await page.goto('/es/admin/publications/list');
  const dialog = page.getByRole('dialog');
  await runRowAction(rowOf(page, 'Foto de la piscina'), 'Ocultar publicación');
  await expect(dialog).toContainText('Foto de la piscina (Español)');
  await expect(dialog.getByRole('checkbox', { name: /otros idiomas: Catalán/ })).toBeChecked();
  // A colleague adds another translation while the question stands.
  await write('Camp photo', '12', master);
  await dialog.getByRole('button', { name: 'Ocultar publicación' }).click();
  // The first confirmation was given for Catalan alone, so it is not carried out. The question
  // comes back with English added and has to be answered again.
  await expect(dialog.getByRole('checkbox', { name: /otros idiomas: Inglés, Catalán/ })).toBeChecked();
  await dialog.getByRole('button', { name: 'Ocultar publicación' }).click();
  await expect(rowOf(page, 'Foto de la piscina').getByRole('img', { name: 'Publicación oculta' })).toBeVisible();
  // The reload shows the state that the server holds for the translation which was added late.
  await page.reload();
  await expect(rowOf(page, 'Camp photo').getByRole('img', { name: 'Publicación oculta' })).toBeVisible();
  expect(await seen()).toBe(false);

  await runRowAction(rowOf(page, 'Foto de la piscina'), 'Mostrar publicación');
  await expect(dialog.getByRole('checkbox', { name: /otros idiomas: Inglés, Catalán/ })).toBeChecked();
  await dialog.getByRole('button', { name: 'Mostrar publicación' }).click();
  await expect(dialog).toBeHidden();
  await expect(rowOf(page, /Foto de la|Camp photo/).getByRole('img', { name: 'Publicación oculta' })).toHaveCount(0);
  expect(await seen()).toBe(true);

  await open(`/es/publication/${master}`);
  await runPostAction(page.getByRole('article'), 'Borrar publicación');
  const others = dialog.getByRole('checkbox', { name: /otros idiomas/ });
  // Hiding and showing include the other languages by default, but deletion must not: the editor
  // has to ask for it.
  await expect(others).not.toBeChecked();
  await others.check();
  await dialog.getByRole('button', { name: 'Borrar publicación' }).click();
  await expect(page).toHaveURL('/es');
  await page.goto('/es/admin/publications/list');
  // The rows must have loaded, or the search for the deleted titles would find nothing on an empty
  // page.
  await expect(page.getByRole('row')).not.toHaveCount(0);
  await expect(rowOf(page, /Foto de la|Camp photo/)).toHaveCount(0);
});

test('a post made private closes in every language, and the translation of a hidden post is hidden', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  await signIn('adm1');
  const write = (title: string, languageId: string, publicationMasterId = '-1') =>
    call(page, 'POST', '/new/clubs/1/publications', { asClub: true, title, languageId, publicationMasterId });
  const { publicationMasterId: master } = await write('Acta de la junta', '11');
  const english = await write('Minutes of the board', '12', master);
  // The master id together with the language addresses the English version. It gets a text and a
  // team of its own, which the later change from the Spanish editor could overwrite by mistake.
  await call(page, 'PUT', `/clubs/1/publications/${master}`, {
    text: '<p>Agenda</p>',
    teams: ['11'],
    languageId: '12',
  });
  const seen = async () => {
    const posts = await callAs<{ publicationMasterId: string }[]>(null, 'GET', '/clubs/1/publications');
    return posts.some((post) => post.publicationMasterId === master);
  };
  const dialog = page.getByRole('dialog');
  const isPrivate = dialog.getByRole('checkbox', { name: /^Publicación privada/ });
  const others = dialog.getByRole('checkbox', { name: /otros idiomas: Inglés/ });

  await open(`/es/publication/${master}`);
  await runPostAction(page.getByRole('article'), 'Editar');
  // The question about other languages appears only when the privacy of the post changes.
  await expect(others).toBeHidden();
  await isPrivate.check();
  await expect(others).toBeChecked();
  await dialog.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(dialog).toBeHidden();
  expect(await seen()).toBe(false);
  const { card } = await call(page, 'GET', `/clubs/1/publications/${english.id}?languageId=12`);
  // Closing the post in English must change nothing but its privacy: title, text and the one team
  // are as they were before.
  expect([card.title, card.text, card.teams.length]).toEqual(['Minutes of the board', '<p>Agenda</p>', 1]);

  await page.goto('/es/admin/publications/list');
  const row = rowOf(page, 'Acta de la junta');
  await row.getByRole('button', { name: 'Editar publicación: ES' }).click();
  await isPrivate.uncheck();
  // Closing a post proposes the other languages, but opening it does not, so that a translation is
  // not made public unnoticed.
  await expect(others).not.toBeChecked();
  await others.check();
  await dialog.getByRole('button', { name: 'Guardar cambios' }).click();
  await expect(dialog).toBeHidden();
  await expect(rowOf(page, 'Minutes of the board').getByRole('img', { name: 'Publicación privada' })).toBeHidden();
  expect(await seen()).toBe(true);

  await runRowAction(row, 'Ocultar publicación');
  await dialog.getByRole('button', { name: 'Ocultar publicación' }).click();
  await expect(row.getByRole('img', { name: 'Publicación oculta' })).toBeVisible();
  // An older record does not say that it is hidden, but lacks the mark that it is visible.
  await callAs(null, 'POST', '/dev/old-club', { lack: 'missing' });
  await row.getByRole('button', { name: 'Traducir: CA' }).click();
  await expect(dialog).toContainText('Traducción de «Acta de la junta» · Publicación oculta');
  await dialog.getByRole('textbox', { name: 'Título de la publicación' }).fill('Acta de la reunió');
  // The request is caught, not its answer, because the test has to see what was sent at the moment
  // of creation.
  const creation = page.waitForRequest((request) => request.method() === 'POST' && /publications$/.test(request.url()));
  await dialog.getByRole('button', { name: 'Traducir' }).click();
  await expect(page).toHaveURL(`/es/publication/${master}`);
  expect(await seen()).toBe(false);
  // Not even for the moment until it is hidden.
  expect((await creation).postDataJSON().isPrivate).toBe(true);
  await page.goto('/es/admin/publications/list');
  const translation = rowOf(page, 'Acta de la reunió');
  await expect(translation.getByRole('img', { name: 'Publicación oculta' })).toBeVisible();
  // The translation was created as private, but that was just for the time until it was hidden. In
  // the end it must carry the hidden mark alone, or it would stay closed when the post is shown
  // again.
  await expect(translation.getByRole('img', { name: 'Publicación privada' })).toBeHidden();
});
