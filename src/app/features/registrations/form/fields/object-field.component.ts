/*
 * Draws the enabled parts of an object field, each with SignUpFieldComponent. The answer to the
 * question enables or empties and disables its followers in objectBody of sign-up-field.ts.
 */
import { Component, input } from '@angular/core';
import { redrawWith } from '@shared/forms/redraw-with';
import type { SignUpField } from './sign-up-field';
import { SignUpFieldComponent } from './sign-up-field.component';

/** A yes/no question, and the sub-fields that it has switched on. */
@Component({
  selector: 'app-registration-public-form-object-field',
  imports: [SignUpFieldComponent],
  template: `
    @for (part of field().parts; track part) {
      @if (part.control.enabled) {
        <app-sign-up-field [field]="part" />
      }
    }
  `,
  styles: ':host { padding-top: 0 }',
  host: { class: 'form-grid wide', '[id]': 'field().id' },
})
export class RegistrationPublicFormObjectFieldComponent {
  readonly field = input.required<SignUpField>();

  constructor() {
    // `enabled` is not a signal, so parts appear and go only through this redraw.
    redrawWith(() => this.field().control);
  }
}
