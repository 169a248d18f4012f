/*
 * Creates, changes, removes and copies the registrations of a club, and sets the product that
 * holds their prices. Four routes end in `createInscription`: the plain one, the copy, the example
 * and the product route when it is given `inscriptionData`. The handlers resolve ids within the
 * club of the path, leave the rules and the storing to domain functions, and work on the shared
 * `db`. Where a handler checks several things, the order matters, because there is no rollback
 * after a write.
 */
import { del, get, patch, post, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf } from '../core/records.ts';
import { db } from '../core/store.ts';
import { dropFile, fileAt, keepFile } from '../core/uploads.ts';
import { baseSchemas, subsetOf } from '../data/base-schemas.ts';
import { seasonIds } from '../data/clubs.ts';
import { checkPrices, storeProduct } from '../domain/product-editing.ts';
import {
  changeInscription,
  checkNoRequests,
  createInscription,
  formOf,
  imagePath,
  relink,
  withFieldKeys,
} from '../domain/registration-editing.ts';
import { builders, inscriptionRecord, productOf } from '../domain/registrations.ts';

const mayBuild = roles(...builders);

/**
 * Matches id and club together, so the id of another club's registration gets the same answer as
 * an unknown one. `String` lets a number from a JSON body match the stored text.
 */
const inscriptionIn = ({ club }: Call, wanted: unknown) =>
  findOr404(db.inscriptions, ({ id, clubId }) => id === String(wanted) && clubId === club.id, 'EINVALIDINSCRIPTION');
/**
 * Resolves the whole list before the caller does anything with it, so one unknown id refuses the
 * request as a whole.
 */
const named = (call: Call) => listOf(call.params['inscriptions']).map((id) => inscriptionIn(call, id));

const create = ({ club, body }: Call) => inscriptionRecord(createInscription(club.id, body));
post('/clubs/:club/inscriptions', mayBuild, create);
post('/clubs/:club/inscription', mayBuild, create);

/** Several registrations at once can only be shown or hidden. */
patch('/clubs/:club/inscription/:inscriptions', mayBuild, (call) => {
  const { body } = call;
  const inscriptions = named(call);
  // The outer and inner keys are joined into one text: `{ inscription: { active: false } }` gives
  // `inscription,active` and passes, while an added title gives `inscription,active,title` and
  // does not.
  const isOnlyVisibility =
    [...Object.keys(body), ...Object.keys(body.inscription ?? {})].join() === 'inscription,active';
  if (!body.inscription || (inscriptions.length > 1 && !isOnlyVisibility))
    throw new Refusal(400, 'EINVALIDINSCRIPTION');
  for (const inscription of inscriptions) changeInscription(inscription, body);
  return {};
});

del('/clubs/:club/inscription/:inscriptions', mayBuild, (call) => {
  const gone = named(call);
  // Runs over the whole list before the first removal, so a refusal for one registration leaves
  // the others in place too.
  gone.forEach(checkNoRequests);
  gone.map(imagePath).forEach(dropFile);
  // Forms, requests and products all name their registration by `inscriptionId`, so one test
  // serves the three lists. Without these filters they would keep rows that point to nothing.
  const isKept = ({ inscriptionId }: { inscriptionId: string }) => !gone.some(({ id }) => id === inscriptionId);
  db.inscriptions = db.inscriptions.filter((inscription) => !gone.includes(inscription));
  db.inscriptionForms = db.inscriptionForms.filter(isKept);
  db.inscriptionRequests = db.inscriptionRequests.filter(isKept);
  db.products = db.products.filter(isKept);
  // Has to follow the removal: only then do the parents stop listing the registrations that are
  // gone.
  relink();
  return {};
});

/** The copy has the form, the picture and the prices of its source, and no requests. */
post('/clubs/:club/inscription/:inscription/duplicate', mayBuild, (call) => {
  // A deep copy, so that nothing nested in the new registration is shared with the source.
  const source = structuredClone(inscriptionIn(call, call.params['inscription']));
  const { zaldekForm, playerForm, auxForm, conditions, internalTitles = {} } = structuredClone(formOf(source.id));
  const idsOf = (children: { id: string }[]) => children.map(({ id }) => id);
  // Turns the stored shape back into a request body: children become ids, groups get a null id,
  // and prices lose theirs. The dates go in as undefined, so `createInscription` does not get to
  // judge those of the source. In `auxForm` the first two parts of each key are cut off:
  // `a__b__size__max` becomes `size__max`.
  const copy = createInscription(call.club.id, {
    inscription: {
      ...source,
      ...{ title: call.body.title, initialDate: undefined, finalDate: undefined },
      childInscriptions: idsOf(source.childInscriptions),
      childInscriptionsOptionalGroups: source.childInscriptionsGroups.map(
        ({ childInscriptionsOptional, ...group }) => ({
          ...group,
          id: null,
          childInscriptions: idsOf(childInscriptionsOptional),
        }),
      ),
    },
    ...{ zaldekForm, playerForm, inscriptionInternalTitles: internalTitles },
    auxForm: withFieldKeys(auxForm, (key) => key.split('__').slice(2).join('__')),
    inscriptionPrices: source.inscriptionPrice.map(({ description, price }) => ({ description, price })),
    inscriptionRelationCheckForms: conditions.map(({ id, required }) => ({ inscriptionCheckFormId: id, required })),
  });
  // The dates return once the copy exists. The picture field takes the copy's own id, or stays
  // empty if the source has no picture.
  const { initialDate, finalDate, inscriptionImage } = source;
  Object.assign(copy, { initialDate, finalDate, inscriptionImage: inscriptionImage && copy.id });
  // The picture is stored a second time under the copy's path, as a data URL because `keepFile` is
  // given one. Removing either registration then drops only its own file.
  const picture = fileAt(imagePath(source));
  if (picture) keepFile(imagePath(copy), `data:${picture.type};base64,${picture.content.toString('base64')}`);
  const product = productOf(source.id);
  // The stored product goes in where the product route passes a request body.
  if (product) storeProduct(copy, copy.title, product);
  return inscriptionRecord(copy);
});

/** Although it is a GET, this creates a registration. */
get('/clubs/:club/inscriptionExample', roles(), ({ club, response }) => {
  // A cached answer would hand back an earlier example without a new one being created.
  response.set('Cache-Control', 'no-store');
  // Both forms are cut down with the same two tests: three names are asked for, and of these only
  // `phone1` is mandatory.
  const asks = (name: string) => ['phone1', 'allergies', 'position'].includes(name);
  const requires = (name: string) => name === 'phone1';
  const example = createInscription(club.id, {
    inscription: {
      ...{ title: 'Inscripción de ejemplo', description: '<p>Cámbiala a tu gusto.</p>', seasonId: seasonIds.running },
      ...{ active: false, private: false, forTeam: false, tutorNumber: 1, sections: [] },
      ...{ childInscriptions: [], childInscriptionsOptionalGroups: [] },
    },
    zaldekForm: subsetOf(baseSchemas.zaldekForm, asks, requires),
    playerForm: subsetOf(baseSchemas.playerForm, asks, requires),
    auxForm: { type: 'object', properties: {}, required: [] },
    ...{ inscriptionInternalTitles: {}, inscriptionPrices: [], inscriptionRelationCheckForms: [] },
  });
  return inscriptionRecord(example);
});

/** `inscriptionData` creates the registration too, `id` replaces a product, and `inscriptionId` adds the first one. */
post('/clubs/:club/shop/product', mayBuild, (call) => {
  const { club, body } = call;
  // Comes before `createInscription`, so that refused prices do not leave a new registration
  // behind without a product.
  checkPrices(club.id, body);
  // The registration of an existing product is taken from the product, not from the body. It still
  // passes through `inscriptionIn`, which refuses it if it belongs to another club.
  const inscriptionId = body.id
    ? findOr404(db.products, body.id, 'EPRODUCTNOTEXISTS').inscriptionId
    : body.inscriptionId;
  const inscription = body.inscriptionData
    ? createInscription(club.id, body.inscriptionData)
    : inscriptionIn(call, inscriptionId);
  // Keeps a registration to one product: a second one without `id` is a conflict, while a body
  // with `id` replaces what is there.
  if (!body.id && productOf(inscription.id)) throw new Refusal(409, 'EPRODUCTEXISTS');
  const { clubId: _clubId, ...product } = storeProduct(inscription, String(body.title ?? inscription.title), body);
  return product;
});
