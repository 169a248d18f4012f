import { Component, computed, inject, input, output, signal } from '@angular/core';
import { toMajor, toMinor } from '@core/money';
import type { Money } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { TypingPauseDirective } from './typing-pause.directive';

/** A filter for amounts. They are typed in major units and emitted in minor units, or as "" for none. */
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
  private readonly typed = signal('');
  /** Keeps the typed text while it means the current amount: "12.0" may be on its way to "12.05". */
  protected readonly shown = computed(() => {
    const value = this.value() ?? '';
    if (value === this.amountOf(this.typed())) return this.typed();
    return value === '' ? '' : String(toMajor(value, this.coin()));
  });

  protected report(text: string): void {
    this.typed.set(text);
    this.onStop.emit(this.amountOf(text));
  }

  private amountOf(text: string): Money | '' {
    return text === '' ? '' : toMinor(Number(text), this.coin());
  }
}
