/*
 * Holds together the parts of one sign-up form: its fields, the form's conditions, alerts and load
 * states, all bound to the SignUpForm it receives. The form's controls carry the answers, so the
 * component has no outputs and keeps no copy. What can be chosen comes from FormLists instead,
 * which FormOpener fills when it opens a form. teamAssign may be written as a bare attribute,
 * which booleanAttribute reads as true.
 */
import { booleanAttribute, Component, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import type { Message } from '@core/requests/api-error';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { RegistrationPublicFormArrayInputComponent } from './fields/array-input.component';
import { RegistrationPublicFormObjectFieldComponent } from './fields/object-field.component';
import { SignUpFieldComponent } from './fields/sign-up-field.component';
import { FormConditionsComponent } from './form-conditions.component';
import { FormLists } from './form-lists.service';
import type { SignUpForm } from './sign-up-form';

/** What one form of registrations asks for: the sections, the tutors and the conditions. */
@Component({
  selector: 'app-form-sections',
  imports: [
    AlertsComponent,
    FormConditionsComponent,
    LoadStateComponent,
    MatCheckbox,
    ReactiveFormsModule,
    RegistrationPublicFormArrayInputComponent,
    RegistrationPublicFormObjectFieldComponent,
    SignUpFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './form-sections.component.html',
  styles: `
    :host,
    section {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-4);
    }

    :host {
      /* A locked tick still says who pays, or what was accepted. */
      --mat-checkbox-disabled-label-color: var(--ink-soft);
    }

    section {
      gap: var(--space-2);
    }

    section + * {
      padding-top: var(--space-4);
      border-top: 1px solid var(--line);
    }

    h2 {
      font-size: var(--text-l);
    }

    .description {
      color: var(--ink-soft);
    }
  `,
})
export class FormSectionsComponent {
  /**
   * This must be the instance that FormOpener has filled. The service is not provided in root, and
   * this component does not provide it, so both have to find it in a common injector above.
   */
  protected readonly lists = inject(FormLists);

  /**
   * Can be exchanged while the component lives, for example for a refilled form, so read it afresh
   * rather than storing its group.
   */
  readonly form = input.required<SignUpForm>();
  /** The team dialog shows no list without rows, and changes none. */
  readonly teamAssign = input(false, { transform: booleanAttribute });
  /** The form was sent with too few tutors. */
  readonly tutorsFault = input<Message | null>(null);

  constructor() {
    // Reads the input inside the function, since it is not set yet during construction.
    redrawWith(() => this.form().group);
  }
}
