/*
 * Serves a person's private data within a club: identity files, medical data, bank details,
 * payment mandates and notice settings. Most routes turn the club and user of the path into one
 * owner pair, which filters the store's lists or marks new entries. Access is decided before the
 * handler runs, except for identity files, where the handler must first find out whose file it is.
 * Two parts are registered through `addUserPart` instead of having a route of their own to read
 * them.
 */
import type { NotificationPreference } from '../../src/app/core/records/users.ts';
import { del, get, patch, post, Refusal, roles, selfOr, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import { fileOf } from '../core/uploads.ts';
import { bankAccountOf } from '../domain/accounting.ts';
import { addUserPart, findPerson, readsPrivate } from '../domain/people.ts';
import { medicalRecordOf, storedDocument } from '../domain/personal-files.ts';

const ownerOf = ({ club, params }: Call) => ({ clubId: club.id, userId: findPerson(params['user'])!.id });
/**
 * Looks the owner up once and returns a predicate for filtering. Both ids must match, because the
 * same person can have entries at several clubs.
 */
const belongsToOwner = (call: Call) => {
  const owner = ownerOf(call);
  return ({ clubId, userId }: typeof owner) => clubId === owner.clubId && userId === owner.userId;
};

// Identity and medical files

get('/documentation/:file', signedIn, ({ me, params }) => {
  // The path names only the file, so the owner comes from the stored entry. An unknown name is
  // refused before any access check, and a signed-in user without access gets 403.
  const { userId, file } = findOr404(db.privateFiles, ({ name }) => name === params['file'], 'EFILENOTEXISTS');
  if (!readsPrivate(me, findPerson(userId)!, undefined)) throw new Refusal(403, 'EFORBIDDEN');
  return fileOf(file);
});

// Medical data

const medicalFields = [
  'observations',
  'injuries',
  'allergies',
  'nutrition',
  'psicology',
  'reconDate',
  'finalReconDate',
  'privatePolicy',
  'sanitaryDocument',
];

addUserPart('extraMedical', ({ id, documents }, clubId) => ({
  userMedical: {
    ...medicalRecordOf(clubId, id),
    document: documents.find((entry) => entry.identificationDocumentType === 'MED'),
  },
}));

patch('/clubs/:club/users/:user/medical', selfOr('user', 'ADM', 'COO', 'COA'), (call) => {
  const person = findPerson(call.params['user'])!;
  const { document: sent } = call.body;
  // A first save has no record to change, so one holding just the owner pair is added. The
  // `Object.assign` below needs it as its target.
  if (!medicalRecordOf(call.club.id, person.id)) db.medicalRecords.push(ownerOf(call));
  // Only listed fields are copied, so a body cannot overwrite `clubId` or `userId`. Fields left
  // out keep their stored value, and `document` is handled separately below.
  const changes = Object.entries(call.body).filter(([field]) => medicalFields.includes(field));
  Object.assign(medicalRecordOf(call.club.id, person.id)!, Object.fromEntries(changes));
  if (!sent) return {};

  const data = {
    identificationDocument: sent.identificationDocument,
    imageDocument: storedDocument(person, sent.imageDocument),
  };
  // The id "-1" stands for a document that is not stored yet. Any other id must belong to this
  // person's own documents, and only the two fields in `data` change.
  if (String(sent.id) !== '-1') Object.assign(findOr404(person.documents, String(sent.id), 'EDOCUMENTNOTEXISTS'), data);
  else
    person.documents.push({
      ...data,
      id: nextId(person.documents),
      identificationDocumentType: 'MED',
      imageDocumentAux: null,
    });
  return {};
});

// Bank account and mandates

const payerOrOffice = selfOr('user', 'ADM', 'ACC');

addUserPart('paymentData', ({ id }, clubId = '') => {
  // A person without an account, or with an empty IBAN, gets an empty list rather than an entry
  // with blank fields.
  const { owner, IBAN, ownerIdentificationDocument } = bankAccountOf(clubId, id) ?? {};
  return { userPaymentData: IBAN ? [{ owner, IBAN, ownerIdentificationDocument }] : [] };
});

del('/clubs/:club/users/:user/iban', payerOrOffice, (call) => {
  db.bankAccounts = db.bankAccounts.filter((account) => !belongsToOwner(call)(account));
  return {};
});

get('/clubs/:club/users_sepa/:user', payerOrOffice, (call) =>
  db.mandates.filter(belongsToOwner(call)).map(({ id, title }) => ({ id, title })),
);

post('/clubs/:club/users_sepa/:user', payerOrOffice, (call) => {
  fileOf(call.body.file);
  const mandate = { id: nextId(db.mandates), title: String(call.body.name) };
  db.mandates.push({ ...mandate, ...ownerOf(call), file: call.body.file });
  return mandate;
});

get('/clubs/:club/user/:user/users_sepa/document/:document', payerOrOffice, (call) =>
  fileOf(findOr404(db.mandates.filter(belongsToOwner(call)), call.params['document'], 'EDOCUMENTNOTEXISTS').file),
);

del('/clubs/:club/users_sepa/:document', roles('ADM', 'ACC'), ({ club, params }) => {
  // The path names no user, so the club is compared here. Without that, staff of one club could
  // delete another club's mandate by its id.
  const found = findOr404(
    db.mandates,
    ({ id, clubId }) => id === params['document'] && clubId === club.id,
    'EDOCUMENTNOTEXISTS',
  );
  db.mandates = db.mandates.filter((mandate) => mandate !== found);
  return {};
});

// Notices. Only what a person has turned off is kept and listed.

get('/clubs/:club/users/:user/notifications', selfOr('user', 'ADM'), (call) =>
  db.noticeOptOuts.filter(belongsToOwner(call)).map(({ type, section }) => ({ type, section, active: true })),
);

post('/clubs/:club/users/:user/notifications', selfOr('user', 'ADM'), (call) => {
  if (!Array.isArray(call.body)) throw new Refusal(400, 'EINVALIDNOTIFICATIONS');
  const optOuts = (call.body as NotificationPreference[])
    .filter(({ active }) => active)
    .map(({ type, section }) => ({ ...ownerOf(call), type, section }));
  // The body replaces the person's whole list for this club. An empty array therefore clears it,
  // while entries of other people and clubs stay.
  db.noticeOptOuts = [...db.noticeOptOuts.filter((entry) => !belongsToOwner(call)(entry)), ...optOuts];
  return {};
});
