/*
 * Loads a person's contact data into a form and sends the result back as one change to the user.
 * recordForm drives both ways: load fetches the record, values turns it into form values, and
 * submit hands save the entered values with the present record, from which the request body is
 * built. The route's data chooses between two modes. A client gets extra fields, which need a
 * second record, whereas for anybody else those controls stay disabled and out of the body.
 */
import { Component, inject, Injector } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { UserRecord } from '@core/records';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { countriesResource } from '@shared/forms/place-fields.component';
import { recordForm } from '@shared/forms/record-form';
import { injectPerson, notSavedKey, savedKey, userReader } from '../../person/person';
import { personParts } from '../../person/person-parts';
import { SaveBarComponent } from '../../person/save-bar.component';
import { AddressListComponent } from './address-list.component';
import { PhoneFieldsComponent } from './phone-fields.component';
import {
  clientBody,
  clientControls,
  clientValues,
  contactBody,
  contactControls,
  contactValues,
  listLabels,
} from './user-forms';

/** A person's addresses and phones. For an accounting client it also holds the name, e-mail address and tax id. */
@Component({
  selector: 'app-contact-form',
  imports: [
    AddressListComponent,
    LoadStateComponent,
    PhoneFieldsComponent,
    FormFields,
    SaveBarComponent,
    TranslatePipe,
  ],
  template: `
    @if (edited.isReady()) {
      @let fields = form.controls;
      <form class="stack" autocomplete="off" [formGroup]="form" (ngSubmit)="save()">
        @if (isClient) {
          <section class="card">
            <h2>{{ 'global.title.general_info' | translate }}</h2>
            <div class="fields">
              <app-text-field label="global.placeholder.name" [control]="fields.name" />
              <app-text-field label="global.common.email" type="email" [control]="fields.email" />
              <app-text-field label="module.accounting.cif" [control]="fields.cif" />
            </div>
          </section>
        }
        <app-address-list [rows]="fields.userAddress" [countries]="countries" />
        <section class="card">
          <h2>{{ 'global.common.phones' | translate }}</h2>
          <app-phone-fields [phones]="fields" />
        </section>
        <app-save-bar [submission]="edited.sending" />
      </form>
    } @else {
      <app-load-state [of]="edited" />
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class ContactFormComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);
  private readonly person = injectPerson();
  protected readonly isClient = !!inject(ActivatedRoute).snapshot.data['client'];

  protected readonly countries = countriesResource();
  /**
   * Both sets of controls exist in either mode, which gives the form a single type. It must stand
   * above edited, whose initialiser reads it.
   */
  protected readonly form = new FormGroup({ ...contactControls(), ...clientControls() });
  private readonly readPerson = userReader(this.person, ...personParts.contact);
  protected readonly edited = recordForm('person', {
    load: () => (this.isClient ? this.readClient() : this.readPerson()),
    form: this.form,
    values: (user) => ({ ...contactValues(user), ...clientValues(user) }),
    labels: listLabels,
  });

  constructor() {
    // Angular leaves disabled controls out of validation. Without this, the rule on the hidden
    // name could block saving for somebody whose name is empty.
    if (!this.isClient) for (const control of ['name', 'email', 'cif'] as const) this.form.controls[control].disable();
  }

  protected save(): Promise<void> {
    return this.edited.submit(
      (values, present) => {
        // Spreading false adds nothing, so the name, e-mail address and tax id are sent for a
        // client alone.
        const changes = { ...contactBody(values, present!), ...(this.isClient && clientBody(values, present!)) };
        return this.apiUsersService.editUser(present!.id, changes);
      },
      () => showSuccess(this.injector, savedKey),
      notSavedKey,
    );
  }

  /** Only the record of a client has the tax id. The headings of the page show it, too. */
  private async readClient(): Promise<UserRecord> {
    // Both requests run side by side, and if either fails, the load fails. The first answers with
    // a list, whose first entry is the client.
    const [[client], person] = await Promise.all([
      firstValueFrom(this.apiUsersService.getUserById(this.person.user.id, true)),
      this.readPerson(),
    ]);
    this.person.remember(client);
    // Where both records hold a field, the one from readPerson wins, so the client's record only
    // fills in what the other lacks.
    return { ...client, ...person };
  }
}
