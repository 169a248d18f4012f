import { Component } from '@angular/core';
import { NavigationComponent } from '@layout/navigation/navigation.component';
import { usePage } from '@layout/use-page';
import { PersonHeadingComponent } from '../../person/person-heading.component';

/** The settings menu as a page, which is how a phone reaches it. */
@Component({
  selector: 'app-user-edit-navigation',
  imports: [NavigationComponent, PersonHeadingComponent],
  template:
    '<app-person-heading text="global.navigation.config" /><div class="card"><fuse-navigation layout="vertical" /></div>',
  styleUrl: '../../person/person.scss',
})
export default class UserEditNavigationComponent {
  constructor() {
    usePage({ title: 'global.navigation.config', backLink: false, bottomItem: 'more' });
  }
}
