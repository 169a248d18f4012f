import { changedFields, withChanges } from './changes';

const before = { title: 'Cena', text: '<p>A las 9</p>', tags: ['a'], place: null as string | null };

it('sends only what the user has changed', () => {
  expect(changedFields(before, { ...before, title: 'Cena de gala', tags: ['a'], place: null })).toEqual({
    title: 'Cena de gala',
  });
});

it('keeps what somebody else has changed in a record that is replaced whole', () => {
  const present = { ...before, text: '<p>A las 10</p>', place: 'Sede' };
  expect(withChanges(present, before, { ...before, tags: ['a', 'b'] })).toEqual({ ...present, tags: ['a', 'b'] });
});
