import { dayOf } from '@core/days/dates';
import type { Day, Json } from '@core/records';
import { gramsOf, kilogramsOf } from '@core/weights';
import { catalogues } from './field-catalogues';
import type { InscriptionFieldDescriptor, InscriptionSchemaKind } from './field-catalogues';
import { customFieldKey, fieldsOf, isRecord } from './form-model';
import type { FieldEntry, InscriptionFormModel } from './form-model';

/** Converts between a form's flat values and the nested answers that the platform stores. No argument is changed. */

export const isGiven = (value: unknown): boolean => value !== undefined && value !== null;
export const isFilled = (value: unknown): boolean => isGiven(value) && value !== '';

/** Returns the local calendar day of a date. A bare day stays as it is, in every time zone. */
export function formatDate(date: string | Date): Day {
  return typeof date === 'string' && /^\d{4}-\d\d-\d\d$/.test(date) ? date : dayOf(date);
}

const units = new Map(
  Object.values(catalogues)
    .flatMap((catalogue) => Object.values(catalogue))
    .flatMap(({ properties }) => properties.map(({ nameInEsquema, unit }) => [nameInEsquema, unit])),
);

/** Returns a stored measure in its unit, as a number, and any other answer as it is. */
export function shownMeasure(unit: InscriptionFieldDescriptor['unit'], stored: unknown): unknown {
  if (!unit || !isFilled(stored) || Number.isNaN(Number(stored))) return stored;
  return unit === 'kg' ? kilogramsOf(Number(stored)) : Number(stored);
}

export function catalogueAnswers(values: Json, kind: InscriptionSchemaKind): Json {
  const data: Json = {};
  for (const descriptor of Object.values(catalogues[kind]).flatMap(({ properties }) => properties)) {
    const value = values[descriptor.nameInEsquema];
    if (!isGiven(value)) continue;
    const holder = descriptor.path.reduce((outer, name) => (outer[name] ??= {}) as Json, data);
    holder[descriptor.nameInEsquema] = catalogueAnswer(descriptor, value);
  }
  return data;
}

export function customAnswers(values: Json, model: InscriptionFormModel): Json {
  const sections = Object.entries(model).map(([title, section]) => {
    const answers = fieldsOf(section)
      .filter(([key]) => isGiven(values[key]))
      .map(([key, entry]) => [fieldNameIn(key, title), customAnswer(entry, values[key])] as const)
      .filter(([, answer]) => isGiven(answer) && !Number.isNaN(answer));
    return [title, Object.fromEntries(answers)] as const;
  });
  return Object.fromEntries(sections.filter(([, answers]) => Object.keys(answers).length));
}

/**
 * Lists stored answers by the keys of the form's fields. The sub-fields of object answers are listed too, because a
 * person's own data holds them outside any object field.
 */
export function storedValues(nested: readonly (Json | null | undefined)[], custom?: Json | null): Json {
  const flatten = (record: Json): [string, unknown][] =>
    Object.entries(record).flatMap(([key, value]) => (isRecord(value) ? flatten(value) : [[key, value]]));
  const customValues = Object.entries(custom ?? {}).flatMap(([title, answers]) =>
    Object.entries(answers ?? {}).map(([name, value]) => [customFieldKey(name, title), value] as const),
  );
  const values = [...nested.flatMap((data) => flatten(data ?? {})), ...customValues];
  return Object.fromEntries(
    values.filter(([, value]) => isGiven(value)).map(([key, value]) => [key, shownMeasure(units.get(key), value)]),
  );
}

function catalogueAnswer(
  { inputType, arrayDescription = {}, unit }: InscriptionFieldDescriptor,
  value: unknown,
): unknown {
  if (unit === 'kg' && isFilled(value)) return String(gramsOf(Number(value)));
  if (inputType === 'date') return formatDate(value as string);
  if (inputType === 'object')
    return Object.fromEntries(Object.entries(value as Json).filter(([, part]) => isFilled(part)));
  if (inputType !== 'array') return value;
  return (value as Json[]).map(({ id: _id, ...row }) => {
    for (const [key, { type }] of Object.entries(arrayDescription)) {
      if (type === 'date' && row[key]) row[key] = formatDate(row[key] as string);
    }
    return row;
  });
}

function customAnswer({ auxType }: FieldEntry, value: unknown): unknown {
  if (auxType === 'CHECKBOX') return Array.isArray(value) ? value.flatMap((tick, index) => (tick ? index : [])) : [];
  if (auxType === 'DATE') return Math.floor(new Date(value as number).getTime() / 1000);
  return auxType ? value : undefined;
}

function fieldNameIn(key: string, title: string): string {
  return key.slice(0, -customFieldKey('', title).length).replaceAll('///', '/');
}
