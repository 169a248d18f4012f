/*
 * Lists the records of the server model 'Stadium' in a table and opens dialogs to add, change or
 * remove one. A click on a row and the edit entry of its menu both lead to edit with that row,
 * while the table's button calls edit without one. Neither edit nor remove touches the rows
 * itself: the callback given to followRecords for 'venue' reloads them.
 */
import { Component, inject, Injector } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiGameFieldService } from '@communications/api-game-field.service';
import { followRecords } from '@core/requests/record-changes';
import type { StadiumRecord } from '@core/records';
import { usePage } from '@layout/use-page';
import { openDialog } from '@shared/dialogs/open-dialog';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import type { TableConfigPrototype, TableRowConfig } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { MapsStadiumComponent } from './maps-stadium.component';

/**
 * One name serves as title, filter name and server column: textColumn('address') filters on
 * 'address' under the filter name 'Stadium_address'. The name must therefore be one that the
 * server knows.
 */
const textColumn = (name: string): TableRowConfig<StadiumRecord> => ({
  title: name,
  type: 'text',
  sort: true,
  filter: true,
  filterType: { type: 'text', filterName: `Stadium_${name}`, filterServerName: name, filterServerColumn: name },
});

/** Lists the venues where games are played. */
@Component({
  selector: 'app-maps-stadium-list',
  imports: [ZaldekTableComponent],
  template: `<app-zaldek-table
    [settings]="settings"
    [source]="rows"
    (onRowClicked)="edit($event)"
    (onButtonClicked)="edit()"
  />`,
})
export default class StadiumListComponent {
  private readonly apiGameFieldService = inject(ApiGameFieldService);
  private readonly injector = inject(Injector);

  protected readonly rows = new ServerDataSource<StadiumRecord>(inject(ApiClubsService), 'Stadium');
  /**
   * The menu entries call edit and remove only when they are run, so the arrow functions may refer
   * to methods while this field is still being set up.
   */
  protected readonly settings: TableConfigPrototype<StadiumRecord> = {
    title: 'stadiums',
    noDataMessage: 'no_stadium',
    serverFiltered: true,
    serverModel: 'Stadium',
    rowClickEvent: true,
    paginator: { size: 40, paginatorType: 'vertical', verticalButton: false },
    buttonsDesktop: [
      { type: 'filter' },
      { type: 'primary', icon: 'fas fa-plus', text: 'module.admin.add_stadium', broadcastKey: 'add_stadium' },
    ],
    columns: {
      actions: menuColumn((row) => [
        { text: 'global.common.edit', icon: 'fas fa-pen', run: () => this.edit(row) },
        { text: 'global.common.remove', icon: 'far fa-trash-can', danger: true, run: () => this.remove(row) },
      ]),
      id: { type: 'text', hidden: true, noExport: true },
      name: { ...textColumn('name'), stickedFront: true, hideSticky: true },
      address: { ...textColumn('address'), class: 'long-text' },
      clubId: { type: 'text', hidden: true, noExport: true },
    },
  };

  constructor() {
    followRecords(['venue'], () => this.rows.reload());
    // Read once at construction: an address that contains 'sadmin' anywhere gets the title for all
    // stadiums, any other the title for the club's own management.
    const isOfPlatform = inject(Router).url.includes('sadmin');
    usePage({
      title: isOfPlatform ? 'module.admin.all_stadiums' : 'global.navigation.stadium_management',
    });
  }

  /** Without a venue, adds one. */
  protected async edit(stadium?: StadiumRecord): Promise<void> {
    const options = { size: 'modal-lg', fillsPhone: true } as const;
    // Only the id is handed over, not the other fields of the row. Without a stadium this is
    // undefined, and the dialog opens with no data.
    const data = stadium && { id: stadium.id };
    // A dialog closed without a result ends the method here, so no success is shown.
    if (!(await openDialog<true>(this.injector, MapsStadiumComponent, data, options))) return;
    showSuccess(this.injector, stadium ? undefined : 'module.admin.alert_success');
  }

  private async remove(stadium: StadiumRecord): Promise<void> {
    const warning = String(this.injector.get(TranslateService).instant('module.admin.venue_lost'));
    // Nothing is deleted before this resolves to a truthy answer; the warning is part of the
    // question.
    if (!(await openConfirmDialog(this.injector, { type: 'delete-stadium', subject: stadium.name, warning }))) return;
    // A deletion that did not succeed ends here, before the success message.
    if (!(await attempt(this.injector, this.apiGameFieldService.deleteStadium(stadium.id)))) return;
    showSuccess(this.injector);
  }
}
