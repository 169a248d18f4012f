import type { TranslateService } from '@ngx-translate/core';
import type { GameRecord, GameStatus, TeamRecord } from '@core/records';

/** Each key is written in full, so that visitors do not load all texts about games. */
const names = new Map<GameStatus, string>([
  ['pending', 'module.games.pending'],
  ['playing', 'module.games.playing'],
  ['finished', 'module.games.finished'],
  ['deferred', 'module.games.deferred'],
  ['teamNotShowed', 'module.games.absent'],
]);
export const gameStatuses: readonly GameStatus[] = [...names.keys()];

/** Returns the catalogue key of the status's name, or "" for an unknown status. */
export const gameStatusKey = (status: GameStatus | null): string => (status && names.get(status)) ?? '';

export const hasScores = (status: GameStatus | null): boolean => status === 'playing' || status === 'finished';

/** Returns the score for a table cell, such as "3 - 1", or "-" if the game has none. */
export function resultOf(game: Pick<GameRecord, 'status' | 'localScore' | 'visitorScore'>): string {
  const { status, localScore, visitorScore } = game;
  if (status === 'pending' || status === 'deferred' || (localScore ?? visitorScore ?? null) === null) return '-';
  return `${localScore ?? ''} - ${visitorScore ?? ''}`;
}

/** Returns what a question says of a result, such as "Finished (3 - 1)". */
export function resultInWords(
  result: { status: GameStatus; localScore?: number | string | null; visitorScore?: number | string | null },
  translate: TranslateService,
  absentSide = '',
): string {
  const { status, localScore, visitorScore } = result;
  const detail = hasScores(status) ? `${localScore ?? ''} - ${visitorScore ?? ''}` : absentSide;
  return `${translate.instant(gameStatusKey(status))}${detail && ` (${detail})`}`;
}

/** Returns the names of both teams for a table, where the status does not tell which of them has not shown up. */
export function sidesOf(
  game: Pick<GameRecord, 'localTeam' | 'visitorTeam' | 'localNotShowed' | 'visitorNotShowed'>,
  nameOf: (team: TeamRecord) => string | undefined,
  textOf: (key: string) => string,
) {
  const marked = (team: TeamRecord, isAbsent: boolean) =>
    isAbsent ? `${nameOf(team)} (${textOf('module.games.absent_abv')})` : nameOf(team);
  return {
    localTeam: marked(game.localTeam, game.localNotShowed),
    visitorTeam: marked(game.visitorTeam, game.visitorNotShowed),
  };
}
