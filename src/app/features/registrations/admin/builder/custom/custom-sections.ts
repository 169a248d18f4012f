import type { CustomFieldType, CustomSchema, CustomSection as SchemaSection } from '@core/records';
import { customFieldName } from '../../../schema/form-model';

export interface CustomField {
  name: string;
  type: CustomFieldType;
  required: boolean;
  /** Only the types that offer a choice have them. */
  options?: string[];
}

export interface CustomSection {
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

export function customSectionsOf(auxForm: CustomSchema | null | undefined): CustomSection[] {
  return Object.entries(auxForm?.properties ?? {}).map(([title, section]) => ({
    title,
    description: section.description ?? '',
    customFields: Object.entries(section.properties ?? {}).map(([key, { type, options = [] }]) => ({
      name: customFieldName(key),
      type,
      required: !!section.required?.includes(key),
      ...(hasOptions(type) && { options }),
    })),
  }));
}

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
