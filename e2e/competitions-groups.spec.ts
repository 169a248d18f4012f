/*
 * Drives the admin pages for a competition's phases, groups, teams and group games through a real
 * browser, checking the Spanish texts that the user sees. Most changes go through one dialog, and
 * its result is read back from the boxes of the page. Where a test needs data in place, or a
 * colleague acting at the same moment, it calls the API directly while the browser keeps its own
 * state. Failures are staged by stubbing a single request, and the function that the stub returns
 * has to be awaited before the same request can succeed again.
 */
import type { Locator, Page } from '@playwright/test';
import {
  area,
  box,
  choose,
  confirmDeletion,
  dialog,
  ownOrganizer,
  pickClub,
  previousWeek,
  rows,
  runMenu,
  schoolLeague,
  springTournament,
} from './competitions-steps.ts';
import { button } from './controls.ts';
import { expect, test } from './fixtures.ts';

const phases = (page: Page) => box(page, 'Competición');
/**
 * The handle is found by its accessible name, so the same locator serves for dragging with the
 * mouse and for moving an item with the arrow keys.
 */
const handle = (page: Page, title: string) => button(page, `Arrastra para ordenar: ${title}`);

/**
 * Playwright's raw mouse is used because the drag needs real intermediate moves. The function
 * returns only when the preview element is gone, so the caller sees the list after the drop has
 * settled.
 */
async function drag(from: Locator, to: Locator): Promise<void> {
  // The target is measured before the button goes down, while the list still has its resting
  // layout. The coordinates belong to the viewport, so the page must not scroll between here and
  // the drop. An element that is not visible has no box, and the next use of it throws.
  const [{ mouse }, target] = [from.page(), (await to.boundingBox())!];
  await from.hover();
  await mouse.down();
  // Aims 20 pixels in from the left edge at half height: a box at x 100, y 300 with height 40
  // gives the point 120, 320. The 20 steps produce a series of move events, which the drag needs
  // to start and to follow the pointer over the items between.
  await mouse.move(target.x + 20, target.y + target.height / 2, { steps: 20 });
  await mouse.up();
  await expect(from.page().locator('.cdk-drag-preview')).toHaveCount(0);
}

test('phases are added, ordered, and put back when the order cannot be saved', async ({
  page,
  open,
  signIn,
  callAs,
  stubApi,
}) => {
  // The competition is made through the API so that it starts without phases, a state that the
  // first dialog below depends on.
  const { id } = await callAs('adm1', 'POST', '/competitions', {
    organizationId: '43',
    seasonId: '2',
    name: 'Copa',
    gender: 'mixed',
    ruleId: '63',
  });
  await signIn('adm1');
  await open(`${ownOrganizer}/${id}`);
  const [form, titles] = [dialog(page), phases(page).getByRole('heading', { level: 3 })];
  await button(box(page, 'Partidos'), 'Añadir partido').click();
  await expect(form).toContainText('Esta competición todavía no tiene fases.');
  await expect(form.getByRole('link')).toHaveCount(0);
  await button(form, 'Cancelar').click();
  await button(page, 'Añadir fases o grupos').click();
  await choose(form, 'Tipo de fase', 'Playoff');
  // The dialog opens with one field, so index 0 adds none. Index 1 and 2 each add a field first
  // and then fill "Fase 2" and "Fase 3". The second B is deliberate: it provokes the duplicate
  // message.
  for (const [index, title] of ['A', 'B', 'B'].entries()) {
    if (index) await button(form, 'Añadir otra fase').click();
    await form.getByRole('textbox', { name: `Fase ${index + 1}` }).fill(title);
  }
  await button(form, 'Crear fase').click();
  await expect(form).toContainText('Ya existe');
  // Only the third field is corrected. The first two must have kept their text through the
  // refusal, or the three titles below would not appear.
  await form.getByRole('textbox', { name: 'Fase 3' }).fill('C');
  await button(form, 'Crear fase').click();
  await expect(titles).toHaveText(['A', 'B', 'C']);

  await drag(handle(page, 'C'), handle(page, 'A'));
  // The status message shows that the order is saved. Reloading before it could cut off the
  // request.
  await expect(page.locator('app-page-alert').getByRole('status')).toBeVisible();
  // After a reload the order can only come from the server, not from what the drag left on the
  // screen.
  await page.reload();
  await expect(titles).toHaveText(['C', 'A', 'B']);

  // The pattern ends at "phases" and the stub is limited to PUT, so reading the phases still works
  // while saving their order fails.
  const mend = await stubApi(/phases$/, { method: 'PUT', status: 500 });
  await handle(page, 'C').press('ArrowDown');
  // The alert has to be awaited before the titles. The expected order C, A, B is also the one from
  // before the key press, so checking the titles alone could pass before the move to A, C, B was
  // even tried.
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  await expect(titles).toHaveText(['C', 'A', 'B']);
  await mend();

  await button(page, 'Añadir fases o grupos').click();
  await form.getByRole('textbox').fill('Único');
  await choose(form, 'Tipo', 'Grupo');
  // B is the last phase at this point, which is why the new group is looked for in the last one
  // below.
  await choose(form, 'Fase', 'B');
  await button(form, 'Crear grupo').click();
  await expect(phases(page).locator('.phase').last()).toContainText('Único');

  // The menu that opens is that of the first phase: C becomes Final, while A and B keep their
  // names and places.
  await runMenu(phases(page), 'Editar');
  await form.getByRole('textbox').fill('Final');
  await button(form, 'Guardar cambios').click();
  await expect(titles).toHaveText(['Final', 'A', 'B']);
  await runMenu(phases(page), 'Eliminar');
  await confirmDeletion(page);
  await expect(titles).toHaveText(['A', 'B']);
});

test('a group moves only within its phase', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open(springTournament);
  const groups = phases(page).locator('.group');
  // Two drops that must change nothing: one on an item outside the group's own phase, and one on a
  // heading outside the list altogether.
  for (const target of [handle(page, 'Final'), box(page, 'Equipos').getByRole('heading')]) {
    await drag(handle(page, 'Grupo Abierto'), target);
    await expect(groups).toHaveText(['Grupo Abierto', 'Grupo Reserva', 'Grupo Nuevo', 'Final']);
  }
  // The counterpart within one phase: Grupo Nuevo goes from third place to first, and Final stays
  // last.
  await drag(handle(page, 'Grupo Nuevo'), handle(page, 'Grupo Abierto'));
  await expect(page.locator('app-page-alert').getByRole('status')).toBeVisible();
  await page.reload();
  await expect(groups).toHaveText(['Grupo Nuevo', 'Grupo Abierto', 'Grupo Reserva', 'Final']);
});

test('teams are chosen, linked, created, renamed and dropped', async ({ page, open, signIn, stubApi }) => {
  await signIn('edi1');
  await open(schoolLeague);
  const [form, teams] = [dialog(page), box(page, 'Equipos')];
  await button(teams, 'Añadir equipo').click();
  // Two letters bring up no clubs, while the three letters used next do.
  await form.getByRole('searchbox').fill('va');
  await expect(form.getByRole('listitem')).toHaveCount(0);
  await pickClub(page, 'val', 'CB Vallserrada');
  // Cancelling at the team step leads back to the club search and does not close the dialog, so
  // the next club is picked without opening it again.
  await button(form, 'Cancelar').click();
  await pickClub(page, 'val', 'Club Deportivo Valmarín');
  await button(form, 'Cadete Masculino').click();
  await expect(teams).toContainText('Cadete Masculino');

  await button(teams, 'Añadir equipo').click();
  await pickClub(page, 'beni', 'CB Benisolana');
  await button(form, 'Crear un equipo nuevo').click();
  await form.getByRole('textbox').fill('CB Benisolana');
  await button(form, 'Añadir equipo').click();
  await expect(form).toContainText('El nombre del equipo ya existe');
  // The connection is cut while the team is being created. The browser cannot know whether the
  // server got the request, and a blind repeat might create a second team, so the message asks the
  // user to check first.
  const reconnect = await stubApi(/clubs\/1\/teams$/, { method: 'POST', abort: true });
  await button(form, 'Añadir equipo').click();
  await expect(form).toContainText('Compruébalo antes de repetirlo');
  await reconnect();
  await form.getByRole('textbox').fill('Benisolana Mini');
  // The team is created, but not entered into the competition. Another try does only that.
  const reconnectAgain = await stubApi(/associated_teams$/, { method: 'PATCH', abort: true });
  await button(form, 'Añadir equipo').click();
  await button(page.getByRole('alertdialog'), 'Aceptar').click();
  // The question must be gone before the dialog is read, since its own answer only comes after
  // that.
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await expect(form).toContainText('Puedes repetirlo sin problema');
  await reconnectAgain();
  // No question is answered this time, because the team exists and only its entry into the
  // competition is left to do.
  await button(form, 'Añadir equipo').click();

  await button(teams, 'Editar: Benisolana Mini').click();
  await form.getByRole('textbox').fill('Benisolana Azul');
  await button(form, 'Guardar cambios').click();
  await button(teams, 'Eliminar: Benisolana Azul').click();
  await button(form, 'Eliminar').click();
  // The pattern covers both names, so the team must not linger under its old one either.
  await expect(teams).not.toContainText(/Benisolana (Azul|Mini)/);
});

test('an organizer club links a team of its parent under a section, and needs one for that', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('adm8', '8');
  await open(`${area}/38/38`);
  const [form, teams] = [dialog(page), box(page, 'Equipos')];
  await button(teams, 'Añadir equipo').click();
  await pickClub(page, 'marjal', 'Escuela Deportiva del Marjal');
  await choose(form, 'Sección', 'Peñas');
  // The wait is set up before the click and awaited after it. Started later, it could miss the
  // request.
  const link = page.waitForRequest((request) => request.method() === 'POST' && request.url().endsWith('vinculation'));
  await button(form, 'Cadete Marjal').click();
  // The section chosen as "Peñas" has to arrive as 802, along with the team and the club that it
  // comes from.
  expect((await link).postDataJSON()).toEqual({ target: '71', parent: '7', sectionId: '802' });
  await expect(teams).toContainText('Cadete Marjal');

  const withoutCompetitions = ['801', '802'].map((id) => ({ id, hasCompetition: false }));
  // The sections are switched off behind the open page, which is not reloaded. The dialog must
  // therefore notice the change when it is used next.
  await callAs('sdm', 'PATCH', '/clubs/8/admin/sport_sections/hasCompetition', withoutCompetitions);
  await button(teams, 'Añadir equipo').click();
  await pickClub(page, 'marjal', 'Escuela Deportiva del Marjal');
  await expect(form).toContainText(/no tienes ninguna.*Baloncesto/);
  await expect(form.getByRole('listitem')).toHaveCount(0);
  await button(form, 'Cancelar').click();
  // Creating a team needs a section just as linking one does, so this route ends at the page where
  // sections are made.
  await pickClub(page, 'marjal', 'Liga Social del Marjal');
  await button(form, 'Crear un equipo nuevo').click();
  await button(form, 'Crear sección').click();
  await expect(page).toHaveURL('/es/admin/config/sections');
});

test('a super administrator creates a club, and edits the outside names', async ({ page, open, signIn }) => {
  await signIn('sdm');
  await open(springTournament);
  const [form, teams] = [dialog(page), box(page, 'Equipos')];
  await button(teams, 'Editar: CB Benisolana').click();
  // This user's dialog has three text boxes, hence the index. The tests for other users fill the
  // single one without an index, which Playwright would refuse if there were more.
  await form.getByRole('textbox').nth(1).fill('Benisolana');
  await form.getByRole('textbox').nth(2).fill('C.B. BENISOLANA "A"');
  await button(form, 'Guardar cambios').click();
  await expect(teams).toContainText('C.B. BENISOLANA "A"');

  await button(teams, 'Añadir equipo').click();
  await button(form, 'Crear un club nuevo').click();
  await form.getByRole('textbox').fill('CB L’Horta & Mar');
  await form.getByRole('textbox').press('Enter');
  // The club name shows as text only after the dialog has moved on to the team, as the value of an
  // input does not count as text. Without this wait the next fill could land in the club's own
  // field.
  await expect(form).toContainText('CB L’Horta & Mar');
  await form.getByRole('textbox').fill('L’Horta Mini');
  await button(form, 'Añadir equipo').click();
  await expect(teams).toContainText('L’Horta Mini');

  await button(page, 'Final').click();
  await runMenu(box(page, 'Final'), 'Editar grupo');
  await form.getByRole('textbox').first().fill('Gran final');
  await form.getByRole('textbox').last().fill('FINAL 1-2');
  await button(form, 'Guardar cambios').click();
  // The group is now found under its new title, and the dialog is opened again to read the outside
  // name from what was saved.
  await runMenu(box(page, 'Gran final'), 'Editar grupo');
  await expect(form.getByRole('textbox').last()).toHaveValue('FINAL 1-2');
});

test('the group page switches groups, sets their teams, and follows the history', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open(springTournament);
  const form = dialog(page);
  await button(page, 'Final').click();
  await runMenu(box(page, 'Final'), 'Gestionar equipos');
  await button(form, 'Eliminar: CB Benisolana').click();
  // Removing CB Benisolana leaves BC Torremarjal alone in the group, and one team is not enough to
  // save.
  await expect(button(form, 'Guardar cambios')).toBeDisabled();
  // The capitals and the outer spaces must not matter to the search. The count of one is checked
  // first because the click needs a single match.
  await form.getByRole('searchbox').fill(' MARENOSA B ');
  await expect(form.getByRole('listitem')).toHaveCount(1);
  await form.getByRole('listitem').click();
  await button(form, 'Guardar cambios').click();
  await expect(form).toHaveCount(0);
  const finalUrl = page.url();

  // Marks the element itself. The mark would be lost if switching groups built the list anew, and
  // its presence further down proves that the list stayed.
  await phases(page).evaluate((list) => list.setAttribute('data-kept', ''));
  await button(page, 'Grupo Reserva').click();
  await expect(page).not.toHaveURL(finalUrl);
  await runMenu(box(page, 'Grupo Reserva'), 'Gestionar equipos');
  await form.getByRole('listitem').filter({ hasText: 'CB Marenosa B' }).click();
  await button(form, 'Guardar cambios').click();
  await expect(box(page, 'Grupo Reserva').getByRole('table')).toContainText('CB Marenosa B');
  await expect(phases(page)).toHaveAttribute('data-kept');

  await page.goBack();
  await runMenu(box(page, 'Final'), 'Gestionar equipos');
  // Back on the first group, the dialog must hold that group's two teams and not the choice just
  // made for Grupo Reserva.
  await expect(form.getByRole('button', { pressed: true })).toHaveText([/CB Marenosa B/, /BC Torremarjal/]);
  await button(form, 'Cancelar').click();
  await runMenu(box(page, 'Final'), 'Editar grupo');
  await form.getByRole('textbox').fill('Gran final');
  await button(form, 'Guardar cambios').click();
  await runMenu(box(page, 'Gran final'), 'Eliminar');
  await confirmDeletion(page);
  await expect(page).toHaveURL(springTournament);
  // Going back leads to the address of the deleted group, which must give a message instead of old
  // content.
  await page.goBack();
  await expect(page.getByText('No hay información de este grupo')).toBeVisible();
});

test('a group keeps the team that a colleague has added since its page was opened', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  await open(springTournament);
  await button(page, 'Grupo Nuevo').click();
  // The page must have loaded the group before the colleague changes it, otherwise there would be
  // nothing outdated to test.
  await expect(box(page, 'Grupo Nuevo')).toBeVisible();

  const competition = '/competitions/223';
  const [phase] = await callAs('edi1', 'GET', `${competition}/phases`);
  const [{ teamId }] = await callAs('edi1', 'GET', `${competition}/associated_teams`);
  const group = page.url().split('/').at(-1);
  // The request sets the group's complete list of teams, so a dialog working from the old empty
  // list would drop this team on saving.
  await callAs('edi1', 'PUT', `${competition}/phases/${phase.id}/groups/${group}/associated_teams`, [teamId]);

  // The page still shows the old state. The team pressed in the dialog below can then only come
  // from a fresh read when it opens.
  await expect(box(page, 'Grupo Nuevo')).toContainText('Este grupo todavía no tiene equipos.');
  await button(box(page, 'Grupo Nuevo'), 'Gestionar equipos').click();
  await expect(dialog(page).getByRole('button', { pressed: true })).toHaveCount(1);

  // One team has no standings yet.
  await page.reload();
  await expect(button(box(page, 'Grupo Nuevo'), 'Gestionar equipos')).toBeVisible();
});

test('a group that a colleague changes meanwhile takes no game of a lost team, and is not deleted with new games', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  const [phase] = await callAs('edi1', 'GET', '/competitions/223/phases');
  const groups = `/competitions/223/phases/${phase.id}/groups`;
  const { id: groupId } = (await callAs('edi1', 'GET', groups)).find(({ title }: { title: string }) =>
    /Abierto/.test(title),
  );
  const teams = await callAs('edi1', 'GET', `${groups}/${groupId}/associated_teams?expand=team`);
  // Skips the second team on purpose. From teams a, b, c, d this takes a as the local side and c,
  // d as the others, and b is the rival that will be lost.
  const [localTeamId, , ...others] = teams.map(({ teamId }: { teamId: string }) => teamId);
  await signIn('adm1');
  await open(`${springTournament}/${groupId}`);
  const form = dialog(page);

  await button(box(page, 'Partidos'), 'Añadir partido').click();
  // The rival is no longer among the options for the other side.
  for (const side of ['Equipo local', 'Equipo visitante']) {
    await form.getByRole('combobox', { name: side }).press('Enter');
    await page.getByRole('option').first().click();
    await expect(page.getByRole('listbox')).toHaveCount(0);
  }
  await choose(form, 'Estado del partido', 'Sin comenzar');
  await form.getByRole('textbox', { name: 'Fecha' }).fill('10/03/2040');
  // Sends the list without the second team, which is the visitor already chosen in the open
  // dialog.
  await callAs('edi1', 'PUT', `${groups}/${groupId}/associated_teams`, [localTeamId, ...others]);
  await button(form, 'Añadir partido').click();
  await expect(form).toContainText('Alguien ha eliminado u ocultado «Equipo visitante: ');
  // Just one field is in error: the local team is still in the group.
  await expect(form.locator('mat-error')).toHaveCount(1);
  await button(form, 'Cancelar').click();
  await expect(form).toHaveCount(0);

  await runMenu(box(page, 'Grupo Abierto'), 'Eliminar');
  await expect(form).not.toContainText('También se elimina');
  const played = { status: 'finished', localScore: 3, visitorScore: 1, date: '2040-03-10T17:30:00.000Z' };
  const game = { organizationId: '43', groupId, localTeamId, visitorTeamId: others[0], ...played };
  // The game is added while the deletion dialog is open and still says nothing about games.
  await callAs('edi1', 'POST', '/games', game);
  await confirmDeletion(page);
  const question = page.getByRole('alertdialog').filter({ hasText: 'ha cambiado mientras tanto' });
  await expect(question).toContainText('Partidos: 0 → 1');
  // Declining the question returns to the dialog, which now counts the new game. The second
  // confirmation then passes without a question because the figures shown are up to date.
  await button(question, 'Cancelar').click();
  await expect(question).toHaveCount(0);
  await expect(form).toContainText('También se elimina 1 partido con su resultado. Ya jugados: 1.');
  await confirmDeletion(page);
  await expect(page).toHaveURL(springTournament);
});

test('the teams of a group with finished games cannot be changed', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open(`${schoolLeague}/506`);
  // The menu is opened by hand, as the entry is to be read and not run: it is disabled and carries
  // its reason.
  await box(page, 'Grupo Gaviota').locator('app-row-menu button').click();
  const entry = page.getByRole('menuitem', { name: 'Gestionar equipos' });
  await expect(entry).toContainText('El grupo ya tiene partidos');
  await expect(entry).toBeDisabled();

  await signIn('sdm');
  await open(`${schoolLeague}/506`);
  // A super administrator can open the dialog, but saving is still refused.
  await runMenu(box(page, 'Grupo Gaviota'), 'Gestionar equipos');
  await button(dialog(page), 'Guardar cambios').click();
  await expect(dialog(page)).toContainText('ya tiene partidos finalizados');
});

test('a game added to a group goes to its organizer, whichever game was visited before', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('adm1');
  await open(`${schoolLeague}/506`);
  await expect(box(page, 'Grupo Gaviota')).toBeVisible();
  await page.getByRole('main').getByRole('link', { name: 'Competiciones' }).click();
  await runMenu(rows(page).filter({ hasText: 'Sénior Femenino' }), 'Ver partido');
  await expect(page).toHaveURL(/games\/\d+/);
  // Two steps back lead from the game over the list of competitions to the group. Moving through
  // the history keeps the running app, and with it anything remembered from the game.
  await page.evaluate(() => history.go(-2));

  await button(box(page, 'Partidos'), 'Añadir partido').click();
  const form = dialog(page);
  await choose(form, 'Equipo local', /Alevín Mixto/);
  await choose(form, 'Equipo visitante', /CD Aguasbrunas/);
  await choose(form, 'Estado del partido', 'Sin comenzar');
  await form.getByRole('textbox', { name: 'Fecha' }).fill('10/03/2040');
  const sent = page.waitForRequest((request) => request.method() === 'POST' && request.url().endsWith('/games'));
  await button(form, 'Añadir partido').click();
  // The organizer must be that of the group shown, not one left over from the visited game.
  expect((await sent).postDataJSON()).toMatchObject({ organizationId: '43', groupId: '506' });
  await expect(form).toHaveCount(0);
});

test('an edited result shows in the standings, and the list stays on its week', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open(`${schoolLeague}/506`);
  const [games, form] = [box(page, 'Partidos'), dialog(page)];
  const standings = box(page, 'Grupo Gaviota').getByRole('table');
  await previousWeek(games);
  // Both texts are taken before the edit, to compare with afterwards.
  const [week, before] = [await games.locator('.week').innerText(), await standings.innerText()];
  await runMenu(rows(games).first(), 'Editar partido');
  await form.getByLabel('Resultado local').fill('150');
  await form.getByLabel('Resultado local').press('Enter');
  await expect(rows(games).first()).toContainText('150 - ');
  await expect(games.locator('.week')).toHaveText(week);
  // The earlier text was read as inner text, so the comparison must use the same form. Otherwise
  // mere spacing could make the two differ.
  await expect(standings).not.toHaveText(before, { useInnerText: true });
});
