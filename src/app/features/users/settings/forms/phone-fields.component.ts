/*
 * Shows the three phone fields of a form, the first labelled without a number and the others with
 * 2 and 3.
 */
import { Component, input } from '@angular/core';
import { FormFields } from '@shared/forms/form-fields';
import type { ContactControls } from './user-forms';

@Component({
  selector: 'app-phone-fields',
  imports: [FormFields],
  template: `
    <div class="fields">
      @for (name of names; track name) {
        @let label = 'global.placeholder.phone' | translate;
        <app-text-field
          type="tel"
          [label]="$first ? label : label + ' ' + ($index + 1)"
          [control]="phones()[name]"
          [errors]="{ pattern: 'global.validator.phone' }"
          (input)="phones()[name].markAsTouched()"
        />
      }
    </div>
  `,
  styleUrl: '../../person/person.scss',
})
export class PhoneFieldsComponent {
  /**
   * Asks for the phone controls alone, so a form that has more can pass all its controls, as the
   * contact form does.
   */
  readonly phones = input.required<Omit<ContactControls, 'userAddress'>>();

  protected readonly names = ['phone1', 'phone2', 'phone3'] as const;
}
