import { Component, inject, Injector } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { countriesResource } from '@shared/forms/place-fields.component';
import { submission } from '@shared/forms/submission';
import { editedPerson } from '../../person/edited-person';
import { injectPerson, notSavedKey, savedKey } from '../../person/person';
import { personParts } from '../../person/person-parts';
import { SaveBarComponent } from '../../person/save-bar.component';
import { TextFieldComponent } from '../../person/text-field.component';
import { AddressListComponent } from './address-list.component';
import { PhoneFieldsComponent } from './phone-fields.component';
import { clientBody, clientGroup, contactBody, contactGroup, personChanges } from './user-forms';

/** A person's addresses and phones. For an accounting client it also holds the name, e-mail address and tax id. */
@Component({
  selector: 'app-contact-form',
  imports: [
    AddressListComponent,
    LoadStateComponent,
    PhoneFieldsComponent,
    ReactiveFormsModule,
    SaveBarComponent,
    TextFieldComponent,
    TranslatePipe,
  ],
  template: `
    @for (drawn of edited.drawn(); track drawn) {
      @let groups = drawn.form.controls;
      <form class="stack" [formGroup]="drawn.form" (ngSubmit)="save()">
        @if (groups.client; as client) {
          <section class="card">
            <h2>{{ 'global.title.general_info' | translate }}</h2>
            <div class="fields">
              <app-text-field label="global.placeholder.name" [control]="client.controls.name" />
              <app-text-field label="global.common.email" type="email" [control]="client.controls.email" />
              <app-text-field label="module.accounting.cif" [control]="client.controls.cif" />
            </div>
          </section>
        }
        <app-address-list [rows]="groups.contact.controls.addresses" [countries]="countries" />
        <section class="card">
          <h2>{{ 'global.common.phones' | translate }}</h2>
          <app-phone-fields [phones]="groups.contact.controls.phones" />
        </section>
        <app-save-bar [submission]="sending" />
      </form>
    } @empty {
      <app-load-state [of]="edited" />
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class ContactFormComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);
  private readonly person = injectPerson();
  private readonly isClient = !!inject(ActivatedRoute).snapshot.data['client'];

  protected readonly countries = countriesResource();
  protected readonly edited = editedPerson(this.person, personParts.contact, {
    formOf: (user) =>
      new FormGroup({
        contact: contactGroup(user),
        // The guard has read a client with the tax id.
        ...(this.isClient && { client: clientGroup(this.person.held()) }),
      }),
    body: (user, { controls: { contact, client } }) => ({
      ...contactBody(user, contact),
      ...(client && clientBody(this.person.held(), client)),
    }),
  });
  protected readonly sending = submission(() => this.edited.drawn().at(0)?.form ?? null);

  protected async save(): Promise<void> {
    const { id } = this.person.user;
    const request = async () => {
      await firstValueFrom(this.apiUsersService.editUser(id, personChanges(this.edited.changes())));
      if (this.isClient) this.person.remember((await firstValueFrom(this.apiUsersService.getUserById(id, true)))[0]);
    };
    if (!(await this.sending.run(request, notSavedKey))) return;
    showSuccess(this.injector, savedKey);
    this.edited.reopen();
  }
}
