import { Component } from '@angular/core';
import { TeamMembersAddUserSharedComponent } from '@features/teams/shared/add-member/team-members-add-user-shared.component';
import { usePage } from '@layout/use-page';

/** Gives an existing user the role that the URL's fragment names. */
@Component({
  selector: 'app-user-list-add-user',
  imports: [TeamMembersAddUserSharedComponent],
  template: '<app-team-members-add-user-shared />',
})
export default class UserListAddUserComponent {
  constructor() {
    usePage({ title: 'module.user.add_user' });
  }
}
