/*
 * Draws the scoreboard of the held game and keeps it up to date. Everything on display is computed
 * from the `game` signal, so storing a new record in `GameService` is enough to refresh it. When a
 * game or team record changes, `readAgain` fetches the game and then `renewTabs` runs the
 * navigation guard and the current address again, as the visible tabs depend on the game's
 * content. The permission to edit results is a separate request that depends only on the game's id
 * and the user.
 */
import { Component, computed, effect, inject, Injector, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiGameService } from '@communications/api-game.service';
import { playedOn } from '@core/days/dates';
import { scoresOf, stateOf } from '@core/game-state';
import { loaded } from '@core/loaded';
import { followRecords } from '@core/requests/record-changes';
import type { TeamRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { GameService } from '@core/services/game.service';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { HeldRecords } from '@layout/guards/held-records.service';
import { NavSchemeGuard } from '@layout/guards/nav-scheme.guard';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { openMatchEditor } from '../shared/open-dialogs';
import { injectTeamPageRule } from '../shared/team-club';
import { injectGame } from './inject-game';

/** The page of one game: its scoreboard and its tabs. */
@Component({
  selector: 'app-game',
  imports: [AppLinkDirective, CapitalPipe, LazyLoadImageDirective, NavbarTabsComponent, RouterOutlet, TranslatePipe],
  templateUrl: './game.component.html',
  styleUrl: './game.component.scss',
})
export default class GameComponent {
  private readonly apiGameService = inject(ApiGameService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  private readonly gameService = inject(GameService);
  private readonly heldRecords = inject(HeldRecords);
  private readonly imagesService = inject(ImagesService);
  private readonly injector = inject(Injector);
  private readonly navSchemeGuard = inject(NavSchemeGuard);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly teamService = inject(TeamService);
  private readonly hasPage = injectTeamPageRule();

  protected readonly game = injectGame();
  protected readonly background = `url("${this.imagesService.getUrlImagesFromClub().gameBackground}")`;
  /**
   * The local team comes first and the visitor second. `title` and the choice of the own team both
   * rely on this order.
   */
  protected readonly sides = computed(() =>
    [this.game()].flatMap(({ localTeam, visitorTeam, localNotShowed, visitorNotShowed }) => [
      this.sideOf(localTeam, localNotShowed),
      this.sideOf(visitorTeam, visitorNotShowed),
    ]),
  );
  protected readonly title = computed(() =>
    this.sides()
      .map(({ name }) => name)
      .join(' vs '),
  );
  protected readonly formatDate = computed(() =>
    this.dateService.getLocalDate(playedOn(this.game().date).day, 'string', 'dddd, LL'),
  );
  protected readonly state = computed(() => stateOf(this.game()));
  /**
   * Scores of 2 and 1 become `2 - 1`; without scores the value is undefined.
   */
  protected readonly score = computed(() => scoresOf(this.game())?.join(' - '));
  /**
   * Empty if the date carries no time of day, so that no made-up hour is shown.
   */
  protected readonly formatTime = computed(() => {
    const { date } = this.game();
    return playedOn(date).isTimed ? this.dateService.getLocalDate(date, 'string', 'LT') : '';
  });

  /**
   * A computed signal notifies only when its value differs. A reloaded game with the same id
   * therefore leaves `params` below untouched, whereas reading `game()` there would build a new
   * object and ask again.
   */
  private readonly gameId = computed(() => this.game().id);
  /** Stays when the same game is loaded again, so that the button keeps the focus. */
  private readonly permission = rxResource({
    // Undefined parameters keep the resource idle, so no request is sent for a visitor who is not
    // logged in.
    params: () => (this.authService.isLoggedIn() ? { game: this.gameId(), user: this.authService.getId() } : undefined),
    stream: ({ params }) => this.apiGameService.canEditGame(params.game, params.user),
  });
  /**
   * Exactly true is required, so the button stays away until the permission has been granted.
   */
  protected readonly canEditResults = computed(() => loaded(this.permission) === true);
  /** The tab bar reads the hidden tabs once, so it is created again whenever they have been asked for. */
  protected readonly hiddenTabs = signal(this.appService.getNavScheme());

  constructor() {
    usePage(() => ({ layout: 'left-games', title: this.title(), bottomItem: 'games' }));
    followRecords(['game', 'team'], () => this.readAgain());
    effect(() => {
      // If both teams belong to the club, `findLast` picks the visitor.
      const own = this.sides().findLast(({ isOwn }) => isOwn);
      // `untracked` keeps signals read inside `setTeamId` from becoming dependencies of this
      // effect.
      if (own) untracked(() => this.teamService.setTeamId(own.id));
    });
  }

  protected async editResults(): Promise<void> {
    // The page shows the new result, but says nothing.
    if (await openMatchEditor(this.injector, { game: this.game() })) showSuccess(this.injector);
  }

  private async readAgain(): Promise<void> {
    // The id is taken before the first wait, because `game()` may return another game by the time
    // the answer arrives.
    const { id } = this.game();
    const load = async () => {
      const game = await this.heldRecords.read('game', () => this.apiGameService.setGameCall(id));
      // The next page may show another game.
      if (this.gameService.getGame()?.id === id) this.gameService.setGame(game);
    };
    // The tabs are renewed after the new game has been stored, since `gameTabGuard` reads the held
    // game to choose among them.
    if (await attempt(this.injector, load(), 'global.state.load_failed')) await this.renewTabs();
  }

  /** A new venue or statistics link brings its tab along, and a removed link takes its tab away. */
  private async renewTabs(): Promise<void> {
    // Remembered before the guard runs. Navigating to it later without comparing would pull the
    // user back from a page opened in the meantime.
    const url = this.router.url;
    await this.navSchemeGuard.canActivate(this.route.snapshot);
    // The user has opened another page or is on the way there.
    if (url !== this.router.url || this.router.currentNavigation()) return;
    // Replacing the entry keeps the back button from leading to the same page twice.
    await this.router.navigateByUrl(url, { replaceUrl: true });
    // Read after the navigation, because `gameTabGuard` can add `standings` to the hidden ids on
    // the way.
    this.hiddenTabs.set(this.appService.getNavScheme());
  }

  /**
   * Builds what the scoreboard needs for one team. A team without its own shield gets its club's
   * logo, looked up by the embedded club's id or else by `clubId`.
   */
  private sideOf(team: TeamRecord, isAbsent: boolean) {
    return {
      isAbsent,
      id: team.id,
      name: this.teamService.getTeamGameName(team, true),
      shield: team.shieldUrl || this.imagesService.getClubLogoMediumUrl(team.club?.id ?? team.clubId),
      isOwn: team.clubId === this.clubsService.getClubId(),
      hasPage: this.hasPage(team),
    };
  }
}
