import { inject } from '@angular/core';
import { fitsCurrency, numberLocales } from '@core/money';
import { ClubsService } from '@core/services/clubs.service';
import type { Coin } from '@core/services/clubs.service';
import { withColon } from '@shared/text/label.pipe';

export type DecimalMark = ',' | '.';

/** Returns the decimal mark with which the club's amounts are shown. */
export function injectDecimalMark(): DecimalMark {
  return (1.5).toLocaleString(numberLocales(inject(ClubsService).getLocale())).includes(',') ? ',' : '.';
}

/** Writes an amount in major units for a field, without marks for thousands. */
export function amountText(value: number, mark: DecimalMark): string {
  return String(value).replace('.', mark);
}

/** Writes a measure for reading, such as "62,5 kg". */
export const measureText = (value: number, unit: string, mark: DecimalMark): string =>
  `${amountText(value, mark)} ${unit}`;

/**
 * Returns what a typed amount can mean, in major units: nothing for a text that is no amount, and two readings where a
 * guess could be wrong a thousandfold, as with "1.500". Both marks are accepted for decimals, because a keypad offers
 * only one of them.
 */
export function readingsOf(typed: string, mark: DecimalMark): number[] {
  const text = withoutSpacing(typed);
  const asDecimal = /^[+-]?(\d+[.,]?\d*|[.,]\d+)$/.test(text) ? [Number(text.replace(',', '.'))] : [];
  const grouped = /^([+-]?0*[1-9]\d{0,2}([.,])\d{3}(?:\2\d{3})*)(?:(?!\2)[.,](\d*))?$/.exec(text);
  if (!grouped) return asDecimal;

  const [, whole, groupMark, fraction = ''] = grouped;
  // Three digits after the club's own mark are decimals, but nobody ends those with a needless zero.
  if (asDecimal.length && groupMark === mark && !text.endsWith('0')) return asDecimal;
  return [Number(`${whole.replaceAll(groupMark, '')}.${fraction}`), ...asDecimal];
}

/** Drops the club's currency sign, which an amount that is copied from a list carries. */
export function withoutSign(typed: string, { symbol, iso }: Coin): string {
  const text = typed.trim();
  const unsigned = text.replace(/^[-−–]/, '');
  const sign = [symbol, iso].find((one) => one && (unsigned.startsWith(one) || text.endsWith(one)));
  return sign ? text.replace(sign, '').trim() : text;
}

/** Reads an amount of money, which has no more decimals than the currency: "1.500" yen are 1500, and "12,345" € nothing. */
export const readingsIn = (coin: Coin, typed: string, mark: DecimalMark): number[] =>
  readingsOf(withoutSign(typed, coin), mark).filter((value) => fitsCurrency(value, coin));

/** Returns a message for a text that cannot be accepted, or "". For an ambiguous one it offers both readings. */
export function problemOf(
  typed: string,
  readings: readonly number[],
  mark: DecimalMark,
  invalid: string,
  language: string | null,
): string {
  if (!typed.trim() || readings.length === 1) return '';
  const choices = readings.map((value) => amountText(value, mark)).join(' / ');
  return choices ? `${withColon(invalid, language)} ${choices}` : `${invalid}.`;
}

/**
 * Drops the blanks and apostrophes that separate thousands, as in "1 500" and "1'500". Any other one stays and makes
 * the text unreadable: "12 50" and the Spanish "12'50" do not mean 1250.
 */
function withoutSpacing(typed: string): string {
  return typed
    .trim()
    .replace(/^[−–]/, '-')
    .replace(/^([+-])\s+/, '$1')
    .replace(/^[+-]?\d{1,3}([\s'’]\d{3})+(?!\d)/, (whole) => whole.replace(/[\s'’]/g, ''));
}
