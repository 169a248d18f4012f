import { signal } from '@angular/core';
import { FormArray, FormGroup } from '@angular/forms';
import type { FormControl } from '@angular/forms';
import type { Json } from '@core/records';
import { isSame } from '@shared/forms/changes';
import type { SignUpField } from '../../../form/fields/sign-up-field';
import type { SignUpForm } from '../../../form/sign-up-form';
import { paymentNames } from '../../../payment/payer-data.service';
import type { PaymentInfo } from '../../../payment/payment-task';

/** What the club has stored, or what came with the request. */
export type Source = 'known' | 'sent';

/** Something that a request tells otherwise than the club knows it. The office chooses which of the two is stored. */
export interface Difference {
  /** A catalogue key. */
  name: string;
  known: string;
  sent: string;
  /** The two texts are the names of stored pictures. */
  isPicture?: boolean;
  choice: FormControl<Source | null>;
  /** Whose payment data they are. */
  person?: string;
  /** The person from whose account the pending debits would be charged. */
  payerId?: string;
}

/** The answers of the requests as the office corrects them, and its choices where the club knows something else. */
export class Answers {
  readonly group: FormGroup;
  readonly differences = signal<readonly Difference[]>([]);
  /** What the club knew of the applicant when the answers were compared with it last. */
  compared: Json = {};
  /** What the fields were filled with. Where they differ from it, the office has typed. */
  private readonly filled: Map<SignUpField, unknown>;

  constructor(readonly form: SignUpForm) {
    this.group = new FormGroup({ answers: form.group });
    this.filled = new Map(this.fields().map((field) => [field, field.control.getRawValue()]));
  }

  /** The answers can only be confirmed once all of this is decided. */
  ask(differences: readonly Difference[]): void {
    this.differences.set(differences);
    this.group.setControl('differences', new FormArray(differences.map(({ choice }) => choice)));
  }

  fill(fields: readonly SignUpField[], values: readonly unknown[]): void {
    for (const [position, { control }] of fields.entries()) control.setValue(values[position]);
    for (const field of fields.flatMap(partsOf)) this.filled.set(field, field.control.getRawValue());
  }

  /** Whoever types another account has also decided which one counts. */
  replaceAccount(info: PaymentInfo): void {
    this.form.replaceAccount(info);
    if (info.iban) this.ask(this.differences().filter(({ name }) => name !== paymentNames.account));
  }

  /** Takes over what the office has typed into a former form of the same requests. */
  takeOver(former: Answers): void {
    for (const { id, control } of former.typed()) {
      const field = this.fields().find((own) => own.id === id);
      const value: unknown = control.getRawValue();
      if (Array.isArray(value)) field?.rows?.setCount(value.length);
      field?.control.patchValue(value);
    }
  }

  private typed(): SignUpField[] {
    return this.fields().filter((field) => !isSame(field.control.getRawValue(), this.filled.get(field)));
  }

  private fields(): SignUpField[] {
    return this.form.sections.flatMap(({ fields }) => fields).flatMap(partsOf);
  }
}

const partsOf = (field: SignUpField): SignUpField[] => field.parts ?? [field];
