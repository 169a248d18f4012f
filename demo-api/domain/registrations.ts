/*
 * Answers questions about registrations: who may see one, whether it is open, and how many
 * requests it has. mayRead combines the club, the caller's roles and the entry rules of admits.
 * inscriptionRecord adds request counts to the stored data, and the numeric request states are
 * grouped there. The functions read from db and change nothing.
 */
import type { InscriptionRecord } from '../../src/app/core/records/registrations.ts';
import type { Call } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import type { Inscription } from '../data/registrations.ts';

export const staff = ['ADM', 'ACC'];
/** Editors build registrations too. */
export const builders = [...staff, 'EDI'];
const isBuilder = ({ me, club }: Call) => !!me && rolesIn(me, club.id).some((code) => builders.includes(code));
export const isStaff = ({ me, club }: Call) =>
  !!me && rolesIn(me, club.id).some((code) => ['SDM', ...staff].includes(code));

/** A private registration checks birth year, role and team, each only if it lists any. */
export function admits(
  { privateData: { dates, roles: codes, teams } }: Inscription,
  person: Pick<Person, 'birthdate' | 'roles'>,
): boolean {
  // Without a birthdate the year is NaN and fails each comparison, so a registration that lists
  // years does not admit the person. An open end is filled in: a minimum of 2010 alone admits 2010
  // to 9999.
  const year = Number(person.birthdate?.slice(0, 4));
  return (
    (!dates.length || dates.some(({ min, max }) => year >= (min ?? 0) && year <= (max ?? 9999))) &&
    (!codes.length || person.roles.some(({ code }) => codes.includes(code))) &&
    (!teams.length || person.roles.some(({ teamRole }) => teamRole.some(({ teamId }) => teams.includes(teamId))))
  );
}

/** Private registrations are visible only to eligible people and their guardians. */
export const mayRead = (call: Call) => (inscription: Inscription) => {
  // The club is compared first, so not even staff can read another club's registration through
  // this call.
  if (inscription.clubId !== call.club.id) return false;
  if (!inscription.private || isStaff(call) || isBuilder(call)) return true;
  // Without a signed-in user this list is empty and a private registration stays hidden. One
  // eligible person in the family is enough.
  const family = db.people.filter(({ id }) => id === call.me?.id || call.me?.supervised.includes(id));
  return family.some((person) => admits(inscription, person));
};

/**
 * A missing date sets no limit, and both ends are inclusive. The stored dates are UTC ISO strings,
 * so they compare correctly as text.
 */
export const isOpen = ({ initialDate, finalDate }: Inscription) => {
  const now = new Date().toISOString();
  return (!initialDate || initialDate <= now) && (!finalDate || finalDate >= now);
};

export const requestsOf = (id: string) => db.inscriptionRequests.filter(({ inscriptionId }) => inscriptionId === id);
/**
 * Leaves out clubId and counts anew on each call. Requests in states 2, 4, 5 and 1 give two
 * pending, one validated and a total of three, because state 1 is not counted.
 */
export function inscriptionRecord(inscription: Inscription): InscriptionRecord {
  const { clubId: _clubId, ...shown } = inscription;
  const count = (...statuses: number[]) =>
    requestsOf(inscription.id).filter(({ status }) => statuses.includes(status)).length;
  return {
    ...shown,
    pendingRequest: count(2, 4),
    validatedRequest: count(5),
    rejectedRequest: count(3),
    inscriptionRequestCount: count(2, 3, 4, 5),
  };
}

/** Returns the club's registrations with these ids, in their order. One that is missing ends the call with 404. */
export const inscriptionsOf = ({ club }: Call, ids: readonly unknown[]): Inscription[] =>
  ids.map((id) =>
    findOr404(db.inscriptions, (entry) => entry.id === String(id) && entry.clubId === club.id, 'EINSCRIPTIONNOTEXISTS'),
  );

export const productOf = (inscriptionId: string) =>
  db.products.find((product) => product.inscriptionId === inscriptionId);
