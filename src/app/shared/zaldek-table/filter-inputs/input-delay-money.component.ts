import { Component, computed, inject, input, output } from '@angular/core';
import { toMajor, toMinor } from '@core/money';
import type { Money } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { TypingPauseDirective } from './typing-pause.directive';

/** A filter for amounts: typed as people write them, reported in minor units, "" for none. */
@Component({
  selector: 'input-delay-money',
  imports: [TypingPauseDirective],
  template: `
    <input
      type="number"
      step="any"
      appTypingPause
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [text]="shown()"
      [delay]="delay()"
      (paused)="report($event)"
    />
  `,
  styleUrl: './filter-input.scss',
})
export class InputDelayMoneyComponent {
  private readonly clubsService = inject(ClubsService);

  readonly placeholder = input('');
  readonly delay = input(300);
  readonly value = input<Money | '' | null>();
  readonly onStop = output<Money | ''>();

  private readonly coin = computed(() => this.clubsService.getClubData()?.clubConfig?.coin ?? { decimals: 2 });
  protected readonly shown = computed(() => {
    const value = this.value() ?? '';
    return value === '' ? '' : String(toMajor(value, this.coin()));
  });

  protected report(text: string): void {
    this.onStop.emit(text === '' ? '' : toMinor(Number(text), this.coin()));
  }
}
