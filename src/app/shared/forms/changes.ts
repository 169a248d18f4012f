import type { Id } from '@core/records';

/** An empty text field may be stored as "" or as null, or be left out, depending on who has saved it. */
const textOf = (value: unknown) =>
  JSON.stringify(value, (_, part: unknown) => (part === '' ? undefined : (part ?? undefined)));

export const isSame = (one: unknown, other: unknown) => textOf(one) === textOf(other);

/**
 * Returns the fields whose values differ, such as for an operation that takes a part of a record. `before` is what the
 * untouched form would send, and `after` what it sends now.
 */
export function changedFields<Body extends object>(before: Body, after: Body): Partial<Body> {
  // What the form sends no longer was changed, too.
  const names = Object.keys({ ...before, ...after }) as (keyof Body)[];
  const changed = names.filter((name) => !isSame(after[name], before[name]));
  return Object.fromEntries(changed.map((name) => [name, after[name]])) as Partial<Body>;
}

/** Returns the ids of the stored entries that are no longer among the edited ones. */
export const removedIds = (stored: readonly { id: Id | null }[], edited: readonly { id?: Id | null }[]): Id[] =>
  stored.flatMap(({ id }) => (id === null || edited.some((entry) => entry.id === id) ? [] : id));
