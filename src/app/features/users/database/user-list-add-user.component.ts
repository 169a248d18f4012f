import { Component } from '@angular/core';
import { ComingSoonComponent } from '@shared/feedback/coming-soon.component';

/** Gives an existing user the role that the URL's fragment names. */
@Component({ selector: 'app-user-list-add-user', imports: [ComingSoonComponent], template: '<app-coming-soon />' })
export class UserListAddUserComponent {}
