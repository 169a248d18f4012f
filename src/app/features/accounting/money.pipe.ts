import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { Money } from '@core/records';

/** Writes minor units as an amount in the club's currency. */
@Pipe({ name: 'money' })
export class MoneyPipe implements PipeTransform {
  private readonly globalVars = inject(GlobalVars);

  transform(amount: Money): string {
    return this.globalVars.getFormattedStringMoney(amount);
  }
}
