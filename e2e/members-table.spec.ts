/*
 * Works through the list of members: search and filters, actions on one row or on ticked rows,
 * import and export of workbooks, merging of doubles, the columns of the advanced table and what
 * an accountant or a coach may reach. Many tests tick rows with select, start an action through
 * bulkMenu and read the outcome from the dialog, the rows or the request sent. Waits for requests
 * and downloads start before the click that causes them, or a quick one would be missed.
 * Usernames, ids and counts belong to the data the app starts with.
 */
import writeExcelFile from 'write-excel-file/node';
import { readSheet } from 'read-excel-file/node';
import type { Page } from '@playwright/test';
import { button } from './controls.ts';
import { expect, test } from './fixtures.ts';
import {
  bulkMenu,
  choose,
  countOf,
  database,
  dialogOf,
  filterBy,
  press,
  rowMenu,
  rowOf,
  rowsOf,
  toolbarMenu,
  totalOf,
} from './members.ts';

/**
 * Adds to the selection that is already there: check leaves a ticked box ticked and unticks no
 * other. A name has to fit one row only, or the click is ambiguous.
 */
const select = async (page: Page, ...usernames: string[]) => {
  for (const username of usernames) await rowOf(page, username).getByRole('checkbox').check();
};

/** Closes what an action on selected rows has to say. Their ticks go a moment later. */
const finish = async (page: Page) => {
  await press(page, 'Aceptar');
  // Without this wait, the late reset could wipe out ticks that the test sets for its next action.
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0);
};

test('the office finds people, and a role list starts in the current season', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  const endFailure = await stubApi(/seasons|roles\/all/, { status: 503 });
  await page.goto(database);
  await expect(page).toHaveURL(`${database}/full`);
  // The rows do not wait for the options of filters that nobody has opened.
  await expect(rowsOf(page)).toHaveCount(20);
  await endFailure();
  expect(await countOf(page)).toBeGreaterThan(300);
  // Rows arrive 20 at a time. Bringing the last one into view fetches the next 20, while countOf
  // already gives the total of more than 300.
  await rowsOf(page).last().scrollIntoViewIfNeeded();
  await expect(rowsOf(page)).toHaveCount(40);
  await page.getByRole('textbox', { name: 'Apellidos' }).fill('lop');
  await expect(rowOf(page, 'ana.lopez')).toBeVisible();
  // allInnerTexts reads at once and does not retry, so the search result has to be awaited before
  // it. The pattern takes both López and Lopez.
  for (const text of await rowsOf(page).allInnerTexts()) expect(text).toMatch(/l[oó]p/i);

  const firstQuery = page.waitForRequest((request) => request.method() === 'POST' && /tableModel/.test(request.url()));
  await page.getByRole('button', { name: 'Temporada', exact: true }).first().click();
  await page.getByRole('link', { name: 'Jugadores' }).click();
  const { queries } = (await firstQuery).postDataJSON().filter;
  // The first query after the click already carries the role and one season, so the list does not
  // load all seasons before it narrows down. The season's id may be any string.
  expect(queries).toMatchObject({ userRole_roleId: ['7'], seasons: [expect.any(String)], petitionRole: ['1001ADM1'] });
  await expect(totalOf(page)).toContainText('jugadores');
  const current = await countOf(page);
  await page.getByRole('button', { name: /^Eliminar: Temporada/ }).click();
  // The new total arrives with the next answer, so it is polled. Without the season filter it must
  // be higher than for the current season alone.
  await expect.poll(() => countOf(page)).toBeGreaterThan(current);
});

test('blocking and removing change only what the server has changed', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(database);
  const endFailure = await stubApi(/\/clubs\/1\/users$/, { status: 500 });
  await select(page, 'edi1', 'fan1', 'new1');
  await bulkMenu(page, 'Bloquear usuarios');
  await press(page, 'Aceptar');
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // The server has refused, so no row may claim to be blocked.
  await expect(rowOf(page, 'Bloqueado')).toHaveCount(0);
  await endFailure();
  // Nothing is ticked again here: the selection has outlived the failure, and the second attempt
  // works on the same three people.
  await bulkMenu(page, 'Bloquear usuarios');
  await press(page, 'Aceptar');
  // Two of the three are blocked. new1 is the one counted as unchanged, because that account has
  // not been activated.
  await expect(rowOf(page, 'Bloqueado')).toHaveText([/edi1/, /fan1/]);
  await expect(page.locator('app-page-alert')).toContainText(/Sin cambios: 1\..*no han activado su cuenta/);

  await rowMenu(rowOf(page, 'fan1'), 'Desbloquear usuario');
  await press(page, 'Aceptar');
  await expect(page.locator('app-page-alert')).toContainText('Hecho: Desbloquear usuario (1 usuario).');
  await expect(rowOf(page, 'fan1')).toContainText('Activo');

  const total = await countOf(page);
  // What is owed cannot be read, and the question is asked without it.
  await stubApi(/tableModel\/Transactions/, { status: 500 });
  await rowMenu(rowOf(page, 'mem1'), 'Eliminar usuario');
  // The word to type is case-sensitive: "eliminar" is refused, and "Eliminar" deletes.
  await dialogOf(page).getByRole('textbox').fill('eliminar');
  await press(page, 'Eliminar');
  await expect(dialogOf(page)).toContainText('no es correcto');
  await dialogOf(page).getByRole('textbox').fill('Eliminar');
  await press(page, 'Eliminar');
  await expect(rowOf(page, 'mem1')).toHaveCount(0);
  // The total has to drop by one, and not merely the row disappear.
  await expect.poll(() => countOf(page)).toBe(total - 1);
});

test('nobody blocks or removes themselves, and an action for nobody sends nothing', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(database);
  const own = rowOf(page, 'adm1');
  await own.getByRole('button', { name: 'Acciones' }).click();
  for (const name of ['Bloquear usuario', 'Eliminar usuario'])
    await expect(page.getByRole('menuitem', { name })).toBeDisabled();
  await page.keyboard.press('Escape');

  const writes: unknown[] = [];
  // Notes each request other than a GET whose address ends in users or mail. The list is checked
  // just before the last question is accepted, so it shows that opening menus and cancelling
  // questions sent nothing.
  page.on('request', (request) => request.method() !== 'GET' && /users$|mail$/.test(request.url()) && writes.push(1));
  await select(page, 'adm1');
  await page.getByRole('button', { name: '· Acciones' }).click();
  // With only the own row ticked, none of the three has anybody to act on. The patterns reach into
  // the reason written next to two of the entries, the own account and the status Activo.
  for (const name of [/^Bloquear usuarios .*tu propia cuenta/, /^Eliminar usuarios/, /^Enviar correo.* Activo$/])
    await expect(page.getByRole('menuitem', { name })).toBeDisabled();
  await page.keyboard.press('Escape');

  // The own row stays ticked from here to the end of the test, and the others are added to it and
  // taken off again.
  await select(page, 'tut1');
  await bulkMenu(page, 'Eliminar usuarios');
  await expect(dialogOf(page)).toContainText(/Tutor de: Leo Ribelles.*pagos pendientes de: Leo Ribelles/);
  await press(page, 'Cancelar');
  await select(page, 'pla2');
  await bulkMenu(page, 'Eliminar usuarios');
  // pla2 is Leo Ribelles. Once he is to be removed together with his tutor, the warning must name
  // only the other child, which the lookahead checks.
  await expect(dialogOf(page), 'only those who stay are named').toContainText(/Tutor de: (?!.*Leo Ribelles)/);
  await press(page, 'Cancelar');
  for (const name of ['tut1', 'pla2']) await rowOf(page, name).getByRole('checkbox').uncheck();

  await select(page, 'pla1');
  await bulkMenu(page, 'Eliminar usuarios');
  // A pending card payment of 30 euros, a failed one of 45 and a fine of 5; what was charged again counts once.
  await expect(dialogOf(page)).toContainText(/Pagos suyos que siguen pendientes: 3 \(80,00.€\)/);
  await press(page, 'Cancelar');
  await rowOf(page, 'pla1').getByRole('checkbox').uncheck();

  await select(page, 'edi1');
  await bulkMenu(page, 'Bloquear usuarios');
  // Two rows are ticked, adm1 and edi1, but the question counts one person, because the own
  // account is left out. The last line of the test confirms that it is still active.
  await expect(dialogOf(page)).toContainText('(1)');
  expect(writes).toEqual([]);
  await press(page, 'Aceptar');
  await expect(rowOf(page, 'edi1')).toContainText('Bloqueado');
  await expect(own).toContainText('Activo');
});

test('nobody without an address is offered a mail for a new password', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(database);
  await filterBy(page, 'Usuario', 'nomail1', 1);
  await rowOf(page, 'nomail1').getByRole('button', { name: 'Acciones' }).click();
  // The entry stays visible and is merely disabled.
  await expect(page.getByRole('menuitem', { name: 'Enviar correo para cambiar la contraseña' })).toBeDisabled();
});

test('the status chip sends the activation mail', async ({ page, signIn, stubApi, mailsTo }) => {
  await signIn('adm1');
  await page.goto(database);
  // These three states cover what the chip goes through below, so the row of pilar_ibanez stays in
  // the filtered list while her state changes.
  await choose(page, 'Estado', 'Sin correo electrónico', 'Enviar correo de activación', 'Pendiente de activar');
  await expect(rowOf(page, 'inigo_nunez').getByRole('button', { name: 'Sin correo' })).toBeDisabled();
  await expect(rowOf(page, 'inigo_nunez')).not.toContainText('@');

  // The pattern fits both "Enviar correo de activación" and "Pendiente de activar". Locators are
  // looked up afresh on each use, so this one follows the chip through its change of text.
  const chip = rowOf(page, 'pilar_ibanez').getByRole('button', { name: /activa/ });
  const endFailure = await stubApi(/\/registration\/mail/, { status: 500 });
  await chip.click();
  await expect(page.getByRole('alert')).toContainText('No se ha podido enviar');
  // After a failure the chip keeps its old text and can be pressed again.
  await expect(chip).toHaveText('Enviar correo de activación');
  await endFailure();
  await chip.click();
  await expect(chip).toHaveText('Pendiente de activar');
  // The same click on a pending chip asks first, since a mail has already gone out. The question
  // is cancelled here.
  await chip.click();
  await expect(dialogOf(page)).toContainText('Ya se ha enviado el correo de activación');
  await press(page, 'Cancelar');

  // The bulk mail leaves out who has just been mailed.
  await page.getByRole('checkbox', { name: 'Seleccionar todo' }).check();
  await bulkMenu(page, 'Enviar correo de activación');
  await press(page, 'Aceptar');
  await expect(rowOf(page, 'Enviar correo de activación')).toHaveCount(0);
  // Of all attempts only the second click has led to a mail. The failed one, the cancelled one and
  // the bulk action must add none.
  expect(await mailsTo('pilar.ibanez@correo.example')).toHaveLength(1);
});

test('several users get a role and a category with one request each', async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await page.goto(database);
  await select(page, 'mem1', 'fan1');
  await bulkMenu(page, 'Asignar rol');
  await choose(page, 'Rol', 'Entrenador');
  await dialogOf(page).getByRole('combobox', { name: 'Temporada' }).click();
  // The last season on offer has no teams, so the role cannot be assigned there and the button
  // stays disabled. The second season, chosen next, has at least two.
  await page.getByRole('option').last().click();
  // The list of options has to be closed before the test goes on with the dialog beneath it.
  await expect(page.getByRole('listbox')).toBeHidden();
  await expect(dialogOf(page)).toContainText('No hay equipos en esta temporada');
  await expect(dialogOf(page).getByRole('button', { name: 'Asignar rol' })).toBeDisabled();
  await dialogOf(page).getByRole('combobox', { name: 'Temporada' }).click();
  await page.getByRole('option').nth(1).click();
  await expect(page.getByRole('listbox')).toBeHidden();
  await dialogOf(page).getByRole('combobox', { name: 'Equipo' }).click();
  for (const place of [0, 1]) await page.getByRole('option').nth(place).click();
  // The field takes several teams and stays open after each choice, so it is closed by hand.
  await page.keyboard.press('Escape');
  await press(page, 'Asignar rol');
  // The button pressed above leads only to a summary. The request follows after "Aceptar", so
  // listening from here is early enough.
  const sent = page.waitForRequest((request) => request.method() === 'PATCH');
  await expect(dialogOf(page)).toContainText(/Entrenador · .* · Elementos seleccionados: 2/);
  await press(page, 'Aceptar');
  // Two teams and two users fit into one PATCH: the teams stand in the address and the users in
  // the body.
  expect((await sent).url()).toMatch(/\/teams\/11,12\/coaches$/);
  expect((await sent).postDataJSON()).toEqual({ id: ['1009', '1010'] });
  await expect(dialogOf(page)).toContainText('Se han guardado');
  await finish(page);
  for (const name of ['mem1', 'fan1']) await expect(rowOf(page, name)).toContainText('Entrenador');

  await select(page, 'mem1', 'fan1');
  await bulkMenu(page, 'Añadir etiqueta');
  // No category has been chosen yet, so there is nothing to confirm.
  await expect(dialogOf(page).getByRole('button', { name: 'Confirmar' })).toBeDisabled();
  await choose(page, 'Etiqueta', 'Viaje de fin de temporada');
  await press(page, 'Confirmar');
  await expect(dialogOf(page)).toContainText('Se han guardado');
  // The category is read back from the API, since a message on the page would not prove that both
  // people are in it.
  const [category] = await callAs('adm1', 'GET', '/clubs/1/users_categories?id=6&users=true');
  expect(category.userRole).toHaveLength(2);
});

test('several users get a role and a tag although a colleague has deleted some of them', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  await page.goto(database);
  await select(page, 'mem1', 'fan1', 'new1', 'edi1');
  // Looks up the id first, because the deletion goes by id and not by username. It runs as a
  // colleague would, without the page noticing.
  const remove = async (username: string) => {
    const [{ id }] = await callAs('adm1', 'GET', `/users?username=${username}`);
    await callAs('adm1', 'PATCH', `/users/${id}`, { clubId: '1', deletedAt: true });
  };
  await bulkMenu(page, 'Añadir etiqueta');
  // The dialog is already open for four people when fan1 goes. Three are tagged, and the fourth is
  // reported as no longer in the club.
  await remove('fan1');
  await choose(page, 'Etiqueta', 'Viaje de fin de temporada');
  await press(page, 'Confirmar');
  await expect(dialogOf(page)).toContainText('Hecho: 3 usuarios. Sin cambios: 1. Ya no están en el club.');
  await finish(page);
  await expect(rowOf(page, 'fan1')).toHaveCount(0);

  await select(page, 'mem1', 'new1', 'edi1');
  await bulkMenu(page, 'Asignar rol');
  // The same again with three people: new1 disappears while the dialog is open, so the report says
  // two done and one unchanged.
  await remove('new1');
  await choose(page, 'Rol', 'Socio');
  await press(page, 'Asignar rol');
  await press(page, 'Aceptar');
  await expect(dialogOf(page)).toContainText('Hecho: 2 usuarios. Sin cambios: 1.');
  await press(page, 'Aceptar');
  await expect(rowOf(page, 'edi1').getByTitle('Socio')).toBeVisible();
  await expect(rowOf(page, 'new1')).toHaveCount(0);
});

test('a member keeps their number when several people are made members', async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await page.goto(database);
  await select(page, 'mem1', 'fan1');
  await bulkMenu(page, 'Asignar rol');
  await choose(page, 'Rol', 'Socio');
  await press(page, 'Asignar rol');
  await press(page, 'Aceptar');
  await expect(dialogOf(page)).toContainText('Se han guardado');
  const numberOf = async (user: string) => {
    const roles: { code: string; description?: string }[] = await callAs('adm1', 'GET', `/clubs/1/users/${user}/roles`);
    // Gives undefined for somebody without the role, so a role that was not assigned cannot pass
    // for a member with an empty number.
    return roles.find(({ code }) => code === 'MEM')?.description;
  };
  // mem1 keeps 009 although the role was assigned once more. fan1 gets the role with an empty
  // number.
  expect([await numberOf('1009'), await numberOf('1010')]).toEqual(['009', '']);
});

test('a spreadsheet is imported with a report, and exported as text', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(database);
  // The workbook is handed over from memory, so the cases below need no files on disk. An xlsx
  // file is a zip archive, hence the type.
  const upload = (buffer: Buffer) =>
    dialogOf(page).locator('[type=file]').setInputFiles({ name: 'socios.xlsx', mimeType: 'application/zip', buffer });
  // Puts the header row in front, so the first person stands in row 2 of the sheet.
  const sheet = (...rows: string[][]) => writeExcelFile([['firstName', 'lastName', 'email'], ...rows]).toBuffer();

  await toolbarMenu(page, 'Importar usuarios');
  // Plain text under the name of a workbook must give a message and not break the dialog.
  await upload(Buffer.from('no sheet'));
  await expect(dialogOf(page).getByRole('alert')).toContainText('No se ha podido leer');
  await upload(await sheet(['Eva', 'Zubiri'], ['Νίκος', 'Zubiri']));
  // Eva stands in row 2 and Νίκος in row 3, hence A3. The letter in brackets is the Greek capital
  // Nu, which looks like a Latin N. One such cell blocks the whole import.
  await expect(dialogOf(page).getByRole('alert')).toContainText('importar: A3 (Ν).');
  await expect(dialogOf(page).getByRole('button', { name: 'Aceptar' })).toBeDisabled();

  // One name looks like a formula, one contains markup and the third row has no valid address. The
  // first two must be taken as plain text, and only the third may be refused.
  await upload(
    await sheet(['=1+1', 'Zubiri'], ['<b>Iñaki', 'Zubiri', 'i@correo.example'], ['Mal', 'Zubiri', 'sin arroba']),
  );
  const endFailure = await stubApi(/registrationcsv/, { status: 500 });
  await press(page, 'Aceptar');
  await expect(dialogOf(page).getByRole('alert')).toContainText('No se han podido guardar');
  await endFailure();
  // The dialog has kept the workbook after the failed save, so pressing the button again is
  // enough.
  await press(page, 'Aceptar');
  await expect(dialogOf(page)).toContainText('Usuarios importados: 2');
  await expect(dialogOf(page).getByRole('listitem')).toHaveText(/Mal Zubiri.*no es válido/);
  const failed = page.waitForEvent('download');
  await press(page, 'Descargar archivo');
  expect((await failed).suggestedFilename()).toBe('failedUsers.xlsx');
  const [, refused] = await readSheet(await (await failed).path());
  // The refused person comes back in a workbook with the reason in the last column, ready to be
  // corrected.
  expect(refused.at(-1)).toContain('no es válido');
  await press(page, 'Aceptar');

  // Two people and not three: Eva stood in the workbook that was blocked, so she has not been
  // saved.
  await filterBy(page, 'Apellidos', 'zubiri', 2);
  await rowMenu(rowOf(page, '<b>Iñaki'), 'Fusionar duplicados');
  // The tag has to appear as typed. Treated as markup, it would vanish from the text.
  await expect(dialogOf(page)).toContainText('<b>Iñaki Zubiri');
  await press(page, 'Cancelar');
  await expect(rowsOf(page)).toHaveCount(2);
  await toolbarMenu(page, 'Exportar usuarios');
  await dialogOf(page).getByRole('textbox').fill('socios');
  const exported = page.waitForEvent('download');
  await press(page, 'Exportar');
  const [, first] = await readSheet(await (await exported).path());
  // The name must come out as the text =1+1 and not as a formula or its result. Empty fields are
  // read back as null.
  expect(first).toEqual([
    '=1+1',
    'Zubiri',
    null,
    null,
    'Fan',
    null,
    'Sin correo electrónico',
    'Sí',
    'socio_zubiri',
    null,
  ]);
});

test('doubles are merged, or the refusal is explained', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(database);
  await filterBy(page, 'Usuario', 'berta_climent_web', 1);
  await rowMenu(rowsOf(page), 'Fusionar duplicados');
  const search = dialogOf(page).getByRole('searchbox');
  await search.fill('ana lopez');
  await dialogOf(page).getByRole('button', { name: 'Ana López' }).click();
  await press(page, 'Fusionar usuarios');
  // Both users are active, which rules out a merge. The dialog stays open so that another person
  // can be searched for.
  await expect(dialogOf(page).getByRole('alert')).toHaveText('- No se pueden fusionar 2 usuarios activos.');

  await search.fill('berta cli');
  const double = dialogOf(page).getByRole('button', { name: 'Berta Climent' });
  await expect(double).toHaveCount(1);
  // The new search has dropped the earlier choice of Ana López, so the button must wait until
  // somebody is picked again.
  await expect(dialogOf(page).getByRole('button', { name: 'Fusionar usuarios' })).toBeDisabled();
  await double.click();
  await press(page, 'Fusionar usuarios');
  await press(page, 'Salir');
  // The filter on the username is still set. One row is left, active, with the surnames Climent
  // Sanz and the username berta_climent_web.
  await expect(rowsOf(page)).toContainText(/Climent Sanz.*Activo.*berta_climent_web/s);
});

test('the advanced table keeps its columns and filters by several roles', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(database);
  await rowOf(page, 'edi1').getByText('Bruno', { exact: true }).click();
  await expect(page.getByRole('heading', { level: 2, name: /^Bruno Tejedor Marzal/ })).toBeVisible();
  await page.locator('app-table-tabs').getByText('Usuarios', { exact: true }).click();
  await page.getByRole('button', { name: 'Ir a la tabla avanzada' }).click();
  await expect(page.getByRole('columnheader', { name: 'Tutores' }).first()).toBeVisible();
  // The tab was opened from the simple list and must still be in the strip after the change to the
  // advanced table.
  await expect(
    page.locator('app-table-tabs > nav').getByRole('button', { name: 'Bruno Tejedor Marzal', exact: true }),
  ).toBeVisible();

  await page.getByRole('button', { name: 'Configurar' }).click();
  await dialogOf(page).getByRole('checkbox', { name: 'IBAN' }).check();
  await dialogOf(page).getByRole('checkbox', { name: 'Tutores' }).uncheck();
  // Drags the entry Usuario to the line of Roles, in 12 steps so that the list can follow the
  // pointer.
  await dialogOf(page).getByRole('button', { name: 'Arrastra para ordenar: Usuario', exact: true }).hover();
  await page.mouse.down();
  const { x, y, height } = (await dialogOf(page).getByRole('checkbox', { name: 'Roles' }).boundingBox())!;
  await page.mouse.move(x, y + height / 2, { steps: 12 });
  await page.mouse.up();
  // This is the copy of the entry that Angular CDK shows during a drag. Saving waits until it has
  // gone, when the drop is finished.
  await expect(page.locator('.cdk-drag-preview')).toHaveCount(0);
  await press(page, 'Guardar');
  // The setup has to come back after a reload, so it cannot have lived on the open page alone.
  await page.reload();
  // The role must come after the address and be followed directly by the username, which is the
  // order made by the drag. The next line finds the new IBAN column by its country code and two
  // digits.
  await expect(rowOf(page, 'pla1')).toContainText(/@.*Jugador\s*pla1/s);
  await expect(rowOf(page, 'pla1')).toContainText(/ES\d\d/);
  await expect(page.getByRole('columnheader', { name: 'Tutores' })).toHaveCount(0);

  // Either role is enough: one row has the first and the other has the second.
  await choose(page, 'Roles', 'Editor', 'Contable');
  await expect(rowsOf(page)).toHaveText([/edi1/, /acc1/]);
  // The state goes there and back while the role filter is on, and the row of acc1 has to stay in
  // the list and show each change.
  for (const [entry, state] of [
    ['Bloquear usuario', 'Bloqueado'],
    ['Desbloquear usuario', 'Activo'],
  ] as const) {
    await rowMenu(rowOf(page, 'acc1'), entry);
    await press(page, 'Aceptar');
    await expect(rowOf(page, 'acc1')).toContainText(state);
  }
});

test("an accountant reaches a member's data from the list, and a team without losing it", async ({ page, signIn }) => {
  await signIn('acc1');
  await page.goto(`${database}/full?user=mem1`);
  await page.getByRole('link', { name: 'Datos personales' }).click();
  await expect(page).toHaveURL(/users\/edit\/mem1\/personalData$/);
  await page.goto(`${database}/players`);
  await rowOf(page, 'pla1@').getByText('Vega').click();
  // In this list a click on the person leads the accountant straight to the edit page. The
  // username in the address is left open.
  await expect(page).toHaveURL(/users\/edit\/\w+\/personalData$/);
  await expect(button(page, 'Guardar cambios')).toBeVisible();
  await page.goto('/es/team/11/home');
  // The team's home address leads on to its roster for this role.
  await expect(page).toHaveURL('/es/team/11/roster');
});

test('a coach gets no export, import or advanced table, on a phone either', async ({ page, signIn }) => {
  await signIn('coa1');
  for (const width of [1280, 390]) {
    await page.setViewportSize({ width, height: 800 });
    await page.goto(database);
    await expect(rowOf(page, 'Vega Sahuquillo')).toBeVisible();
    // One button is left in the toolbar at either width. The row is awaited first, so the buttons
    // are not counted on an empty page.
    await expect(page.locator('#zaldek-table-buttons button')).toHaveCount(1);
  }
  // Leaving out the buttons is not enough: typing the addresses has to end on the page for missing
  // rights as well.
  for (const address of [`${database}/advanced-list`, '/es/admin/users/import']) {
    await page.goto(address);
    await expect(page).toHaveURL(/unauthorized/);
  }
});

test.describe('west of Greenwich', () => {
  // Lima is five hours behind UTC. A date taken as midnight UTC and written in local time would
  // slip to the day before, so 05/03/2011 would be sent as 04/03/2011.
  test.use({ timezoneId: 'America/Lima' });

  test('a workbook with dates, a link, formulas and an empty row is read as it is shown', async ({ page, signIn }) => {
    await signIn('adm1');
    await page.goto('/es/admin/users/import');
    await dialogOf(page).locator('[type=file]').setInputFiles('e2e/files/members.xlsx');
    const sent = page.waitForRequest((request) => request.method() === 'POST' && /registrationcsv/.test(request.url()));
    await press(page, 'Aceptar');
    // The body carries the CSV in base64. atob gives one character for each byte, so Begoña
    // matches only if the ñ was sent as a single byte, whereas UTF-8 would show two characters
    // there. The empty row of the workbook is dropped, and the empty string at the end stands for
    // the closing line break.
    expect(atob((await sent).postDataJSON().csv).split('\n')).toEqual([
      'firstName;lastName;email;birthdate;phone1',
      'Begoña;Urrutia;bego@correo.example;05/03/2011;600123456',
      'Unai;Urrutia;;31/12/1958;600123457',
      '',
    ]);
    await expect(dialogOf(page)).toContainText('Usuarios importados: 2');
    await press(page, 'Aceptar');
    await expect(page).toHaveURL(`${database}/full`);
  });
});
