/*
 * Derives what a game's card shows from the one game it is given. The two sides are built first
 * and the state depends on them, while the hour gives way to a state or a score. These values are
 * computed signals, so a new game updates them without a further call.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { playedOn } from '@core/days/dates';
import { loserOf, stateInList } from '@core/game-state';
import type { TeamRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import type { ListedGame } from './listed-games';

/** The card of one game, which links to its page. */
@Component({
  selector: 'app-games-game',
  imports: [AppLinkDirective, LazyLoadImageDirective, TranslatePipe],
  templateUrl: './games-game.component.html',
  styleUrl: './games-game.component.scss',
})
export class GamesGameComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  private readonly teamService = inject(TeamService);

  readonly game = input.required<ListedGame>();
  readonly showsSection = input(false);

  /** Organizers and federations list games of many competitions, so their cards keep the details on a phone. */
  protected readonly alwaysShowsDetails = this.clubsService.isType(['ORG', 'FED']);

  /**
   * The local team comes first and the visitor second. A deferred game shows no score, even if the
   * record holds one: a stored 2-1 becomes null on both sides.
   */
  protected readonly sides = computed(() => {
    const game = this.game();
    const isDeferred = game.status === 'deferred';
    return [
      this.sideOf(game.localTeam, isDeferred ? null : game.localScore, game.localNotShowed),
      this.sideOf(game.visitorTeam, isDeferred ? null : game.visitorScore, game.visitorNotShowed),
    ];
  });
  protected readonly loser = computed(() => loserOf(this.game()));
  /** A side that did not turn up is marked on its own line. */
  protected readonly state = computed(() =>
    this.sides().some(({ isAbsent }) => isAbsent) ? null : stateInList(this.game()),
  );
  /**
   * Empty if the game has a state or a score, or if its date carries no time. It asks stateInList
   * again because the state above is null for an absent side, which could let the hour through. A
   * score of 0 counts: with 0 and null, the ?? chain stops at 0, where || would run on to null.
   */
  protected readonly hour = computed(() => {
    if (stateInList(this.game())) return '';
    const { date, localScore, visitorScore } = this.game();
    const hasScore = (localScore ?? visitorScore ?? null) !== null;
    return playedOn(date).isTimed && !hasScore ? this.dateService.getLocalDate(date, 'string', 'LT') : '';
  });
  /**
   * The filter drops missing names and also the false that stands in for the section when it is
   * not to be shown.
   */
  protected readonly details = computed(() => {
    const { stadium, competition, organization, sectionName } = this.game();
    return [stadium?.name, competition?.name, organization?.name, this.showsSection() && sectionName].filter(Boolean);
  });

  /**
   * Both sides are marked as own when two teams of the same club meet.
   */
  private sideOf(team: TeamRecord, score: number | null, isAbsent: boolean) {
    return {
      name: this.teamService.getTeamGameName(team, true),
      shieldUrl: team.shieldUrl,
      isOwn: team.club?.id === this.clubsService.getClubId(),
      score,
      isAbsent,
    };
  }
}
