import type { CompetitionGroupRecord, CompetitionPhaseRecord, Id } from '@core/records';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { moved } from '@shared/ordering/tree';
import type { Place } from '@shared/ordering/tree';

/** Returns the list with one item moved, or null if nothing would move. */
export function reordered<T extends { id: Id }>(items: readonly T[], from: number, to: number): Reordering<T> | null {
  const [row, target] = [items[from], items[to]];
  if (!target || target === row) return null;
  const place: Place = { target: target.id, side: to > from ? 'after' : 'before' };
  return { rows: moved(items, row.id, place), row, place };
}

const notSent = ['createdAt', 'updatedAt', 'deletedAt', 'scraperName'];

const without = <T extends object>(record: T, fields: string[]) =>
  Object.fromEntries(Object.entries(record).filter(([field]) => !fields.includes(field))) as Partial<T>;

/** An order is sent with the whole records, numbered from 1. */
export const phaseOrderBody = (phases: readonly CompetitionPhaseRecord[]) =>
  phases.map((phase, index) => ({
    ...without(phase, [...notSent, 'groups', 'competitionId', 'CompetitionId']),
    order: index + 1,
  }));

export const groupOrderBody = (groups: readonly CompetitionGroupRecord[]) =>
  groups.map((group, index) => ({ ...without(group, [...notSent, 'phaseId', 'sportId']), order: index + 1 }));

/** New phases follow the existing ones. The first phases of a competition count from 0. */
export function newPhases(
  titles: string[],
  type: CompetitionPhaseRecord['type'],
  existing: readonly { order: number }[],
) {
  const first = Math.max(-1, ...existing.map(({ order }) => order)) + 1;
  return titles.map((title, index) => ({ title, type, order: first + index }));
}
