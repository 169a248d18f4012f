/*
 * Renders one control as a labelled input or textarea with a single message. Inputs choose the
 * element and its attributes, while the control itself supplies the required mark and the name of
 * the error, which is looked up among common and field-specific catalogue keys.
 */
import { Component, computed, input } from '@angular/core';
import { Validators } from '@angular/forms';
import type { FormControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldParts } from './field-parts';
import { notBlank } from './not-blank';
import { redrawWith } from './redraw-with';

const commonErrors = {
  required: 'global.validator.required',
  email: 'global.validator.email',
  link: 'global.validator.link',
  duplicate: 'global.validator.duplicate',
};

/** A labelled text field that shows the first of its control's errors. */
@Component({
  selector: 'app-text-field',
  imports: [FieldParts, TranslatePipe],
  template: `
    <mat-form-field>
      <mat-label>{{ label() | translate }}</mat-label>
      @if (rows()) {
        <textarea matInput [rows]="rows()" [formControl]="control()" [required]="isRequired()"></textarea>
      } @else {
        <input
          matInput
          [type]="type()"
          [placeholder]="placeholder() | translate"
          [attr.autocomplete]="autocomplete()"
          [attr.inputmode]="inputmode()"
          [attr.autocapitalize]="inputmode() ? 'off' : null"
          [formControl]="control()"
          [required]="isRequired()"
        />
      }
      <mat-error>{{ errorKey() | translate: errorValues() }}</mat-error>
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
export class TextFieldComponent {
  readonly control = input.required<FormControl>();
  readonly label = input.required<string>();
  readonly placeholder = input('');
  readonly type = input<'text' | 'email' | 'tel' | 'url' | 'password'>('text');
  /**
   * 0 gives an input, a positive number a textarea, to which type, placeholder, autocomplete and
   * inputmode do not apply.
   */
  readonly rows = input(0);
  readonly autocomplete = input<string>();
  readonly inputmode = input<'url'>();
  /** Catalogue keys by the name of the error. */
  readonly errors = input<Record<string, string>>({});
  readonly errorValues = input<Record<string, unknown>>();

  /**
   * hasValidator compares by reference, so a rule wrapped inside another validator does not set
   * the mark.
   */
  protected readonly isRequired = computed(() =>
    [Validators.required, notBlank].some((rule) => this.control().hasValidator(rule)),
  );

  constructor() {
    // Passes the signal, not its value: a required input cannot be read yet in the constructor.
    redrawWith(this.control);
  }

  protected errorKey(): string {
    // Order decides: with the errors duplicate and email, the email text is shown. A field's own
    // key replaces a common text in its place, and new names come after the common ones.
    const known = Object.entries({ ...commonErrors, ...this.errors() });
    return known.find(([name]) => this.control().hasError(name))?.[1] ?? 'global.validator.invalid';
  }
}
