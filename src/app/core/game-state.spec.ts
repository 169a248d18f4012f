import { scoresOf, stateOf } from './game-state';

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
