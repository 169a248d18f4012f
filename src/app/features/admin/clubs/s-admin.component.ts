import { Component, inject, Injector, resource } from '@angular/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { ClubRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { usePage } from '@layout/use-page';
import { showFailure, showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { ClubRowActionsComponent } from './club-row-actions.component';
import { clubRow } from './club-row';
import type { ClubRow } from './club-row';
import { openClubDataDialog } from './open-dialogs';

const tableSettings = (): TableConfigPrototype<ClubRow> => ({
  title: 'clubs',
  noDataMessage: 'club_not_found',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
  buttonsDesktop: [
    { type: 'filter' },
    { type: 'primary', icon: 'fa fa-plus', text: 'module.admin.add_club', broadcastKey: 'add_club' },
  ],
  columns: {
    image: { type: 'image', imageType: 'club' },
    editableName: { title: 'editable_name', sort: true, filter: true },
    febName: { title: 'feb_name', sort: true, filter: true },
    oldActions: { type: 'custom', class: 'right', stickedBack: true, renderComponent: ClubRowActionsComponent },
  },
});

/** Every club of the platform. */
@Component({
  selector: 'app-s-admin',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (clubs.hasValue() && clubs.value(); as source) {
      <app-zaldek-table [settings]="settings" [source]="source" (onButtonClicked)="addClub()" />
    } @else {
      <app-load-state [of]="clubs" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class SAdminComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly injector = inject(Injector);

  protected readonly settings = tableSettings();
  protected readonly clubs = resource({
    loader: async () => new ClientDataSource((await this.apiClubsService.getAllClubs()).map(clubRow)),
  });

  constructor() {
    usePage({ title: 'global.navigation.club_creation' });
    const appService = inject(AppService);
    appService.subscribe('validateClub', (club) => {
      showSuccess(this.injector);
      this.putClub(club);
    });
    appService.subscribe('genericPublishClub', ({ saved }) => {
      if (saved) showSuccess(this.injector, 'module.admin.club_changed');
      else showFailure(this.injector, 'module.admin.club_not_changed');
    });
  }

  protected async addClub(): Promise<void> {
    const club = await openClubDataDialog(this.injector);
    if (club) this.putClub(club);
  }

  /** Updates a listed club in place, or adds a new one at the top. */
  private putClub(club: ClubRecord): void {
    const source = this.clubs.value();
    const held = source?.data.find(({ id }) => id === club.id);
    if (held) source?.update(held, clubRow(club));
    else source?.load([clubRow(club), ...source.data]);
  }
}
