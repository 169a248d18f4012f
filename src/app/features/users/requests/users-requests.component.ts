/*
 * Shows the pending role requests in a filterable table, where a row can be opened or rejected and
 * a selection rejected together. The page provides the request desk and the club-edit bus, so both
 * live as long as it does, and it leaves loading and answering to the desk. A link may name a
 * request in its `request` query parameter; once the list is loaded, the page removes the
 * parameter and opens the matching row.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type { FilterOption, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { dateColumn, nameColumn, textColumn } from '../cells/columns';
import type { RoleRequestRow } from '../role-request-row';
import { RequestDesk } from './request-desk.service';

/**
 * The settings are built by a function because the filter needs the loaded roles and the menu
 * items need the desk.
 */
const tableSettings = (desk: RequestDesk, roles: FilterOption[]): TableConfigPrototype<RoleRequestRow> => ({
  title: 'requests',
  class: 'full-height-padding-zaldek-table',
  noDataMessage: 'role_request_not_found',
  rowClickEvent: true,
  paginator: { size: 30, paginatorType: 'vertical', verticalButton: true },
  buttonsDesktop: [{ type: 'filter' }],
  multipleSelect: {
    selectAllMessage: 'users',
    sections: [{ actions: [{ text: 'module.club.deny_requests', broadcastKey: 'remove_all' }] }],
  },
  columns: {
    actions: menuColumn<RoleRequestRow>((row) => [
      { text: 'module.club.manage_request', icon: 'fas fa-user-check', run: () => desk.open(row) },
      { text: 'module.club.deny_request', icon: 'fas fa-ban', danger: true, run: () => desk.reject(row) },
    ]),
    firstName: nameColumn('global.inscription.name'),
    lastName: nameColumn('surnames'),
    birthdate: dateColumn('birthdate'),
    requestRole: {
      ...textColumn('role'),
      filterType: { type: 'selector', options: roles },
      // One chosen value and a list are treated alike: `'TUT'` becomes `['TUT']`, and a list stays
      // as it is. A TUT row then gives 1, and a PLA row 0. The comparison uses the role's code,
      // not the translated name in the column.
      customFilterFunction: ({ role }, chosen) => Number([chosen].flat().includes(role)),
    },
  },
});

/** The people who have asked the club to be a player or a tutor. */
@Component({
  selector: 'app-users-requests',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (desk.requests.hasValue() && settings(); as settings) {
      <app-zaldek-table
        #table
        [settings]="settings"
        [source]="desk.rows"
        (onRowClicked)="desk.open($event)"
        (onSelectAllActionClicked)="table.clearAfter(desk.rejectMany($event.rows))"
      />
    } @else {
      <app-load-state [of]="[desk.roles, desk.requests]" />
    }
  `,
  providers: [ClubEditService, RequestDesk],
})
export default class UsersRequestsComponent {
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  protected readonly desk = inject(RequestDesk);

  /**
   * The route emits its current parameters on subscription, which `requireSync` relies on, so the
   * signal is never undefined.
   */
  private readonly query = toSignal(this.route.queryParamMap, { requireSync: true });
  /**
   * Null until the roles are there, which keeps the template on its load state.
   */
  protected readonly settings = computed(() =>
    this.desk.roles.hasValue() ? tableSettings(this.desk, this.desk.roles.value()) : null,
  );

  constructor() {
    usePage({ title: 'global.title.rol_requests' });
    effect(() => {
      const [{ requests }, linked] = [this.desk, this.query().get('request')];
      // The effect runs again when the requests arrive or the query changes, so a link waits here
      // for the list.
      if (!requests.hasValue() || linked === null) return;
      const rows = requests.value();
      // Signals that are read while the dialog opens must not become dependencies of the effect.
      untracked(() => void this.openLinked(linked, rows));
    });
  }

  private async openLinked(json: string, rows: readonly RoleRequestRow[]): Promise<void> {
    // Navigating without query parameters drops `request` before the dialog opens. Otherwise a
    // reload of the list would run the effect with the same link and open the dialog again. The
    // history entry is replaced, so going back does not return to the link.
    await this.router.navigate([], { relativeTo: this.route, replaceUrl: true });
    const requestId = requestIdIn(json);
    // A request that is not in the list has no row, and then nothing opens.
    const row = rows.find(({ id }) => id === requestId);
    if (row) await this.desk.open(row);
  }
}

/** Anybody can write a link, so only the id is taken from it and the rest from the loaded request. */
function requestIdIn(json: string): string | null {
  // `{"requestId":12}` gives `'12'`, as a string to compare with the row ids. Malformed JSON and a
  // bare `null` throw and end as null.
  try {
    return String(JSON.parse(json).requestId);
  } catch {
    return null;
  }
}
