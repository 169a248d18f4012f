/*
 * Shows a text field for a title and, if a second control is given, a text area for the
 * description. Both write straight into the caller's controls, so nothing is emitted.
 */
import { Component, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';

/** The title of a group, an option or a price, and its description if it can have one. */
@Component({
  selector: 'app-price-texts',
  imports: [FormFields],
  template: `
    <app-text-field label="global.placeholder.title" autocomplete="off" [control]="name()" />
    @if (description(); as description) {
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ 'global.placeholder.description' | translate }}</mat-label>
        <textarea matInput rows="2" [formControl]="description"></textarea>
      </mat-form-field>
    }
  `,
  host: { class: 'form-stack' },
})
export class PriceTextsComponent {
  readonly name = input.required<FormControl<string | null>>();
  readonly description = input<FormControl<string | null>>();

  constructor() {
    redrawWith(this.name);
  }
}
