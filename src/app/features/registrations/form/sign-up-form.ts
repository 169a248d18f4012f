import { FormArray, FormControl, Validators } from '@angular/forms';
import type { FormGroup } from '@angular/forms';
import { plainIban } from '@core/iban';
import type { ConditionAnswer, FormAnswers, InscriptionCheckForm, InscriptionSchemas, Json } from '@core/records';
import type { PaymentInfo } from '../payment/payment-task';
import { fieldsOf } from '../schema/form-model';
import type { InscriptionFormModel } from '../schema/form-model';
import type { GlobalInscriptionsService } from '../schema/global-inscriptions.service';
import { isPrivateField } from '../sign-up/sign-up-record';
import { createFields, groupOf, valuesOf } from './fields/sign-up-field';
import type { FieldRows, SignUpField } from './fields/sign-up-field';
import type { FormTutors } from './tutors';

export type FormMode = 'signUp' | 'validation' | 'editing' | 'teamAssign';

export interface FormSection {
  key: string;
  name: string;
  description: string;
  fields: SignUpField[];
}

export type FormCondition = InscriptionCheckForm & { key: string; control: FormControl<boolean> };

export interface FormContent {
  mode: FormMode;
  schemas: InscriptionSchemas;
  /** Values by field key. */
  stored: Json;
  /** The conditions that a stored request has answered. They cannot be changed. */
  accepted?: readonly ConditionAnswer[];
  tutors?: FormTutors;
  /** False for somebody of age, whose form only names the person who pays for them, if there is one. */
  asksTutors?: boolean;
  /** What this form held before, the ids of the private fields in it, and those of the fields that are missing from it. */
  typed?: Json;
  entered?: readonly string[];
  lost?: readonly string[];
  /** Someone without an account must accept the privacy policy. */
  asksConsent?: boolean;
}

/** The controls of one applicant's form, and its answers. */
export class SignUpForm {
  readonly schemas: InscriptionSchemas;
  readonly sections: FormSection[];
  readonly conditions: FormCondition[];
  readonly tutors?: FormTutors;
  readonly asksTutors: boolean;
  readonly termOne?: FormControl<boolean>;
  readonly group: FormGroup;

  private readonly fields: SignUpField[];
  private readonly entered: readonly string[];
  private readonly lost: readonly string[];

  constructor(
    private readonly converters: GlobalInscriptionsService,
    content: FormContent,
  ) {
    this.schemas = content.schemas;
    this.sections = this.createSections(content);
    this.fields = this.sections.flatMap(({ fields }) => fields);
    this.conditions = createConditions(content);
    this.tutors = content.tutors;
    this.asksTutors = !!content.asksTutors;
    this.termOne = content.asksConsent ? tick(true) : undefined;
    this.group = groupOf(this.fields);
    if (this.tutors) {
      this.group.addControl('tutors', this.tutors.rows.control);
      this.group.addControl('knownTutors', new FormArray(this.tutors.known.map(({ selected }) => selected)));
    }
    if (this.termOne) this.group.addControl('termOne', this.termOne);
    for (const { key, control } of this.conditions) this.group.addControl(key, control);
    this.entered = content.entered ?? [];
    this.lost = content.lost ?? [];
    if (content.typed) this.refill(content.typed);
  }

  /** Returns what can be put back into the form after it was left. Files are too large to be kept. */
  typed(): Required<Pick<FormContent, 'typed' | 'entered' | 'lost'>> {
    const json = JSON.stringify(this.group.getRawValue(), (_, value) => (isNewFile(value) ? '' : value));
    const files = this.files().filter(({ control }) => isNewFile(control.value));
    const entered = this.privateFields().filter(({ id, control }) => control.dirty || this.entered.includes(id));
    return {
      typed: JSON.parse(json),
      entered: entered.map(({ id }) => id),
      lost: [...files, ...this.lostFields()].map(({ id }) => id),
    };
  }

  hasNewFiles(): boolean {
    return this.files().some(({ control }) => isNewFile(control.value));
  }

  /** The fields that must be filled again, because a reload has emptied them. */
  lostFields(): SignUpField[] {
    return [
      ...this.files().filter(({ control }) => !control.value),
      ...this.privateFields().filter(({ control }) => control.pristine),
    ].filter(({ id }) => this.lost.includes(id));
  }

  /** Returns the answers by field key. */
  values(): Json {
    return valuesOf(this.fields);
  }

  answers(values = this.values()): FormAnswers {
    const [zaldekForm, playerForm, auxForm] = this.converters.InscriptionFormToData(values);
    // The platform expects a member's number even when it is empty.
    const { memberage } = (zaldekForm['UserClub'] ?? {}) as { memberage?: { member?: boolean; memberNumber?: string } };
    if (memberage?.member) memberage.memberNumber ??= '';
    return { zaldekForm, playerForm, auxForm };
  }

  checkForms(): ConditionAnswer[] {
    return this.conditions.map(({ id, control }) => ({ inscriptionCheckFormId: id, checked: control.value }));
  }

  /** Replaces a bank account that was given here, as far as the form asks for it. */
  replaceAccount({ owner, iban, ownerIdentificationDocument }: PaymentInfo): void {
    const { IBAN } = this.group.controls;
    if (!iban || !IBAN?.value || plainIban(String(IBAN.value)) === iban) return;
    const account = Object.entries({ IBAN: iban, owner, ownerIdentificationDocument });
    this.group.patchValue(Object.fromEntries(account.filter(([, value]) => value)));
  }

  private files(): SignUpField[] {
    const all = this.fields.flatMap((field) => [field, ...(field.parts ?? [])]);
    return all.filter(({ widget }) => widget === 'image' || widget === 'file');
  }

  private privateFields(): SignUpField[] {
    return this.fields.filter(({ key }) => isPrivateField(key));
  }

  private refill(typed: Json): void {
    const lists: [string, FieldRows][] = this.fields.flatMap(({ key, rows }) => (rows ? [[key, rows]] : []));
    if (this.tutors) lists.push(['tutors', this.tutors.rows]);
    // Other registrations may have asked for a row that was left blank.
    const filled = Object.fromEntries(lists.map(([key]) => [key, [typed[key] ?? []].flat().filter(isFilledIn)]));
    for (const [key, rows] of lists) rows.setCount(filled[key].length);
    this.group.patchValue({ ...typed, ...filled });
  }

  private createSections({ mode, schemas, stored }: FormContent): FormSection[] {
    const { converters } = this;
    converters.clearOptionalSchema();
    // The models are listed, not merged, because a custom section may have the key of a catalogue section.
    const models: InscriptionFormModel[] = [
      mode === 'teamAssign' ? {} : converters.DataToInscriptionForm(schemas.zaldekForm, 'zaldek'),
      mode === 'validation' ? {} : converters.DataToInscriptionForm(schemas.playerForm, 'player'),
      mode === 'teamAssign' ? {} : converters.OptionalDataToInscriptionForm(schemas.auxForm),
    ];
    return models
      .flatMap((model) => Object.entries(model))
      .map(([key, section]) => ({
        key,
        name: section.name ?? '',
        description: schemas.inscriptionInternalTitles?.[key] ?? section.description ?? '',
        fields: createFields(fieldsOf(section), stored, { isSignUp: mode === 'signUp' }),
      }));
  }
}

/** A stored file is held by its name, a new one by its content. */
const isNewFile = (value: unknown) => typeof value === 'string' && value.startsWith('data:');

const isFilledIn = (row: unknown) => Object.values(row as Json).some(Boolean);

function tick(required = false): FormControl<boolean> {
  return new FormControl(false, { nonNullable: true, validators: required ? Validators.requiredTrue : null });
}

function createConditions({ mode, schemas, accepted = [] }: FormContent): FormCondition[] {
  if (mode === 'editing' || mode === 'teamAssign') return [];
  return (schemas.inscriptionCheckForms ?? []).map((condition) => {
    const control = tick(condition.required);
    const answer = accepted.find(({ inscriptionCheckFormId }) => inscriptionCheckFormId === condition.id);
    if (answer) control.reset({ value: answer.checked, disabled: true });
    return { ...condition, key: `checkForm_${condition.id}`, control };
  });
}
