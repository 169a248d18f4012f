import type { WritableSignal } from '@angular/core';
import type { ConditionLink, Id, InscriptionQuestions, SeasonRecord, SportSectionRecord } from '@core/records';
import type { ConditionTable } from './conditions/condition-table';
import { generateCustomFormSchema } from './custom/custom-sections';
import type { CustomField, CustomSection } from './custom/custom-sections';
import type { FieldSectionValues, FieldTables } from './fields/field-tables';
import type { RegistrationForm } from './registration-form';
import type { RegistrationValues } from './registration-values';

/** What the sign-up form asks. It can be edited only while the registration has no requests. */
export interface Questions {
  sportSections: SportSectionRecord[];
  fields: FieldTables;
  customSections: WritableSignal<CustomSection[]>;
  conditions: ConditionTable;
}

/** A registration on screen. */
export interface RegistrationDraft {
  /** Null for a new one. */
  id: Id | null;
  form: RegistrationForm;
  /** Informative prices can be changed only where there are some. */
  hasPrices: boolean;
  seasons: SeasonRecord[];
  /** The registrations of which this one is a child. */
  parents: { id: Id }[];
  questions?: Questions;
}

export type FullDraft = Required<RegistrationDraft>;

/** The questions as plain lists. Every entry has an id, so that the changes of two people can be merged. */
export interface QuestionValues {
  fields: FieldSectionValues[];
  customSections: (CustomSection & { id: string; customFields: (CustomField & { id: string })[] })[];
  conditions: { id: Id; required: boolean }[];
}

/** Everything that people can change in a registration without requests. */
export type WholeRegistration = RegistrationValues & QuestionValues;

export const questionValues = (
  fields: FieldTables,
  customSections: readonly CustomSection[],
  conditions: readonly ConditionLink[],
): QuestionValues => ({
  fields: fields.values(),
  customSections: customSections.map((section) => ({
    ...section,
    id: section.title,
    customFields: section.customFields.map((field) => ({ ...field, id: field.name })),
  })),
  conditions: conditions.map(({ inscriptionCheckFormId: id, required }) => ({ id, required })),
});

export const valuesOf = ({ fields, customSections, conditions }: Questions): QuestionValues =>
  questionValues(fields, customSections(), conditions.links());

export function schemasOf(tables: FieldTables, { fields, customSections }: QuestionValues): InscriptionQuestions {
  const { zaldekForm, playerForm, inscriptionInternalTitles } = tables.choice(fields);
  return { zaldekForm, playerForm, auxForm: generateCustomFormSchema(customSections), inscriptionInternalTitles };
}
