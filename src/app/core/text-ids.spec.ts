/*
 * Feeds sample answers to `withTextIds` and compares the whole result, both for values that must
 * become texts and for those that must stay as they are.
 */
import { withTextIds } from './text-ids';

it.each<[string, unknown, unknown]>([
  ['a record and its links', { id: 7, teamId: 12, user_id: -1 }, { id: '7', teamId: '12', user_id: '-1' }],
  ['records at any depth', { rows: [{ team: { clubId: 1 } }] }, { rows: [{ team: { clubId: '1' } }] }],
  ['lists of ids', { userId: [3, '4'], sections: [101] }, { userId: ['3', '4'], sections: ['101'] }],
  ['a bare list of ids', [5, 6], ['5', '6']],
  ['the taxes of prices', { data: [{ tax: 3, value: 1999 }] }, { data: [{ tax: '3', value: 1999 }] }],
])('makes the ids of %s texts', (_name, answer, expected) => {
  expect(withTextIds(answer)).toEqual(expected);
});

// U+202E goes from `firstName`, whose key ends in "name", but stays in `text`.
it('keeps a sign in a name from reversing what stands beside it', () => {
  const text = 'Hola \u202Eana';
  const person = { firstName: '\u202EAna', lastName: 'Gil', text };
  expect(withTextIds({ rows: [person] })).toEqual({ rows: [{ firstName: 'Ana', lastName: 'Gil', text }] });
});

// `teams: 12` is a count, since that name marks ids only inside a list, and the digits in
// `1119__4__teamId` keep it from matching.
it.each<[string, unknown]>([
  ['amounts, counts and years', { value: 1999, paid: 2, teams: 12, dates: [{ min: 2012 }], days: [1, 2] }],
  ['the answers to a club’s own questions', { Ficha: { '1119__3__Federation_id': 5, '1119__4__teamId': [2, 0] } }],
  ['a flattened answer', { Ficha_1119__3__Federation_id: 5 }],
  ['texts, missing values and the 0 of no record', { id: '7', teamId: null, parentId: 0, title: '12' }],
  ['an answer that is no record', 3],
])('leaves %s alone', (_name, answer) => {
  // The function changes its argument, so without the clone the answer would be compared with
  // itself.
  expect(withTextIds(structuredClone(answer))).toEqual(answer);
});
