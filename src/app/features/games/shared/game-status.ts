import type { GameRecord, GameStatus } from '@core/records';

export const gameStatuses: readonly GameStatus[] = ['pending', 'playing', 'finished', 'deferred', 'teamNotShowed'];

/** Returns the catalogue key of the status's name, or "" for an unknown status. */
export function gameStatusKey(status: GameStatus | null): string {
  if (!status || !gameStatuses.includes(status)) return '';
  return `module.games.${status === 'teamNotShowed' ? 'absent' : status}`;
}

export const hasScores = (status: GameStatus | null): boolean => status === 'playing' || status === 'finished';

/** Returns the score for a table cell, such as "3 - 1", or "-" if the game has none. */
export function resultOf(game: Pick<GameRecord, 'status' | 'localScore' | 'visitorScore'>): string {
  const { status, localScore, visitorScore } = game;
  if (status === 'pending' || status === 'deferred' || (localScore ?? visitorScore ?? null) === null) return '-';
  return `${localScore ?? ''} - ${visitorScore ?? ''}`;
}
