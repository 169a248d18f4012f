/*
 * Checks for each typed text both what is sent and whether it is taken.
 */
import { compactPhone, isPhone } from './phones';

// "+34 112" becomes 0034112, whose seven digits fall short of the nine required. Blanks give null,
// which counts as an empty field.
it.each([
  ['0171/123 45 67', '01711234567', true],
  ['(960) 12-34.56 7', '9601234567', true],
  ['+44 (0)20 7946 0958', '00442079460958', true],
  ['112', '112', false],
  ['+34 112', '0034112', false],
  ['\u202a600\u00a0123\u2011456\u202c', '600123456', true],
  ['\u202a+44 (0)20 7946 0958\u202c', '00442079460958', true],
  ['   ', null, true],
  ['600 123 456 madre', '600123456madre', false],
])('reads the telephone number "%s"', (typed, sent, isTaken) => {
  expect(compactPhone(typed)).toBe(sent);
  expect(isPhone(typed)).toBe(isTaken);
});
