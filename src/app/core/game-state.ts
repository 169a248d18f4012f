import type { GameRecord } from './records';

/** Returns the catalogue key of what stands in place of a game's time, or null if the game takes place as planned. */
export function insteadOfTime({ status }: Pick<GameRecord, 'status'>): string | null {
  if (status === 'deferred') return 'module.games.deferred';
  return status === 'teamNotShowed' ? 'module.games.absent' : null;
}
