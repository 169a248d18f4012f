/*
 * Builds the controls of one applicant's form from the registration's schemas and stored values,
 * and turns them back into the answers that the platform takes. The mode decides which schemas
 * give sections and whether the conditions are asked. The constructor first makes the sections,
 * flattens their fields into one group, and then adds the tutors, the consent and the conditions
 * to that same group, so its validity covers them too. Reading is split: answers() converts the
 * fields alone, and checkForms() reports the conditions.
 */
import { FormControl, Validators } from '@angular/forms';
import type { FormGroup } from '@angular/forms';
import type {
  Answers,
  ApplicantData,
  ConditionAnswer,
  FormAnswers,
  Id,
  InscriptionCheckForm,
  InscriptionSchemas,
  Json,
} from '@core/records';
import { fieldsOf } from '../../schema/form-model';
import type { InscriptionFormModel } from '../../schema/form-model';
import type { GlobalInscriptionsService } from '../../schema/global-inscriptions.service';
import { createFields, groupOf, valuesOf } from '../../form/fields/sign-up-field';
import type { SignUpField } from '../../form/fields/sign-up-field';
import type { FormTutors } from '../../form/tutors';

export type FormMode = 'signUp' | 'validation' | 'editing' | 'teamAssign';

/** A stored request, or several that were sent together. */
export interface MergedInscriptionData {
  id?: Id | Id[];
  inscriptionIds?: Id[];
  inscriptionId?: Id;
  userData?: ApplicantData;
  data?: Answers;
  playerData?: Answers;
  auxForm?: Answers;
  inscriptionRequestCheckForm?: ConditionAnswer[];
  forTeam?: boolean;
}

export interface FormSection {
  key: string;
  name: string;
  description: string;
  fields: SignUpField[];
}

export type FormCondition = InscriptionCheckForm & { key: string; control: FormControl<boolean> };

/**
 * The constructor reads all of this once. A later change to the content does not reach the
 * controls.
 */
export interface FormContent {
  mode: FormMode;
  schemas: InscriptionSchemas;
  /** Values by field key. */
  stored: Json;
  /** The conditions that a stored request has answered. They cannot be changed. */
  accepted?: readonly ConditionAnswer[];
  tutors?: FormTutors;
  /** Someone without an account must accept the privacy policy. */
  asksConsent?: boolean;
}

/** The controls of one applicant's form, and its answers. */
export class SignUpForm {
  readonly sections: FormSection[];
  readonly conditions: FormCondition[];
  readonly tutors?: FormTutors;
  readonly termOne?: FormControl<boolean>;
  readonly group: FormGroup;

  private readonly fields: SignUpField[];

  constructor(
    private readonly converters: GlobalInscriptionsService,
    content: FormContent,
  ) {
    this.sections = this.createSections(content);
    this.fields = this.sections.flatMap(({ fields }) => fields);
    this.conditions = createConditions(content);
    this.tutors = content.tutors;
    // The consent blocks the group until it is ticked. It is not among the fields, so answers()
    // does not return it.
    this.termOne = content.asksConsent ? tick(true) : undefined;
    this.group = groupOf(this.fields);
    if (this.tutors) this.group.addControl('tutors', this.tutors.rows.control);
    if (this.termOne) this.group.addControl('termOne', this.termOne);
    for (const { key, control } of this.conditions) this.group.addControl(key, control);
  }

  answers(): FormAnswers {
    const [zaldekForm, playerForm, auxForm] = this.converters.InscriptionFormToData(valuesOf(this.fields));
    // The platform expects a member's number even when it is empty.
    const { memberage } = (zaldekForm['UserClub'] ?? {}) as { memberage?: { member?: boolean; memberNumber?: string } };
    // memberage is the same object that sits inside zaldekForm, so this assignment shows in the
    // returned answers. A number that was typed stays, while null or undefined becomes an empty
    // text.
    if (memberage?.member) memberage.memberNumber ??= '';
    return { zaldekForm, playerForm, auxForm };
  }

  checkForms(): ConditionAnswer[] {
    // Each control is read directly, because the value of the group leaves out disabled controls
    // and would lose the conditions accepted earlier.
    return this.conditions.map(({ id, control }) => ({ inscriptionCheckFormId: id, checked: control.value }));
  }

  /**
   * 'signUp' and 'editing' take all three schemas, 'validation' leaves out the player's, and
   * 'teamAssign' keeps nothing else.
   */
  private createSections({ mode, schemas, stored }: FormContent): FormSection[] {
    const { converters } = this;
    converters.clearOptionalSchema();
    // The models are listed, not merged, because a custom section may have the key of a catalogue section.
    const models: InscriptionFormModel[] = [
      mode === 'teamAssign' ? {} : converters.DataToInscriptionForm(schemas.zaldekForm, 'zaldek'),
      mode === 'validation' ? {} : converters.DataToInscriptionForm(schemas.playerForm, 'player'),
      mode === 'teamAssign' ? {} : converters.OptionalDataToInscriptionForm(schemas.auxForm),
    ];
    // Flattening to pairs lets two sections with the same key stand side by side, in the order of
    // the list above. An internal title replaces a section's own description, even if that title
    // is empty, because ?? passes over null and undefined alone.
    return models
      .flatMap((model) => Object.entries(model))
      .map(([key, section]) => ({
        key,
        name: section.name ?? '',
        description: schemas.inscriptionInternalTitles?.[key] ?? section.description ?? '',
        fields: createFields(fieldsOf(section), stored, { minRows: mode === 'signUp' ? 1 : 0 }),
      }));
  }
}

function tick(required = false): FormControl<boolean> {
  // nonNullable makes a plain reset() return to false instead of null, so the value stays a
  // boolean.
  return new FormControl(false, { nonNullable: true, validators: required ? Validators.requiredTrue : null });
}

function createConditions({ mode, schemas, accepted = [] }: FormContent): FormCondition[] {
  if (mode === 'editing' || mode === 'teamAssign') return [];
  return (schemas.inscriptionCheckForms ?? []).map((condition) => {
    const control = tick(condition.required);
    // The ids are compared strictly, so '1' and 1 would not match. If an id was answered twice,
    // the first answer counts.
    const answer = accepted.find(({ inscriptionCheckFormId }) => inscriptionCheckFormId === condition.id);
    // Disabling also takes the control out of the group's validation, so requiredTrue no longer
    // applies to it. Condition '1' gets the key checkForm_1.
    if (answer) control.reset({ value: answer.checked, disabled: true });
    return { ...condition, key: `checkForm_${condition.id}`, control };
  });
}
