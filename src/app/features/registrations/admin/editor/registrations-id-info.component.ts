/*
 * Edits the general data of a registration and leaves its questions alone. The record is loaded
 * through the open registration, turned into a draft, and shown in the same builder form that the
 * full editor uses. Whether the record has requests decides what stands beside that form: a button
 * that leads to the full editor, or a notice. A save compares the form with the stored draft and
 * sends the difference through the open registration.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { from } from 'rxjs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { recordForm } from '@shared/forms/record-form';
import { generalDataOf, withGeneralData } from '../builder/registration-draft';
import type { RegistrationDraft } from '../builder/registration-draft';
import { RegistrationDrafts } from '../builder/registration-drafts.service';
import { RegistrationFormComponent } from '../builder/registration-form.component';
import { rebuiltForm } from '../../form/rebuilt-form';
import { injectOpenRegistration } from '../registration/open-registration';
import { hasRequests } from '../stored-registration';
import { editorLabels } from './editor-labels';
import { generalDataPatch } from './inscription-patch';

/**
 * `edit` is true while the registration has no requests, and it chooses between the button and the
 * notice.
 */
type EditedDraft = RegistrationDraft & { edit: boolean };

/** Edits what may still change once a registration has requests: everything but the questions of its form. */
@Component({
  selector: 'app-registrations-id-info',
  imports: [AlertsComponent, LoadStateComponent, MatButton, RegistrationFormComponent, TranslatePipe],
  template: `
    @if (!edited.isLoading() && draft(); as draft) {
      <app-registration-form [draft]="draft" [save]="save" [submission]="edited.sending">
        @if (draft.edit) {
          <button generalActions matButton="outlined" class="add" type="button" (click)="registration.show('edit')">
            {{ 'module.registrations.edit_inscription_form' | translate }}
          </button>
        } @else {
          <section>
            <h2>{{ 'module.registrations.form_config' | translate }}</h2>
            <app-alerts type="warning" mensaje="module.registrations.no_edit" />
          </section>
        }
      </app-registration-form>
    } @else {
      <app-load-state [of]="edited" />
    }
  `,
  styleUrl: '../widgets/card-section.scss',
})
export default class RegistrationsIdInfoComponent {
  private readonly drafts = inject(RegistrationDrafts);

  protected readonly registration = injectOpenRegistration()!;
  /**
   * Holds the draft that the form works on, and is replaced when a load or a save brings a new
   * stored one. It may name `edited` before that field is declared, because the function runs when
   * the signal is first read.
   */
  protected readonly draft: WritableSignal<EditedDraft | null> = linkedSignal(() => this.edited.stored());
  protected readonly edited = recordForm('registration', {
    load: () => from(this.load()),
    form: rebuiltForm(this.draft, {
      // The form exchanges general data alone with the draft, through the same `generalDataOf`
      // that reads the stored values below, so both sides have the same shape.
      formOf: ({ form }) => form,
      valuesOf: generalDataOf,
      withValues: withGeneralData,
    }),
    values: generalDataOf,
    labels: editorLabels,
  });

  /**
   * Both arguments of the patch are general data, so it holds no schemas and no linked conditions,
   * and the questions stay as they are stored.
   */
  protected readonly save = (): Promise<void> =>
    this.edited.save((values, present) => this.registration.save(generalDataPatch(generalDataOf(present!), values)));

  /**
   * The record is asked for on each load, and the draft and `edit` are taken from that one record,
   * so they cannot disagree about its state.
   */
  private async load(): Promise<EditedDraft> {
    const record = await this.registration.record();
    // `edit` comes after the spread, so a member of that name in the draft could not replace it.
    return { ...(await this.drafts.generalData(record)), edit: !hasRequests(record) };
  }
}
