/*
 * Puts one of three user forms on a page under a matching heading, chosen by the type in the
 * route's data.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { usePersonPage } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { AccountFormComponent } from './account-form.component';
import { ContactFormComponent } from './contact-form.component';
import { PersonalDataFormComponent } from './personal-data-form.component';

/**
 * The keys are the types that a route may carry. A new form needs an entry here for its title and
 * a case in the template, without which the page would show the heading alone.
 */
const titles = {
  userAccount: 'module.user.user_account',
  personalData: 'module.user.personal_data',
  contact: 'module.user.contact_data',
};

/** Shows the form that the route names. */
@Component({
  selector: 'app-user-edit-basics',
  imports: [AccountFormComponent, ContactFormComponent, PersonalDataFormComponent, PersonHeadingComponent],
  template: `
    <app-person-heading [text]="title" />
    @switch (typeInfo) {
      @case ('userAccount') {
        <app-account-form />
      }
      @case ('personalData') {
        <app-personal-data-form />
      }
      @case ('contact') {
        <app-contact-form />
      }
    }
  `,
  styleUrl: '../../person/person.scss',
})
export default class UserEditBasicsComponent {
  /**
   * Read once from the snapshot, and declared before title, which looks it up.
   */
  protected readonly typeInfo: keyof typeof titles = inject(ActivatedRoute).snapshot.data['type'];
  protected readonly title = titles[this.typeInfo];

  constructor() {
    usePersonPage(this.title);
  }
}
