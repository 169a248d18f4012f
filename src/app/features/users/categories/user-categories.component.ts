import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { categoryRules, flatList } from '@shared/ordering/categories';
import { orderButton, OrderToolbarComponent } from '@shared/ordering/order-toolbar.component';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { TableButtonsComponent } from '@shared/zaldek-table/header/table-buttons.component';
import { selectionActions } from '@shared/zaldek-table/selection-actions';
import type { TableButton, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { numberColumn, textColumn } from '../cells/columns';
import { UserCategoryDesk } from './user-category-desk.service';
import type { UserCategoryRow } from './user-category-row';

const addButton: TableButton = {
  type: 'primary',
  icon: 'fas fa-plus',
  text: 'module.user.add_tag',
  broadcastKey: 'add',
};

/** A category with sub-categories can be neither hidden nor removed from its own menu. */
const categoryMenu = (desk: UserCategoryDesk) =>
  menuColumn<UserCategoryRow>(
    ({ id, show, children }) => [
      {
        text: show ? 'global.common.hide' : 'global.common.show',
        icon: show ? 'fas fa-eye-slash' : 'fas fa-eye',
        disabled: children.length > 0,
        run: () => desk.setVisible(id, !show),
      },
      { text: 'module.user.show_tag', icon: 'fas fa-users', link: ['/admin/users/category', id] },
      { text: 'global.common.edit', icon: 'fas fa-pen', run: () => desk.edit(id) },
      {
        text: 'global.common.remove',
        icon: 'far fa-trash-can',
        danger: true,
        disabled: children.length > 0,
        run: () => desk.remove(id),
      },
    ],
    ({ show }) => [!show && { text: 'global.table.hidden_row', icon: 'fas fa-eye-slash' }],
  );

/** The club's own groups of users, as a list or as a tree to be put in order. */
@Component({
  selector: 'app-user-categories',
  imports: [
    AlertsComponent,
    LoadStateComponent,
    OrderToolbarComponent,
    OrderTreeComponent,
    TableButtonsComponent,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  templateUrl: './user-categories.component.html',
  styles: 'app-alerts { display: block; margin-top: var(--space-3); }',
  providers: [UserCategoryDesk],
})
export default class UserCategoriesComponent {
  private readonly globalVars = inject(GlobalVars);
  protected readonly desk = inject(UserCategoryDesk);

  protected readonly addButton = addButton;
  protected readonly isOrdering = signal(false);
  protected readonly rows = computed(() => flatList(this.desk.tree()));
  protected readonly settings: TableConfigPrototype<UserCategoryRow> = {
    title: 'user_tags',
    class: 'full-height-zaldek-table',
    noDataMessage: 'no_user_tags_found',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
    rowClickEvent: true,
    buttonsDesktop: [orderButton, addButton],
    multipleSelect: {
      selectAllMessage: 'users',
      sections: [{ actions: selectionActions(categoryRules) }],
    },
    columns: {
      actions: categoryMenu(this.desk),
      name: textColumn('name'),
      description: { ...textColumn('description'), class: 'long-text' },
      numUsers: { ...numberColumn('users'), configTitle: 'user_number' },
    },
  };

  constructor() {
    usePage({ title: 'global.common.user-tags' });
  }

  protected showMembers(id: Id): Promise<boolean> {
    return this.globalVars.navigate(['/admin/users/database/category', id]);
  }
}
