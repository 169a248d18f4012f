/*
 * Checks how people get onto a team's roster and off it again: by choosing a user, filling in a
 * form, importing a sheet or answering a role request. The tests work in the administration pages
 * and often read the platform again through callAs, so that the stored result counts and not just
 * the table. callAs also plays the colleague or the user whose actions the open page has not yet
 * seen. The tests start signed in as the administrator.
 */
import writeExcelFile from 'write-excel-file/node';
import { button } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { choose, manageRoster, rowOf, runRowAction, selectUser } from './teams-steps.ts';

// Returning the promise makes the tests wait until signing in is done.
test.beforeEach(({ signIn }) => signIn('adm1'));

test('an existing user joins a roster with their sports data, and leaves it again', async ({ page, open, stubApi }) => {
  const dialog = page.getByRole('dialog');
  await open('/es/admin/teams/list/19');
  await manageRoster(page, 'Nuevo jugador');
  await selectUser(page, 'Miriam Zamorano');
  // Zero is a valid number that a check for truthiness would lose.
  await dialog.getByLabel('Dorsal').fill('0');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  // Without exact, the name "0" would also match a cell with 10.
  await expect(rowOf(page, 'Miriam Zamorano').getByRole('cell', { name: '0', exact: true })).toBeVisible();
  await expect(page).toHaveURL('/es/admin/teams/list');

  await runRowAction(page, 'Miriam Zamorano', 'Quitar del equipo');
  const roster = /\/teams\/19\/players/;
  const answer = Promise.withResolvers<void>();
  // Holds the next reading of the roster, so that the table can be checked between the deletion
  // and the new list. The GET filter lets the deletion itself through.
  await stubApi(roster, { method: 'GET', until: answer.promise });
  const readAgain = page.waitForRequest((request) => request.method() === 'GET' && roster.test(request.url()));
  await dialog.getByRole('button', { name: /Eliminar|Aceptar/ }).click();
  await expect(page.getByText('Jugador eliminado con éxito.')).toBeVisible();
  // From here the new list has been asked for but not received. The row has to stay until answer
  // is resolved and go after that.
  await readAgain;
  await expect(rowOf(page, 'Miriam Zamorano'), 'the roster stays while it is read again').toBeVisible();
  answer.resolve();
  await expect(rowOf(page, 'Miriam Zamorano')).toBeHidden();
});

test('a new coordinator is not asked for sports data', async ({ page, open, callAs }) => {
  await open('/es/admin/teams/list/19/roster/add/user#coordinators');
  await selectUser(page, 'Miriam Zamorano');
  await button(page.getByRole('alertdialog'), 'Aceptar').click();
  await expect(page.getByText('Miembro añadido con éxito.')).toBeVisible();
  // toMatchObject also compares the length of an array, so exactly one coordinator may be there.
  expect(await callAs('adm1', 'GET', '/clubs/1/teams/19/coordinators')).toMatchObject([{ username: 'fan1' }]);
});

test('a player who also coaches the team has a coach’s data among the coaches', async ({ page, open, callAs }) => {
  // Puts somebody who already plays in team 11 among its coaches as well, so one person has two
  // sets of data there.
  await callAs('adm1', 'PATCH', '/clubs/1/teams/11/coaches', { id: '1006' });
  await open('/es/admin/teams/list/11/roster');
  await runRowAction(page, 'Vega Sahuquillo', 'Editar datos del entrenador');
  const dialog = page.getByRole('dialog');
  await expect(dialog).toContainText('Datos del entrenador: Vega Sahuquillo');
  await choose(page, 'Posición', 'Delegado de equipo');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await expect(rowOf(page, 'Vega Sahuquillo')).toContainText('Delegado de equipo');
  // Takes the first player of the list, whose number must still be 4 after the coach's data were
  // saved.
  const [player] = await callAs('adm1', 'GET', '/clubs/1/teams/11/players');
  expect(player.playerOne).toMatchObject({ number: 4 });
});

test('a new player is created only when the form and the platform agree', async ({ page, open, stubApi, mailsTo }) => {
  const add = page.getByRole('button', { name: 'Añadir jugador' });
  await open('/es/admin/teams/list/19');
  await manageRoster(page, 'Nuevo jugador');
  await page.getByRole('link', { name: 'Crear usuario nuevo' }).click();
  await add.waitFor();
  // Registration travels as text with semicolons between the fields, so one inside a name must not
  // split it. The name is expected back as "José Ñu".
  await page.getByRole('textbox', { name: 'Nombre' }).fill('José;Ñu');
  await page.getByRole('textbox', { name: 'Primer apellido' }).fill('Güell');
  // A birth date in the future is refused by the form itself.
  await page.getByRole('textbox', { name: 'Fecha de nacimiento' }).fill('01/01/2099');
  await add.click();
  await expect(page.getByText('Última fecha permitida')).toBeVisible();

  await page.getByRole('textbox', { name: 'Fecha de nacimiento' }).fill('03/05/2001');
  await page.getByRole('textbox', { name: 'Email' }).fill('jose@correo.example');
  await page.getByRole('checkbox', { name: 'Enviar correo de activación' }).check();
  // The refusal is in the body: nobody in usersCorrect and a reason in failed. The form has to
  // keep its values, since the next click on the same button sends them again.
  const end = await stubApi(/registrationcsv/, {
    json: { usersCorrect: [], failed: [{ error: 'El usuario ya existe' }] },
  });
  await add.click();
  await expect(page.getByRole('alert')).toContainText('El usuario ya existe');

  await end();
  await add.click();
  await page.getByRole('dialog').getByRole('button', { name: 'Aceptar' }).click();
  await expect(rowOf(page, 'José Ñu Güell')).toBeVisible();
  // The mail may arrive after the row appears, hence the polling. A length of 1 also shows that
  // the refused attempt sent none.
  await expect.poll(() => mailsTo('jose@correo.example')).toHaveLength(1);
});

test('a sheet with one bad row adds the others', async ({ page, open }) => {
  const rows = [
    ['firstName', 'lastName', 'email'],
    ['Hugo', 'Marzal', 'hugo@correo.example'],
    ['Iker', 'Peris', 'no es un correo'],
  ];
  const buffer = await writeExcelFile(rows).toBuffer();
  const dialog = page.getByRole('dialog');
  await open('/es/admin/teams/list/19');
  await manageRoster(page, 'Importar jugadores');
  await dialog.locator('input[type=file]').setInputFiles({
    name: 'players.xlsx',
    mimeType: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    buffer,
  });
  await dialog.getByRole('button', { name: /Importar|Aceptar/ }).click();
  // The row with the invalid address has to be named in the dialog, so that the user learns who
  // was left out.
  await expect(dialog.filter({ hasText: 'Iker' })).toBeVisible();
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  // An array asks for exactly as many rows as it has entries, so this also proves that Iker was
  // not added.
  await expect(page.locator('.content-row:visible')).toHaveText([/Hugo Marzal/]);
});

test("a player's profile opens in the user database", async ({ page, open }) => {
  await open('/es/admin/teams/list/11');
  // Relies on Vega Sahuquillo being the first player listed.
  await page.getByRole('region', { name: 'Jugadores' }).getByRole('button', { name: 'Acciones' }).first().click();
  await page.getByRole('menuitem', { name: 'Ver perfil' }).click();
  await expect(page).toHaveURL('/es/admin/users/database/full');
  await expect(page.getByRole('button', { name: 'Cerrar: Vega Sahuquillo Mengual' })).toBeVisible();
});

test('a request for the player role is linked to one player who has never signed in', async ({
  page,
  open,
  callAs,
}) => {
  // Creates two players in team 19 who have no sign-in behind them yet. btoa accepts Latin-1
  // characters only and throws on others.
  const csv = btoa('firstName;lastName\nHugo;Marzal\nIker;Peris\n');
  await callAs('adm1', 'POST', '/clubs/1/registrationcsv', { csv, role: 'PLA', teamId: 19 });
  // The request names team 11 while the players are in team 19, so the team has to be changed in
  // the dialog.
  await callAs('mem1', 'POST', '/clubs/1/request', { role: 'PLA', focusId: '11' });
  const dialog = page.getByRole('dialog');
  await open('/es/admin/users/database/requests');
  await rowOf(page, 'Villaplana').getByText('Emilio').click();
  await expect(dialog).toContainText('Listado de jugadores del Sénior Femenino');
  await choose(page, 'Equipo', 'Fútbol Sala Infantil');
  await expect(dialog.getByRole('button', { name: 'Crear jugador' })).toBeEnabled();
  await dialog.getByRole('checkbox', { name: 'Hugo Marzal' }).check();
  await expect(dialog.getByRole('button', { name: 'Vincular con Hugo Marzal' })).toBeVisible();
  // The checkboxes behave like radio buttons: ticking Iker clears Hugo, because a request is
  // linked to one player.
  await dialog.getByRole('checkbox', { name: 'Iker Peris' }).check();
  await expect(dialog.getByRole('checkbox', { name: 'Hugo Marzal' })).not.toBeChecked();
  await expect(dialog).toContainText('El nombre es distinto: Emilio Villaplana Chillón / Iker Peris');
  const link = dialog.getByRole('button', { name: 'Vincular con Iker Peris' });
  // Different names bring a warning and the danger style, but linking stays possible.
  await expect(link).toHaveClass(/danger/);
  await link.click();
  await expect(dialog).toBeHidden();
  await expect(rowOf(page, 'Villaplana')).toBeHidden();
  const players = await callAs('adm1', 'GET', '/clubs/1/teams/19/players');
  // Still two players: the request took over the existing Iker, who now has the username mem1, and
  // no third one was created.
  expect(players).toMatchObject([{ firstName: 'Hugo' }, { firstName: 'Iker', username: 'mem1' }]);
});

test('whoever answers a role request after a colleague reads so, and the others are still answered', async ({
  page,
  open,
  callAs,
}) => {
  const dialog = page.getByRole('dialog');
  const answered = page.getByText('alguien la ha respondido mientras tanto');
  // Read once at the start, to find the ids by first name and to have a count to compare with at
  // the end.
  const requests = await callAs<{ id: string; userFirstName: string }[]>('adm1', 'GET', '/clubs/1/request');
  // Answers through the platform and not the page, as a colleague would, so the open table still
  // shows the request.
  const reject = (name: string) =>
    callAs('adm1', 'PATCH', `/clubs/1/request/${requests.find(({ userFirstName }) => userFirstName === name)!.id}`, {
      accepted: false,
    });
  await open('/es/admin/users/database/requests');
  await rowOf(page, 'Noelia').getByText('Noelia').click();
  // The dialog has to be ready before the colleague answers, or it might already know of the
  // rejection.
  await expect(dialog.getByRole('button', { name: 'Crear jugador' })).toBeEnabled();
  await reject('Noelia');
  await dialog.getByRole('button', { name: 'Crear jugador' }).click();
  await expect(answered).toBeVisible();
  await dialog.getByRole('button', { name: 'Cancelar' }).click();
  await expect(rowOf(page, 'Noelia')).toBeHidden();

  for (const name of ['Julián', 'Elisa']) await rowOf(page, name).getByRole('checkbox').check();
  // One of the two ticked requests is now out of date; the bulk rejection must still reach Elisa.
  await reject('Julián');
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Rechazar solicitudes' }).click();
  await dialog.getByRole('button', { name: 'Rechazar' }).click();
  await expect(rowOf(page, 'Elisa')).toBeHidden();
  // Noelia, Julián and Elisa are answered by now, so a list of 5 would be down to 2.
  expect(await callAs('adm1', 'GET', '/clubs/1/request')).toHaveLength(requests.length - 3);
});

test('from the user tables, the team is chosen on the way', async ({ page, open, callAs }) => {
  const dialog = page.getByRole('dialog');
  await open('/es/admin/users/add/user#coaches');
  await choose(page, 'Equipo', 'Fútbol Sala Infantil');
  await selectUser(page, 'Miriam Zamorano');
  await button(page.getByRole('alertdialog'), 'Aceptar').click();
  await dialog.getByRole('button', { name: 'Cerrar' }).first().click();
  await expect(page).toHaveURL('/es/admin/users/database/coaches');

  await open('/es/admin/users/add/new#coaches');
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Hugo');
  await page.getByRole('textbox', { name: 'Primer apellido' }).fill('Marzal');
  await page.getByRole('button', { name: 'Añadir entrenador' }).click();
  // For a new user the team is asked for after the form, whereas an existing user is chosen after
  // the team.
  await choose(page, 'Equipo', 'Fútbol Sala Infantil');
  await dialog.getByRole('button', { name: 'Añadir entrenador' }).click();
  await expect(dialog.filter({ hasText: 'Se ha añadido el usuario' })).toBeVisible();
  expect(await callAs('adm1', 'GET', '/clubs/1/teams/19/coaches')).toMatchObject([
    { firstName: 'Miriam' },
    { firstName: 'Hugo' },
  ]);
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page).toHaveURL('/es/admin/users/database/full');
});

test('an existing user becomes a member of the club, without a team', async ({ page, open }) => {
  await open('/es/admin/users/add/user#members');
  // Waits for any row with text, because a combobox that is merely not drawn yet would also count
  // as hidden.
  await expect(rowOf(page, /./).first()).toBeVisible();
  await expect(page.getByRole('combobox', { name: 'Equipo' })).toBeHidden();
  await selectUser(page, 'Miriam Zamorano');
  await expect(page).toHaveURL(/database\/members/);
});
