/*
 * Draws one selector from the toolbar settings as a Material select, with translated label and
 * option names, and passes the change event on untouched.
 */
import { Component, input, output } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import type { MatSelectChange } from '@angular/material/select';
import { FormFields } from '@shared/forms/form-fields';
import type { SelectorButton } from '../table-settings';

/** A select among the buttons above a table. Most tables have none, so its script is loaded on demand. */
@Component({
  selector: 'app-toolbar-select',
  imports: [FormFields, MatOption, MatSelect],
  template: `
    @let select = settings();
    <mat-form-field subscriptSizing="dynamic" [class]="select.class">
      <mat-label>{{ select.placeholder ?? '' | translate }}</mat-label>
      <mat-select [value]="select.default" (selectionChange)="chosen.emit($event)">
        @for (option of select.options; track option) {
          <mat-option [value]="option.value">{{ option.name | translate }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
  styles: `
    :host,
    mat-form-field {
      width: 100%;
    }
  `,
})
export class ToolbarSelectComponent {
  /**
   * The shown value comes from the default field, which may be a getter, as in the language
   * selector, and so can change without new settings.
   */
  readonly settings = input.required<SelectorButton>();
  /**
   * The event does not include the broadcastKey, so a listener has to know which select it belongs
   * to.
   */
  readonly chosen = output<MatSelectChange>();
}
