/*
 * Static tables say where a platform field sits in the nested answers, which section shows it and
 * which control draws it. The form, the stored answers and the registration editor meet here:
 * answers are nested along a descriptor's path, and the editor finds a field by section key and
 * schema name. Small helpers build the descriptors once, when the module loads, and the resulting
 * objects are shared from then on. A second table gives the settings of custom fields by their
 * type, and a lookup finds the descriptor that belongs to a table column.
 */
import { Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import type { CustomFieldType } from '@core/records';
import { FormValidators } from '@shared/forms/form-validators/form-validators';

/** How the fields of the platform's schemas are labelled, grouped and drawn. A field that is not listed is never shown. */

export type InscriptionSchemaKind = 'zaldek' | 'player';

/**
 * `catalogueAnswer` converts by the kinds 'date', 'object' and 'array'. Other kinds are stored as
 * they were typed, except that a weight in kilograms becomes grams before the kind is looked at.
 */
export type InputType =
  | 'text'
  | 'textarea'
  | 'date'
  | 'time'
  | 'selector'
  | 'selector-filter'
  | 'selector-input'
  | 'custom-selector'
  | 'checkbox'
  | 'radiobutton'
  | 'mark'
  | 'image'
  | 'file'
  | 'object'
  | 'array';

/** A sub-field of an object field, or a column of an array field. */
export interface SubField {
  type: 'text' | 'number' | 'date' | 'boolean' | 'selector' | 'selector-filter' | 'image';
  name: string;
  selectorData?: string;
  /**
   * Image sub-fields get this by spreading `image` over them, so it stands beside a `type` of the
   * same name.
   */
  inputType?: InputType;
  errorMessage?: string;
  /** A pattern that the whole answer must match. */
  regrex?: string;
}

/**
 * Use a descriptor by reference and don't copy it: the editor matches a field of the base schema
 * with a registration's own by `===`, so a copy would count as hidden (level 0).
 */
export interface InscriptionFieldDescriptor {
  /** The catalogue key of the label. */
  name: string;
  /** The path objects that lead to the field, outermost first. */
  path: readonly string[];
  /**
   * Also the key of the field in a form's flat values, without its path. Two fields of one kind
   * with the same name would therefore share one value, and the units in `answers.ts` are looked
   * up by this name across both catalogues.
   */
  nameInEsquema: string;
  /** Absent means "text". */
  inputType?: InputType;
  /** The name of a selector's option list. */
  selectorData?: string;
  /**
   * `validFunction` is a factory that still awaits the required flag. `MinCharacters(7)` is called
   * in the table because its result is that factory, while `CreateIBANValidator` is passed
   * uncalled because it is the factory itself.
   */
  customValidator?: { validFunction: (required: boolean) => ValidatorFn; errorValue: string; errorText: string };
  /**
   * For object fields, by the key of each part in the stored object. Parts left undefined, null or
   * "" are dropped on storing, but a boolean false is kept.
   */
  properties?: Readonly<Record<string, SubField>>;
  notRequired?: readonly string[];
  arrayElementName?: string;
  /**
   * For array fields, by the key of each column in a row. Columns of type 'date' are stored as
   * bare days. A row's `id` is removed before storing, so a column of that name would be lost.
   */
  arrayDescription?: Readonly<Record<string, SubField>>;
  errorMessage?: string;
  /** Kilograms are typed and read, and grams are stored. */
  unit?: 'cm' | 'kg';
}

/**
 * The key that a section has in its catalogue identifies it, and `name` is just its label.
 * `schemaOfRows` skips the rows of a key that it doesn't find, so a renamed key must change
 * wherever rows are built too.
 */
export interface CatalogueSection {
  name: string;
  description: string;
  tooltip?: string;
  alert?: { type: 'warning'; message: string };
  properties: readonly InscriptionFieldDescriptor[];
}

/** Forms show the sections, and the fields in each, in this order. */
export type FieldCatalogue = Readonly<Record<string, CatalogueSection>>;

/**
 * Builds a descriptor from a dotted path: "UserDataSeason.equipment.sizeShirt" gives the path
 * ["UserDataSeason", "equipment"] and the schema name "sizeShirt". A path without a dot would put
 * the field at the root of the answers.
 */
function field(path: string, name: string, more: Partial<InscriptionFieldDescriptor> = {}): InscriptionFieldDescriptor {
  const names = path.split('.');
  // `split` returns at least one part, so the last name exists. `more` comes last and would
  // override what the path gave.
  return { name, path: names.slice(0, -1), nameInEsquema: names.at(-1)!, ...more };
}

/**
 * Without `as const` the input type would widen to string and no longer fit `InputType`.
 */
const image = { inputType: 'image', errorMessage: 'global.inscription.validator.image_jpg' } as const;
const selector = (selectorData: string) => ({ inputType: 'selector', selectorData }) as const;
const searchable = (selectorData: string) => ({ inputType: 'selector-filter', selectorData }) as const;

/**
 * Sections don't follow the path objects: `Info` feeds both `Pago` and `Familia`. Hiding all three
 * sizes in the editor removes the emptied `equipment` object from the schema, while
 * `UserDataSeason` stays as long as another field, such as the height, is left in it.
 */
export const esquemaInscripcionZaldek: FieldCatalogue = {
  DatosIdentificativos: {
    name: 'global.inscription.personal_data',
    description: '',
    properties: [
      field('User.gender', 'global.inscription.gender', selector('gender')),
      field('User.birthplace', 'global.inscription.nationality', searchable('birthplace')),
      field('UserClub.userPhoto', 'global.inscription.photo', image),
      field('UserClub.phone1', 'global.inscription.contact_phone1'),
      field('UserClub.phone2', 'global.inscription.contact_phone2'),
      field('UserClub.phone3', 'global.inscription.contact_phone3'),
      field('UserDocumentation.identification', 'global.inscription.identification_document', {
        inputType: 'object',
        properties: {
          hasDocument: { type: 'boolean', name: 'global.inscription.has_document' },
          identificationDocumentType: {
            type: 'selector',
            name: 'global.inscription.identification_document_type',
            selectorData: 'DNI',
          },
          identificationDocument: { type: 'text', name: 'global.inscription.document' },
          imageDocument: { type: 'image', name: 'global.inscription.document_front', ...image },
          imageDocumentAux: { type: 'image', name: 'global.inscription.document_back', ...image },
        },
        notRequired: [],
      }),
    ],
  },
  Direccion: {
    name: 'global.inscription.direction',
    description: '',
    tooltip: 'module.registrations.info_address_section',
    properties: [
      field('UserAddress.address', 'global.inscription.direction'),
      field('UserAddress.countryId', 'global.inscription.country', searchable('country')),
      field('UserAddress.regionId', 'global.inscription.region', searchable('region')),
      field('UserAddress.townId', 'global.inscription.city', searchable('town')),
      field('UserAddress.postalCodeId', 'global.inscription.postal_code', { selectorData: 'postalCode' }),
    ],
  },
  Pago: {
    name: 'global.inscription.payment_data',
    description: '',
    alert: { type: 'warning', message: 'module.registrations.payment_data_warning' },
    properties: [
      field('Info.paymentForm', 'global.inscription.payment_form', selector('paymentType')),
      field('Info.term', 'global.inscription.payment_type', selector('paymentTerm')),
      field('UserPaymentData.paymentDocument', 'global.inscription.payment_document', image),
      field('UserPaymentData.owner', 'global.inscription.owner'),
      field('UserPaymentData.ownerIdentificationDocument', 'global.inscription.owner_document', {
        customValidator: {
          validFunction: FormValidators.MinCharacters(7),
          errorValue: 'invalidLength',
          errorText: 'global.validator.identification_document',
        },
      }),
      field('UserPaymentData.IBAN', 'global.inscription.iban', {
        customValidator: {
          validFunction: FormValidators.CreateIBANValidator,
          errorValue: 'invalidIBAN',
          errorText: 'global.validator.iban',
        },
      }),
    ],
  },
  Familia: {
    name: 'global.inscription.club',
    description: '',
    properties: [
      field('UserLicence.license', 'global.inscription.license_number'),
      field('UserLicence.FBMlicence', 'global.inscription.license_document', image),
      field('UserClub.memberage', 'global.inscription.member_number_head', {
        inputType: 'object',
        properties: {
          member: { type: 'boolean', name: 'global.inscription.member_question' },
          memberNumber: { type: 'text', name: 'global.inscription.member_number' },
        },
        notRequired: ['memberNumber'],
      }),
      field('Info.numBrothers', 'global.inscription.number_of_brothers'),
      field('Info.brothers', 'global.inscription.information_brothers', {
        inputType: 'array',
        arrayElementName: 'global.inscription.brother',
        arrayDescription: {
          firstName: { type: 'text', name: 'global.inscription.name' },
          lastName: { type: 'text', name: 'global.inscription.surname' },
          secondSurname: { type: 'text', name: 'global.inscription.second_surname' },
          birthdate: { type: 'date', name: 'global.inscription.birthdate' },
        },
      }),
    ],
  },
  Estudios: {
    name: 'global.inscription.studies',
    description: '',
    properties: [
      field('UserClub.school', 'global.inscription.current_school'),
      field('UserClub.course', 'global.inscription.course'),
      field('UserClub.exitTime', 'global.inscription.exit_time'),
      field('UserClub.additionalActivities', 'global.inscription.additional_activities'),
    ],
  },
  Equipacion: {
    name: 'global.inscription.equipment',
    description: '',
    properties: [
      field('UserDataSeason.equipment.sizeShirt', 'global.inscription.shirt_size', selector('size')),
      field('UserDataSeason.equipment.sizeTrouser', 'global.inscription.trouser_size', selector('size')),
      field('UserDataSeason.equipment.tracksuit', 'global.inscription.tracksuit_size', selector('size')),
    ],
  },
  DatosMedicos: {
    name: 'global.inscription.medical_data',
    description: '',
    properties: [
      field('UserDataSeason.height', 'global.inscription.height', { unit: 'cm' }),
      field('UserDataSeason.weight', 'global.inscription.weight', { unit: 'kg' }),
      field('UserDataSeason.wingspan', 'global.inscription.wingspan', { unit: 'cm' }),
      field('UserMedical.allergies', 'global.inscription.allergies'),
      field('UserMedical.privatePolicy', 'global.inscription.private_policy'),
      field('UserDataSeason.medicalExaminationDocument', 'global.inscription.examination_document', image),
    ],
  },
};

/**
 * Answers are built for one kind at a time, so `Info` here is separate from the `Info` of the
 * other catalogue. A suggested number 7 is kept as a row, { number: 7 }, not as a bare value.
 */
export const esquemaInscripcionZaldekPlayer: FieldCatalogue = {
  DatosDeportivos: {
    name: 'global.inscription.sport_data',
    description: '',
    properties: [
      field('Player.clubSeason', 'global.inscription.origin_club'),
      field('Player.sportsName', 'global.inscription.sports_name'),
      field('Player.numberSeasons', 'global.inscription.seasons_in_club'),
      field('Player.position', 'global.inscription.position', selector('position')),
      field('Info.dorsalSuggested', 'global.inscription.dorsals', {
        inputType: 'array',
        arrayElementName: 'global.inscription.dorsal',
        arrayDescription: { number: { type: 'number', name: 'global.inscription.number' } },
      }),
    ],
  },
};

/**
 * The record type makes the compiler ask for a catalogue for each kind. `answers.ts` reads all of
 * them once, on loading, to learn the units.
 */
export const catalogues: Readonly<Record<InscriptionSchemaKind, FieldCatalogue>> = {
  zaldek: esquemaInscripcionZaldek,
  player: esquemaInscripcionZaldekPlayer,
};

export interface CustomFieldModel {
  /**
   * `customAnswer` converts by this and not by `type`: a CHECKBOX has the type 'string', yet ticks
   * of [true, false, true] are stored as the indexes [0, 2].
   */
  auxType: CustomFieldType;
  type: string;
  /**
   * BOOL and DATE have none, so a reader must allow for undefined.
   */
  inputType?: InputType;
  maxLength?: number;
  validator?: ValidatorFn;
}

/**
 * Shared by the length and the validator of TEXT, so that the two can't drift apart. 150
 * characters pass and 151 fail.
 */
const longText = 150;

export const optionalsFields: Readonly<Record<CustomFieldType, CustomFieldModel>> = {
  BOOL: { auxType: 'BOOL', type: 'boolean' },
  CHECKBOX: { auxType: 'CHECKBOX', type: 'string', inputType: 'checkbox' },
  RADIOBUTTON: { auxType: 'RADIOBUTTON', type: 'string', inputType: 'radiobutton' },
  SELECTOR: { auxType: 'SELECTOR', type: 'string', inputType: 'custom-selector' },
  STRING: { auxType: 'STRING', type: 'string', inputType: 'text' },
  TEXT: {
    auxType: 'TEXT',
    type: 'string',
    inputType: 'textarea',
    maxLength: longText,
    validator: Validators.maxLength(longText),
  },
  DATE: { auxType: 'DATE', type: 'date' },
  NUM: { auxType: 'NUM', type: 'number', inputType: 'text' },
  POINTS: { auxType: 'POINTS', type: 'number', inputType: 'text' },
  MARK: { auxType: 'MARK', type: 'string', inputType: 'mark' },
  TIME: { auxType: 'TIME', type: 'string', inputType: 'time' },
  IMAGE: { auxType: 'IMAGE', type: 'string', inputType: 'image' },
  FILE: { auxType: 'FILE', type: 'string', inputType: 'file' },
};

/** Returns the descriptor of a table column, given its form and its key split into names. */
export function getColumnType(formKey: string, keyPath: readonly string[]): InscriptionFieldDescriptor | undefined {
  // Another form key gets an empty catalogue, so the search below ends with undefined instead of
  // failing.
  const catalogue = formKey === 'zaldekForm' ? catalogues.zaldek : formKey === 'playerForm' ? catalogues.player : {};
  if (keyPath.length < 2) return undefined;
  // The last name must be the field's own, while the path names may stand anywhere before it.
  // ["row", "UserDataSeason", "equipment", "sizeShirt"] matches, but ["UserDataSeason",
  // "sizeShirt"] doesn't, because "equipment" is absent. If several fields fit, the first in
  // catalogue order is returned.
  return Object.values(catalogue)
    .flatMap(({ properties }) => properties)
    .find(
      ({ nameInEsquema, path }) => nameInEsquema === keyPath.at(-1) && path.every((name) => keyPath.includes(name)),
    );
}
