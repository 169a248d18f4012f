import { Component, computed, inject, Injector, resource } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { savedKey, settled, usePersonPage, userReader } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { personParts } from '../../person/person-parts';
import { AccountFormComponent } from './account-form.component';
import { ContactFormComponent } from './contact-form.component';
import { PersonalDataFormComponent } from './personal-data-form.component';

const titles = {
  userAccount: 'module.user.user_account',
  personalData: 'module.user.personal_data',
  contact: 'module.user.contact_data',
};

/** Loads a person and shows the form that the route names. After a save the form is built again from the stored data. */
@Component({
  selector: 'app-user-edit-basics',
  imports: [
    AccountFormComponent,
    ContactFormComponent,
    LoadStateComponent,
    PersonalDataFormComponent,
    PersonHeadingComponent,
  ],
  template: `
    <app-person-heading [text]="title" />
    @if (user(); as user) {
      @switch (typeInfo) {
        @case ('userAccount') {
          <app-account-form [user]="user" (saved)="onSaved()" />
        }
        @case ('personalData') {
          <app-personal-data-form [user]="user" (saved)="onSaved()" />
        }
        @case ('contact') {
          <app-contact-form [user]="user" (saved)="onSaved()" />
        }
      }
    } @else {
      <app-load-state [of]="record" />
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class UserEditBasicsComponent {
  private readonly injector = inject(Injector);

  protected readonly typeInfo: keyof typeof titles = inject(ActivatedRoute).snapshot.data['type'];
  protected readonly title = titles[this.typeInfo];
  protected readonly record = resource({
    loader: userReader(usePersonPage(this.title), ...personParts[this.typeInfo]),
  });
  protected readonly user = computed(() => settled(this.record));

  protected onSaved(): void {
    showSuccess(this.injector, savedKey);
    this.record.reload();
  }
}
