import type { CompetitionGroupRecord, CompetitionPhaseRecord, Id } from '@core/records';

/** Returns the list with one item moved and all renumbered from 1, or null if nothing would move. */
export function reordered<T extends { order: number }>(items: readonly T[], from: number, to: number): T[] | null {
  if (from === to || to < 0 || to >= items.length) return null;
  const moved = [...items];
  moved.splice(to, 0, ...moved.splice(from, 1));
  return moved.map((item, index) => ({ ...item, order: index + 1 }));
}

/**
 * Returns the stored records in the order on screen, renumbered from 1. Those that somebody else has added meanwhile come
 * last.
 */
export function inOrderOf<T extends { id: Id; order: number }>(
  stored: readonly T[],
  shown: readonly { id: Id }[],
): T[] {
  const places = new Map(shown.map(({ id }, place) => [id, place]));
  const placeOf = ({ id }: T) => places.get(id) ?? shown.length;
  return stored
    .toSorted((one, other) => placeOf(one) - placeOf(other))
    .map((record, index) => ({ ...record, order: index + 1 }));
}

const notSent = ['createdAt', 'updatedAt', 'deletedAt', 'scraperName'];

const without = <T extends object>(record: T, fields: string[]) =>
  Object.fromEntries(Object.entries(record).filter(([field]) => !fields.includes(field))) as Partial<T>;

export const phaseOrderBody = (phases: readonly CompetitionPhaseRecord[]) =>
  phases.map((phase) => without(phase, [...notSent, 'groups', 'competitionId', 'CompetitionId']));

export const groupOrderBody = (groups: readonly CompetitionGroupRecord[]) =>
  groups.map((group) => without(group, [...notSent, 'phaseId', 'sportId']));

/** New phases follow the existing ones. The first phases of a competition count from 0. */
export function newPhases(
  titles: string[],
  type: CompetitionPhaseRecord['type'],
  existing: readonly { order: number }[],
) {
  const first = Math.max(-1, ...existing.map(({ order }) => order)) + 1;
  return titles.map((title, index) => ({ title, type, order: first + index }));
}
