import { Component, computed, inject, input, output, untracked } from '@angular/core';
import { FormRecord, ReactiveFormsModule } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { UserRecord } from '@core/records';
import { countriesResource } from '@shared/forms/place-fields.component';
import { submission } from '@shared/forms/submission';
import { injectPerson, notSavedKey } from '../../person/person';
import { SaveBarComponent } from '../../person/save-bar.component';
import { TextFieldComponent } from '../../person/text-field.component';
import { AddressListComponent } from './address-list.component';
import { PhoneFieldsComponent } from './phone-fields.component';
import { clientBody, clientGroup, contactBody, contactGroup, touchedOnly } from './user-forms';

/** A person's addresses and phones. For an accounting client it also holds the name, e-mail address and tax id. */
@Component({
  selector: 'app-contact-form',
  imports: [
    AddressListComponent,
    PhoneFieldsComponent,
    ReactiveFormsModule,
    SaveBarComponent,
    TextFieldComponent,
    TranslatePipe,
  ],
  template: `
    <form class="stack" [formGroup]="form()" (ngSubmit)="save()">
      @if (clientForm; as client) {
        <section class="card">
          <h2>{{ 'global.title.general_info' | translate }}</h2>
          <div class="fields">
            <app-text-field label="global.placeholder.name" [control]="client.controls.name" />
            <app-text-field label="global.common.email" type="email" [control]="client.controls.email" />
            <app-text-field label="module.accounting.cif" [control]="client.controls.cif" />
          </div>
        </section>
      }
      <app-address-list [rows]="contact().controls.addresses" [countries]="countries" />
      <section class="card">
        <h2>{{ 'global.common.phones' | translate }}</h2>
        <app-phone-fields [phones]="contact().controls.phones" />
      </section>
      <app-save-bar [submission]="sending" />
    </form>
  `,
  styleUrl: '../../person/person.scss',
})
export class ContactFormComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly person = injectPerson();

  readonly user = input.required<UserRecord>();
  readonly saved = output();

  protected readonly countries = countriesResource();
  protected readonly clientForm = inject(ActivatedRoute).snapshot.data['client'] ? clientGroup(this.person.user) : null;
  protected readonly contact = computed(() => {
    const user = this.user();
    return untracked(() => contactGroup(user));
  });
  protected readonly form = computed(() => {
    const contact = this.contact();
    return untracked(
      () => new FormRecord<AbstractControl>({ contact, ...(this.clientForm && { client: this.clientForm }) }),
    );
  });
  protected readonly sending = submission(this.form);

  protected async save(): Promise<void> {
    const { id } = this.user();
    const request = async () => {
      const client = this.clientForm && clientBody(this.person.user, this.clientForm);
      const { userClub, ...addresses } = contactBody(this.user(), this.contact());
      const phones = touchedOnly(userClub ?? {}, this.contact().controls.phones);
      await firstValueFrom(this.apiUsersService.editUser(id, { userClub: phones, ...addresses, ...client }));
      if (client) this.person.remember((await firstValueFrom(this.apiUsersService.getUserById(id, true)))[0]);
    };
    if (await this.sending.run(request, notSavedKey)) this.saved.emit();
  }
}
