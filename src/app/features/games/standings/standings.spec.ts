/*
 * Checks the numbering of rows and the order of ties, using stubs that hold only the fields the
 * two functions read.
 */
import { leagueRows, orderedTies } from './standings';
import type { StandingsResponse } from './standings';

describe('standings', () => {
  it('leaves out a row without a team, but counts its position', () => {
    const response = { standings: [{ team: {} }, { team: null }, { team: {} }] } as unknown as StandingsResponse;
    expect(leagueRows(response).map(({ teamPosition }) => teamPosition)).toEqual([1, 3]);
  });

  // With C viewed, both CD and AC match, and AC leads because it comes later in the response. With
  // D and C viewed, only CD has both.
  it.each([
    [[], 'AB CD AC'],
    [['D', 'C'], 'CD AB AC'],
    [['C'], 'AC CD AB'],
  ])('puts the ties of %j first', (viewed, expected) => {
    const tie = ([one, other]: string) => ({ team1: { teamId: one }, team2: { teamId: other } });
    const response = { x: tie('AB'), y: tie('CD'), z: tie('AC') } as unknown as StandingsResponse;
    const pairs = orderedTies(response, viewed).map(({ team1, team2 }) => team1.teamId + team2.teamId);
    expect(pairs.join(' ')).toBe(expected);
  });
});
