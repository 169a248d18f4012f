import { yearsBetween } from '../app/core/days/dates';
import { publicBody } from './public-person';

it("leaves a player's age in a response, and no other private data", () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 10) });
  const players = ['2014-03-09', '2014-03-10', '2014-03-11', '2012-02-29T00:00:00.000Z', null].map((birthdate) => ({
    ...{ firstName: 'Leo', email: 'leo@example.org', userClub: [{ phone1: '600' }], civilState: 'SINGLE' },
    birthdate,
  }));
  const contact = { email: 'club@example.org' };
  const shown = publicBody('/clubs/1/teams/2', { contact, players }) as { contact: object; players: typeof players };
  expect(shown.contact).toEqual({ email: 'club@example.org' });
  const ages = shown.players.map(({ birthdate }) => birthdate && yearsBetween(birthdate, '2026-03-10'));
  expect(ages).toEqual([12, 12, 11, 14, null]);
  expect(JSON.stringify(shown.players)).not.toMatch(/-03-|-02-|example|600|SINGLE/);
});
