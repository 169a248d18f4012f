/*
 * Builds the combined form for one or more registrations and handles the answers and files that go
 * with it. schemasOf merges the stored forms, knownAnswers prefills a schema from a person's data,
 * and missingAnswer looks for gaps in what came back. withFilesStored moves embedded files into
 * db.formFiles and leaves their names in the answers. knownAnswers later finds those files by
 * club, user and field, and fileOf turns stored content back into a download.
 */
import { randomUUID } from 'node:crypto';
import type { InscriptionCheckForm, InscriptionSchemas } from '../../src/app/core/records/registrations.ts';
import type { Json } from '../../src/app/core/records/base.ts';
import type { CustomSchema, PathObject } from '../../src/app/core/records/registration-forms.ts';
import { FileAnswer, Refusal } from '../core/api.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { isPathObject } from '../data/base-schemas.ts';
import { clubPart } from '../data/people.ts';
import type { Condition, FormFile } from '../data/registration-forms.ts';
import type { Inscription } from '../data/registrations.ts';
import { bankAccountOf } from './accounting.ts';
import { medicalRecordOf } from './personal-files.ts';

/** Returns one schema that asks for all that any of these asks for. It works for custom sections too. */
function joined<Schema extends PathObject | CustomSchema>(schemas: Schema[]): Schema {
  // Collects each property name once, in order of first appearance. Where all schemas that have
  // the name hold a nested object, these are merged in turn; otherwise the first schema's entry
  // wins.
  const names = new Set(schemas.flatMap(({ properties }) => Object.keys(properties)));
  const properties = [...names].map((name) => {
    const entries = schemas.flatMap((schema) => schema.properties[name] ?? []);
    return [name, entries.every(isPathObject) ? joined(entries) : entries[0]];
  });
  // A field is required as soon as one schema requires it: name in one and name and gender in
  // another give both. An empty list of schemas yields an object without properties.
  const required = [...new Set(schemas.flatMap((schema) => schema.required ?? []))];
  return { type: 'object', ...schemas[0], properties: Object.fromEntries(properties), required };
}

export function conditionRecord({ id, description, title, file, visibility }: Condition): InscriptionCheckForm {
  // Looks through the forms of all clubs, and one link is enough to count as in use.
  const inUse = db.inscriptionForms.some(({ conditions }) => conditions.some((used) => used.id === id));
  return { id, description, title, fileId: file ? id : null, visibility, inUse };
}

/** Returns the one form with which an applicant signs up for all these registrations. */
export function schemasOf(inscriptions: Inscription[]): InscriptionSchemas {
  // Follows the order of the registrations, which matters because joined prefers the first schema
  // when entries differ.
  const forms = inscriptions.flatMap(({ id }) =>
    db.inscriptionForms.filter(({ inscriptionId }) => inscriptionId === id),
  );
  const asked = forms.flatMap(({ conditions }) => conditions);
  // In the titles later pairs win, so with several forms a section shows its registration's title
  // instead of an internal title under the same key. A condition is listed once and is required if
  // one of the forms requires it. The 0 in tutorNumber covers an empty list.
  return {
    zaldekForm: joined(forms.map(({ zaldekForm }) => zaldekForm)),
    playerForm: joined(forms.map(({ playerForm }) => playerForm)),
    auxForm: joined(forms.map(({ auxForm }) => auxForm)),
    tutorNumber: Math.max(0, ...inscriptions.map(({ tutorNumber }) => tutorNumber)),
    inscriptions: inscriptions.map(({ id, sections }) => ({ id, sections })),
    // With several registrations, a custom section says which of them asks for it.
    inscriptionInternalTitles: Object.fromEntries([
      ...forms.flatMap(({ internalTitles = {} }) => Object.entries(internalTitles).filter(([, text]) => text)),
      ...(forms.length > 1 ? forms : []).flatMap(({ inscriptionId, auxForm }) =>
        Object.keys(auxForm.properties).map((section) => [
          section,
          inscriptions.find(({ id }) => id === inscriptionId)!.title,
        ]),
      ),
    ]),
    inscriptionCheckForms: db.conditions
      .filter(({ id }) => asked.some((condition) => condition.id === id))
      .map((condition) => ({
        ...conditionRecord(condition),
        InscriptionRelationCheckForm: { inscriptionCheckFormId: condition.id },
        required: asked.some(({ id, required }) => id === condition.id && required),
      })),
  };
}

/** Returns the name of a required field that has no answer. */
export function missingAnswer(schema: PathObject, answers: Json = {}): string | undefined {
  // Undefined, null and an empty string count as unanswered, while false and 0 are answers.
  const isMissing = (name: string) => (answers[name] ?? '') === '';
  const inner = Object.entries(schema.properties).map(([name, entry]) =>
    isPathObject(entry) ? missingAnswer(entry, answers[name] as Json) : undefined,
  );
  // Names missing at this level come before those in nested objects. A nested object without any
  // answers is still searched, so its required fields are reported.
  return schema.required?.find(isMissing) ?? inner.find(Boolean);
}

const extensions: Record<string, string> = { 'image/jpeg': 'jpg', 'image/png': 'png', 'application/pdf': 'pdf' };

/** Stores the files among the answers, and returns the answers with their stored names. */
export function withFilesStored<T>(answers: T, owner: Pick<FormFile, 'clubId' | 'userId' | 'senderId'>): T {
  // Works on a JSON copy, so the caller's answers keep their embedded files. The callback visits
  // each value with its key, and that key becomes the field under which the file can be found
  // again.
  return JSON.parse(JSON.stringify(answers ?? {}), (field, value) => {
    // The type stands at the start of a data URL, so the first 100 characters are enough and long
    // contents are not scanned.
    const type = typeof value === 'string' && /^data:([\w/.+-]+);base64,/.exec(value.slice(0, 100))?.[1];
    if (!type) return value;
    if (!extensions[type]) throw new Refusal(400, 'EINVALIDFILE');
    // A PNG gets a random UUID followed by .png;image.png, so the name carries both the extension
    // and the type.
    const name = `${randomUUID()}.${extensions[type]};${type.replace('/', '.')}`;
    db.formFiles.push({ ...owner, name, field, content: value });
    return name;
  });
}

export function fileOf(dataUrl: string): FileAnswer {
  // For data:image/png;base64,AAAA the type is image/png and the content is the three bytes after
  // the comma. A type outside the table is served as plain binary data.
  const type = dataUrl.slice('data:'.length, dataUrl.indexOf(';'));
  const content = Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64');
  return new FileAnswer(extensions[type] ? type : 'application/octet-stream', content);
}

/** Returns what the club knows of a person, nested as in the schema. What it does not know is null. */
export function knownAnswers(person: Person, clubId: string, schema: PathObject): Json {
  // Takes the entry added last, so a newer upload replaces an older one without removing it.
  const file = (field: string) =>
    db.formFiles.findLast((entry) => entry.clubId === clubId && entry.userId === person.id && entry.field === field)
      ?.name ?? null;
  const part = clubPart(person, clubId);
  const document = person.documents.find(({ identificationDocumentType }) => identificationDocumentType !== 'MED');
  const { body } = person;
  // A flat pool of values in which later spreads override earlier ones. Equipment is present both
  // as a whole and field by field.
  const known: Json = {
    ...part,
    ...person.addresses[0],
    ...bankAccountOf(clubId, person.id),
    ...medicalRecordOf(clubId, person.id),
    ...(body && { ...body, ...body.equipment }),
    gender: person.gender,
    birthplace: person.birthplace,
    memberage: { member: part.member, memberNumber: part.memberNumber },
    identification: document && {
      hasDocument: true,
      identificationDocumentType: document.identificationDocumentType,
      identificationDocument: document.identificationDocument,
      imageDocument: file('imageDocument'),
      imageDocumentAux: file('imageDocumentAux'),
    },
  };
  // The nesting comes from the schema alone: nested objects are descended into and each leaf is
  // looked up by its bare name. A leaf without a value is tried as an uploaded file before it
  // becomes null.
  const fill = ({ properties }: PathObject): Json =>
    Object.fromEntries(
      Object.entries(properties).map(([name, entry]) => [
        name,
        isPathObject(entry) ? fill(entry) : known[name] || file(name),
      ]),
    );
  return fill(schema);
}
