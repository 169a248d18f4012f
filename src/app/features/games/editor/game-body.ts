import { instantAt } from '@core/days/dates';
import type { Day, GameBody, GameStatus, Id } from '@core/records';
import { hasScores } from '../shared/game-status';

export type AbsentSide = 'local' | 'visitor' | 'both';

/** A status and what belongs to it. Whoever changes one of these means all of them. */
export interface GameResult {
  status: GameStatus;
  localScore?: string;
  visitorScore?: string;
  notShowed?: AbsentSide | null;
}

/** What the editor holds. Numbers are the texts that were typed. */
export interface GameEntry {
  result: GameResult;
  date: Day;
  time?: string;
  localTeamId?: Id | null;
  visitorTeamId?: Id | null;
  round?: string;
  statistics?: string;
  stadiumId?: Id | null;
}

/** Returns the body that saves a game. Only a new game has a `place`: an edit cannot move it to another group. */
export function gameBody(entry: GameEntry, place?: { organizationId: Id; groupId: Id }): GameBody {
  const { result, localTeamId, visitorTeamId, round, stadiumId } = entry;
  const { status, notShowed } = result;
  return {
    ...place,
    ...(localTeamId && visitorTeamId && { localTeamId, visitorTeamId }),
    status,
    ...(hasScores(status) && {
      localScore: Number(result.localScore ?? ''),
      visitorScore: Number(result.visitorScore ?? ''),
    }),
    ...(status === 'teamNotShowed' && {
      localNotShowed: notShowed !== 'visitor',
      visitorNotShowed: notShowed !== 'local',
    }),
    date: instantAt(entry.date, entry.time?.trim() || '00:00'),
    ...(round?.trim() && { round: Number(round) }),
    statistics: entry.statistics?.trim() || null,
    ...(stadiumId && { stadiumId: Number(stadiumId) }),
  };
}
