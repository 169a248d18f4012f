import { Component } from '@angular/core';
import { listTab } from '@layout/table-tabs/table-tab';
import { TableTabsComponent } from '@layout/table-tabs/table-tabs.component';
import { RegistrationsListComponent } from './registrations-list.component';

/** The club's registrations, and the records opened from them as further tabs. */
@Component({
  selector: 'app-registration-database',
  imports: [TableTabsComponent],
  template: '<app-table-tabs [tableTab]="list" />',
})
export class RegistrationDatabaseComponent {
  protected readonly list = listTab('global.title.forms', '../list', RegistrationsListComponent);
}
