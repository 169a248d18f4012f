/*
 * Shows the club's categories as a table or as a tree to be put in order, and routes toolbar
 * presses. The desk holds the tree and the chosen language, and this class adds only the switch
 * between the two views. The fields build on each other from top to bottom: the desk comes first,
 * then the buttons, then the settings that include them.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ClubsService } from '@core/services/clubs.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { flatList } from '@shared/ordering/categories';
import { OrderToolbarComponent } from '@shared/ordering/order-toolbar.component';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import { sourceOf } from '@shared/zaldek-table/source-of';
import { TableButtonsComponent } from '@shared/zaldek-table/header/table-buttons.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { CategoryDesk } from './category-desk.service';
import { commonButtons, tableSettings } from './category-table-settings';

/** Lists the club's news categories, and lets editors reorder them as a tree. */
@Component({
  selector: 'app-publication-category-admin',
  imports: [
    LoadStateComponent,
    OrderToolbarComponent,
    OrderTreeComponent,
    TableButtonsComponent,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  templateUrl: './publication-category-admin.component.html',
  providers: [CategoryDesk],
})
export default class PublicationCategoryAdminComponent {
  protected readonly globalVars = inject(GlobalVars);
  /**
   * Comes from this component's own providers, so each page instance starts with a new desk, which
   * its child components can inject as well.
   */
  protected readonly desk = inject(CategoryDesk);

  /**
   * The club's languages are read once, while the page is being created.
   */
  protected readonly buttons = commonButtons(this.desk, inject(ClubsService).getClubLanguages());
  protected readonly settings = tableSettings(this.desk, this.buttons);
  /**
   * The table takes flat rows, so the tree is flattened with sub-categories as rows of their own.
   */
  protected readonly rows = sourceOf(() => flatList(this.desk.tree()));
  protected readonly isOrdering = signal(false);

  constructor() {
    usePage({ title: 'global.title.publication_categories' });
  }

  /**
   * An object comes from the language selector and carries the chosen value, while other buttons
   * send a plain key. Any key other than add opens the order view, so a new button needs its own
   * branch before the last one.
   */
  protected press(button: ButtonEvent): void {
    if (typeof button === 'object') this.desk.languageId.set(button.event.value);
    else if (button === 'add') void this.desk.add();
    else this.isOrdering.set(true);
  }
}
