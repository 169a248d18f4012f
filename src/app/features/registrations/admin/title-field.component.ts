/*
 * Pairs the control for a registration's title with the field that shows it. A form creates the
 * control with `titleControl` and hands it to the component.
 */
import { Component, input } from '@angular/core';
import { Validators } from '@angular/forms';
import type { FormControl } from '@angular/forms';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';

/**
 * Read by the validators and by the error texts alike, so a message names the limit that is
 * enforced.
 */
const limits = { minlength: 3, maxlength: 80 };

/**
 * Titles of 3 and 80 characters pass, 2 and 81 do not.
 */
export function titleControl(title = ''): FormControl<string> {
  return requiredText(title, Validators.minLength(limits.minlength), Validators.maxLength(limits.maxlength));
}

/** The title of a registration, with its errors. */
@Component({
  selector: 'app-registration-title-field',
  imports: [FormFields],
  template: `
    <app-text-field
      label="global.placeholder.title"
      autocomplete="off"
      [control]="control()"
      [errors]="{ minlength: 'global.validator.length', maxlength: 'global.validator.length' }"
      [errorValues]="limits"
    />
  `,
  styles: ':host { display: grid; }',
})
export class TitleFieldComponent {
  readonly control = input.required<FormControl<string>>();
  protected readonly limits = limits;
}
