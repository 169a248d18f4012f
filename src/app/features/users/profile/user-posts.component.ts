/*
 * Shows the shared publications feed, filtered by the id of the person whose profile is open.
 */
import { Component } from '@angular/core';
import { PublicationsComponent } from '@features/publications/shared/feed/publications.component';
import { usePersonPage } from '../person/person';

@Component({
  selector: 'app-user-posts',
  imports: [PublicationsComponent],
  template: '<app-publications PublicationColumns [filterUser]="user.id" />',
})
export default class UserPostsComponent {
  protected readonly user = usePersonPage('global.navbar.navtabs.publications').user;
}
