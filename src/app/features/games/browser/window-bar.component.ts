import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Day } from '@core/records';
import { DateService } from '@core/services/date.service';
import type { GameWindow, WindowKind } from '../shared/game-window';

const texts: Record<WindowKind, { wide: string; narrow: string }> = {
  day: { wide: 'module.games.description_day', narrow: 'module.games.description_day' },
  week: { wide: 'module.games.description_week_with_year', narrow: 'module.games.description_week' },
  month: { wide: 'module.games.description_month', narrow: 'module.games.description_week' },
};

/** Names a window of days and its number of games, between the arrows that move it. */
@Component({
  selector: 'app-window-bar',
  imports: [TranslatePipe],
  templateUrl: './window-bar.component.html',
  styleUrl: './window-bar.component.scss',
})
export class WindowBarComponent {
  private readonly dateService = inject(DateService);

  readonly window = input.required<GameWindow>();
  readonly kind = input.required<WindowKind>();
  readonly hasDateRange = input(false);
  /** Undefined while the games are loading. */
  readonly count = input<number>();
  readonly step = output<-1 | 1>();
  readonly pick = output();
  readonly clear = output();

  protected readonly keys = computed(() => texts[this.kind()]);
  protected readonly countKey = computed(() => {
    const count = this.count();
    if (count === undefined) return '';
    return ['module.games.no_games', 'module.games.num_game'][count] ?? 'module.games.num_games';
  });
  protected readonly values = computed(() => {
    const [from, to] = [this.partsOf(this.window().first), this.partsOf(this.window().last)];
    return {
      ...(this.kind() === 'day' ? from : to),
      dayFrom: from.day,
      monthFrom: from.month,
      yearFrom: from.year,
      dayTo: to.day,
      monthTo: to.month,
      yearTo: to.year,
    };
  });

  private partsOf(day: Day) {
    const date = this.dateService.getLocalDate(day);
    return { day: date.format('DD'), month: this.dateService.getMonthInDate(date), year: date.format('YYYY') };
  }
}
