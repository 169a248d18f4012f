import { Component, inject } from '@angular/core';
import { TeamService } from '@core/services/team.service';
import { ComingSoonComponent } from '@shared/feedback/coming-soon.component';

/** Creates users in the role that the URL's fragment names. */
@Component({ selector: 'app-user-list-add-new', imports: [ComingSoonComponent], template: '<app-coming-soon />' })
export class UserListAddNewComponent {
  constructor() {
    // The new users must not join a team that an earlier page left behind.
    inject(TeamService).setData(null);
  }
}
