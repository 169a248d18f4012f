import { instantAt, playedOn, timeOf } from '@core/days/dates';
import type { Day, GameBody, GameRecord, GameStatus, Id, Instant } from '@core/records';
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
export function gameBody(
  entry: GameEntry,
  place?: { organizationId: Id; groupId: Id } | null,
  present?: Pick<GameRecord, 'date'>,
): GameBody {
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
    date: startOf(entry, present),
    ...(round?.trim() && { round: Number(round) }),
    statistics: entry.statistics?.trim() || null,
    ...(stadiumId && { stadiumId: Number(stadiumId) }),
  };
}

/** Returns the day and the time of a stored game, which is empty while it is open. */
export function dateEntryOf(date: Instant): Required<Pick<GameEntry, 'date' | 'time'>> {
  const { day, isTimed } = playedOn(date);
  return { date: day, time: isTimed ? timeOf(date) : '' };
}

function startOf({ date, time = '' }: GameEntry, present?: Pick<GameRecord, 'date'>): Instant {
  const stored = present && dateEntryOf(present.date);
  // Whoever enters only a result in another zone must not move the game to another midnight.
  if (stored?.date === date && stored.time === time.trim()) return present!.date;
  const start = instantAt(date, time.trim() || '00:00');
  const isMistakable = !!time.trim() && timeOf(start) !== '00:00' && !playedOn(start).isTimed;
  // A second later it is no midnight anywhere.
  return isMistakable ? new Date(Date.parse(start) + 1000).toISOString() : start;
}
