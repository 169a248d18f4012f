import { TranslatePipe } from '@ngx-translate/core';
import { FieldParts } from './field-parts';
import { TextFieldComponent } from './text-field.component';

// The compiler looks for the parts of `FormFields` in the file that exports it.
export * from './field-parts';
export { TextFieldComponent };

/** Everything a template with `<app-text-field>` or `<mat-form-field>` needs: `imports: [FormFields]`. */
export const FormFields = [...FieldParts, TextFieldComponent, TranslatePipe] as const;
