/*
 * Passes made-up responses through publicBody and compares what is left of them. The function
 * changes the records it is given, so the expected values are written out or built anew.
 */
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
  // Birthdays the day before, on and after the faked today tell the ages apart. The third becomes
  // 2014-09-01: 183 days back is September 2025, less 11 years.
  expect(ages).toEqual([12, 12, 11, 14, null]);
  expect(JSON.stringify(shown.players)).not.toMatch(/-03-|-02-|example|600|SINGLE/);
});

it('leaves out the private data of people without a name, and the token of a social account', () => {
  const [email, gender] = ['a@example.org', 'male'];
  // The team has none of the fields that mark a person, so its own gender stays, while dataPrivacy
  // alone marks the last player.
  const team = {
    gender,
    players: [
      { lastName: 'Roca', email },
      { username: 'undefined', gender },
      { id: '1', dataPrivacy: true, email },
    ],
  };
  expect(publicBody('/clubs/1/teams/2', team)).toEqual({
    gender,
    players: [{ lastName: 'Roca' }, { username: 'undefined' }, { id: '1', dataPrivacy: true }],
  });
  const club = (twitterToken: string | null) => ({ clubConfig: { twitterToken } });
  expect(publicBody('/club', [club('secret'), club(null)])).toEqual([club('linked'), club(null)]);
});
