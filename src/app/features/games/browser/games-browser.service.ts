import { afterNextRender, computed, HostAttributeToken, inject, Injectable, linkedSignal, signal } from '@angular/core';
import type { Signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { forkJoin, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiGameService } from '@communications/api-game.service';
import type { GamesAnswer } from '@communications/api-game.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { dayOf, gamesSince, nearestGamesUntil, playedOn } from '@core/days/dates';
import { loaded } from '@core/loaded';
import { followRecords } from '@core/requests/record-changes';
import type { Day, Id, SportSectionRecord } from '@core/records';
import { sameContent, servedResource } from '@core/served';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { PageVisits } from '@core/services/page-visits.service';
import { SectionsService } from '@core/services/sections.service';
import { gamesOfTeams } from '@layout/widgets/games-widget/game-days';
import { instantsOf, isPlayedIn, isWhole, stepWindow, windowAround, windowBetween } from '../shared/game-window';
import type { GameWindow, WindowKind } from '../shared/game-window';
import { all, firstWindow, gamesOfSections } from './listed-games';
import type { ListedGame } from './listed-games';

/** What the browser's host has asked for. */
export interface BrowserMode {
  kind: WindowKind;
  teamId: Id;
  /** Only the games of these teams are shown, or of the viewer's own. */
  teamIds?: readonly Id[] | 'mine';
  showComboTeam: boolean;
}

interface Question {
  window: GameWindow;
  /** The window is a range picked in the dialog. */
  hasDateRange: boolean;
  /** If the window has no games, the platform may answer with another one. */
  firstLoad: boolean;
  sectionId: Id;
  teamId: Id;
  organizerId?: Id;
  competitionId: Id;
}

interface Listing {
  window: GameWindow;
  /** Whether the next request is still a first load. */
  firstLoad: boolean;
  games: ListedGame[];
}

/** Holds the window and the filters of one games browser, and loads its games. The latest request wins. */
@Injectable()
export class GamesBrowser {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  private readonly sectionsService = inject(SectionsService);
  private readonly route = inject(ActivatedRoute).snapshot;

  readonly isFed = this.clubsService.isType(['FED']);
  private readonly pageVisits = inject(PageVisits);
  private readonly openingSection = this.sectionsService.getCurrentSection();

  private readonly modeSource = signal<Signal<BrowserMode> | null>(null);
  private readonly mode = computed(() => this.modeSource()!());

  /** A person's own games have a second browser on the page, which the server does not render. */
  private readonly isRendered = inject(new HostAttributeToken('isMyGames'), { optional: true }) === null;

  readonly setup = servedResource('setup', {
    isRendered: this.isRendered,
    load: () =>
      forkJoin({
        sections: this.loadSections(),
        organizers: this.isFed ? this.apiOrganizationsService.getFederationOrganizations() : of([]),
      }),
  });
  /** The season whose teams can be chosen from. Null for a club without seasons. */
  readonly season = servedResource('season', {
    isRendered: this.isRendered,
    load: async () => (await this.apiSeasonsService.getSeasonToShow()) ?? null,
  });
  readonly sections = computed(() => loaded(this.setup)?.sections ?? []);
  readonly organizers = computed(() => loaded(this.setup)?.organizers ?? []);

  /**
   * The server does not know the filters that the history entry keeps. They apply once the page that it drew has come
   * alive.
   */
  private readonly isAsDrawn = signal(this.setup.hasValue());
  private readonly hasChosen = signal(false);

  private readonly asked = linkedSignal<Question, Question>({
    source: () => this.openingQuestion(),
    computation: (opening, previous) => (sameContent(opening, previous?.source) ? previous!.value : opening),
  });
  readonly question = this.asked.asReadonly();
  readonly sectionId = computed(() => this.asked().sectionId);
  /** The organizer whose competitions can be chosen from. */
  private readonly organizerId = computed(() => {
    const [{ organizerId }, organizers] = [this.asked(), this.organizers()];
    return organizerId === all ? (organizers.length === 1 ? organizers[0].id : undefined) : organizerId;
  });

  readonly competitions = servedResource('competitions', {
    isRendered: this.isRendered,
    params: this.organizerId,
    load: (organizer) => this.apiCompetitionsService.getOrganizationCompetitions(organizer),
  });
  readonly teams = servedResource('teams', {
    isRendered: this.isRendered,
    params: () =>
      this.sections().length && this.mode().showComboTeam && this.season.hasValue()
        ? { season: this.season.value()?.id, section: this.sectionId() }
        : undefined,
    load: ({ season, section }) =>
      this.apiTeamsService
        .getTeams(season, 'true', section)
        .pipe(map((entries) => (entries ?? []).map(({ team }) => team))),
  });
  readonly listing = servedResource('games', {
    isRendered: this.isRendered,
    dependsOnClock: true,
    params: () => (this.sections().length ? this.asked() : undefined),
    load: (question) => this.loadGames(question),
  });
  /** The games that the server drew stay until the first answer for the viewer, unless the viewer asks for others. */
  private readonly shown = linkedSignal<Listing | undefined, Listing | undefined>({
    source: () => loaded(this.listing),
    computation: (listing, previous) =>
      listing ?? (this.hasChosen() || this.listing.error() ? undefined : previous?.value),
  });

  readonly games = computed(() => this.shown()?.games);
  readonly window = computed(() => this.shown()?.window ?? this.asked().window);

  constructor() {
    afterNextRender(() => this.isAsDrawn.set(false));
    followRecords(['game', 'team'], () => this.reload());
  }

  /** The host calls this in its constructor. The signal is first read once the host has its inputs. */
  follow(mode: Signal<BrowserMode>): void {
    this.modeSource.set(mode);
  }

  step(direction: -1 | 1): void {
    this.ask({ window: stepWindow(this.window(), direction, this.mode().kind, this.firstWeekday()) });
  }

  pickRange(window: GameWindow): void {
    this.ask({ window, hasDateRange: true });
  }

  clearFilters(): void {
    this.ask({ window: this.windowOf(dayOf(new Date())), hasDateRange: false });
  }

  onChangeOrganizer(organizerId: Id): void {
    this.ask({ organizerId, competitionId: all, firstLoad: true });
  }

  onChangeCompetition(competitionId: Id): void {
    this.ask({ competitionId, firstLoad: true });
  }

  onChangeSection(sectionId: Id): void {
    this.ask({ sectionId, teamId: all });
  }

  onFilterTeam(teamId: Id): void {
    this.ask({ teamId });
  }

  /** The games on screen stay there until the new ones have come. */
  private reload(): void {
    this.ask({});
    this.hasChosen.set(false);
  }

  /** Keeps the filters, which the address does not name, for a reload and for a step back to this page. */
  keepFilters(): void {
    const { sectionId, teamId, organizerId, competitionId } = this.asked();
    // The host has chosen the team.
    if (this.mode().teamId !== all || this.isAsDrawn()) return;
    this.pageVisits.keepFilters(this.listName(), {
      sectionId,
      teamId,
      competitionId,
      ...(organizerId && { organizerId }),
    });
  }

  /** The tabs of all games and of one's own are on the same page. */
  private listName(): string {
    return this.mode().teamIds ? 'myGames' : 'games';
  }

  /** Every question starts from the window on screen, which a first load may have moved. */
  private ask(changes: Partial<Question>): void {
    const { firstLoad } = loaded(this.listing) ?? this.asked();
    this.hasChosen.set(true);
    this.asked.set({ ...this.asked(), window: this.window(), firstLoad, ...changes });
  }

  private openingQuestion(): Question {
    const { kind, teamId, teamIds } = this.mode();
    const linked = windowBetween(this.route.queryParams['from'], this.route.queryParams['to']);
    const section = this.sections().find(({ id }) => id === this.openingSection?.id) ?? this.sections()[0];
    return {
      window: linked && isWhole(linked, kind) ? linked : this.windowOf(linked?.first ?? dayOf(new Date())),
      hasDateRange: false,
      firstLoad: !linked,
      // A linked week counts all games of the club. A person's teams may be in any section, and a profile has no filter.
      sectionId: linked || teamIds || !section ? all : section.id,
      teamId,
      organizerId: linked && this.isFed ? all : this.organizers()[0]?.id,
      competitionId: all,
      ...(teamId === all && !this.isAsDrawn() && this.pageVisits.filtersOf(this.listName())),
    };
  }

  private loadSections(): Observable<SportSectionRecord[]> {
    const sections = this.route.data['admin']
      ? this.apiSectionsService.getAllSections()
      : of(this.sectionsService.getVisibleSections());
    return sections.pipe(map((list) => list.filter((one) => one.hasCompetition).sort((a, b) => a.ord - b.ord)));
  }

  /** Towards the end of a month all its games may be over. It then opens on the next one, if that has games. */
  private loadGames(question: Question): Observable<Listing> {
    const { kind } = this.mode();
    const today = dayOf(new Date());
    const isOver = ({ window, games }: Listing) =>
      window.first <= today &&
      today <= window.last &&
      games.length > 0 &&
      games.every(({ date }) => playedOn(date).day < today);
    return this.loadGamesIn(question).pipe(
      switchMap((listing) => {
        if (kind !== 'month' || !question.firstLoad || question.hasDateRange || !isOver(listing)) return of(listing);
        const window = stepWindow(listing.window, 1, kind, this.firstWeekday());
        return this.loadGamesIn({ ...question, window, firstLoad: false }).pipe(
          map((next) => (next.games.length ? next : listing)),
        );
      }),
    );
  }

  private loadGamesIn(question: Question): Observable<Listing> {
    const { teamIds } = this.mode();
    const teams = teamIds === 'mine' ? this.loadOwnTeams() : of(teamIds);
    return forkJoin([this.loadWindow(question), teams]).pipe(
      map(([{ window, firstLoad, games }, ids]) => {
        const inWindow = games.filter((game) => isPlayedIn(window, game));
        return { window, firstLoad, games: ids ? gamesOfTeams(inWindow, ids) : inWindow };
      }),
    );
  }

  private loadWindow(question: Question): Observable<Listing> {
    const mayMove = question.firstLoad && !question.hasDateRange;
    return this.requestGames({ ...question, firstLoad: mayMove }).pipe(
      switchMap((response) => {
        const { games } = response;
        if (!mayMove || !games.length) {
          return of({ window: question.window, firstLoad: question.firstLoad && !games.length, games });
        }
        const { window, isCovered } = firstWindow(question.window, response, this.mode().kind, this.firstWeekday());
        // The platform moves to a week, which would leave most of a month empty.
        return isCovered
          ? of({ window, firstLoad: false, games })
          : this.loadWindow({ ...question, window, firstLoad: false });
      }),
    );
  }

  private requestGames(question: Question): Observable<GamesAnswer> {
    const { window, firstLoad, sectionId, teamId, organizerId, competitionId } = question;
    const { from, to: end } = instantsOf(window);
    const to = firstLoad ? nearestGamesUntil(end) : end;
    const club = this.clubsService.getClubId();
    const section = teamId === all && sectionId !== all ? sectionId : null;
    const organizer = organizerId === all ? null : organizerId;
    return this.apiGameService
      .getGamesByClub(club, teamId, gamesSince(from), to, firstLoad, organizer, competitionId, null, section)
      .pipe(
        map(({ games, ...window }) => ({
          ...window,
          games: this.isFed ? (games ?? []) : gamesOfSections(games ?? [], this.sections()),
        })),
      );
  }

  private loadOwnTeams(): Observable<Id[]> {
    return this.authService.isLoggedIn() ? this.apiAuthService.getOwnTeamIds() : of([]);
  }

  private windowOf(day: Day): GameWindow {
    return windowAround(day, this.mode().kind, this.firstWeekday());
  }

  private firstWeekday(): number {
    return this.dateService.getMoment()().startOf('week').day();
  }
}
