/*
 * Loads the organizers, turns each into a flat table row and opens the organizer's page when a row
 * is clicked. The row type is derived from rowOf, so the column settings and the click handler
 * follow the same shape.
 */
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { OrganizationRecord } from '@core/records';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { competitionLink } from '../competition-links';
import { arrow, arrowColumn } from '../ui/arrow-column';
import { BreadcrumbsComponent } from '../ui/breadcrumbs.component';

/**
 * The keys match the columns of the settings below, except for the id, which the click handler
 * needs. The sport's name is lifted out of its record to give the table a plain value to filter
 * and sort by. It is undefined for an organizer without a sport.
 */
const rowOf = ({ id, name, sport }: OrganizationRecord) => ({
  id,
  name,
  image: { id },
  sportName: sport?.name,
  actions: arrow,
});
type OrganizerRow = ReturnType<typeof rowOf>;

/** Lists the organizers of all seasons and sections. */
@Component({
  selector: 'app-competition-all',
  imports: [BreadcrumbsComponent, LoadStateComponent, TranslatePipe, ZaldekTableComponent],
  template: `
    <app-competition-breadcrumbs [current]="'global.common.all_a' | translate" />
    @if (organizations.hasValue()) {
      <app-zaldek-table [settings]="settings" [source]="organizations.value()" (onRowClicked)="goToOrganizer($event)" />
    } @else {
      <app-load-state [of]="organizations" />
    }
  `,
})
export default class CompetitionAllComponent {
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly globalVars = inject(GlobalVars);

  /**
   * An answer without organizers becomes an empty list. That still counts as a value, so the
   * template shows the table and not the load state.
   */
  protected readonly organizations = rxResource({
    stream: () =>
      this.apiOrganizationsService
        .getOrganizationsStats(null, null, null, true)
        .pipe(map(({ organizers }) => (organizers ?? []).map(rowOf))),
  });
  /**
   * Typed by the row, which ties these settings to what rowOf returns. A column added here needs
   * its value there as well.
   */
  protected readonly settings: TableConfigPrototype<OrganizerRow> = {
    title: 'competitions',
    noDataMessage: 'competition_not_found',
    paginator: { size: 20, paginatorType: 'vertical' },
    buttonsDesktop: [{ type: 'filter' }],
    rowClickEvent: true,
    columns: {
      image: { type: 'image', imageType: 'organization' },
      name: { title: 'competition', filter: true, sort: true },
      sportName: { title: 'sport', filter: true, sort: true },
      actions: arrowColumn,
    },
  };

  constructor() {
    usePage({ title: 'global.title.competitions' });
  }

  /**
   * Takes only the id from the clicked row, so organizer 7 opens "/admin/competitions/7". The
   * navigation is not awaited, as nothing follows it.
   */
  protected goToOrganizer({ id }: OrganizerRow): void {
    void this.globalVars.navigate(competitionLink(id));
  }
}
