/*
 * Checks that changes are found by content: a copied array with equal entries is no change, and an
 * empty string, null and a left-out key are the same, while false and a left-out key differ.
 */
import { changedFields, isSame } from './changes';

const before = { title: 'Cena', text: '<p>A las 9</p>', tags: ['a'], place: null as string | null };

it('sends only what the user has changed', () => {
  expect(changedFields(before, { ...before, title: 'Cena de gala', tags: ['a'], place: null })).toEqual({
    title: 'Cena de gala',
  });
});

it.each([
  ['', null, true],
  [[{ id: '1', text: '' }], [{ id: '1', text: null }], true],
  [[{ id: '1', text: '' }], [{ id: '1' }], true],
  [[{ id: '1', text: 'a' }], [{ id: '1' }], false],
  [{ isOn: false }, {}, false],
])('takes %j and %j for the same: %j', (one, other, expected) => {
  expect(isSame(one, other)).toBe(expected);
});
