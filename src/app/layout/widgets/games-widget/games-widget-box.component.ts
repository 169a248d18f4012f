/*
 * Splits a flat list of games into day groups, each under a localized heading that the standings
 * variant leaves out. Without any group, a translated message takes their place. The groups derive
 * from the games input and are rebuilt when it changes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { dateOf } from '@core/days/dates';
import type { GameRecord } from '@core/records';
import { DateService } from '@core/services/date.service';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { groupByDay } from './game-days';
import { GamesWidgetBoxGameComponent } from './games-widget-box-game.component';

/** A list of games grouped by day. */
@Component({
  selector: 'app-games-widget-box',
  imports: [CapitalPipe, GamesWidgetBoxGameComponent, TranslatePipe],
  template: `
    @for (group of days(); track group.day) {
      @if (!isClasification()) {
        <h3>{{ group.name | capital }}</h3>
      }
      @for (game of group.games; track $index) {
        <app-games-widget-box-game [game]="game" [isClasification]="isClasification()" />
      }
    } @empty {
      <p>{{ 'module.games.no_matches_day' | translate }}</p>
    }
  `,
  styleUrl: './games-widget-box.component.scss',
})
export class GamesWidgetBoxComponent {
  private readonly dateService = inject(DateService);

  readonly games = input.required<readonly GameRecord[]>();
  readonly isClasification = input(false);

  /**
   * Adds a heading to what groupByDay returns. In Spanish, 3 March 2026 reads "Martes 3 marzo"
   * once the template has applied the capital pipe.
   */
  protected readonly days = computed(() =>
    groupByDay(this.games()).map((group) => ({
      ...group,
      name: this.dateService.getLocalDate(dateOf(group.day), 'string', 'dddd D MMMM'),
    })),
  );
}
