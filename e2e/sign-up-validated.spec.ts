/*
 * Signs people up through the public form, lets the office validate each request, and then
 * compares what the backend has stored with what was typed. The tables of labels and texts fill
 * the form, and `known` and `answers` state how the same values must come out, so a change in one
 * table needs its match in the other. `cases` varies who signs up, for whom and how they pay, and
 * the loop at the end turns each case into a test. The first person fills in everything; any
 * others give little more than a phone number.
 */
import type { Locator, Page } from '@playwright/test';
import { baseSchemas } from '../demo-api/data/base-schemas.ts';
import { officeIds } from '../demo-api/data/requests.ts';
import { button, choose, field, group, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { rowOf } from './list-steps.ts';
import { pdfOf, pickFile } from './people-steps.ts';
import { goToPurchase, receivedPage, rowWith, tabs } from './requests-steps.ts';
import * as signUp from './sign-up-steps.ts';
import { jpeg } from './teams-steps.ts';

// Whatever the real form sends must pass the real validation, and arrive in the records of its people.

interface Person {
  firstName: string;
  lastName: string;
  secondSurname: string | null;
  /**
   * Written as year, month and day, the way the backend has it. `fillPerson` turns it round for
   * the form: 2021-03-05 is typed as 05/03/2021.
   */
  birthdate: string;
  email: string;
}

/**
 * The keys are the labels of the fields. Several values are stored in another form than typed:
 * `+34 600 111 222` becomes 0034600111222, a weight of 42,5 becomes 42500, and 2 minutes and 5
 * seconds become (2 × 60 + 5) × 1000 = 125000.
 */
const texts = {
  'Teléfono de contacto 1': '+34 600 111 222',
  'Teléfono de contacto 2': '600 111 333',
  'Teléfono de contacto 3': '600 111 444',
  'Número de documento': '12345678Z',
  Dirección: 'Calle del Faro, 7',
  'Código postal': '46991',
  'Titular de la cuenta': 'Marta D’Orús',
  'Documento del titular': '12345678Z',
  IBAN: 'ES91 2100 0418 4502 0005 1332',
  'Número de licencia': 'L-77',
  'Número de socio': '501',
  'Número de hermanos': '1',
  'Colegio actual': 'CEIP do Faro',
  Curso: '5.º',
  'Hora de salida del colegio': '16:30',
  'Actividades extraescolares': 'Piano',
  Altura: '151',
  Peso: '42,5',
  Envergadura: '149',
  'Alergias o problemas de salud': 'Polen',
  'Club de procedencia': 'CB Faro',
  'Nombre deportivo': 'Nora',
  'Temporadas en el club': '2',
  'Nombre en la camiseta': 'NORA',
  'Puntos por partido': '7,5',
  'Años jugando': '3',
  Minutos: '2',
  Segundos: '5',
  Observaciones: 'Ninguna',
  'Último reconocimiento': '05/03/2025',
};
/**
 * The choices are made in this order, so the country comes before the region and the region before
 * the town. The `$` in `Talla$` marks the end of the label and keeps it apart from the longer ones
 * that begin with the same word.
 */
const options = {
  Género: 'Femenino',
  Nacionalidad: 'Portugal',
  'Tipo de documento': 'NIF',
  País: 'España',
  Región: 'Valencia',
  Ciudad: 'Valmarín',
  'Método de pago': 'Domiciliación',
  'Tipo de pago': 'Pago único',
  'Talla de camiseta': 'S',
  'Talla de pantalón': 'M',
  'Talla de chándal': 'L',
  Posición: 'Base',
  Talla$: '10',
};
const ticks = ['Tiene documento', 'Es socio', 'Seguro médico', 'Lunes', 'Viernes', 'Vuelve a casa sin acompañante'];
const pictures = [
  'Foto$',
  'Copia del documento: anverso',
  'Copia del documento: reverso',
  'Documento de pago',
  'Documento de la licencia',
  'Documento del reconocimiento',
  'Foto para el anuario',
];

const picture = expect.stringContaining('.jpg');
/** What the club knows of a person from then on. */
const known = {
  User: { gender: 'female', birthplace: '620' },
  UserClub: {
    ...{ userPhoto: picture, phone1: '0034600111222', phone2: '600111333', phone3: '600111444' },
    ...{ school: 'CEIP do Faro', course: '5.º', exitTime: '16:30', additionalActivities: 'Piano' },
    memberage: { member: true, memberNumber: '501' },
  },
  UserDocumentation: {
    identification: {
      ...{ hasDocument: true, identificationDocumentType: 'NIF', identificationDocument: '12345678Z' },
      ...{ imageDocument: picture, imageDocumentAux: picture },
    },
  },
  UserAddress: {
    ...{ address: 'Calle del Faro, 7', countryId: '724', regionId: '46', townId: '46900', postalCodeId: '46991' },
  },
  UserDataSeason: { height: 151, wingspan: 149, medicalExaminationDocument: picture },
  UserMedical: { allergies: 'Polen', privatePolicy: true },
};
const account = { owner: 'Marta D’Orús', ownerIdentificationDocument: '12345678Z', IBAN: 'ES9121000418450200051332' };
const equipment = { sizeShirt: 'S', sizeTrouser: 'M', tracksuit: 'L' };
/**
 * The people further down are built from this object as well, so they share its surnames, and
 * changing them here changes the whole family.
 */
const brother = { firstName: 'Pau', lastName: 'Orús', secondSurname: 'Rial', birthdate: '2021-03-05' };
/** What the accepted request tells. */
const answers = {
  data: {
    ...known,
    UserPaymentData: { ...account, paymentDocument: picture },
    UserLicence: { license: 'L-77', FBMlicence: picture },
    UserDataSeason: { ...known.UserDataSeason, weight: '42500', equipment },
    Info: { paymentForm: 'Domiciliación', term: 'Pago único', numBrothers: '1', brothers: [brother] },
  },
  playerData: {
    Player: { clubSeason: 'CB Faro', sportsName: 'Nora', numberSeasons: '2', position: expect.any(String) },
    Info: { dorsalSuggested: [{ number: 7 }] },
  },
  auxForm: {
    Camiseta: { '1119__1__Talla': 1, '1119__2__Nombre en la camiseta': 'NORA' },
    Entrenamientos: {
      '1119__3__Días disponibles': [0, 2],
      '1119__4__Mano dominante': 1,
      '1119__5__Vuelve a casa sin acompañante': true,
      '1119__6__Nivel de juego': 4,
      '1119__7__Puntos por partido': '7.5',
      '1119__8__Años jugando': '3',
      '1119__9__Tiempo en 1.000 m': 125_000,
      '1119__10__Observaciones': 'Ninguna',
    },
    Documentos: {
      '1119__11__Último reconocimiento': new Date(2025, 2, 5).getTime() / 1000,
      '1119__12__Foto para el anuario': picture,
      '1119__13__Autorización firmada': expect.stringContaining('.pdf'),
    },
  },
};

async function fillEverything(page: Page): Promise<void> {
  for (const name of ticks) await page.getByRole('checkbox', { name }).check();
  for (const name of ['Izquierda', '4']) await page.getByRole('radio', { name, exact: true }).check();
  for (const [name, option] of Object.entries(options)) await choose(select(page, name), option);
  await button(group(page, 'Datos de los hermanos'), 'Añadir').click();
  await fillPerson(group(page, 'Hermano 1'), brother);
  await button(group(page, 'Dorsales'), 'Añadir').click();
  await page.getByLabel('Número', { exact: true }).fill('7');
  for (const [name, text] of Object.entries(texts)) await page.getByLabel(name, { exact: true }).first().fill(text);
  for (const name of pictures) {
    await button(group(page, name), 'Subir imagen').click();
    await page.locator('#upload-input-dialog').setInputFiles(jpeg);
    if (name === 'Foto$') await button(page, 'Recortar').click();
    await button(page, 'Aceptar').click();
    // The same input serves every picture, so the dialog has to be gone before the next one is
    // opened.
    await expect(page.getByRole('dialog')).toBeHidden();
  }
  await button(group(page, 'Autorización firmada'), 'Subir archivo').click();
  await pickFile(page, pdfOf(50));
}

async function fillPerson(scope: Page | Locator, person: Partial<Person>): Promise<void> {
  await field(scope, 'Nombre').fill(person.firstName!);
  await field(scope, 'Primer apellido').fill(person.lastName!);
  await field(scope, 'Segundo apellido').fill(person.secondSurname ?? '');
  await field(scope, 'Fecha de nacimiento').fill(person.birthdate!.split('-').reverse().join('/'));
  if (person.email) await field(scope, 'Correo electrónico').fill(person.email);
}

interface Case {
  /** The user who signs up, whether signed in or not. Without one, a stranger does. */
  user?: string;
  isSignedIn?: boolean;
  /** The user names of known children, and the first names of new ones. Without any, people sign themselves up. */
  children?: string[];
  hasSecondTutor?: boolean;
  /** Without a way of paying, it is for a free registration. */
  pays?: 'Domiciliación' | 'Pago con tarjeta' | 'Efectivo';
}
/**
 * The key becomes part of the title of the test. A child's name is first looked up among the user
 * names, so `pla2` stands for a known user, and a name that is not found becomes a new child.
 */
const cases: Record<string, Case> = {
  'a stranger': { pays: 'Domiciliación' },
  'a member who has not signed in': { user: 'mem1', pays: 'Pago con tarjeta' },
  'a member who has signed in': { user: 'mem1', isSignedIn: true },
  'two children of strangers': { children: ['Nora', 'Iago'], hasSecondTutor: true, pays: 'Pago con tarjeta' },
  'two members whose mother has not signed in': { user: 'tut1', children: ['pla2', 'pla3'], pays: 'Domiciliación' },
  'a member and a new child whose mother has signed in': {
    ...{ user: 'tut1', isSignedIn: true, children: ['pla2', 'Nora'], hasSecondTutor: true, pays: 'Efectivo' },
  },
};

const marta = { ...brother, firstName: 'Marta', birthdate: '1985-04-03', email: 'marta@correo.example' };
const andres = { ...marta, firstName: 'Andrés', birthdate: '1980-02-01', email: 'andres@correo.example' };
/**
 * New children share one birth date, so two of them count as twins, which the validation below has
 * to deal with.
 */
const childNamed = (firstName: string): Person => ({ ...marta, firstName, birthdate: '2015-06-07' });

async function introduce(page: Page, person: Person): Promise<void> {
  const form = page.getByRole('region', { name: 'No tengo cuenta' });
  await fillPerson(form, person);
  await button(form, 'Continuar').click();
}

async function addSecondTutor(page: Page): Promise<void> {
  await button(page.locator('section', { has: page.locator('#tutors') }), 'Añadir').click();
  // The parent who signs up is not in this list, so the second tutor gets its first row.
  const row = group(page, 'Tutor 1');
  await fillPerson(row, andres);
  await choose(select(row, 'Tipo de documento'), 'NIF');
  await field(row, 'Número de documento').fill('87654321X');
  await field(row, 'Teléfono de contacto 1').fill('+34 600 222 111');
}

async function pay(page: Page, how: string, hasStoredData: boolean): Promise<void> {
  // The tracksuit is an extra on the page of prices, so the 4235 expected at the end of the test
  // is the sum of a purchase that includes it.
  await page.getByRole('checkbox', { name: 'Chándal' }).check();
  await signUp.goOn(page).click();
  await choose(signUp.method(page), how);
  if (!hasStoredData && how === 'Domiciliación') await signUp.fillAccount(page, 'ES79 2100 0813 6101 2345 6789');
  if (!hasStoredData && how === 'Pago con tarjeta') await signUp.fillCard(page, '4242424242424242');
  await button(page, 'Finalizar').click();
}

/**
 * Links somebody whom the club knows, and creates anybody else. Each step has a button of that name, and those of the steps
 * before stay on the page, hidden.
 */
async function identify(page: Page, step: string, person: Person, isKnown: boolean): Promise<void> {
  const panel = page.getByRole('tabpanel', { name: step });
  // The surname narrows the rows that share a first name. The locator is lazy, so building it for
  // somebody without a row does no harm.
  const link = rowOf(panel, person.firstName).filter({ hasText: person.lastName });
  await (isKnown ? button(link, /^Vincular usuario/) : button(panel, 'Crear usuario')).click();
}

for (const [name, { user, isSignedIn = false, children = [], hasSecondTutor, pays }] of Object.entries(cases)) {
  test(`the office validates ${name}, and everything written is stored`, async ({ page, callAs, signIn }) => {
    test.setTimeout(300_000);
    const registration = pays ? officeIds.census : signUp.inscriptionIds.playerFile;
    const users: (Person & { id: string; username: string })[] = await callAs(
      ...(['adm1', 'GET', '/clubs/1/users?nameAndRole=true'] as const),
    );
    const userOf = (username?: string) => users.find((one) => one.username === username);
    // Without a user name nobody is found, and the stranger takes the place of the payer. When
    // people sign themselves up, `people` holds this very object.
    const payer: Person = userOf(user) ?? marta;
    const people: Person[] = children.length ? children.map((child) => userOf(child) ?? childNamed(child)) : [payer];
    // Compares by reference: a person is known only as the object that came from `users`. A copy
    // with the same data would count as new and send the validation the wrong way.
    const isKnown = (person: Person) => users.includes(person as (typeof users)[0]);

    // Families sign up on a phone.
    await page.setViewportSize({ width: 390, height: 844 });
    if (isSignedIn) await signIn(user!);
    await page.goto(signUp.firstPage(registration));
    if (!isSignedIn) await introduce(page, payer);
    if (children.length) await page.getByRole('radio', { name: 'Personas a mi cargo' }).check();
    for (const child of children.length ? people : []) {
      // A parent who is signed in just ticks a known child. Without signing in, even a known child
      // is typed like a new one, and the office links it later.
      if (isSignedIn && isKnown(child)) {
        await page.getByRole('checkbox', { name: child.firstName }).check();
        continue;
      }
      await button(page, 'Añadir a otra persona').click();
      await fillPerson(page.getByRole('main'), child);
      await button(page, 'Guardar').click();
    }
    if (children.length) await button(page, 'Siguiente').click();
    for (const person of people) {
      const isFirst = person === people[0];
      // Each child has a form of its own with the same fields. Waiting for the child's name keeps
      // the text from going into the form of the one before.
      if (children.length) await expect(page.locator('[aria-current=step]')).toContainText(person.firstName);
      if (isFirst) await fillEverything(page);
      else await signUp.phone(page).first().fill('600 333 333');
      if (hasSecondTutor && isFirst) await addSecondTutor(page);
      if (!isSignedIn) await signUp.acceptPrivacy(page);
      await signUp.acceptRules(page);
      await signUp.sendForm(page);
      // The account or card is typed once at most. Later children reuse what the first purchase
      // left, and a person who signs up alone and pays by direct debit has already written the
      // account in the form. For the two members whose mother has not signed in, the first child
      // gives false, so the account is typed, and the second gives true.
      if (pays) await pay(page, pays, isSignedIn || !isFirst || (!children.length && pays === 'Domiciliación'));
    }
    await expect(page.getByText(signUp.sent)).toBeVisible();

    await page.setViewportSize({ width: 1280, height: 800 });
    await signIn('adm1');
    for (const person of people) {
      await page.goto(receivedPage);
      const row = rowWith(page, `${person.firstName} ${person.lastName}`, 'Validar');
      await button(row, /^Validar/).click();
      if (!isSignedIn || !isKnown(person)) await identify(page, 'Datos del solicitante', person, isKnown(person));
      // The second of two new children is a twin, who might be the first by another name.
      const twin = people.find((other) => other.birthdate === person.birthdate);
      // `find` returns the first person with that birth date. For the first twin that is the child
      // itself, so no question is expected; for the second it is the other child, and the question
      // has to be accepted.
      if (twin !== person) await button(page.getByRole('alertdialog'), 'Aceptar').click();
      // The name stops before the total, which is 1 or 2 depending on a second tutor. A new payer
      // is created with the first child and exists from then on, so the requests after it link
      // that user.
      if (children.length && !isSignedIn) await identify(page, '(1 / ', payer, !!user || person !== people[0]);
      if (hasSecondTutor && person === people[0]) await identify(page, '(2 / 2)', andres, false);
      await expect(button(page, 'Validar inscripción')).toBeVisible();
      // `all()` does not wait, so the line above first makes sure that the last step is there.
      // Choosing the values of the request lets the later checks expect what was typed, even for
      // people who had other data.
      for (const choice of await page.getByRole('radio', { name: /^En la solicitud/ }).all()) await choice.check();
      if (pays) await goToPurchase(page);
      await button(page, 'Validar inscripción').click();
      if (pays === 'Pago con tarjeta') await button(page.getByRole('dialog'), 'Aceptar').click();
      // The tabs disappear once the validation is done; moving on earlier could cut it short.
      await expect(tabs(page)).toHaveCount(0);
    }

    // The registration may hold older requests, so only the last ones are taken, as many as there
    // are people.
    const requests = (await signUp.requestsOf(callAs, registration)).slice(-people.length);
    const [{ userId, ownerId }] = requests;
    expect(requests[0]).toMatchObject({ ...answers, status: 5 });
    // Puts the id of the first person in place of the `*`, and sends a POST when there are data, a
    // GET otherwise.
    const ofPerson = (path: string, data?: object) =>
      callAs('adm1', data ? 'POST' : 'GET', `/clubs/1/${path.replace('*', userId)}`, data);
    const schema = JSON.stringify(baseSchemas.zaldekForm);
    expect(await ofPerson('inscriptionData/user/*', { schema })).toMatchObject(known);
    for (const { status, data } of requests.slice(1)) {
      expect(status).toBe(5);
      expect(data.UserClub.phone1).toBe('600333333');
    }
    const tutors = children.length ? [payer.firstName, ...(hasSecondTutor ? ['Andrés'] : [])] : [];
    const firstNames = (await ofPerson('users/*/tutors')).map(({ firstName }: Person) => firstName);
    expect(firstNames.sort()).toEqual(tutors.sort());
    if (!pays) return;
    const method = { Domiciliación: 'DOM', 'Pago con tarjeta': 'STR', Efectivo: 'CAS' }[pays];
    // The sum is the same whichever way it is paid, and the movement carries the payer's name even
    // when a child is signed up.
    const movement = { value: 4235, paymentMethod: method, payUser_firstName: payer.firstName };
    expect(await ofPerson('user/*/accounting/transactions')).toContainEqual(expect.objectContaining(movement));
    if (pays !== 'Domiciliación') return;
    // A parent typed the account ending in 6789 on the payment page, while a person who signed up
    // alone wrote the one ending in 1332 in the form. Both are looked up under the owner of the
    // request.
    const iban = children.length ? 'ES7921000813610123456789' : account.IBAN;
    expect(await callAs('adm1', 'GET', `/clubs/1/users/${ownerId}/iban`)).toMatchObject({ iban });
  });
}
