import { randomBytes } from 'node:crypto';
import { isChild } from './people.ts';
import { db } from './store.ts';
import type { DemoClub, Person } from './store.ts';

export interface Mail {
  id: number;
  date: string;
  to: string;
  subject: string;
  text: string;
  /** The page that the mail leads to, with its origin once that is known. */
  link: string | null;
}

/** What a link in a mail gives leave to: acting for these people, until it expires. */
export interface MailToken {
  people: string[];
  expires: number;
  /** A link sets a password once; what else it is good for stays until it expires. */
  passwordSet: boolean;
  /** It went out by mail, so whoever holds it reads that address. */
  mailed: boolean;
  /** It went to the guardian, who may open the account of a child. */
  toGuardian: boolean;
}

const day = 86_400_000;
const mails: Mail[] = [];
const mailTokens = new Map<string, MailToken>();
let lastId = 0;
/** Where the client was last seen, so that links open the application that is being tried. */
let clientOrigin = 'http://localhost:4200';

export function rememberClient(origin: string | undefined): void {
  if (/^https?:\/\//.test(origin ?? '')) clientOrigin = origin!;
}

export function sendMail(mail: Pick<Mail, 'to' | 'subject' | 'text'> & { link?: string }): void {
  const link = mail.link ? clientOrigin + mail.link : null;
  mails.unshift({ ...mail, link, id: ++lastId, date: new Date().toISOString() });
  mails.length = Math.min(mails.length, 200);
}

export const sentMails = (): readonly Mail[] => mails;

export function newMailToken(people: Person[], { daysValid = 2, mailed = true, toGuardian = false } = {}): string {
  const token = randomBytes(24).toString('hex');
  const expires = Date.now() + daysValid * day;
  mailTokens.set(token, { people: people.map(({ id }) => id), expires, passwordSet: false, mailed, toGuardian });
  return token;
}

export const findMailToken = (token: unknown): MailToken | undefined => mailTokens.get(String(token));

/** Whether a token, still valid, gives leave to act for this person. */
export function reaches(token: unknown, person: Person): boolean {
  const held = findMailToken(token);
  return !!held && held.expires > Date.now() && held.people.includes(person.id);
}

/** Whether someone's link is still good, for instance to show that a mail is on its way. */
export const hasMailToken = ({ id }: Person): boolean =>
  [...mailTokens.values()].some(
    (token) => token.people.includes(id) && !token.passwordSet && token.expires > Date.now(),
  );

/** The address of a page of the sign-in area, in the club's own language. */
export function authPage(club: DemoClub, page: string, query: Record<string, string>): string {
  const language = club.languages.find((entry) => entry.default)!.languageCode.toLowerCase();
  return `/${language}/auth/${page}?${new URLSearchParams(query)}`;
}

const publicName = ({ record }: DemoClub) => record.editableName ?? record.name;

/** Leads one person to the page where a password is chosen; without consent that page also activates the account. */
export function sendPasswordLink(club: DemoClub, person: Person, daysValid?: number): void {
  const token = newMailToken([person], { daysValid });
  sendMail({
    to: person.email,
    subject: person.dataProtection
      ? `Nueva contraseña en ${publicName(club)}`
      : `Activa tu cuenta en ${publicName(club)}`,
    text: `Hola, ${person.firstName}: elige una contraseña para tu usuario ${person.username}.`,
    link: authPage(club, 'pass-reset', { tuserId: person.id, token }),
  });
}

/** Leads to the choice among the accounts of one e-mail address. */
export function sendAccountList(club: DemoClub, people: Person[]): void {
  const usernames = people.map(({ username }) => username).join(', ');
  sendMail({
    to: people[0]!.email,
    subject: `Tus cuentas en ${publicName(club)}`,
    text: `Con este correo hay ${people.length} cuentas: ${usernames}. Elige de cuál quieres cambiar la contraseña.`,
    link: authPage(club, 'select-user-recover', { token: newMailToken(people) }),
  });
}

/**
 * Ends a sign-up; the page that it leads to also takes a request for a role. For a child the mail goes to their guardian,
 * as far as the club knows one.
 */
export function sendSignUpLink(club: DemoClub, person: Person, request: Record<string, string>): void {
  const { username, firstName, email } = person;
  const guardian = isChild(person) && db.people.find(({ supervised }) => supervised.includes(person.id));
  const token = newMailToken([person], { toGuardian: !!guardian });
  const link = authPage(club, 'user-rol', { tuserId: person.id, token, ...request });
  if (guardian) {
    const text = `Hola, ${guardian.firstName}: confirma la cuenta ${username} para que ${firstName} pueda entrar.`;
    sendMail({ to: guardian.email, subject: `Activa la cuenta de ${firstName}`, text, link });
  } else {
    const text = `Hola, ${firstName}: confirma tu cuenta ${username} para poder entrar.`;
    sendMail({ to: email, subject: `Te damos la bienvenida a ${publicName(club)}`, text, link });
  }
}

/** Has a changed e-mail address confirmed. */
export function sendAddressCheck(club: DemoClub, person: Person): void {
  sendMail({
    to: person.email,
    subject: `Confirma tu correo en ${publicName(club)}`,
    text: `Hola, ${person.firstName}: confirma que esta dirección es tuya.`,
    link: authPage(club, 'user-mail', { id: person.id, token: newMailToken([person]) }),
  });
}

/** Empties the box and puts in what the demo starts with: a link that has run out, a changed address, a first access. */
export function restartMails(): void {
  mails.length = 0;
  mailTokens.clear();
  const find = (username: string) => db.people.find((person) => person.username === username)!;
  const club = db.clubs[0]!;
  sendPasswordLink(club, find('pla1'), -1);
  mails[0]!.subject += ' (enlace caducado)';
  sendAddressCheck(club, find('fan1'));
  sendPasswordLink(club, find('new1'));
  sendPasswordLink(club, find('new2'));
}
