/*
 * These tests check which season the screens choose when one season has ended and the next has not
 * begun, and what happens to teams that exist in both. Most of them first post to /dev/season-end,
 * which returns the seasons, and then prepare teams and roles through `callAs` before the browser
 * opens a page. The ids in `seasonIds` keep their names after that call, so `running` then stands
 * for the season that has just ended. The expected titles are looked up in the API's answer and
 * not written down here. `expectSeason` reads the season select wherever a page or a dialog shows
 * one.
 */
import type { Page } from '@playwright/test';
import { seasonIds } from '../demo-api/data/clubs.ts';
import { button, choose, field, openList, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { bulkMenu } from './members.ts';

/** Checks a season select, whether it is the browser's own or not. */
async function expectSeason(page: Page, title: string): Promise<void> {
  // Where several season selects are on screen, the last one in the document counts. In the steps
  // below that open a dialog, the list behind it may have one too.
  const list = select(page, 'Temporada').last();
  await list.waitFor();
  // The function runs in the browser. The text content of a native select would join the titles of
  // all its options, so the selected option is read instead.
  const read = (element: HTMLElement) =>
    element instanceof HTMLSelectElement ? element.selectedOptions[0]?.text : element.textContent;
  // The select can be there before its value is, so the title is read again until it matches or
  // the time runs out.
  await expect.poll(async () => (await list.evaluate(read))?.trim()).toBe(title);
}

// In summer no season is running, and the oldest one on record must not take its place.
test('between two seasons every screen opens on the one that began last', async ({ page, signIn, callAs }) => {
  // Six addresses and four further steps share the time limit of this one test, which is therefore
  // raised to three minutes.
  test.setTimeout(180_000);
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  // Mapping over the ids puts the ended season first and the coming one second, whatever the order
  // of the answer. An id that the answer lacks would fail at the next use of its title.
  const [{ title }, next] = [seasonIds.running, seasonIds.next].map((id) => seasons.find((one) => one.id === id)!);
  await signIn('adm1');

  for (const path of [
    'team/select',
    'competitions/standings',
    'admin/teams/list',
    'admin/calendar/view',
    'admin/attendance/list',
    'admin/accounting/general',
  ])
    await test.step(path, async () => {
      // These six screens show what already exists, so they are expected to stay on the season
      // that began last. The steps further down that create something expect the next one.
      await page.goto(`/es/${path}`);
      await expectSeason(page, title);
    });

  await test.step("a player's profile", async () => {
    // The profile names the season in its text and not in a select, so `expectSeason` would find
    // nothing to read here.
    await page.goto('/es/user/pla1/teams');
    await expect(page.getByRole('main')).toContainText(`Temporada: ${title}`);
  });

  await test.step('a role for several members', async () => {
    await page.goto('/es/admin/users/database/full');
    await page.getByRole('checkbox', { name: 'Seleccionar todo' }).check();
    await bulkMenu(page, 'Asignar rol');
    // The role has to be chosen before the season is checked. `exact` keeps out other roles whose
    // names merely contain "Entrenador".
    await openList(select(page.getByRole('dialog'), 'Rol'));
    await page.getByRole('option', { name: 'Entrenador', exact: true }).click();
    // What is new belongs to the season that comes.
    await expectSeason(page, next.title);
  });

  await test.step('a new player', async () => {
    // The fragment opens the form for a player, whose role belongs to a season.
    await page.goto('/es/admin/users/add/user#players');
    await expectSeason(page, next.title);
  });

  await test.step('a new team', async () => {
    await page.goto('/es/admin/teams/list');
    // The select that is checked next is the one of the new team's form, which proposes the coming
    // season although the list behind it stays on the former one.
    await button(page, 'Nuevo equipo').click();
    await expectSeason(page, next.title);
  });
});

test("new teams that train before their season begins stand beside the former ones on their people's pages", async ({
  page,
  signIn,
  callAs,
}) => {
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  // `former` is the season that the call above has ended, and `next` has not begun yet. The coach
  // has a team in each of them.
  const [former, next] = [seasonIds.running, seasonIds.next].map((id) => seasons.find((season) => season.id === id)!);
  // The name is that of a team which the coach already has in the former season. Only the season
  // can tell the two apart, which is what the expectations below rely on.
  const team = { name: 'Sénior Femenino', seasonId: next.id, sectionId: '101' };
  const { id } = await callAs('adm1', 'POST', '/clubs/1/teams', team);
  // The list of coaches takes ids of users and not their names, and the session made for coa1
  // tells the id.
  const { me } = await callAs(null, 'POST', '/dev/sessions', { username: 'coa1' });
  await callAs('adm1', 'PATCH', `/clubs/1/teams/${id}/coaches`, { id: [me.id] });
  // The browser signs in only after the appointment, so that the session starts with both teams.
  await signIn('coa1');

  await page.goto('/es/user/coa1/calendar');
  // Both seasons are selected together, and the select joins their titles with a comma, the former
  // one first.
  await expect(select(page, 'Temporada')).toContainText(`${former.title}, ${next.title}`);
  await expect(select(page, 'Equipos')).toContainText(`Sénior Femenino (${next.title})`);
  // The button with the coach's first name opens the menu of the account, where the teams are
  // folded under "Mis equipos".
  await page.getByRole('button', { name: 'Nuria' }).click();
  await page.locator('summary', { hasText: 'Mis equipos' }).click();
  // The menu adds the season in parentheses because the name alone would give two equal links.
  for (const { title } of [former, next])
    await expect(page.getByRole('link', { name: `Sénior Femenino (${title})` })).toBeVisible();
  await page.goto('/es/user/coa1/teams');
  for (const { title } of [former, next]) await expect(page.getByText(`Temporada: ${title}`)).toBeVisible();
});

test('a coach who is appointed in the last month of a season sees the new team at once', async ({
  page,
  signIn,
  callAs,
}) => {
  // This test does not end the season: it needs the running one with its true end, from which the
  // browser's date is worked out.
  const seasons = await callAs<{ id: string; end: string }[]>(null, 'GET', '/seasons?type=SAP');
  const running = seasons.find(({ id }) => id === seasonIds.running)!;
  const team = { name: 'Alevín Nuevo', seasonId: seasonIds.next, sectionId: '101' };
  const { id } = await callAs('adm1', 'POST', '/clubs/1/teams', team);
  const { me } = await callAs(null, 'POST', '/dev/sessions', { username: 'mem1' });
  await callAs('adm1', 'PATCH', `/clubs/1/teams/${id}/coaches`, { id: [me.id] });
  await signIn('mem1');
  // A day has 86,400,000 ms, so the date becomes 15 days before the end: for a season that ends on
  // 30 June, 15 June. Only the browser's clock is set, the API keeps its own. It must happen
  // before the page is opened, since the page picks its seasons as it loads.
  await page.clock.setSystemTime(Date.parse(running.end) - 15 * 86_400_000);
  await page.goto('/es/user/mem1/calendar');
  // The team belongs to the next season, which by the browser's date has not begun, and yet it
  // must be offered.
  await expect(select(page, 'Equipos')).toContainText('Alevín Nuevo');
});

test("in summer a summary knows the next season's roles, and offers the teams of both", async ({
  page,
  signIn,
  callAs,
}) => {
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  const { title } = seasons.find(({ id }) => id === seasonIds.next)!;
  const team = { name: 'Sénior Femenino', seasonId: seasonIds.next, sectionId: '101' };
  const { id } = await callAs('adm1', 'POST', '/clubs/1/teams', team);
  const { me } = await callAs(null, 'POST', '/dev/sessions', { username: 'mem1' });
  // The appointment gives mem1 a coach's role in the next season only, the one that the summary
  // has to show below.
  await callAs('adm1', 'PATCH', `/clubs/1/teams/${id}/coaches`, { id: [me.id] });
  await signIn('adm1');
  await page.goto('/es/user/mem1/settings/general');
  await expect(page.locator('#roles')).toContainText('Entrenador');
  await page.getByRole('button', { name: 'Añadir rol' }).click();
  const dialog = page.getByRole('dialog');
  await choose(select(dialog, 'Rol'), 'Jugador');
  // The option carries the title of its season, so this picks the new team and not the former one
  // of the same name.
  await choose(select(dialog, 'Equipo'), `Sénior Femenino (${title})`);
  await expect(select(dialog, 'Equipo')).toContainText(title);

  // This page shows the roles of one season.
  await page.goto('/es/user/mem1/settings/rol');
  // The locator `dialog` is resolved anew at each use, so it also finds the dialog of this second
  // page.
  await button(page, 'Asignar rol').click();
  await choose(select(dialog, 'Rol'), 'Jugador');
  await choose(select(dialog, 'Equipo'), `Sénior Femenino (${title})`);
  await button(dialog, 'Asignar rol').click();
  // The first button hands in the role, and "Aceptar" answers the question that follows it.
  await button(dialog, 'Aceptar').click();
  // The page has to turn to the season of the new role, or the role just assigned would not be in
  // sight.
  await expectSeason(page, title);
  await expect(page.getByRole('main')).toContainText('Jugador');
});

test("a player's calendar outlives a hidden team, and ends the trainings of the former one", async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  // The locator is evaluated at each expectation, so the same one serves before and after the
  // season has ended.
  const training = page.locator('.calendar-entry', { hasText: 'Preparación física' });
  // The wait for a first entry makes sure that the calendar works before it is turned. The wait
  // for an idle network matters for the count of zero at the end, which would also hold while the
  // entries of the next month are still loading.
  const openNextMonth = async () => {
    await open('/es/user/pla1/calendar');
    await expect(page.locator('.calendar-entry').first()).toBeVisible();
    await button(page, 'Fechas siguientes').click();
    await page.waitForLoadState('networkidle');
  };
  await signIn('pla1');
  await openNextMonth();
  // Without this check the zero at the end would prove nothing, as the training might never have
  // been in that month.
  await expect(training.first()).toBeVisible();

  await callAs(null, 'POST', '/dev/season-end');
  const team = { name: 'Sénior Femenino', seasonId: seasonIds.next, sectionId: '101' };
  const { id } = await callAs('adm1', 'POST', '/clubs/1/teams', team);
  const { me } = await callAs(null, 'POST', '/dev/sessions', { username: 'pla1' });
  await callAs('adm1', 'PATCH', `/clubs/1/teams/${id}/players`, { id: [me.id] });
  // The team stays in place with its player and is only made invisible. The calendar must cope
  // with a team that the player has but that is hidden.
  const hidden = { team: { seasonId: seasonIds.next }, teamClub: { visibility: false } };
  await callAs('adm1', 'PUT', `/clubs/1/teams/${id}`, hidden);
  await openNextMonth();
  // The hidden team is still named in the player's own select, which also shows that the page did
  // not fail before the trainings are counted.
  await expect(select(page, 'Equipos')).toContainText('Sénior Femenino');
  // The trainings belonged to the team of the ended season, so they may not go on into the
  // following month.
  await expect(training).toHaveCount(0);
});

test('the calendar turns to the season in which a new training was made', async ({ page, signIn, open, callAs }) => {
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  const { title } = seasons.find(({ id }) => id === seasonIds.next)!;
  // The training needs a team in the next season, and "Faro 2" is a name that the select can
  // match.
  await callAs('adm1', 'POST', '/clubs/1/teams', { name: 'Faro 2', seasonId: seasonIds.next, sectionId: '101' });
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  await button(page, 'Crear evento').click();
  await page.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
  const dialog = page.getByRole('dialog');
  // The old teams often have the same names.
  await expect(select(dialog, 'Temporada')).toContainText(title);
  await choose(select(dialog, 'Equipos'), 'Faro 2');
  // This first "Aceptar" confirms the team and leads to the form of the training. The one after
  // the times saves it.
  await button(dialog, 'Aceptar').click();
  await field(dialog, 'Título').fill('Primer bote');
  await field(dialog, 'Hora de inicio').fill('18:00');
  await field(dialog, 'Hora de fin').fill('19:30');
  await button(dialog, 'Aceptar').click();
  await expect(page.locator('.calendar-entry', { hasText: 'Primer bote' })).toBeVisible();
  // The calendar behind the dialog has to change its own season as well, or the new training would
  // be missing from it.
  await expectSeason(page, title);
});

test('a team is not moved to another season without a question that names what goes along', async ({
  page,
  signIn,
  callAs,
}) => {
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'GET', '/seasons?type=SAP');
  const { title } = seasons.find(({ id }) => id === seasonIds.next)!;
  await signIn('adm1');
  await page.goto('/es/team/11/edit/basics');
  // Choosing the season only changes the form. The question comes when the form is saved.
  await choose(select(page, 'Temporada'), title);
  await button(page, 'Guardar').last().click();
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText(title);
  // The pattern asks for all three counts but not for their values, so a text such as "Jugadores:
  // 12 · Entrenadores: 2 · Partidos: 8" passes and the demo data may change.
  await expect(question).toContainText(/Jugadores: \d+ · Entrenadores: \d+ · Partidos: \d+/);
  await button(question, 'Cancelar').click();
  await expect(question).toHaveCount(0);
  // The form may still show the season that was chosen, so the API is asked whether the team has
  // really stayed where it was.
  const { team } = await callAs('adm1', 'GET', '/clubs/1/teams/11');
  expect(team.seasonId).toBe(seasonIds.running);
});

test('a team whose record holds the season itself, and not its id, is renamed without a question about it', async ({
  page,
  signIn,
  open,
  callAs,
  stubApi,
}) => {
  const json = await callAs('adm1', 'GET', '/clubs/1/teams/11');
  // Without the id, the season can only be read from the rest of the record. A form that compared
  // the missing id with the selected season would take it for a move and ask.
  delete json.team.seasonId;
  // Only reading is answered with the changed record. The pattern ends after the number, so
  // addresses below the team are not caught.
  await stubApi(/^\/clubs\/1\/teams\/11$/, { method: 'GET', json });
  await signIn('adm1');
  await open('/es/team/11/edit/basics');
  await field(page, 'Nombre').fill('Sénior A');
  await button(page, 'Guardar').last().click();
  // The message can appear only if no question stands in the way of saving.
  await expect(page.getByText('Se han guardado los cambios.')).toBeVisible();
});

test('a list of players names their teams of the season that it shows', async ({ page, signIn, callAs }) => {
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  const [former, next] = [seasonIds.running, seasonIds.next].map((id) => seasons.find((season) => season.id === id)!);
  const team = { name: 'Sénior Nuevo', seasonId: next.id, sectionId: '101' };
  const { id } = await callAs('adm1', 'POST', '/clubs/1/teams', team);
  const { me } = await callAs(null, 'POST', '/dev/sessions', { username: 'pla1' });
  // The player now has a team in both seasons, so the row must choose between them by the season
  // that the list shows.
  await callAs('adm1', 'PATCH', `/clubs/1/teams/${id}/players`, { id: [me.id] });
  await signIn('adm1');
  await page.goto('/es/admin/users/database/players');
  await field(page, 'Usuario').fill('pla1');
  const row = page.locator('.content-row').filter({ hasText: 'pla1' });
  // No season has been picked yet: the list starts with the one that began last, as the other
  // screens do.
  await expect(row).toContainText(former.title);
  await expect(row).not.toContainText('Sénior Nuevo');
  // The select is taken through both seasons, so that the row has to follow a change and not just
  // the state in which the page was opened.
  await choose(select(page, 'Temporada').last(), former.title);
  await choose(select(page, 'Temporada').last(), next.title);
  await expect(row).toContainText('Sénior Nuevo');
  await expect(row).toContainText(next.title);
});
