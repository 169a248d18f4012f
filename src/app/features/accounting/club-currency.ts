import type { ValidatorFn } from '@angular/forms';
import { fitsCurrency, toMinor } from '@core/money';
import type { Coin } from '@core/services/clubs.service';

/**
 * Validates a typed amount. "positive" is for a field whose sign is chosen separately, "signed" for an amount that is
 * typed with its sign, and "limit" for the end of a range, which may also be 0.
 */
export function amountValidator(coin: Coin, kind: 'positive' | 'signed' | 'limit'): ValidatorFn {
  return ({ value }) => {
    if (value === null || value === '') return null;
    if (value === 0) return kind === 'limit' ? null : { pattern: true, zero: true };
    const fits = fitsCurrency(value, coin) && Number.isSafeInteger(toMinor(value, coin));
    return fits && (value > 0 || kind !== 'positive') ? null : { pattern: true };
  };
}
