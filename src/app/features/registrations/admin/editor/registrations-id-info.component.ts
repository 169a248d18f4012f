import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { from } from 'rxjs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { editedRecord } from '@shared/forms/edited-record';
import { modificationErrors } from '../builder/error-keys';
import type { RegistrationDraft } from '../builder/registration-draft';
import { RegistrationDrafts } from '../builder/registration-drafts.service';
import { RegistrationFormComponent } from '../builder/registration-form.component';
import { storedValues } from '../builder/registration-values';
import type { RegistrationValues } from '../builder/registration-values';
import { injectOpenRegistration } from '../registration/open-registration';
import { hasRequests } from '../stored-registration';
import { generalDataPatch } from './inscription-patch';

/** Edits what may still change once a registration has requests: everything but the questions of its form. */
@Component({
  selector: 'app-registrations-id-info',
  imports: [AlertsComponent, LoadStateComponent, MatButton, RegistrationFormComponent, TranslatePipe],
  template: `
    @if (!edited.isLoading() && draft(); as draft) {
      <app-registration-form [draft]="draft" [save]="save" [errorKeys]="errorKeys">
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
export class RegistrationsIdInfoComponent {
  private readonly drafts = inject(RegistrationDrafts);

  protected readonly registration = injectOpenRegistration()!;
  protected readonly errorKeys = modificationErrors;
  protected readonly draft = signal<(RegistrationDraft & { edit: boolean }) | null>(null);
  protected readonly edited = editedRecord('registration', {
    load: () => from(this.load()),
    fill: (draft) => this.draft.set(draft),
    body: (): RegistrationValues => this.draft()!.form.getRawValue(),
  });

  protected readonly save = async (): Promise<boolean> => {
    const present = storedValues(await this.registration.record());
    return this.registration.save(this.edited, present, (wanted) => generalDataPatch(present, wanted));
  };

  private async load() {
    const record = await this.registration.record();
    return { ...(await this.drafts.generalData(record)), edit: !hasRequests(record) };
  }
}
