import type { Id, SeasonRecord } from '../records';

type Season = Pick<SeasonRecord, 'id' | 'start' | 'end'>;

/** Returns the first season that includes the current time. The end is exclusive. */
export function runningSeason<T extends Season>(seasons: readonly T[], now = Date.now()): T | undefined {
  return seasons.find(({ start, end }) => Date.parse(start) <= now && now < Date.parse(end));
}

const byStart = <T extends Season>(seasons: readonly T[]): T[] =>
  seasons.toSorted((a, b) => Date.parse(a.start) - Date.parse(b.start));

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

/**
 * Returns the seasons whose teams people call their own: the running one, and in the summer the former and the next one,
 * because new teams train before their season begins.
 */
export function ownSeasons<T extends Season>(seasons: readonly T[], now = Date.now()): T[] {
  const shown = seasonToShow(seasons, null, now);
  const next = runningSeason(seasons, now) ? undefined : byStart(seasons).find(({ start }) => Date.parse(start) > now);
  return [...new Set([shown, next])].filter((season) => season !== undefined);
}
