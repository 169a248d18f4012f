/*
 * Turns one game record into what its box shows, through computed values that follow the inputs.
 * `sides` brings both teams into the same shape, and `state` builds on it to stay empty when a
 * side is absent. Outside a standings table, a time appears only for a pending game without a
 * score.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { playedOn } from '@core/days/dates';
import { insteadOfTime, loserOf, stateInList } from '@core/game-state';
import type { GameRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { CapitalPipe } from '@shared/text/capital.pipe';

/** One game: the teams, the result or the time, and a link to its page. */
@Component({
  selector: 'app-games-widget-box-game',
  imports: [AppLinkDirective, CapitalPipe, LazyLoadImageDirective, TranslatePipe],
  templateUrl: './games-widget-box-game.component.html',
  styleUrl: './games-widget-box-game.component.scss',
  host: { '[class.is-clasification]': 'isClasification()' },
})
export class GamesWidgetBoxGameComponent {
  private readonly dateService = inject(DateService);
  private readonly teamService = inject(TeamService);
  protected readonly clubsService = inject(ClubsService);

  readonly game = input.required<GameRecord>();
  readonly isClasification = input(false);

  protected readonly sides = computed(() => {
    const { status, localTeam, visitorTeam, localScore, visitorScore, localNotShowed, visitorNotShowed } = this.game();
    // A deferred game shows no score, even if the record has one. Otherwise `??` keeps a score of
    // 0 and turns a missing one into null.
    const side = (team: typeof localTeam, score: number | null, isAbsent: boolean) => ({
      name: this.teamService.getTeamGameName(team, true),
      shieldUrl: team.shieldUrl,
      isOwn: team.club?.id === this.clubsService.getClubId(),
      score: status === 'deferred' ? null : (score ?? null),
      isAbsent,
    });
    // The order is fixed: local team first, visitors second.
    return [side(localTeam, localScore, localNotShowed), side(visitorTeam, visitorScore, visitorNotShowed)];
  });

  protected readonly loser = computed(() => loserOf(this.game()));
  /** A side that did not turn up is marked on its own line. */
  protected readonly state = computed(() =>
    this.sides().some(({ isAbsent }) => isAbsent) ? null : stateInList(this.game()),
  );
  /** Below a standings table this is the day and time; elsewhere it is the time of a game not yet played. */
  protected readonly gameTime = computed(() => {
    const { date, status, localScore, visitorScore } = this.game();
    const { isTimed, start } = playedOn(date);
    if (this.isClasification()) {
      // A game with a set time gets weekday, day, month and time. If no time is set, or
      // `insteadOfTime` gives something to show in its place, only the date remains.
      return this.dateService.getLocalDate(
        start,
        'string',
        isTimed && !insteadOfTime(this.game()) ? 'dddd D MMMM, LT' : 'dddd D MMMM',
      );
    }
    // One score is enough to rule the time out: a local score of 0 gives 0, which is not null. If
    // both are missing, a pending game is still ahead.
    const isAhead = status === 'pending' && (localScore ?? visitorScore ?? null) === null;
    // A game ahead without a set time gives null too, as there is no hour to show.
    return isAhead && isTimed ? this.dateService.getLocalDate(date, 'string', 'LT') : null;
  });
}
