/*
 * Tables of games check which scores, state text and loser follow from a game's status and scores,
 * and what a list adds for a game without a time.
 */
import { loserOf, scoresOf, stateInList, stateOf } from './game-state';

// Scores count only in a finished or running game, so the deferred 2-1 shows none.
it.each([
  ['pending', null, null, null, null],
  ['playing', 39, 33, [39, 33], 'module.games.playing'],
  ['playing', null, null, null, 'module.games.playing'],
  ['finished', 0, 0, [0, 0], null],
  ['finished', null, null, null, 'module.games.finished'],
  ['deferred', 2, 1, null, 'module.games.deferred'],
  ['teamNotShowed', null, null, null, 'module.games.absent'],
] as const)('a %s game with %s and %s shows %j and %s', (status, localScore, visitorScore, scores, state) => {
  const game = { status, localScore, visitorScore };
  expect(scoresOf(game)).toEqual(scores);
  expect(stateOf(game)).toBe(state);
});

// A single missing score counts as 0: 2 against null is 2-0, so the visitors, 1, have lost.
it.each([
  ['finished', 59, 63, 0],
  ['finished', 2, null, 1],
  ['finished', 3, 3, null],
  ['finished', null, null, null],
  ['playing', 39, 33, null],
] as const)('a %s game with %s and %s has as its loser: %s', (status, localScore, visitorScore, loser) => {
  expect(loserOf({ status, localScore, visitorScore })).toBe(loser);
});

// The date at 23:00 UTC is taken as one without a time. A known score, or a status with its own
// text, leaves that notice out.
it.each([
  ['pending', '2024-03-04T23:00:00.000Z', null, 'module.games.no_time'],
  ['pending', '2024-03-04T17:30:00.000Z', null, null],
  ['pending', '2024-03-04T23:00:00.000Z', 2, null],
  ['playing', '2024-03-04T23:00:00.000Z', null, 'module.games.playing'],
] as const)('a list says of a %s game of %s with the score %s: %s', (status, date, score, state) => {
  expect(stateInList({ status, date, localScore: score, visitorScore: score })).toBe(state);
});
