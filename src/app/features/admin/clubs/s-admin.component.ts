/*
 * Lists the clubs of the platform in a table and lets new ones be added through a dialog. Loaded
 * records are turned into rows by clubRow, and a computed source puts the clubs added on this page
 * on top. Adding one only notes its id here; its row comes from the loaded list. Until that list
 * has a value, a load state stands in for the table.
 */
import { Component, computed, inject, Injector, signal } from '@angular/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { ClubRowActionsComponent } from './club-row-actions.component';
import { clubRow } from './club-row';
import type { ClubRow } from './club-row';
import { openClubDataDialog } from './open-dialogs';

/**
 * Builds a new settings object on each call, so that instances of the page share none. The columns
 * image, editableName and febName are fields of ClubRow, while oldActions is not and is drawn by
 * its own component.
 */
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
    @if (clubs.hasValue()) {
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
  protected readonly clubs = followingResource(['club'], { stream: () => this.apiClubsService.getAllClubs() });
  /** The clubs that were added on this page, which are on top. */
  private readonly added = signal<Id[]>([]);
  protected readonly source = sourceOf(
    computed(() => {
      // Before the first load, or after a failed one, the source is an empty list.
      const rows = this.clubs.hasValue() ? this.clubs.value().map(clubRow) : [];
      const isAdded = ({ id }: ClubRow) => this.added().includes(id);
      // Added clubs come first, in the reverse of their order in the loaded list. If the list is
      // 3, 7, 9 and the clubs 7 and 9 were added, the table shows 9, 7, 3. Both filters use the
      // same test, so no row is lost or doubled.
      return [...rows.filter(isAdded).reverse(), ...rows.filter((row) => !isAdded(row))];
    }),
  );

  constructor() {
    usePage({ title: 'global.navigation.club_creation' });
  }

  protected async addClub(): Promise<void> {
    const club = await openClubDataDialog(this.injector);
    // A dialog closed without saving gives no club and changes nothing. The ids go into a new
    // array because a signal compares by reference and would not report a push into the old one.
    if (club) this.added.update((ids) => [...ids, club.id]);
  }
}
