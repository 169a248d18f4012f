/*
 * Shows registration requests in one table fed from two sources. For the club, the table loads
 * through its settings; for one user, a resource fetches the registrations and flattens them into
 * rows, and a load state stands in until they arrive. Clicks go to the request desk, which calls
 * back to emit the request to be opened. Changes to requests reload whichever source is in use.
 */
import { booleanAttribute, Component, computed, inject, input, output, resource, viewChild } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { followRecords, readAgain } from '@core/requests/record-changes';
import type { Id } from '@core/records';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { RequestDesk } from '../../requests/request-desk.service';
import { requestRow } from '../../requests/request-row';
import type { InscriptionRequestRow } from '../../requests/request-row';
import { dashboardSettings, serverSettings, userSettings } from '../../requests/request-table-settings';

/**
 * Carries just the two ids, so the receiver has to find the request's other data itself.
 */
export type OpenedRequest = Pick<InscriptionRequestRow, 'id' | 'inscriptionId'>;

/** The router sets every input that its route does not name to undefined. */
const trueIfUnset = (value: unknown): boolean => booleanAttribute(value ?? true);

/** Lists registration requests: all of the club's, the pending ones for the dashboard, or those of one user. */
@Component({
  selector: 'app-registrations-requests',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (!isOfUser() || userRows.hasValue()) {
      <app-zaldek-table
        #table
        [settings]="settings()"
        [source]="userRows.value()"
        (onRowClicked)="desk.seeRequest($event)"
        (onSelectAllActionClicked)="table.clearAfter(desk.selectMultipleAction($event))"
      />
    } @else {
      <app-load-state [of]="userRows" />
    }
  `,
  providers: [RequestDesk],
})
export default class RequestListComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  /**
   * Undefined while the load state stands in for the table, hence the optional call when records
   * change.
   */
  private readonly table = viewChild<ZaldekTableComponent<InscriptionRequestRow>>(ZaldekTableComponent);
  protected readonly desk = inject(RequestDesk);

  readonly homePage = input(false, { transform: booleanAttribute });
  readonly userId = input<Id>('-1');
  /** Without this permission, the club's table has no column of actions. */
  readonly hasPermission = input(true, { transform: trueIfUnset });
  readonly fullHeightTable = input(true, { transform: trueIfUnset });

  /** One of a user's requests is to be shown in full. */
  readonly opened = output<OpenedRequest>();

  /**
   * Both the default "-1" and an unset id, as the router may leave it, stand for the whole club.
   */
  protected readonly isOfUser = computed(() => !!this.userId() && this.userId() !== '-1');
  /**
   * A user's list keeps its own settings even if `homePage` is set as well.
   */
  private readonly isDashboard = computed(() => this.homePage() && !this.isOfUser());

  protected readonly settings = computed(() => {
    // The chosen settings are changed in place, before the dashboard variant is derived from them.
    // A user's table keeps its actions whatever `hasPermission` says.
    const settings = (this.isOfUser() ? userSettings : serverSettings)(this.desk.mayDecide());
    if (!this.hasPermission() && !this.isOfUser()) delete settings.columns['actions'];
    if (!this.fullHeightTable()) settings.class = '';
    return this.isDashboard() ? dashboardSettings(settings) : settings;
  });

  protected readonly userRows = resource({
    // Undefined for the club's list, which keeps this resource idle and leaves the table without
    // rows from here.
    params: () => (this.isOfUser() ? this.userId() : undefined),
    loader: async ({ params: userId }): Promise<InscriptionRequestRow[]> => {
      const { inscriptions } = await firstValueFrom(this.apiInscriptionsService.getInscriptionsNew(userId));
      // Gives one row per request, not per registration: two registrations with two and one
      // requests make three rows. A missing list gives none.
      return (inscriptions ?? []).flatMap((registration) =>
        registration.inscriptionRequest.map((request) => ({ ...requestRow(request, registration), userPage: true })),
      );
    },
  });

  constructor() {
    // A function rather than a value, because inputs are not yet set when the constructor runs.
    const isEmbedded = () => this.homePage() || this.isOfUser();
    usePage(() => (isEmbedded() ? null : { title: 'global.navbar.navtabs.registrations-all' }));
    this.desk.serve({
      isElsewhere: isEmbedded,
      open: (request) => this.opened.emit(request),
      messages: {
        assigned: 'module.registrations.team_assign_success',
        rejected: 'module.registrations.inscription_remove_success',
      },
    });
    // A user's rows come from the resource, so reloading the table's own source would not refresh
    // them.
    followRecords(['request'], () =>
      this.isOfUser() ? readAgain(this.userRows) : this.table()?.tableDataSource.reload(),
    );
  }
}
