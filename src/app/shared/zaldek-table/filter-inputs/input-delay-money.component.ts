import { Component, computed, inject, input, output, signal } from '@angular/core';
import { toMajor, toMinor } from '@core/money';
import type { Money } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { amountOf, amountText, injectDecimalMark } from '../../forms/typed-amount/amount-text';
import { TypingPauseDirective } from './typing-pause.directive';

/** A filter for amounts. They are typed in major units and emitted in minor units, or as "" for none. */
@Component({
  selector: 'input-delay-money',
  imports: [TypingPauseDirective],
  template: `
    <input
      type="text"
      autocomplete="off"
      appTypingPause
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [attr.aria-invalid]="isUnreadable() || null"
      [text]="shown()"
      [delay]="delay()"
      (paused)="report($event)"
    />
  `,
  styleUrl: './filter-input.scss',
})
export class InputDelayMoneyComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly mark = injectDecimalMark();

  readonly placeholder = input('');
  readonly delay = input(300);
  readonly value = input<Money | '' | null>();
  readonly onStop = output<Money | ''>();

  private readonly coin = computed(() => this.clubsService.getCoin());
  private readonly typed = signal('');
  /** Keeps the typed text while it means the current amount: "12.0" may be on its way to "12.05". */
  protected readonly shown = computed(() => {
    const value = this.value() ?? '';
    if (value === this.filterOf(this.typed())) return this.typed();
    return value === '' ? '' : amountText(toMajor(value, this.coin()), this.mark);
  });
  protected readonly isUnreadable = computed(() => !!this.shown().trim() && this.filterOf(this.shown()) === '');

  protected report(text: string): void {
    this.typed.set(text);
    this.onStop.emit(this.filterOf(text));
  }

  private filterOf(text: string): Money | '' {
    const amount = amountOf(text, this.mark);
    return amount === null ? '' : toMinor(amount, this.coin());
  }
}
