import type { AbstractControl, ValidationErrors } from '@angular/forms';

/** Works like `Validators.required`, but also refuses a text of blanks only. */
export function notBlank({ value }: AbstractControl): ValidationErrors | null {
  return String(value ?? '').trim() ? null : { required: true };
}
