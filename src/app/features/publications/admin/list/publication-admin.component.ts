import { booleanAttribute, Component, computed, inject, Injector, input } from '@angular/core';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { ClubsService } from '@core/services/clubs.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
import { PublishImportDialogComponent } from '../../editor/publish-import-dialog.component';
import { PublicationDesk } from './publication-desk.service';
import type { PublicationRow } from './publication-row';
import { anyLanguage, tableSettings } from './publication-table-settings';

/** All publications of the club, each in every language in which it is written. */
@Component({
  selector: 'app-publication-admin',
  imports: [ZaldekTableComponent],
  template: `
    <app-zaldek-table
      [settings]="settings()"
      [source]="desk.rows"
      (onRowClicked)="desk.edit($event)"
      (onButtonClicked)="press($event)"
      (onSelectAllActionClicked)="runOnSelected($event)"
    />
  `,
  styleUrl: '../../../../shared/zaldek-table/long-text.scss',
  providers: [PublicationDesk],
})
export class PublicationAdminComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  protected readonly desk = inject(PublicationDesk);

  /** On the dashboard: the latest ones alone. */
  readonly homePage = input(false, { transform: booleanAttribute });

  protected readonly settings = computed(() => {
    const hasContentSite = !!this.clubsService.getClubData()?.wordpressUrl;
    return tableSettings(this.clubsService.getClubLanguages(), this.homePage(), hasContentSite);
  });

  protected async press(button: ButtonEvent): Promise<void> {
    if (typeof button === 'object') {
      const { value } = button.event;
      this.desk.rows.receiveExternalFilters({ queries: value === anyLanguage ? {} : { languageId: [value] } });
    } else if (button === 'import_publications') {
      await PublishImportDialogComponent.open(this.injector);
      this.desk.rows.reload();
    }
  }

  protected async runOnSelected({ rows, key }: SelectionAction<PublicationRow>): Promise<void> {
    const ids = rows.map(({ id }) => id);
    const club = this.clubsService.getClubId();
    if (key === 'remove') {
      const remove = () => this.apiPublicationsService.deletePublication(ids);
      if (await runConfirmed(this.injector, { type: 'remove-publications' }, remove)) this.desk.rows.refresh();
      return;
    }
    const active = key === 'show';
    const change = () => this.apiPublicationsService.changeActiveStatus(club, ids, { active });
    const isDone = await runConfirmed(
      this.injector,
      { type: active ? 'show-publications' : 'hide-publications' },
      change,
    );
    if (isDone) this.desk.change(ids, { active });
  }
}
