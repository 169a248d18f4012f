/*
 * Loads a registration together with its questions, lets the builder form change them, and saves
 * the differences. `edited` loads and saves, while `draft` holds what the form is working on and
 * is filled from the stored draft. On a save, the patch is worked out against the draft that is
 * stored at that moment and goes out through the open registration.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { from } from 'rxjs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { recordForm } from '@shared/forms/record-form';
import type { CustomSection } from '../builder/custom/custom-sections';
import { wholeOf, withWhole } from '../builder/registration-draft';
import type { FullDraft } from '../builder/registration-draft';
import { RegistrationDrafts } from '../builder/registration-drafts.service';
import { RegistrationFormComponent } from '../builder/registration-form.component';
import { rebuiltForm } from '../../form/rebuilt-form';
import { injectOpenRegistration } from '../registration/open-registration';
import { editorLabels } from './editor-labels';
import { formPatch } from './inscription-patch';

/** Edits everything of a registration that has no requests yet. */
@Component({
  selector: 'app-registrations-edit',
  imports: [LoadStateComponent, RegistrationFormComponent],
  template: `
    @if (!edited.isLoading() && draft(); as draft) {
      <app-registration-form [draft]="draft" [save]="save" [submission]="edited.sending" />
    } @else {
      <app-load-state [of]="edited" />
    }
  `,
})
export default class RegistrationsEditComponent {
  private readonly drafts = inject(RegistrationDrafts);
  private readonly registration = injectOpenRegistration()!;

  /**
   * Starts over from the stored draft whenever that changes. The type is written out because
   * `draft` and `edited` refer to each other, which rules out inferring it.
   */
  protected readonly draft: WritableSignal<FullDraft | null> = linkedSignal(() => this.edited.stored());
  protected readonly edited = recordForm('registration', {
    load: () => from(this.load()),
    form: rebuiltForm(this.draft, { formOf: ({ form }) => form, valuesOf: wholeOf, withValues: withWhole }),
    values: wholeOf,
    labels: editorLabels,
  });

  /** The custom sections with which the form was last filled. */
  private sections: readonly CustomSection[] = [];

  /**
   * An arrow function, because the form receives it as an input and calls it without this
   * component. The old values and the field tables both come from `present`, so they belong to the
   * same draft.
   */
  protected readonly save = (): Promise<void> =>
    this.edited.save((values, present) =>
      this.registration.save(formPatch(wholeOf(present!), values, present!.questions.fields)),
    );

  private async load(): Promise<FullDraft> {
    // Without changes in the form, nothing typed depends on the earlier sections, so they are read
    // afresh. With changes, the remembered ones are passed on to the new draft.
    if (!this.edited.isChanged()) this.sections = [];
    const draft = await this.drafts.whole(this.registration.id, this.sections);
    // Filled just when empty, so a reload amid changes keeps the sections from before.
    if (!this.sections.length) this.sections = draft.questions.customSections();
    return draft;
  }
}
