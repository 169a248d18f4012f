import type { Currency, Money } from './records';

/**
 * Amounts are whole numbers of minor units: 19.99 € is 1999. They are rounded once, halves up; an expense is rounded like
 * the income of the same size, so that a refund cancels its charge exactly. Each due is rounded with its tax, and a total is
 * the sum of what is charged. People type amounts into `<input appTypedAmount>`.
 */

type Coin = Pick<Currency, 'decimals'>;

/** A tax rate in percent. The API sends it as a number or as a text; no rate means no tax. */
export type Percent = number | string | null | undefined;

/** What a payment costs, tax included. */
export interface Charge {
  dues: number;
  /** One due, as it is charged. */
  amount: Money;
  total: Money;
}

/** Rates are computed in millionths, which keeps four decimals of a percentage. */
const wholeRate = 1_000_000n;

/** For display and for form fields only: add amounts before dividing them. */
export function toMajor(amount: Money, { decimals }: Coin): number {
  return amount / 10 ** Math.max(decimals, 0);
}

/** Converts a typed amount: 8.575 is 858. */
export function toMinor(value: number, { decimals }: Coin): Money {
  // Adding 0 turns -0, which is formatted as "-0,00", into 0.
  return Math.sign(value) * Math.round(shift(Math.abs(value), Math.max(decimals, 0))) + 0;
}

/** Whether a typed amount has no more decimals than the currency. */
export function fitsCurrency(value: number, { decimals }: Coin): boolean {
  return Number.isInteger(shift(value, Math.max(decimals, 0)));
}

export function sumOf(amounts: readonly Money[]): Money {
  return amounts.reduce((sum, amount) => sum + amount, 0);
}

export function percentOf(percent: Percent): number {
  return parseFloat(String(percent).replace(',', '.')) || 0;
}

/** Writes a tax rate as the locale writes numbers: "21,5%". */
export function percentText(percent: Percent, locale: string): string {
  return `${numberFormatter(locale, { maximumFractionDigits: 4 }).format(percentOf(percent))}%`;
}

/** Returns what is charged for a price before tax. */
export function withTax(price: Money, percent: Percent): Money {
  return scale(price, wholeRate + rateOf(percent), wholeRate);
}

/** Returns the part of a charged amount that is not tax. */
export function withoutTax(amount: Money, percent: Percent): Money {
  return scale(amount, wholeRate, wholeRate + rateOf(percent));
}

/** Each due is rounded with its tax, and the total adds what is charged: three dues of 0.99 at 21 % are 3.60. */
export function chargeOf(price: Money, percent: Percent, dues = 1): Charge {
  const amount = withTax(price, percent);
  return { dues, amount, total: amount * dues };
}

/**
 * The locales by which numbers are written for a catalogue's code. Chrome has no data for Basque, Galician or Nynorsk,
 * and nobody has any for the Valencian code; the device's own language must not stand in for them.
 */
export function numberLocales(locale: string): string[] {
  return [locale.replace(/^nn\b/, 'nb'), 'es-ES'];
}

/** Separates thousands from 1,000 on. Spanish and Portuguese would otherwise write "2945,80". */
export function numberFormatter(locale: string, options?: Intl.NumberFormatOptions): Intl.NumberFormat {
  return new Intl.NumberFormat(numberLocales(locale), { useGrouping: 'always', ...options });
}

/**
 * Shows all decimals in which the club counts. Left to itself, a browser may know the currency without them: it would
 * write 1234.50 Colombian pesos as 1235, and sums would differ from their lines.
 */
export function moneyFormatter(locale: string, { iso, decimals }: Coin & { iso: string }): Intl.NumberFormat {
  const digits = Math.max(decimals, 0);
  const fractionDigits = { minimumFractionDigits: digits, maximumFractionDigits: digits };
  return numberFormatter(locale, { style: 'currency', currency: iso, ...fractionDigits });
}

/** Moves the decimal point in the written number. Multiplying would turn 1.005 into 100.49999999999999. */
function shift(value: number, places: number): number {
  const [digits, exponent = '0'] = value.toString().split('e');
  return Number(`${digits}e${Number(exponent) + places}`);
}

function rateOf(percent: Percent): bigint {
  return BigInt(Math.round(shift(percentOf(percent), 4)));
}

/** Multiplies by a fraction in integers, so that an exact half is recognised as one. */
function scale(amount: Money, numerator: bigint, denominator: bigint): Money {
  // Older records may hold a fraction of a minor unit, such as 1998.9999999999998.
  const size = BigInt(Math.round(Math.abs(amount)));
  const rounded = (2n * size * numerator + denominator) / (2n * denominator);
  return Number(amount < 0 ? -rounded : rounded);
}
