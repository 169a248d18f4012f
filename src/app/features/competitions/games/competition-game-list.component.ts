/*
 * Shows the games of one week with tabs, arrows and row actions. The inputs are reduced to a
 * scope, the scope yields a first question about the current week, and a resource answers the
 * question. The arrows replace the question, and a changed scope starts it afresh. An answer
 * brings both the games and the window to display, which on a first load may differ from the one
 * asked for. Tabs and table rows are derived from the loaded games without another request.
 */
import { Component, computed, inject, Injector, input, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatButtonToggle, MatButtonToggleGroup } from '@angular/material/button-toggle';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiGameService } from '@communications/api-game.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { StatsFilter } from '@communications/api-organizations.service';
import { addDays, dayOf, gamesSince, nearestGamesUntil } from '@core/days/dates';
import { loaded } from '@core/loaded';
import { followRecords, readAgain } from '@core/requests/record-changes';
import type {
  CompetitionGroupRecord,
  CompetitionRecord,
  Day,
  GameRecord,
  Id,
  SeasonRecord,
  SportSectionRecord,
} from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { canScheduleGames } from '@features/games/shared/game-rights';
import { instantsOf, isPlayedIn, windowAround, windowBetween } from '@features/games/shared/game-window';
import type { GameWindow } from '@features/games/shared/game-window';
import { saveMatch } from '@features/games/shared/open-dialogs';
import { confirmAndDeleteGame } from '@features/games/shared/table/delete-game';
import { injectWeekText } from '@features/games/shared/week-text';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { injectViewer } from '../organizer-rights';
import { BoxComponent } from '../ui/box.component';
import { competitionGamesTable, gamesOfTab, generateRowGame } from './competition-game-row';
import type { CompetitionGameRow, GameTab } from './competition-game-row';

/** What the list is about. */
interface Scope {
  /**
   * Null for the list of all organizers; otherwise it names the competition or group that the
   * games belong to.
   */
  filter: StatsFilter | null;
  sectionIds?: Id[];
  seasonId?: Id;
}

interface Question extends Scope {
  window: GameWindow;
  /** Lets the platform answer with another week if this one has no games. */
  firstLoad: boolean;
}

/** One week of the games of the club's organizers, of a competition or of a group. */
@Component({
  selector: 'app-competition-game-list',
  imports: [
    BoxComponent,
    IconButtonComponent,
    LoadStateComponent,
    MatButton,
    MatButtonToggle,
    MatButtonToggleGroup,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  templateUrl: './competition-game-list.component.html',
  styleUrl: './competition-game-list.component.scss',
})
export class CompetitionGameListComponent {
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly dateService = inject(DateService);
  private readonly teamService = inject(TeamService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly viewer = injectViewer();
  private readonly weekText = injectWeekText();

  readonly type = input.required<'organization' | 'competition' | 'group'>();
  /** A group needs its competition too, because a new game takes its organizer from there. */
  readonly competition = input<CompetitionRecord>();
  readonly group = input<CompetitionGroupRecord>();
  readonly sections = input<readonly SportSectionRecord[]>();
  readonly season = input<SeasonRecord>();

  /**
   * Decided once, when the component is created, because `inject` works only in that phase. A
   * manager counts as staff without the coach check.
   */
  private readonly isStaff = this.viewer.isManager || inject(AuthService).isCoach();
  /** On the dashboard the editor offers only the organizers that the club may add games to. */
  protected readonly canAddGame = computed(() => {
    // Without a competition there is no organizer to check, so being staff is enough. With one,
    // the club must also have the right to schedule games for it.
    const organizer = this.competition()?.organization;
    return this.isStaff && (!organizer || canScheduleGames(organizer, this.viewer.clubId));
  });
  protected readonly currentFilter = signal<GameTab>('all');

  /** Compared by value: a host that reloads the same records must not send the list back to the current week. */
  private readonly scope = computed(() => this.scopeOfInputs(), {
    // Comparing the JSON texts works because `scopeOfInputs` creates its keys in a fixed order.
    // The ids of the sections are compared in their order too, so the same sections in another
    // order count as a new scope.
    equal: (one, other) => JSON.stringify(one) === JSON.stringify(other),
  });
  /**
   * Can be written by the arrows, yet falls back to the current week when the scope changes,
   * because `firstQuestion` reads `scope`.
   */
  private readonly question = linkedSignal(() => this.firstQuestion());
  protected readonly week = rxResource({ params: this.question, stream: ({ params }) => this.getGames(params) });
  /**
   * The window of the answer wins, since a first load may have moved to another week. Without a
   * loaded answer the window asked for is used, so the week's text can already follow the arrows.
   */
  private readonly window = computed(() => loaded(this.week)?.window ?? this.question().window);
  protected readonly descriptionWeek = computed(() => this.weekText(this.window()));

  /** The previous week's games stay while the next one loads, so that the page does not jump under the arrows. */
  protected readonly allGames = linkedSignal<GameRecord[] | undefined, GameRecord[] | undefined>({
    // Only undefined keeps the earlier games. A loaded week without games is an empty array, which
    // does replace them.
    source: () => loaded(this.week)?.games,
    computation: (games, previous) => games ?? previous?.value,
  });
  protected readonly games = computed(() =>
    gamesOfTab(this.allGames() ?? [], this.currentFilter(), this.viewer.clubId).map((game) =>
      generateRowGame(
        game,
        (team) => this.teamService.getTeamGameName(team, true),
        (key) => this.translate.instant(key),
      ),
    ),
  );
  protected readonly settings = computed(() => competitionGamesTable(this.type() === 'organization'));

  constructor() {
    const appService = inject(AppService);
    // The events come through a shared service, so a row may belong to another table. Rows are
    // matched by identity; for a foreign row this gives undefined, and `editGame` and `deleteGame`
    // then do nothing.
    const isOwn = (rowData: object) => this.games().find((row) => row === rowData);
    appService.subscribe('edit-game', ({ rowData }) => void this.editGame(isOwn(rowData)?.game));
    appService.subscribe('delete-game', ({ rowData }) => void this.deleteGame(isOwn(rowData)?.game));
    // The week on screen stays, although the first load may have moved to it.
    followRecords(['game', 'team'], () => (this.week.isLoading() ? readAgain(this.week) : this.changeWeek(0)));
  }

  /**
   * Zero asks again for the week on screen, since a new question object restarts the resource even
   * with equal values. While a request is running, the constructor reads again instead, because a
   * question from here has `firstLoad` off and a pending first load would lose its chance to move
   * to another week.
   */
  protected changeWeek(weeks: number): void {
    // With a window that starts on 2 March 2026, 1 leads to the week around 9 March and -1 to the
    // one around 23 February.
    const window = this.weekOf(addDays(this.window().first, 7 * weeks));
    this.question.set({ ...this.scope(), window, firstLoad: false });
  }

  protected goToGames(): void {
    // The window on screen may come from an answer, so the link is built from the full week around
    // its first day.
    const queryParams = instantsOf(this.weekOf(this.window().first));
    void this.globalVars.navigate('/admin/competitions/games', { queryParams });
  }

  protected openGame({ id }: CompetitionGameRow): void {
    void this.globalVars.navigate(`/games/${id}`);
  }

  protected async addGame(): Promise<void> {
    const competition = this.competition();
    if (!(await saveMatch(this.injector, competition && { competition, group: this.group() }))) return;
    // Starts over with a first load for the current week, so after adding a game the list leaves
    // the week that the arrows had reached. Editing and deleting do not do this.
    this.question.set(this.firstQuestion());
  }

  private async editGame(game?: GameRecord): Promise<void> {
    if (game) await saveMatch(this.injector, { game });
  }

  private async deleteGame(game?: GameRecord): Promise<void> {
    if (game) await confirmAndDeleteGame(this.injector, game);
  }

  private scopeOfInputs(): Scope {
    const idType = this.type();
    // A group takes precedence over its competition: with type 'group' and both inputs set, the
    // value is the id of the group. Any type but 'organization' needs at least one of the two, or
    // the assertion fails at run time.
    const filter = idType === 'organization' ? null : { idType, value: (this.group() ?? this.competition())!.id };
    return { filter, sectionIds: this.sections()?.map(({ id }) => id), seasonId: this.season()?.id };
  }

  private firstQuestion(): Question {
    return { ...this.scope(), window: this.weekOf(dayOf(new Date())), firstLoad: true };
  }

  private weekOf(day: Day): GameWindow {
    // The first weekday is taken from `startOf('week')` and not fixed here, so the window begins
    // on the same day as weeks do in the date service.
    return windowAround(day, 'week', this.dateService.getLocalDate(day).startOf('week').day());
  }

  private getGames({
    filter,
    sectionIds,
    seasonId,
    window,
    firstLoad,
  }: Question): Observable<{ games: GameRecord[]; window: GameWindow }> {
    const { from: start, to: end } = instantsOf(window);
    // Only a first load asks beyond the end of the week, by way of `nearestGamesUntil`. After an
    // arrow was used, the request stops at the end of the chosen week.
    const [from, to] = [gamesSince(start), firstLoad ? nearestGamesUntil(end) : end];
    const { clubId } = this.viewer;
    return forkJoin([
      this.apiOrganizationsService.getOrganizationsStats(null, sectionIds, filter, firstLoad, seasonId, from, to),
      filter?.idType === 'group'
        ? this.apiGameService.getGamesByClub(clubId, null, from, to, firstLoad, null, null, filter.value)
        : of(null),
    ]).pipe(
      map(([stats, ofGroup]) => {
        // For a group the club's own answer is preferred, and an empty list of games still counts
        // as an answer. The statistics serve when it has no list, and for the other types, where
        // `ofGroup` is null.
        const response = ofGroup?.games ? ofGroup : stats;
        // The answer may name another window than the one asked for. If it yields no window, the
        // one asked for stays.
        const answered = windowBetween(response.from, response.to) ?? window;
        const games = (response.games ?? []).filter((game) => isPlayedIn(answered, game));
        // Only a first load may move the list, and only if the selected tab has games in the
        // answered week. If the current week is empty and the answer holds two home games of next
        // week, the tabs 'all' and 'local' move there, while 'visitor' stays. The tab is not part
        // of the question, so switching it later sends no request.
        const adopts = firstLoad && gamesOfTab(games, this.currentFilter(), clubId).length > 0;
        return { games, window: adopts ? answered : window };
      }),
    );
  }
}
