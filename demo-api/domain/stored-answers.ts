/*
 * Moves the answers of a submitted form into the stored records of one person and club. The form
 * arrives in sections, each section is reduced to its known, non-empty fields, and what is left is
 * merged over the stored data. Most of it changes the given person in place, while medical answers
 * go to a record in the store. Nothing is returned, so callers see the result through the objects
 * they already hold.
 */
import type { Json } from '../../src/app/core/records/base.ts';
import type { UserAddress, UserDocumentation } from '../../src/app/core/records/index.ts';
import { nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { clubPart } from '../data/people.ts';
import type { SeasonBody } from '../data/people.ts';
import { medicalRecordOf, storedDocument } from './personal-files.ts';

const clubFields = ['phone1', 'phone2', 'phone3', 'school', 'course', 'exitTime', 'additionalActivities'];
/**
 * The keys double as the list of address fields that a form may set.
 */
const blankAddress = { address: '', countryId: '', regionId: '', townId: '', postalCodeId: '' };
const blankBody: SeasonBody = {
  ...{ height: 0, weight: 0, wingspan: 0, laterality: null },
  equipment: { sizeShirt: null, sizeTrouser: null },
};

/** Copies the answers of a validated form into the person's record. A field left empty keeps what the club knew. */
export function storeAnswers(person: Person, clubId: string, form: Json): void {
  // A missing section becomes an empty object, so a form with only some sections leaves the rest
  // untouched.
  const section = (name: string) => (form[name] ?? {}) as Json;
  Object.assign(person, answered(section('User'), ['gender', 'birthplace']));
  Object.assign(
    clubPart(person, clubId),
    answered(section('UserClub'), clubFields),
    answered(section('UserClub')['memberage'], ['member', 'memberNumber']),
  );
  storeDocument(person, clubId, section('UserDocumentation')['identification'] ?? {});
  storeAddress(person, answered(section('UserAddress'), Object.keys(blankAddress)));
  storeBody(person, section('UserDataSeason'));
  storeMedical(person, clubId, answered(section('UserMedical'), ['allergies', 'privatePolicy']));
}

/** Replaces the person's document of the same type, or adds it. */
function storeDocument(person: Person, clubId: string, sent: Partial<UserDocumentation>): void {
  const { identificationDocumentType, identificationDocument } = sent;
  // Type and number are both required; without either, the images sent along are ignored too.
  if (!identificationDocumentType || !identificationDocument) return;
  const stored = person.documents.find((entry) => entry.identificationDocumentType === identificationDocumentType);
  // An image is sent by name and looked up among this club's uploaded files. Without a match the
  // stored image stays, or null for a new document.
  const copyOf = (side: 'imageDocument' | 'imageDocumentAux') => {
    const file = db.formFiles.find((entry) => entry.clubId === clubId && entry.name === sent[side]);
    return file ? storedDocument(person, file.content) : (stored?.[side] ?? null);
  };
  const data = {
    ...{ identificationDocumentType, identificationDocument },
    ...{ imageDocument: copyOf('imageDocument'), imageDocumentAux: copyOf('imageDocumentAux') },
  };
  if (stored) Object.assign(stored, data);
  else person.documents.push({ id: nextId(person.documents), ...data });
}

function storeAddress(person: Person, sent: Partial<UserAddress>): void {
  if (!Object.keys(sent).length) return;
  // Only the first address is used. Later spreads win, so sent fields override known ones; person
  // 40 without an address gets one with id 401.
  person.addresses[0] = { ...(person.addresses.at(0) ?? { id: `${person.id}1`, ...blankAddress }), ...sent };
}

function storeBody(person: Person, sent: Json): void {
  const measures = answered(sent, ['height', 'weight', 'wingspan']);
  const sizes = answered(sent['equipment'], ['sizeShirt', 'sizeTrouser']);
  // Without this return, an empty section would give a person without measurements a body of
  // zeros.
  if (!Object.keys({ ...measures, ...sizes }).length) return;
  // The blank body is shared, so a new object is built below instead of assigning into it.
  const known = person.body ?? blankBody;
  person.body = {
    ...known,
    height: Number(measures['height'] ?? known.height),
    weight: Number(measures['weight'] ?? known.weight),
    wingspan: Number(measures['wingspan'] ?? known.wingspan),
    equipment: { ...known.equipment, ...sizes },
  };
}

function storeMedical({ id: userId }: Person, clubId: string, sent: Json): void {
  const record = medicalRecordOf(clubId, userId);
  // An existing record is updated in place; a new one is added only when there is an answer to
  // keep.
  if (record) Object.assign(record, sent);
  else if (Object.keys(sent).length) db.medicalRecords.push({ clubId, userId, ...sent });
}

function answered(answers: unknown, fields: string[]): Json {
  const entries = Object.entries(answers ?? {});
  // Drops unlisted fields, null, undefined and empty text, but keeps false and 0: { member: false,
  // phone1: '' } gives { member: false }.
  return Object.fromEntries(entries.filter(([field, value]) => fields.includes(field) && (value ?? '') !== ''));
}
