import { booleanAttribute, Component, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';

export interface SelectChoice {
  id: unknown;
  /** A catalogue key or a text. */
  name: string;
  disabled?: boolean;
}

/** A labelled choice out of a short list, with its message. */
@Component({
  selector: 'app-select-field',
  imports: [FormFields, MatOption, MatSelect, TranslatePipe],
  template: `
    <mat-form-field>
      <mat-label>{{ label() | translate }}</mat-label>
      <mat-select [formControl]="control()" [multiple]="multiple()">
        @if (nullable()) {
          <mat-option [value]="null">{{ 'global.common.none' | translate }}</mat-option>
        }
        @for (option of options(); track option.id) {
          <mat-option [value]="option.id" [disabled]="option.disabled">{{ option.name | translate }}</mat-option>
        }
      </mat-select>
      <mat-error>{{ requiredText() | translate }}</mat-error>
    </mat-form-field>
  `,
  styles: `
    :host,
    mat-form-field {
      display: block;
      min-width: 0;
    }
  `,
})
export class SelectFieldComponent {
  readonly control = input.required<FormControl>();
  /** A catalogue key or a text. */
  readonly label = input.required<string>();
  readonly options = input.required<readonly SelectChoice[]>();
  /** Adds a "none" option. */
  readonly nullable = input(false, { transform: booleanAttribute });
  readonly multiple = input(false, { transform: booleanAttribute });
  readonly requiredText = input('global.validator.required');

  constructor() {
    redrawWith(this.control);
  }
}
