/*
 * Joins the table of pages to a desk that supplies the rows, the chosen language and the removal,
 * and turns the table's events into navigation or calls to that desk. The desk is provided by this
 * component, so its state begins and ends with the list. The load state is shown until the desk
 * reports its pages as listed.
 */
import { Component, inject } from '@angular/core';
import { ClubsService } from '@core/services/clubs.service';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { PageDesk } from './page-desk.service';
import { addPage, editorOf } from './page-row';
import type { PageRow } from './page-row';
import { tableSettings } from './page-table-settings';

/** Lists the pages of one language, with their other language versions beside them. */
@Component({
  selector: 'app-wordpress-admin-pages-list',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (desk.listed()) {
      <app-zaldek-table
        #table
        [settings]="settings"
        [source]="desk.rows"
        (onButtonClicked)="press($event)"
        (onRowClicked)="edit($event)"
        (onSelectAllActionClicked)="table.clearAfter(desk.removeMany($event.rows))"
      />
    } @else {
      <app-load-state [of]="desk.pages" />
    }
  `,
  providers: [PageDesk],
})
export default class WordpressAdminPagesListComponent {
  private readonly globalVars = inject(GlobalVars);
  protected readonly desk = inject(PageDesk);
  /**
   * This must stay below `desk`, because fields are set in order and `tableSettings` reads
   * `desk.languageId` at once.
   */
  protected readonly settings = tableSettings(this.desk, inject(ClubsService).getClubLanguages());

  constructor() {
    usePage({ title: 'global.common.pages' });
  }

  /**
   * The language selector sends an object holding the new value. A plain key is taken for the add
   * button, which passes the current language on so that the new page starts with it.
   */
  protected press(button: ButtonEvent): void {
    if (typeof button === 'object') this.desk.languageId.set(button.event.value);
    else void this.globalVars.navigate(addPage, { queryParams: { languageId: this.desk.languageId() } });
  }

  protected edit({ page }: PageRow): void {
    void this.globalVars.navigate(editorOf(page));
  }
}
