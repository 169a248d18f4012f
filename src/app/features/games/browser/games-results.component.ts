/*
 * Turns a flat list of games into one section for each day, with a heading and the cards of that
 * day. The grouping is computed again when the list changes, and the choice to show section names
 * goes straight through to the cards.
 */
import { Component, computed, inject, input } from '@angular/core';
import { DateService } from '@core/services/date.service';
import { groupByDay } from '@layout/widgets/games-widget/game-days';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { GamesGameComponent } from './games-game.component';
import type { ListedGame } from './listed-games';

/** Lists games under the days on which they are played. */
@Component({
  selector: 'app-games-results',
  imports: [CapitalPipe, GamesGameComponent],
  template: `
    @for (day of days(); track day.day) {
      <section>
        <h3>{{ day.nameFormat | capital }}</h3>
        @for (game of day.games; track game.id) {
          <app-games-game [game]="game" [showsSection]="showsSection()" />
        }
      </section>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-5);
    }

    h3 {
      padding-bottom: var(--space-2);
      border-bottom: 2px solid var(--line);
      font-size: var(--text-m);
    }
  `,
})
export class GamesResultsComponent {
  private readonly dateService = inject(DateService);

  readonly games = input.required<readonly ListedGame[]>();
  readonly showsSection = input(false);

  /**
   * Each group keeps its day and games and gains a heading such as "Saturday 4 May". The heading
   * leaves out the year, so the template tracks the sections by the day itself.
   */
  protected readonly days = computed(() =>
    groupByDay(this.games()).map((day) => ({
      ...day,
      nameFormat: this.dateService.getLocalDate(day.day, 'string', 'dddd D MMMM'),
    })),
  );
}
