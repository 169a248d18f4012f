import type { CustomSchema, CustomSection, Json, PathObject, SchemaField } from '@core/records';
import { catalogues, optionalsFields } from './field-catalogues';
import type { CustomFieldModel, InscriptionFieldDescriptor, InscriptionSchemaKind } from './field-catalogues';

/** Turns schemas into the model that the sign-up form draws and the request detail lists. No argument is changed. */

export type FieldEntry = SchemaField &
  Omit<InscriptionFieldDescriptor, 'path' | 'nameInEsquema'> &
  Partial<Omit<CustomFieldModel, 'type'>> & {
    required: boolean;
    depended?: string;
    dependent?: readonly string[];
    options?: readonly string[];
    description?: string;
  };

/** A section of the form. Its fields are the entries whose value is a record: read them with `fieldsOf`. */
export interface SectionModel {
  name?: string;
  description?: string;
  [key: string]: FieldEntry | string | boolean | undefined;
}

export type InscriptionFormModel = Record<string, SectionModel>;

/** The field name, "///" and the section title. */
export type CustomFieldKey = `${string}///${string}`;

export const customFieldKey = (field: string, section: string): CustomFieldKey => `${field}///${section}`;

/** The platform puts two parts of its own before a name, each followed by "__". */
export const shownName = (name: string): string => name.split('__').at(-1)!;

/** Returns the name that the club gave a custom field, which may itself contain "__". */
export const customFieldName = (key: string): string => key.split('__').slice(2).join('__') || shownName(key);

export function isRecord(value: unknown): value is Json {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function fieldsOf(section: SectionModel): [key: string, entry: FieldEntry][] {
  return Object.entries(section).filter((entry): entry is [string, FieldEntry] => isRecord(entry[1]));
}

/** Returns the path object at the end of a path, if the schema has it. */
export function pathObjectOf(schema: PathObject | undefined, path: readonly string[]): PathObject | undefined {
  return path.reduce((holder, name) => holder?.properties?.[name] as PathObject | undefined, schema);
}

export interface FoundField {
  descriptor: InscriptionFieldDescriptor;
  record: SchemaField;
  required: boolean;
}

/** Returns the catalogue's sections that have a field in the schema, with those fields. */
export function sectionsIn(schema: PathObject | undefined, kind: InscriptionSchemaKind) {
  return Object.entries(catalogues[kind])
    .map(([key, section]) => ({ key, section, fields: section.properties.flatMap((field) => find(schema, field)) }))
    .filter(({ fields }) => fields.length);
}

export function catalogueModel(
  schema: PathObject | undefined,
  kind: InscriptionSchemaKind = 'zaldek',
): InscriptionFormModel {
  return Object.fromEntries(
    sectionsIn(schema, kind).map(({ key, section: { name, description }, fields }) => [
      key,
      {
        ...Object.fromEntries(fields.map((field) => [field.descriptor.nameInEsquema, entryOf(field)])),
        name,
        description,
      },
    ]),
  );
}

/** The catalogue model without the sections' texts and without the checks of the sign-up form. */
export function reducedModel(
  schema: PathObject | undefined,
  kind: InscriptionSchemaKind = 'zaldek',
): InscriptionFormModel {
  const reduce = ({ customValidator: _check, notRequired: _optional, ...entry }: FieldEntry) => entry;
  return Object.fromEntries(
    Object.entries(catalogueModel(schema, kind)).map(([key, section]) => [
      key,
      Object.fromEntries(fieldsOf(section).map(([name, entry]) => [name, reduce(entry)])),
    ]),
  );
}

export function customModel(schema: CustomSchema | undefined): InscriptionFormModel {
  return Object.fromEntries(
    Object.entries(schema?.properties ?? {}).map(([title, section]) => {
      const { type, description } = section;
      const head = description
        ? { description }
        : { type, description: '', required: !!schema?.required?.includes(title) };
      return [title, { name: shownName(title), ...head, ...customFields(title, section) }];
    }),
  );
}

function find(schema: PathObject | undefined, descriptor: InscriptionFieldDescriptor): FoundField[] {
  const holder = pathObjectOf(schema, descriptor.path);
  const record = holder?.properties?.[descriptor.nameInEsquema] as SchemaField | undefined;
  return record ? [{ descriptor, record, required: !!holder?.required?.includes(descriptor.nameInEsquema) }] : [];
}

function entryOf({ descriptor, record, required }: FoundField): FieldEntry {
  const { path: _path, nameInEsquema: _key, inputType = 'text', ...look } = descriptor;
  return {
    ...record,
    ...(inputType === 'object' && record.dependance),
    ...(inputType === 'image' && { errorMessage: 'global.validator.invalid_image' }),
    ...look,
    inputType,
    required,
  };
}

function customFields(title: string, { properties, required }: CustomSection): Record<string, FieldEntry> {
  return Object.fromEntries(
    Object.entries(properties ?? {}).map(([name, field]) => [
      customFieldKey(name, title),
      { ...field, name: customFieldName(name), required: !!required?.includes(name), ...optionalsFields[field.type] },
    ]),
  );
}
