import { Component, effect, inject, signal, untracked } from '@angular/core';
import { MatButton, MatFabButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ClubsService } from '@core/services/clubs.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { FormFields } from '@shared/forms/form-fields';
import { CategoryDesk } from './category-desk.service';
import { CategoryOrderComponent } from './category-order.component';
import { CategoryRowActionsComponent } from './category-row-actions.component';
import { flatList } from './category-tree';
import type { CategoryRow } from './category-tree';

const tableSettings = (): TableConfigPrototype<CategoryRow> => ({
  title: 'categories',
  noDataMessage: 'no_categories_found',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
  class: 'full-height-padding-zaldek-table',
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
  ],
  multipleSelect: {
    sections: [
      {
        actions: [
          { type: 'custom', text: 'global.common.hide', broadcastKey: 'hide' },
          { type: 'custom', text: 'global.common.show', broadcastKey: 'show' },
          { type: 'custom', text: 'global.common.remove', broadcastKey: 'remove' },
        ],
      },
    ],
  },
  columns: {
    actions: {
      configTitle: 'actions',
      type: 'custom',
      class: 'right',
      stickedFront: true,
      hideSticky: true,
      noExport: true,
      renderComponent: CategoryRowActionsComponent,
    },
    name: { title: 'name', configTitle: 'name', sort: true, filter: true },
    description: { title: 'description', configTitle: 'description', class: 'long-text', sort: true, filter: true },
    numPublications: {
      title: 'publications',
      configTitle: 'publication_number',
      type: 'number',
      sort: true,
      filter: true,
      filterType: { type: 'number' },
    },
  },
});

/** The categories of the club's publications, as a list or as a tree to be put in order. */
@Component({
  selector: 'app-publication-category-admin',
  imports: [
    CategoryOrderComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    MatFabButton,
    MatOption,
    MatSelect,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  templateUrl: './publication-category-admin.component.html',
  styleUrls: ['./publication-category-admin.component.scss', '../../../../shared/zaldek-table/long-text.scss'],
  providers: [CategoryDesk],
})
export class PublicationCategoryAdminComponent {
  protected readonly globalVars = inject(GlobalVars);
  protected readonly desk = inject(CategoryDesk);

  protected readonly languages = inject(ClubsService).getClubLanguages();
  protected readonly settings = tableSettings();
  protected readonly rows = new ClientDataSource<CategoryRow>();
  protected readonly isOrdering = signal(false);

  constructor() {
    usePage({ title: 'global.title.publication_categories' });
    effect(() => {
      const list = flatList(this.desk.tree());
      untracked(() => this.list(list));
    });
  }

  /** Loads the changed rows and keeps as many pages on screen as before. */
  private list(rows: CategoryRow[]): void {
    const page = this.rows.page();
    this.rows.load(rows);
    this.rows.page.set(page);
  }
}
