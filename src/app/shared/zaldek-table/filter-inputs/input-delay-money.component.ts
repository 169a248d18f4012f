import { afterRenderEffect, Component, computed, inject, input, output, signal, viewChild } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslateService } from '@ngx-translate/core';
import { toMajor, toMinor } from '@core/money';
import type { Money } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { amountText, injectDecimalMark, problemOf, readingsIn } from '../../forms/typed-amount/amount-text';
import { TypingPauseDirective } from './typing-pause.directive';

/** A filter for amounts. They are typed in major units and emitted in minor units, or as "" for none. */
@Component({
  selector: 'input-delay-money',
  imports: [MatTooltip, TypingPauseDirective],
  template: `
    <input
      type="text"
      autocomplete="off"
      appTypingPause
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [attr.aria-invalid]="!!problem() || null"
      [matTooltip]="problem()"
      [text]="shown()"
      [delay]="delay()"
      (paused)="report($event)"
    />
  `,
  styleUrl: './filter-input.scss',
})
export class InputDelayMoneyComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly translateService = inject(TranslateService);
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
  /** Says what to type instead of a text that is no amount, or can mean two. */
  protected readonly problem = computed(() => {
    const invalid: string = this.translateService.instant('global.validator.invalid_digit');
    const language = this.translateService.getCurrentLang();
    return problemOf(this.shown(), this.readingsOf(this.shown()), this.mark, invalid, language);
  });
  private readonly hint = viewChild.required(MatTooltip);

  constructor() {
    // The list still shows every row, so the message must not wait for the pointer.
    afterRenderEffect(() => (this.problem() ? this.hint().show() : this.hint().hide()));
  }

  protected report(text: string): void {
    this.typed.set(text);
    this.onStop.emit(this.filterOf(text));
  }

  private filterOf(text: string): Money | '' {
    const readings = this.readingsOf(text);
    return readings.length === 1 ? toMinor(readings[0], this.coin()) : '';
  }

  private readingsOf(text: string): number[] {
    return readingsIn(this.coin(), text, this.mark);
  }
}
