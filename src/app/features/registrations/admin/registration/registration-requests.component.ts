/*
 * Shows the requests of one registration and switches between two tables. The simple one gets
 * settings with filters and no rows, while the advanced one gets rows that are loaded here
 * together with its columns. The position in the route decides which requests are listed, and a
 * signal decides which table is shown; both lead into views, from which the template draws. The
 * identity of a view's settings object decides whether a table is kept or built anew. Row clicks
 * and multiple actions go to the request desk, while button keys come to selectAction.
 */
import { Component, computed, inject, Injector, linkedSignal, resource, untracked, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loaded } from '@core/loaded';
import type { Id } from '@core/records';
import { followRecords, readAgain } from '@core/requests/record-changes';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import type { FilterOption } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { answerNames } from '../../requests/detail/answer-names';
import { RequestDesk } from '../../requests/request-desk.service';
import type { InscriptionRequestRow } from '../../requests/request-row';
import { serverSettings } from '../../requests/request-table-settings';
import type { RequestSettings } from '../../requests/request-table-settings';
import { showRegistrationAlerts } from '../registration-alert';
import { injectOpenRegistration } from './open-registration';
import { advancedRow, advancedSettings, fillButton } from './advanced-table';
import { generateColumns, productColumns, tutorColumns } from './answer-columns';
import type { Texts } from './answer-columns';

/**
 * Positions that are not listed here set no filter on the status.
 */
const statusOfPosition = new Map([
  ['pending', 2],
  ['rejected', 3],
]);

/** The requests of one registration: a simple table, and for administrators one with a column for every answer. */
@Component({
  selector: 'app-registrations-id-request',
  imports: [LoadStateComponent, MatButton, TranslatePipe, ZaldekTableComponent],
  template: `
    <!-- Each view gets a table of its own, so that none inherits the filters of another. -->
    @for (view of views(); track view.settings) {
      @if (view.rows?.length === 0) {
        <section class="empty">
          <p>{{ noRequests() | translate }}</p>
          <button matButton="filled" type="button" (click)="selectAction('fill')">
            <i class="fas fa-plus" aria-hidden="true"></i>
            {{ 'module.registrations.fill_registration' | translate }}
          </button>
        </section>
      } @else {
        <app-zaldek-table
          #table
          [settings]="view.settings"
          [source]="view.rows"
          (onButtonClicked)="selectAction($event)"
          (onRowClicked)="desk.seeRequest($event)"
          (onSelectAllActionClicked)="table.clearAfter(desk.selectMultipleAction($event))"
        />
      }
    } @empty {
      <app-load-state [of]="advanced" />
    }
  `,
  styles: '.empty { padding: var(--space-6); text-align: center; }',
  providers: [RequestDesk],
})
export default class RegistrationRequestsComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly dateService = inject(DateService);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly translateService = inject(TranslateService);
  /**
   * Undefined while no table is drawn, as during loading or when the advanced view has no rows, so
   * callers use it with a question mark.
   */
  private readonly table = viewChild<ZaldekTableComponent<InscriptionRequestRow>>(ZaldekTableComponent);
  protected readonly desk = inject(RequestDesk);

  /**
   * The component works only on a route that names a registration; elsewhere the function returns
   * null and this line throws.
   */
  private readonly id = injectOpenRegistration()!.id;
  /**
   * The route gives its parameters at once, which requireSync relies on. A missing position
   * becomes the text 'undefined', which matches no known position.
   */
  private readonly position = toSignal(
    inject(ActivatedRoute).params.pipe(map((params) => String(params['position']))),
    { requireSync: true },
  );
  /** Where only some requests are listed, others may have come. */
  protected readonly noRequests = computed(() =>
    statusOfPosition.has(this.position())
      ? 'global.table.not_found_messages.no_requests_found'
      : 'module.registrations.no_request_available',
  );
  /**
   * Can be set by the buttons, but falls back to the simple table whenever the position changes.
   */
  private readonly isAdvanced = linkedSignal({ source: this.position, computation: () => false });

  /**
   * While the simple table is shown the parameter is undefined, which keeps the resource idle, so
   * the costly answers are loaded only on demand.
   */
  protected readonly advanced = resource({
    params: () => (this.isAdvanced() ? this.position() : undefined),
    loader: ({ params: position }) => this.loadAdvanced(position),
  });
  /**
   * Returns at most one view. An empty list makes the template show the load state of the advanced
   * table, whether it is still loading or has failed.
   */
  protected readonly views = computed((): { settings: RequestSettings; rows?: InscriptionRequestRow[] }[] => {
    const position = this.position();
    // Untracked, so that signals read while the settings are built cannot cause a new settings
    // object, which would replace the table and lose its filters.
    if (!this.isAdvanced()) return [{ settings: untracked(() => this.simplifiedSettings(position)) }];
    return this.advanced.hasValue() ? [this.advanced.value()] : [];
  });

  constructor() {
    // Has to run in the constructor because it injects services and creates an effect.
    showRegistrationAlerts();
    // When a request changes, only the table in view is read again: the advanced one through its
    // resource, the simple one through its own data source.
    followRecords(['request'], () =>
      this.isAdvanced() ? readAgain(this.advanced) : this.table()?.tableDataSource.reload(),
    );
    this.desk.serve({
      isElsewhere: () => false,
      messages: {
        assigned: 'module.registrations.team_assigned',
        rejected: 'module.registrations.request_deleted',
      },
    });
  }

  /**
   * The keys are those that the buttons of both tables broadcast; a key not named here is ignored.
   */
  protected selectAction(key: ButtonEvent): void {
    if (key === 'export') void this.table()?.exportTable();
    else if (key === 'fill') this.openInSitu();
    else if (key === 'go_to_advanced' || key === 'go_to_simplified') this.isAdvanced.set(key === 'go_to_advanced');
  }

  private openInSitu(): void {
    // The new tab receives this registration as the only one on offer and already selected. The
    // same text is passed as data and as a parameter.
    const fragment = JSON.stringify({ ids: [this.id], selected: [this.id], step: 2 });
    this.appService.broadcast('addNewTab', {
      title: 'module.registrations.fill_registration',
      type: 'registration',
      iconType: 'new_inscription',
      fixed: false,
      url: './insitu',
      data: fragment,
      params: { fragment },
    });
  }

  private simplifiedSettings(position: string): RequestSettings {
    const settings = serverSettings(this.desk.mayDecide());
    const status = statusOfPosition.get(position);
    // All rows belong to the same registration, so its title would repeat in each of them.
    settings.columns['inscription_title'].hidden = true;
    return {
      ...settings,
      class: 'full-height-zaldek-table',
      initialFilters: { queries: { inscriptionId: [this.id], ...(status && { status: [status] }) } },
      buttonsDesktop: [
        {
          type: 'custom-icon',
          icon: 'fas fa-users-gear',
          tooltip: 'module.user.go_to_advanced_table',
          broadcastKey: 'go_to_advanced',
          // A function instead of a fixed value, so the right is asked for when the table
          // evaluates the button.
          condition: () => this.authService.isAdministrator(),
        },
        { type: 'filter' },
        { ...fillButton, condition: () => this.desk.mayDecide() },
      ],
    };
  }

  private async loadAdvanced(position: string): Promise<{ settings: RequestSettings; rows: InscriptionRequestRow[] }> {
    const { inscriptions, schemas } = await firstValueFrom(this.requestsAt(position));
    // The answer is a list, but only its first registration is used. Without one there are no
    // requests and no team options, and the rows come out empty.
    const registration = inscriptions?.at(0);
    const requests = registration?.inscriptionRequest ?? [];
    const teamOptions = registration ? await this.teamOptions(registration.seasonId) : [];
    const texts: Texts = {
      translate: (key) => String(this.translateService.instant(key)),
      day: (day) => this.dateService.getLocalDate(day, 'string', 'L'),
      nameOf: answerNames(this.injector),
    };
    // The position 'products' shows what was bought and leaves out the form and the tutors.
    const answers = [
      ...(position === 'products' ? [] : [...generateColumns(schemas ?? {}, texts), ...tutorColumns(requests, texts)]),
      ...productColumns(requests),
    ];
    const settings = advancedSettings(answers, teamOptions, this.desk.mayDecide(), texts);
    // Holds the settings from an earlier load, if there was one. Reusing that object keeps the
    // table in the template together with its filters.
    const shown = loaded(this.advanced)?.settings;
    // Joins the column keys in their order, so a column that is added, missing or moved makes the
    // settings count as different.
    const columnsOf = (table?: RequestSettings) => Object.keys(table?.columns ?? {}).join();
    return {
      // A table that is only read again stays as it is, unless a new request needs more columns.
      settings: shown && columnsOf(shown) === columnsOf(settings) ? shown : settings,
      rows: await Promise.all(requests.map((request) => advancedRow(request, registration!, answers))),
    };
  }

  private requestsAt(position: string) {
    const api = this.apiInscriptionsService;
    // Each position has its own request to the server, and any position besides pending and
    // rejected loads the general list for the advanced table.
    if (position === 'pending') return api.getInscriptionsReceivedByIdNew(this.id, true, true);
    return position === 'rejected'
      ? api.getInscriptionsRejected(this.id, true)
      : api.getInscriptionsRequestForAdvancedTable(this.id);
  }

  private async teamOptions(seasonId: Id): Promise<FilterOption[]> {
    // Both lists are fetched at the same time, and the options are built only when both have
    // arrived.
    const [sections, entries] = await firstValueFrom(
      forkJoin([this.apiSectionsService.getAllSections(), this.apiTeamsService.getClubTeams(seasonId)]),
    );
    return entries.flatMap(({ team, sectionId }) => {
      const section = sections.find(({ id }) => id === sectionId);
      // A team whose section is not among those received is left out of the filter.
      if (!section) return [];
      const name = `${this.teamService.getTeamGameName(team, true)}  (${team.season?.title})  `;
      // The section is added to the name only if there are several to tell apart. The team id is
      // the search value because the filter of the teams column compares ids.
      return { nameValue: sections.length > 1 ? `${name}(${section.name})` : name, searchValue: team.id };
    });
  }
}
