import { Component, inject, signal } from '@angular/core';
import { from } from 'rxjs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { editedRecord } from '@shared/forms/edited-record';
import { modificationErrors } from '../builder/error-keys';
import { ConditionTable } from '../builder/conditions/condition-table';
import { customSectionsOf } from '../builder/custom/custom-sections';
import { questionValues, valuesOf } from '../builder/registration-draft';
import type { FullDraft, WholeRegistration } from '../builder/registration-draft';
import { RegistrationDrafts } from '../builder/registration-drafts.service';
import { RegistrationFormComponent } from '../builder/registration-form.component';
import { storedValues } from '../builder/registration-values';
import { injectOpenRegistration } from '../registration/open-registration';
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
export class RegistrationsEditComponent {
  private readonly drafts = inject(RegistrationDrafts);
  private readonly registration = injectOpenRegistration()!;

  protected readonly errorKeys = modificationErrors;
  protected readonly draft = signal<FullDraft | null>(null);
  protected readonly edited = editedRecord('registration', {
    load: () => from(this.drafts.whole(this.registration.id)),
    fill: (draft) => this.draft.set(draft),
    body: (): WholeRegistration => {
      const { form, questions } = this.draft()!;
      return { ...form.getRawValue(), ...valuesOf(questions) };
    },
  });

  protected readonly save = async (): Promise<boolean> => {
    const { fields } = this.draft()!.questions;
    const { record, ...stored } = await this.drafts.stored(this.registration.id);
    const conditions = new ConditionTable([], stored.inscriptionCheckForms);
    const present = {
      ...storedValues(record),
      ...questionValues(fields.storedAs(stored), customSectionsOf(stored.auxForm), conditions.links()),
    };
    return this.registration.save(this.edited, present, (wanted) => formPatch(present, wanted, fields));
  };
}
