import { Directive, ElementRef, inject } from '@angular/core';
import type { AfterViewChecked } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import {
  MAT_FORM_FIELD_DEFAULT_OPTIONS,
  MatError,
  MatFormField,
  MatHint,
  MatLabel,
  MatPrefix,
  MatSuffix,
} from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';

/** Makes every field outlined. A provider in the root would pull Material's fields into the initial bundle. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'mat-form-field',
  providers: [{ provide: MAT_FORM_FIELD_DEFAULT_OPTIONS, useValue: { appearance: 'outline' } }],
})
export class FieldDefaultsDirective {}

/**
 * Firefox calls an empty required field invalid before anything is typed, unless the field denies it. Material leaves
 * such a field without the attribute.
 */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'input[matInput], textarea[matInput]',
})
export class FieldValidityDirective implements AfterViewChecked {
  private readonly field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngAfterViewChecked(): void {
    if (!this.field.hasAttribute('aria-invalid')) this.field.setAttribute('aria-invalid', 'false');
  }
}

/** Everything a template with `<mat-form-field>` needs: `imports: [FormFields]`. */
export const FormFields = [
  FieldDefaultsDirective,
  FieldValidityDirective,
  MatError,
  MatFormField,
  MatHint,
  MatInput,
  MatLabel,
  MatPrefix,
  MatSuffix,
  ReactiveFormsModule,
] as const;
