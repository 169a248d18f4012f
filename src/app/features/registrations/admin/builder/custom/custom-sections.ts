import type { CustomFieldType, CustomSchema, CustomSection as SchemaSection } from '@core/records';
import { customFieldName } from '../../../schema/form-model';

interface Renamable {
  /** The name that the entry had when it was read. A new one has none. */
  id?: string;
}

export interface CustomField extends Renamable {
  name: string;
  type: CustomFieldType;
  required: boolean;
  /** Only the types that offer a choice have them. */
  options?: string[];
}

export interface CustomSection extends Renamable {
  title: string;
  description: string;
  customFields: CustomField[];
}

/** The types on offer, in their order, with their icons. */
export const customFieldTypes: readonly { code: CustomFieldType; icon: string }[] = [
  { code: 'STRING', icon: 'fas fa-font' },
  { code: 'TEXT', icon: 'fas fa-align-left' },
  { code: 'BOOL', icon: 'fas fa-circle-check' },
  { code: 'CHECKBOX', icon: 'fas fa-square-check' },
  { code: 'IMAGE', icon: 'fas fa-image' },
  { code: 'FILE', icon: 'fas fa-file' },
  { code: 'RADIOBUTTON', icon: 'fas fa-circle-dot' },
  { code: 'SELECTOR', icon: 'fas fa-square-caret-down' },
  { code: 'POINTS', icon: 'fas fa-arrow-down-1-9' },
  { code: 'MARK', icon: 'fas fa-star' },
  { code: 'DATE', icon: 'fas fa-calendar' },
  { code: 'TIME', icon: 'fas fa-clock' },
];

/** Older forms may hold "NUM", which is the same input as "POINTS". */
export const typeLabel = (type: CustomFieldType): string => `module.registrations.${type === 'NUM' ? 'POINTS' : type}`;

export const hasOptions = (type: CustomFieldType | null): boolean =>
  type === 'CHECKBOX' || type === 'RADIOBUTTON' || type === 'SELECTOR';

/** The platform stores no ids. What somebody has renamed since `before` was read is known by its place. */
export function customSectionsOf(
  auxForm: CustomSchema | null | undefined,
  before: readonly CustomSection[] = [],
): CustomSection[] {
  const sections = Object.entries(auxForm?.properties ?? {});
  const titles = idsOf(
    sections.map(([title]) => title),
    before.map(({ title }) => title),
  );
  return sections.map(([title, section], place) => {
    const fields = Object.entries(section.properties ?? {});
    const known = before.find((other) => other.title === titles[place]);
    const names = idsOf(
      fields.map(([key]) => customFieldName(key)),
      known?.customFields.map(({ name }) => name) ?? [],
    );
    return {
      id: titles[place],
      title,
      description: section.description ?? '',
      customFields: fields.map(([key, { type, options = [] }], place) => ({
        id: names[place],
        name: customFieldName(key),
        type,
        required: !!section.required?.includes(key),
        ...(hasOptions(type) && { options }),
      })),
    };
  });
}

const idsOf = (names: readonly string[], before: readonly string[]): string[] =>
  names.map((name, place) => {
    const former = before.at(place);
    return former === undefined || before.includes(name) || names.includes(former) ? name : former;
  });

/** Titles and names become keys through `fromEntries`, which takes even "__proto__" as an ordinary one. */
export function generateCustomFormSchema(sections: readonly CustomSection[]): CustomSchema {
  const properties = Object.fromEntries(sections.map((section) => [section.title, schemaSection(section)]));
  return { type: 'object', properties, required: [] };
}

function schemaSection({ description, customFields }: CustomSection): SchemaSection {
  return {
    type: 'object',
    description,
    properties: Object.fromEntries(
      customFields.map(({ name, type, options }) => [name, hasOptions(type) ? { type, options } : { type }]),
    ),
    required: customFields.filter(({ required }) => required).map(({ name }) => name),
  };
}
