import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { TreeOrderComponent } from '@shared/tree/tree-order.component';
import { flatList } from '@shared/tree/two-level-tree';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { actionsColumn, numberColumn, textColumn } from '../cells/columns';
import { UserCategoryActionsCellComponent } from './user-category-actions-cell.component';
import { UserCategoryDesk } from './user-category-desk.service';
import type { UserCategoryRow } from './user-category-row';

/** The club's own groups of users, as a list or as a tree to be put in order. */
@Component({
  selector: 'app-user-categories',
  imports: [AlertsComponent, LoadStateComponent, MatButton, TranslatePipe, TreeOrderComponent, ZaldekTableComponent],
  templateUrl: './user-categories.component.html',
  styles: `
    button {
      margin-bottom: var(--space-3);
    }
  `,
  providers: [UserCategoryDesk],
})
export class UserCategoriesComponent {
  private readonly globalVars = inject(GlobalVars);
  protected readonly desk = inject(UserCategoryDesk);

  protected readonly isOrdering = signal(false);
  protected readonly rows = computed(() => flatList(this.desk.tree()));
  protected readonly settings: TableConfigPrototype<UserCategoryRow> = {
    title: 'user_tags',
    class: 'full-height-zaldek-table',
    noDataMessage: 'no_user_tags_found',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
    rowClickEvent: true,
    buttonsDesktop: [
      {
        type: 'custom',
        class: 'btn-only-text',
        text: 'global.common.orderit',
        icon: 'fas fa-sort',
        iconEnd: true,
        broadcastKey: 'order',
      },
      { type: 'primary', icon: 'fas fa-plus', text: 'module.user.add_tag', broadcastKey: 'add' },
    ],
    multipleSelect: {
      selectAllMessage: 'users',
      sections: [
        {
          actions: [
            { text: 'global.common.hide', broadcastKey: 'hide' },
            { text: 'global.common.show', broadcastKey: 'show' },
            { text: 'global.common.remove', broadcastKey: 'remove' },
          ],
        },
      ],
    },
    columns: {
      actions: actionsColumn(UserCategoryActionsCellComponent),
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
