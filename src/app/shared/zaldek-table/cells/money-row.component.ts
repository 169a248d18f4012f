/*
 * Formats an amount as text through `GlobalVars`, recomputed when the value changes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { Money } from '@core/records';

/** An amount in the club's currency. */
@Component({ selector: 'app-money-row', template: `{{ text() }}` })
export class MoneyRowComponent {
  private readonly globalVars = inject(GlobalVars);

  /** In minor units. */
  readonly value = input<Money | null>();

  protected readonly text = computed(() => {
    const value = this.value();
    // Undefined gives a dash, but null counts as 0 and is formatted as an amount.
    return value === undefined ? '-' : this.globalVars.getFormattedStringMoney(value ?? 0);
  });
}
