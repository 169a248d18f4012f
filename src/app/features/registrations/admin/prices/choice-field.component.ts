/*
 * Draws one material select for a control, a label and a list of choices that the parent hands in,
 * and translates the label and the option texts. A pick goes straight into the parent's control;
 * the output then follows without a value, so the parent reads the new one from its control.
 */
import { Component, input, output } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';

/** A text or a catalogue key, and the value that it stands for. */
export type Choice = readonly [text: string, value: unknown];

/** A required select of the price form. */
@Component({
  selector: 'app-choice-field',
  imports: [FormFields, MatOption, MatSelect],
  template: `
    <mat-form-field>
      <mat-label>{{ label() | translate }}</mat-label>
      <mat-select [formControl]="control()" (selectionChange)="chosen.emit()">
        @for (choice of choices(); track choice[1]) {
          <mat-option [value]="choice[1]">{{ choice[0] | translate }}</mat-option>
        }
      </mat-select>
      <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
    </mat-form-field>
  `,
  styles: ':host { display: grid; grid-template-columns: minmax(0, 1fr); }',
})
export class ChoiceFieldComponent {
  readonly control = input.required<FormControl>();
  readonly label = input.required<string>();
  readonly choices = input.required<readonly Choice[]>();
  /**
   * Fires for a pick by the user, not for a value set in code.
   */
  readonly chosen = output();

  constructor() {
    redrawWith(this.control);
  }
}
