import type { Injector } from '@angular/core';
import { openConfirmDialog } from '../dialogs/open-dialogs';

export const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? null) === JSON.stringify(other ?? null);

/**
 * Returns the fields that the user has changed, so that a save leaves alone what somebody else has changed since the form
 * was opened. `before` is what the untouched form would send, and `after` what it sends now.
 */
export function changedFields<Body extends object>(before: Body, after: Body): Partial<Body> {
  // What the form sends no longer was changed, too.
  const names = Object.keys({ ...before, ...after }) as (keyof Body)[];
  const changed = names.filter((name) => !isSame(after[name], before[name]));
  return Object.fromEntries(changed.map((name) => [name, after[name]])) as Partial<Body>;
}

type Entry = { id: unknown };

const hasId = (entry: unknown): entry is Entry => !!entry && typeof entry === 'object' && 'id' in entry;
const keyOf = (entry: unknown) => (hasId(entry) ? entry.id : JSON.stringify(entry));

/**
 * For a record that the platform replaces whole: the present one, read again right before the save, with the changes. In a
 * list, each entry counts for itself. It is known by its id, which is null for a new one, or else by its value.
 */
export function withChanges<Body extends object>(present: Body, before: Body, after: Body): Body {
  const changes = Object.entries(changedFields(before, after)) as [keyof Body, unknown][];
  const merged = changes.map(([name, value]) => [name, withEntries(present[name], before[name], value)]);
  return { ...present, ...Object.fromEntries(merged) };
}

function withEntries(...[present, before, after]: [unknown, unknown, unknown]): unknown {
  if (!Array.isArray(present) || !Array.isArray(before) || !Array.isArray(after)) return after;
  const [presentByKey, beforeByKey, afterByKey] = [present, before, after].map(
    (list: unknown[]) => new Map(list.filter((entry) => keyOf(entry) !== null).map((entry) => [keyOf(entry), entry])),
  );
  const isKept = (entry: unknown) => presentByKey.has(keyOf(entry)) || !beforeByKey.has(keyOf(entry));
  const isNew = (entry: unknown) => !beforeByKey.has(keyOf(entry)) && !afterByKey.has(keyOf(entry));
  return [
    ...after.filter(isKept).map((entry: unknown) => {
      const [now, old] = [presentByKey.get(keyOf(entry)), beforeByKey.get(keyOf(entry))];
      return hasId(entry) && hasId(now) && hasId(old) ? withChanges(now, old, entry) : entry;
    }),
    ...[...presentByKey.values()].filter(isNew),
  ];
}

/**
 * Asks before a save replaces a long text that somebody else has changed since the form was opened, and returns whether it
 * may go on. `present` is the record as it was read right before the save. For short fields the later save wins.
 */
export async function mayReplaceTexts<Body extends object>(
  injector: Injector,
  names: readonly (keyof Body)[],
  { before, after, present }: Record<'before' | 'after' | 'present', Partial<Body>>,
): Promise<boolean> {
  const isLost = names.some(
    (name) =>
      ![before[name], after[name]].some((known) => isSame(present[name], known)) && !isSame(before[name], after[name]),
  );
  return !isLost || openConfirmDialog(injector, { type: 'replace-text' });
}
