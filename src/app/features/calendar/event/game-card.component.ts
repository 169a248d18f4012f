/*
 * Shows the two teams of a game with a text between them, all derived from the one `game` input.
 * `teams` prepares the names, shields and links, and `state` and `middle` decide what stands in
 * the centre. `format` is shared by the date line and the kick-off time, so both come from the
 * same start.
 */
import { Component, computed, inject, input } from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { playedOn } from '@core/days/dates';
import { scoresOf, stateOf } from '@core/game-state';
import type { GameRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { injectTeamPageRule } from '@features/games/shared/team-club';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** The teams of a game, with its score or its time. */
@Component({
  selector: 'app-event-game-card',
  imports: [AppLinkDirective, LazyLoadImageDirective, NgTemplateOutlet, TranslatePipe],
  template: `
    <h3>{{ game().competition?.name }}</h3>
    <p>{{ format('dddd, LL') }}</p>
    <div class="teams">
      @for (team of teams(); track $index) {
        <p>
          <ng-template #shield>
            <img appLazyLoadImage type="club" alt="" [src]="team.shieldUrl" />
            {{ team.name }}
          </ng-template>
          @if (team.hasPage) {
            <a [appLink]="'/team/' + team.id"><ng-container [ngTemplateOutlet]="shield" /></a>
          } @else {
            <ng-container [ngTemplateOutlet]="shield" />
          }
        </p>
        @if ($first) {
          <p class="middle">
            {{ middle() }}
            @if (state(); as state) {
              <span class="state" [class.in-play]="state === 'module.games.playing'">{{ state | translate }}</span>
            }
          </p>
        }
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      text-align: center;
    }

    .teams {
      display: grid;
      grid-template-columns: minmax(0, 1fr) auto minmax(0, 1fr);
      align-items: center;
      gap: var(--space-3);
    }

    img {
      display: block;
      width: 64px;
      height: 64px;
      margin: 0 auto var(--space-2);
      object-fit: contain;
    }

    .middle {
      font-size: var(--text-xl);
      font-weight: 700;
    }

    .state {
      display: block;
      width: fit-content;
      margin-inline: auto;
      font-size: var(--text-l);
    }
  `,
})
export class GameCardComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  private readonly teamService = inject(TeamService);
  /**
   * A function that is asked for each team; the template links a team only if it returns true.
   */
  private readonly hasPage = injectTeamPageRule();

  readonly game = input.required<GameRecord>();

  /**
   * The order matters: the template puts the middle text after the first entry, so the local team
   * stands before it and the visitors after it.
   */
  protected readonly teams = computed(() =>
    [this.game().localTeam, this.game().visitorTeam].map((team) => {
      // Teams of the current club are marked as own, which the team service takes into account for
      // the name.
      const isOwn = team.clubId === this.clubsService.getClubId();
      const name = this.teamService.getTeamGameName(team, isOwn);
      return { id: team.id, shieldUrl: team.shieldUrl, name, hasPage: this.hasPage(team) };
    }),
  );
  /**
   * A translation key or nothing. The template compares it with the key for a game in play to
   * style it.
   */
  protected readonly state = computed(() => stateOf(this.game()));
  /**
   * A score wins over the time: scores of 3 and 1 give "3 - 1".
   */
  protected readonly middle = computed(() => {
    const score = scoresOf(this.game());
    // A state without a score leaves the middle empty, so that a start time does not stand beside
    // it.
    if (score || this.state()) return score?.join(' - ');
    // A game whose date has no time gets an empty text instead of a made-up hour.
    return playedOn(this.game().date).isTimed ? this.format('LT') : '';
  });

  /**
   * Takes a date pattern such as 'LT' for the time or 'dddd, LL' for weekday and date, written in
   * the form of the locale.
   */
  protected format(pattern: string): string {
    return this.dateService.getLocalDate(playedOn(this.game().date).start, 'string', pattern);
  }
}
