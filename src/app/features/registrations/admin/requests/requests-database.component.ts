import { Component } from '@angular/core';
import { listTab } from '@layout/table-tabs/table-tab';
import { TableTabsComponent } from '@layout/table-tabs/table-tabs.component';
import RequestListComponent from '../../shared/requests/request-list.component';

/** The received requests, and the records opened from them as further tabs. */
@Component({
  selector: 'app-requests-database',
  imports: [TableTabsComponent],
  template: '<app-table-tabs [tableTab]="list" />',
})
export class RequestsDatabaseComponent {
  protected readonly list = listTab('global.navbar.navtabs.registrations-all', '../requests', RequestListComponent);
}
