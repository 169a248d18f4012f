/*
 * Takes sign-ups from visitors, families and staff. The first route works out who the applicant
 * is, checks that the registrations accept them and stores one request for each, with status 1.
 * The second finds these requests again by id and sender, checks the answers and the purchases,
 * and moves them to status 2. The two calls share nothing but `db.inscriptionRequests`. In both
 * routes the checks come before the first write, so that a refusal does not leave some requests
 * filled and others not.
 */
import { randomUUID } from 'node:crypto';
import type { ApplicantData, InscriptionData, SignUpBody } from '../../src/app/core/records/registration-forms.ts';
import { anyone, patch, post, Refusal, roles, selfOr } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { InscriptionRequest } from '../data/registrations.ts';
import { ageOf, findPerson } from '../domain/people.ts';
import { checkPurchase, storePurchase } from '../domain/purchases.ts';
import { missingAnswer, schemasOf, withFilesStored } from '../domain/registration-forms.ts';
import { admits, inscriptionsOf, isOpen, isStaff, staff } from '../domain/registrations.ts';

// A sign-up comes in two calls: the first creates incomplete requests, the second fills them.

function applicantOf(call: Call) {
  const { userId, userData } = call.body as { userId?: string; userData?: ApplicantData };
  if (userId) {
    // The guard reads the user from the path parameters, so it gets a copy of the call with the id
    // from the body put there.
    selfOr('user', ...staff)({ ...call, params: { user: userId } });
    const person = findPerson(userId)!;
    // For a known person the data comes from their record, and any `userData` in the body is
    // ignored. Picking the fields keeps the rest of the record out of the request.
    const { firstName, lastName, secondSurname, email, birthdate, gender } = person;
    return { person, userData: { firstName, lastName, secondSurname, email, birthdate, gender } };
  }
  if (!userData?.firstName || !userData.lastName || !userData.birthdate) throw new Refusal(400, 'EINVALIDUSERDATA');
  // Naming `birthdate` again gives it a type without undefined, which the check above has just
  // ruled out.
  return { userData: { ...userData, birthdate: userData.birthdate } };
}

post('/clubs/:club/inscriptions/request', anyone, (call) => {
  const { inscriptionIds, tutorOwnerId = null } = call.body;
  if (!Array.isArray(inscriptionIds) || !inscriptionIds.length) throw new Refusal(400, 'EINVALIDBODY');
  // Only staff may fix the owner in advance; the second call then keeps that owner.
  if (tutorOwnerId) roles(...staff)(call);
  const { person, userData } = applicantOf(call);
  const inscriptions = inscriptionsOf(call, inscriptionIds);
  // Staff get an empty list, so they can sign people up for closed, full or private registrations.
  // For others the whole list is checked before any request is stored.
  for (const inscription of isStaff(call) ? [] : inscriptions) {
    if (!isOpen(inscription)) throw new Refusal(400, 'EINSCRIPTIONCLOSED');
    if (inscription.notStock) throw new Refusal(409, 'ENOSTOCK');
    // An applicant without an account is judged by birthdate alone, with no roles.
    const isAdmitted = admits(inscription, person ?? { birthdate: userData.birthdate, roles: [] });
    if (inscription.private && !isAdmitted) throw new Refusal(400, 'EINSCRIPTIONPRIVATE');
  }
  // Ties together the requests of one call. The short identifier is the first group of the UUID:
  // `3f2b8c1e-...` gives `3f2b8c1e`.
  const order = randomUUID();
  return inscriptions.map(({ id: inscriptionId, forTeam }) => {
    // Taken inside the loop, after the previous request was pushed, so that two requests do not
    // get the same id.
    const id = nextId(db.inscriptionRequests);
    db.inscriptionRequests.push({
      id,
      inscriptionId,
      userId: person?.id ?? null,
      status: 1,
      createdAt: new Date().toISOString(),
      forTeam,
      inscriptionRelation: order,
      inscriptionRelationIdentifier: order.slice(0, 8),
      purchaseId: null,
      userData,
      data: {},
      playerData: {},
      auxForm: {},
      tutorData: [],
      ownerId: tutorOwnerId,
      senderId: call.me?.id ?? null,
    });
    return { id, inscriptionId };
  });
});

/** The sender may send again until the office has decided, so that a lost response costs nothing. */
function openRequest({ me }: Call, id: string): InscriptionRequest {
  // Someone who is not signed in has null here, as in the stored `senderId`, so a visitor can
  // finish a request begun without an account.
  const isOwn = (request: InscriptionRequest) => request.id === String(id) && request.senderId === (me?.id ?? null);
  const request = findOr404(db.inscriptionRequests, isOwn, 'EREQUESTNOTEXISTS');
  // Status 1 is not filled yet and 2 is sent, so both pass; from 3 on the request is closed to its
  // sender.
  if (request.status > 2) throw new Refusal(409, 'EREQUESTCLOSED');
  return request;
}

function checkAnswers(call: Call, requests: InscriptionRequest[], data: InscriptionData): void {
  // One schema is made for all the requests together, as one set of answers fills them all.
  const schemas = schemasOf(
    inscriptionsOf(
      call,
      requests.map(({ inscriptionId }) => inscriptionId),
    ),
  );
  for (const form of ['zaldekForm', 'playerForm', 'auxForm'] as const) {
    const field = missingAnswer(schemas[form], data[form]);
    if (field) throw new Refusal(400, 'EMISSINGFIELD', { field });
  }
  const isTicked = (id: string) =>
    data.checkForms?.some((answer) => answer.inscriptionCheckFormId === id && answer.checked);
  // The general acceptance is needed even when no condition is attached. An answer with `checked:
  // false` counts as missing, but only for required conditions.
  if (!data.conditionsAccepted || schemas.inscriptionCheckForms.some(({ id, required }) => required && !isTicked(id))) {
    throw new Refusal(400, 'ECONDITIONSNOTACCEPTED');
  }
  // At 17, with a `tutorNumber` of 2, one tutor is too few; from 18 on none is needed.
  const needsTutors = ageOf({ birthdate: requests[0].userData.birthdate ?? null }) < 18;
  if (needsTutors && (data.tutorData?.length ?? 0) < schemas.tutorNumber) throw new Refusal(400, 'ETUTORNUMBER');
  // Nobody may make a stranger pay.
  const payer = data.tutorData?.find(({ owner }) => owner)?.userId;
  if (payer && payer !== call.me?.id) roles(...staff)(call);
}

patch('/clubs/:club/shop/inscriptions/requests', anyone, (call) => {
  const { inscriptionData: data, purchaseData } = call.body as Partial<SignUpBody>;
  if (!data?.inscriptionRequestIds?.length) throw new Refusal(400, 'EINVALIDBODY');
  const requests = data.inscriptionRequestIds.map((id) => openRequest(call, id));
  // Purchases belong to requests by position. A missing one becomes an empty object, so
  // `checkPurchase` still gets to refuse it where a product is mandatory.
  const purchaseAt = (index: number) => purchaseData?.purchases?.[index] ?? {};
  checkAnswers(call, requests, data);
  requests.forEach((request, index) => checkPurchase(request, purchaseAt(index), isStaff(call)));

  const { userId, senderId = null } = requests[0];
  // Uploads are stored once for the whole sign-up, under the user and the sender of the first
  // request.
  const stored = withFilesStored(data, { clubId: call.club.id, userId, senderId });
  const owner = data.tutorData?.find(({ owner }) => owner);
  for (const [index, request] of requests.entries()) {
    // Cloned in each round, or the requests would share their answers and an edit to one would
    // show in the others.
    const { zaldekForm = {}, playerForm = {}, auxForm = {}, tutorData = [], checkForms = [] } = structuredClone(stored);
    Object.assign(request, { status: 2, data: zaldekForm, playerData: playerForm, auxForm, tutorData });
    request.inscriptionRequestCheckForm = checkForms;
    // An owner that is already set stays. Otherwise it is the tutor marked as owner, null if that
    // tutor has no account, and the applicant only when no tutor is marked.
    request.ownerId ??= owner ? (owner.userId ?? null) : userId;
    storePurchase(request, purchaseAt(index));
  }
  return { success: true };
});
