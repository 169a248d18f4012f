/*
 * Finds sign-up requests and prepares them for display. A request is tied to a club only through
 * its registration, so lookups first narrow the requests to those of the club's registrations.
 * tableRequest then joins a request with its teams, tutors, product and purchase. fieldIndexOf
 * flattens the forms that schemasOf builds into a single list of fields.
 */
import type { PathObject } from '../../src/app/core/records/registration-forms.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf } from '../core/records.ts';
import { Refusal } from '../core/refusal.ts';
import { db } from '../core/store.ts';
import { isPathObject } from '../data/base-schemas.ts';
import { clubPart } from '../data/people.ts';
import type { Inscription, InscriptionRequest } from '../data/registrations.ts';
import { findPerson } from './people.ts';
import { schemasOf } from './registration-forms.ts';
import { productOf } from './registrations.ts';

export const inscriptionOf = ({ inscriptionId }: InscriptionRequest): Inscription =>
  findOr404(db.inscriptions, inscriptionId, 'EINSCRIPTIONNOTEXISTS');

export function requestsOfClub(clubId: string): InscriptionRequest[] {
  // A set keeps the test for each request cheap, however many registrations the club has.
  const own = new Set(db.inscriptions.filter((entry) => entry.clubId === clubId).map(({ id }) => id));
  return db.inscriptionRequests.filter(({ inscriptionId }) => own.has(inscriptionId));
}

/** Returns the club's requests with these comma-separated ids, in their order. */
export function findRequests(clubId: string, ids: string | undefined): InscriptionRequest[] {
  // An id of another club's request is missing from this list and is refused with the same code as
  // an unknown id.
  const own = requestsOfClub(clubId);
  // An empty or absent list is refused, so a caller that gets an answer has at least one request
  // to work with.
  if (!listOf(ids).length) throw new Refusal(400, 'EINVALIDREQUEST');
  return listOf(ids).map((id) => findOr404(own, id, 'EREQUESTNOTEXISTS'));
}

/** Returns the requests that the path names. Each must belong to a registration of the path and be in one of the states. */
export function requestsInPath({ club, params }: Call, ...states: number[]): InscriptionRequest[] {
  const requests = findRequests(club.id, params['requests']);
  const inscriptionIds = listOf(params['inscriptions']);
  // A wrong registration is reported before a wrong state. If only states 2 and 4 are accepted,
  // one request in state 5 refuses the whole call with 409.
  if (requests.some(({ inscriptionId }) => !inscriptionIds.includes(inscriptionId)))
    throw new Refusal(404, 'EREQUESTNOTEXISTS');
  if (requests.some(({ status }) => !states.includes(status))) throw new Refusal(409, 'EREQUESTCLOSED');
  return requests;
}

export const purchaseOf = ({ purchaseId }: InscriptionRequest) =>
  db.inscriptionPurchases.find(({ id }) => id === purchaseId) ?? null;

/** A tutor who is a user is stored by their id alone, so their data come from their account. */
export function tutorsOf(request: InscriptionRequest, clubId: string) {
  return request.tutorData.map((tutor, position) => {
    // The id is made from the request and the tutor's place in its list: the first tutor of
    // request 12 gets 120. It therefore depends on the order of the tutors.
    const ids = { id: `${request.id}${position}`, requestId: request.id };
    const person = tutor.userId ? findPerson(tutor.userId) : undefined;
    // Covers tutors without an id as well as ids that match nobody; both are shown as the request
    // stored them.
    if (!person) return { ...ids, ...tutor };
    const { firstName, lastName, secondSurname, birthdate, email, gender } = person;
    const { phone1, phone2, phone3, member, memberNumber } = clubPart(person, clubId);
    // The account's data come after the stored tutor, so they replace any userData or userClub
    // kept in the request.
    return {
      ...ids,
      ...tutor,
      userData: { firstName, lastName, secondSurname, birthdate, email, gender },
      userClub: { phone1, phone2, phone3, member, memberNumber },
    };
  });
}

/** A request as the advanced table reads it. */
export function tableRequest(request: InscriptionRequest, { clubId, seasonId }: Inscription) {
  // A request without a user, or whose user is not found or plays nowhere, ends up with no teams
  // instead of failing.
  const teamIds = Object.keys((request.userId && findPerson(request.userId)?.playerIn) || {});
  // Only teams from the registration's own season are listed, so a player's teams of other seasons
  // do not appear.
  const teams = db.teams
    .filter((team) => teamIds.includes(team.id) && team.seasonId === seasonId)
    .map(({ id, editableName, name }) => ({ id, title: editableName || name, link: `/team/${id}` }));
  return {
    ...request,
    userData: { ...request.userData, teams },
    tutorData: tutorsOf(request, clubId),
    product: productOf(request.inscriptionId) ?? null,
    purchase: purchaseOf(request),
  };
}

/** Lists the fields of a registration's forms under their paths. The equipment stays one entry. */
export function fieldIndexOf(inscription: Inscription): Record<string, unknown> {
  // Each level adds its name to the prefix: phone1 inside UserClub of the zaldekForm is listed as
  // zaldekForm_UserClub_phone1. Nested objects leave no entry of their own, apart from equipment,
  // which is not descended into.
  const entriesOf = (prefix: string, { properties }: PathObject): [string, unknown][] =>
    Object.entries(properties).flatMap(([name, entry]): [string, unknown][] =>
      isPathObject(entry) && name !== 'equipment'
        ? entriesOf(`${prefix}_${name}`, entry)
        : [[`${prefix}_${name}`, entry]],
    );
  // Passing a single registration reuses the merging code, and its forms come out with the same
  // fields they were stored with.
  const schemas = schemasOf([inscription]);
  const forms = ['zaldekForm', 'playerForm', 'auxForm'] as const;
  return Object.fromEntries(forms.flatMap((form) => entriesOf(form, schemas[form])));
}
