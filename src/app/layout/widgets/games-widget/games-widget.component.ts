import {
  booleanAttribute,
  Component,
  computed,
  HostAttributeToken,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiGameService } from '@communications/api-game.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { addDays, dateOf, dayOf, gamesSince, nearestGamesUntil, playedOn } from '@core/days/dates';
import { followRecords, readAgain } from '@core/requests/record-changes';
import type { Day, GameRecord, Id, Instant } from '@core/records';
import { servedResource } from '@core/served';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { SectionsService } from '@core/services/sections.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { injectRangeText } from '@shared/text/day-range';
import { reloadAside } from '../aside-reload';
import { gamesOfTeams } from './game-days';
import { GamesWidgetBoxComponent } from './games-widget-box.component';
import { showsGamesWidget } from './shows-games-widget';

interface Week {
  /** The first day of the week, according to the current locale. */
  start: Day;
  games: GameRecord[];
  myGames: GameRecord[];
}

/** The games of one week, of the club or of one competition group, with arrows to the previous and next week. */
@Component({
  selector: 'app-games-widget',
  imports: [GamesWidgetBoxComponent, LoadStateComponent, TranslatePipe],
  templateUrl: './games-widget.component.html',
  styleUrl: './games-widget.component.scss',
  host: { '[class.is-clasification]': 'isClasification()', '[hidden]': '!isShown()' },
})
export class GamesWidgetComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  private readonly rangeText = injectRangeText();
  private readonly sectionsService = inject(SectionsService);
  private readonly isAdminPage = !!inject(ActivatedRoute).snapshot.data['admin'];

  readonly groupId = input<Id>();
  /** Renders the variant used below a standings table, without tabs. */
  readonly isClasification = input(false, { transform: booleanAttribute });
  /** The date of a game, whose week is shown first. */
  readonly firstDate = input<Instant>();

  /** Tracks only the id, so that other changes to the club record do not reload the games. */
  private readonly clubId = computed(() => {
    const club = this.clubsService.getClubData();
    return showsGamesWidget(club) ? club.id : null;
  });
  /** Whose games are shown; undefined if the club does not have this widget. */
  private readonly scope = computed(() => {
    const club = this.clubId();
    return club === null ? undefined : { club, group: this.groupId(), isLoggedIn: this.authService.isLoggedIn() };
  });
  /**
   * The week last requested. Until a week with games has loaded, the API may return the nearest week that has
   * some.
   */
  private readonly asked = linkedSignal({
    source: this.scope,
    computation: () => {
      const date = this.firstDate();
      return { start: this.startOfWeek(date ? playedOn(date).day : dayOf(new Date())), isFirst: true };
    },
  });

  protected readonly week = servedResource('week', {
    // The server leaves the side column to the browser.
    isRendered: inject(new HostAttributeToken('isClasification'), { optional: true }) !== null,
    dependsOnClock: true,
    params: () => {
      const scope = this.scope();
      return scope && { ...scope, ...this.asked() };
    },
    load: ({ start, isFirst, club, group, isLoggedIn }): Observable<Week | null> =>
      this.sectionIds().pipe(
        switchMap((sections) => {
          if (!sections.length) return of(null);
          const end = new Date(+dateOf(addDays(start, 7)) - 1).toISOString();
          return forkJoin({
            answer: this.apiGameService.getGamesByClub(
              club,
              null,
              gamesSince(dateOf(start).toISOString()),
              isFirst ? nearestGamesUntil(end) : end,
              isFirst,
              null,
              null,
              group,
              sections,
            ),
            teams: isLoggedIn && !group ? this.apiAuthService.getOwnTeamIds() : of([]),
          }).pipe(
            map(({ answer, teams }) => {
              const found = answer.games ?? [];
              const shown = isFirst && found.length ? this.startOfWeek(playedOn(found[0].date).day) : start;
              const games = found.filter(({ date }) => this.startOfWeek(playedOn(date).day) === shown);
              return { start: shown, games, myGames: gamesOfTeams(games, teams) };
            }),
          );
        }),
      ),
  });

  /** Null while a week is loading. */
  protected readonly shown = computed(() => (this.week.hasValue() ? this.week.value() : null));
  protected readonly isShown = computed(() => !!this.scope() && !(this.week.hasValue() && !this.week.value()));

  protected readonly hasMyGames = computed(() => this.authService.isLoggedIn() && !this.groupId());
  protected readonly isMine = linkedSignal({ source: this.hasMyGames, computation: () => false });
  protected readonly games = computed(() => (this.isMine() ? this.shown()?.myGames : this.shown()?.games));

  /** Only a week that the user has asked for is read out. */
  protected readonly hasMoved = signal(false);
  private readonly start = computed(() => this.shown()?.start ?? this.asked().start);
  protected readonly description = computed(() =>
    this.rangeText({ first: this.start(), last: addDays(this.start(), 6) }, 'short'),
  );

  constructor() {
    reloadAside(() => 'left', { content: this.shown });
    followRecords(['game', 'team'], () => readAgain(this.week));
  }

  /** Handles the arrow keys: selects the other tab and moves the focus to it. */
  protected choose(isMine: boolean, { currentTarget }: Event): void {
    this.isMine.set(isMine);
    (currentTarget as HTMLElement).parentElement?.querySelectorAll('button')[+isMine].focus();
  }

  /** Moves by the given number of weeks from the one shown. */
  protected move(weeks: number): void {
    this.hasMoved.set(true);
    const isFirst = this.asked().isFirst && !this.shown()?.games.length;
    this.asked.set({ start: addDays(this.start(), 7 * weeks), isFirst });
  }

  private startOfWeek(day: Day): Day {
    return dayOf(this.dateService.getLocalDate(day).startOf('week').toDate());
  }

  /** Returns the ids of the sections that take part in competitions. */
  private sectionIds(): Observable<Id[]> {
    const visible = this.sectionsService.getVisibleSections();
    const sections =
      visible.length && !this.isAdminPage
        ? of(visible)
        : this.apiSectionsService
            .getAllSections()
            .pipe(map((all) => all.filter(({ visibility }) => visibility || this.isAdminPage)));
    return sections.pipe(map((list) => list.filter(({ hasCompetition }) => hasCompetition).map(({ id }) => id)));
  }
}
