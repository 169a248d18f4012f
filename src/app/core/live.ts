import { signal } from '@angular/core';

/**
 * Creates an object whose fields are each backed by a signal, so that templates update when any code writes a field. Only
 * those that it starts with are, so give every field an initial value. Never replace the object itself (use
 * `Object.assign`), and reassign an array field after mutating it:
 *
 *     const state = live({ title: '', items: [] as string[] });
 *     state.items = [...state.items, 'new']; // a push alone would not redraw
 */
export function live<T extends object>(start: T): T {
  const record = {} as T;
  for (const key of Object.keys(start) as (keyof T)[]) {
    const cell = signal(start[key], { equal: (a, b) => a === b && (a === null || typeof a !== 'object') });
    Object.defineProperty(record, key, { enumerable: true, get: cell, set: (value) => cell.set(value) });
  }
  return record;
}
