/*
 * Draws a password field around a control that the parent owns, so typing changes the parent's
 * form directly and nothing has to be emitted. Whether a key is stored comes in separately and
 * just switches a hint on.
 */
import { Component, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';

/** A write-only field for a secret key. It only tells whether a key is stored. */
@Component({
  selector: 'app-secret-field',
  imports: [FormFields],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ label() | translate }}</mat-label>
      <!-- "new-password" keeps the browser from filling in the user's own password. -->
      <input matInput type="password" autocomplete="new-password" [formControl]="control()" />
      @if (isStored()) {
        <mat-hint>{{ 'module.accounting.key_stored' | translate }}</mat-hint>
      }
      <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      display: block;
      margin-bottom: var(--space-3);
    }
  `,
})
export class SecretFieldComponent {
  readonly control = input.required<FormControl<string>>();
  readonly label = input.required<string>();
  readonly isStored = input(false);

  constructor() {
    // Passes the signal itself, not its value, because a required input cannot be read yet while
    // the constructor runs.
    redrawWith(this.control);
  }
}
