import type { PermissionCode } from '../../src/app/core/records/users.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import type { PermittedRole } from '../data/clubs.ts';

/** Finds a person by id or user name. */
export const findPerson = (idOrUsername: unknown): Person | undefined =>
  db.people.find(({ id, username }) => id === String(idOrUsername) || username === idOrUsername);

export const belongsTo = (person: Person, clubId: string): boolean =>
  person.clubs.some((part) => part.clubId === clubId);

/** Whether somebody is named in a request that the club has not decided on. They may belong to other clubs only. */
export function appliesTo({ id }: Person, clubId: string): boolean {
  const own = new Set(db.inscriptions.filter((entry) => entry.clubId === clubId).map((entry) => entry.id));
  return db.inscriptionRequests.some(
    ({ inscriptionId, status, userId, ownerId, tutorData }) =>
      own.has(inscriptionId) && status < 3 && [userId, ownerId, ...tutorData.map((tutor) => tutor.userId)].includes(id),
  );
}

export const peopleOf = (clubId: string): Person[] => db.people.filter((person) => belongsTo(person, clubId));

/** Returns the age in full years. A person without a birth date counts as an adult. */
export function ageOf({ birthdate }: Pick<Person, 'birthdate'>): number {
  if (!birthdate) return 18;
  const today = new Date().toISOString().slice(0, 10);
  return Number(today.slice(0, 4)) - Number(birthdate.slice(0, 4)) - Number(today.slice(5) < birthdate.slice(5));
}

/** The account of a child under 14 must be activated by a guardian. */
export const isChild = (person: Person): boolean => ageOf(person) < 14;

const staff = ['ADM', 'ACC', 'EDI', 'COO', 'COA'];

/** Private data is readable by the person, their guardian and the staff of their clubs. */
export function readsPrivate(me: Person | null, person: Person, clubId: string | undefined): boolean {
  if (!me) return false;
  if (me === person || me.supervised.includes(person.id)) return true;
  if (rolesIn(me, clubId).includes('SDM')) return true;
  // A call that names no club is judged by all of the person's clubs.
  const clubs = person.clubs.filter((part) => clubId === undefined || part.clubId === clubId);
  return clubs.some((part) => rolesIn(me, part.clubId).some((code) => staff.includes(code)));
}

/** Returns the fields that lists show. Outsiders do not get the name of a private profile. */
export function briefUser(person: Person, me: Person | null, clubId: string | undefined) {
  const { id, username, firstName, lastName, secondSurname, birthdate, dataPrivacy } = person;
  if (dataPrivacy && !readsPrivate(me, person, clubId)) return { id, username: 'undefined', dataPrivacy };
  return { id, username, firstName, lastName, secondSurname, birthdate, dataPrivacy };
}

type Part = (person: Person, clubId: string | undefined) => Record<string, unknown>;

/** The parts of a user record that callers name in `expands`. */
const parts: Record<string, Part> = {
  role: (person, clubId) => ({
    userRole: person.roles.filter((role) => role.clubId === clubId).map(({ code }) => ({ role_code: code, clubId })),
  }),
  club: (person, clubId) => ({ userClub: person.clubs.filter((part) => part.clubId === clubId) }),
  documentation: (person) => ({ userDocumentation: person.documents }),
  address: (person) => ({ userAddress: person.addresses }),
  cif: (person) => ({ userCif: person.cif.map((cif) => ({ cif })) }),
  type: (person) => ({ userType: { type: person.type } }),
};

/** Registers an `expands` part: `addUserPart('paymentData', (person, clubId) => ({ userPaymentData: … }))`. */
export function addUserPart(name: string, part: Part): void {
  parts[name] = part;
}

/** Returns the full user record, including private data. The caller must check who may read it. */
export function userRecord(person: Person, clubId: string | undefined, expands: string[] = []) {
  const { id, username, firstName, lastName, secondSurname, email, birthdate, gender, birthplace } = person;
  const { textBirthplace, civilState, dataPrivacy, dataProtection, registrationStatus, lockedStatus } = person;
  const expanded = expands.map((name) => parts[name]?.(person, clubId));
  return Object.assign(
    { id, username, firstName, lastName, secondSurname, email, birthdate, gender, birthplace, textBirthplace },
    { civilState, dataPrivacy, dataProtection, registrationStatus, lockedStatus, lastLogin: person.lastLogin },
    socialData(person),
    ...expanded,
  );
}

/** Returns the biography and social links of a public profile. */
export function socialData(person: Person) {
  const { biography, twitter, facebook, instagram, tittok, youtube, twitch, linkedin } = person;
  return { biography, twitter, facebook, instagram, tittok, youtube, twitch, linkedin };
}

export const permissionCodes: PermissionCode[] = ['PUB', 'COM', 'NTF'];

/** Returns a person's own permissions in a club and those of their roles. Their own take precedence. */
export function permissionsIn(person: Person, club: DemoClub | undefined) {
  const held = rolesIn(person, club?.id);
  const granted = (code: PermissionCode) =>
    held.some((role) => role === 'SDM' || role === 'ADM' || !!club?.permissions[code][role as PermittedRole]);
  return {
    user: (club && person.permissions[club.id]) ?? {},
    role: Object.fromEntries(permissionCodes.map((code) => [code, granted(code)])) as Record<PermissionCode, boolean>,
  };
}

/** A session also holds a role for the teams that the person follows, in each club that has any of them. */
export function sessionRoles(person: Person): Person['roles'] {
  const followed = db.teams.filter(({ id }) => person.favouriteTeams.includes(id));
  const clubIds = [...new Set(followed.map(({ clubId }) => clubId))];
  const favourites = clubIds.map((clubId) => ({
    ...{ id: `${person.id}TFN${clubId}`, code: 'TFN' as const, clubId, club: { id: clubId } },
    teamRole: followed.flatMap((team) => (team.clubId === clubId ? { teamId: team.id } : [])),
  }));
  return [...person.roles, ...favourites];
}

/** Returns the signed-in person as the client's session stores them. */
export const meRecord = (person: Person, club: DemoClub | undefined) => ({
  ...userRecord(person, club?.id, ['role', 'club', 'type']),
  roles: sessionRoles(person),
  permissions: permissionsIn(person, club),
});
