import { linkedSignal } from '@angular/core';
import type { Signal } from '@angular/core';
import type { Id } from './records';

/**
 * Returns the record that the route's guard has loaded into a holder, and follows its changes. It ignores any other record:
 * the next page's guard replaces the held one while this page is still on screen.
 */
export function heldRecord<T extends { id: Id }>(read: () => T | null): Signal<T> {
  const opened = read()!;
  return linkedSignal<T | null, T>({
    source: read,
    computation: (held, previous) => (held?.id === opened.id ? held : (previous?.value ?? opened)),
  });
}
