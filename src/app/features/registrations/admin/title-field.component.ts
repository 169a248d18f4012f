import { Component, input } from '@angular/core';
import { Validators } from '@angular/forms';
import type { FormControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';

const limits = { minlength: 3, maxlength: 80 };

export function titleControl(title = ''): FormControl<string> {
  return requiredText(title, Validators.minLength(limits.minlength), Validators.maxLength(limits.maxlength));
}

/** The title of a registration, with its errors. */
@Component({
  selector: 'app-registration-title-field',
  imports: [FormFields, TranslatePipe],
  template: `
    <mat-form-field>
      <mat-label>{{ 'global.placeholder.title' | translate }}</mat-label>
      <input matInput autocomplete="off" [formControl]="control()" />
      <mat-error>
        {{
          (control().hasError('required') ? 'global.validator.required' : 'global.validator.length') | translate: limits
        }}
      </mat-error>
    </mat-form-field>
  `,
  styles: ':host { display: grid; }',
})
export class TitleFieldComponent {
  readonly control = input.required<FormControl<string>>();

  protected readonly limits = limits;

  constructor() {
    redrawWith(this.control);
  }
}
