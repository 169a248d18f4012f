import { dayOf, yearsBetween } from '@core/days/dates';
import { emailOf, surnamesOf } from '@core/people';
import type { NameParts } from '@core/people';
import type { ApplicantData, Day, Id, ValidationResult } from '@core/records';
import { haveSameName } from '@shared/people/same-name';
import { plainText } from '@shared/text/plain-text';

type ClubUser = NameParts & {
  id: Id;
  username?: string;
  email?: string | null;
  birthdate?: Day | null;
  userTypeId?: Id;
};

export interface CandidateRow {
  id: Id;
  firstName: string;
  lastName: string;
  birthdate: Day | null;
  username?: string;
  email: string;
  /** Seems to be the person who is looked for. */
  isLikely?: boolean;
}

const personType = '1';

export function candidateRow(user: ClubUser): CandidateRow {
  const { id, firstName, birthdate = null, username } = user;
  return { id, firstName: firstName ?? '', lastName: surnamesOf(user), birthdate, username, email: emailOf(user) };
}

/** Older requests hold the birth date as day/month/year. */
export const storedBirthdate = (birthdate: string): Day => birthdate.split('/').reverse().join('-');

export function applicantCandidates(users: readonly ClubUser[], birthdate?: string | null): CandidateRow[] {
  const day = birthdate && storedBirthdate(birthdate);
  return users.filter((user) => day && (user.birthdate === day || user.birthdate === birthdate)).map(candidateRow);
}

/** A tutor is a person of age, and not the applicant. */
export function tutorCandidates(
  users: readonly ClubUser[],
  birthdate: Day | null | undefined,
  applicantId?: Id | null,
  today = dayOf(new Date()),
): CandidateRow[] {
  if (!birthdate || yearsBetween(birthdate, today) < 18) return [];
  return users
    .filter((user) => user.birthdate === birthdate && user.userTypeId === personType)
    .filter(({ id }) => id !== applicantId)
    .map(candidateRow);
}

/** Whether an account has an address that came with a request, or none. Otherwise it may belong to a stranger. */
export function hasSentAddress(account: Pick<ClubUser, 'email'>, sentAddresses: readonly string[]): boolean {
  const sent = sentAddresses.filter(Boolean).map((address) => address.toLowerCase());
  const email = emailOf(account).toLowerCase();
  return !email || !sent.length || sent.includes(email);
}

/**
 * Marks those who have the person's name, too. Some people are in a club twice, and anybody can open an account in the name
 * of a child or a parent. So whoever is the child's tutor already comes before others of that name, and otherwise the account
 * must have an address that came with the request, or none.
 */
export function withLikely(
  rows: readonly CandidateRow[],
  person: ApplicantData,
  sentAddresses: readonly string[],
  isTutor: (row: CandidateRow) => boolean = () => false,
): CandidateRow[] {
  const namesakes = rows.filter((row) => haveSameName(row, person));
  const likely = namesakes.some(isTutor)
    ? namesakes.filter(isTutor)
    : namesakes.filter((row) => hasSentAddress(row, sentAddresses));
  return rows.map((row) => ({ ...row, isLikely: likely.includes(row) }));
}

/**
 * Whether a new person seems to be this user. Children are signed up with a short first name, and surnames are mistyped, so
 * whoever was born on the same day needs only similar surnames. Birth dates are mistyped, too, and the club does not know all
 * of them, so somebody with the same name may also have the same address. Two surnames that are both the same are enough.
 */
export function seemsToBe(user: ClubUser, person: ApplicantData): boolean {
  if (user.userTypeId !== personType) return false;
  const isSameDay = !!user.birthdate && user.birthdate === storedBirthdate(person.birthdate ?? '');
  if (!haveSameName(user, person)) return isSameDay && haveSimilarSurnames(user, person);
  const email = emailOf(person).toLowerCase();
  if (user.secondSurname && person.secondSurname) return true;
  return isSameDay || !user.birthdate || (!!email && emailOf(user).toLowerCase() === email);
}

/** A second surname that only one of them has makes no difference, and people write them in either order. */
function haveSimilarSurnames(...people: [NameParts, NameParts]): boolean {
  const [one, other] = people.map((person) =>
    plainText(surnamesOf(person))
      .replace(/['’]/g, '')
      .split(/[\s-]+/),
  );
  return [other, other.toReversed()].some((words) =>
    one.every((word, i) => !words[i] || changesBetween(word, words[i]) <= (word.length > 6 ? 2 : 1)),
  );
}

/** Counts the letters that must be added, left out or replaced to make one word of the other. */
function changesBetween(one: string, other: string): number {
  let row = [...other, ''].map((_, i) => i);
  for (const [i, letter] of [...one].entries()) {
    const next = [i + 1];
    for (const [j, wanted] of [...other].entries())
      next.push(Math.min(row[j + 1] + 1, next[j] + 1, row[j] + Number(letter !== wanted)));
    row = next;
  }
  return row[other.length];
}

/** Returns the first person whom a validation would create although they may be one of these users. */
export function firstKnown(
  { userId, userData, tutorData }: ValidationResult,
  users: readonly ClubUser[],
): { tutor?: number; candidates: CandidateRow[] } | undefined {
  const tutors = tutorData.map((tutor, position) => ({
    tutor: position,
    candidates: tutor.userId ? [] : tutorCandidates(users, tutor.userData?.birthdate, userId),
  }));
  return [{ candidates: userId ? [] : applicantCandidates(users, userData?.birthdate) }, ...tutors].find(
    ({ candidates }) => candidates.length,
  );
}
