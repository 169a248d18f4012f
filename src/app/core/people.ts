import { environment } from '@environments/environment';
import type { UserRecord } from './records';

export interface NameParts {
  firstName?: string | null;
  lastName?: string | null;
  secondSurname?: string | null;
}

const joinPresent = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' ');

export const surnamesOf = ({ lastName, secondSurname }: NameParts): string => joinPresent(lastName, secondSurname);

export const fullNameOf = (person: NameParts): string => joinPresent(person.firstName, surnamesOf(person));

/** The name that posts and rankings show: without the second surname, and without a first name the user name. */
export const shownNameOf = ({ firstName, lastName, username }: NameParts & { username?: string }): string =>
  joinPresent(firstName || username, lastName);

/** To those who may not know a private person, the platform sends the text "undefined" as user name, and no names. */
export const isPrivatePerson = ({ firstName, username }: NameParts & { username?: string }): boolean =>
  username === 'undefined' || !(firstName || username);

/** Drops the blanks that phones add after a suggested word. */
export function trimmedNames<T extends NameParts>(person: T): T {
  const names = (['firstName', 'lastName', 'secondSurname'] as const).flatMap((part) =>
    typeof person[part] === 'string' ? [[part, person[part].trim()]] : [],
  );
  return { ...person, ...Object.fromEntries(names) };
}

/** The platform stores a fixed address for everybody who has no e-mail. */
export const isPlaceholderEmail = (email: unknown): boolean => email === environment.placeholderEmail;

/** Returns the person's e-mail address, or "" if they have none. */
export const emailOf = ({ email }: { email?: string | null }): string =>
  isPlaceholderEmail(email) ? '' : (email ?? '');

/** Whether the platform has sent the whole record of a person, and not only what everybody may read. */
export const isWholeRecord = (person?: Partial<UserRecord> | null): boolean => person?.registrationStatus !== undefined;

/** Of somebody who has left the club meanwhile, the platform tells no more than the name. */
export const hasLeftClub = (before?: Partial<UserRecord> | null, now?: Partial<UserRecord>): boolean =>
  !!now && before?.id === now.id && isWholeRecord(before) && !isWholeRecord(now);
