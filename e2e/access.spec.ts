/*
 * Walks through the places where one account gains or keeps access to another person's data: tutor
 * requests, merges, coaches' roles, player links and the registration counter. It checks that the
 * screens name the people concerned before somebody confirms. Most tests sign in as the office
 * user adm1, and some first prepare the data through callAs or a second browser. They rely on the
 * demo people and on the Spanish texts of the interface.
 */
import type { Page } from '@playwright/test';
import { button, choose, field } from './controls.ts';
import { demoPassword, expect, hydration, test } from './fixtures.ts';
import { database, dialogOf, filterBy, press, rowMenu, rowOf, rowsOf } from './members.ts';
import { openRegistration } from './requests-steps.ts';

/** Each test walks once with a stranger, whom the office must be warned of, and once with an honest family. */
const requests = `${database}/requests`;

/**
 * Signs in through the dialog that the link opens, which sends the request. Hydration comes first
 * because input typed before the page is interactive could be lost.
 */
async function follow(page: Page, link: string, username: string): Promise<void> {
  await page.goto(link);
  await hydration(page);
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Nombre de usuario').fill(username);
  await dialog.getByLabel('Contraseña').fill(demoPassword);
  await page.keyboard.press('Enter');
  // Seeing this text means that the request has been made, so the caller can go on to look for it
  // as the office.
  await expect(page.getByText('solicitud')).toBeVisible();
}

test('a request to be a tutor shows what the applicant has written, not what the club knows', async ({
  page,
  signIn,
  openBrowser,
}) => {
  // The applicant uses a browser of their own, so their session and the office's do not mix.
  await follow(await openBrowser(), '/es/auth/user-rol?focusId=1007&role=TUT', 'fan1');
  await signIn('adm1');
  await page.goto(requests);
  await rowOf(page, 'Miriam').getByText('Miriam').click();
  const dialog = dialogOf(page);
  const written = dialog.locator('section').filter({ hasText: 'según la solicitud' });
  await expect(written).toContainText('La solicitud no dice cómo se llama ni cuándo nació.');
  // Comes after the positive check, because a section that was still empty would pass this one at
  // once.
  await expect(written).not.toContainText('Leo');
  await rowOf(dialog, 'Leo').getByRole('button', { name: 'Vincular tutor' }).click();
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText(
    /Leo Ribelles Quesada \(.*\) ya tiene tutor: Teresa Quesada Folgado \(.*tut1@correo.example\)\./,
  );
  await expect(question).toContainText(/Miriam Zamorano Bañuls \(.*fan1@correo.example\) también podrá ver/);
  // For a stranger the focus starts on cancel, so pressing Enter by habit links nobody. The honest
  // case below starts on accept.
  await expect(button(question, 'Cancelar')).toBeFocused();
  await expect(button(question, 'Aceptar')).toHaveClass(/danger/);
  // Cancelling leaves Leo's tutors alone, and closing the dialog uncovers the list for the second
  // request.
  await button(question, 'Cancelar').click();
  await button(dialog, 'Cerrar').click();

  await rowOf(page, 'Rosa').getByText('Rosa').click();
  await rowOf(dialogOf(page), 'Aparisi Mora').getByRole('button', { name: 'Vincular tutor' }).click();
  // The same locator serves for the new question, since Playwright looks the element up again on
  // each use.
  await expect(question).toContainText(
    /Rosa Mora Esteve \(.*rosa.mora@correo.example\) podrá ver y cambiar los datos de Hugo Aparisi Mora \(/,
  );
  await expect(button(question, 'Aceptar')).toBeFocused();
  await button(question, 'Aceptar').click();
  await expect(page.getByText('El tutor ha sido vinculado con éxito.')).toBeVisible();
});

test('a merge says whose account will open the record', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(database);
  await filterBy(page, 'Usuario', 'hugo_aparisi', 2);
  await rowMenu(rowOf(page, 'Sin correo'), 'Fusionar duplicados');
  const dialog = dialogOf(page);
  const notice = dialog.locator('app-access-notice');
  // The stranger comes first: another name and another birthdate must raise an alert.
  await dialog.getByRole('searchbox').fill('dario cano rius');
  await dialog.getByRole('button', { name: 'Darío Cano Rius' }).click();
  await expect(notice.getByRole('alert')).toContainText(
    /Quien entre con la cuenta de Darío Cano Rius \(.*dario.cano@correo.example\) podrá ver y cambiar los datos de Hugo/,
  );
  // The s flag lets the dot match line breaks, so the two reasons may stand on separate lines.
  await expect(notice).toContainText(/El nombre es distinto: .*La fecha de nacimiento es distinta: /s);
  // On a phone's screen the whole warning has to be in view without scrolling; a ratio of 1 allows
  // no part to be cut off.
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(notice).toBeInViewport({ ratio: 1 });

  await dialog.getByRole('searchbox').fill('hugo apa');
  await dialog.getByRole('button', { name: 'hugo.aparisi_web@correo.example' }).click();
  // For the same person's second account the notice is a calm status instead of an alert.
  await expect(notice.getByRole('status')).toContainText('Esta acción no se puede deshacer.');
  await press(page, 'Fusionar usuarios');
  await press(page, 'Salir');
  // The filter still applies, and the merged record must be the only one left under it.
  await expect(rowsOf(page)).toHaveCount(1);
});

test('a coach who has left is shown to be one of other seasons still, until that ends, too', async ({
  page,
  signIn,
  callAs,
}) => {
  // Ends the role in one team through the API before the page opens, so whatever access the page
  // still shows comes from other teams.
  await callAs('adm1', 'DELETE', '/clubs/1/teams/11/coaches/1005');
  await signIn('adm1');
  await page.goto(`${database}/full?user=coa1`);
  const card = page.locator('app-user-list-info header');
  await expect(card).toContainText('Entrenador');
  const roles = page.locator('#roles');
  // Also makes sure that the roles have loaded, because the all() below does not wait for them.
  await expect(roles).toContainText('Sigue teniendo acceso por equipos de otras temporadas:');
  // The locators from all() go by position, so the buttons are pressed from the last to the first.
  // With three of them, removing the first would move the others up and leave the third locator
  // without a button.
  for (const left of (await roles.getByRole('button', { name: /^Eliminar: Entrenador · / }).all()).reverse()) {
    await left.click();
    await press(page, 'Eliminar');
    // The closed dialog must be gone before the next button can be clicked.
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }
  await expect(roles).not.toContainText('otras temporadas');
  await expect(card).not.toContainText('Entrenador');
});

test('a removed tutor whose address the child uses is named, and the way to change it', async ({
  page,
  signIn,
  callAs,
}) => {
  // The tutor reads their own record, which includes the address. The answer is a list, hence the
  // destructuring.
  const [{ email }] = await callAs('tut1', 'GET', '/users?id=1008');
  // Gives the child the tutor's address, so that removing the tutor has the consequence the
  // warning describes.
  await callAs('adm1', 'PATCH', '/users/1007', { clubId: '1', email });
  await signIn('adm1');
  await page.goto(`${database}/full?user=pla2`);
  const warning = `La cuenta de Leo Ribelles Quesada usa el correo de Teresa Quesada Folgado (${email}).`;
  const tutors = page.locator('#tutors');
  // The table turns into lines once it knows how narrow it is, which closes a menu.
  await expect(tutors.getByRole('columnheader')).toHaveCount(0);
  await rowMenu(rowsOf(tutors), 'Eliminar');
  await expect(dialogOf(page)).toContainText(warning);
  await press(page, 'Eliminar');
  const alert = page.locator('app-page-alert');
  // The warning has to outlast the dialog, because the address can only be changed after the
  // removal.
  await expect(alert).toContainText(warning);
  await expect(alert.getByRole('link', { name: 'Cambiar el correo' })).toHaveAttribute(
    'href',
    '/es/admin/users/edit/pla2/personalData',
  );
});

test('only the office says which player an applicant is, and reads what follows from it', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('adm1');
  await page.goto(requests);
  await rowOf(page, 'Darío').getByText('Darío').click();
  const dialog = dialogOf(page);
  const proposed = rowsOf(dialog).first().getByRole('checkbox', { name: 'Darío Cano' });
  // The proposal is only offered: the office has to tick it before anything is linked.
  await expect(proposed).not.toBeChecked();
  // With nobody ticked, the office would create a second person of the same name, so a question
  // must come first.
  await press(page, 'Crear jugador');
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText(/El club ya tiene a alguien con un nombre igual.*Darío Cano \(/s);
  await button(question, 'Cancelar').click();
  await proposed.check();
  await expect(dialog).toContainText(
    /Quien entre con la cuenta de Darío Cano Rius \(.*dario.cano@.*\) podrá ver y cambiar los datos de Darío/,
  );
  // The button's label now names the chosen player, which shows that the tick has changed what it
  // does.
  await press(page, 'Vincular con Darío Cano');
  await expect(rowOf(page, 'Darío')).toHaveCount(0);
  // The vanished row shows only that the request is settled. The team's list proves that the
  // player now opens with the applicant's account.
  expect(await callAs('adm1', 'GET', '/clubs/1/teams/16/players')).toContainEqual(
    expect.objectContaining({ username: 'dario_cano' }),
  );
});

test('whoever follows a team sees its games, but nobody’s birthday', async ({ page, signIn }) => {
  await signIn('fan1');
  await page.goto('/es/user/fan1/calendar');
  const entries = page.locator('app-calendar-grid');
  // Waits for a game, as an empty calendar would have no birthdays either.
  await expect(entries.getByText(/ - /).first()).toBeVisible();
  await expect(entries.getByText('🎊')).toHaveCount(0);
});

test('at the counter, a child’s own tutor signs them up without a word, and somebody else is named', async ({
  page,
  signIn,
}) => {
  await signIn('adm1');
  await openRegistration(page, 'Stage de Semana Santa');
  await button(page, 'Rellenar inscripción').click();
  const lists = page.locator('app-in-situ-people').getByRole('combobox');
  const onward = button(page, 'Continuar');
  // The last list holds the person who is signed up and the first the one who signs them up.
  await choose(lists.last(), /^Leo Ribelles Quesada/);
  await choose(lists.first(), /^Teresa Quesada Folgado/);
  // The filled button marks the ordinary way on. It changes to an outlined one below, once the
  // notice names somebody who is not the tutor.
  await expect(onward).toHaveClass(/mat-mdc-unelevated/);
  await expect(page.locator('app-access-notice')).toHaveText('');
  await choose(lists.first(), /^Emilio Villaplana Chillón/);
  await expect(page.locator('app-access-notice')).toContainText(/Leo Ribelles Quesada \(.*\) ya tiene tutor: Teresa/);
  await expect(onward).toHaveClass(/mat-mdc-outlined/);
});

test('the counter asks before it creates a mother whom the club knows', async ({ page, signIn }) => {
  await signIn('adm1');
  await openRegistration(page, 'Stage de Semana Santa');
  await button(page, 'Rellenar inscripción').click();
  const owner = page.getByRole('region', { name: 'Titular de la inscripción' });
  await button(owner, 'Añadir usuario nuevo').click();
  // The name is that of Teresa, whom the club knows, but the address differs, so the question
  // cannot depend on the address alone.
  for (const [name, value] of Object.entries({
    Nombre: 'Teresa',
    'Primer apellido': 'Quesada',
    'Segundo apellido': 'Folgado',
    'Fecha de nacimiento': '17/08/1984',
    'Correo electrónico': 'teresa@otro.example',
  }))
    await field(owner, name).fill(value);
  await choose(page.locator('app-in-situ-people').getByRole('combobox').last(), /^Leo Ribelles Quesada/);
  await button(page, 'Continuar').click();
  await expect(page.getByRole('alertdialog')).toContainText(/Teresa Quesada Folgado \(.*tut1@correo\.example\)/);
  await button(page.getByRole('alertdialog'), 'Cancelar').click();
  // Cancelling must bring the office back to the form with everything that was typed.
  await expect(field(owner, 'Nombre')).toHaveValue('Teresa');
});

test('the counter does not ask whether a daughter who is named like her mother is her', async ({ page, signIn }) => {
  await signIn('adm1');
  await openRegistration(page, 'Stage de Semana Santa');
  await button(page, 'Rellenar inscripción').click();
  const people = page.locator('app-in-situ-people');
  await choose(people.getByRole('combobox').first(), /^Teresa Quesada Folgado/);
  await button(people, 'Añadir usuario nuevo').last().click();
  // Name, first surname and address match the mother's; the birthdate in 2018 tells them apart.
  for (const [name, value] of Object.entries({
    Nombre: 'Teresa',
    'Primer apellido': 'Quesada',
    'Fecha de nacimiento': '03/02/2018',
    'Correo electrónico': 'tut1@correo.example',
  }))
    await field(people, name).fill(value);
  await button(page, 'Continuar').click();
  // The step disappears only if the form went on, so a question in between would fail here.
  await expect(people).toHaveCount(0);
});

test('the counter names whom a colleague has deleted since they were chosen', async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await openRegistration(page, 'Stage de Semana Santa');
  await button(page, 'Rellenar inscripción').click();
  const people = page.locator('app-in-situ-people');
  await choose(people.getByRole('combobox').last(), /^Leo Ribelles Quesada/);
  // The deletion happens behind the open page, which still offers Leo. It must come after the
  // choice, or he could not be chosen at all.
  await callAs('adm1', 'PATCH', '/users/1007', { clubId: '1', deletedAt: true });
  await button(page, 'Continuar').click();
  await expect(people.getByRole('alert')).toContainText(/ha eliminado.*Leo Ribelles Quesada/);
});
