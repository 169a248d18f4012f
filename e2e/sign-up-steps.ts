/*
 * Holds the steps that the sign-up specs share: addresses, locators and short sequences of typing
 * and clicking. They follow the order of the pages, from who signs up through the form and the
 * prices to the payment. They keep no state between calls, and most leave the outcome unchecked,
 * so the caller decides what to expect after a save or a send.
 */
import type { Locator, Page } from '@playwright/test';
import { inscriptionIds } from '../demo-api/data/registrations.ts';
import { button, choose, field, select } from './controls.ts';
import { expect } from './fixtures.ts';

export { inscriptionIds };

export const pages = '/es/registrations/public';
export const sent = 'Hemos recibido la inscripción';
export const sendCall = /shop\/inscriptions\/requests/;

/**
 * The fragment carries the chosen registrations as JSON, with the same ids listed and selected. An
 * id of 12 gives `{"ids":["12"],"selected":["12"],"step":3}` before `encodeURI` escapes the
 * quotes, braces and brackets.
 */
export const firstPage = (...ids: string[]) =>
  `${pages}/request_inscription/1#${encodeURI(JSON.stringify({ ids, selected: ids, step: 3 }))}`;

export async function fillPerson(scope: Locator, name: string, birthdate: string): Promise<void> {
  await field(scope, 'Nombre').fill(name);
  await field(scope, 'Primer apellido').fill('D’Orús & <b>');
  await field(scope, 'Fecha de nacimiento').fill(birthdate);
}

export async function fillTutor(row: Locator): Promise<void> {
  // The date has no slashes and the address below has capitals and a trailing space, so a test
  // that uses this row also relies on the form taking untidy text.
  await fillPerson(row, 'Andrés', '01021980');
  await field(row, 'Correo electrónico').fill('andres@Correo.EXAMPLE ');
  await choose(select(row, 'Tipo de documento'), 'Pasaporte');
  await field(row, 'Número de documento').fill('AB1234567');
  await field(row, 'Teléfono de contacto 1').fill('600 111 222');
}

/** Takes a visitor without an account as far as the second page. */
export async function startAsNew(page: Page, id: string, birthdate?: string, name?: string): Promise<void> {
  await page.goto(firstPage(id));
  await continueAsNew(page, birthdate, name);
}

export async function continueAsNew(page: Page, birthdate = '03/04/1985', name = 'Marta'): Promise<void> {
  const form = page.getByRole('region', { name: 'No tengo cuenta' });
  await fillPerson(form, name, birthdate);
  await field(form, 'Correo electrónico').fill('marta@correo.example');
  await button(form, 'Continuar').click();
  // Waiting for the second page lets the caller fill it at once.
  await expect(page).toHaveURL(/request_inscription\/2/);
}

export async function applyForChild(page: Page, name: string, birthdate: string): Promise<void> {
  await page.getByRole('radio', { name: 'Personas a mi cargo' }).check();
  await button(page, 'Añadir a otra persona').click();
  await fillPerson(page.getByRole('main'), name, birthdate);
  await button(page, 'Guardar').click();
  await button(page, 'Siguiente').click();
}

/** Adds a girl to the people whom a parent signs up. */
export async function addChild(page: Page, name: string, age: number): Promise<void> {
  await button(page, 'Añadir a otra persona').click();
  // The birthday is 10 October, so before that day the child is a year younger than `age`: with 8
  // in 2030 the date is 10/10/2022, and the child is 7 until October.
  await fillPerson(page.getByRole('main'), name, `10/10/${new Date().getFullYear() - age}`);
  const gender = select(page, 'Género');
  // `count()` answers at once instead of waiting. That is enough here, because the form has just
  // been filled and is therefore open.
  if (await gender.count()) await choose(gender, 'Femenino');
  await button(page, 'Guardar').click();
}

export const phone = (page: Page) => field(page, 'Teléfono de contacto 1');
export const acceptRules = (page: Page) => page.getByRole('checkbox', { name: /reglamento/ }).check();
export const acceptPrivacy = (page: Page) => page.getByRole('checkbox', { name: /política de privacidad/ }).check();
export const sendForm = (page: Page) => button(page, 'Enviar inscripción').click();

/** Resolves when the filled form leaves the browser. */
export const departure = (page: Page, path = sendCall, method = 'PATCH') =>
  page.waitForRequest((request) => path.test(request.url()) && request.method() === method);

/** Types the phone, accepts the club's rules and sends the form. */
export async function fillAndSend(page: Page, phoneNumber: string): Promise<void> {
  await phone(page).fill(phoneNumber);
  await acceptRules(page);
  await sendForm(page);
}

/** Starts the sign-up to the open day in the list, and returns its card there while the form is being sent. */
export async function sendFromList(page: Page): Promise<Locator> {
  await page.goto(`${pages}/list`);
  const card = page.getByRole('article', { name: 'Jornada de puertas' });
  await button(card, 'Añadir inscripción').click();
  await button(card, 'Continuar').click();
  await phone(page).fill('600 123 123');
  await sendForm(page);
  await expect(page.getByText('Estamos enviando la inscripción')).toBeVisible();
  return card;
}

export const goOn = (page: Page) => button(page.getByRole('main'), 'Continuar');

/** Confirms the prices and the payment, which sends the sign-up. */
export async function finish(page: Page): Promise<void> {
  // The payment must need no more input, for instance thanks to stored data, because no method is
  // chosen here.
  await goOn(page).click();
  await button(page, 'Finalizar').click();
}

/**
 * Two payments give two such lists. The caller then narrows the scope to a group or adds `last()`,
 * since Playwright refuses to act on several matches.
 */
export const method = (scope: Page | Locator) => select(scope, 'Método de pago');
export const total = (page: Page) => page.getByRole('status').filter({ hasText: 'Total' });

export async function fillAccount(page: Page, iban: string, owner = 'Miriam Zamorano'): Promise<void> {
  await field(page, 'Titular de la cuenta').fill(owner);
  await field(page, 'Documento de identidad').fill('PA1234567');
  await field(page, 'IBAN').fill(iban);
  await button(page, 'Guardar').click();
}

export async function fillCard(page: Page, number: string): Promise<void> {
  await field(page, 'Número de tarjeta').fill(number);
  await field(page, 'Caducidad').fill('12/39');
  await field(page, 'CVC').fill('123');
  await button(page, 'Guardar').click();
}

/** Returns a registration's requests as the office sees them, incomplete ones included. */
export async function requestsOf(callAs: (user: string, method: 'GET', path: string) => Promise<unknown>, id: string) {
  // The first registration of the answer is used, and an empty answer makes this throw. Callers
  // take the newest requests from the end of the list.
  const answer = await callAs('adm1', 'GET', `/clubs/1/inscriptions?expandRequest=true&id=${id}`);
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  return (answer as { inscriptions: { inscriptionRequest: any[] }[] }).inscriptions[0].inscriptionRequest;
}
