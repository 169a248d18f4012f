import { Component, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { modificationErrors } from '../builder/error-keys';
import { RegistrationDrafts } from '../builder/registration-drafts.service';
import { RegistrationFormComponent } from '../builder/registration-form.component';
import { injectOpenRegistration } from '../registration/open-registration';
import { hasRequests } from '../stored-registration';
import { generalDataPatch } from './inscription-patch';

/** Edits what may still change once a registration has requests: everything but the questions of its form. */
@Component({
  selector: 'app-registrations-id-info',
  imports: [AlertsComponent, LoadStateComponent, MatButton, RegistrationFormComponent, TranslatePipe],
  template: `
    @if (draft.hasValue() && !draft.isLoading()) {
      <app-registration-form [draft]="draft.value()" [save]="save" [errorKeys]="errorKeys">
        @if (draft.value().edit) {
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
      <app-load-state [of]="draft" />
    }
  `,
  styleUrl: '../widgets/card-section.scss',
})
export class RegistrationsIdInfoComponent {
  private readonly drafts = inject(RegistrationDrafts);

  protected readonly registration = injectOpenRegistration()!;
  protected readonly errorKeys = modificationErrors;
  protected readonly draft = resource({
    loader: async () => {
      const record = await this.registration.record();
      return { ...(await this.drafts.generalData(record)), edit: !hasRequests(record) };
    },
  });

  protected readonly save = async (): Promise<void> => {
    const { loaded, form } = this.draft.value()!;
    await this.registration.save(generalDataPatch(loaded, form.getRawValue()));
    // What was saved is the starting point of the next save.
    this.draft.reload();
  };
}
