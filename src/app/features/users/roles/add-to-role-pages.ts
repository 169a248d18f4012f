import { Component } from '@angular/core';
import { TeamMembersAddUserSharedComponent } from '@features/teams/shared/add-member/team-members-add-user-shared.component';
import UserListAddNewComponent from '../database/user-list-add-new.component';

/** Puts existing users into the role that the URL's fragment names. */
@Component({
  selector: 'app-user-edit-rol-add-user',
  imports: [TeamMembersAddUserSharedComponent],
  template: '<app-team-members-add-user-shared />',
})
export class UserEditRolAddUserComponent {}

/** Creates users in the role that the URL's fragment names. */
@Component({
  selector: 'app-user-edit-rol-add-new',
  imports: [UserListAddNewComponent],
  template: '<app-user-list-add-new />',
})
export class UserEditRolAddNewComponent {}
