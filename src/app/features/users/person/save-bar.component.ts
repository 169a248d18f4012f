import { Component, input } from '@angular/core';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import type { Submission } from '@shared/forms/submission';
import { injectPerson } from './person';

/** The save button of a person's form. On the administrators' pages it stays in view. */
@Component({
  selector: 'app-save-bar',
  imports: [FormActionsComponent],
  template:
    '<app-form-actions verb="global.button.save_changes" busyText="global.button.saving" [submission]="submission()" />',
  styles: `
    :host {
      display: block;
    }
    :host(.fixed) {
      position: sticky;
      z-index: 2;
      bottom: 0;
      padding-bottom: var(--space-2);
      background: var(--ground);
    }
  `,
  host: { '[class.fixed]': 'isFixed' },
})
export class SaveBarComponent {
  readonly submission = input.required<Submission>();

  protected readonly isFixed = injectPerson().isAdminPage;
}
