/*
 * Checks that `SecretDigitsPipe` masks letters and digits but keeps spaces, and turns null into an
 * empty text.
 */
import { SecretDigitsPipe } from './secret-digits.pipe';

it.each([
  ['ES9121000418450200051332', 'ES******************1332'],
  ['GB29NWBK60161331926819', 'GB****************6819'],
  ['FR14 2004 1010 0505 0001 3M02 606', 'FR** **** **** **** **** ***2 606'],
  [null, ''],
])('shows of %j only the country and the last four characters', (iban, shown) => {
  const pipe = new SecretDigitsPipe();
  expect(pipe.transform(iban)).toBe(shown);
  // Once revealed, a number comes back unchanged.
  expect(pipe.transform(iban, true)).toBe(iban ?? '');
});
