import { signal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import type { Id, InscriptionQuestions, SeasonRecord, SportSectionRecord } from '@core/records';
import type { ConditionTable } from './conditions/condition-table';
import { generateCustomFormSchema } from './custom/custom-sections';
import type { CustomField, CustomSection } from './custom/custom-sections';
import type { FieldSectionValues, FieldTables } from './fields/field-tables';
import { registrationForm } from './registration-form';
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

/** What people can change in a registration. Its access rules are stored together, but each of them counts for itself. */
export type GeneralData = Omit<RegistrationValues, 'privateData'> & RegistrationValues['privateData'];
/** Without requests, they can change its questions, too. */
export type WholeRegistration = GeneralData & QuestionValues;

export const valuesOf = ({ fields, customSections, conditions }: Questions): QuestionValues => ({
  fields: fields.values(),
  customSections: customSections().map((section) => ({
    ...section,
    id: section.id ?? section.title,
    customFields: section.customFields.map((field) => ({ ...field, id: field.id ?? field.name })),
  })),
  conditions: conditions.links().map(({ inscriptionCheckFormId: id, required }) => ({ id, required })),
});

export function generalDataOf({ form }: Pick<RegistrationDraft, 'form'>): GeneralData {
  const { privateData, ...values } = form.getRawValue();
  return { ...values, ...privateData };
}

export const wholeOf = (draft: FullDraft): WholeRegistration => ({
  ...generalDataOf(draft),
  ...valuesOf(draft.questions),
});

/** Returns the draft with other values in its form. */
export function withGeneralData<Draft extends RegistrationDraft>(
  draft: Draft,
  { roles, teams, dates, ...values }: GeneralData,
): Draft {
  return { ...draft, form: registrationForm({ ...values, privateData: { roles, teams, dates } }) };
}

export function withWhole(draft: FullDraft, values: WholeRegistration): FullDraft {
  const { fields, conditions } = draft.questions;
  const questions = {
    ...draft.questions,
    fields: fields.storedAs(schemasOf(fields, values)),
    customSections: signal<CustomSection[]>(values.customSections),
    conditions: conditions.withLinks(values.conditions),
  };
  return { ...withGeneralData(draft, values), questions };
}

export function schemasOf(tables: FieldTables, { fields, customSections }: QuestionValues): InscriptionQuestions {
  const { zaldekForm, playerForm, inscriptionInternalTitles } = tables.choice(fields);
  return { zaldekForm, playerForm, auxForm: generateCustomFormSchema(customSections), inscriptionInternalTitles };
}
