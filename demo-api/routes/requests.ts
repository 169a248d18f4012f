/*
 * Shows registration requests to the office and to families, and lets the office edit or reject
 * them and change their purchases. Requests hold their own answers, while title and season come
 * from the inscription, so the reading routes join the two. The requests of one order are also
 * served merged into a single record. Changes are written straight into the stored request
 * objects, so the next read shows them.
 */
import type { JoinedInscriptionData } from '../../src/app/core/records/registrations.ts';
import { del, get, patch, roles, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { db } from '../core/store.ts';
import { lookupModel, tableModel } from '../core/tables.ts';
import type { InscriptionRequest } from '../data/registrations.ts';
import { checkPurchase, storePurchase } from '../domain/purchases.ts';
import { schemasOf, withFilesStored } from '../domain/registration-forms.ts';
import { builders, inscriptionRecord, inscriptionsOf, productOf, requestsOf, staff } from '../domain/registrations.ts';
import {
  fieldIndexOf,
  findRequests,
  inscriptionOf,
  purchaseOf,
  requestsInPath,
  requestsOfClub,
  tableRequest,
  tutorsOf,
} from '../domain/requests.ts';

// The name and birthdate come from the answers in `userData` rather than from a person, since a
// request can exist before its applicant has a record. The whole request travels along under
// `data`.
tableModel('InscriptionRequest', {
  right: roles(...builders),
  // `toSorted` works on a copy, so the list it was given keeps its order. The newest request comes
  // first.
  rows: ({ club }) =>
    requestsOfClub(club.id)
      .toSorted((a, b) => b.createdAt.localeCompare(a.createdAt))
      .map((request) => {
        const { id, userId, inscriptionId, status, createdAt, userData } = request;
        const { seasonId, title } = inscriptionOf(request);
        // Leaves out missing parts, so Iria Bouzas without a second surname gets no trailing
        // space.
        const fullName = [userData['firstName'], userData['lastName'], userData['secondSurname']]
          .filter(Boolean)
          .join(' ');
        const applicant = { fullName, birthdate: userData['birthdate'] };
        return {
          id,
          userId,
          inscriptionId,
          seasonId,
          status,
          createdAt,
          ...applicant,
          inscription_title: title,
          data: request,
        };
      }),
  keys: { 'id-1': ({ id }) => id, 'id-2': ({ id }) => id, 'id-3': ({ id }) => id },
  choices: ['status'],
});

lookupModel('Inscription', {
  right: roles(...builders),
  rows: ({ club }) =>
    db.inscriptions.filter(({ clubId }) => clubId === club.id).map(({ id, title }) => ({ id, title })),
});

get('/clubs/:club/inscriptionOneAdmin', roles('ADM'), (call) => {
  // `inscriptionsOf` works on a list, so the single id is wrapped and the first result taken.
  const [inscription] = inscriptionsOf(call, [call.query['id']]);
  const inscriptionRequest = requestsOf(inscription.id).map((request) => tableRequest(request, inscription));
  return {
    inscriptions: [{ ...inscriptionRecord(inscription), inscriptionRequest }],
    schemas: fieldIndexOf(inscription),
  };
});

// An unknown relation gives an empty list, not a 404.
get('/clubs/:club/inscriptionData/request/:relation', roles(...builders), ({ club, params }) =>
  requestsOfClub(club.id)
    .filter(({ inscriptionRelation }) => inscriptionRelation === params['relation'])
    .map((request) => {
      const { id, title } = inscriptionOf(request);
      return { id: request.id, status: request.status, inscription: { id, title } };
    }),
);

/** The requests of one order share their applicant and their answers. People may read their own family's. */
function joined(call: Call): JoinedInscriptionData {
  const requests = findRequests(call.club.id, call.query['requestsIds']);
  const family: (string | null)[] = [call.me!.id, ...call.me!.supervised];
  // One request from outside the family is enough to demand a builder's role, and the role check
  // then throws for anyone else. A request that has no person yet has a null `userId`, which is
  // never in the family.
  if (!requests.every(({ userId }) => family.includes(userId))) roles(...builders)(call);
  // The shared values are read from the first request alone.
  const [first] = requests;
  const { status, userId, ownerId = null, userData, data, playerData, inscriptionRequestCheckForm = [] } = first;
  const inscriptions = requests.map(inscriptionOf);
  // The lists follow the order of `requests`, so index 1 of `inscriptions`, `purchase`,
  // `productIds` and `forTeamArr` belongs to the second id. The auxiliary forms are merged
  // instead, and a later request wins where two answer the same field. A product id comes from the
  // purchase made, or else from the inscription's product, or else is null.
  return {
    id: requests.map(({ id }) => id),
    ...{ status, userId, ownerId, userData, data, playerData, inscriptionRequestCheckForm },
    auxForm: Object.assign({}, ...requests.map(({ auxForm }) => auxForm)),
    seasonId: inscriptions[0].seasonId,
    tutorData: tutorsOf(first, call.club.id),
    inscriptions: inscriptions.map(inscriptionRecord),
    purchase: requests.map(purchaseOf),
    productIds: requests.map(
      (request) => purchaseOf(request)?.productId ?? productOf(request.inscriptionId)?.id ?? null,
    ),
    inscriptionCheckForms: schemasOf(inscriptions).inscriptionCheckForms,
    forTeamArr: inscriptions.map(({ forTeam }) => forTeam),
  };
}
get('/clubs/:club/inscriptionData/validation/joined', roles(...builders), joined);
// Same handler with a wider guard: here the family check inside `joined` decides who may read,
// while the route above turns others away beforehand.
get('/clubs/:club/inscriptionData/validation/joinedAll', signedIn, joined);

patch('/clubs/:club/inscription/:inscriptions/request/:requests/edit', roles(...staff), (call) => {
  // Takes requests of status 5, the one that team assignment sets.
  for (const request of requestsInPath(call, 5)) {
    const owner = { clubId: call.club.id, userId: request.userId, senderId: call.me!.id };
    const { zaldekForm = {}, playerForm = {}, auxForm = {} } = withFilesStored(call.body, owner);
    // Replaces all three forms as a whole. One that the body leaves out becomes empty and loses
    // its earlier answers, so a caller has to send the three together.
    Object.assign(request, { data: zaldekForm, playerData: playerForm, auxForm });
  }
  return { success: true };
});

// The request is kept and marked with status 3 instead of being removed. Statuses 4 and 5 are not
// among those passed, so a validated request cannot be rejected here.
del('/clubs/:club/inscription/:inscriptions/request/:requests', roles(...staff), (call) => {
  // Rejecting again changes nothing, so that a partly failed batch can be repeated.
  for (const request of requestsInPath(call, 1, 2, 3)) request.status = 3;
  return { success: true };
});

patch('/clubs/:club/shop/:purchase/edit', roles(...staff), ({ club, params, body }) => {
  // Requests have no route id here; the purchase leads to the one that made it.
  const isBuyer = ({ purchaseId }: InscriptionRequest) => purchaseId === params['purchase'];
  const request = findOr404(requestsOfClub(club.id), isBuyer, 'EPURCHASENOTEXISTS');
  // The body carries a list, but its first entry is the one used. It is checked before it is
  // stored, so a refusal leaves the earlier purchase as it was.
  const purchase = body.purchases?.[0] ?? {};
  checkPurchase(request, purchase, true);
  storePurchase(request, purchase);
  return { success: true };
});
