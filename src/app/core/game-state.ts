import { playedOn } from './days/dates';
import type { GameRecord } from './records';

/** Returns the catalogue key of what stands in place of a game's time, or null if the game takes place as planned. */
export function insteadOfTime({ status }: Pick<GameRecord, 'status'>): string | null {
  if (status === 'deferred') return 'module.games.deferred';
  return status === 'teamNotShowed' ? 'module.games.absent' : null;
}

type Scored = Pick<GameRecord, 'status' | 'localScore' | 'visitorScore'>;

/** Returns both scores of a game that is finished or in play, or null while there are none. */
export function scoresOf({ status, localScore, visitorScore }: Scored): [number, number] | null {
  if ((status !== 'finished' && status !== 'playing') || (localScore ?? visitorScore ?? null) === null) return null;
  return [localScore ?? 0, visitorScore ?? 0];
}

/** Returns which side has lost a finished game: 0 for the home team, 1 for the visitors, or null after a draw. */
export function loserOf(game: Scored): 0 | 1 | null {
  const [local, visitor] = scoresOf(game) ?? [0, 0];
  if (game.status !== 'finished' || local === visitor) return null;
  return local < visitor ? 0 : 1;
}

/** Returns the catalogue key of what must be said beside a game's score or time, or null if they say it all. */
export function stateOf(game: Scored): string | null {
  // Without this, the score of a running game reads like its result.
  if (game.status === 'playing') return 'module.games.playing';
  if (game.status === 'finished' && !scoresOf(game)) return 'module.games.finished';
  return insteadOfTime(game);
}

/** Returns the same for a list, where a game to come shows its time: one without a time must say so. */
export function stateInList(game: Scored & Pick<GameRecord, 'date'>): string | null {
  const isAhead = game.status === 'pending' && (game.localScore ?? game.visitorScore ?? null) === null;
  return stateOf(game) ?? (isAhead && !playedOn(game.date).isTimed ? 'module.games.no_time' : null);
}
