import { Directive, ElementRef, inject } from '@angular/core';
import type { AfterViewChecked } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatError, MatFormField, MatHint, MatLabel, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { FieldDefaultsDirective, FieldErrorComponent } from './form-field';
import { WholeNumberDirective } from './whole-number.directive';

// The compiler looks for the parts of `FormFields` in the file that exports it.
export { FieldDefaultsDirective, FieldErrorComponent, WholeNumberDirective };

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
  FieldErrorComponent,
  FieldValidityDirective,
  MatError,
  MatFormField,
  MatHint,
  MatInput,
  MatLabel,
  MatPrefix,
  MatSuffix,
  ReactiveFormsModule,
  WholeNumberDirective,
] as const;
