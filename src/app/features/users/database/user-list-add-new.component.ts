import { Component, inject } from '@angular/core';
import { TeamService } from '@core/services/team.service';
import TeamMembersAddNewSharedComponent from '@features/teams/shared/add-member/team-members-add-new-shared.component';
import { usePage } from '@layout/use-page';

/** Creates users in the role that the URL's fragment names. */
@Component({
  selector: 'app-user-list-add-new',
  imports: [TeamMembersAddNewSharedComponent],
  template: '<app-team-members-add-new-shared />',
})
export default class UserListAddNewComponent {
  constructor() {
    usePage({ title: 'global.common.create_user' });
    // The new users must not join a team that an earlier page left behind.
    inject(TeamService).setData(null);
  }
}
