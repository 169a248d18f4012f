import { changedFields } from './changes';

const before = { title: 'Cena', text: '<p>A las 9</p>', tags: ['a'], place: null as string | null };

it('sends only what the user has changed', () => {
  expect(changedFields(before, { ...before, title: 'Cena de gala', tags: ['a'], place: null })).toEqual({
    title: 'Cena de gala',
  });
});
