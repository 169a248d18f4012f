/*
 * Tests that play a family filling in the sign-up form and then the office, as adm1, validating
 * what arrived. Details of existing members are read through the API, so that what is typed
 * matches or deliberately misses a stored person. After sending, a test switches user with signIn
 * and opens the request by the child's or member's name, so the form has to be sent before the
 * office can find it. Results are read from the validation pages or, after another signIn, from
 * the member's own settings.
 */
import { button, choose, field, group, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import type { CallAs } from './fixtures.ts';
import { settings } from './people-steps.ts';
import { goToPurchase, startValidation, tabs } from './requests-steps.ts';
import {
  acceptPrivacy,
  acceptRules,
  applyForChild,
  fillAccount,
  fillCard,
  fillTutor,
  finish,
  firstPage,
  goOn,
  inscriptionIds,
  method,
  phone,
  sendForm,
  sent,
  startAsNew,
} from './sign-up-steps.ts';

/** What people type into the real form must be what the club knows of them once the office has validated it. */

interface Member {
  username: string;
  birthdate: string;
  email: string;
}

/**
 * Asks as adm1, whoever is signed in in the browser. The exclamation mark only quiets the
 * compiler: an unknown username gives undefined, and typedDay would then throw.
 */
const personOf = async (callAs: CallAs, username: string) => {
  const people = await callAs<Member[]>('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
  return people.find((person) => person.username === username)!;
};
/**
 * Turns the stored order into the typed one by reversing the parts: 1980-03-05 becomes 05/03/1980.
 * It needs a plain date, as a time of day would stay glued to the day.
 */
const typedDay = ({ birthdate }: Member) => birthdate.split('-').reverse().join('/');

for (const way of ['account', 'card'] as const) {
  test(`a parent who signs up a child without signing in is charged by their new ${way}`, async ({
    page,
    signIn,
    callAs,
  }) => {
    const emilio = await personOf(callAs, 'mem1');
    // The visitor is not signed in but types the birth date of mem1, which is why the office can
    // later link the parent to an existing user instead of creating one.
    await startAsNew(page, inscriptionIds.supporter, typedDay(emilio), 'Emilio');
    await applyForChild(page, 'Nora', '10/10/2019');
    await phone(page).fill('600 111 222');
    await acceptPrivacy(page);
    await sendForm(page);
    await goOn(page).click();
    if (way === 'account') {
      await button(page, 'Añadir IBAN').click();
      await fillAccount(page, 'ES79 2100 0813 6101 2345 6789', 'Emilio Villaplana');
    } else {
      await choose(method(page), 'Pago con tarjeta');
      await fillCard(page, '5555555555554444');
    }
    await button(page, 'Finalizar').click();
    await expect(page.getByText(sent)).toBeVisible();

    // The ends of the two numbers typed above. They identify the new account or card at the office
    // and in the settings of mem1.
    const last4 = way === 'account' ? '6789' : '4444';
    await signIn('adm1');
    await startValidation(page, 'Nora');
    await button(page, 'Crear usuario').click();
    await button(page, /^Vincular usuario Emilio/).click();
    const question = page.getByRole('group', { name: /^(IBAN|Tarjeta): Emilio/ });
    // Nothing is chosen beforehand, so the office has to decide between the payment data.
    // Validating without an answer must show the required message and stay on this step.
    await expect(question.getByRole('radio', { checked: true })).toHaveCount(0);
    await button(page, 'Validar inscripción').click();
    await expect(question).toContainText('Este campo es obligatorio');
    await question.getByRole('radio', { name: /^En la solicitud/ }).check();
    await goToPurchase(page);
    await expect(page.getByText(new RegExp(`^(IBAN|Tarjeta): .*${last4}$`))).toBeVisible();
    await button(page, 'Validar inscripción').click();
    const dialog = page.getByRole('dialog');
    await choose(select(dialog, 'Sección'), 'Baloncesto');
    await button(dialog, 'Asignar sección').click();
    // With a card, the dialog goes on after the section is assigned and names the holder and the
    // last digits. With an account it needs no further answer.
    if (way === 'card') {
      await expect(dialog).toContainText(/Emilio Villaplana.*4444/s);
      await button(dialog, 'Aceptar').click();
    }
    await expect(tabs(page)).toHaveCount(0);

    await signIn('mem1');
    await page.goto(settings('mem1', 'payment'));
    await expect(page.locator(way === 'account' ? '#bank-account' : '#card-processor')).toContainText(last4);
  });
}

test('the telephone that a visitor types for a known child is stored, and the parent’s stays with a word', async ({
  page,
  signIn,
  callAs,
}) => {
  const leo = await personOf(callAs, 'pla2');
  const teresa = await personOf(callAs, 'tut1');
  await startAsNew(page, inscriptionIds.openDay, typedDay(teresa), 'Teresa');
  await applyForChild(page, 'Leo', typedDay(leo));
  await phone(page).fill('600 111 222');
  await acceptPrivacy(page);
  await sendForm(page);
  await expect(page.getByText(sent)).toBeVisible();

  await signIn('adm1');
  await startValidation(page, 'Leo D’Orús');
  for (const name of ['Leo', 'Teresa']) {
    // On a slow computer, a double click ends before the next step is drawn, and must not pass that one, too.
    const link = button(page, new RegExp(`^Vincular usuario ${name}`));
    // Both clicks run inside one evaluate call, with no round trip to the browser between them. If
    // the second one passed the next step, the link for Teresa or the question about the telephone
    // would be skipped.
    await link.evaluate((element: HTMLElement) => [1, 2].forEach(() => element.click()));
  }
  await expect(page.getByText(/La ficha de Teresa .*marta@correo.example/)).toBeVisible();
  // Here the value from the request is chosen beforehand, unlike the payment question above. The
  // spaces are gone: 600 111 222 is offered as 600111222.
  await expect(page.getByRole('radio', { checked: true })).toHaveAccessibleName(/En la solicitud: 600111222/);
  await button(page, 'Validar inscripción').click();
  await expect(tabs(page)).toHaveCount(0);

  await signIn('pla2');
  await page.goto(settings('pla2', 'personalData'));
  await expect(field(page, 'Teléfono')).toHaveValue('600111222');
});

test('a mother who is alone signs her child up where two tutors are asked for, and stays one person', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('tut1');
  await page.goto(firstPage(inscriptionIds.futsal));
  await page.getByRole('checkbox', { name: 'Leo' }).check();
  await button(page, 'Siguiente').click();
  const row = group(page, 'Tutor 1');
  await fillTutor(row);
  await field(row, 'Nombre').fill('Teresa');
  await field(row, 'Primer apellido').fill('Quesada Folgado');
  // The tutor typed by hand has the birth date of tut1, who is signed in, so both must be
  // recognised as the same person.
  await field(row, 'Fecha de nacimiento').fill(typedDay(await personOf(callAs, 'tut1')));
  await acceptRules(page);
  await sendForm(page);
  await page.getByRole('checkbox', { name: 'Plaza' }).check();
  await finish(page);
  await expect(page.getByText(sent)).toBeVisible();

  await signIn('adm1');
  await startValidation(page, 'Leo');
  await goToPurchase(page);
  const tutors = page.getByRole('region', { name: 'Resumen' }).getByRole('listitem').filter({ hasText: 'Tutor: ' });
  // A single pattern needs a single element: a second tutor in the summary would make this fail,
  // even if the first one matched.
  await expect(tutors).toHaveText(/^Tutor: Teresa.*Usuario existente/);
});

// The second value overrides what is typed in the form, the third is what the office corrects. The
// wrong birth date has no correction, so the question must come even while it stays wrong.
for (const [what, typed, correction] of [
  ['surname', { 'Primer apellido': 'Vilaplana' }, { 'Primer apellido': 'Villaplana' }],
  ['birth date', { 'Fecha de nacimiento': '01/02/1963' }, {}],
] as const) {
  test(`a member whose ${what} was mistyped is not created a second time without a question`, async ({
    page,
    signIn,
    callAs,
  }) => {
    const emilio = await personOf(callAs, 'mem1');
    await page.goto(firstPage(inscriptionIds.openDay));
    const form = page.getByRole('region', { name: 'No tengo cuenta' });
    const person = { Nombre: 'Emilio', 'Primer apellido': 'Villaplana', 'Fecha de nacimiento': typedDay(emilio) };
    // The spread of typed comes last and so wins: Vilaplana replaces Villaplana, while the other
    // fields keep the right values.
    for (const [name, text] of Object.entries({ ...person, 'Correo electrónico': emilio.email, ...typed }))
      await field(form, name).fill(text);
    await button(form, 'Continuar').click();
    await phone(page).fill('600 111 222');
    await acceptPrivacy(page);
    await sendForm(page);
    await expect(page.getByText(sent)).toBeVisible();

    await signIn('adm1');
    await startValidation(page, 'Emilio');
    for (const [name, text] of Object.entries(correction)) await field(page, name).last().fill(text);
    await button(page, 'Crear usuario').click();
    // Chillón was not typed anywhere, so the dialog must have taken the name from the stored
    // member. The bracket stays open because more text may follow the date.
    await expect(page.getByRole('dialog')).toContainText(`Emilio Villaplana Chillón (${typedDay(emilio)}`);
  });
}
