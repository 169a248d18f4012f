import { Component, inject, Injector, resource, signal } from '@angular/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { ClubRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { ClubRowActionsComponent } from './club-row-actions.component';
import { clubRow } from './club-row';
import type { ClubRow } from './club-row';
import { SadminClubdataComponent } from './sadmin-clubdata.component';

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
  imports: [AlertsComponent, LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (notice(); as notice) {
      <app-alerts dismissable [type]="notice.type" [mensaje]="notice.text" (closed)="this.notice.set(null)" />
    }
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

    /* Floats beside the buttons: the rows must not move away from under the pointer that has just pressed one. */
    app-alerts {
      position: sticky;
      z-index: 4;
      top: 72px;
      width: fit-content;
      max-width: calc(100% - 120px);
      height: 0;
    }

    /* A phone has no room beside them. */
    @media (max-width: 599.98px) {
      app-alerts {
        position: fixed;
        top: auto;
        right: var(--space-4);
        bottom: var(--space-4);
        left: var(--space-4);
        width: auto;
        max-width: none;
        height: auto;
      }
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
  protected readonly notice = signal<{ type: 'success' | 'danger'; text: string } | null>(null);

  constructor() {
    usePage({ title: 'global.navigation.club_creation' });
    const appService = inject(AppService);
    appService.subscribe('validateClub', (club) => {
      this.notice.set({ type: 'success', text: 'module.shared.dialog.info.sucess-saved-information' });
      this.putClub(club);
    });
    appService.subscribe('genericPublishClub', ({ saved }) => {
      this.notice.set(
        saved
          ? { type: 'success', text: 'El Club ha sido modificado correctamente' }
          : { type: 'danger', text: 'El Club no ha podido ser modificado' },
      );
    });
  }

  protected async addClub(): Promise<void> {
    const club = await SadminClubdataComponent.open(this.injector);
    if (club) this.putClub(club);
  }

  /** A club of the list keeps its place, a new one goes on top. */
  private putClub(club: ClubRecord): void {
    const source = this.clubs.value();
    const held = source?.data.find(({ id }) => id === club.id);
    if (held) source?.update(held, clubRow(club));
    else source?.load([clubRow(club), ...source.data]);
  }
}
