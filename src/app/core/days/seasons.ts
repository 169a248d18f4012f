import type { Day, Id, SeasonRecord } from '../records';
import { addDays } from './dates';

/**
 * Which season somebody means now. Seasons may leave out the summer, or follow each other at New Year. Their end is
 * exclusive. Whatever lets somebody choose from the teams of two seasons names their season.
 */

type Season = Pick<SeasonRecord, 'id' | 'start' | 'end'>;

/** Returns the first season that includes the current time. */
export function runningSeason<T extends Season>(seasons: readonly T[], now = Date.now()): T | undefined {
  return seasons.find(({ start, end }) => Date.parse(start) <= now && now < Date.parse(end));
}

const byStart = <T extends Season>(seasons: readonly T[]): T[] =>
  seasons.toSorted((a, b) => Date.parse(a.start) - Date.parse(b.start));

export const hasEnded = ({ end }: Pick<Season, 'end'>, now = Date.now()): boolean => Date.parse(end) <= now;

const nextSeason = <T extends Season>(seasons: readonly T[], now: number): T | undefined =>
  byStart(seasons).find(({ start }) => Date.parse(start) > now);

/**
 * Returns the season that a screen opens on: the preferred one if it is listed, else the running one. In the summer,
 * when none is running, it is the one that began last, and before a club's first season the one that begins first.
 */
export function seasonToShow<T extends Season>(
  seasons: readonly T[],
  preferred?: Id | null,
  now = Date.now(),
): T | undefined {
  const ordered = byStart(seasons);
  return (
    seasons.find(({ id }) => id === preferred) ??
    runningSeason(seasons, now) ??
    ordered.findLast(({ start }) => Date.parse(start) <= now) ??
    ordered.at(0)
  );
}

/** Returns the season of something new. In the summer that is the next one: nothing begins in a season that has ended. */
export function seasonToStart<T extends Season>(
  seasons: readonly T[],
  preferred?: Id | null,
  now = Date.now(),
): T | undefined {
  const wanted = seasons.find((season) => season.id === preferred && !hasEnded(season, now));
  return wanted ?? runningSeason(seasons, now) ?? nextSeason(seasons, now);
}

/** In its last month, a season overlaps with the next one: clubs have new teams by then. */
const overlap = 31 * 24 * 3_600_000;

export const isEnding = ({ end }: Pick<Season, 'end'>, now: number): boolean => Date.parse(end) - now <= overlap;

/** Whether it is the time of year when clubs make the registrations of a season from those of the former one. */
export const isRenewed = (season: Pick<Season, 'start' | 'end'>, now = Date.now()): boolean =>
  now < Date.parse(season.start) + overlap || isEnding(season, now);

/**
 * Returns the seasons whose teams people call their own: the running one, and from its last month on the next one, too. In
 * the summer they are the former and the next one.
 */
export function ownSeasons<T extends Season>(seasons: readonly T[], now = Date.now()): T[] {
  const shown = seasonToShow(seasons, null, now);
  const next = shown && isEnding(shown, now) ? nextSeason(seasons, now) : undefined;
  return [...new Set([shown, next])].filter((season) => season !== undefined);
}

/** Returns the day on which the season before this one ended. What lies earlier belongs to another season. */
export function endOfFormerSeason(seasons: readonly Season[], { start }: Pick<Season, 'start'>): Day | undefined {
  const former = byStart(seasons).findLast((season) => Date.parse(season.start) < Date.parse(start));
  return former && addDays(former.end.slice(0, 10), -1);
}
