/*
 * Joins the registration's form schemas with the answers of one request into a tree that can be
 * drawn without knowing either. `createForm` walks the fields of each section, `findAnswer` looks
 * up the stored value, and `shownValue` turns it into text with the help of `Wording`. Names of
 * places and positions may have to be loaded, so every item is a promise and the tree resolves as
 * a whole. `getCheckForms` stands apart and pairs the check forms with their ticks.
 */
import type { Day, InscriptionSchemas, JoinedInscriptionData, Json } from '@core/records';
import { dayOfAnswer, durationText, reversedDay, textOf } from '../../schema/answer-texts';
import { isFilled, shownMeasure } from '../../schema/answers';
import { catalogueModel, customFieldKey, customModel, fieldsOf } from '../../schema/form-model';
import type { FieldEntry } from '../../schema/form-model';
import { isNamed } from './answer-names';
import type { NameAnswer } from './answer-names';

/** A field with its answer, or a group of further items. `name` is a catalogue key or a plain text. */
export interface RequestDataItem {
  name: string;
  /**
   * Set on fields and absent on groups, which have `properties` instead.
   */
  key?: string;
  type?: string;
  value?: string | number;
  properties?: RequestDataItem[];
}

export interface RequestCheckFormItem {
  description: string;
  checked: boolean;
}

/** The texts that take a request or the language in use. */
export interface Wording {
  nameOf: NameAnswer;
  longDay(day: Day): string;
  measure(value: number, unit: string): string;
  text(key: string): string;
}

/**
 * Looser than `FieldEntry`, so that a tutor's field can be given with just a name and a type.
 */
type Field = Pick<FieldEntry, 'name' | 'auxType' | 'options' | 'unit'> & { type?: string; inputType?: string };
type Answered = Pick<JoinedInscriptionData, 'data' | 'playerData' | 'auxForm' | 'tutorData'>;

/**
 * The outer keys are the titles of the groups. Inside, each key of a tutor's record points to the
 * catalogue key of its label. The order here is the order on the screen.
 */
const tutorsTemplate: Record<string, Record<string, string>> = {
  'global.inscription.personal_data': {
    firstName: 'global.inscription.name',
    lastName: 'global.placeholder.surname',
    secondSurname: 'global.placeholder.second_surname',
    birthdate: 'global.placeholder.birthdate',
    birthplace: 'global.placeholder.birthplace',
    email: 'global.placeholder.email',
    gender: 'global.placeholder.gender',
  },
  'global.inscription.documentation': {
    identificationDocumentType: 'global.placeholder.identification_document_type',
    identificationDocument: 'global.placeholder.identification_document',
  },
  'global.user_navigation.contact_data': {
    phone1: 'global.inscription.contact_phone1',
    phone2: 'global.inscription.contact_phone2',
    phone3: 'global.inscription.contact_phone3',
  },
};

/** Returns the sections of the registration's forms with the request's answers, and then one section per tutor. */
export function createForm(
  request: Answered,
  schemas: Partial<Pick<InscriptionSchemas, 'zaldekForm' | 'playerForm' | 'auxForm'>>,
  wording: Wording,
): Promise<RequestDataItem[]> {
  // The order decides which answer wins when a key occurs in more than one part: the first filled
  // one is shown.
  const answers = [request.data, request.playerData, request.auxForm];
  const item = async (key: string, field: Field, data: unknown): Promise<RequestDataItem> => ({
    key,
    name: field.name,
    type: field.inputType ?? field.type,
    value: await shownValue(key, field, findAnswer(key, data), wording),
  });
  // The items load side by side, and `Promise.all` still returns them in the order of the fields.
  const group = async (name: string, items: Promise<RequestDataItem>[]) => ({
    name,
    properties: await Promise.all(items),
  });
  const subItems = (fields: Readonly<Record<string, Field>>) =>
    Object.entries(fields).map(([key, field]) => item(key, field, answers));

  // The parts of an object field stand directly in their section; an array field keeps its label above them.
  const itemsOf = ([key, entry]: [string, FieldEntry]) => {
    if (entry.properties) return subItems(entry.properties);
    return [entry.arrayDescription ? group(entry.name, subItems(entry.arrayDescription)) : item(key, entry, answers)];
  };
  // Sections without fields are dropped, so no empty heading appears. A section that has no name
  // is titled with its key.
  const sections = [
    catalogueModel(schemas.zaldekForm),
    catalogueModel(schemas.playerForm, 'player'),
    customModel(schemas.auxForm),
  ]
    .flatMap((model) => Object.entries(model))
    .filter(([, section]) => fieldsOf(section).length)
    .map(([key, section]) => group(section.name || key, fieldsOf(section).flatMap(itemsOf)));

  // Each tutor is searched alone, so an answer missing for one is not filled from another or from
  // the applicant. The number shown starts at 1.
  const tutors = (request.tutorData ?? []).map((tutor, position) => {
    const groups = Object.entries(tutorsTemplate).map(([title, labels]) =>
      group(
        title,
        Object.entries(labels).map(([key, name]) => item(key, { name, type: 'text' }, tutor)),
      ),
    );
    return group('global.common.tutors', [group(`${wording.text('global.common.tutor')} ${position + 1}`, groups)]);
  });
  return Promise.all([...sections, ...tutors]);
}

export function getCheckForms(
  { inscriptionCheckForms }: Pick<InscriptionSchemas, 'inscriptionCheckForms'>,
  answers: JoinedInscriptionData['inscriptionRequestCheckForm'] | undefined,
): RequestCheckFormItem[] {
  return (inscriptionCheckForms ?? []).map(({ id, description, InscriptionRelationCheckForm: relation }) => {
    // The answers refer to a check form by text, hence `String`. Without a relation the form's own
    // id is used: id 7 is looked up as '7'.
    const relationId = String(relation?.inscriptionCh ?? relation?.inscriptionCheckFormId ?? id);
    const answer = answers?.find(({ inscriptionCheckFormId }) => inscriptionCheckFormId === relationId);
    // A check form that nobody has answered counts as not checked.
    return { description, checked: !!answer?.checked };
  });
}

interface Answer {
  value: unknown;
  /** The record that holds the value. A town is named by the country and the region beside it. */
  record: Json;
}

/** Searches depth first. A custom field matches only inside its own section. */
function findAnswer(fieldKey: string, data: unknown, parentKey = ''): Answer | undefined {
  if (!data || typeof data !== 'object') return undefined;
  const record = data as Json;
  for (const [key, value] of Object.entries(record)) {
    // An unfilled match ends the search of this record only; the caller goes on with the next one.
    // With `email` empty in `data` and filled in `playerData`, the second is found.
    if (key === fieldKey || customFieldKey(key, parentKey) === fieldKey)
      return isFilled(value) ? { value, record } : undefined;
    const inner = findAnswer(fieldKey, value, key);
    if (inner) return inner;
  }
  return undefined;
}

async function shownValue(
  key: string,
  field: Field,
  answer: Answer | undefined,
  wording: Wording,
): Promise<string | number> {
  // Comes first, so a question without an answer loads no list of names.
  if (!answer) return '';
  const { value, record } = answer;
  // The type of a custom field decides how its value is read, so this has to come before the
  // checks on the value itself.
  if (field.auxType) return customValue(field, value, wording);
  // A list shows the `number` of each element: numbers '5' and '7' become '5,7'.
  if (Array.isArray(value)) return value.map((element) => textOf(element?.number)).join(',');
  if (typeof value === 'boolean') return wording.text(yesOrNo(value));
  if (isNamed(key)) return wording.nameOf(key, record);
  if (key === 'birthdate') return reversedDay(textOf(value));
  const measure = shownMeasure(field.unit, value);
  // A value that does not give a number as a measure falls through and is shown as its plain text.
  if (field.unit && typeof measure === 'number') return wording.measure(measure, field.unit);
  if (key !== 'gender') return textOf(value);
  // 'female' and 'other' have their own texts; every other filled value gets the text for male.
  return wording.text(`global.common.${value === 'female' || value === 'other' ? value : 'male'}`);
}

function customValue({ auxType, options = [] }: Field, value: unknown, wording: Wording): string | number {
  switch (auxType) {
    case 'BOOL':
      return wording.text(yesOrNo(value));
    case 'TIME':
      return durationText(Number(value));
    case 'DATE':
      // `Number` also accepts digits held as text. What is not a finite number gives '' instead of
      // an invalid day.
      return Number.isFinite(Number(value)) ? wording.longDay(dayOfAnswer(Number(value))) : '';
    case 'CHECKBOX':
    case 'RADIOBUTTON':
    case 'SELECTOR':
      // The answer is one index into `options` or a list of them. With options A, B and C, 1 gives
      // 'B' and [0, 2] gives 'A,C'. An index outside the options adds nothing.
      return [value]
        .flat()
        .flatMap((index) => options[Number(index)] ?? [])
        .join(',');
    default:
      return typeof value === 'number' ? value : textOf(value);
  }
}

const yesOrNo = (flag: unknown): string => (flag ? 'global.common.yes' : 'global.common.no');
