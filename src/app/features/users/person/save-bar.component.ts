/*
 * Passes a form's submission on to the shared form actions and fits their margins to the page
 * around them. The `office` class, set on admin pages, chooses between the two layouts.
 */
import { Component, input } from '@angular/core';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import type { Submission } from '@shared/forms/submission';
import { injectPerson } from './person';

/** The save button of a person's form, which stays in view. */
@Component({
  selector: 'app-save-bar',
  imports: [FormActionsComponent],
  template: ` <app-form-actions inView [submission]="submission()" /> `,
  styles: `
    /* The bar sticks to the bottom of the form rather than of this element. */
    :host {
      display: contents;
    }

    /* The bar's line takes the place of the last section's. */
    :host(.office) app-form-actions {
      margin-top: calc(-1 * var(--space-4));
    }

    /* Between cards, the bar is as wide as the page. */
    :host(:not(.office)) app-form-actions {
      margin: 0 calc(-1 * var(--space-4));
      padding-inline: var(--space-4);
    }
  `,
  host: { '[class.office]': 'isAdminPage' },
})
export class SaveBarComponent {
  readonly submission = input.required<Submission>();

  /**
   * Read once, as the flag comes from the route's snapshot and is a plain value. `injectPerson`
   * needs an injection context, which a field initialiser has.
   */
  protected readonly isAdminPage = injectPerson().isAdminPage;
}
