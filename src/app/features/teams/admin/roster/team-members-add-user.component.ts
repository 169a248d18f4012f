/*
 * Wraps the shared component for adding an existing user in a page that the admin routes can load.
 */
import { Component } from '@angular/core';
import { TeamMembersAddUserSharedComponent } from '../../shared/add-member/team-members-add-user-shared.component';

@Component({
  selector: 'app-team-members-add-user',
  imports: [TeamMembersAddUserSharedComponent],
  template: '<app-team-members-add-user-shared />',
})
export default class TeamMembersAddUserComponent {}
