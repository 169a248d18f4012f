import { compactPhone, isPhone, phoneDigits } from './phones';

it.each([
  ['0171/123 45 67', '01711234567', true, true],
  ['(960) 12-34.56 7', '9601234567', true, true],
  ['+44 (0)20 7946 0958', '00442079460958', false, true],
  ['112', '112', false, false],
  ['+34 112', '0034112', false, false],
  ['\u202a600\u00a0123\u2011456\u202c', '600123456', true, true],
  ['\u202a+44 (0)20 7946 0958\u202c', '00442079460958', false, true],
  ['   ', null, true, true],
  ['600 123 456 madre', '600123456madre', false, false],
])('reads the telephone number "%s"', (typed, sent, hasOnlyDigits, isTaken) => {
  expect(compactPhone(typed)).toBe(sent);
  expect([phoneDigits.test(typed), isPhone(typed)]).toEqual([hasOnlyDigits, isTaken]);
});
