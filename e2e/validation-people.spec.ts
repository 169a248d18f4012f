/*
 * These Playwright tests drive the validation room the way its users do. A request comes in
 * through the sign-up form or through signUpStranger, then adm1 signs in, opens it with
 * startValidation, links or creates the people and reads the summary. The request has to be sent
 * before adm1 looks for it. Several expectations read the class of a button:
 * mat-mdc-unelevated-button is the filled look of Angular Material, so its absence shows that the
 * room does not put that button forward as the obvious choice.
 */
import type { Page } from '@playwright/test';
import { button, choose, field, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import type { CallAs } from './fixtures.ts';
import { rowOf, runRowAction } from './list-steps.ts';
import { goToPurchase, signUpStranger, startValidation, tabs } from './requests-steps.ts';
import * as signUp from './sign-up-steps.ts';

// Whom a validation lets in is named before its last button, and whoever may apply can be validated.

const summary = (page: Page) => page.getByRole('region', { name: 'Resumen' }).filter({ visible: true });
/**
 * A locator is looked up anew at each use, so the same call serves before and after the summary
 * has changed.
 */
const fact = (page: Page, text: string | RegExp) => summary(page).getByRole('listitem').filter({ hasText: text });

/**
 * Fills the form up to the phone number and leaves it unsent, because the callers send it
 * themselves and one of them still has an account to add. The birthdate is typed as
 * day/month/year.
 */
async function signUpChild(page: Page, name: string, birthdate: string, id: string): Promise<void> {
  await page.goto(signUp.firstPage(id));
  const others = page.getByRole('radio', { name: 'Personas a mi cargo' });
  // count() does not wait, so on a page still loading it would find no radio button and the choice
  // below would be skipped. Waiting for either control settles that, and first() keeps the wait
  // valid when both are there.
  await others.or(button(page, 'Añadir a otra persona')).first().waitFor();
  if (await others.count()) await others.check();
  await button(page, 'Añadir a otra persona').click();
  await signUp.fillPerson(page.getByRole('main'), name, birthdate);
  await button(page, 'Guardar').click();
  await button(page, 'Siguiente').click();
  await signUp.phone(page).fill('600 111 222');
}

// Two ways to be warned: pla2 has a tutor already, whom the message names, while for joel_marin it
// says what the new tutor will be able to see and change. The steps are the same for both.
for (const [username, says] of [
  ['pla2', /^Leo .* ya tiene tutor: Teresa/],
  ['joel_marin', 'podrá ver y cambiar los datos de Joel'],
] as const)
  test(`a signed-in stranger becomes the tutor of ${username} only with the eyes of the office open`, async ({
    page,
    signIn,
    callAs,
  }) => {
    const people: Record<string, string>[] = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
    const { firstName, birthdate } = people.find((person) => person['username'] === username)!;
    await signIn('fan1');
    // The club gives the birthdate as 2012-05-09 and the form takes 09/05/2012, hence the
    // reversal.
    await signUpChild(page, firstName, birthdate.split('-').reverse().join('/'), signUp.inscriptionIds.openDay);
    await signUp.sendForm(page);
    await expect(page.getByText(signUp.sent)).toBeVisible();

    await signIn('adm1');
    await startValidation(page, `${firstName} D’Orús`);
    await button(page, new RegExp(`^Vincular usuario ${firstName}`)).click();
    await expect(page.getByText(says)).toBeVisible();
    const goOn = button(page, 'Continuar');
    // The way on is offered but not highlighted, since pressing it gives a stranger access to the
    // child's data.
    await expect(goOn).not.toHaveClass(/mat-mdc-unelevated-button/);
    await goOn.click();
    await expect(fact(page, `Solicitante: ${firstName}`)).toContainText('Usuario existente');
    await expect(fact(page, 'Tutor: ')).toContainText('Nuevo tutor');
    // The warning has to be repeated beside the tutor in the summary, not only in the step already
    // left behind.
    await expect(fact(page, 'Tutor: ').getByText(says)).toBeVisible();
    await expect(button(page, 'Validar inscripción')).not.toHaveClass(/mat-mdc-unelevated-button/);
    // The way back leads to the step that says who the tutor is.
    await button(summary(page), /^Modificar: Tutor/).click();
    await expect(goOn).toBeVisible();
  });

test('a mother who signs up her own child without signing in is asked nothing more', async ({
  page,
  signIn,
  callAs,
}) => {
  const people: Record<string, string>[] = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
  // The result follows the order of the two user names, not that of the club's list, so leo is
  // pla2 and teresa is tut1.
  const [leo, teresa] = ['pla2', 'tut1'].map((name) => people.find(({ username }) => username === name)!);
  const { firstName, lastName, secondSurname, birthdate, email } = teresa;
  const mother = { firstName, lastName, secondSurname, birthdate, email };
  // The child applies with the mother's address, and she is sent along as tutor with her own data,
  // so both can be matched with people the club has.
  const child = { ...leo, email };
  await signUpStranger(callAs, child, { method: 'CAS', tutorData: [{ userData: mother, owner: true }] });
  await signIn('adm1');
  await startValidation(page, `${leo['firstName']} ${leo['lastName']}`);
  await button(page, /^Vincular usuario Leo/).click();
  await expect(button(page, /^Vincular usuario Teresa/)).toHaveClass(/mat-mdc-unelevated-button/);
  // A count of zero is also met by a page that has not loaded. The expectation before it has
  // already waited for the tutor step, which gives this one its meaning.
  await expect(page.getByText('ya tiene tutor')).toHaveCount(0);
  await button(page, /^Vincular usuario Teresa/).click();
  await goToPurchase(page);
  await expect(fact(page, 'Tutor: Teresa')).toContainText('Usuario existente');
  await expect(summary(page)).not.toContainText('Nuevo tutor');
});

// Both runs expect the same validation and the same stored account. They differ only in whether
// the office can read the parent's data, and so in what the summary says about the IBAN.
for (const mayRead of [true, false]) {
  test(`a parent who has an account in another club only is validated${mayRead ? '' : ', even if it may not be read'}`, async ({
    page,
    signIn,
    callAs,
    stubApi,
  }) => {
    await signIn('coa2');
    await signUpChild(page, 'Nora', '10/10/2016', signUp.inscriptionIds.supporter);
    await signUp.sendForm(page);
    await signUp.goOn(page).click();
    await button(page, 'Añadir IBAN').click();
    await signUp.fillAccount(page, 'ES79 2100 0813 6101 2345 6789');
    await button(page, 'Finalizar').click();
    await expect(page.getByText(signUp.sent)).toBeVisible();

    await signIn('adm1');
    // The refusals start only after the form is sent and adm1 has signed in, so the family's own
    // calls are not affected by them.
    if (!mayRead)
      await stubApi(/\/iban$|stripe\/accounts\/|redsys\/user|inscriptionData\/user|\/tutors$/, { status: 403 });
    await startValidation(page, 'Nora');
    await button(page, 'Crear usuario').click();
    await goToPurchase(page);
    await expect(fact(page, 'Tutor: ')).toContainText('Usuario existente');
    await expect(button(page, 'Validar inscripción')).toHaveClass(/mat-mdc-unelevated-button/);
    await expect(fact(page, 'IBAN: ')).toContainText(mayRead ? '6789' : 'tu club no puede verlos');
    await validateIn(page);
    // The supporter registration may hold other requests, so the last one listed is taken as the
    // one just sent.
    const { ownerId } = (await signUp.requestsOf(callAs, signUp.inscriptionIds.supporter)).at(-1);
    // The account typed with spaces is stored without them, and it has to reach the club even when
    // the office was refused a look at it.
    expect(await accountOf(callAs, ownerId)).toMatchObject({ iban: 'ES7921000813610123456789' });
  });
}

/**
 * This constant stands below the test that uses it, which works because test bodies run only after
 * the whole module has been loaded.
 */
const accountOf = (callAs: CallAs, user: string) => callAs('adm1', 'GET', `/clubs/1/users/${user}/iban`);

/**
 * Confirms a validation that still lacks a section, and returns once the tabs are gone, so that
 * the caller can read what was stored.
 */
async function validateIn(page: Page): Promise<void> {
  await button(page, 'Validar inscripción').click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('combobox', { name: 'Sección' }).click();
  // The options of a Material select open in a layer outside the dialog, so they are looked for on
  // the page.
  await page.getByRole('option', { name: 'Baloncesto' }).click();
  await button(dialog, 'Asignar sección').click();
  await expect(tabs(page)).toHaveCount(0);
}

test('a child whom the club knows by a longer first name is not created a second time unasked', async ({
  page,
  signIn,
  callAs,
}) => {
  const people: Record<string, string>[] = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
  const { lastName, secondSurname, birthdate } = people.find(({ username }) => username === 'mem1')!;
  // Surnames and birthdate are those of mem1, but the first name is only a part of "Emilio" and
  // the address is another, so neither of these two matches exactly.
  const applicant = { firstName: 'Milio', lastName, secondSurname, birthdate, email: 'otro@correo.example' };
  await signUpStranger(callAs, applicant, { method: 'CAS' });
  await signIn('adm1');
  await startValidation(page, 'Milio');
  const create = button(page, 'Crear usuario');
  await expect(create).not.toHaveClass(/mat-mdc-unelevated-button/);
  await create.click();
  // The press alone does not create anybody: the room first names the person it found, and the
  // next step appears only after "Aceptar".
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('Emilio Villaplana Chillón');
  await button(question, 'Aceptar').click();
  await expect(field(page, 'Teléfono de contacto 1')).toBeVisible();
});

test('nobody is created as a new user before it is known whom the club has', async ({
  page,
  signIn,
  callAs,
  stubApi,
}) => {
  const people: Record<string, string>[] = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
  await signUpStranger(
    callAs,
    people.find(({ username }) => username === 'mem1')!,
    { method: 'CAS' },
  );
  await signIn('adm1');
  // So long takes the list of a club with thousands of people.
  await stubApi(/nameAndRole/, { wait: 1500 });
  // With the list held back for 1.5 seconds, the button is pressed while the room may not yet know
  // its people. The question must still come, so the press has to wait for the list.
  await startValidation(page, 'Emilio Villaplana');
  await button(page, 'Crear usuario').click();
  await expect(page.getByRole('alertdialog')).toContainText('Emilio Villaplana Chillón');
});

test('the office reads that it has accepted somebody for the same registration before', async ({
  page,
  signIn,
  callAs,
}) => {
  const people: Record<string, string>[] = await callAs('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
  const emilio = people.find(({ username }) => username === 'mem1')!;
  await signUpStranger(callAs, emilio, { method: 'CAS' });
  await signIn('adm1');
  await startValidation(page, 'Emilio Villaplana');
  await button(page, /^Vincular usuario Emilio/).click();
  await goToPurchase(page);
  await expect(summary(page)).toContainText('El club ya aceptó a Emilio Villaplana Chillón en Liga de otoño');
  // The earlier acceptance does not block the validation; it only takes the emphasis from the last
  // button.
  await expect(button(page, 'Validar inscripción')).not.toHaveClass(/mat-mdc-unelevated-button/);
});

test('a payment that becomes a direct debit in the last step is not said to have an account', async ({
  page,
  signIn,
  callAs,
}) => {
  const applicant = { firstName: 'Marta', lastName: 'Outeiro', birthdate: '1985-04-03', email: 'marta@correo.example' };
  await signUpStranger(callAs, applicant, { method: 'CAS' });
  await signIn('adm1');
  await startValidation(page, 'Marta Outeiro');
  await button(page, 'Crear usuario').click();
  await goToPurchase(page);
  // A payment in cash needs no account, so the summary has no line about one until the method
  // changes.
  await expect(fact(page, 'IBAN: ')).toHaveCount(0);
  const last = button(page, 'Validar inscripción');
  await expect(last).not.toHaveClass(/mat-mdc-outlined/);
  await runRowAction(rowOf(page, 'Equipación'), 'Editar');
  const dialog = page.getByRole('dialog');
  await choose(select(dialog, 'Método de pago'), 'Domiciliación');
  await choose(select(dialog, 'Sección'), 'Baloncesto');
  await button(dialog, 'Guardar cambios').click();
  await expect(fact(page, 'IBAN: ')).toContainText('No hay ningún IBAN guardado');
  // The same button is checked before and after the edit, which shows that the missing IBAN alters
  // its look while the office stays in the last step.
  await expect(last).toHaveClass(/mat-mdc-outlined/);
});
