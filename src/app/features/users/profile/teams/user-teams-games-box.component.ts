/*
 * Groups games under day headings within a range of dates set by the parent. The list of days is
 * derived from the games themselves, so a day without games gets no heading. The heading and the
 * text for an empty list depend on whether the box shows upcoming or past games.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Day, Instant, GameRecord } from '@core/records';
import { DateService } from '@core/services/date.service';
import { UserTeamsGamesBoxDataComponent } from './user-teams-games-box-data.component';

/**
 * A game at 23:30 in a zone two hours behind UTC belongs to the next day here. Days in this form
 * compare and sort correctly as plain text. An invalid date throws a RangeError.
 */
const utcDay = (value: Date | Instant): Day => new Date(value).toISOString().slice(0, 10);

/** A team's recent or upcoming games by UTC day, from the first day up to the one before the end. */
@Component({
  selector: 'app-user-teams-games-box',
  imports: [TranslatePipe, UserTeamsGamesBoxDataComponent],
  template: `
    <h2>{{ (controlDate() ? 'global.navbar.navtabs.next-games' : 'module.user.recent_games_heading') | translate }}</h2>
    @for (day of days(); track day.date) {
      <h3>{{ day.nameFormat }}</h3>
      @if (!size()) {
        @for (game of day.games; track game.id) {
          <app-user-teams-games-box-data [game]="game" />
        }
      }
    }
    @if (!games().length) {
      <p>{{ (controlDate() ? 'module.user.no_games_soon' : 'module.user.no_games_before') | translate }}</p>
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class UserTeamsGamesBoxComponent {
  private readonly dateService = inject(DateService);

  readonly games = input.required<readonly GameRecord[]>();
  readonly fromDate = input.required<Date | Instant>();
  readonly toDate = input.required<Date | Instant>();
  /** True for upcoming games. */
  readonly controlDate = input(false);
  /** Any value shows the days without their games. */
  readonly size = input('');

  protected readonly days = computed(() => {
    const [first, end] = [utcDay(this.fromDate()), utcDay(this.toDate())];
    // The set leaves one entry for each day. The first day is admitted by equality, so it shows
    // even when both limits fall on the same day. A range from the 10th to the 12th keeps the 10th
    // and the 11th.
    return [...new Set(this.games().map(({ date }) => utcDay(date)))]
      .filter((date) => date === first || (date > first && date < end))
      .sort()
      .map((date) => ({
        date,
        nameFormat: this.dateService.getLocalDate(date, 'string', 'dddd DD MMM'),
        games: this.games().filter((game) => utcDay(game.date) === date),
      }));
  });
}
