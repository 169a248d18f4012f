/*
 * Checks how member records become public rows, above all which data a member without a first name
 * still shows.
 */
import type { TeamMemberRecord } from '@core/records';
import { coachRow, playerRow } from './public-rows';

const context = { team: { id: '11', clubId: '1' }, position: () => '-', privateName: 'Jugador Privado' };

// Rows are compared with toMatchObject, so each case lists just the fields it is about. A player's
// 0 seasons stays 0, because ?? replaces only null and undefined, but a coach's 0 becomes 1
// through ||.
it.each([
  [
    playerRow,
    { playerOne: { sportsName: 'ANA', number: 0, imageId: '5' } },
    { fullname: 'Jugador Privado', image: { item: 'privateUser', imageId: null }, number: 0, age: null },
  ],
  [
    playerRow,
    { firstName: 'Ana', lastName: 'Ruiz', playerOne: { sportsName: 'Rayo', numberSeasons: 0 } },
    { fullname: 'Rayo', seasons: 0 },
  ],
  [playerRow, { firstName: 'Ana', lastName: null }, { fullname: 'Ana', seasons: null, number: null }],
  [coachRow, { username: 'undefined' }, { fullname: 'Jugador Privado', image: { item: 'privateUser' } }],
  [
    coachRow,
    { firstName: 'Ana', lastName: 'Ruiz', playerOne: { sportsName: 'Rayo' }, coachOne: { numberSeasons: 0 } },
    { fullname: 'Ana Ruiz', seasons: 1 },
  ],
])('builds the public row of member %#', (rowOf, member, row) => {
  expect(rowOf(member as unknown as TeamMemberRecord, context)).toMatchObject(row);
});
