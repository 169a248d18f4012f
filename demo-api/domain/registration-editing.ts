/*
 * Creates and edits club registrations together with the sign-up form that belongs to each.
 * createInscription and changeInscription both send a patch through applyChanges, which builds the
 * changed registration and form as copies, checks them, and only then writes them over the given
 * objects. Prices, child groups and conditions are merged from what is sent, what is stored and
 * what is deleted. relink has to run afterwards, because children arrive as bare ids with blank
 * titles and the parent lists are derived from them.
 */
import type { InscriptionDefinition, InscriptionPatch } from '../../src/app/core/records/registration-editing.ts';
import type { CustomSchema } from '../../src/app/core/records/registration-forms.ts';
import { Refusal } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import { dropFile, keepFile } from '../core/uploads.ts';
import type { InscriptionForm } from '../data/registration-forms.ts';
import type { Inscription } from '../data/registrations.ts';
import { inscriptionRecord } from './registrations.ts';

export const imagePath = ({ clubId, id }: Inscription) => `/clubs/${clubId}/inscriptions/image/${id}`;

export const formOf = (id: string): InscriptionForm =>
  findOr404(db.inscriptionForms, ({ inscriptionId }) => inscriptionId === id, 'EINVALIDINSCRIPTION');

/**
 * Protects forms that applicants have already answered. The count comes from inscriptionRecord and
 * covers requests in states 2 to 5, so a request in another state does not block the change.
 */
export function checkNoRequests(inscription: Inscription): void {
  if (inscriptionRecord(inscription).inscriptionRequestCount) throw new Refusal(409, 'EINSCRIPTIONREQUESTEXISTS');
}

/**
 * Starts from a complete default registration and treats the definition as a first patch, so
 * creation obeys the same checks as editing. The prices and conditions are renamed to their "Add"
 * counterparts because applyChanges only knows patches.
 */
export function createInscription(clubId: string, definition: InscriptionDefinition): Inscription {
  const { inscriptionPrices, inscriptionRelationCheckForms, ...rest } = definition;
  // fieldsOf and changedChildren read the inscription part without testing for it, and a new form
  // has no earlier schemas to fall back on, so all three must be present.
  if (!rest.inscription || !rest.zaldekForm || !rest.playerForm) throw new Refusal(400, 'EINVALIDINSCRIPTION');
  const inscription: Inscription = {
    ...{ id: nextId(db.inscriptions), clubId, title: '', description: '', seasonId: '' },
    ...{ initialDate: null, finalDate: null, active: true, notStock: false, forTeam: false, tutorNumber: 0 },
    ...{ sections: [], private: false, privateData: { dates: [], teams: [], roles: [] } },
    ...{ childInscriptions: [], parentInscriptions: [], childInscriptionsGroups: [], inscriptionPrice: [] },
  };
  const { zaldekForm, playerForm } = rest;
  const auxForm: CustomSchema = { type: 'object', properties: {}, required: [] };
  const form = { inscriptionId: inscription.id, zaldekForm, playerForm, auxForm, conditions: [] };
  applyChanges(inscription, form, {
    ...rest,
    inscriptionPricesAdd: inscriptionPrices,
    inscriptionRelationCheckFormsAdd: inscriptionRelationCheckForms,
  });
  // Stored only after applyChanges has succeeded, so a refused definition adds neither a
  // registration nor a form. Both must be in the store before relink, which looks children up
  // there.
  db.inscriptions.push(inscription);
  db.inscriptionForms.push(form);
  relink();
  return inscription;
}

export function changeInscription(inscription: Inscription, patch: InscriptionPatch): void {
  // Only a change of the form schemas is blocked by existing requests. Title, dates, prices and
  // conditions stay editable.
  if (patch.zaldekForm || patch.playerForm || patch.auxForm) checkNoRequests(inscription);
  applyChanges(inscription, formOf(inscription.id), patch);
  relink();
}

/** Renews what registrations hold of each other: the titles of their children, and their parents. */
export function relink(): void {
  // Looks each child up by id to take its present title. A child that is no longer stored yields
  // nothing and so drops out of the list.
  const current = (children: { id: string }[]) =>
    children.flatMap((child) =>
      db.inscriptions.filter(({ id }) => id === child.id).map(({ id, title }) => ({ id, title })),
    );
  for (const inscription of db.inscriptions) {
    inscription.childInscriptions = current(inscription.childInscriptions);
    for (const group of inscription.childInscriptionsGroups) {
      group.childInscriptionsOptional = current(group.childInscriptionsOptional);
    }
  }
  // Needs the finished child lists from the loop above. If 3 lists 5 as a direct child or inside a
  // group, 5 gets 3 as a parent, and once even if both apply.
  for (const child of db.inscriptions) {
    const parents = db.inscriptions.filter((parent) => childrenOf(parent).some(({ id }) => id === child.id));
    child.parentInscriptions = parents.map(({ id }) => ({ id }));
  }
}

const childrenOf = ({ childInscriptions, childInscriptionsGroups }: Inscription) => [
  ...childInscriptions,
  ...childInscriptionsGroups.flatMap((group) => group.childInscriptionsOptional),
];

/** Everything is checked before anything is stored. */
function applyChanges(inscription: Inscription, form: InscriptionForm, patch: InscriptionPatch): void {
  // Later spreads win, so the patch overrides the stored values. The result is a copy, which lets
  // check refuse it while the stored registration is still untouched.
  const changed = { ...inscription, ...fieldsOf(patch), ...changedChildren(inscription, patch) };
  const changedForm = formWith(form, inscription.clubId, patch);
  check(changed);
  if (patch.image) keepFile(imagePath(inscription), patch.image.file);
  else if (patch.imageDelete) dropFile(imagePath(inscription));
  // A new image takes precedence over a deletion. The field holds the registration's own id while
  // there is an image and undefined after a deletion.
  if (patch.image || patch.imageDelete) changed.inscriptionImage = patch.image && inscription.id;
  // Writes into the existing objects, since the store holds references to them. changedPrices
  // still sees the old price lines, as arguments are evaluated before the assignment starts.
  Object.assign(inscription, changed, { inscriptionPrice: changedPrices(inscription, patch) });
  Object.assign(form, changedForm);
}

/**
 * Keys that pass from a patch unaltered. Anything else in it, such as an id or clubId, is ignored
 * here; dates and children have their own handling.
 */
const plainFields = [
  'title',
  'description',
  'seasonId',
  'active',
  'forTeam',
  'tutorNumber',
  'sections',
  'private',
  'privateData',
];

/** A registration opens at the start of its first day and closes at the end of its last. */
function fieldsOf({ inscription, inscriptionDelete = {} }: InscriptionPatch): Partial<Inscription> {
  const fields: Partial<Inscription> = Object.fromEntries(
    Object.entries(inscription).filter(([key]) => plainFields.includes(key)),
  );
  for (const [key, time] of [
    ['initialDate', '00:00:00'],
    ['finalDate', '23:59:59.999'],
  ] as const) {
    // There are three cases: undefined leaves the stored date alone, null clears it, and a day
    // sets it. A deletion flag wins over a day sent with it.
    const day = inscriptionDelete[key] ? null : inscription[key];
    if (day && !/^\d{4}-\d\d-\d\d$/.test(day)) throw new Refusal(400, 'EINVALIDTERM');
    // Without a zone suffix the time is read in the zone of the running process and then stored as
    // UTC. At UTC+2, a first day of 2024-05-01 becomes 2024-04-30T22:00:00.000Z.
    if (day !== undefined) fields[key] = day && new Date(`${day}T${time}`).toISOString();
  }
  return fields;
}

function check(inscription: Inscription): void {
  const { id, clubId, title, seasonId, initialDate, finalDate } = inscription;
  // A child must be a stored registration of the same club and not the registration itself.
  const isOther = (child: { id: string }) =>
    child.id !== id && db.inscriptions.some((other) => other.id === child.id && other.clubId === clubId);
  const hasTitle = typeof title === 'string' && title.length >= 3 && title.length <= 80;
  if (!hasTitle || !childrenOf(inscription).every(isOther)) throw new Refusal(400, 'EINVALIDINSCRIPTION');
  if (!db.seasons.some((season) => season.id === seasonId)) throw new Refusal(400, 'ESEASONNOTEXISTS');
  // Both dates are UTC strings of the same format, so comparing them as text compares them in
  // time.
  if (initialDate && finalDate && finalDate < initialDate) throw new Refusal(400, 'EINVALIDTERM');
}

/** A stored group that is neither sent nor deleted stays. */
function changedChildren(stored: Inscription, { inscription }: InscriptionPatch): Partial<Inscription> {
  const { childInscriptionsOptionalGroups: sent = [], childInscriptionsOptionalGroupsDeleted: deleted = [] } =
    inscription;
  const named = (ids: string[]) => ids.map((id) => ({ id: String(id), title: '' }));
  // New groups are not stored yet, so nextId cannot count them. It is asked once and the number is
  // raised here: from 12, two new groups get 12 and 13.
  let freeId = Number(nextId(db.inscriptions.flatMap((other) => other.childInscriptionsGroups)));
  const groups = sent.map(({ id, childInscriptions, ...group }) => ({
    ...group,
    id: id ?? String(freeId++),
    childInscriptionsOptional: named(childInscriptions),
  }));
  // Deletion applies to stored groups only; a group that is both sent and listed as deleted stays,
  // in its sent form.
  const isKept = ({ id }: { id: string }) => !deleted.includes(id) && !groups.some((group) => group.id === id);
  return {
    childInscriptionsGroups: [...groups, ...stored.childInscriptionsGroups.filter(isKept)],
    ...(inscription.childInscriptions && { childInscriptions: named(inscription.childInscriptions) }),
  };
}

function changedPrices(stored: Inscription, patch: InscriptionPatch): Inscription['inscriptionPrice'] {
  const { inscriptionPricesAdd: sent = [], inscriptionPricesDelete: deleted = [] } = patch;
  let freeId = Number(nextId(db.inscriptions.flatMap((other) => other.inscriptionPrice)));
  const prices = new Map(stored.inscriptionPrice.map((line) => [line.id, line]));
  for (const { id = String(freeId++), description, price } of sent) prices.set(id, { id, description, price });
  return [...prices.values()].filter(({ id }) => !deleted.includes(id));
}

function formWith(form: InscriptionForm, clubId: string, patch: InscriptionPatch): InscriptionForm {
  const { inscriptionRelationCheckFormsAdd: linked = [], inscriptionRelationCheckFormsDelete: unlinked = [] } = patch;
  // Conditions are searched among the club's own, so linking one of another club is refused like
  // an unknown one. Linking a condition again just updates whether it is required.
  const own = db.conditions.filter((condition) => condition.clubId === clubId);
  const conditions = new Map(form.conditions.map((condition) => [condition.id, condition]));
  for (const { inscriptionCheckFormId, required } of linked) {
    const { id } = findOr404(own, inscriptionCheckFormId, 'ECHECKFORMNOTEXISTS');
    conditions.set(id, { id, required });
  }
  return {
    ...form,
    zaldekForm: patch.zaldekForm ?? form.zaldekForm,
    playerForm: patch.playerForm ?? form.playerForm,
    auxForm: patch.auxForm ? withFieldKeys(patch.auxForm, numbering(form.inscriptionId)) : form.auxForm,
    internalTitles: patch.inscriptionInternalTitles ?? form.internalTitles,
    conditions: [...conditions.values()].filter(({ id }) => !unlinked.includes(id)),
  };
}

/** The platform keeps a custom field under three parts: the registration, a running number and the name. */
function numbering(inscriptionId: string): (name: string) => string {
  // The count lives as long as the returned function, so it runs on across all sections of one
  // form. For registration 7, the fields Size and Notes become 7__1__Size and 7__2__Notes.
  let count = 0;
  return (name) => `${inscriptionId}__${++count}__${name}`;
}

export function withFieldKeys(schema: CustomSchema, keyOf: (name: string) => string): CustomSchema {
  const sections = Object.entries(schema.properties).map(([title, section]) => {
    // keyOf may count its calls, so it is called once per field and the key is kept. The required
    // list is then translated through the same pairs; asking again would give keys that match no
    // property.
    const fields = Object.entries(section.properties).map(([name, field]) => ({ name, key: keyOf(name), field }));
    const properties = Object.fromEntries(fields.map(({ key, field }) => [key, field]));
    const required = fields.filter(({ name }) => section.required.includes(name)).map(({ key }) => key);
    return [title, { ...section, properties, required }];
  });
  return { ...schema, properties: Object.fromEntries(sections) };
}
