/*
 * Picks the user table from the tableType in the route and hands it to the tab strip as its list
 * tab. The choice is computed, so moving to another table type swaps the list within the same
 * component.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { listTab } from '@layout/table-tabs/table-tab';
import { TableTabsComponent } from '@layout/table-tabs/table-tabs.component';
import { UserListAdvancedComponent } from '../advanced/user-list-advanced.component';
import { advancedList } from '../list/role-lists';
import { UserListComponent } from '../list/user-list.component';

/** One of the user tables and the users opened from it. Their tabs stay open when the table changes. */
@Component({
  selector: 'app-user-database-table',
  imports: [TableTabsComponent],
  template: '<app-table-tabs [tableTab]="list()" />',
})
export default class UserDatabaseTableComponent {
  /**
   * requireSync holds because the route's params emit on subscription; the signal therefore has no
   * undefined start value.
   */
  private readonly params = toSignal(inject(ActivatedRoute).params, { requireSync: true });
  private readonly tableType = computed<string>(() => this.params()['tableType']);

  protected readonly list = computed(() => {
    // Any type other than advancedList falls to the ordinary list.
    const screen = this.tableType() === advancedList ? UserListAdvancedComponent : UserListComponent;
    return listTab('global.navbar.navtabs.users', `../${this.tableType()}`, screen);
  });
}
