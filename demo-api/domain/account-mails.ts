import { newMailToken, sendMail, sentMails } from '../core/mail.ts';
import { db } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import { isChild } from './people.ts';

/** Returns the path of a sign-in page in the club's default language. */
export function authPage(club: DemoClub, page: string, query: Record<string, string>): string {
  const language = club.languages.find((entry) => entry.default)!.languageCode.toLowerCase();
  return `/${language}/auth/${page}?${new URLSearchParams(query)}`;
}

const publicName = ({ record }: DemoClub) => record.editableName ?? record.name;

/** Mails a link to set a password. For a person who has not consented yet, the link also activates the account. */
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

/** Mails a link to choose among the accounts that share an e-mail address. */
export function sendAccountList(club: DemoClub, people: Person[]): void {
  const usernames = people.map(({ username }) => username).join(', ');
  sendMail({
    to: people[0].email,
    subject: `Tus cuentas en ${publicName(club)}`,
    text: `Con este correo hay ${people.length} cuentas: ${usernames}. Elige de cuál quieres cambiar la contraseña.`,
    link: authPage(club, 'select-user-recover', { token: newMailToken(people) }),
  });
}

/**
 * Mails the link that completes a sign-up and leads to the role request. For a child the mail goes to the guardian, if
 * the club knows one.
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

/** Mails a link to confirm a changed e-mail address. */
export function sendAddressCheck(club: DemoClub, person: Person): void {
  sendMail({
    to: person.email,
    subject: `Confirma tu correo en ${publicName(club)}`,
    text: `Hola, ${person.firstName}: confirma que esta dirección es tuya.`,
    link: authPage(club, 'user-mail', { id: person.id, token: newMailToken([person]) }),
  });
}

/** Sends the mails that a world starts with: an expired link, an address to confirm and two activations. */
export function sendInitialMails(): void {
  const find = (username: string) => db.people.find((person) => person.username === username)!;
  const club = db.clubs[0];
  sendPasswordLink(club, find('pla1'), -1);
  sentMails()[0].subject += ' (enlace caducado)';
  sendAddressCheck(club, find('fan1'));
  sendPasswordLink(club, find('new1'));
  sendPasswordLink(club, find('new2'));
}
