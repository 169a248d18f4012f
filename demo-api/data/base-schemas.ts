/*
 * Describes the fields that a registration form can hold as a tree of path objects, and cuts
 * smaller trees out of it. `baseSchemas` has one tree for the person's data and one for the
 * player's. `subsetOf` walks such a tree and builds new path objects, but passes the field objects
 * on as they are, so a change to a field in a subset would also change the base.
 */
import type { PathObject, SchemaField } from '../../src/app/core/records/registration-forms.ts';

/**
 * Nothing is required in the base trees; `subsetOf` fills `required` for each subset.
 */
const holding = (properties: PathObject['properties']): PathObject => ({ type: 'object', properties, required: [] });
const string = { type: 'string' };
const number = { type: 'number' };
const phone = { type: 'string', schema: '\\+?[0-9 ]{9,18}' };
const jpeg = { type: 'string', schema: 'data:image/jpe?g;base64,.*' };
/**
 * `question('member', 'memberNumber')` is a single field that links the answer `member` to the
 * field `memberNumber`. Those names are not entries of the tree, so `subsetOf` never asks about
 * them.
 */
const question = (depended: string, ...dependent: string[]): SchemaField => ({
  type: 'object',
  dependance: { depended, dependent },
});

/** Every field that a registration may ask for. A registration's own schemas are subsets of these. */
export const baseSchemas = {
  zaldekForm: holding({
    User: holding({ gender: string, birthplace: string }),
    UserClub: holding({
      userPhoto: jpeg,
      phone1: phone,
      phone2: phone,
      phone3: phone,
      memberage: question('member', 'memberNumber'),
      school: string,
      course: string,
      exitTime: string,
      additionalActivities: string,
    }),
    UserDocumentation: holding({
      identification: question(
        'hasDocument',
        'identificationDocumentType',
        'identificationDocument',
        'imageDocument',
        'imageDocumentAux',
      ),
    }),
    UserAddress: holding({
      address: string,
      countryId: string,
      regionId: string,
      townId: string,
      postalCodeId: { type: 'string', schema: '[0-9A-Za-z -]{3,10}' },
    }),
    UserPaymentData: holding({
      paymentDocument: jpeg,
      owner: string,
      ownerIdentificationDocument: string,
      IBAN: string,
    }),
    UserLicence: holding({ license: string, FBMlicence: jpeg }),
    UserDataSeason: holding({
      height: number,
      weight: number,
      wingspan: number,
      medicalExaminationDocument: jpeg,
      equipment: holding({ sizeShirt: string, sizeTrouser: string, tracksuit: string }),
    }),
    UserMedical: holding({ allergies: string, privatePolicy: { type: 'boolean' } }),
    Info: holding({
      paymentForm: string,
      term: string,
      numBrothers: number,
      brothers: { type: 'array', mandatory: ['firstName', 'lastName', 'birthdate'] },
    }),
  }),
  playerForm: holding({
    Player: holding({ clubSeason: string, sportsName: string, numberSeasons: number, position: string }),
    Info: holding({ dorsalSuggested: { type: 'array', mandatory: ['number'] } }),
  }),
};

/**
 * The `type` cannot tell the two apart, because a field made by `question` is an "object" as well.
 */
export const isPathObject = (entry: PathObject | SchemaField): entry is PathObject => 'properties' in entry;

/** Returns a schema with the fields that `asks` accepts. Path objects that are left empty are dropped. */
export function subsetOf(
  schema: PathObject,
  asks: (name: string) => boolean,
  requires: (name: string) => boolean,
): PathObject {
  // Children are cut first, so that a branch left empty is dropped on the way up. If `asks`
  // accepts only "sizeShirt", `equipment` and `UserDataSeason` stay and `height` goes. Names are
  // compared without their path, so equal names in different branches are accepted together.
  const entries = Object.entries(schema.properties)
    .map(([name, entry]) => [name, isPathObject(entry) ? subsetOf(entry, asks, requires) : entry] as const)
    .filter(([name, entry]) => (isPathObject(entry) ? Object.keys(entry.properties).length : asks(name)));
  // Only fields that were kept can be required, and path objects are never listed.
  const required = entries.filter(([name, entry]) => !isPathObject(entry) && requires(name)).map(([name]) => name);
  return { type: 'object', properties: Object.fromEntries(entries), required };
}
