import { computed, signal } from '@angular/core';
import type { Signal } from '@angular/core';

export interface Optimistic<T> {
  /** The stored value with every change that is still being sent. */
  readonly shown: Signal<T>;
  /** Shows a change while `send` runs. `send` stores the change if it succeeds, so a change must be safe to repeat. */
  during<Result>(change: (value: T) => T, send: () => Promise<Result>): Promise<Result>;
}

/** Shows changes ahead of the response. One that fails disappears without undoing those that overlap it. */
export function optimistic<T>(stored: () => T): Optimistic<T> {
  const pending = signal<((value: T) => T)[]>([]);
  return {
    shown: computed(() => pending().reduce((value, change) => change(value), stored())),
    async during(change, send) {
      pending.update((changes) => [...changes, change]);
      try {
        return await send();
      } finally {
        pending.update((changes) => changes.filter((other) => other !== change));
      }
    },
  };
}
