/*
 * Gathers what an administrator sees first: game results, season figures and user counts, next to
 * blocks that bring their own data. The rights and modules of the user are read once when the page
 * is created, and they decide which requests start and which figures become links. Three resources
 * load side by side, and computed values shape their answers for the template. The same three are
 * watched together, so that one shared message can replace separate ones when all of them fail or
 * a session has ended.
 */
import { Component, computed, inject, resource, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiGameService } from '@communications/api-game.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { isSessionEnded } from '@core/requests/api-error';
import { bookkeepingRoles, mayNotify, peopleOfficeRoles, teamOfficeRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import GeneralRevisionComponent from '@features/accounting/shared/general-revision.component';
import { isoWeekOf } from '@features/games/shared/game-window';
import { GamesBoxComponent } from '@features/games/shared/games-box.component';
import { injectWeekText } from '@features/games/shared/week-text';
import { LatestPublicationsComponent } from '@features/publications/shared/latest-publications.component';
import RequestListComponent from '@features/registrations/shared/requests/request-list.component';
import { usePage } from '@layout/use-page';
import { ChartComponent } from '@shared/charts/chart.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { FiguresComponent } from './figures.component';
import type { Figure } from './figures.component';

/**
 * The first page of the administration. Each block loads and fails on its own, but an ended session and a platform that is
 * down are told of once.
 */
@Component({
  selector: 'app-home-admin',
  imports: [
    AppLinkDirective,
    ChartComponent,
    FiguresComponent,
    ForCountPipe,
    GamesBoxComponent,
    GeneralRevisionComponent,
    LatestPublicationsComponent,
    LoadStateComponent,
    MatButton,
    RequestListComponent,
    SpinnerComponent,
    TranslatePipe,
  ],
  templateUrl: './home-admin.component.html',
  styleUrl: './home-admin.component.scss',
})
export default class HomeAdminComponent {
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly weekText = injectWeekText();

  /**
   * Either false or the base path of the user lists. The false passes through every link built
   * from it, so a user without these roles gets plain figures instead of links that would be
   * refused.
   */
  private readonly database = this.authService.hasSomeRole(peopleOfficeRoles) && '/admin/users/database';
  /**
   * Becomes "/admin/users/database/full", or stays false along with the base path.
   */
  protected readonly allUsers = this.database && `${this.database}/full`;
  /**
   * Administrators and editors of the club count alike here. This opens the game and season
   * requests, and is also needed for most links of the user counts.
   */
  protected readonly isManager = this.authService.isClubAdministrator() || this.authService.isClubEditor();
  protected readonly mayNotify = mayNotify(this.authService);
  protected readonly hasCompetition = this.clubsService.hasActiveModule('competition');
  protected readonly showsAccounting = signal(
    this.clubsService.hasActiveModule('accounting') && this.authService.hasSomeRole(bookkeepingRoles),
  );
  protected readonly showsRequests =
    this.clubsService.hasActiveModule('inscriptions') && this.authService.hasSomeRole(['SDM', 'ADM', 'ACC']);

  /**
   * A params value of undefined leaves the resource idle, so no request is sent for people who do
   * not manage the club or for a club without the competition module. The "|| undefined" is needed
   * because false would count as a value and start the request.
   */
  protected readonly games = rxResource({
    params: () => (this.isManager && this.hasCompetition) || undefined,
    stream: () => this.apiGameService.getGamesStats(),
  });
  /** The value is null between two seasons. */
  protected readonly season = resource({ params: () => this.isManager || undefined, loader: () => this.loadSeason() });
  /**
   * Has no params, so it loads for everybody who opens the page.
   */
  protected readonly users = resource({ loader: () => this.loadUsers() });
  /**
   * The resources that are judged together. One that is idle has no error, and therefore does not
   * count as failed.
   */
  protected readonly parts = [this.games, this.season, this.users];
  /** The other blocks would fail as well. */
  protected readonly isDown = computed(
    () => this.parts.every((part) => part.error()) || this.parts.some((part) => isSessionEnded(part.error())),
  );

  /**
   * Builds one entry for each of three weeks. For "previous" the key becomes "previousWeek", and
   * "as const" keeps it a literal type, so that it can index the statistics without a cast.
   */
  protected readonly weeks = computed(() =>
    (['previous', 'actual', 'next'] as const).map((type) => ({
      type,
      stats: `${type}Week` as const,
      text: this.weekText(isoWeekOf(type)),
    })),
  );
  /**
   * Null while the games are loading, after a failure and when there are no games, so a chart is
   * never built from nothing. The check with hasValue has to come first, because reading the value
   * of a failed resource throws. The negated comparison also catches a total that is undefined,
   * which "total <= 0" would let through.
   */
  protected readonly results = computed(() => {
    if (!this.games.hasValue() || !(this.games.value().total > 0)) return null;
    const { total, victory, defeat, tie } = this.games.value();
    // Ties appear only if there are some: 6 victories, 4 defeats and 0 ties give two points, while
    // 5, 4 and 1 give three.
    const points = [
      { name: 'module.admin.winned_games', value: victory },
      { name: 'module.admin.loss_games', value: defeat },
      ...(tie ? [{ name: 'module.admin.tie_games', value: tie }] : []),
    ];
    return { total, points };
  });
  /**
   * One colour for each possible point of the results. The tie comes last there, so leaving it out
   * does not shift the positions of the other two.
   */
  protected readonly resultColours = ['#5AA454', '#A10A28', '#004b85'];
  /**
   * Templates reach only members of the component, so the global function needs a name here.
   */
  protected readonly asCount = String;
  /**
   * Empty while loading, after a failure and between seasons, which spares the template these
   * three cases.
   */
  protected readonly seasonTitle = computed(() => (this.season.hasValue() && this.season.value()?.title) || '');

  constructor() {
    usePage({ title: 'global.title.home' });
  }

  /**
   * The requests run one after the other because the second needs the id from the first. Without a
   * season the second is skipped.
   */
  private async loadSeason() {
    const season = await this.apiSeasonsService.getSeasonToShow();
    if (!season) return null;
    const { actualSeason, stats } = await this.apiGameService.getStats('season', season.id);
    // The list of teams refuses editors.
    const teamsLink = this.authService.hasSomeRole(teamOfficeRoles) && '/admin/teams/list';
    // The names serve three purposes: the translation key, the field in both answers and the end
    // of the link, as in "/admin/users/database/players". Teams are the exception, with a list and
    // roles of their own. If the answer has no stats, each change is undefined and no difference
    // is shown.
    const figures = (['teams', 'players', 'coaches', 'tutors'] as const).map<Figure>((name) => ({
      label: `global.common.${name}`,
      count: actualSeason[name],
      change: stats?.[name],
      link: name === 'teams' ? teamsLink : this.database && `${this.database}/${name}`,
    }));
    // True as soon as one change is neither zero nor missing, whether it is a gain or a loss.
    return { title: season.title, figures, hasChanges: figures.some(({ change }) => change) };
  }

  private async loadUsers(): Promise<Figure[]> {
    const { totalUsers, checked, verified, pending } = await this.apiGameService.getStats('users');
    // Needs both the management of the club and access to the user lists. The pending users below
    // need only the latter, so their figure can be a link where the other three are plain text.
    const link = this.isManager && this.allUsers;
    return [
      { label: 'module.admin.total_users', count: totalUsers, link },
      { label: 'module.admin.active_users', count: checked, link },
      { label: 'module.admin.verified_users', count: verified, link },
      { label: 'module.admin.pending_users', count: pending, link: this.allUsers },
    ];
  }
}
