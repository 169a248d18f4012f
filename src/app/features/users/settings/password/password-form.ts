/*
 * Builds the form for changing a password and turns it into the enciphered body to send.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { encrypData } from '@core/encryp-data';

export function passwordForm() {
  const field = (...rules: ValidatorFn[]) =>
    new FormControl('', { nonNullable: true, validators: [Validators.required, ...rules] });
  const newPassword = field();
  // Validators also run when a control is created, so `newPassword` has to exist before this one.
  const confNewPassword = field(({ value }) => (value === newPassword.value ? null : { mismatch: true }));
  // A control is validated when its own value changes. Without this, editing the new password
  // after the repetition would leave an outdated verdict.
  newPassword.valueChanges.subscribe(() => confNewPassword.updateValueAndValidity());
  return new FormGroup({ oldPassword: field(), newPassword, confNewPassword });
}

/** Each password is enciphered on its own, with a fresh salt. The repetition is not sent. */
export function passwordBody(form: ReturnType<typeof passwordForm>) {
  const { oldPassword, newPassword } = form.getRawValue();
  return { oldPassword: encrypData(oldPassword), newPassword: encrypData(newPassword) };
}
