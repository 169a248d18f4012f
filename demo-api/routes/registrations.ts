/*
 * Reads registrations and their requests for visitors, families and the office, and writes
 * nothing. The lists and lookups of registrations start from `mayRead`, so a caller's rights are
 * applied before the query narrows the result. The main list changes shape with its query: a
 * number with `count`, plain records by default, and registrations with their requests inside with
 * `expandRequest`.
 */
import { anyone, get, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { InscriptionRequest } from '../data/registrations.ts';
import { builders, inscriptionRecord, isOpen, mayRead, requestsOf } from '../domain/registrations.ts';
import { fieldIndexOf, tableRequest } from '../domain/requests.ts';

/**
 * Status 1, a request not filled yet, has no word here, so a filter by status cannot select it.
 */
const words: Record<string, InscriptionRequest['status']> = {
  VALIDATION_PENDING: 2,
  REJECTED: 3,
  PENDING_ASSIGNMENT_TEAM: 4,
  ACCEPTED: 5,
};

get('/clubs/:club/inscriptions', anyone, (call) => {
  const { query } = call;
  let found = db.inscriptions.filter(mayRead(call));
  if (query['id']) found = found.filter(({ id }) => listOf(query['id']).includes(id));
  if (query['active'] === 'true') found = found.filter(({ active }) => active);
  if (query['byDate'] === 'true') found = found.filter(isOpen);
  // Returns ahead of the role checks below, but counts only what the caller may read.
  if (query['count'] === 'true') return found.length;
  if (query['expandRequest'] !== 'true') {
    // The unfiltered list is for the admin area only.
    if (query['status'] === 'ALL' || !Object.keys(query).length) roles(...builders)(call);
    return found.map(inscriptionRecord);
  }
  // The office gets everyone's requests; other people get only their own.
  const { userId, requestId } = query;
  const own = call.me && [call.me.id, ...call.me.supervised];
  // With only a `requestId`, the applicant is taken from that request. An unknown id gives
  // undefined, which leads to the role check.
  const applicantId = userId ?? db.inscriptionRequests.find(({ id }) => id === requestId)?.userId;
  // Someone who passes with their own `userId` but adds another person's `requestId` gets nothing,
  // as the filter below demands both.
  if (!(applicantId && own?.includes(applicantId))) roles(...builders)(call);
  // The table needs one set of columns, built from `found[0]`, so with several registrations the
  // requests keep their plain form.
  const isForTable = query['forTable'] === 'true' && found.length === 1;
  const statuses = listOf(query['status']).map((word) => words[word]);
  const inscriptions = found.map((inscription) => ({
    ...inscriptionRecord(inscription),
    inscriptionRequest: requestsOf(inscription.id)
      .filter(
        (request) =>
          (!userId || request.userId === userId) &&
          (!requestId || request.id === requestId) &&
          (!statuses.length || statuses.includes(request.status)),
      )
      .map((request) => (isForTable ? tableRequest(request, inscription) : request)),
  }));
  if (isForTable) return { inscriptions, schemas: fieldIndexOf(found[0]) };
  // Filtering by user or request omits the registrations without a matching request.
  return {
    inscriptions: userId || requestId ? inscriptions.filter((entry) => entry.inscriptionRequest.length) : inscriptions,
  };
});

/**
 * A registration the caller may not read gives the same 404 as one that does not exist.
 */
const findInscription = (call: Call, id: string | undefined) => {
  const inscription = findOr404(db.inscriptions.filter(mayRead(call)), id, 'EINSCRIPTIONNOTEXISTS');
  return inscriptionRecord(inscription);
};
get('/clubs/:club/inscription', anyone, (call) => findInscription(call, call.query['inscriptionId']));
// Stands before the route with `:inscription`, so that a router that takes the first match does
// not read `all` as an id.
get('/clubs/:club/inscription/all', anyone, (call) =>
  db.inscriptions
    .filter(mayRead(call))
    .filter(({ id }) => listOf(call.query['ids']).includes(id))
    .map(inscriptionRecord),
);
get('/clubs/:club/inscription/:inscription', anyone, (call) => findInscription(call, call.params['inscription']));

get('/clubs/:club/inscriptionRequestCount', roles(...builders), ({ club, query }) => {
  // A client may send the text `null` for no filter, so a missing parameter gets the same value.
  const { inscriptionId = 'null' } = query;
  const own = new Set(db.inscriptions.filter(({ clubId }) => clubId === club.id).map(({ id }) => id));
  // Statuses 2 and 4 are the ones that `words` calls pending. Requests carry no club here, so they
  // are matched through the ids of its registrations.
  return db.inscriptionRequests.filter(
    (request) =>
      [2, 4].includes(request.status) &&
      own.has(request.inscriptionId) &&
      (inscriptionId === 'null' || request.inscriptionId === inscriptionId),
  ).length;
});
