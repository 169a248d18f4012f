/*
 * Renders the club's publications table and passes its events to a PublicationDesk instance
 * provided at this component, so the table's cells share that desk and its rows. Row clicks open
 * the editor, bulk actions go to runOnSelected, and button events are sorted out in press. The
 * table's settings are derived from the desk, the club's languages and the homePage flag.
 */
import { booleanAttribute, Component, computed, inject, Injector, input } from '@angular/core';
import { ClubsService } from '@core/services/clubs.service';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { openDialog } from '@shared/dialogs/open-dialog';
import { PublishImportDialogComponent } from '../../editor/publish-import-dialog.component';
import { PublicationDesk } from './publication-desk.service';
import { anyLanguage, tableSettings } from './publication-table-settings';

/** Lists the club's publications, with one row per language version. */
@Component({
  selector: 'app-publication-admin',
  imports: [ZaldekTableComponent],
  template: `
    <app-zaldek-table
      #table
      [settings]="settings()"
      [source]="desk.rows"
      (onRowClicked)="desk.edit($event, $event.languageId)"
      (onButtonClicked)="press($event)"
      (onSelectAllActionClicked)="table.clearAfter(desk.runOnSelected($event))"
    />
  `,
  providers: [PublicationDesk],
})
export default class PublicationAdminComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  protected readonly desk = inject(PublicationDesk);

  /** Set on the dashboard, which shows only the latest publications. */
  readonly homePage = input(false, { transform: booleanAttribute });

  protected readonly settings = computed(() => {
    // Missing club data and an empty wordpressUrl both give false, which hides the import button.
    const hasContentSite = !!this.clubsService.getClubData()?.wordpressUrl;
    return tableSettings(this.desk, this.clubsService.getClubLanguages(), this.homePage(), hasContentSite);
  });

  protected press(button: ButtonEvent): void {
    if (typeof button === 'object') {
      const { value } = button.event;
      // The value -1 (anyLanguage) sends empty queries, so the list isn't narrowed by language; a
      // language id of 3 sends { languageId: [3] }.
      this.desk.rows.receiveExternalFilters({ queries: value === anyLanguage ? {} : { languageId: [value] } });
    } else if (button === 'add_publication') {
      // The strings compared here are the broadcastKey values set in buttonsFor, so a key renamed
      // there has to be renamed here too.
      this.desk.add();
    } else if (button === 'import_publications') {
      void openDialog(this.injector, PublishImportDialogComponent, null, { size: 'modal-sm' });
    }
  }
}
