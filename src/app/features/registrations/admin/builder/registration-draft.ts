import type { WritableSignal } from '@angular/core';
import type { Id, InscriptionQuestions, SeasonRecord, SportSectionRecord } from '@core/records';
import type { ConditionTable } from './conditions/condition-table';
import { generateCustomFormSchema } from './custom/custom-sections';
import type { CustomSection } from './custom/custom-sections';
import type { FieldTables } from './fields/field-tables';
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
  /** The values that the form started with. */
  loaded: RegistrationValues;
  seasons: SeasonRecord[];
  /** The registrations of which this one is a child. */
  parents: { id: Id }[];
  questions?: Questions;
}

export type FullDraft = Required<RegistrationDraft>;

export function schemasOf({ fields, customSections }: Questions): InscriptionQuestions {
  const { zaldekForm, playerForm, inscriptionInternalTitles } = fields.choice();
  return { zaldekForm, playerForm, auxForm: generateCustomFormSchema(customSections()), inscriptionInternalTitles };
}
