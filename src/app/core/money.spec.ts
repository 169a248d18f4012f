/*
 * Follows amounts from the typed value to minor units, through tax and totals, to the written
 * text. Many rows are exact halves or negative amounts, where plain floating-point arithmetic
 * could give another result.
 */
import {
  chargeOf,
  fitsCurrency,
  moneyFormatter,
  percentText,
  sumOf,
  toMajor,
  toMinor,
  withoutTax,
  withTax,
} from './money';

describe('money', () => {
  // toBe tells -0 from 0, so the row of -0.001 also checks that no negative zero is left.
  // JavaScript writes 1e-7 with an exponent, to which the shift of the decimal point must add.
  it.each([
    [19.99, 2, 1999],
    [8.575, 2, 858],
    [1.005, 2, 101],
    [-1.005, 2, -101],
    [-0.001, 2, 0],
    [1e-7, 2, 0],
    [1234, 0, 1234],
  ])('%s typed with %s decimals is %s', (value, decimals, amount) => {
    expect(toMinor(value, { decimals })).toBe(amount);
  });

  it('is added before it is divided for display', () => {
    expect(toMajor(sumOf([30, -10, -20]), { decimals: 2 })).toBe(0);
    expect(toMajor(1234, { decimals: 2 })).toBe(12.34);
    expect(toMajor(1234, { decimals: 0 })).toBe(1234);
  });

  it.each([
    ['es-ES', '2.945,80 €'],
    ['va-ES', '2.945,80 €'],
    ['pt-PT', '2 945,80 €'],
    ['en-GB', '€2,945.80'],
  ])('separates thousands in %s', (locale, written) => {
    const euro = { iso: 'EUR', decimals: 2 };
    // Intl may write no-break spaces, which become plain ones for the comparison.
    expect(moneyFormatter(locale, euro).format(2945.8).replace(/\s/g, ' ')).toBe(written);
  });

  it.each([
    [2, '1.234,50 COP'],
    [0, '1.235 COP'],
  ])('is written with the %s decimals in which the club counts', (decimals, written) => {
    const peso = { iso: 'COP', decimals };
    expect(moneyFormatter('es-ES', peso).format(1234.5).replace(/\s/g, ' ')).toBe(written);
  });

  it.each([
    [19.99, 2, true],
    [8.575, 2, false],
    [12.5, 0, false],
    [NaN, 2, false],
  ])('%s fits a currency with %s decimals: %s', (value, decimals, fits) => {
    expect(fitsCurrency(value, { decimals })).toBe(fits);
  });

  // 50 at 15 percent is 57.5 and goes up to 58; -50 at 21 percent is -60.5 and goes to -61, the
  // mirror of the income.
  it.each([
    [1000, 21, 1210],
    [99, '21.00', 120],
    [50, 21, 61],
    [-50, 21, -61],
    // Exact halves that floating point computes just below the half.
    [50, 15, 58],
    [500, '0.1', 501],
    [1000, '5,5', 1055],
    [1998.9999999999998, null, 1999],
  ])('%s at %s percent is charged as %s', (price, percent, amount) => {
    expect(withTax(price, percent)).toBe(amount);
  });

  it('takes the tax out of an income and of an expense alike', () => {
    expect([10000, -10000, 0].map((amount) => withoutTax(amount, '21'))).toEqual([8264, -8264, 0]);
  });

  it('writes tax rates with the decimal mark of the locale', () => {
    expect([percentText('21.50', 'es-ES'), percentText(21.5, 'en-GB'), percentText(21, 'es-ES')]).toEqual([
      '21,5%',
      '21.5%',
      '21%',
    ]);
  });

  it('totals the dues as they are charged', () => {
    // 99 with 21 percent is 119.79, charged as 120. Three of those are 360, whereas taxing 297 at
    // once would give 359.
    expect(chargeOf(99, 21, 3)).toEqual({ dues: 3, amount: 120, total: 360 });
  });
});
