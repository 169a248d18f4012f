/*
 * Follows messages from the forms in which staff write them to the inbox in which members read
 * them. The audience is built from ticked sections, teams and roles or from a table's filter, and
 * the tests compare the counted recipients with what is asked or sent. callAs changes data through
 * the API while the page stays open, and stubApi replaces chosen answers. The function that
 * stubApi returns ends the replacement, which lets one test go through a failure and then a
 * successful retry.
 */
import type { Page } from '@playwright/test';
import { field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { rowOf, runRowAction } from './list-steps.ts';
import { tick } from './notification-steps.ts';

/**
 * The exact name keeps this button apart from "Enviar notificación" and "Enviar notificaciones",
 * which are other controls in these tests.
 */
const send = (page: Page) => page.getByRole('button', { name: 'Enviar', exact: true });

test('an administrator writes to the players of a team, and finds the message in the list', async ({
  page,
  open,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  await open('/es/admin/edit/notifications/users');
  await expect(send(page)).toBeDisabled();
  await tick(page, 'Secciones', 'Baloncesto');
  await tick(page, 'Equipos', /s[eé]nior f/i);
  await tick(page, 'Roles', 'Jugador');
  const counts = page.getByRole('button', { name: /destinatarios: \d+/ });
  // There is one count for each channel in use, push and mail. It falls to one below, once the App
  // switch is off, and the one left is the mail count.
  await expect(counts).toHaveCount(2);
  await counts.last().click();
  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText('Sahuquillo');
  await page.keyboard.press('Escape');

  const push = page.getByRole('switch', { name: 'App' });
  // The limit of the message depends on this switch. With App off the field takes 5000 characters,
  // so 400 can be typed; once App is on again, the same 400 break the limit of 300.
  await push.click();
  await field(page, 'Asunto').fill('Cena & baile');
  await expect(field(page, 'Mensaje')).toHaveAttribute('maxlength', '5000');
  await field(page, 'Mensaje').fill('x'.repeat(400));
  // The club's address stands only in the query here, while the host is another one. The form has
  // to compare the host, because a search through the whole text would accept this link.
  await field(page, 'Enlace').fill('https://evil.example/?x=http://localhost');
  await push.click();
  await expect(counts).toHaveCount(2);
  await send(page).click();
  await expect(page.getByText('Escribe entre 2 y 300 caracteres')).toBeVisible();
  await expect(page.getByText('El enlace debe llevar a la web del club')).toBeVisible();

  await field(page, 'Mensaje').fill('El sábado a las nueve.');
  await field(page, 'Enlace').fill('http://www.localhost/es');
  await push.click();
  await expect(counts).toHaveCount(1);
  // Taken before sending, so that the number in the question is compared with the one the form
  // showed.
  const mails = (await counts.last().innerText()).match(/\d+/)![0];
  await send(page).click();
  await expect(dialog).toContainText(`Usuarios que recibirán un correo: ${mails}.`);
  const endFailure = await stubApi(/\/messages$/, { status: 500 });
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('No se ha podido enviar la notificación')).toBeVisible();
  // Ended before the second attempt, which would otherwise fail as well. Nothing is filled in
  // again in between, so the form must have kept its text and recipients after the error.
  await endFailure();
  await page.keyboard.press('Escape');
  await expect(dialog).toHaveCount(0);
  await send(page).click();
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('Se ha enviado la notificación.')).toBeVisible();
  await page.keyboard.press('Escape');
  // Success resets the whole form: the focus returns to its group, the subject is empty, no box is
  // ticked, and App is on again although the message went out with it off.
  await expect(page.getByRole('group', { name: /^Envía una notificación/ })).toBeFocused();
  await expect(field(page, 'Asunto')).toHaveValue('');
  await expect(push).toBeChecked();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0);

  await open('/es/admin/edit/notifications');
  await rowOf(page, 'Cena & baile').getByText('Cena & baile').click();
  await expect(page.getByText(/Baloncesto: .*s[eé]nior f/i)).toBeVisible();
  await page.getByRole('button', { name: /\d+ usuarios registrados/ }).click();
  await expect(rowOf(page, 'Vega Sahuquillo').getByRole('img').first()).toBeVisible();

  // The message is now read from the other side, by a player who was among the recipients.
  await signIn('pla1');
  await open('/es/user/pla1/in_app_notifications');
  await expect(page.getByRole('main').getByRole('listitem').first()).toContainText('Cena & baile');
});

test('removing a section or a team never widens the audience', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/edit/notifications/users');
  await expect(page.getByText('Elige una sección para ver sus equipos.')).toBeVisible();
  await tick(page, 'Secciones', 'Baloncesto');
  await tick(page, 'Roles', 'Jugador');
  // A role without a team reaches the whole club, even while a section is ticked. The next step
  // narrows it to one team.
  await expect(page.getByText(/^Destinatarios \(\d+\): Jugador · todo el club$/)).toBeVisible();
  await tick(page, 'Equipos', /s[eé]nior f/i);
  await expect(page.getByText(/^Destinatarios \(\d+\): Jugador · Sénior Femenino · 20[\d/-]+$/)).toBeVisible();
  // If the role outlived its section, "Jugador" alone would mean the whole club again, far more
  // people than the team just chosen. So the team and the role go together with the section, and
  // sending is shut.
  await page.getByRole('checkbox', { name: 'Baloncesto', exact: true }).uncheck();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0);
  await expect(send(page)).toBeDisabled();
});

test('the question before a message counts who has joined the team while it was written', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  await open('/es/admin/edit/notifications/users');
  await tick(page, 'Secciones', 'Baloncesto');
  await tick(page, 'Equipos', /s[eé]nior f/i);
  await tick(page, 'Roles', 'Jugador');
  await page.getByRole('textbox', { name: 'Asunto' }).fill('Entrenamos');
  await page.getByRole('textbox', { name: 'Mensaje' }).fill('A las ocho');
  // Waits for the first count before anyone joins. Without this the new player could already be in
  // it, and the step from 12 to 13 would prove nothing.
  await expect(page.getByText('Destinatarios (12)')).toBeVisible();
  // The form is not told of this change, so the 13 in the question can only come from a fresh
  // count made after the press on send.
  await callAs('adm1', 'PATCH', '/clubs/1/teams/11/players', { id: '1010' });
  await send(page).click();
  await expect(page.getByRole('dialog')).toContainText('Destinatarios (13)');
});

test('a coach writes only to their own team, and not to every phone', async ({ page, open, signIn }) => {
  await signIn('coa1');
  await open('/es/admin/edit/notifications/users');
  await tick(page, 'Secciones', 'Seleccionar');
  const teams = page.getByRole('group', { name: /Equipos$/ }).getByRole('checkbox');
  await expect(teams).toHaveCount(1);
  await expect(page.getByText('Elige al menos un equipo.')).toBeVisible();
  await teams.check();
  await tick(page, 'Roles', 'Jugador');
  await expect(send(page)).toBeEnabled();
  // Removing the only team also clears the role, and ticking the team again does not bring it
  // back. The coach has to choose the role anew.
  await teams.uncheck();
  await teams.check();
  await expect(page.getByRole('checkbox', { name: 'Jugador' })).not.toBeChecked();
  await open('/es/admin/edit/notifications/massive');
  await expect(page).not.toHaveURL(/massive/);
});

test('an editor sends a push message once, with the path of its link', async ({ page, open, signIn, stubApi }) => {
  await signIn('edi1');
  await open('/es/admin/edit/notifications/massive');
  await field(page, 'Título').fill('Hoy hay partido');
  await field(page, 'Mensaje').fill('A las siete.');
  await field(page, 'Enlace').fill('http://localhost:4200/es/games?day=1');
  // The wait is set up before the click and awaited after it; a request sent in between would
  // otherwise be missed.
  const sent = page.waitForRequest(
    (request) => request.url().endsWith('/pushNotification') && request.method() === 'POST',
  );
  await page.getByRole('button', { name: 'Enviar notificación' }).click();
  expect((await sent).postDataJSON().link).toBe('/es/games?day=1');
  await expect(page.getByText('Notificación enviada')).toBeVisible();

  let requests = 0;
  // Adds 1 for a push request and 0 for others. It starts after the first message has gone out, so
  // that one is not counted.
  page.on('request', (request) => (requests += Number(request.url().endsWith('/pushNotification'))));
  await page.getByRole('button', { name: 'Enviar notificación' }).click();
  const question = page.getByRole('dialog');
  await expect(question).toContainText('Ya has enviado este mensaje');
  await question.getByRole('button', { name: 'Cancelar' }).click();
  await expect(question).toHaveCount(0);
  // Cancelling the repeat sent nothing, so the count is still 0.
  expect(requests).toBe(0);

  // A changed text is a new message and goes out without a question, which brings the count to 1.
  // The 504 leaves its outcome open, so the page offers the list to check, and the next press asks
  // first. Cancelling that question keeps the count at 1.
  await field(page, 'Mensaje').fill('A las ocho.');
  await stubApi(/\/pushNotification$/, { status: 504 });
  await page.getByRole('button', { name: 'Enviar notificación' }).click();
  await expect(page.getByRole('alert')).toContainText('no sabemos si se ha hecho');
  await expect(page.getByRole('link', { name: 'Comprobar' })).toHaveAttribute('href', '/es/admin/edit/notifications');
  await page.getByRole('button', { name: 'Enviar notificación' }).click();
  await expect(question).toContainText('Puede que ya se haya hecho');
  await question.getByRole('button', { name: 'Cancelar' }).click();
  expect(requests).toBe(1);
});

test('a coach finds a task in the phone’s menu, and its count goes once it is done', async ({ page, open, signIn }) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await signIn('coa1');
  await open('/es/admin/teams/list');
  const picture = page.getByRole('button', { name: 'Mi perfil' });
  await expect(picture).toHaveText(/: 7\./);
  await picture.click();
  await page.getByRole('dialog').getByRole('link', { name: 'Tareas' }).click();
  await page.getByRole('main').getByRole('button', { name: 'Rellena la asistencia' }).click();
  await expect(page).toHaveURL(/\/team\/11\/attendance\//);
  // Opening the task is not enough: the count stays at 7 until the attendance is accepted, and
  // only then drops to 6.
  await expect(picture).toHaveText(/: 7\./);
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(picture).toHaveText(/: 6\./);
});

test('the inbox skips nothing after deletions, survives refused lookups, and follows a link', async ({
  page,
  open,
  signIn,
  stubApi,
}) => {
  // The low window keeps the inbox at its first ten entries. The tall one further down makes it
  // load the rest.
  await page.setViewportSize({ width: 1280, height: 600 });
  await signIn('pla1');
  // One notice points to a game that the reader may not look up. Its row must still have readable
  // text, without a bare placeholder or "undefined".
  await stubApi(/\/games\/999999/, { status: 403 });
  // The reader, 1006, was absent; the first player on the sheet was present.
  const attendance = ['1', '1006'].map((userId) => ({ userId, attendance: userId === '1' }));
  await stubApi(/\/team\/11\/training\//, { json: { attendance } });
  await open('/es/user/pla1/in_app_notifications');
  const rows = page.getByRole('main').getByRole('listitem');
  await expect(rows).toHaveCount(10);
  await expect(rows.filter({ hasText: 'Tienes un nuevo partido' }).first()).not.toContainText(/\{\{|undefined/);
  // After the first deletion the next row moves up into place 7, so the same index removes two
  // different entries.
  for (const _ of [1, 2]) await runRowAction(rows.nth(7), 'Eliminar');
  await page.setViewportSize({ width: 1280, height: 2600 });
  // The two deletions moved the rest of the list up by two places. Asking for the next entries
  // from the old offset of 10 would skip two of them, and the total would stay below 21.
  await expect(rows).toHaveCount(21);
  await expect(rows.filter({ hasText: 'No has asistido al entrenamiento' })).toHaveCount(1);

  await rows.filter({ hasText: 'Normas de la grada' }).getByRole('button', { name: 'Ver más' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Ir al contenido' }).click();
  await expect(page).toHaveURL('/es/club/contact?q=a%C3%B1o');
});

test("a parent reads nothing about a call-up and an attendance that are the child's", async ({
  page,
  open,
  signIn,
  stubApi,
}) => {
  await signIn('pla1');
  // The platform sends the entries of the reader's children only.
  await stubApi(/\/team\/11\/training\//, { json: { attendance: [{ userId: '1', attendance: false }] } });
  // The entries carry the child's id, 1, while the reader is 1006. A notice that took the first
  // entry without comparing ids would tell the parent about a call-up of their own.
  const summoned = [{ userId: '1', summon: true }];
  await stubApi(/\/summoning\//, { json: { date: '2027-01-09T17:00:00.000Z', summoned } });
  await open('/es/user/pla1/in_app_notifications');
  const rows = page.getByRole('main').getByRole('listitem');
  await page.setViewportSize({ width: 1280, height: 2600 });
  const callUp = rows.filter({ hasText: 'Nueva convocatoria para tu partido' });
  // The date comes from the stubbed answer, so seeing it shows that the lookup is done. Only then
  // does the absence of the other words mean anything.
  await expect(callUp.getByRole('paragraph')).toHaveText('09/01/2027');
  await expect(rows.filter({ hasText: /convocado|asistido/ })).toHaveCount(0);
});

test('the inbox tells notices of a kind apart by ear, and says what a press on one without a link does', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('tut1');
  await open('/es/user/tut1/in_app_notifications');
  const rows = page.getByRole('main').getByRole('listitem');
  const posts = rows.filter({ hasText: 'Nueva publicación' });
  // all() does not wait, so the count is awaited first; otherwise the loop could run over an empty
  // list and pass.
  await expect(posts).toHaveCount(2);
  for (const post of await posts.all()) {
    // Both notices have the same title. The paragraph is what tells them apart, so it must be the
    // description of the title button and part of the name of the actions button.
    const text = (await post.getByRole('paragraph').textContent())!;
    await expect(post.getByRole('button', { name: 'Nueva publicación', exact: true })).toHaveAccessibleDescription(
      text,
    );
    await expect(post.getByRole('button', { name: /^Acciones/ })).toHaveAccessibleName(
      `Acciones: Nueva publicación, ${text}`,
    );
  }

  const message = rows.filter({ hasText: 'Cambio de pista' });
  const title = message.getByRole('button', { name: /^Cambio de pista/ });
  // Set up before the click and awaited before the reload. Reloading earlier could cut off the
  // request that stores the reading.
  const stored = page.waitForResponse(/in_app_notifications\/interact$/);
  await title.click();
  await expect(page.locator('[aria-live]').filter({ hasText: 'Leída' })).toHaveCount(1);
  await expect(message.getByRole('img', { name: 'Sin abrir' })).toHaveCount(0);
  await stored;
  await page.reload();
  await expect(message).toBeVisible();
  // Once read, a message without a link has nothing left to open, so its title is no longer a
  // button after the reload.
  await expect(title).toHaveCount(0);
});

test('the notice of a publication opens it in its own language', async ({ page, open, signIn, callAs, stubApi }) => {
  const path = '/clubs/1/in_app_notifications?loadNotifications=true&limitNotifications=30&skipNotifications=0';
  // Takes a real notice of a publication and changes only the language in its address, so the rest
  // keeps the form that the API gives it.
  const { notifications } = await callAs<{ notifications: { notification: Record<string, string> }[] }>(
    'pla1',
    'GET',
    path,
  );
  const notice = notifications.find(({ notification }) => notification['schemaType'] === 'PUB')!;
  notice.notification['url'] = notice.notification['url'].replace('/es/', '/ca/');
  // The inbox asks for 10 entries at a time, which is what the pattern matches. The total of 1
  // agrees with the single notice, so there is nothing more to load.
  await stubApi(/limitNotifications=10/, { json: { notifications: [notice], notificationsTotal: 1 } });
  await signIn('pla1');
  await open('/es/user/pla1/in_app_notifications');
  await expect(page).toHaveTitle(/^Notificaciones/);
  await page.getByRole('button', { name: 'Nueva publicación', exact: true }).click();
  await expect(page).toHaveURL(/\/ca\/publication\/\d+/);
  await expect(page.locator('html')).toHaveAttribute('lang', 'ca');
});

test('the users that a table’s filter keeps are notified, on whichever page', async ({
  page,
  open,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  await open('/es/admin/users/database/players');
  const ticks = page.getByRole('main').getByRole('row').getByRole('checkbox');
  // Two rows are ticked so that the dialog has to say that it writes to the whole filtered list
  // and not to these 2.
  for (const place of [1, 2]) await ticks.nth(place).check();
  await page.getByRole('button', { name: 'Opciones', exact: true }).click();
  const counted = page.waitForRequest((request) => request.url().endsWith('/advanced') && request.method() === 'POST');
  await page.getByRole('menuitem', { name: 'Enviar notificación' }).click();
  // The ids sent for counting set the expected number, which the table's total and the dialog must
  // both repeat.
  const { length } = (await counted).postDataJSON().userIds;
  expect(length).toBeGreaterThan(20);
  await expect(page.locator('#zaldek-table-total')).toHaveText(new RegExp(`^\\s*${length}\\s+jugadores`));

  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText(`toda la lista (${length} jugadores), no solo la selección (2)`);
  await dialog.getByRole('textbox', { name: 'Asunto' }).fill('Fotos');
  await dialog.getByRole('textbox', { name: 'Mensaje' }).fill('El jueves.');
  // With each channel switched off there is no way to deliver, so sending is shut until one of
  // them is on again.
  for (const channel of await dialog.getByRole('switch').all()) await channel.click();
  await expect(send(page)).toBeDisabled();
  await dialog.getByRole('switch').last().click();
  await expect(send(page)).toBeEnabled();
  // The counting request above ends in the same path, so the failure is set only now, just before
  // sending.
  const endFailure = await stubApi(/\/advanced$/, { status: 500 });
  await send(page).click();
  await expect(dialog.getByRole('alert')).toContainText('No se ha podido enviar');
  await endFailure();
  await send(page).click();
  await expect(dialog).toBeHidden();
});

test('a coach writes messages only while the club lets coaches notify', async ({ page, signIn, callAs }) => {
  const list = '/es/admin/edit/notifications/listall';
  const write = page.getByRole('button', { name: 'Enviar notificaciones' });
  await signIn('coa1');
  await page.goto(list);
  await expect(write).toBeVisible();

  const permissions = await callAs('adm1', 'GET', '/clubs/1/permission/roles');
  // The permissions are read whole, changed in one flag and sent back whole, which leaves the
  // other roles as they were.
  permissions.NTF.COA = false;
  await callAs('adm1', 'POST', '/clubs/1/permissions/roles', permissions);
  await signIn('coa1');
  await page.goto(list);
  // Waits for a control that stays on the page. Without it the missing button could simply mean
  // that nothing has been drawn yet.
  await expect(page.getByRole('combobox', { name: 'Tipos' })).toBeVisible();
  await expect(write).toHaveCount(0);
  await page.goto('/es/admin/edit/notifications/users');
  await expect(page).toHaveURL(/auth\/unauthorized/);
});

test('administrators write to the people of a list while they may notify', async ({ page, signIn, callAs }) => {
  const list = '/es/admin/users/database/players';
  const menu = page.locator('#zaldek-table-buttons:visible [aria-haspopup=menu]');
  const notify = page.getByRole('menuitem', { name: 'Enviar notificación' });
  // As a coach she may write, but only to her team.
  await callAs('adm1', 'POST', '/clubs/1/users/1005/roles/ACC');
  await signIn('coa1');
  await page.goto(list);
  await expect(rowOf(page, 'Sahuquillo').first()).toBeVisible();
  await expect(menu).toHaveCount(0);

  await signIn('adm1');
  await page.goto(list);
  await menu.click();
  await notify.click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox', { name: 'Asunto' }).fill('Cuota');
  await dialog.getByRole('textbox', { name: 'Mensaje' }).fill('Vence el viernes.');
  await send(page).click();
  await expect(dialog).toBeHidden();

  const { id } = (await callAs('adm1', 'GET', '/users?username=adm1'))[0];
  // Denies notifying to this one administrator by id, while the role itself keeps its permission.
  await callAs('sdm', 'POST', '/clubs/1/permissions/NTF/user', { userId: id, allow: false });
  await signIn('adm1');
  await page.goto(list);
  await menu.click();
  // Another entry in sight proves that the menu is open, so the entry that is missing has really
  // been left out.
  await expect(page.getByRole('menuitem', { name: 'Exportar' })).toBeVisible();
  await expect(notify).toHaveCount(0);
});
