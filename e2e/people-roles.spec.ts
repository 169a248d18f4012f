/*
 * Checks how roles, tutors, categories and a player's measurements are given, changed, asked for
 * and removed. The tests drive dialogs through the shared helpers and then compare the chips and
 * rows on the page, the body of the request, or what `callAs` reads back from the server. Several
 * of them let a colleague's change, a delayed answer or a failure come between opening a dialog
 * and its end. There the order matters: the dialog opens first, the disturbance follows, and only
 * then is the form sent.
 */
import type { Page } from '@playwright/test';
import { button, field, openList } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { choose, database, dialogOf, filterBy, press, rowMenu, rowsOf } from './members.ts';
import { confirm, save, settings } from './people-steps.ts';
import { firstPage, inscriptionIds } from './sign-up-steps.ts';

/**
 * Looks inside the record's own panel, since links of the same name may stand elsewhere on the
 * page. It returns the promise of the click, which the caller has to await.
 */
const tab = (page: Page, name: string) => page.locator('app-user-list-info').getByRole('link', { name }).click();
/**
 * The click waits for the notice to appear, so it also proves that the action before it was
 * answered with one.
 */
const acceptNotice = (page: Page) => button(page.locator('app-info-dialog'), 'Aceptar').click();

test('an administrator makes a player the coordinator of two teams, and renames her', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=pla1`);
  // The `s` flag lets `.` run across line breaks, because the document, the sum and the role stand
  // in separate parts of the text.
  await expect(page.locator('app-user-general')).toContainText(/\(NIF\) 99991006.*€.*Jugador/s);
  await button(page, 'Añadir rol').click();
  await choose(page, 'Rol', 'Coordinador');
  await openList(page.getByRole('combobox', { name: 'Equipo' }).last());
  // The list stays open after a choice, so two teams are taken in a row and Escape closes it
  // afterwards.
  for (const place of [0, 1]) await page.getByRole('option').nth(place).click();
  await page.keyboard.press('Escape');
  // Listening begins before the press, or the request could be gone already. The pattern wants two
  // ids joined by a comma, such as `teams/11,12/coordinators`: both teams travel in one request.
  const request = page.waitForRequest(/teams\/\d+,\d+\/coordinators/);
  await press(page, 'Asignar rol');
  await request;
  await acceptNotice(page);
  // Two teams still make one coordinator chip, next to the player's; a chip for each team would
  // give three.
  await expect(page.locator('#roles .chip')).toHaveText([/Coordinador/, /Jugador/]);

  await button(page, 'Añadir rol').click();
  await choose(page, 'Rol', 'Coordinador');
  await openList(page.getByRole('combobox', { name: 'Equipo' }).last());
  // The teams that she coordinates by now are still listed but can't be chosen again.
  await expect(page.getByRole('option', { disabled: true })).toHaveCount(2);
  await page.keyboard.press('Escape');
  await press(page, 'Cancelar');

  await tab(page, 'Cuenta');
  await field(page, 'Nombre de usuario').fill('vega_7');
  await button(page, 'Guardar cambios').click();
  await expect(page.locator('app-user-general')).toContainText('vega_7');
});

test('the teams offered belong to the section chosen last', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(settings('fan1', 'general'));
  await button(page, 'Añadir rol').click();
  await choose(page, 'Rol', 'Entrenador');
  // Just the answer for section 102, the one chosen first, is slowed down. The later choice is
  // therefore answered first, and the older answer arrives after it.
  await stubApi(/teams\?.*sectionId=102/, { wait: 1500 });
  await choose(page, 'Sección', 'Fútbol sala');
  await choose(page, 'Sección', 'Baloncesto');
  // Longer than the delay of 1500 ms, so the late answer has had time to arrive and to do harm if
  // it were still accepted.
  await page.waitForTimeout(2000);
  await openList(page.getByRole('combobox', { name: 'Equipo' }));
  // The team of the second section must still be offered, and must not have been chosen on the
  // user's behalf.
  await expect(page.getByRole('option', { name: 'Sénior Femenino' })).toHaveAttribute('aria-selected', 'false');
});

test('a role is refused by the name of the team or person that a colleague has deleted', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  await page.goto(settings('fan1', 'general'));
  await button(page, 'Añadir rol').click();
  await choose(page, 'Rol', 'Entrenador');
  await choose(page, 'Sección', 'Fútbol sala');
  await choose(page, 'Equipo', 'Fútbol Sala Infantil', 'Fútbol Sala Cadete');
  // The dialog has read its teams by now, so deleting one here leaves it with a choice that the
  // server no longer knows. The id is looked up by name, because the form shows none.
  const teams = await callAs('adm1', 'GET', '/clubs/1/teams?sectionId=102');
  const gone = teams.filter(({ team }: { team: { editableName: string } }) => /Infantil/.test(team.editableName));
  for (const { team } of gone)
    await callAs('adm1', 'POST', '/entity/vinculation', { type: 'DEL', clubTeamId: team.id, clubId: '1' });
  // Two teams were chosen and one is gone: the refusal has to name that one. The dialog stays
  // open, so the same choice can be sent again below.
  await press(page, 'Asignar rol');
  await expect(dialogOf(page)).toContainText('ha eliminado u ocultado «Equipo: Fútbol Sala Infantil»');

  // Now the person goes as well, 1010 being fan1, and the refusal has to name her instead of the
  // team.
  await callAs('adm1', 'PATCH', '/users/1010', { clubId: '1', deletedAt: true });
  await press(page, 'Asignar rol');
  await expect(dialogOf(page)).toContainText('ha eliminado u ocultado «Miriam Zamorano Bañuls»');
});

test('the answer for a dialog that was closed does not end the next one', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=ana.lopez`);
  // Limited to POST, so that reading goes on at full speed and just the saving of the new link is
  // slow.
  await stubApi(/\/supervised\//, { method: 'POST', wait: 2000 });
  await button(page, 'Añadir rol').click();
  await choose(page, 'Rol', 'Tutor');
  await expect(dialogOf(page)).toContainText(/Ana López Muñoz \(.*\) podrá ver y cambiar los datos de la persona/);
  await dialogOf(page).getByRole('button', { name: 'Seleccionar Leo Ribelles' }).click();
  await expect(dialogOf(page)).toContainText(/Leo Ribelles Quesada \(.*\) ya tiene tutor: Teresa Quesada Folgado \(/);
  // Leo already has a tutor, so a question comes first. Declining it leads back to the list, where
  // somebody else is picked.
  await press(page, 'Cancelar');
  await filterBy(dialogOf(page), 'Nombre', 'Aparisi Mora', 1);
  await dialogOf(page).getByRole('button', { name: 'Seleccionar' }).click();
  // Closes the dialog while its request is still under way; the second dialog is opened before the
  // answer arrives.
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await button(page, 'Añadir rol').click();
  // The status message marks the moment when the late answer has come. Only from then on does one
  // open dialog prove that the answer left it alone.
  await expect(page.getByRole('status').filter({ hasText: 'tutelado' })).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(1);
});

test("a member's number is changed without changing the role", async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await page.goto(settings('mem1', 'rol'));
  await button(page, 'Editar: Socio').click();
  await expect(page.getByRole('combobox', { name: 'Rol' })).toBeDisabled();
  await expect(field(page, 'Número de socio')).toHaveValue('009');
  await field(page, 'Número de socio').fill('A-77');
  // The form was opened with 009, and the colleague writes B-12 after that. Saving A-77 would
  // replace a number that the administrator has never seen, so the page has to ask and to quote
  // both.
  await callAs('adm1', 'PATCH', '/clubs/1/member', { id: '1009', memberNumber: 'B-12' });
  await page.keyboard.press('Enter');
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('Número de socio: B-12, tú: A-77');
  await button(question, 'Guardar lo mío').click();
  await acceptNotice(page);
  await expect(page.locator('app-user-edit-rol')).toContainText('A-77');
});

test('whoever is no member any more does not become one again by a new number', async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await page.goto(settings('mem1', 'rol'));
  await button(page, 'Editar: Socio').click();
  await field(page, 'Número de socio').fill('A-77');
  // The membership ends while the form for its number is open. Saving the number must fail, and
  // the last check asks the server, because a save that went through could have restored the
  // member.
  await callAs('adm1', 'DELETE', '/clubs/1/users/1009/roles/MEM');
  await page.keyboard.press('Enter');
  await expect(dialogOf(page)).toContainText('alguien lo ha eliminado');
  await expect(field(page, 'Número de socio')).toHaveValue('A-77');
  expect(await callAs('adm1', 'GET', '/clubs/1/users/1009')).toMatchObject({ member: false });
});

test('a tutor is picked among the adults, and removed after a question', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=pla2`);
  const tutors = rowsOf(page.locator('#tutors'));
  await expect(tutors).toHaveCount(1);
  await button(page, 'Añadir tutor').click();
  // Ribelles Quesada is the surname of the child, who is no adult and so is not offered. The
  // surname of an adult, searched afterwards, does give a row.
  await filterBy(dialogOf(page), 'Apellidos', 'Ribelles Quesada', 0);
  // Emptied first, so that the second search starts from the whole list.
  await field(dialogOf(page), 'Apellidos').clear();
  await filterBy(dialogOf(page), 'Apellidos', 'Villaplana Chillón', 1);
  await rowsOf(dialogOf(page)).getByRole('button').click();
  await expect(page.getByRole('alertdialog')).toContainText(/ya tiene tutor: Teresa Quesada Folgado \(.*\)\. Emilio/);
  await press(page, 'Aceptar');
  // The new tutor joins the first and does not replace her, as the count going from 1 to 2 shows.
  await expect(tutors).toHaveCount(2);
  await rowMenu(tutors.filter({ hasText: 'Emilio' }), 'Eliminar');
  await confirm(page, 'Emilio Villaplana Chillón');
  await expect(tutors).toHaveCount(1);
});

test('whoever wants to give an adult a tutor is told why that fails', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=pla1`);
  await button(page, 'Añadir tutor').click();
  await expect(page.getByRole('alert')).toContainText('mayor de edad');
  await expect(dialogOf(page)).toBeHidden();
});

test('a category stays when its removal fails', async ({ page, signIn, stubApi, callAs }) => {
  // Linked beforehand, so that there is a chip to remove. The failure is set up after the page has
  // been opened, just before the click.
  await callAs('adm1', 'POST', '/clubs/1/users_categories/link', { userId: '1001', category: '1', process: 'add' });
  await signIn('adm1');
  await page.goto(settings('adm1', 'general'));
  const chip = page.locator('#categories .chip').first();
  await stubApi(/users_categories\/link/, { status: 500 });
  await chip.getByRole('button').click();
  // Any text will do, but it has to come first: before the failure is known, a chip that is still
  // there proves nothing.
  await expect(page.locator('app-page-alert')).toContainText(/\w/);
  await expect(chip).toBeVisible();
  await expect(page.locator('#roles .chip button')).toHaveCount(0);
});

test('a fan asks for the player role without a team', async ({ page, signIn }) => {
  await signIn('fan1');
  await page.goto(settings('fan1', 'general'));
  await button(page, 'Solicitar rol').click();
  await choose(page, 'Rol', 'Jugador');
  await expect(dialogOf(page)).toContainText('No seleccionar equipo');
  const request = page.waitForRequest((one) => one.method() === 'POST' && one.url().endsWith('/request'));
  await press(page, 'Solicitar rol');
  // The body is compared as a whole, so a team sent along, even an empty one, would fail.
  expect((await request).postDataJSON()).toEqual({ role: 'PLA' });
  await acceptNotice(page);
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a member who asks to become a tutor is told to enter the data of the child', async ({ page, signIn }) => {
  await signIn('mem1');
  await page.goto(settings('mem1', 'general'));
  await button(page, 'Solicitar rol').click();
  await choose(page, 'Rol', 'Tutor');
  await expect(dialogOf(page)).toContainText('los datos del usuario del que solicita ser tutor');
  await field(dialogOf(page), 'Nombre').fill('Leo');
  await field(dialogOf(page), 'Apellidos').fill('Ribelles Quesada');
  await field(dialogOf(page), 'Fecha de nacimiento').fill('05/10/2013');
  const request = page.waitForRequest((one) => one.method() === 'POST' && one.url().endsWith('/request'));
  await press(page, 'Solicitar rol');
  // The day is typed first, as in 05/10/2013, and has to be sent as 2013-10-05. Reading the month
  // first would give 10 May.
  const supervised = { firstName: 'Leo', lastName: 'Ribelles Quesada', birthdate: '2013-10-05' };
  expect((await request).postDataJSON()).toEqual({ role: 'TUT', supervised });
  await acceptNotice(page);
});

test("an administrator removes a role from the season's list", async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(settings('mem1', 'rol'));
  await button(page, 'Quitar rol: Socio').click();
  await confirm(page, /socio/i);
  await acceptNotice(page);
  // The panel stays when its role is gone.
  await expect(page.locator('mat-expansion-panel')).toHaveCount(1);
  await expect(button(page, 'Quitar rol: Socio')).toBeHidden();
});

test('a role must be chosen, and a returning member keeps their number', async ({ page, signIn, callAs }) => {
  // Asks the server each time and keeps just two fields, so that toEqual can compare them exactly,
  // whatever else the user carries.
  const membership = async () => {
    const { member, memberNumber } = await callAs('adm1', 'GET', '/clubs/1/users/1009');
    return { member, memberNumber };
  };
  await signIn('adm1');
  await page.goto(settings('mem1', 'rol'));
  await button(page, 'Quitar rol: Socio').click();
  await confirm(page, /socio/i);
  await acceptNotice(page);
  // The number outlives the membership. That is what lets the dialog below fill in 009 by itself.
  expect(await membership()).toEqual({ member: false, memberNumber: '009' });

  await button(page, 'Asignar rol').click();
  await press(page, 'Asignar rol');
  await expect(dialogOf(page)).toContainText('Este campo es obligatorio');
  await choose(page, 'Rol', 'Socio');
  await expect(field(page, 'Número de socio')).toHaveValue('009');
  await press(page, 'Asignar rol');
  await acceptNotice(page);
  expect(await membership()).toEqual({ member: true, memberNumber: '009' });

  await page.goto(settings('mem1', 'personalData'));
  // A second way to end the membership, by the box in the personal data. The list of roles has to
  // follow it too.
  await page.getByRole('checkbox', { name: 'Socio' }).uncheck();
  await save(page, /users\/1009$/);
  await page.goto(settings('mem1', 'rol'));
  await expect(button(page, 'Asignar rol')).toBeVisible();
  await expect(button(page, 'Quitar rol: Socio')).toBeHidden();
});

test('everybody reads the weight that a coach has entered, in kilograms', async ({ page, signIn, callAs }) => {
  await signIn('coa1');
  await page.goto(`${database}/full?user=pla1`);
  await tab(page, 'Datos deportivos');
  // 62500 is what the server stores, not what a person types: the field takes kilograms, and
  // refuses this value.
  await field(page, 'Peso').fill('62500');
  await button(page, 'Guardar cambios').click();
  await expect(field(page, 'Peso')).toHaveAttribute('aria-invalid', 'true');
  await field(page, 'Peso').fill('62,5');
  await save(page, /players\/1006$/);
  // Typed as 62,5 and stored as 62.5 × 1000 = 62,500. The roster, the profile and the sign-up
  // below have to turn it back.
  expect((await callAs('coa1', 'GET', '/clubs/1/teams/11/players/1006'))[0].userDataSeason.weight).toBe(62_500);
  await page.goto('/es/admin/teams/list/11/roster');
  await expect(rowsOf(page).filter({ hasText: '62,5' })).toHaveCount(1);

  await signIn('pla1');
  await page.goto('/es/user/pla1/info');
  await expect(page.getByText('62,5 kg')).toBeVisible();
  await page.goto(firstPage(inscriptionIds.playerFile));
  await expect(field(page, 'Peso')).toHaveValue('62,5');
});

test('a coach keeps the height of her player in whole centimetres, and no typing error empties a field', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('coa1');
  await page.goto(`${database}/full?user=pla1`);
  await tab(page, 'Datos deportivos');
  const height = page.getByRole('textbox', { name: 'Altura' });
  const shirt = page.getByRole('spinbutton', { name: 'Dorsal' });
  // Kept to be typed in again later, so that the shirt number ends as it began and the save is
  // about the height.
  const { number } = (await callAs('coa1', 'GET', '/clubs/1/teams/11/players/1006'))[0].playerOne;
  await height.fill('1.80');
  await button(page, 'Guardar cambios').click();
  await expect(height).toHaveAttribute('aria-invalid', 'true');
  await expect(button(page.locator('app-team-block'), 'Eliminar')).toHaveCount(0);
  await height.fill('180');
  // Browsers report a half typed number as an empty field.
  await shirt.press('End');
  // Typed key by key, because `fill` takes nothing but a number for such a field. A 7 becomes
  // `7-`, which the form must report as a wrong number rather than save as an emptied one.
  await shirt.pressSequentially('-');
  await button(page, 'Guardar cambios').click();
  await expect(shirt).toHaveAccessibleDescription(/número entero/);
  await shirt.fill(String(number));
  await save(page, /players\/1006$/);
  expect((await callAs('coa1', 'GET', '/clubs/1/teams/11/players/1006'))[0].userDataSeason.height).toBe(180);
});
