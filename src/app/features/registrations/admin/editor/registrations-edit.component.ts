import { Component, inject, resource } from '@angular/core';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { modificationErrors } from '../builder/error-keys';
import { schemasOf } from '../builder/registration-draft';
import { RegistrationDrafts } from '../builder/registration-drafts.service';
import { RegistrationFormComponent } from '../builder/registration-form.component';
import { injectOpenRegistration } from '../registration/open-registration';
import { formPatch } from './inscription-patch';

/** Edits everything of a registration that has no requests yet. */
@Component({
  selector: 'app-registrations-edit',
  imports: [LoadStateComponent, RegistrationFormComponent],
  template: `
    @if (draft.hasValue() && !draft.isLoading()) {
      <app-registration-form [draft]="draft.value()" [save]="save" [errorKeys]="errorKeys" />
    } @else {
      <app-load-state [of]="draft" />
    }
  `,
})
export class RegistrationsEditComponent {
  private readonly drafts = inject(RegistrationDrafts);
  private readonly registration = injectOpenRegistration()!;

  protected readonly errorKeys = modificationErrors;
  protected readonly draft = resource({ loader: () => this.drafts.whole(this.registration.id) });

  protected readonly save = async (): Promise<void> => {
    const { loaded, form, questions } = this.draft.value()!;
    const conditions = { links: questions.conditions.links(), unlinked: questions.conditions.unlinked() };
    await this.registration.save(formPatch(loaded, form.getRawValue(), schemasOf(questions), conditions));
    // New groups and prices have their ids now. Without them the next save would add them again.
    this.draft.reload();
  };
}
