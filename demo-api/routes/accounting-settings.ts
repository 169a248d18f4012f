/*
 * Registers the routes that read and change a club's billing profiles, savings accounts, taxes and
 * categories. Handlers look records up within the club of the call, so an id from another club
 * ends as not found. Creating or editing an account, tax or category goes through a function that
 * builds a changed copy and throws on bad values; the copy is stored afterwards, so a refused call
 * leaves the data as it was. Deletions put a new array into `db`, so a reference to the old array
 * goes stale.
 */
import { isValidIBAN } from 'ibantools';
import { anyone, del, FileAnswer, get, patch, post, put, Refusal, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId, notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import { clubPart } from '../data/people.ts';
import { blankSaving } from '../data/accounting.ts';
import type { Category, Saving, Tax } from '../data/accounting.ts';
import {
  billingData,
  bookkeepers,
  findSaving,
  holdsRole,
  ofClub,
  savingRecord,
  treasurers,
} from '../domain/accounting.ts';
import { movementsOf } from '../domain/movements.ts';
import { addUserPart, peopleOf } from '../domain/people.ts';
import { pdf } from '../pictures/pdf.ts';

const base = '/clubs/:club/accounting';

/**
 * Tests with `in` and not for truth, so a sent `false`, `null` or empty text overwrites the old
 * value, while a field left out keeps it. Names outside the list, such as `id` or `clubId`, are
 * dropped.
 */
const sentFields = (body: Record<string, unknown>, ...names: string[]) =>
  Object.fromEntries(names.filter((name) => name in body).map((name) => [name, body[name]]));

// Billing profiles

const findProfile = (clubId: string, id: unknown) =>
  findOr404(peopleOf(clubId), (person) => person.id === String(id) && person.type === 'PEF', 'EUSERNOTEXISTS');

addUserPart('profile', (person, clubId = '') => {
  if (person.type === 'PEF') return { facturationProfile: billingData(person.id), billingSeries: [] };
  const part = clubPart(person, clubId);
  return person.type === 'NOR' ? {} : { phone1: part.phone1, userClub: [part] };
});

del(`${base}/billing/:id`, treasurers, ({ club, params }) => {
  const profile = findProfile(club.id, params['id']);
  // A profile that still has savings accounts stays, because those accounts refer to it by id. The
  // refusal is a normal answer with a flag, not an error status.
  if (billingData(profile.id).savings.length) return { succes: false };
  db.people = db.people.filter((person) => person !== profile);
  delete db.fiscalData[profile.id];
  return { succes: true };
});

// Savings accounts

const savingIn = ({ club, params }: Call) => findSaving(club.id, params['id']);

/**
 * Sums paid movements of this one account. Paid values of 50 and -10 beside an unpaid 20 give 40,
 * and an account without movements gives 0.
 */
const balanceOf = ({ id, clubId }: Saving) =>
  movementsOf(clubId)
    .filter(({ savingId, paymentStatus }) => savingId === id && paymentStatus === 'PAID')
    .reduce((sum, { value }) => sum + value, 0);

/** Members learn an account's name and nothing of its money or bank. */
function savingFor(call: Call, saving: Saving) {
  // The role check comes before the query is read, so `expand` and `cash` have no effect for other
  // callers.
  if (!holdsRole(call, 'ADM', 'ACC')) return { id: saving.id, name: saving.name, active: saving.active };
  const record = savingRecord(saving, call.query['expand'] === 'user');
  return call.query['cash'] === 'true' ? { ...record, cash: balanceOf(saving) } : record;
}

function changedSaving(saving: Saving, body: Call['body']): Saving {
  const changed = { ...saving, ...sentFields(body, 'name', 'description', 'IBAN', 'facturactionProfile', 'active') };
  // Checks the merged values, so an edit may leave out the name but may not empty it. An empty or
  // missing IBAN passes; one that is sent must be valid.
  if (!changed.name || (body.IBAN && !isValidIBAN(body.IBAN))) throw new Refusal(400, 'EINVALIDSAVING');
  // The profile is looked up even when the body does not mention it, so an account cannot be saved
  // without an existing profile of its club.
  return { ...changed, facturactionProfile: findProfile(saving.clubId, changed.facturactionProfile).id };
}

get(`${base}/savings`, signedIn, (call) => {
  const { active = 'all' } = call.query;
  return ofClub(db.savings, call.club.id)
    .filter((saving) => active === 'all' || String(saving.active) === active)
    .map((saving) => savingFor(call, saving));
});

get(`${base}/savings/:id`, signedIn, (call) => savingFor(call, savingIn(call)));

post(`${base}/savings`, treasurers, ({ club, body }) => {
  const saving = changedSaving(blankSaving(nextId(db.savings), club.id, '', ''), body);
  db.savings.push(saving);
  return savingRecord(saving);
});

put(`${base}/savings/:id`, treasurers, (call) => {
  const saving = savingIn(call);
  // The checks run before `Object.assign` touches the stored object, which keeps its identity in
  // `db.savings`.
  return savingRecord(Object.assign(saving, changedSaving(saving, call.body)));
});

put(`${base}/savings/:id/globaTalent/update`, treasurers, (call) => {
  const saving = savingIn(call);
  // Without an id the account was linked by a bank that gives none to the device, so it is asked for here.
  const { globaTalentId = `AUT-INSTANT-${saving.id}` } = call.body;
  saving.globaTalentId = globaTalentId;
  return {};
});

function documentOf(saving: Saving, name: string | null): FileAnswer {
  if (!name) throw notFound('EFILENOTEXISTS');
  // Uploads are kept as data URLs, so the content follows the comma. A name without stored content
  // falls through to the sample form, which is built only then; without a name the answer is not
  // found.
  const uploaded = saving.files[name]?.split(',')[1];
  const sample = () =>
    pdf('Orden de domiciliación SEPA', `Cuenta del club: ${saving.name}`, 'Titular:', 'IBAN:', 'Fecha y firma:');
  return new FileAnswer('application/pdf', uploaded ? Buffer.from(uploaded, 'base64') : sample());
}

// Visitors who sign up download the mandate form.
get(`${base}/savings/:id/hasdomfile`, anyone, (call) => !!savingIn(call).domDocument);
get(`${base}/savings/:id/domfile`, anyone, (call) => documentOf(savingIn(call), savingIn(call).domDocument));
get(`${base}/savings/:id/gbtfile`, signedIn, (call) => documentOf(savingIn(call), savingIn(call).globaTalentDocument));

// Taxes

const taxIn = ({ club, params }: Call) => findOr404(ofClub(db.taxes, club.id), params['id'], 'ETAXNOTEXISTS');

/**
 * `deleteable` is worked out on each read from the movements that use the tax. The delete route
 * asks this same record, so what clients are told and what is enforced agree.
 */
const taxRecord = ({ id, title, percent }: Tax) => ({
  ...{ id, title, percent },
  deleteable: !db.movements.some(({ taxId }) => taxId === id),
});

function changedTax(tax: Tax, body: Call['body']): Tax {
  const changed = { ...tax, ...sentFields(body, 'title', 'percent') };
  // The type is tested rather than the value, so 0 percent is accepted and the text '21' is
  // refused.
  if (!changed.title || typeof changed.percent !== 'number') throw new Refusal(400, 'EINVALIDTAX');
  return changed;
}

get(`${base}/taxes`, anyone, ({ club }) => ofClub(db.taxes, club.id).map(taxRecord));

post(`${base}/taxes`, treasurers, ({ club, body }) => {
  const tax = changedTax({ id: nextId(db.taxes), clubId: club.id, title: '', percent: 0 }, body);
  db.taxes.push(tax);
  return taxRecord(tax);
});

patch(`${base}/taxes/:id`, treasurers, (call) => {
  const tax = taxIn(call);
  return taxRecord(Object.assign(tax, changedTax(tax, call.body)));
});

del(`${base}/taxes/:id`, treasurers, (call) => {
  const tax = taxIn(call);
  if (!taxRecord(tax).deleteable) return { succes: false };
  db.taxes = db.taxes.filter((other) => other !== tax);
  return { succes: true };
});

// Categories

const findCategory = (clubId: string, id: unknown) =>
  findOr404(ofClub(db.accountingCategories, clubId), String(id), 'ECATEGORYNOTEXISTS');

const childrenOf = (id: string) => db.accountingCategories.filter(({ categoryParent }) => categoryParent === id);

function changedCategory(category: Category, body: Call['body']): Category {
  const changed = { ...category, ...sentFields(body, 'name', 'description', 'active', 'categoryParent') };
  const parent = changed.categoryParent ? findCategory(category.clubId, changed.categoryParent) : null;
  // Categories have two levels. Refused are a parent that is itself a child, a category as its own
  // parent, and a category with children moving under another. If B is under A, then C cannot go
  // under B, nor A under C.
  const isTooDeep = parent && (parent.categoryParent || parent.id === category.id || childrenOf(category.id).length);
  if (!changed.name || isTooDeep) throw new Refusal(400, 'EINVALIDCATEGORY');
  return changed;
}

get(`${base}/categories`, bookkeepers, ({ club }) =>
  ofClub(db.accountingCategories, club.id)
    .filter(({ categoryParent }) => !categoryParent)
    .map((parent) => ({ ...parent, children: childrenOf(parent.id).map((child) => ({ ...child, children: [] })) })),
);

post(`${base}/categories`, treasurers, ({ club, body }) => {
  const blank = { name: '', description: null, active: false, categoryParent: null };
  const category = changedCategory({ id: nextId(db.accountingCategories), clubId: club.id, ...blank }, body);
  db.accountingCategories.push(category);
  return category;
});

put(`${base}/categories/:id`, treasurers, ({ club, params, body }) => {
  const category = findCategory(club.id, params['id']);
  return Object.assign(category, changedCategory(category, body));
});

del(`${base}/categories/:id`, treasurers, ({ club, params }) => {
  const category = findCategory(club.id, params['id']);
  if (childrenOf(category.id).length) throw new Refusal(409, 'ECATEGORYHASCHILDREN');
  db.accountingCategories = db.accountingCategories.filter((other) => other !== category);
  // Movements outlive their category, so their link is cleared to keep them from pointing at an id
  // that is gone.
  for (const movement of db.movements) if (movement.categoryId === category.id) movement.categoryId = null;
  return {};
});

put('/clubs/:club/accountingorder', treasurers, ({ club, body }) => {
  const sent: { id: string; categoryParent?: string }[] = body.categories ?? [];
  // Works on copies, so nothing is stored until the whole order has passed. An entry without a
  // parent becomes top level, and an id foreign to the club is refused here.
  const ordered = sent.map(({ id, categoryParent = null }) => ({ ...findCategory(club.id, id), categoryParent }));
  const isTopLevel = (id: string) => ordered.some((category) => category.id === id && !category.categoryParent);
  // All ids are known to be the club's by now, so comparing counts shows whether one was left out.
  // Two distinct ids for a club with three categories are refused; otherwise the third would
  // vanish below.
  const isComplete = ofClub(db.accountingCategories, club.id).length === new Set(sent.map(({ id }) => id)).size;
  // Parents are judged by the order that was sent, not the stored one, so a category may become
  // top level and receive children in the same call.
  if (!isComplete || ordered.some(({ categoryParent }) => categoryParent && !isTopLevel(categoryParent))) {
    throw new Refusal(400, 'EINVALIDORDER');
  }
  // The position in this array is the display order, since the list route reads it without
  // sorting. Other clubs' categories keep their order in front.
  db.accountingCategories = [...db.accountingCategories.filter(({ clubId }) => clubId !== club.id), ...ordered];
  return {};
});
