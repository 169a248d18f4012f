/*
 * Joins the two sides of a tie with its games for display. `sides` resolves the team names first,
 * and `games` takes them from there, so a team is called the same in both halves of the template.
 * Everything is computed from `tie` and follows when that changes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { playedOn } from '@core/days/dates';
import { scoresOf, stateOf } from '@core/game-state';
import type { Id, PlayoffTieRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** The two teams of a playoff tie with their wins, and the tie's games. */
@Component({
  selector: 'app-playoff-tie',
  imports: [AppLinkDirective, LazyLoadImageDirective, TranslatePipe],
  template: `
    @for (side of sides(); track $index) {
      <p>
        <img appLazyLoadImage type="club" [src]="side.team.shieldUrl" alt="" width="28" height="28" />
        <span>{{ side.name }}</span>
        <b>{{ side.gamesWon }}</b>
      </p>
    }
    @for (game of games(); track game.id) {
      <a [appLink]="['games', game.id]">
        <time class="by-clock" [attr.datetime]="game.date">{{ game.day }}</time>
        <span class="local">{{ game.localName }}</span>
        <b>
          {{ game.score }}
          @if (game.state) {
            <span class="state" [class.in-play]="game.state === 'module.games.playing'">{{
              game.state | translate
            }}</span>
          }
        </b>
        <span>{{ game.visitorName }}</span>
      </a>
    }
  `,
  styleUrl: './playoff-tie.component.scss',
})
export class PlayoffTieComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  private readonly teamService = inject(TeamService);

  readonly tie = input.required<PlayoffTieRecord>();

  /**
   * The order of `team1` and `team2` is kept, as `games` relies on it. The spread carries `teamId`
   * along for matching and `gamesWon` for the template.
   */
  protected readonly sides = computed(() => {
    const prefersOwnName = this.clubsService.isType(['CLB']);
    const { team1, team2 } = this.tie();
    return [team1, team2].map((side) => ({
      ...side,
      name: this.teamService.getTeamGameName(side.team, prefersOwnName),
    }));
  });
  protected readonly games = computed(() => {
    const [first, second] = this.sides();
    // Local and visitor may swap from game to game, so names are matched by id and not by place.
    // In a tie of A against B, a game with B at home gets B's name as `localName`. An id other
    // than the first side's counts as the second's.
    const nameOf = (teamId: Id) => (teamId === first.teamId ? first : second).name;
    // The score has three cases. Scores of 78 and 70 give "78 - 70"; without scores, a game that
    // has a state shows only that state, and one without a state shows a dash. The fields after
    // the spread are added to the game's own.
    return this.tie().games.map((game) => ({
      ...game,
      score: scoresOf(game)?.join(' - ') ?? (stateOf(game) ? '' : '-'),
      state: stateOf(game),
      day: this.dateService.getLocalDate(playedOn(game.date).day, 'string', 'D MMMM'),
      localName: nameOf(game.localTeamId),
      visitorName: nameOf(game.visitorTeamId),
    }));
  });
}
