import type { Page, Request } from '@playwright/test';
import { officeIds } from '../demo-api/data/requests.ts';
import { button, choose, field, group, select } from './controls.ts';
import { apiUrl, expect } from './fixtures.ts';
import type { CallAs } from './fixtures.ts';
import * as signUp from './sign-up-steps.ts';
import { jpeg } from './teams-steps.ts';

/** Requests just as the public form sends them, for tests of what the office does with them. */

interface Child {
  firstName: string;
  lastName: string;
  secondSurname: string;
  birthdate: string;
  email: string;
}

interface Family {
  /** Who signs in first. Anybody else is a visitor. */
  user?: string;
  /** User names of the user's own children, or new ones. Without any, people sign themselves up. */
  children?: (string | Child)[];
  /** The club has an account of the user already. */
  hasAccount?: boolean;
  /** The user name of a child whom the user signs up without being their parent. */
  othersChild?: string;
  /** A second parent, whom the club does not know, is named in the form. */
  hasSecondTutor?: boolean;
}

const newChild = (firstName: string, birthdate: string): Child => ({
  ...{ firstName, birthdate, lastName: 'Outeiro', secondSurname: 'Rial', email: 'outeiro@correo.example' },
});

export const families = {
  'a visitor': {},
  'a member': { user: 'plus1' },
  'somebody of another club': { user: 'coa2' },
  'somebody whom no club knows any more': { user: 'noroles1' },
  'a parent with a known and a new child': {
    ...{ user: 'tut1', hasAccount: true, children: ['pla2', newChild('Nora', '2015-06-07')] },
  },
  'a visitor with two children': { children: [newChild('Nora', '2015-06-07'), newChild('Iago', '2017-01-02')] },
  'a fan with the child of another family': { user: 'fan1', othersChild: 'pla2' },
  'a fan with a child who has no tutor yet': { user: 'fan1', othersChild: 'joel_marin' },
  'a visitor and the other parent': { children: [newChild('Nora', '2015-06-07')], hasSecondTutor: true },
  'a parent, and another one of a known child': {
    ...{ user: 'tut1', hasAccount: true, children: ['pla2'], hasSecondTutor: true },
  },
} satisfies Record<string, Family>;

/** What the registrations ask for, besides the telephone. */
export const registrations = {
  'for nothing': { id: officeIds.tournament, title: 'Trofeo de Navidad' },
  'for a team': { id: officeIds.squad, title: 'Equipo de promoción', size: 'Talla de camiseta' },
  'by direct debit': { id: officeIds.league, title: 'Liga de otoño', size: 'Talla', pays: 'Domiciliación' },
  'by card': { id: officeIds.league, title: 'Liga de otoño', size: 'Talla', pays: 'Pago con tarjeta' },
  'by direct debit, and for a free one': {
    ...{ id: officeIds.league, title: 'Liga de otoño', size: 'Talla', pays: 'Domiciliación' },
    others: [{ id: officeIds.tournament, title: 'Trofeo de Navidad' }],
  },
} satisfies Record<string, Registration>;

/** Something that is paid, with the method that the family has chosen. */
export interface Payment {
  /** The title of its registration, if there are several. */
  of?: string;
  /** The only section of that registration. */
  section?: string;
  /** The text that tells it apart on the screen. */
  what: string;
  concept: string;
  /** With the tax. */
  value: number;
  /** The code, or "any" if the club no longer takes the one that was chosen. Nothing if it is not charged. */
  method?: string;
  /** The method that the family has chosen, whatever the club still takes. */
  sent?: string;
  /** How often it is charged. */
  dues?: number;
}

/** What the office must have read before the last click, of one payment only if that is charged. */
export interface Told {
  text: string;
  /** The registration, if there are several. */
  of?: string;
  what?: string;
}

export interface Registration {
  id: string;
  title: string;
  /** More in the same order, which the office may also reject or leave for later. */
  others?: { id: string; title: string }[];
  size?: 'Talla' | 'Talla de camiseta';
  pays?: 'Domiciliación' | 'Pago con tarjeta';
  /** What is paid in place of the league's prices. */
  payments?: Payment[];
  /** Fields of the form and what a family writes there, in place of the usual ones. */
  asks?: Record<string, string>;
  told?: Told[];
}

export const sentAccount = 'ES79 2100 0813 6101 2345 6789';
/** Whoever is asked for an account by a form writes this one. */
export const formAccount = 'ES17 2085 2066 6234 5678 9011';
export const sentDocument = 'PB1234567';
export const sentCard = '5555555555554444';

interface Sent {
  user: string | null;
  method: 'POST' | 'PATCH';
  path: string;
  data: object;
}

/** What the form has sent in this process. A new world has the same people and ids, so that it takes the same calls. */
const recorded = new Map<string, Sent[]>();
const writes = /\/inscriptions\/request|\/iban$|\/accounts\/link\//;

interface Tools {
  page: Page;
  signIn: (username: string) => Promise<void>;
  callAs: CallAs;
}

/** Sends a family's requests: the first time with the form, and from then on with the calls that it has made. */
export async function sendRequests(tools: Tools, family: keyof typeof families, kind: keyof typeof registrations) {
  const key = `${family} ${kind}`;
  const known = recorded.get(key);
  if (known) {
    for (const { user, method, path, data } of known) await tools.callAs(user, method, path, data);
    return;
  }
  const { page } = tools;
  const user = (families[family] as Family).user ?? null;
  const calls: Sent[] = [];
  const record = (request: Request) => {
    const url = new URL(request.url());
    const method = request.method() as Sent['method'];
    if (url.origin !== apiUrl || !['POST', 'PATCH'].includes(method) || !writes.test(url.pathname)) return;
    calls.push({ user, method, path: url.pathname, data: request.postDataJSON() });
  };
  page.on('request', record);
  await fillForms(tools, families[family], registrations[kind]);
  page.off('request', record);
  recorded.set(key, calls);
}

export async function fillForms({ page, signIn, callAs }: Tools, family: Family, registration: Registration) {
  const { user, othersChild } = family;
  const children = othersChild ? [await childOfOthers(callAs, othersChild)] : family.children;
  if (user) await signIn(user);
  await page.goto(signUp.firstPage(registration.id, ...(registration.others ?? []).map(({ id }) => id)));
  if (!user) await signUp.continueAsNew(page);
  if (children) await chooseChildren(page, children);
  for (const [position] of (children?.length ? children : ['']).entries()) {
    if (children) await expect(page.locator('[aria-current=step]')).toContainText(String(position + 1));
    if (registration.asks) {
      await answer(page, registration.asks);
      await showDocument(page);
    } else await signUp.phone(page).fill(`600 111 22${position}`);
    if (registration.size) await choose(select(page, registration.size), registration.size === 'Talla' ? '10' : 'M');
    if (family.hasSecondTutor) {
      await button(page.locator('section', { has: page.locator('#tutors') }), 'Añadir').click();
      await signUp.fillTutor(group(page, 'Tutor 1'));
    }
    if (!user) await signUp.acceptPrivacy(page);
    if (registration.size && !registration.asks) await signUp.acceptRules(page);
    await signUp.sendForm(page);
    const hasData = position > 0 || (!!family.hasAccount && registration.pays === 'Domiciliación');
    if (registration.pays) await pay(page, registration.pays, hasData);
    if (registration.payments) await payAsChosen(page, registration.payments);
  }
  await expect(page.getByText(signUp.sent)).toBeVisible();
}

/** What the club knows already stays. */
async function answer(page: Page, answers: Record<string, string>): Promise<void> {
  for (const [name, text] of Object.entries(answers)) {
    const box = field(page, name).first();
    if (!(await box.inputValue())) await box.fill(text);
  }
}

/** Whoever has left no document with the club yet shows a passport. */
async function showDocument(page: Page): Promise<void> {
  await expect(button(page, 'Enviar inscripción')).toBeVisible();
  const tick = page.getByRole('checkbox', { name: 'Tiene documento' });
  if (!(await tick.count())) return;
  await tick.check();
  const number = field(page, 'Número de documento');
  if (!(await number.inputValue())) {
    await choose(select(page, 'Tipo de documento'), 'Pasaporte');
    await number.fill(sentDocument);
  }
  for (const side of ['anverso', 'reverso']) {
    await button(group(page, `Copia del documento: ${side}`), 'Subir imagen').click();
    await page.locator('#upload-input-dialog').setInputFiles(jpeg);
    await button(page, 'Aceptar').click();
    await expect(page.getByRole('dialog')).toBeHidden();
  }
}

async function chooseChildren(page: Page, children: (string | Child)[]): Promise<void> {
  await page.getByRole('radio', { name: 'Personas a mi cargo' }).check();
  for (const child of children) {
    if (typeof child === 'string') {
      await page.getByRole('checkbox', { name: 'Leo' }).check();
      continue;
    }
    await button(page, 'Añadir a otra persona').click();
    await field(page, 'Nombre').fill(child.firstName);
    await field(page, 'Primer apellido').fill(child.lastName);
    await field(page, 'Segundo apellido').fill(child.secondSurname);
    await field(page, 'Fecha de nacimiento').fill(child.birthdate.split('-').reverse().join('/'));
    await field(page, 'Correo electrónico').fill(child.email);
    await button(page, 'Guardar').click();
  }
  await button(page, 'Siguiente').click();
}

/** A child whom the club knows, with the address of their mother. */
async function childOfOthers(callAs: CallAs, username: string): Promise<Child> {
  const people = await callAs<(Child & { username: string })[]>('adm1', 'GET', '/clubs/1/users?nameAndRole=true');
  const [child, mother] = [username, 'tut1'].map((name) => people.find((person) => person.username === name)!);
  return { ...child, email: mother.email };
}

/** How the sign-up names the methods. */
export const methodNames: Record<string, string> = {
  ...{ DOM: 'Domiciliación', STR: 'Pago con tarjeta', CAS: 'Efectivo', TRA: 'Transferencia' },
};

/** Buys what the family has chosen, and types the account or the card that it lacks. */
async function payAsChosen(page: Page, payments: readonly Payment[]): Promise<void> {
  for (const option of new Set(payments.map(({ concept }) => concept.split(' - ')[0])))
    await page.getByRole('checkbox', { name: option }).check();
  await signUp.goOn(page).click();
  for (const { what, method, value } of payments) {
    const payment = group(page, what);
    await choose(signUp.method(payment), methodNames[method!]);
    // What is free needs neither an account nor a card.
    if (!value || (method !== 'DOM' && method !== 'STR')) continue;
    const buttons = payment.getByRole('button', { name: /^(Guardar|Añadir|Cambiar)/ });
    await expect(buttons.first()).toBeVisible();
    const verb = await buttons.first().innerText();
    if (verb.startsWith('Cambiar')) continue;
    if (verb.startsWith('Añadir')) await buttons.first().click();
    if (method === 'DOM') await signUp.fillAccount(page, 'ES79 2100 0813 6101 2345 6789');
    else await signUp.fillCard(page, '5555555555554444');
  }
  await button(page, 'Finalizar').click();
}

async function pay(page: Page, method: string, hasData: boolean): Promise<void> {
  for (const name of ['Ficha', 'Equipación']) await page.getByRole('checkbox', { name }).check();
  await signUp.goOn(page).click();
  for (const name of ['Ficha', 'Equipación']) {
    await choose(signUp.method(page.getByRole('group', { name })), method);
    if (hasData || name !== 'Ficha') continue;
    if (method === 'Domiciliación') await signUp.fillAccount(page, sentAccount);
    else await signUp.fillCard(page, sentCard);
  }
  await button(page, 'Finalizar').click();
}
