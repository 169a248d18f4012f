import { Component, inject, linkedSignal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { from } from 'rxjs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { recordEditor } from '@shared/forms/record-editor';
import { modificationErrors } from '../builder/error-keys';
import { wholeOf, withWhole } from '../builder/registration-draft';
import type { FullDraft } from '../builder/registration-draft';
import { RegistrationDrafts } from '../builder/registration-drafts.service';
import { RegistrationFormComponent } from '../builder/registration-form.component';
import { rebuiltForm } from '../../rebuilt-form';
import { injectOpenRegistration } from '../registration/open-registration';
import { editorLabels } from './editor-labels';
import { formPatch } from './inscription-patch';

/** Edits everything of a registration that has no requests yet. */
@Component({
  selector: 'app-registrations-edit',
  imports: [LoadStateComponent, RegistrationFormComponent],
  template: `
    @if (!edited.isLoading() && draft(); as draft) {
      <app-registration-form [draft]="draft" [save]="save" [errorKeys]="errorKeys" />
    } @else {
      <app-load-state [of]="edited" />
    }
  `,
})
export default class RegistrationsEditComponent {
  private readonly drafts = inject(RegistrationDrafts);
  private readonly registration = injectOpenRegistration()!;

  protected readonly errorKeys = modificationErrors;
  protected readonly draft: WritableSignal<FullDraft | null> = linkedSignal(() => this.edited.stored());
  protected readonly edited = recordEditor('registration', {
    load: () => from(this.drafts.whole(this.registration.id)),
    form: rebuiltForm(this.draft, { formOf: ({ form }) => form, valuesOf: wholeOf, withValues: withWhole }),
    values: wholeOf,
    labels: editorLabels,
  });

  protected readonly save = (): Promise<void> =>
    this.edited.save((values, present) =>
      this.registration.save(formPatch(wholeOf(present!), values, present!.questions.fields)),
    );
}
