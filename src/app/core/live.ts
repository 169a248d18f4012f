import { signal } from '@angular/core';

/**
 * A record whose fields templates may read and anyone may write: each field is backed by a signal under its own name,
 * so that a screen redraws when another one changes it. Never replace the whole record (`Object.assign` it), and assign
 * a list again after changing it.
 */
export function live<T extends object>(start: T): T {
  const record = {} as T;
  for (const key of Object.keys(start) as (keyof T)[]) {
    const cell = signal(start[key], { equal: (a, b) => a === b && (a === null || typeof a !== 'object') });
    Object.defineProperty(record, key, { enumerable: true, get: cell, set: (value) => cell.set(value) });
  }
  return record;
}
