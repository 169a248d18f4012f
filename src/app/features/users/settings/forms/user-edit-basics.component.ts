import { Component, computed, inject, Injector, resource } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { savedKey, settled, usePersonPage, userReader } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { AccountFormComponent } from './account-form.component';
import { ContactFormComponent } from './contact-form.component';
import { PersonalDataFormComponent } from './personal-data-form.component';

const forms = {
  userAccount: { title: 'module.user.user_account', parts: ['club'] },
  personalData: { title: 'module.user.personal_data', parts: ['documentation', 'address', 'club'] },
  contact: { title: 'module.user.contact_data', parts: ['address', 'club'] },
} as const;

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

  protected readonly typeInfo: keyof typeof forms = inject(ActivatedRoute).snapshot.data['type'];
  protected readonly title = forms[this.typeInfo].title;
  protected readonly record = resource({
    loader: userReader(usePersonPage(this.title), ...forms[this.typeInfo].parts),
  });
  protected readonly user = computed(() => settled(this.record));

  protected onSaved(): void {
    showSuccess(this.injector, savedKey);
    this.record.reload();
  }
}
