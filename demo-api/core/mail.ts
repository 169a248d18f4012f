import { randomBytes } from 'node:crypto';
import { perWorld } from './store.ts';
import type { Person } from './store.ts';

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
const mails = perWorld((): Mail[] => []);
const mailTokens = perWorld(() => new Map<string, MailToken>());
/** The origin from which the client last called, so that mailed links open the running application. */
const client = perWorld(() => ({ origin: 'http://localhost:4200' }));

export function rememberClient(origin: string | undefined): void {
  if (/^https?:\/\//.test(origin ?? '')) client().origin = origin!;
}

export function sendMail(mail: Pick<Mail, 'to' | 'subject' | 'text'> & { link?: string }): void {
  const box = mails();
  const link = mail.link ? client().origin + mail.link : null;
  box.unshift({ ...mail, link, id: (box[0]?.id ?? 0) + 1, date: new Date().toISOString() });
  box.length = Math.min(box.length, 1000);
}

/** Returns the sent mails, newest first. */
export const sentMails = (): readonly Mail[] => mails();

export function newMailToken(people: Person[], { daysValid = 2, mailed = true, toGuardian = false } = {}): string {
  const token = randomBytes(24).toString('hex');
  const expires = Date.now() + daysValid * day;
  mailTokens().set(token, { people: people.map(({ id }) => id), expires, passwordSet: false, mailed, toGuardian });
  return token;
}

export const findMailToken = (token: unknown): MailToken | undefined => mailTokens().get(String(token));

/** Whether a token, still valid, gives leave to act for this person. */
export function reaches(token: unknown, person: Person): boolean {
  const held = findMailToken(token);
  return !!held && held.expires > Date.now() && held.people.includes(person.id);
}

/** Whether someone's link is still good, for instance to show that a mail is on its way. */
export const hasMailToken = ({ id }: Person): boolean =>
  [...mailTokens().values()].some(
    (token) => token.people.includes(id) && !token.passwordSet && token.expires > Date.now(),
  );
