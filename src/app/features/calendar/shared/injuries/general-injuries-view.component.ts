/*
 * Shows injuries in a table in one of three modes, taken from an input or else from the route
 * data. In team mode the component loads the records itself and hands them to the table. In the
 * other two it passes filters and no source, and the table's own data source is what gets
 * reloaded. The mode also decides whom the dialog for a new injury offers.
 */
import { Component, computed, inject, Injector, input, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loaded } from '@core/loaded';
import type { Candidate } from '@shared/people/who';
import { followRecords, readAgain } from '@core/requests/record-changes';
import type { InjuryRecord } from '@core/records';
import { staffRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { ExternalFilters } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { injuryTableSettings } from '../../injuries/injury-table-settings';
import { InjuryTexts } from '../../injuries/injury-texts.service';
import { openInjuryDialog } from '../../injuries/open-dialogs';

/** Lists the injuries of the club, of the page's user or of the page's team. */
@Component({
  selector: 'app-general-injuries-view',
  imports: [LoadingBarComponent, LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (mode() !== 'team' || teamInjuries.hasValue()) {
      @if (teamInjuries.isLoading()) {
        <app-loading-bar />
      }
      <app-zaldek-table
        [settings]="tableConfig()"
        [source]="mode() === 'team' ? teamSource : null"
        (onButtonClicked)="add()"
      />
    } @else {
      <app-load-state [of]="teamInjuries" />
    }
  `,
})
export default class GeneralInjuriesViewComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly texts = inject(InjuryTexts);
  /**
   * A snapshot, so route data that changes while the component is open is not followed.
   */
  private readonly data = inject(ActivatedRoute).snapshot.data;
  private readonly slot = injectSlot();
  /** Read once, because the next page's guard puts its own person into the slot while this page is still open. */
  private readonly heldUser = inject(UserService).getData(this.slot());
  /**
   * Undefined until the table is drawn, and in team mode also while the load state stands in its
   * place.
   */
  private readonly table = viewChild<ZaldekTableComponent<InjuryRecord>>(ZaldekTableComponent);

  /** Defaults to the route data `type`. */
  readonly type = input<string>();
  /**
   * Only an explicit `false` takes the full height away; leaving the input out keeps it.
   */
  readonly fullTable = input<boolean>();

  /**
   * The input wins over the route data. Whatever is neither "user" nor "team", including a missing
   * value, ends up as "admin", so a mistyped mode shows the list of the club.
   */
  protected readonly mode = computed(() => {
    const type: unknown = this.type() ?? this.data['type'];
    return type === 'user' || type === 'team' ? type : 'admin';
  });
  /**
   * Null outside user mode, even if the slot held somebody, so that person can't slip into the
   * filters or the dialog.
   */
  private readonly user = computed(() => (this.mode() === 'user' ? this.heldUser : null));
  private readonly userId = computed(() => this.user()?.id);
  private readonly teamId = computed(() =>
    this.mode() === 'team' ? this.teamService.getData(this.slot())?.id : undefined,
  );
  private readonly isStaff = computed(() => this.authService.hasSomeRole(staffRoles));
  private readonly isSuperAdmin = this.authService.isSuperAdmin();

  /**
   * Without a team id the params are undefined, which keeps the resource idle: the other modes
   * send no request here.
   */
  protected readonly teamInjuries = rxResource({
    params: this.teamId,
    stream: ({ params }) => this.api.getInjuryFromTeam(params, true),
  });
  protected readonly teamSource = sourceOf(() => loaded(this.teamInjuries) ?? []);
  /**
   * Computed, so a change of mode, of staff role or of `fullTable` gives the table new settings.
   */
  protected readonly tableConfig = computed(() => ({
    ...injuryTableSettings(this.texts, {
      zones: this.api.getInjuryZones(),
      types: this.api.getInjuryTypes(),
      mode: this.mode(),
      status: this.data['status'],
      isStaff: this.isStaff(),
    }),
    class: this.fullTable() === false ? undefined : 'full-height-zaldek-table',
    initialFilters: this.filters(),
  }));

  constructor() {
    // The reload has to reach whoever holds the records: the resource in team mode, else the
    // table's data source.
    followRecords(['injury'], () =>
      this.mode() === 'team' ? readAgain(this.teamInjuries) : this.table()?.tableDataSource.reload(),
    );
  }

  protected async add(): Promise<void> {
    // The players are handed over as a promise that is not awaited here, so a slow request does
    // not delay this call. If it fails, the empty list lets the dialog offer everybody rather than
    // nobody.
    await openInjuryDialog(this.injector, {
      userId: this.userId() ?? null,
      selectedUsers: this.players().catch(() => []),
    });
  }

  /**
   * A team's records are already chosen by its request and need no filter. A user with id 7 gives
   * `{ userId: [7] }`. In admin mode a super admin gets no restriction, and others send the ids of
   * their accepted roles.
   */
  private filters(): ExternalFilters | undefined {
    if (this.mode() === 'team') return undefined;
    if (this.mode() === 'user') return { queries: { userId: [this.userId()] } };
    return { queries: this.isSuperAdmin ? {} : { petitionRole: this.authService.acceptedRoleIds() } };
  }

  /** Returns who is offered as the injured person. With an empty list the dialog offers everybody. */
  private async players(): Promise<Candidate[]> {
    const [user, me] = [this.user(), this.authService.getMe()];
    // The page's user is the only choice in user mode. The id is repeated because the check
    // narrows the type of `user.id` but not that of the whole object.
    if (user?.id) return [{ ...user, id: user.id }];
    if (this.teamId()) return this.apiTeamsService.getMembers('players', this.teamId());
    // Reached without a user or a team. For a super admin the empty list is deliberate and means
    // everybody; others get the players found through their own id.
    return this.isSuperAdmin ? [] : firstValueFrom(this.apiTeamsService.getPlayersFromUser(me?.id));
  }
}
