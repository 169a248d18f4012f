import { requiredText } from '@shared/forms/controls';
import { signal } from '@angular/core';
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { accountTakes, methodOf } from '@core/payment-methods';
import type { PaymentMethodConfigRecord, SavingDocumentState, SavingRecord } from '@core/records';
import type { PaymentMethodRow } from './method-list';

type Method = PaymentMethodRow['type'];

/** What the dialog holds for one savings account. */
export class AccountEntry {
  readonly form;
  readonly document;
  readonly globaTalentId;
  /** Some banks link an account without giving an id. */
  readonly isLinked;

  constructor(
    readonly saving: SavingRecord,
    method: Exclude<Method, 'CAS'>,
  ) {
    // An account that already takes direct debits can still be unticked after losing its IBAN.
    const disabled = methodOf(method).needsIban && !saving.IBAN && !(method === 'DOM' && saving.allowDom);
    this.form = new FormGroup({
      allow: new FormControl({ value: !disabled && accountTakes(saving, method), disabled }, { nonNullable: true }),
      stripeClientId: new FormControl(saving.stripeClient || null),
      bankIdentifier: new FormControl(saving.bankIdentifier ?? '', { nonNullable: true }),
    });
    const file = (method === 'GBT' ? saving.globaTalentDocument : saving.domDocument) ?? '';
    this.document = signal<SavingDocumentState>({ hasFile: !!file, file });
    this.globaTalentId = signal(saving.globaTalentId);
    this.isLinked = signal(!!saving.globaTalentId);
  }

  get isTicked(): boolean {
    return this.form.controls.allow.value;
  }

  /** A box that cannot be ticked has no value. */
  get values() {
    const { id, name } = this.saving;
    const { stripeClientId, bankIdentifier } = this.form.getRawValue();
    return { id, name, allow: this.form.value.allow, stripeClientId, bankIdentifier, document: this.document() };
  }

  set values({ allow, stripeClientId, bankIdentifier, document }) {
    this.form.patchValue({ allow: !!allow, stripeClientId, bankIdentifier });
    this.document.set(document);
  }
}

/** What the platform holds of a method. A club without an entry for it has the method switched off. */
export interface MethodSettings {
  row: PaymentMethodRow;
  entry?: PaymentMethodConfigRecord;
  savings: SavingRecord[];
}

/** What the dialog shows of a method. */
export type MethodValues = ReturnType<typeof openedValues>;

export const entriesOf = ({ row: { type }, savings }: MethodSettings): AccountEntry[] =>
  type === 'CAS' ? [] : savings.map((saving) => new AccountEntry(saving, type));

/** The two secret keys start empty: a stored one is never put into a control. */
export function openedValues(settings: MethodSettings) {
  const { name, description, active } = settings.row;
  const { publicKey: stripePublic = null, merchantCode = null, useToken } = settings.entry ?? {};
  return {
    ...{ name, description, active },
    keys: { stripePublic, stripeSecret: '', merchantCode, merchantKey: '' },
    useToken: !!useToken,
    savings: entriesOf(settings).map(({ values }) => values),
  };
}

export function methodForm() {
  return new FormGroup({
    name: requiredText(),
    description: new FormControl<string | null>(null),
    active: new FormControl(false, { nonNullable: true }),
    // A secret key only works with the open one beside it, so what two people have typed must not mix.
    keys: new FormGroup({
      stripePublic: new FormControl<string | null>(null),
      stripeSecret: new FormControl('', { nonNullable: true }),
      merchantCode: new FormControl<string | null>(null),
      merchantKey: new FormControl('', { nonNullable: true }),
    }),
    useToken: new FormControl(false, { nonNullable: true }),
    savings: new FormArray<AccountEntry['form']>([]),
  });
}

export function setRequired(control: AbstractControl, isRequired: boolean): void {
  if (control.hasValidator(Validators.required) === isRequired) return;
  control.setValidators(isRequired ? Validators.required : null);
  control.updateValueAndValidity();
}
