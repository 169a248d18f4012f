import type { Currency, Money } from './records';

type Coin = Pick<Currency, 'iso' | 'decimals'>;

/** Amounts travel as whole numbers of minor units and are shown divided back. */
export function toMajor(amount: Money, { decimals }: Pick<Coin, 'decimals'>): number {
  return amount / 10 ** Math.max(decimals, 0);
}

/** Rounds halves away from zero, once, where an amount is typed. */
export function toMinor(value: number, { decimals }: Pick<Coin, 'decimals'>): Money {
  // Shifting the written number keeps 1.005 from becoming 100.49999999999999.
  const [digits, exponent = '0'] = Math.abs(value).toString().split('e');
  return Math.sign(value) * Math.round(Number(`${digits}e${Number(exponent) + Math.max(decimals, 0)}`));
}

export function moneyFormatter(locale: string, iso: string): Intl.NumberFormat {
  return new Intl.NumberFormat(locale, { style: 'currency', currency: iso });
}
