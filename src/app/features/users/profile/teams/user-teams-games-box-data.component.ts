/*
 * Renders a single game as a link with one line for each side, and below them a status text for a
 * few special cases. The game input feeds two computed values: one reshapes the local and visitor
 * fields into a uniform pair for the loop, the other picks the status text. A team of the current
 * club is named by its own name alone, while others get their club's name as well.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { GameRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { gameStatusKey } from '@features/games/shared/game-status';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** One game as a row that leads to its page. */
@Component({
  selector: 'app-user-teams-games-box-data',
  imports: [AppLinkDirective, LazyLoadImageDirective, TranslatePipe],
  template: `
    <a class="line" [appLink]="'/games/' + game().id">
      <div class="grow">
        @for (side of sides(); track $index) {
          <div class="line">
            <img appLazyLoadImage type="club" alt="" width="24" height="24" [src]="side.team?.shieldUrl" />
            <span class="grow">
              @if (side.team?.clubId === clubId) {
                {{ side.team?.editableName }}
              } @else {
                {{ side.team?.club?.name }}<br /><small>{{ side.team?.editableName }}</small>
              }
            </span>
            <b>{{ side.isAbsent ? ('module.games.absent_abv' | translate) : (side.score ?? '-') }}</b>
          </div>
        }
        @if (state(); as state) {
          <p class="soft">
            <span [class.in-play]="state === 'module.games.playing'">{{ state | translate }}</span>
          </p>
        }
      </div>
      <i class="fas fa-chevron-right" aria-hidden="true"></i>
    </a>
  `,
  styleUrl: '../../person/person.scss',
  styles: 'small { color: inherit; }',
})
export class UserTeamsGamesBoxDataComponent {
  readonly game = input.required<GameRecord>();

  protected readonly clubId = inject(ClubsService).getClubId();
  /**
   * Local side first, visitor second; tracking by index relies on this fixed order. A score of 0
   * prints as 0 and a missing one as '-', while an absent side gets the abbreviation whatever its
   * score.
   */
  protected readonly sides = computed(() => {
    const game = this.game();
    return [
      { team: game.localTeam, score: game.localScore, isAbsent: game.localNotShowed },
      { team: game.visitorTeam, score: game.visitorScore, isAbsent: game.visitorNotShowed },
    ];
  });
  /**
   * Statuses outside this list give an empty text, which the template's condition treats as
   * nothing to show.
   */
  protected readonly state = computed(() => {
    const { status } = this.game();
    return ['playing', 'deferred', 'teamNotShowed'].includes(status) ? gameStatusKey(status) : '';
  });
}
