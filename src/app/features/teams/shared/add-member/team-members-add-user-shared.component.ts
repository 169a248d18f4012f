/*
 * Offers existing users for a role, either for a team already held or for one chosen on this
 * screen. In the second case the signals form a chain: the role makes it a list, the list loads
 * seasons, the season loads teams, and the team loads the rows. Each resource stays idle while its
 * params are undefined, so a missing link stops the requests after it. The chosen team is mirrored
 * into the select control and into TeamService. Each row carries the complete action for its
 * button, so the cell needs nothing further from this component.
 */
import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  effect,
  inject,
  input,
  linkedSignal,
  resource,
  untracked,
} from '@angular/core';
import { outputFromObservable, rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { forkJoin, map, of } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { loadSeasons, seasonForNew } from '@communications/seasons-resource';
import { fullNameOf } from '@core/people';
import type { Day, Id } from '@core/records';
import { changesRoster } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { underSections } from '@core/team-sections';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import type { ItemImage } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { noTeam } from '../../no-team';
import { AddUserActionCellComponent } from '../../add-member/add-user-action-cell.component';
import { MemberAdding } from '../../add-member/member-adding.service';
import type { AddUserAction } from '../../add-member/member-adding.service';
import { candidatesFor, isTeamRole, memberRoleOf, roleWords } from '../../add-member/member-roles';

/**
 * Has a column for each field except username, which is kept for showUser() to build the address
 * of the user's page.
 */
interface CandidateRow {
  image: ItemImage;
  username: string;
  name: string;
  birthDate: Day | null;
  actions: AddUserAction;
}

/** Lists the club's users who can take the role named by the URL fragment, and gives it to the chosen one. */
@Component({
  selector: 'app-team-members-add-user-shared',
  imports: [
    AlertsComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    MatOption,
    MatSelect,
    RouterLink,
    SelectFieldComponent,
    ZaldekTableComponent,
  ],
  providers: [MemberAdding],
  templateUrl: './team-members-add-user-shared.component.html',
  styleUrl: '../../add-member/add-member.scss',
})
export class TeamMembersAddUserSharedComponent {
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly document = inject(DOCUMENT);
  private readonly globalVars = inject(GlobalVars);
  private readonly route = inject(ActivatedRoute);
  private readonly teamService = inject(TeamService);

  /** Any text selects the role of a supervised user, whatever the fragment says. */
  readonly nameRole = input<string>();
  /** A role dialog holds this screen. */
  readonly rolAsign = input(false, { transform: booleanAttribute });
  /** The slot of the user whose page is open. */
  readonly userPos = input<number>();
  readonly layout = input<string>();
  /** In a role dialog: tells whether the chosen child could be added. */
  readonly supervisedAdded = outputFromObservable(inject(MemberAdding).supervisedAdded);

  private readonly fragment = toSignal(this.route.fragment);
  /**
   * The role "users" becomes null, just like a missing role, and so leads to the 404 page and
   * keeps the rows idle.
   */
  protected readonly role = computed(() => {
    const role = this.nameRole() ? 'tutelado' : memberRoleOf(this.fragment());
    return role === 'users' ? null : role;
  });
  /**
   * A given nameRole serves directly as the end of the translation key, whereas a role from the
   * fragment is first mapped through roleWords.
   */
  protected readonly roleKey = computed(() => `module.teams.${this.nameRole() || roleWords[this.role() ?? 'users']}`);
  /**
   * The input wins over the route's data, so a parent that embeds this screen can state its own
   * layout.
   */
  protected readonly hasTitle = computed(() => (this.layout() ?? this.route.snapshot.data['layout']) !== 'admin');

  /**
   * Read once, as a plain value. An effect below writes the chosen team back to TeamService; if
   * this followed that change, isList would turn false and the season and team choice would vanish
   * as soon as a team was picked.
   */
  private readonly heldTeamId = this.teamService.getTeamId() || noTeam;
  /** No team is held, so the screen asks for a season and a team. */
  protected readonly isList = computed(() => this.heldTeamId === noTeam && isTeamRole(this.role()));
  protected readonly seasons = resource({
    // False is turned into undefined, since false would count as a value and start the loader even
    // when a team is held.
    params: () => this.isList() || undefined,
    loader: () => loadSeasons(this.apiSeasonsService),
  });
  /**
   * Starts with the season proposed for new entries and can be overwritten by a choice. It is
   * undefined until the seasons have loaded, which keeps the teams idle.
   */
  protected readonly seasonId = linkedSignal(() =>
    this.seasons.hasValue() ? seasonForNew(this.seasons.value())?.id : undefined,
  );
  /**
   * Loads again for each season and keeps only the teams whose roster this user may change.
   */
  protected readonly teams = rxResource({
    params: () => this.seasonId(),
    stream: ({ params }) =>
      this.apiTeamsService
        .getClubTeams(params, undefined, 'all')
        .pipe(
          map((entries) => entries.map(({ team }) => team).filter(({ id }) => changesRoster(this.authService, id))),
        ),
  });
  /** Nobody is added to the first of several teams by the mere press of a row's button. */
  protected readonly teamId = linkedSignal(() => {
    // While another season's teams load the list is empty, so the previous choice falls back to
    // the held team. One team is chosen outright; with three, the value is heldTeamId, which is
    // noTeam when the screen asks for a team.
    const teams = this.teams.hasValue() ? this.teams.value() : [];
    return teams.length === 1 ? teams[0].id : this.heldTeamId;
  });
  protected readonly teamControl = new FormControl<Id>(this.heldTeamId);
  protected readonly teamChoices = computed(() => {
    const teams = this.teams.hasValue() ? this.teams.value() : [];
    const choices = teams.map(({ id, editableName: name, sectionId }) => ({ id, name, sectionId }));
    return underSections(choices, this.clubsService.getClubData()?.section);
  });

  protected readonly rows = rxResource({
    // Returns undefined until there is a role and, in list mode, a real team. Otherwise it returns
    // the whole action except the user, so a change in any of these inputs loads the rows again.
    params: () => {
      const [role, teamId, isList] = [this.role(), this.teamId(), this.isList()];
      if (!role || (isList && teamId === noTeam)) return undefined;
      return { role, teamId, isList, rolAsign: this.rolAsign(), userPos: this.userPos() ?? 0 };
    },
    stream: ({ params }) => this.loadRows(params),
  });
  protected readonly settings: TableConfigPrototype<CandidateRow> = {
    title: 'users',
    noDataMessage: 'no_user_found',
    rowClickEvent: true,
    paginator: { size: 20, paginatorType: 'vertical' },
    buttonsDesktop: [{ type: 'filter' }],
    columns: {
      image: { type: 'custom', renderComponent: CustomRenderImageItemComponent },
      name: { title: 'person', type: 'text', sort: true, filter: true },
      birthDate: dateColumn('birthdate'),
      actions: { type: 'custom', class: 'right', renderComponent: AddUserActionCellComponent },
    },
  };

  constructor() {
    usePage(() => (this.rolAsign() ? null : { rightIcon: null, rightLink: null, bottomBar: false }));
    effect(() => {
      if (!this.role()) void this.globalVars.navigate('/404');
    });
    // Runs in one direction, from the signal to the control, so a choice dropped by a change of
    // season is also dropped in the select.
    effect(() => this.teamControl.setValue(this.teamId()));
    effect(() => {
      const teamId = this.teamId();
      // A team held from the start is never overwritten here. The write is untracked so that
      // signals read inside setTeamId() cannot make this effect run again.
      if (this.isList()) untracked(() => this.teamService.setTeamId(teamId));
    });
    // A team that stays chosen would get the members of the next visit, which does not show it.
    inject(DestroyRef).onDestroy(() => {
      // Applies only to a choice made on this screen; a team that was held on arrival stays held.
      if (this.isList() && !this.teamService.getData()) this.teamService.setTeamId(noTeam);
    });
  }

  /**
   * The window has a fixed name, so a second click reuses it instead of opening another. Encoding
   * keeps a username such as "a&b" in one parameter, as "a%26b".
   */
  protected showUser({ username }: CandidateRow): void {
    const page = this.globalVars.setLanguageInUrl('/admin/users/database/full');
    this.document.defaultView?.open(`${page}?user=${encodeURIComponent(username)}`, 'new');
  }

  /**
   * forkJoin waits for both sources and fails if either fails. A role without a team has no
   * members to fetch, so of([]) stands in: it emits one empty array, whereas a source that
   * completed without a value would leave the table without any result.
   */
  private loadRows(action: Omit<AddUserAction, 'user'>) {
    const { role, teamId } = action;
    const members = isTeamRole(role) ? this.apiTeamsService.getMembers(role, teamId) : of<{ id: Id }[]>([]);
    return forkJoin([this.apiUsersService.getUsersAndListRoles(), members]).pipe(
      map(([users, taken]) =>
        candidatesFor(
          role,
          users,
          taken.map(({ id }) => id),
        ),
      ),
      map((users) =>
        users.map((user): CandidateRow => ({
          image: { item: 'user', id: user.id },
          username: user.username,
          name: fullNameOf(user),
          birthDate: user.birthdate,
          actions: { ...action, user },
        })),
      ),
    );
  }
}
