import { Component, computed, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectRangeText } from '@shared/text/day-range';
import type { GameWindow } from '../shared/game-window';

/** Names a window of days and its number of games, between the arrows that move it. */
@Component({
  selector: 'app-window-bar',
  imports: [TranslatePipe],
  templateUrl: './window-bar.component.html',
  styleUrl: './window-bar.component.scss',
  host: { '(click)': 'isUsed.set(true)' },
})
export class WindowBarComponent {
  private readonly rangeText = injectRangeText();

  readonly window = input.required<GameWindow>();
  readonly hasDateRange = input(false);
  /** Undefined while the games are loading. */
  readonly count = input<number>();
  readonly step = output<-1 | 1>();
  readonly pick = output();
  readonly clear = output();

  /** Only a window that the user has asked for is read out. */
  protected readonly isUsed = signal(false);
  protected readonly countKey = computed(() => {
    const count = this.count();
    if (count === undefined) return '';
    return ['module.games.no_games', 'module.games.num_game'][count] ?? 'module.games.num_games';
  });
  protected readonly text = computed(() => this.rangeText(this.window()));
  protected readonly shortText = computed(() => this.rangeText(this.window(), 'short'));
}
