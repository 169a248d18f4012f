import type { Injector } from '@angular/core';
import { openConfirmDialog } from '../dialogs/open-dialogs';

const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? null) === JSON.stringify(other ?? null);

/**
 * Returns the fields that the user has changed, so that a save leaves alone what somebody else has changed since the form
 * was opened. `before` is what the untouched form would send, and `after` what it sends now.
 */
export function changedFields<Body extends object>(before: Body, after: Body): Partial<Body> {
  const changed = Object.entries(after).filter(([name, value]) => !isSame(value, before[name as keyof Body]));
  return Object.fromEntries(changed) as Partial<Body>;
}

/** For a record that the platform replaces whole: the present one, read again right before the save, with the changes. */
export const withChanges = <Body extends object>(present: Body, before: Body, after: Body): Body => ({
  ...present,
  ...changedFields(before, after),
});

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
