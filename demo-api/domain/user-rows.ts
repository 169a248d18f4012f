/*
 * Decides which people of a club a caller may manage and builds the wide rows that the user tables
 * show for them. The roles held in the club select the visible people, and a request for named
 * people is checked against that same selection. A row joins the person with teams, positions,
 * family, documents and requests, using a family index that is built once and handed in. The
 * detailed row extends the plain one with bank and medical data, each behind its own set of roles.
 */
import type { Call } from '../core/api.ts';
import { hasMailToken } from '../core/mail.ts';
import { Refusal } from '../core/refusal.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import { positions } from '../data/catalogues.ts';
import { clubPart } from '../data/people.ts';
import { countries } from '../data/places.ts';
import { ageOf, peopleOf, userRecord } from './people.ts';
import { medicalRecordOf } from './personal-files.ts';
import { findTeam } from './teams.ts';

/** Returns the people whom the caller may manage. A coach gets only those of their own teams. */
export function peopleSeenBy({ me, club }: Pick<Call, 'me' | 'club'>): Person[] {
  // A visitor who is not signed in holds no roles and so gets an empty list.
  const held = me ? rolesIn(me, club.id) : [];
  if (held.some((code) => ['SDM', 'ADM', 'ACC', 'EDI', 'COO'].includes(code))) return peopleOf(club.id);
  if (!held.includes('COA')) return [];
  // The keys of coachIn are team ids. All member lists of each squad are merged, so a coach also
  // sees the other coaches and the coordinators of those teams.
  const squads = Object.keys(me!.coachIn).flatMap((teamId) => Object.values(db.squads[teamId] ?? {}).flat());
  return peopleOf(club.id).filter(({ id }) => squads.includes(id));
}

/** Returns the people with these ids. The call is refused unless the caller may manage every one of them. */
export function managedPeople(call: Pick<Call, 'me' | 'club'>, ids: unknown): Person[] {
  const seen = new Map(peopleSeenBy(call).map((person) => [person.id, person]));
  // Accepts nothing, one id or a list: undefined gives [], 7 gives [7]. Ids are compared as text,
  // and a repeated id returns the same person twice.
  return [ids ?? []].flat().map((id) => {
    const person = seen.get(String(id));
    if (person) return person;
    // Tells a person of the club whom the caller may not manage (403) from an id that the club
    // does not have (404).
    const exists = peopleOf(call.club.id).some((other) => other.id === String(id));
    throw exists ? new Refusal(403, 'EFORBIDDEN') : new Refusal(404, 'EUSERNOTEXISTS');
  });
}

/**
 * Gives relatives flat column names, such as user_firstName for a tutor and supervised_firstName
 * for a child.
 */
const prefixed = (prefix: string, { id, username, firstName, lastName, secondSurname }: Person) => ({
  [`${prefix}_id`]: id,
  [`${prefix}_username`]: username,
  [`${prefix}_firstName`]: firstName,
  [`${prefix}_lastName`]: lastName,
  [`${prefix}_secondSurname`]: secondSurname,
});

/** The tables identify ordinary people, clients, providers and billing profiles by number. */
export const userTypeId = ({ type }: Person): string => ({ NOR: '1', CLI: '2', PRO: '3', PEF: '5' })[type];

/** Looks up who looks after whom. A table makes it once, which keeps thousands of rows quick. */
export function families() {
  const people = new Map(db.people.map((person) => [person.id, person]));
  // The store keeps only the direction from tutor to child, so it is turned round here: a tutor of
  // two children yields two links, which are then grouped by child.
  const links = db.people.flatMap((tutor) => tutor.supervised.map((childId) => ({ tutor, childId })));
  const linksOfChild = Map.groupBy(links, ({ childId }) => childId);
  return {
    tutorsOf: ({ id }: Person) => linksOfChild.get(id)?.map(({ tutor }) => tutor) ?? [],
    // A supervised id without a person is skipped. The index is a snapshot, so build a new one
    // after people or their links change.
    childrenOf: ({ supervised }: Person) => supervised.flatMap((id) => people.get(id) ?? []),
  };
}

/** Flattens a person, their club data and their related records into a row of the user tables. */
export function userRow(person: Person, club: DemoClub, family: ReturnType<typeof families>) {
  // Teams come from the person's roles. The set makes a team held in two roles appear once, and
  // teams owned by other clubs are dropped.
  const teams = [...new Set(person.roles.flatMap((role) => role.teamRole.map(({ teamId }) => teamId)))]
    .map(findTeam)
    .filter(({ clubId }) => clubId === club.id);
  const seasonTitle = (id: string) => db.seasons.find((season) => season.id === id)!.title;
  // A team without a section, or with one that this club does not have, shows a dash.
  const sectionName = (id: string | null) => club.record.section.find((section) => section.id === id)?.name ?? '-';
  const positionsIn = (places: Record<string, { position: string | null }>) =>
    Object.entries(places).flatMap(([teamId, { position }]) => {
      const found = positions.find(({ id }) => id === position);
      const team = findTeam(teamId);
      // Skips entries without a known position, such as null, as well as teams of other clubs.
      if (!found || team.clubId !== club.id) return [];
      return [
        { position, sportPosition_code: found.code, type: found.type, code: found.code, team: team.editableName },
      ];
    });
  const documentOf = (type: string) =>
    person.documents.find((entry) => entry.identificationDocumentType === type)?.identificationDocument ?? null;
  // These values go into the row twice, under their own name and with the prefix state_, so email
  // also appears as state_email. The password is reduced to whether one is set.
  const state = {
    registrationStatus: person.registrationStatus,
    lockedStatus: person.lockedStatus,
    tokenActive: hasMailToken(person),
    minor: ageOf(person) < 16,
    password: !!person.password,
    dataProtection: person.dataProtection,
    email: person.email,
  };
  // The state is spread after the user record, so its values win where both have the same field.
  return {
    ...userRecord(person, club.id, ['role', 'club', 'address', 'cif', 'type']),
    ...state,
    ...Object.fromEntries(Object.entries(state).map(([name, value]) => [`state_${name}`, value])),
    userTypeId: userTypeId(person),
    surnames: [person.lastName, person.secondSurname].filter(Boolean).join(' '),
    userClubOne_id: person.id,
    userClubOne_verified: clubPart(person, club.id).verified,
    teams: teams.map((team) => ({
      id: team.id,
      title: `${team.editableName} (${seasonTitle(team.seasonId)}) (${sectionName(team.sectionId)})`,
      link: `/team/${team.id}/home`,
    })),
    seasons: [...new Set(teams.map(({ seasonId }) => seasonTitle(seasonId)))],
    coachPosition: positionsIn(person.coachIn),
    playerPosition: positionsIn(person.playerIn),
    Tutor: family.tutorsOf(person).map((tutor) => prefixed('user', tutor)),
    Supervised: family.childrenOf(person).map((child) => prefixed('supervised', child)),
    birthPlace_countryName: countries.find(({ id }) => id === person.birthplace)?.name ?? null,
    userNif_identificationDocument: documentOf('NIF'),
    userNie_identificationDocument: documentOf('NIE'),
    userPassport_identificationDocument: documentOf('Pasaporte'),
    userFamilyBook_identificationDocument: documentOf('Libro de familia'),
    // The tables only show whether an account is linked, so no token is sent.
    userFacebook_token: !!person.facebook,
    userTwitter_token: !!person.twitter,
    userRequests: db.inscriptionRequests
      .filter(({ userId }) => userId === person.id)
      .filter(({ inscriptionId }) =>
        db.inscriptions.some(({ id, clubId }) => id === inscriptionId && clubId === club.id),
      )
      .map(({ status }) => ({ status })),
  };
}

/** Adds the bank account, which only the club's office may read, and the medical data, which are for the sports staff. */
export function detailsRow(person: Person, club: DemoClub, me: Person, family = families()) {
  // True when the caller holds at least one of the codes in this club. An accountant (ACC)
  // therefore gets bank data but no medical data, and a coach (COA) the reverse.
  const holds = (...codes: string[]) => rolesIn(me, club.id).some((code) => codes.includes(code));
  const isOffice = holds('SDM', 'ADM', 'ACC');
  // For callers outside the office the filter matches nothing, so the field is an empty list
  // rather than missing.
  const accounts = db.bankAccounts.filter(
    ({ clubId, userId }) => isOffice && clubId === club.id && userId === person.id,
  );
  const medical = holds('SDM', 'ADM', 'COO', 'COA') ? medicalRecordOf(club.id, person.id) : undefined;
  return {
    ...userRow(person, club, family),
    userPaymentData: accounts.map(({ owner, IBAN }) => ({ owner, IBAN })),
    userMedical_allergies: medical?.allergies ?? null,
    userMedical_privatePolicy: medical?.privatePolicy ?? null,
  };
}
