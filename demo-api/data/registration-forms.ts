/*
 * Works out which form each registration shows, and supplies the conditions and sent files that go
 * with the forms. Short plans, keyed by registration id, list field names and condition ids.
 * `formOf` turns a plan into two subsets of the base schemas, a schema of custom fields and a list
 * of conditions. `createRegistrationForms` does this for every registration it is given, so one
 * without a plan still gets a default form. A final star travels with a name until the required
 * ones are picked out, and only then is it removed.
 */
import { readFileSync } from 'node:fs';
import type {
  CustomField,
  CustomSchema,
  InscriptionFormSchema,
} from '../../src/app/core/records/registration-forms.ts';
import { pdf } from '../pictures/pdf.ts';
import { baseSchemas, subsetOf } from './base-schemas.ts';
import { inscriptionIds } from './registrations.ts';
import type { Inscription } from './registrations.ts';

/** What a registration asks of each applicant. */
export interface InscriptionForm extends InscriptionFormSchema {
  inscriptionId: string;
  conditions: { id: string; required: boolean }[];
  /** The information texts of the platform's sections, by their keys. */
  internalTitles?: Record<string, string>;
}

/** A text to accept. `title` is its link, or the name of its document. */
export interface Condition {
  id: string;
  clubId: string;
  description: string;
  title: string;
  /** The document as a data URL. */
  file: string | null;
  visibility: boolean;
}

/** A file that was sent with a form. Only the office, its sender and the family of `userId` may read it. */
export interface FormFile {
  name: string;
  clubId: string;
  userId: string | null;
  senderId: string | null;
  field: string;
  /** A data URL. */
  content: string;
}

/** In these lists of names, a final "*" marks a required field. */
interface Plan {
  fields?: string;
  /** Asks for every field of the base schemas; `fields` then names only the required ones. */
  asksAll?: boolean;
  /**
   * Keyed by section title, then by field label. Both appear in the finished schema, the label as
   * the last part of the field's key.
   */
  sections?: Record<string, { description?: string; fields: Record<string, CustomField> }>;
  /**
   * Condition ids separated by single spaces, with the same star: '1* 2' requires the first and
   * leaves the second optional.
   */
  conditions?: string;
}

const kit = {
  description: 'La camiseta se entrega el primer día.',
  fields: {
    'Talla*': { type: 'SELECTOR', options: ['8', '10', '12', '14', 'S', 'M'] },
    'Nombre en la camiseta': { type: 'STRING' },
  } satisfies Record<string, CustomField>,
};

/**
 * The ids in `conditions` must match those given in `createRegistrationForms`, where '1' to '3'
 * belong to club '1' and '4' to club '2'. Nothing here checks this.
 */
const plans: Record<string, Plan> = {
  [inscriptionIds.campus]: { fields: 'phone1* allergies', sections: { Camiseta: kit }, conditions: '1* 2' },
  [inscriptionIds.school]: {
    fields: 'phone1* school sizeShirt allergies position dorsalSuggested',
    conditions: '1* 2',
  },
  [inscriptionIds.futsal]: {
    fields: 'phone1* owner ownerIdentificationDocument IBAN clubSeason position',
    conditions: '1*',
  },
  [inscriptionIds.closed]: { fields: 'gender phone1* identification address countryId regionId townId postalCodeId' },
  [inscriptionIds.playerFile]: {
    asksAll: true,
    fields: 'phone1*',
    conditions: '1* 2 3',
    sections: {
      Camiseta: { fields: { Talla: kit.fields['Talla*'], 'Nombre en la camiseta': { type: 'STRING' } } },
      Entrenamientos: {
        description: 'Nos ayuda a formar los grupos.',
        fields: {
          'Días disponibles': { type: 'CHECKBOX', options: ['Lunes', 'Miércoles', 'Viernes'] },
          'Mano dominante': { type: 'RADIOBUTTON', options: ['Derecha', 'Izquierda'] },
          'Vuelve a casa sin acompañante': { type: 'BOOL' },
          'Nivel de juego': { type: 'MARK' },
          'Puntos por partido': { type: 'POINTS' },
          'Años jugando': { type: 'NUM' },
          'Tiempo en 1.000 m': { type: 'TIME' },
          Observaciones: { type: 'TEXT' },
        },
      },
      Documentos: {
        fields: {
          'Último reconocimiento': { type: 'DATE' },
          'Foto para el anuario': { type: 'IMAGE' },
          'Autorización firmada': { type: 'FILE' },
        },
      },
    },
  },
  [inscriptionIds.football]: { fields: 'gender* phone1* sizeShirt position', conditions: '4*' },
};

const plain = (name: string) => name.replace(/\*$/, '');

/**
 * Gives each custom field a key made of registration id, running number and label. For the campus,
 * 'Talla*' becomes '1101__1__Talla' and is listed as required, while the shirt name becomes
 * '1101__2__Nombre en la camiseta'. Without sections the result is an object schema with no
 * properties.
 */
function customSchema(inscriptionId: string, sections: Plan['sections'] = {}): CustomSchema {
  // Counts on across sections, so the second section of the player file starts at 3. Moving or
  // inserting a field changes the keys of those after it.
  let count = 0;
  const properties = Object.entries(sections).map(([title, { description = '', fields }]) => {
    const named = Object.entries(fields).map(
      ([name, field]) => [`${inscriptionId}__${++count}__${name}`, field] as const,
    );
    // Has to look at the names while they still carry the star; the keys in `properties` are
    // stripped separately so that both lists agree.
    const required = named.filter(([name]) => name.endsWith('*')).map(([name]) => plain(name));
    const properties = Object.fromEntries(named.map(([name, field]) => [plain(name), field]));
    return [title, { type: 'object', description, properties, required }];
  });
  // Required fields are listed inside their section, so the outer list stays empty.
  return { type: 'object', properties: Object.fromEntries(properties), required: [] };
}

export function formOf({ id }: Inscription): InscriptionForm {
  // With no plan, or a plan without `fields`, 'phone1' is asked for but not required, because the
  // default has no star.
  const { fields = 'phone1', asksAll = false, sections, conditions = '' } = plans[id] ?? {};
  const names = fields.split(' ');
  const asks = (name: string) => asksAll || names.map(plain).includes(name);
  // Looks for the starred name itself. In the player file `asksAll` admits every field, yet only
  // 'phone1' passes this test.
  const requires = (name: string) => names.includes(`${name}*`);
  // Both base schemas are cut with the same two tests, so a plan need not say which one holds a
  // field. Splitting an empty `conditions` gives one empty string, and the filter removes it.
  return {
    inscriptionId: id,
    zaldekForm: subsetOf(baseSchemas.zaldekForm, asks, requires),
    playerForm: subsetOf(baseSchemas.playerForm, asks, requires),
    auxForm: customSchema(id, sections),
    conditions: conditions
      .split(' ')
      .filter(Boolean)
      .map((name) => ({ id: plain(name), required: name.endsWith('*') })),
  };
}

export function createRegistrationForms(_today: Date, { inscriptions }: { inscriptions: Inscription[] }) {
  const rules = pdf('Reglamento del club', 'Puntualidad, respeto y juego limpio.').toString('base64');
  const condition = (
    id: string,
    clubId: string,
    description: string,
    title = '',
    file: string | null = null,
  ): Condition => ({
    id,
    clubId,
    description,
    title,
    file,
    visibility: true,
  });
  const conditions = [
    condition('1', '1', 'Acepto el reglamento del club', 'reglamento.pdf', `data:application/pdf;base64,${rules}`),
    condition('2', '1', 'Autorizo el uso de imágenes en la web del club', 'https://club.example/derechos-de-imagen'),
    condition('3', '1', 'Quiero colaborar en la mesa de anotadores'),
    condition('4', '2', 'Accepto la normativa del club'),
  ];

  // The player pla1 has sent her photo and her identity card before.
  const picture = (name: string) => readFileSync(new URL(`../../src/assets/img/${name}`, import.meta.url), 'base64');
  // Index 0 is falsy, so only 'userPhoto' gets default-user.jpg and the two document fields get
  // default.jpg. The pictures are read synchronously, and a missing one throws here.
  const formFiles = ['userPhoto', 'imageDocument', 'imageDocumentAux'].map((field, index): FormFile => ({
    name: `0a1b2c3d-1006-4000-8000-00000000000${index}.jpg;image.jpeg`,
    clubId: '1',
    userId: '1006',
    senderId: '1006',
    field,
    content: `data:image/jpeg;base64,${picture(index ? 'default.jpg' : 'default-user.jpg')}`,
  }));

  return { inscriptionForms: inscriptions.map(formOf), conditions, formFiles };
}
