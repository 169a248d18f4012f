/*
 * Checks that people with the same name are told apart when accounts are linked, removed, merged
 * or blocked, and that the screens say what such a step leaves behind. The tests mostly prepare
 * their case through `callAs`, then sign in and take the steps on the screen. These calls come
 * before the page that needs them opens, so that it loads the changed data. Where names are equal,
 * the e-mail address is what the checks rely on.
 */
import type { Page } from '@playwright/test';
import { button, field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import type { CallAs } from './fixtures.ts';
import { database, dialogOf, filterBy, press, rowMenu, rowOf, rowsOf } from './members.ts';
import { signUpStranger, startValidation } from './requests-steps.ts';

// The club has a second child, mother and coach of the same names, who are strangers to the first ones.

type Listed = Record<'id' | 'firstName' | 'lastName' | 'secondSurname' | 'birthdate' | 'email' | 'username', string>;

/**
 * Reads the members of club 1 as an administrator and picks one by username, which is unique where
 * names are not. An unknown username gives undefined, and the test fails at the first field it
 * reads.
 */
async function userOf(callAs: CallAs, username: string): Promise<Listed> {
  const people: Listed[] = await callAs('adm1', 'GET', '/clubs/1/users');
  return people.find((person) => person.username === username)!;
}

const question = (page: Page) => page.getByRole('alertdialog');

test('a child’s sign-up is not led to the account that a stranger has opened in the child’s name', async ({
  page,
  signIn,
  callAs,
}) => {
  // `Promise.all` keeps the order of the usernames, whichever answer comes first, so each name
  // here gets its own person.
  const [leo, stranger, mother] = await Promise.all(
    ['pla2', 'leo.ribelles', 'tut1'].map((username) => userOf(callAs, username)),
  );
  // With the same birthdate as well, name and date no longer tell the two children apart, and only
  // the address is left.
  await callAs('adm1', 'PATCH', `/users/${stranger.id}`, { clubId: '1', birthdate: leo.birthdate });
  const { firstName, lastName, secondSurname, birthdate, email } = mother;
  const tutorData = [{ userData: { firstName, lastName, secondSurname, birthdate, email }, owner: true }];
  await signUpStranger(callAs, leo, { method: 'CAS', tutorData });
  await signIn('adm1');
  await startValidation(page, 'Leo Ribelles');
  const rows = page.locator('app-candidate-table').getByRole('row');
  // Finds the button by the address in its row, since the name would match both accounts.
  const link = (address: string) =>
    rows.filter({ hasText: address }).getByRole('button', { name: /^Vincular usuario/ });
  // Angular Material gives these classes to filled and outlined buttons. The filled one stands out
  // as the suggestion, so it must belong to the real Leo, and the stranger must get the outlined
  // one.
  await expect(link(leo.email)).toHaveClass(/mat-mdc-unelevated/);
  await expect(link(stranger.email)).toHaveClass(/mat-mdc-outlined/);

  // The stranger can still be chosen against the suggestion. The page must then say that this
  // account keeps its own contact data.
  await link(stranger.email).click();
  await link(mother.email).click();
  await expect(page.locator('app-kept-contacts')).toContainText(/leo\.ribelles@.* conserva sus datos de contacto/);
});

test('a new child’s sign-up is not led to the account that a stranger has opened in the mother’s name', async ({
  page,
  signIn,
  callAs,
}) => {
  const stranger = await userOf(callAs, 'teresa.quesada');
  const { firstName, lastName, secondSurname, birthdate } = stranger;
  // Child and mother sign up with one address, which is not the stranger's. She therefore matches
  // the mother in names and birthdate only.
  const email = 'familia@correo.example';
  const child = { firstName: 'Iria', lastName: 'Soler', secondSurname: lastName, birthdate: '2014-03-03', email };
  const mother = { firstName, lastName, secondSurname, birthdate, email };
  await signUpStranger(callAs, child, { method: 'CAS', tutorData: [{ userData: mother, owner: true }] });
  await signIn('adm1');
  await startValidation(page, 'Iria Soler');
  // The child is new and gets an account first. Then the table is searched for the stranger among
  // the candidates for the mother.
  await button(page, 'Crear usuario').click();
  const row = page.locator('app-candidate-table').getByRole('row').filter({ hasText: stranger.email });
  await expect(row.getByRole('button', { name: /^Vincular usuario/ })).toHaveClass(/mat-mdc-outlined/);

  await button(page, 'Buscar entre todos los usuarios').click();
  // The search must open with the mother's surname filled in, and it must find the stranger
  // without further typing.
  await expect(field(dialogOf(page), 'Apellidos')).toHaveValue(lastName);
  await expect(rowOf(dialogOf(page), stranger.email)).toHaveCount(1);
});

test('a request to be a tutor by somebody with the mother’s name tells the two apart', async ({
  page,
  signIn,
  callAs,
}) => {
  const leo = await userOf(callAs, 'pla2');
  const { firstName, lastName, birthdate } = leo;
  // The request describes the child by name and birthdate alone, and comes from the account that
  // has the mother's name.
  await callAs('teresa.quesada', 'POST', '/clubs/1/request', {
    role: 'TUT',
    supervised: { firstName, lastName, birthdate },
  });
  await signIn('adm1');
  await page.goto(`${database}/requests`);
  await rowOf(page, 'Teresa').getByText('Teresa').first().click();
  await rowOf(dialogOf(page), 'Leo').getByRole('button', { name: 'Vincular tutor' }).first().click();
  // Both addresses must show: that of the tutor Leo has, and that of the woman who asks.
  await expect(question(page)).toContainText('tut1@correo.example');
  await expect(question(page)).toContainText('teresa.quesada@correo.example');
});

test('whoever takes a coach out of the team reads which teams still give her access', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/teams/list/11/roster');
  await rowMenu(rowOf(page, 'Nuria'), 'Quitar del equipo');
  await press(page, 'Eliminar');
  const alert = page.locator('app-page-alert');
  await expect(alert).toContainText(/Nuria Torregrosa Gandía sigue teniendo acceso por equipos de otras temporadas/);
  const link = alert.getByRole('link', { name: 'Roles y equipos' });
  // Loads the link's address anew instead of clicking it, so the page has to find out the
  // remaining access by itself, with nothing kept from the page before.
  await page.goto((await link.getAttribute('href'))!);
  await expect(page.locator('#roles')).toContainText('Sigue teniendo acceso');
});

test('a coordinator reads that, too, and is led nowhere, since only administrators can end it', async ({
  page,
  signIn,
}) => {
  await signIn('coo1');
  await page.goto('/es/admin/teams/list/11/roster');
  await rowMenu(rowOf(page, 'Nuria'), 'Quitar del equipo');
  await press(page, 'Eliminar');
  const alert = page.locator('app-page-alert');
  await expect(alert).toContainText(/Nuria Torregrosa Gandía sigue teniendo acceso/);
  // Stands after the check of the text, because a count of zero would also hold while the alert
  // has not appeared yet.
  await expect(alert.getByRole('link')).toHaveCount(0);
});

test('a coach is named before one press lets her read the team’s data', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/teams/list/14/roster/add/user#coaches');
  const list = page.locator('app-team-members-add-user-shared');
  await list.locator('thead').getByRole('textbox').first().fill('Nuria Torregrosa');
  // Waits until the filter has left just the two namesakes. Before that, the last row could be
  // anybody.
  await expect(rowsOf(page)).toHaveCount(2);
  await button(rowsOf(page).last(), /^Seleccionar/).click();
  await expect(question(page)).toContainText('nuria.torregrosa@correo.example');
});

test('the removal of a tutor names what they go on paying', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=pla2`);
  const tutors = page.locator('#tutors');
  await expect(tutors.getByRole('columnheader')).toHaveCount(0);
  await rowMenu(rowOf(tutors, 'Teresa'), 'Eliminar');
  // The `s` flag lets `.*` run across line breaks, so address, warning and amount may stand in
  // separate paragraphs, but must keep this order.
  await expect(question(page)).toContainText(
    /quitar a Teresa Quesada Folgado \(.*tut1@.*\).*Tiene pagos pendientes de: Leo Ribelles Quesada \(70,00/s,
  );
});

test('a merge names the children and teams that come with the record', async ({ page, signIn, callAs }) => {
  const [double, child] = await Promise.all(['berta_climent', 'pla2'].map((username) => userOf(callAs, username)));
  // Gives the double a child and a team, so that the merge has something to name for both kinds of
  // access.
  await callAs('adm1', 'POST', `/clubs/1/users/${double.id}/supervised/${child.id}`, {});
  await callAs('adm1', 'PATCH', '/clubs/1/teams/17/coaches', { id: double.id });
  await signIn('adm1');
  await page.goto(database);
  await filterBy(page, 'Usuario', 'berta_climent', 2);
  // Both rows match the filter, and the missing address marks the one to start from. The other is
  // chosen by its address in the dialog.
  await rowMenu(rowOf(page, 'Sin correo'), 'Fusionar duplicados');
  const dialog = dialogOf(page);
  await dialog.getByRole('searchbox').fill('berta cli');
  await dialog.getByRole('button', { name: 'berta.climent_web@correo.example' }).click();
  await expect(dialog.locator('app-access-notice')).toContainText(/Tutor de Leo Ribelles Quesada/);
  await expect(dialog.locator('app-access-notice')).toContainText(/Entrenador de Fútbol Sala Cadete/);
});

test('whoever blocks or deletes a parent reads that a child’s account has her address', async ({
  page,
  signIn,
  callAs,
}) => {
  const [leo, mother] = await Promise.all(['pla2', 'tut1'].map((username) => userOf(callAs, username)));
  // From here the child's account depends on the mother's address, which is what the warning has
  // to mention.
  await callAs('adm1', 'PATCH', `/users/${leo.id}`, { clubId: '1', email: mother.email });
  await signIn('adm1');
  await page.goto(database);
  await filterBy(page, 'Usuario', 'tut1', 1);
  for (const action of ['Bloquear usuario', 'Eliminar usuario']) {
    await rowMenu(rowsOf(page).first(), action);
    await expect(question(page)).toContainText('La cuenta de Leo Ribelles Quesada usa el correo de Teresa');
    // Cancelling leaves her account as it was, so the second action meets the same row and the
    // same warning.
    await press(page, 'Cancelar');
    // The question must be gone before the next round opens the row's menu, and its old text must
    // not pass for the new one.
    await expect(question(page)).toHaveCount(0);
  }
});

test('so does whoever removes her on the pages of her roles and teams', async ({ page, signIn, callAs }) => {
  const alert = page.locator('app-page-alert');
  // Ends before the reason, so the same words fit both pages.
  const left = 'Nuria Torregrosa Gandía sigue teniendo acceso por';
  await signIn('adm1');
  await page.goto(`${database}/full?user=coa1`);
  await button(page, 'Datos deportivos').click();
  await button(page.locator('app-team-block'), 'Eliminar').click();
  await press(page, 'Eliminar');
  await expect(alert).toContainText(left);

  // The first half has taken her out of team 11, so she is put back to be removed once more on the
  // other page.
  await callAs('adm1', 'PATCH', '/clubs/1/teams/11/coaches', { id: '1005' });
  // Loading a new page also clears the first alert, which would otherwise satisfy the last check
  // too early.
  await page.goto('/es/admin/users/edit/coa1/rol');
  await page.locator('mat-expansion-panel-header', { hasText: 'Entrenador' }).click();
  await button(page, 'Eliminar: Sénior Femenino').click();
  await press(page, 'Eliminar');
  // This page asks for a second press after the removal is confirmed, and the alert is expected
  // only after both.
  await press(page, 'Aceptar');
  await expect(alert).toContainText(left);
});
