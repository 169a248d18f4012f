import { anyPhone, compactPhone, phoneDigits } from './phones';

it.each([
  ['0171/123 45 67', '01711234567', true, true],
  ['(960) 12-34.56 7', '9601234567', true, true],
  ['+44 (0)20 7946 0958', '00442079460958', false, true],
  ['112', '112', false, true],
  ['\u202a600\u00a0123\u2011456\u202c', '600123456', true, true],
  ['\u202a+44 (0)20 7946 0958\u202c', '00442079460958', false, true],
  ['   ', null, true, true],
  ['600 123 456 madre', '600123456madre', false, false],
])('reads the telephone number "%s"', (typed, sent, hasUsualLength, isPhone) => {
  expect(compactPhone(typed)).toBe(sent);
  expect([phoneDigits.test(typed), anyPhone.test(typed)]).toEqual([hasUsualLength, isPhone]);
});
