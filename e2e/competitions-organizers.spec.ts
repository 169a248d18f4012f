/*
 * Walks through the admin area for competitions: the dashboard, the organizers with their rules
 * and categories, the access limits and the settings. The tests change data in a dialog and then
 * look for the effect elsewhere, often after moving by links or history so that the app keeps what
 * it had loaded. Direct API calls play a colleague who changes something meanwhile, and stubs
 * delay or break single requests. Before checking that something is absent, the tests usually wait
 * for something that must be present, since an unfinished page would pass too.
 */
import {
  area,
  box,
  choose,
  confirmDeletion,
  dialog,
  ownOrganizer,
  previousWeek,
  rows,
  runMenu,
  schoolLeague,
} from './competitions-steps.ts';
import { button, select } from './controls.ts';
import { expect, test } from './fixtures.ts';

test('the dashboard shows weeks, organizers and games, narrowed by section', async ({ page, open, signIn }) => {
  await signIn('edi1');
  await open(area);
  await expect(page.locator('app-games-box')).toHaveCount(3);
  await expect(rows(box(page, 'Partidos')).first()).toBeVisible();
  // A platform league takes no games from a club.
  await open(`${area}/41`);
  await rows(page).first().click();
  // Waits for the page of the competition, as the missing button below would also be missing on a
  // page still loading.
  await expect(box(page, 'Partidos')).toBeVisible();
  await expect(button(page, 'Añadir partido')).toHaveCount(0);
  await open(area);
  // A locator is evaluated anew at each use, so this one follows the box through the changes of
  // the filter.
  const organizers = box(page, /^Competiciones /);
  await expect(organizers).toContainText('Liga Comarcal de Fútbol Sala');

  await button(page, 'Eliminar: Fútbol sala').click();
  await expect(organizers).not.toContainText('Liga Comarcal de Fútbol Sala');
  await expect(organizers).toContainText('Torneos del CD Valmarín');

  await page.getByRole('combobox', { name: 'Secciones' }).click();
  const all = page.getByRole('checkbox', { name: 'Seleccionar todo' });
  // One section was removed above, so the box for all of them is neither checked nor clear. The
  // first click from this state selects everything and the second clears it, which leaves no
  // organizers to show.
  await expect(all).toBeChecked({ indeterminate: true });
  await all.click();
  await expect(organizers).toContainText('Liga Comarcal de Fútbol Sala');
  await all.click();
  await expect(organizers).toContainText('No hay datos que mostrar');
  // Closes the open list of sections before the link on the page is used.
  await page.keyboard.press('Escape');

  await organizers.getByRole('link', { name: 'Competiciones' }).click();
  await page.locator('.role-name', { hasText: 'Copas de Verano' }).click();
  await expect(page).toHaveURL(`${area}/49`);
});

test('pages stay closed to those without the role, and to a competition under another organizer', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('coa1');
  await open(`${area}/dashboard`);
  await expect(page).toHaveURL('/es/auth/unauthorized');
  await signIn('adm1');
  // An administrator of a club gets into the area, but not into these two pages.
  for (const path of ['scraper/phases', 'mergeTeams']) {
    await open(`${area}/${path}`);
    await expect(page).toHaveURL('/es/auth/unauthorized');
  }
  // The address joins an organizer with a competition that is not its own. The answer is that the
  // page does not exist, not that access is denied.
  await open(`${ownOrganizer}/201`);
  await expect(page.getByRole('alert')).toContainText('Esta página no existe');
});

test('an organizer is created, edited and deleted', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open(area);
  await button(page, 'Añadir competición').click();
  const form = dialog(page);
  // The ampersand and the percent sign must come through saving and display unchanged.
  await form.getByLabel('Nombre de la competición').fill('Liga & Copa 100%');
  await form.getByLabel('Web oficial').fill('www.x.es');
  await expect(form).toContainText('Escribe la dirección completa');
  await form.getByLabel('Web oficial').fill('https://www.x.es');
  // The order matters, as each choice narrows the next: country, then province, then town. It is a
  // function because the choices are made twice.
  const pickPlace = async () => {
    await choose(form, 'País', 'España');
    await choose(form, 'Provincia', 'Valencia');
    await choose(form, 'Población', 'Valmarín');
  };
  await pickPlace();
  // Changing the country must clear the province and the town, which belong to the old one.
  await choose(form, 'País', 'Francia');
  await expect(form).not.toContainText(/Valencia|Valmarín/);
  await pickPlace();
  await choose(form, 'Deporte', 'Baloncesto');
  await choose(form, 'Método de gestión', 'Comunidad');
  await expect(form).toContainText('el tuyo ya no podrá cambiarla');
  await button(form, 'Añadir competición').click();
  // Cancelling keeps the dialog and its content, so only the management method has to be changed
  // before the next try.
  await button(page.getByRole('alertdialog'), 'Cancelar').click();
  await choose(form, 'Método de gestión', 'Privado');
  // The double click must create one organizer only. A second one of the same name would be found
  // by the last check of this test.
  await button(form, 'Añadir competición').dblclick();
  await expect(page).toHaveURL(`${area}/50`);
  const organizer = box(page, 'Liga & Copa 100%');
  await expect(organizer.getByRole('link')).toHaveAttribute('href', 'https://www.x.es');

  await runMenu(organizer, 'Editar');
  // Waits until the saved place is filled in, so that the edit starts from a complete form.
  await expect(form.getByRole('combobox', { name: 'Población' })).toContainText('Valmarín');
  await form.getByLabel('Web oficial').fill('');
  await button(form, 'Guardar cambios').click();
  await expect(form).toHaveCount(0);
  // The box has to be visible first: the link must be missing from it, not missing because the box
  // is.
  await expect(organizer).toBeVisible();
  await expect(organizer.getByRole('link')).toHaveCount(0);

  await runMenu(organizer, 'Eliminar');
  await confirmDeletion(page);
  await expect(page).toHaveURL(`${area}/dashboard`);
  await expect(box(page, /^Competiciones /)).toContainText('Copas de Verano');
  await expect(page.getByText('Liga & Copa 100%')).toHaveCount(0);
});

test('rules are checked, locked while in use, and deleted when free', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open(ownOrganizer);
  const [rules, form] = [box(page, 'Reglas'), dialog(page)];
  await button(rules, 'Añadir regla').click();
  // 21 characters are already too many for a name.
  await form.getByLabel('Nombre').fill('x'.repeat(21));
  // Leading zeros are accepted. The fields first all get 007, then one gets 1000, and the exact
  // list of two errors below shows that only the name and the 1000 are refused.
  for (const number of await form.getByRole('spinbutton').all()) await number.fill('007');
  await form.getByLabel('Puntos por partido ganado').fill('1000');
  await button(form, 'Crear regla').click();
  await expect(form.locator('mat-error')).toHaveText(['Nombre demasiado largo', 'No es un campo válido']);
  await form.getByLabel('Nombre').fill('Amistosos');
  // Negative points are valid, as the rule turns up in the list further down.
  await form.getByLabel('Puntos por partido ganado').fill('-3');
  await button(form, 'Crear regla').click();

  await button(rules, 'Editar: General').click();
  // A rule in use locks its points but not its name, which is changed next.
  await expect(form.getByLabel('Puntos por partido ganado')).toBeDisabled();
  await expect(form).toContainText('Hay categorías que usan esta regla');
  await form.getByLabel('Nombre').fill('Oficial');
  await button(form, 'Guardar regla').click();
  await expect(rules.getByRole('listitem')).toHaveText(['Oficial', 'Minibasket', 'Amistosos']);
  // A rule in use has no delete button at all.
  await expect(button(rules, 'Eliminar: Oficial')).toHaveCount(0);

  await button(rules, 'Eliminar: Minibasket').click();
  await button(form, 'Eliminar').click();
  await expect(rules.getByRole('listitem')).toHaveText(['Oficial', 'Amistosos']);
});

test('a rule that comes into use meanwhile keeps its points, says so, and stays', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  await open(ownOrganizer);
  const [rules, form] = [box(page, 'Reglas'), dialog(page)];
  // Giving a rule to a new category is what brings it into use, and it happens through the API
  // while the browser still believes the rule is free.
  const addCategory = (ruleId: string) =>
    callAs('edi1', 'POST', '/competitions', {
      ...{ organizationId: '43', seasonId: '2', name: 'Benjamín', gender: 'mixed', ruleId },
    });
  // Strips the name and the id from the first rule, so that its points can be reused for a new
  // rule without listing them here.
  const [{ name: _name, id: _id, ...points }] = await callAs('edi1', 'GET', '/organizations/43/rules');
  const { id } = await callAs('edi1', 'POST', '/organizations/43/rules', { ...points, name: 'Amistosos' });
  // The page was loaded before the new rule existed, so it has to be read again.
  await page.reload();

  await button(rules, 'Editar: Minibasket').click();
  await form.getByLabel('Puntos por partido ganado').fill('5');
  // 79 is the rule Minibasket, whose dialog is open with its points still editable.
  await addCategory('79');
  await button(form, 'Guardar regla').click();
  await expect(form).toContainText('sus puntos no se pueden cambiar');
  await button(form, 'Cancelar').click();

  await button(rules, 'Eliminar: Amistosos').click();
  await addCategory(id);
  await button(form, 'Eliminar').click();
  await expect(page.getByRole('alert')).toContainText('así que no se puede eliminar');
  // The refusal also refreshes the list, so the button that could not work is gone.
  await expect(button(rules, 'Eliminar: Amistosos')).toHaveCount(0);
});

test('a category needs a rule, keeps it once it has games, and is deleted only by the exact word', async ({
  page,
  open,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  await open(`${area}/49`);
  const form = dialog(page);
  // Takes the season that the page currently shows, so that the new category appears in the list
  // without switching. The rule is left to the caller.
  const fillCategory = async () => {
    await button(page, 'Crear categoría').click();
    await form.getByLabel('Nombre de la categoría').fill('Benjamín');
    await choose(form, 'Temporada', (await page.locator('.season .mat-mdc-select-value').innerText()).trim());
    await choose(form, 'Género', 'Mixto');
  };
  // Records the bodies sent from here on, before the first attempt, so that attempts which must
  // send nothing are caught as well.
  const posts: string[] = [];
  page.on(
    'request',
    (request) =>
      request.method() === 'POST' && request.url().endsWith('/competitions') && posts.push(request.postData()!),
  );
  await fillCategory();
  await expect(form).toContainText('No hay reglas disponibles');
  // With no rule to choose, the click must not send anything. The single body found further down
  // confirms it.
  await button(form, 'Crear categoría').click();

  await open(ownOrganizer);
  await fillCategory();
  await choose(form, 'Reglas de la categoría', 'Minibasket');
  await form.getByLabel('Edad mínima').fill('100');
  await button(form, 'Crear categoría').click();
  await expect(form).toContainText('Debes indicar una edad entre 0 y 99 años');
  // 0 is a valid age and has to be sent as a number, not dropped as if the field were empty.
  await form.getByLabel('Edad mínima').fill('0');
  await button(form, 'Crear categoría').click();
  await expect(rows(page).filter({ hasText: 'Benjamín' })).toContainText('Mixto');
  // Three clicks on the button, one request: the missing rule and the age of 100 were both stopped
  // in the form.
  expect(posts.map((body) => JSON.parse(body))).toEqual([
    { organizationId: '43', seasonId: '2', name: 'Benjamín', gender: 'mixed', minAge: 0, ruleId: '79' },
  ]);

  // A category of another season is not lost from sight.
  const season = page.locator('.season .mat-mdc-select-value');
  const title = (await season.innerText()).trim();
  await fillCategory();
  // An arrow key on the closed list moves to the neighbouring season without naming it.
  await select(form, 'Temporada').press('ArrowDown');
  await choose(form, 'Reglas de la categoría', 'Minibasket');
  await button(form, 'Crear categoría').click();
  // The page has switched to the season of the new category, where it is the only one.
  await expect(rows(page)).toHaveText([/Benjamín/]);
  await expect(season).not.toHaveText(title);
  await choose(page.locator('main'), 'Temporada', title);

  // The page of a competition that was open before must not show its old name.
  await page.locator('.role-name', { hasText: 'Liga Escolar del Faro' }).click();
  await expect(box(page, 'Liga Escolar del Faro')).toBeVisible();
  await page.goBack();
  await runMenu(rows(page).filter({ hasText: 'Liga Escolar' }), 'Editar');
  await expect(form.getByRole('combobox', { name: 'Reglas de la categoría' })).toContainText('General');
  // The rule can be read but not changed, because the category already has games.
  await expect(form.getByRole('combobox', { name: 'Reglas de la categoría' })).toBeDisabled();
  await expect(form).toContainText('Ya hay partidos');
  await form.getByLabel('Nombre de la categoría').fill('Liga Escolar');
  await button(form, 'Guardar cambios').click();
  // An exact match, since the former name begins with the same words.
  await page.getByRole('cell', { name: 'Liga Escolar', exact: true }).click();

  // Holds back the answer with the games until the promise is resolved, which gives time to see
  // that deletion cannot be confirmed before their number is known.
  const counting = Promise.withResolvers<void>();
  await stubApi(/\/games\?groupId=/, { until: counting.promise });
  await runMenu(box(page, 'Liga Escolar'), 'Eliminar');
  await expect(button(form, 'Aceptar')).toBeDisabled();
  counting.resolve();
  await expect(form).toContainText(/También se eliminan \d+ partidos con sus resultados. Ya jugados: \d+/);
  // A wrong word is refused in the dialog, before the deletion is attempted.
  await confirmDeletion(page, 'borrar');
  await expect(form).toContainText('Lo que has escrito no es correcto');
  // A failed deletion must leave the user on the page with the dialog open, so that the same
  // dialog succeeds once the stub is lifted.
  const mend = await stubApi(/competitions\/205$/, { method: 'DELETE', status: 500 });
  await confirmDeletion(page);
  await expect(form).toContainText('No se ha podido eliminar');
  await expect(page).toHaveURL(schoolLeague);
  await mend();
  await confirmDeletion(page);
  await expect(rows(page)).toHaveText([/Torneo de Primavera/, /Benjamín/]);
});

test('a community organizer is read only for the club that created it, also after a visit to a private game', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('adm1');
  await open(area);
  await page.getByRole('link', { name: 'Liga Comarcal de Fútbol Sala' }).click();
  // This first visit loads the organizer, so the second one, after the private game, runs with
  // whatever the app remembers from both.
  await expect(box(page, 'Reglas')).toBeVisible();
  await page.goBack();
  await runMenu(rows(page).filter({ hasText: 'Alevín Mixto' }), 'Ver partido');
  await expect(page).toHaveURL(/games\/\d+/);
  await page.goBack();
  await page.getByRole('link', { name: 'Liga Comarcal de Fútbol Sala' }).click();
  // The two rows prove that the page is filled before the controls for editing are found to be
  // missing.
  await expect(rows(page)).toHaveCount(2);
  await expect(page.locator('app-row-menu, app-line-button, button.add')).toHaveCount(0);
});

test('a deleted game stays gone across the tabs, and the games button keeps the week', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('adm1');
  await open(schoolLeague);
  const games = box(page, 'Partidos');
  const tab = (name: string) => games.getByRole('radio', { name }).click();
  await expect(rows(games)).toHaveCount(3);
  // The club plays at home either this week or the last.
  if (!(await rows(games).locator('.role-name').allInnerTexts()).some((name) => name.includes('Alevín'))) {
    await previousWeek(games);
  }
  // The tab narrows the list to the home game, so the menu below has one row to act on.
  await tab('Local');
  await expect(rows(games)).toHaveText([/Alevín Mixto/]);
  await runMenu(rows(games), 'Eliminar partido');
  await button(dialog(page), 'Eliminar').click();
  await expect(rows(games)).toHaveCount(0);
  await tab('Todos');
  // Three games less the deleted one. The list for this tab was loaded before the deletion and
  // must not bring the game back.
  await expect(rows(games)).toHaveCount(2);

  await previousWeek(games);
  // The week is read after stepping back, so the games page can match it only if the button passes
  // it on.
  const week = await games.locator('.week').innerText();
  await button(games, 'Partidos').click();
  await expect(page).toHaveURL(/admin\/competitions\/games\?from=/);
  await expect(page.locator('app-window-bar')).toContainText(week);
});

test('the figures of the week follow a deleted game, and the games below a renamed team', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('adm1');
  await open(schoolLeague);
  const teams = box(page, 'Equipos');
  // The label goes on after the team name, so the pattern fixes only its beginning.
  await button(teams, /^Editar: Alevín Mixto/).click();
  await dialog(page).getByRole('textbox').fill('Alevín Azul');
  await button(dialog(page), 'Guardar cambios').click();
  await expect(rows(box(page, 'Partidos')).filter({ hasText: 'Alevín Azul' })).toHaveCount(1);

  // The link stays within the running app, so games loaded earlier could still carry the old team
  // name.
  await page.getByRole('main').getByRole('link', { name: 'Competiciones' }).click();
  const total = page.locator('app-games-box').filter({ hasText: 'Partidos de esta semana' }).locator('.total');
  const before = Number(await total.innerText());
  await runMenu(rows(box(page, 'Partidos')).filter({ hasText: 'Alevín Azul' }), 'Eliminar partido');
  await button(dialog(page), 'Eliminar').click();
  // Compares with the figure read just before, so the test does not depend on how many games the
  // week holds: 8 would have to become 7.
  await expect(total).toHaveText(String(before - 1));
});

test('the settings show what a colleague has switched off since the club was loaded', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  await open(area);
  // Both changes come after the area was opened, so the app holds outdated values for the club.
  await callAs('adm1', 'PATCH', '/clubs/config/1', { gamesMenuActivation: false });
  await callAs('adm1', 'PATCH', '/clubs/1/admin/sport_sections/hasCompetition', [{ id: '102', hasCompetition: false }]);
  // Follows the link in the page instead of loading the address, which would start the app afresh
  // and hide outdated values.
  await page.locator('a[href="/es/admin/competitions/config"]').click();
  for (const name of ['Visibilidad de la competición', 'Secciones']) await button(page.getByRole('main'), name).click();
  await expect(page.getByRole('switch', { name: 'Página de partidos' })).not.toBeChecked();
  await expect(page.getByRole('checkbox', { name: 'Fútbol sala' })).not.toBeChecked();
});

test('settings take effect at once and survive a reload', async ({ page, open, signIn }) => {
  await signIn('edi1');
  await open(`${area}/config`);
  // The panels start closed after each opening of the page, hence a function for both visits.
  const openPanels = async () => {
    for (const name of ['Visibilidad de la competición', 'Secciones', 'Clasificación'])
      await button(page.getByRole('main'), name).click();
  };
  const check = (name: string) => page.getByRole('checkbox', { name, exact: true });
  await openPanels();
  await page.getByRole('switch', { name: 'Página de partidos' }).click();
  await check('Fútbol sala').uncheck();
  await page.getByRole('switch', { name: 'Mostrar todas las clasificaciones' }).click();
  // Clears the whole organizer first. Checking one of its competitions again then gives it the
  // state between checked and clear.
  await check('Torneos del CD Valmarín').uncheck();
  await button(page, 'Torneos del CD Valmarín').click();
  await check('Torneo de Primavera').check();
  await expect(check('Torneos del CD Valmarín')).toBeChecked({ indeterminate: true });
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Configuración actualizada')).toBeVisible();

  await page.locator('a[href="/es"]:visible').first().click();
  // Waits for the content of the home page, as the missing link would prove nothing on an empty
  // one.
  await expect(page.getByRole('article').first()).toBeVisible();
  // A post may still link to them.
  await expect(page.locator('a[href="/es/games"]:not(article a)')).toHaveCount(0);

  await open(`${area}/config`);
  await openPanels();
  // Read after opening the page again, so the values come from what was saved and not from the
  // form.
  await expect(check('Fútbol sala')).not.toBeChecked();
  await expect(check('Torneos del CD Valmarín')).toBeChecked({ indeterminate: true });
});
