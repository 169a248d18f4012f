/*
 * Pins down which games each tab lists, how scores and state combine into the result text, and
 * which team gets the mark for not showing up. The games are small partial records cast to the
 * full type, with only the fields that these tests need.
 */
import type { GameRecord } from '@core/records';
import { gamesOfTab, generateRowGame } from './competition-game-row';

/**
 * The two teams carry their club id in different places, so the tab test covers both shapes.
 */
const own = { clubId: '1', teamClub: { clubId: '1' } };
const rival = { club: { id: '9' } };
const game = (id: string, localTeam: object, visitorTeam: object, more = {}) =>
  ({ id, date: '2026-03-07T17:30:00.000Z', localTeam, visitorTeam, ...more }) as GameRecord;

describe('the games of a competition list', () => {
  // The third game has a visitor without a club, so it must be missing even from the tab 'all'.
  const games = [game('home', own, rival), game('away', rival, { club: { id: '1' } }), game('no club', own, {})];

  it.each([
    ['all', ['home', 'away']],
    ['local', ['home']],
    ['visitor', ['away']],
  ] as const)('tab %s lists %j', (tab, ids) => {
    expect(gamesOfTab(games, tab, '1').map(({ id }) => id)).toEqual(ids);
  });

  // A pending game reads "-" although it has scores, and a running game without scores shows its
  // state with no separator in front.
  it.each([
    ['pending', 2, 1, '-'],
    ['finished', 3, 0, '3 - 0'],
    ['playing', null, null, 'module.games.playing'],
    ['playing', 39, 33, '39 - 33 · module.games.playing'],
    ['deferred', 2, 1, 'module.games.deferred'],
  ])('a %s game with %s and %s reads "%s"', (status, localScore, visitorScore, result) => {
    const scored = game('1', own, rival, { status, localScore, visitorScore });
    expect(
      generateRowGame(
        scored,
        () => '',
        (key) => key,
      ).result,
    ).toBe(result);
  });

  it('tell which team has not shown up', () => {
    // Only the visitor is flagged, so the mark must follow that name alone. The name stub tells
    // the teams apart by object identity.
    const unplayed = game('1', own, rival, { status: 'teamNotShowed', visitorNotShowed: true });
    const row = generateRowGame(
      unplayed,
      (team) => (team === unplayed.localTeam ? 'Valmarín' : 'Marenosa'),
      () => 'NP',
    );
    expect(row).toMatchObject({ localTeam: 'Valmarín', visitorTeam: 'Marenosa (NP)' });
  });
});
