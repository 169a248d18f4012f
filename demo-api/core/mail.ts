import { randomBytes } from 'node:crypto';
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
  clubId: string;
  expires: number;
}

const day = 86_400_000;
const mails: Mail[] = [];
const mailTokens = new Map<string, MailToken>();
let lastId = 0;
/** Where the client was last seen, so that links open the application that is being tried. */
let clientOrigin = 'http://localhost:4200';

export function rememberClient(origin: string | undefined): void {
  if (origin && origin !== 'null') clientOrigin = origin;
}

export function sendMail(mail: Pick<Mail, 'to' | 'subject' | 'text'> & { link?: string }): void {
  const link = mail.link ? clientOrigin + mail.link : null;
  mails.unshift({ ...mail, link, id: ++lastId, date: new Date().toISOString() });
  mails.length = Math.min(mails.length, 200);
}

export const sentMails = (): readonly Mail[] => mails;

export function newMailToken(clubId: string, people: Person[], daysValid = 2): string {
  const token = randomBytes(24).toString('hex');
  mailTokens.set(token, { clubId, people: people.map(({ id }) => id), expires: Date.now() + daysValid * day });
  return token;
}

export const mailToken = (token: unknown): MailToken | undefined => mailTokens.get(String(token));

/** A token opens its door once. */
export function useUpMailToken(token: unknown): void {
  mailTokens.delete(String(token));
}

/** The address of a page of the sign-in area, in the club's own language. */
export function authPage(club: DemoClub, page: string, query: Record<string, string>): string {
  const language = club.languages.find((entry) => entry.default)!.languageCode.toLowerCase();
  return `/${language}/auth/${page}?${new URLSearchParams(query)}`;
}

/** Leads one person to the page where a password is chosen; without consent that page also activates the account. */
export function sendPasswordLink(club: DemoClub, person: Person, daysValid?: number): void {
  const token = newMailToken(club.id, [person], daysValid);
  const name = club.record.editableName ?? club.record.name;
  sendMail({
    to: person.email,
    subject: person.dataProtection ? `Nueva contraseña en ${name}` : `Activa tu cuenta en ${name}`,
    text: `Hola, ${person.firstName}: elige una contraseña para tu usuario ${person.username}.`,
    link: authPage(club, 'pass-reset', { tuserId: person.id, token }),
  });
}

/** Empties the box and puts in what the demo starts with: a first-access link, and one that has run out. */
export function restartMails(): void {
  mails.length = 0;
  mailTokens.clear();
  const find = (username: string) => db.people.find((person) => person.username === username)!;
  const club = db.clubs[0]!;
  sendPasswordLink(club, find('pla1'), -1);
  mails[0]!.subject += ' (enlace caducado)';
  sendPasswordLink(club, find('new1'));
}
