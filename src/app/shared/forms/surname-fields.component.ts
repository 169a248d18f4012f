import { booleanAttribute, Component, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { FormFields } from './form-fields';
import { redrawWith } from './redraw-with';

/** A person's two surnames. They take two places in the layout of the form around them. */
@Component({
  selector: 'app-surname-fields',
  imports: [FormFields],
  template: `
    <mat-form-field>
      <mat-label>{{ 'global.placeholder.surname' | translate }}</mat-label>
      <input matInput required [formControl]="first()" [autocomplete]="own() ? 'family-name' : 'off'" />
      <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
    </mat-form-field>
    <mat-form-field>
      <mat-label>{{ secondLabel() | translate }}</mat-label>
      <input matInput autocomplete="off" [formControl]="second()" />
    </mat-form-field>
  `,
  styles: ':host { display: contents; }',
})
export class SurnameFieldsComponent {
  readonly first = input.required<FormControl>();
  readonly second = input.required<FormControl>();
  /** They are the typist's own, so the browser may suggest them. */
  readonly own = input(false, { transform: booleanAttribute });
  /** A catalogue key or a text. */
  readonly secondLabel = input('global.placeholder.second_surname');

  constructor() {
    redrawWith(this.first);
    redrawWith(this.second);
  }
}
