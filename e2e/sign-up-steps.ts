import type { Locator, Page } from '@playwright/test';
import { inscriptionIds } from '../demo-api/data/registrations.ts';
import { button, field, select } from './controls.ts';
import { expect } from './fixtures.ts';

export { inscriptionIds };

export const pages = '/es/registrations/public';
export const sent = 'Hemos recibido la inscripción';
export const sendCall = /shop\/inscriptions\/requests/;

export const firstPage = (...ids: string[]) =>
  `${pages}/request_inscription/1#${encodeURI(JSON.stringify({ ids, selected: ids, step: 3 }))}`;

export async function fillPerson(scope: Locator, name: string, birthdate: string): Promise<void> {
  await field(scope, 'Nombre').fill(name);
  await field(scope, 'Primer apellido').fill('D’Orús & <b>');
  await field(scope, 'Fecha de nacimiento').fill(birthdate);
}

/** Takes a visitor without an account as far as the second page. */
export async function startAsNew(page: Page, id: string, birthdate?: string): Promise<void> {
  await page.goto(firstPage(id));
  await continueAsNew(page, birthdate);
}

export async function continueAsNew(page: Page, birthdate = '03/04/1985'): Promise<void> {
  const form = page.getByRole('region', { name: 'No tengo cuenta' });
  await fillPerson(form, 'Marta', birthdate);
  await field(form, 'Correo electrónico').fill('marta@correo.example');
  await button(form, 'Continuar').click();
  await expect(page).toHaveURL(/request_inscription\/2/);
}

export async function applyForChild(page: Page, name: string, birthdate: string): Promise<void> {
  await page.getByRole('radio', { name: 'Personas a mi cargo' }).check();
  await button(page, 'Añadir a otra persona').click();
  await fillPerson(page.getByRole('main'), name, birthdate);
  await button(page, 'Guardar').click();
  await button(page, 'Siguiente').click();
}

export const acceptPrivacy = (page: Page) => page.getByRole('checkbox', { name: /política de privacidad/ }).check();
export const sendForm = (page: Page) => button(page, 'Enviar inscripción').click();

export const goOn = (page: Page) => button(page.getByRole('main'), 'Continuar');
export const method = (scope: Page | Locator) => select(scope, 'Método de pago');
export const total = (page: Page) => page.getByRole('status').filter({ hasText: 'Total' });

export async function fillAccount(page: Page, iban: string, owner = 'Miriam Zamorano'): Promise<void> {
  await field(page, 'Titular de la cuenta').fill(owner);
  await field(page, 'Documento de identidad').fill('PA1234567');
  await field(page, 'IBAN').fill(iban);
  await button(page, 'Guardar').click();
}

/** Returns a registration's requests as the office sees them, incomplete ones included. */
export async function requestsOf(callAs: (user: string, method: 'GET', path: string) => Promise<unknown>, id: string) {
  const answer = await callAs('adm1', 'GET', `/clubs/1/inscriptions?expandRequest=true&id=${id}`);
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  return (answer as { inscriptions: { inscriptionRequest: any[] }[] }).inscriptions[0].inscriptionRequest;
}
