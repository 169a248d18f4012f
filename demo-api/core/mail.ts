import { randomBytes } from 'node:crypto';
import { perWorld } from './store.ts';
import type { Person } from './store.ts';

export interface Mail {
  id: number;
  date: string;
  to: string;
  subject: string;
  text: string;
  /** The absolute URL that the mail links to, if any. */
  link: string | null;
}

/** The token of a mailed link. It authorises actions for these people until it expires. */
export interface MailToken {
  people: string[];
  expires: number;
  /** A token sets a password only once; its other uses remain until it expires. */
  passwordSet: boolean;
  /** The token was mailed, so holding it proves access to the mailbox. */
  mailed: boolean;
  /** The token was sent to a guardian, who may activate a child's account. */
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

/** Returns whether the token is unexpired and authorises actions for this person. */
export function reaches(token: unknown, person: Person): boolean {
  const held = findMailToken(token);
  return !!held && held.expires > Date.now() && held.people.includes(person.id);
}

/** Returns whether the person has an unused, unexpired link. */
export const hasMailToken = ({ id }: Person): boolean =>
  [...mailTokens().values()].some(
    (token) => token.people.includes(id) && !token.passwordSet && token.expires > Date.now(),
  );
