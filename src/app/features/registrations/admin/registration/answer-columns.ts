/*
 * Turns field keys, tutors and prices into columns that each carry a key, the settings for the
 * table and a function that reads the value from a request. Form fields go one of two ways: custom
 * fields are interpreted by their own type, the others through the field catalogue. Tutor and
 * price columns depend on the requests at hand, so their number can change with the data. Readers
 * run once per request and must cope with parts that a request lacks. Those that look up a name
 * return a promise, so callers have to await the result.
 */
import { emailOf, fullNameOf } from '@core/people';
import type {
  ApplicantData,
  CustomField,
  CustomFieldType,
  Day,
  InscriptionRequestRecord,
  Json,
  RegistrationFieldIndex,
  ShopProductRecord,
  StoredPurchase,
  Tutor,
} from '@core/records';
import type { FilterOption } from '@shared/zaldek-table/table-settings';
import type { RequestColumn } from '../../requests/request-table-settings';
import { dayOfAnswer, durationText, textOf } from '../../schema/answer-texts';
import { isFilled, shownMeasure } from '../../schema/answers';
import { getColumnType } from '../../schema/field-catalogues';
import type { InscriptionFieldDescriptor } from '../../schema/field-catalogues';
import { customFieldName, isRecord, shownName } from '../../schema/form-model';
import { conceptOf, pricesOf } from '../../payment/find-price';
import { isNamed } from '../../requests/detail/answer-names';
import type { NameAnswer } from '../../requests/detail/answer-names';

/** Builds the columns of the advanced table that come from a registration's form, its tutors and its prices. */

interface TableTutor {
  userData?: ApplicantData;
  userDocumentation?: Tutor['userDocumentation'] | Tutor['userDocumentation'][];
  userClub?: {
    phone1?: string;
    phone2?: string;
    phone3?: string;
    member?: boolean;
    memberNumber?: string | number | null;
  };
}

/**
 * In this looser shape each part of a tutor may be missing and the documents may be one or a list,
 * so readers check before they read.
 */
export type TableRequest = Omit<InscriptionRequestRecord, 'tutorData'> & {
  tutorData?: TableTutor[];
  product?: ShopProductRecord | null;
  purchase?: StoredPurchase | null;
};

export interface AnswerColumn {
  /**
   * Names both the column and the value in a row, so the table finds one by the other.
   */
  key: string;
  settings: RequestColumn;
  /** Answers that hold an id give its name later. */
  read: (request: TableRequest) => unknown;
}

export interface Texts {
  translate(key: string): string;
  day(day: Day): string;
  nameOf: NameAnswer;
}

const yesOrNo: FilterOption[] = [
  { nameValue: 'global.common.yes', searchValue: true },
  { nameValue: 'global.common.no', searchValue: false },
];
const dateLook: RequestColumn = { type: 'date', dateFormat: 'L', filterType: { type: 'date' } };
const contactLook: RequestColumn = { type: 'contact', filterType: { type: 'text' } };
const numberLook: RequestColumn = { type: 'number', filterType: { type: 'number' } };
/** "No" also finds the rows without a value. */
const boolLook = (key: string): RequestColumn => ({
  type: 'bool',
  filterType: { type: 'selector', options: yesOrNo },
  // The choice may be a single value or a list; the match is returned as 1 or 0.
  customFilterFunction: (row, chosen) => Number([chosen].flat().includes(!!row[key])),
});

/**
 * The look is spread last and may override the defaults, such as the type or the filter. Without a
 * look the column is plain text that can be sorted and filtered.
 */
const column = (title: string, look?: RequestColumn): RequestColumn => ({
  ...{ title, configTitle: title, type: 'text', role: 'detail', sort: true, filter: true },
  ...look,
});
const eachWithBlank = (parts: unknown[]) => parts.map((part) => `${textOf(part)} `).join('');

export function generateColumns(schemas: RegistrationFieldIndex, texts: Texts): AnswerColumn[] {
  return Object.entries(schemas).flatMap(([key, field]) => {
    // zaldekForm_UserDataSeason_weight splits into the form zaldekForm and the path
    // UserDataSeason, weight. Custom names may hold "_" themselves, so their parts are joined
    // again and split by other rules.
    const [form, ...parts] = key.split('_');
    if (form === 'auxForm') return customColumn(parts.join('_'), field);
    // Equipment is one field with several properties, and each property gets a column of its own.
    const paths =
      parts.at(-1) === 'equipment' ? Object.keys(field.properties ?? {}).map((name) => [...parts, name]) : [parts];
    return paths.flatMap((path) => {
      const entry = getColumnType(form, [form, ...path]);
      // Fields that the catalogue does not know, and pictures, get no column.
      if (!entry || entry.inputType === 'image') return [];
      const read = ({ data, playerData }: TableRequest) =>
        catalogueValue(entry, form === 'zaldekForm' ? data : playerData, texts);
      return { key: entry.nameInEsquema, settings: column(entry.nameInEsquema, entry.unit && numberLook), read };
    });
  });
}

function catalogueValue(entry: InscriptionFieldDescriptor, answers: unknown, texts: Texts): unknown {
  const name = entry.nameInEsquema;
  // Walks down to the record that holds the field, not to the value itself. A step that finds no
  // record leads to undefined, and the cell stays empty.
  const holder = entry.path.reduce((outer, part) => (isRecord(outer) ? outer[part] : undefined), answers);
  if (!isRecord(holder)) return '';
  const value = holder[name];
  // This comes before the checks of the value because a name may depend on its neighbours: a
  // townId is looked up together with the regionId beside it.
  if (isNamed(name)) return texts.nameOf(name, holder);
  if (typeof value === 'boolean') return texts.translate(`global.common.${value ? 'yes' : 'no'}`);
  if (entry.inputType === 'object') {
    // The first property in the catalogue acts as the switch for the others, so the order there
    // matters. If it is not set, the whole answer counts as empty; if it is, the others are shown
    // without the switch itself.
    const [[flag], ...others] = Object.entries(entry.properties ?? {});
    if (!isRecord(value) || !value[flag]) return '';
    return eachWithBlank(others.filter(([, { type }]) => type !== 'image').map(([name]) => value[name]));
  }
  if (entry.inputType === 'array') {
    // Takes the parts in the order of the catalogue, not of the stored item, and writes filled
    // dates as local days. Each item then ends with a line break.
    const partsOf = (item: Json) =>
      Object.entries(entry.arrayDescription ?? {}).map(([name, { type }]) =>
        type === 'date' && item[name] ? texts.day(textOf(item[name])) : item[name],
      );
    return Array.isArray(value) ? value.map((item) => `${eachWithBlank(partsOf(item ?? {}))}\n`).join('') : '';
  }
  if (entry.unit) return shownMeasure(entry.unit, value);
  return name === 'gender' ? genderText(textOf(value), texts) : textOf(value);
}

const genderText = (gender: string | undefined, texts: Texts) =>
  gender ? texts.translate(`global.common.${gender}`) : '';

/** `path` is a section's title, "_" and a field's name. Both may hold "_" too, so answers are found by the whole path. */
function customColumn(path: string, { type, options = [] }: Partial<CustomField>): AnswerColumn[] {
  // The first pattern looks for a field that starts with two parts, each followed by "__":
  // Sub_12_7__1__mi_campo gives Sub_12 and 7__1__mi_campo. Other paths are cut at their first "_",
  // and a path without one is all field, with an empty section.
  const [, section = '', field = path] = /^(.*)_([^_]+__[^_]+__.*)$/s.exec(path) ?? /^([^_]*)_(.*)$/s.exec(path) ?? [];
  const key = `${section}-${field}`;
  // Choices are stored as the index of the option; an index outside the list gives an empty text.
  const optionAt = (index: unknown) => options[Number(index)] ?? '';
  const kinds: Partial<Record<CustomFieldType, [look: RequestColumn, convert: (value: unknown) => unknown]>> = {
    STRING: [{}, textOf],
    TEXT: [{ class: 'long-text', longest: 250 }, textOf],
    TIME: [{}, (value) => durationText(Number(value))],
    CHECKBOX: [{}, (value) => options.filter((_, index) => [value].flat().map(Number).includes(index)).join(',')],
    SELECTOR: [{}, optionAt],
    RADIOBUTTON: [{}, optionAt],
    POINTS: [numberLook, (value) => value],
    BOOL: [boolLook(key), (value) => value],
    DATE: [dateLook, (value) => (Number.isFinite(Number(value)) ? dayOfAnswer(Number(value)) : undefined)],
  };
  const kind = type && kinds[type];
  // A field without a type, or with a type that is not listed above, gets no column.
  if (!kind) return [];
  const [look, convert] = kind;
  const read = ({ auxForm }: TableRequest) => {
    // The split above serves the key and the title only. Here the stored section titles are tried
    // against the path, and the rest must exist as a field in that section, so a title that is
    // merely the beginning of another does not match by mistake.
    const [title, answers] = Object.entries(auxForm ?? {}).find(
      ([name, answers]) => isRecord(answers) && path.startsWith(`${name}_`) && path.slice(name.length + 1) in answers,
    ) ?? [''];
    const value = isRecord(answers) ? answers[path.slice(title.length + 1)] : undefined;
    // Unanswered fields skip the conversion, since Number(null) would be 0 and pick the first
    // option.
    return isFilled(value) ? convert(value) : undefined;
  };
  const settings = column(`${shownName(section)}-${customFieldName(field)}`, { ...look, dontTranslateTitle: true });
  return [{ key, settings, read }];
}

/** Returns eight columns for each tutor of the request that has the most. */
export function tutorColumns(requests: readonly TableRequest[], texts: Texts): AnswerColumn[] {
  // The rows hold the translated gender, so the filter has to search for the same translated text.
  const options = ['male', 'female', 'other']
    .map((gender) => genderText(gender, texts))
    .map((text) => ({ nameValue: text, searchValue: text }));
  const documentText = (document: Tutor['userDocumentation']) =>
    `${document?.identificationDocument ?? ''} ${document?.identificationDocumentType ?? ''}`;
  const phonesOf = ({ phone1, phone2, phone3 }: NonNullable<TableTutor['userClub']>) =>
    [phone1, phone2, phone3].filter(Boolean).join('\n');
  // Saved column choices hold these keys, so their spelling stays as it is.
  const fields: [stem: string, title: string, read: (tutor: TableTutor) => unknown, look?: RequestColumn][] = [
    ['Nombre', 'nameTutor', ({ userData }) => userData && fullNameOf(userData)],
    ['Fecha Nacimiento', 'birthdateTutor', ({ userData }) => userData?.birthdate ?? '', dateLook],
    ['Nacionalidad', 'nationalityTutor', ({ userData }) => userData && texts.nameOf('birthplace', userData)],
    [
      'Género',
      'genderTutor',
      ({ userData }) => userData && genderText(userData.gender, texts),
      { filterType: { type: 'selector', options } },
    ],
    [
      'Documento de indentidad',
      'identificationTutor',
      ({ userDocumentation: documents }) => documents && [documents].flat().map(documentText).join(','),
    ],
    ['Teléfonos', 'phoneTutor', ({ userClub }) => userClub && phonesOf(userClub), contactLook],
    ['Correo electrónico', 'emailTutor', ({ userData }) => userData && emailOf(userData), contactLook],
    [
      'Numero de miembro',
      'memberageTutor',
      ({ userClub }) => (userClub?.member ? userClub.memberNumber : null) ?? '',
      numberLook,
    ],
  ];
  // The 0 keeps the count valid when there are no requests, as Math.max without arguments gives
  // -Infinity.
  const count = Math.max(0, ...requests.map(({ tutorData }) => tutorData?.length ?? 0));
  return Array.from({ length: count }, (_, position) =>
    fields.map(([stem, title, read, look]) => ({
      key: `${stem} (Tutor ${position + 1})`,
      settings: column(title, { ...look, titleVariables: { i: position + 1 } }),
      // A tutor who lacks the detail shows a dash, while a position without a tutor stays
      // undefined. An empty text from a reader is kept as it is.
      read: ({ tutorData }: TableRequest) => tutorData?.[position] && (read(tutorData[position]) ?? '-'),
    })),
  ).flat();
}

/** Returns a yes/no column for each price of the requests' products. Prices of the same name share one. */
export function productColumns(requests: readonly TableRequest[]): AnswerColumn[] {
  // Requests often share a product; the map by id keeps each one once, so its prices are not
  // gathered repeatedly.
  const products = new Map(requests.flatMap(({ product }) => (product ? [[product.id, product] as const] : [])));
  const priceIds = new Map<string, string[]>();
  for (const named of [...products.values()].flatMap(pricesOf)) {
    const key = conceptOf(named);
    // If two products each have a price called Fee, with the ids 4 and 9, the map holds Fee with
    // both ids, and choosing either one sets the column to true.
    priceIds.set(key, [...(priceIds.get(key) ?? []), named.price.id]);
  }
  return [...priceIds].map(([key, ids]) => ({
    key,
    settings: column(key, { ...boolLook(key), dontTranslateTitle: true }),
    read: ({ product, purchase }) =>
      !!product && !!purchase?.productPrices?.some(({ priceId }) => ids.includes(priceId)),
  }));
}
