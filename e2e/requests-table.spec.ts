/*
 * Tests of the office's work with requests: finding, refusing, editing, assigning teams, changing
 * purchases, exporting, linking mails and signing people up on the spot. Most of the checks go
 * through the page, while callAs prepares a colleague's change or reads what was really stored.
 * stubApi replaces an answer of the server until the function it returns is called, so a test can
 * show a failure or an old state first and then let the same action succeed. Locators are
 * evaluated anew at each use, so one constant can follow a list or dialog as it changes.
 */
import { readSheet } from 'read-excel-file/node';
import { officeIds } from '../demo-api/data/requests.ts';
import { button, choose as chooseOption, field, openList, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { rowOf, runRowAction } from './list-steps.ts';
import { toolbarMenu } from './members.ts';
import { openRegistration, receivedPage, rowWith, tabs } from './requests-steps.ts';
import { inscriptionIds, requestsOf, sendForm, sent } from './sign-up-steps.ts';

// All tests start as adm1; the one about the accountant signs in again as another user.
test.beforeEach(({ signIn }) => signIn('adm1'));

test('a request is found, read in a tab and refused there', async ({ page }) => {
  await page.goto('/es/admin/registrations');
  // Lower case and an unfinished surname must be enough to find Iria Bouzas Outeiro. The single
  // row is awaited before the click, so that the filter has done its work.
  await field(page, 'Nombre').fill('iria bouz');
  await expect(page.locator('.content-row')).toHaveCount(1);
  await page.locator('.role-name', { hasText: 'Iria Bouzas Outeiro' }).click();
  await expect(page.getByRole('heading', { name: 'Tutores' })).toHaveCount(3);
  await expect(page.getByText('Talla: 12')).toBeVisible();
  await expect(page.getByRole('checkbox', { name: /reglamento/ })).toBeChecked();
  await expect(page.getByRole('checkbox', { name: /imágenes/ })).not.toBeChecked();
  // The tab has no address of its own: with the request open, the page still stands at the address
  // of the list.
  await expect(page).toHaveURL(receivedPage);

  await button(page, 'Rechazar').click();
  // Cancelling must leave the request open and untouched, otherwise the second press on the button
  // below would find nothing to refuse.
  await button(page.getByRole('dialog'), 'Cancelar').click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await button(page, 'Rechazar').click();
  await button(page.getByRole('dialog'), 'Rechazar').click();
  await expect(tabs(page)).toHaveCount(0);
  await expect(rowOf(page, 'Iria Bouzas')).toContainText('Rechazada');
});

test('a refused request stays in the list as such, which shows nobody twice, and the numbers follow', async ({
  page,
}) => {
  await openRegistration(page, 'Liga de otoño');
  const people = page.locator('app-registrations-id-request .content-row .role-name');
  // A list of patterns demands exactly these rows in this order, so a person shown twice would
  // fail here. The same list is expected again after the refusal.
  await expect(people).toHaveText([/Iria/, /Miriam/, /Antela/, /Emilio/]);
  await expect(page.locator('app-record-tab-bar .badge')).toHaveText('3');

  await runRowAction(rowOf(page, 'Antela Rial'), 'Rechazar');
  await expect(page.getByRole('dialog')).toContainText(/Antela Rial Outeiro \(\d\d\/\d\d\/\d{4}\), Liga de otoño/);
  await button(page.getByRole('dialog'), 'Rechazar').click();
  await expect(rowOf(page, 'Antela Rial')).toContainText('Rechazada');
  await expect(people).toHaveText([/Iria/, /Miriam/, /Antela/, /Emilio/]);
  // The badge counts fewer people than the list shows: it falls from 3 to 2, while the four rows
  // stay.
  await expect(page.locator('app-record-tab-bar .badge')).toHaveText('2');
  await expect(page.getByRole('button', { name: /^Inscripciones/ }).locator('.badge')).toHaveText('9');
});

test('an edit reaches the request of its own tab after another tab has closed', async ({ page, callAs }) => {
  await page.goto(receivedPage);
  for (const name of ['Iria Bouzas', 'Antela Rial']) {
    await page.locator('.role-name', { hasText: name }).click();
    await expect(page.getByRole('heading', { name: 'Información general' })).toBeVisible();
    // The first tab is the list itself. Going back to it leaves the request open in its tab and
    // makes the next row reachable.
    await tabs(page).first().click();
  }
  await button(rowWith(page, 'Liga de otoño', 'Aceptada'), /^Aceptada/).click();
  await expect(button(page, 'Editar')).toBeVisible();
  // This tab was opened before the one being edited, so closing it shifts the later one. An edit
  // tied to the old position would reach the wrong request.
  await page.getByRole('button', { name: 'Cerrar: Antela' }).click();
  await button(page, 'Editar').click();
  await page.getByRole('textbox', { name: /Teléfono/ }).fill('699000111');
  await button(page, 'Guardar cambios').click();
  await expect(page.locator('app-array-recursive').getByText('699000111')).toBeVisible();
  const requests = await requestsOf(callAs, '1131');
  // Exactly one request may hold the new telephone. If it had landed in another tab's request as
  // well, the list of statuses would be longer.
  expect(requests.filter(({ data }) => data.UserClub.phone1 === '699000111').map(({ status }) => status)).toEqual([5]);
});

test('a team is assigned from the list, and who is in it already no longer waits for it', async ({
  page,
  callAs,
  stubApi,
}) => {
  await page.goto(receivedPage);
  const waiting = rowWith(page, 'Equipo de promoción', 'Asignar equipo');
  const inMenu = page.getByRole('button', { name: /^Inscripciones/ }).locator('.badge');
  // Read before anything is assigned, because the number is later compared with itself less one
  // and not with a fixed value.
  const waitingBefore = Number(await inMenu.innerText());
  // The first of them is in the first team already.
  await button(waiting.first(), /^Asignar equipo/).click();
  const dialog = page.getByRole('dialog');
  await expect(select(dialog, 'Posición')).toBeVisible();
  await expect(dialog.getByRole('alert')).toHaveCount(0);
  const shirt = dialog.getByRole('spinbutton', { name: /dorsal/i });
  await shirt.fill('7');
  // A shirt number alone is not enough; the button waits for a team.
  await expect(button(dialog, 'Asignar equipo')).toBeDisabled();
  await openList(select(dialog, 'Equipo'));
  await page.getByRole('option').first().click();
  // The first attempt fails at the server. The dialog has to stay open with the 7 still in it, so
  // that the same button can be pressed again once the stub is lifted.
  const mend = await stubApi(/\/team$/, { method: 'PUT', status: 500 });
  await button(dialog, 'Asignar equipo').click();
  await expect(dialog.getByRole('alert').filter({ hasText: 'No se ha podido' })).toBeVisible();
  await expect(shirt).toHaveValue('7');
  await mend();
  await button(dialog, 'Asignar equipo').click();
  await expect(page.getByText('Equipo asignado')).toBeVisible();
  // The row that got its team has left this locator. The one that remains agrees with the single 4
  // among the statuses read below.
  await expect(waiting).toHaveCount(1);
  await expect(inMenu).toHaveText(String(waitingBefore - 1));
  await expect(tabs(page)).toHaveCount(0);
  expect((await requestsOf(callAs, '1133')).map(({ status }) => status)).toEqual([2, 5, 4]);
});

test('whoever assigns a team to somebody who has got one from a colleague is told so', async ({ page, callAs }) => {
  await page.goto(receivedPage);
  const waiting = rowWith(page, 'Equipo de promoción', 'Asignar equipo');
  await button(waiting.first(), /^Asignar equipo/).click();
  const dialog = page.getByRole('dialog');
  await openList(select(dialog, 'Equipo'));
  await page.getByRole('option').last().click();
  // Status 4 is the one that still waits for a team. The colleague assigns it through the API
  // while the dialog is open, so the page knows nothing of it and sends an outdated assignment.
  for (const { id, status } of await requestsOf(callAs, '1133'))
    if (status === 4) await callAs('adm1', 'PUT', `/clubs/1/inscription/1133/request/${id}/team`, { teamId: '12' });
  await button(dialog, 'Asignar equipo').click();
  await expect(dialog.getByRole('alert').last()).toContainText('alguien la ha aceptado');
  await button(dialog, 'Cancelar').click();
  // The rows must have been refreshed without a reload: nobody waits any more, although the dialog
  // was only cancelled.
  await expect(waiting).toHaveCount(0);
});

test('on a phone the list stands where it was, although an open request pushes it down', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto(receivedPage);
  // The click must not have to scroll to it.
  const row = page.locator('.content-row').nth(10);
  // Until the rows are drawn, the page may be too short to be scrolled down to 600.
  await row.waitFor();
  await page.evaluate(() => scrollTo(0, 600));
  const place = () => page.evaluate(() => scrollY);
  // Done twice, because a position that is kept once could still be lost or shifted when a request
  // is opened again.
  for (let time = 0; time < 2; time++) {
    await row.locator('.role-name').click();
    await expect(page.getByRole('heading', { name: 'Información general' })).toBeVisible();
    await page.getByRole('button', { name: /^Cerrar: / }).click();
    await expect(tabs(page)).toHaveCount(0);
    // Polled, since the position may be restored a moment after the tab has closed.
    await expect.poll(place).toBe(600);
  }
});

test('a purchase is changed, and kept when its product has gone', async ({ page, stubApi }) => {
  await page.goto(receivedPage);
  await button(rowOf(page, 'Censo de jugadores').first(), /^Aceptada/).click();
  await page.locator('app-record-tab-bar').getByText('Datos de pago').click();
  await expect(page.getByRole('heading', { name: /72,60/ })).toBeVisible();
  // With the product gone there is nothing to choose from, so editing must end in a message and
  // leave the total at 72,60.
  const undo = await stubApi(/shop\/products\//, { status: 404 });
  await button(page, 'Editar').click();
  await expect(page.getByText('La compra se mantiene')).toBeVisible();
  await expect(page.getByRole('heading', { name: /72,60/ })).toBeVisible();

  await undo();
  await button(page, 'Editar').click();
  await expect(page.getByRole('checkbox', { name: /Licencia/ })).toBeChecked();
  await button(page, 'Continuar').click();
  const methods = select(page, 'Método de pago');
  await expect(methods).toHaveText([/^Transferencia/, /^Domiciliación/, /^Efectivo/]);
  // Index 1 is the second price, the one paid by Domiciliación. Only its method changes, so the
  // total stays the same and the picture for Domiciliación disappears.
  await chooseOption(methods.nth(1), /^Transferencia/);
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('heading', { name: /Total.*72,60/ })).toBeVisible();
  await expect(page.getByRole('img', { name: /^Domiciliación/ })).toHaveCount(0);

  await button(page, 'Editar').click();
  const tracksuit = page.getByRole('checkbox', { name: /Chándal/ });
  // A double click toggles twice and must end where it began, with the box ticked. If one of the
  // clicks were lost, the next check would fail.
  await tracksuit.dblclick();
  await expect(tracksuit).toBeChecked();
  await tracksuit.uncheck();
  // Going back with unsaved changes opens a question. Cancelling it keeps the edit and the
  // unticked tracksuit, so the total falls from 72,60 to 30,25, that is by 42,35.
  await page.goBack();
  await button(page.getByRole('dialog'), 'Cancelar').click();
  await button(page, 'Continuar').click();
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('heading', { name: /Total.*30,25/ })).toBeVisible();
});

test('the advanced table has a column for each answer, tutor field and price', async ({ page }) => {
  await openRegistration(page, 'Censo de jugadores');
  await page.getByRole('button', { name: /tabla avanzada/i }).click();
  // The tutor's number stands in the header cell and the field's name in the button inside it, so
  // this counts one name column for each of three tutors.
  await expect(
    page.getByRole('columnheader', { name: /\(Tutor \d\)/ }).getByRole('button', { name: /^Nombre/ }),
  ).toHaveCount(3);
  await expect(page.getByRole('cell', { name: 'Lunes,Viernes' }).first()).toBeAttached();

  await page.locator('app-record-tab-bar').getByText('Productos').click();
  await page.getByRole('button', { name: /tabla avanzada/i }).click();
  // The column of a product also filters: only those who have bought the tracksuit remain.
  await openList(select(page, 'Chándal'));
  await page.getByRole('option', { name: 'Sí' }).click();
  await expect(page.locator('app-registrations-id-request .content-row')).toHaveCount(12);
});

test('the advanced table gets the columns that a new request needs', async ({ page, callAs, stubApi }) => {
  const answer = await callAs('adm1', 'GET', '/clubs/1/inscriptionOneAdmin?id=1131');
  const [registration] = answer.inscriptions;
  // The real answer without Iria plays the state before her request came in. Everything else in it
  // stays as the server sent it.
  registration.inscriptionRequest = registration.inscriptionRequest.filter(
    ({ userData }: { userData: { firstName: string } }) => userData.firstName !== 'Iria',
  );
  const arrive = await stubApi(/inscriptionOneAdmin/, { json: answer });
  await openRegistration(page, 'Liga de otoño');
  await page.getByRole('button', { name: /tabla avanzada/i }).click();
  const list = page.locator('app-registrations-id-request');
  await expect(list.locator('.content-row')).toHaveCount(3);
  // From here on the server answers for itself again, but the page still shows the three rows it
  // has loaded.
  await arrive();
  // Refusing somebody else makes the page load the registration again. Iria then comes in as the
  // fourth row, and the columns must be worked out anew for her third tutor.
  await runRowAction(list.locator('.content-row', { hasText: 'Antela' }), 'Rechazar');
  await button(page.getByRole('dialog'), 'Rechazar').click();
  await expect(list.locator('.content-row')).toHaveCount(4);
  await expect(list.getByRole('columnheader', { name: /\(Tutor 3\)/ }).first()).toBeAttached();
});

test('the exported answers are whole, with names for places and dates that can be sorted', async ({
  page,
  callAs,
  stubApi,
}) => {
  const answer = await callAs('adm1', 'GET', `/clubs/1/inscriptionOneAdmin?id=${officeIds.census}`);
  const [request] = answer.inscriptions[0].inscriptionRequest;
  // About 345 characters, with the most important sentence at the very end, so that a text cut
  // short anywhere would be noticed.
  const notes = `Alergia a los frutos secos. ${'Lleva un autoinyector en la mochila. '.repeat(8)}Inyectar en el muslo.`;
  // Places are given as codes, and the export must show names: 642 becomes Rumanía, 46 Valencia
  // and 46250 València.
  request.data = { User: { birthplace: '642' }, UserAddress: { countryId: '724', regionId: '46', townId: '46250' } };
  request.auxForm = { Entrenamientos: { '1119__10__Observaciones': notes } };
  request.tutorData = [{ userData: { firstName: 'Sabela', birthplace: '620' } }];
  await stubApi(/inscriptionOneAdmin/, { json: answer });

  await openRegistration(page, 'Censo de jugadores');
  await page.getByRole('button', { name: /tabla avanzada/i }).click();
  // On the page the long answer is shortened with dots; in the exported sheet it must be whole.
  await expect(page.getByRole('cell', { name: /^Alergia a los frutos.*\.\.\.$/ })).toBeAttached();
  await toolbarMenu(page, 'Exportar inscripciones');
  await page.getByRole('dialog').getByRole('textbox').fill('censo');
  // Waiting starts before the click, as a download that begins at once would otherwise be missed.
  const download = page.waitForEvent('download');
  await button(page.getByRole('dialog'), 'Exportar').click();
  const [names, first] = await readSheet(await (await download).path());
  // The first row holds the headings and the second the first request, the one changed above.
  // Pairing them by position lets the checks go by heading, whatever the order of the columns.
  const row = Object.fromEntries(names.map((name, column) => [name, first[column]]));
  // The birth date must arrive as a real date and not as text, or a spreadsheet could not sort it.
  // Columns that are not named here are ignored.
  expect(row).toMatchObject({
    'Fecha de nacimiento': new Date(request.userData.birthdate),
    'País de nacimiento': 'Rumanía',
    País: 'España',
    Región: 'Valencia',
    Ciudad: 'València',
    'Entrenamientos-Observaciones': notes,
    'Nacionalidad (Tutor 1)': 'Portugal',
  });
});

test('a mail links only into the club, and a registration has one mail at most', async ({ page, callAs, stubApi }) => {
  await page.goto('/es/admin/registrations/config/mails');
  const dialog = page.getByRole('dialog');
  await runRowAction(rowOf(page, 'Reunión de familias'), 'Editar');
  // The club's host appears only in the query, while the link leads elsewhere. A check that merely
  // searched the text for the host would let it pass; the www address below must be accepted.
  await field(dialog, 'Enlace').fill('https://bad.example/?http://localhost');
  await button(dialog, 'Confirmar').click();
  await expect(dialog.getByText('El enlace debe llevar a la web del club')).toBeVisible();
  await field(dialog, 'Enlace').fill('http://www.localhost/es');
  await button(dialog, 'Confirmar').click();
  await expect(page.getByText('Correo guardado')).toBeVisible();

  // The warning names the registrations that use the mail. It is cancelled because the following
  // steps need the mail.
  await runRowAction(rowOf(page, 'Bienvenida al campus'), 'Eliminar');
  await expect(dialog).toContainText('Campus del Faro, Autobús del campus');
  await button(dialog, 'Cancelar').click();

  await page.locator('.role-name', { hasText: 'Bienvenida al campus' }).click();
  const detach = page.getByRole('button', { name: 'Eliminar: Campus del Faro' });
  // When detaching fails, the registration must stay in the list, as the same button is pressed
  // again after the stub is lifted.
  const undo = await stubApi(/detach/, { status: 500 });
  await detach.click();
  await expect(page.getByText('No se han podido guardar los cambios')).toBeVisible();
  await undo();
  await detach.click();
  await expect(detach).toBeHidden();
  await button(page, 'Añadir inscripciones').click();
  await dialog
    .getByRole('row', { name: /Campus del Faro/ })
    .getByRole('checkbox')
    .check();
  // A registration that already has this mail is not offered. Campus del Faro is, because it has
  // just been detached.
  await expect(dialog.getByText('Autobús del campus')).toHaveCount(0);
  await button(dialog, 'Vincular inscripciones').click();
  await expect(detach).toBeVisible();

  await button(page, 'Añadir inscripciones').click();
  await dialog
    .getByRole('row', { name: /Jornada de puertas/ })
    .getByRole('checkbox')
    .check();
  // Attached to mail 2 behind the open dialog, which still offers it. Confirming must report the
  // clash by name instead of taking the registration away from the other mail.
  await callAs('adm1', 'PATCH', '/clubs/1/inscriptions/mail/2/attach', { inscriptions: [inscriptionIds.openDay] });
  await button(dialog, 'Vincular inscripciones').click();
  await expect(page.getByRole('alert')).toContainText('otro correo mientras tanto: Jornada de puertas abiertas');
});

test('an accountant signs two people up for a new owner, and creates nobody twice', async ({
  page,
  signIn,
  callAs,
  stubApi,
}) => {
  await signIn('acc1');
  await openRegistration(page, 'Stage de Semana Santa');
  await button(page, 'Rellenar inscripción').click();
  const owner = page.getByRole('region', { name: 'Titular de la inscripción' });
  const people = page.getByRole('region', { name: 'Personas que se inscriben' });
  // Fills in the form but does not save it, so a caller can correct fields first or leave it open.
  const add = async (scope: typeof owner, name: string, birthdate: string) => {
    await button(scope, 'Añadir usuario nuevo').click();
    await field(scope, 'Nombre').fill(name);
    await field(scope, 'Primer apellido').fill('Seoane');
    await field(scope, 'Fecha de nacimiento').fill(birthdate);
    await field(scope, 'Correo electrónico').fill('seoane@correo.example');
  };
  // Born on 1 January seventeen years ago, this owner is 17 on every day of the year. The two
  // errors concern the name and the date, the two fields that are then corrected.
  await add(owner, 'Łucja', `01/01/${new Date().getFullYear() - 17}`);
  await button(owner, 'Guardar').click();
  await expect(owner.locator('mat-error')).toHaveCount(2);
  await field(owner, 'Nombre').fill('Uxía');
  await field(owner, 'Fecha de nacimiento').fill('01/01/1980');
  await add(people, 'Brais', '02/03/2015');
  await button(people, 'Guardar').click();
  // Noa's form is left open without saving; continuing must take her along all the same.
  await add(people, 'Noa', '04/05/2017');

  let creations = 0;
  // Counts only requests whose body contains "csv", and cuts off the second. Everything else
  // passes, including a body that is missing and any later creation, so the next attempt can
  // succeed.
  await page.route(/\/clubs\//, (route) =>
    route.request().postData()?.includes('"csv"') && ++creations === 2 ? route.abort() : route.fallback(),
  );
  await button(page, 'Continuar').click();
  await expect(page.locator('app-in-situ-people').getByRole('alert')).toBeVisible();
  expect(creations).toBe(2);

  // Now another step fails, after the people have been created. Repeating it must not create them
  // again.
  const undo = await stubApi(/supervised/, { method: 'POST', status: 500 });
  await button(page, 'Continuar').click();
  // The second person may already have been created.
  const refusal = page.waitForResponse((response) => response.status() === 500);
  await button(page.getByRole('dialog', { name: 'Atención' }), 'Aceptar').click();
  // The alert from the attempt before may still be visible, so the new refusal is awaited first;
  // otherwise the next check could pass too early.
  await refusal;
  await expect(page.locator('app-in-situ-people').getByRole('alert')).toBeVisible();
  await undo();
  await button(page, 'Continuar').click();
  for (const name of ['Brais Seoane', 'Noa Seoane']) {
    // Both conditions must hold for the same element: the list item of the person whose turn it
    // is. It is checked again at the purchase, which must still belong to the same person.
    const shown = page.getByRole('listitem').and(page.locator('[aria-current=step]'));
    await expect(shown).toContainText(name);
    await sendForm(page);
    await page.getByRole('checkbox', { name: /Póliza/ }).check();
    await expect(shown).toContainText(name);
    await button(page, 'Continuar').click();
    await button(page, 'Finalizar').click();
  }
  await expect(page.getByText(sent)).toBeVisible();
  await expect(page.getByRole('link', { name: 'Ir a inscripciones' })).toBeVisible();
  const requests = await requestsOf(callAs, '1136');
  // One request for each person, in the order in which they were added, in spite of the failed
  // attempts.
  expect(requests.map(({ userData, status }) => [userData.firstName, status])).toEqual([
    ['Brais', 2],
    ['Noa', 2],
  ]);
  const users = await callAs<{ id: string; firstName: string; lastName: string }[]>(
    'adm1',
    'GET',
    '/clubs/1/users?nameAndRole=true',
  );
  // Counts by name because the identifiers are not known beforehand. Three means one each; anybody
  // created again by a repeated attempt would make it four.
  const created = users.filter(
    (user) => user.lastName === 'Seoane' && ['Uxía', 'Brais', 'Noa'].includes(user.firstName),
  );
  expect(created).toHaveLength(3);
  const ownerId = created.find(({ firstName }) => firstName === 'Uxía')!.id;
  // Both requests must belong to Uxía. Comparing whole lists also fixes their number at two.
  expect(requests).toMatchObject([{ ownerId }, { ownerId }]);
});
