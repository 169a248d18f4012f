import { computed, signal } from '@angular/core';
import type { AbstractControl, ValidationErrors } from '@angular/forms';
import { fullNameOf } from '@core/people';
import type { Id } from '@core/records';
import { UserImportCsv } from '@features/users/shared/user-import-csv';
import { Base64Text } from '@core/base64-text';
import { personForm, personOf } from '../../form/person-fields.component';

/** The import that creates users carries Latin-1 only, and would corrupt any other letter. */
function latin1({ value }: AbstractControl): ValidationErrors | null {
  try {
    Base64Text.encode(String(value ?? ''));
    return null;
  } catch {
    return { unsupportedCharacter: true };
  }
}

/** A person whom the office types in. They become a user when the sign-up goes on. */
export class NewPerson {
  readonly form = personForm({}, false);
  /** "created" is final: the user exists, so another try neither repeats nor changes them. */
  readonly state = signal<'creating' | 'editing' | 'saved' | 'created'>('creating');
  readonly isOpen = computed(() => this.state() === 'creating' || this.state() === 'editing');
  userId?: Id;

  constructor() {
    const { firstName, lastName, secondSurname, email } = this.form.controls;
    for (const field of [firstName, lastName, secondSurname, email]) field.addValidators(latin1);
  }

  name(): string {
    return fullNameOf(this.form.getRawValue());
  }

  prepareCSV(): string {
    return UserImportCsv.encodeUser('member', personOf(this.form));
  }

  save(): void {
    this.form.markAllAsTouched();
    if (this.form.valid) this.state.set('saved');
  }
}
