import { inject, Injector } from '@angular/core';
import { defer } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { attempt } from '../feedback/attempt';

/**
 * Creates a function that sends orders one after another, so that the last one counts. A failure is shown in the page
 * alert; `restore` then runs to bring the stored order back, unless a later order is already waiting.
 */
export function orderSaver(restore: () => unknown): (send: () => ObservableInput<unknown>) => Promise<boolean> {
  const injector = inject(Injector);
  let last = Promise.resolve(true);
  return (send) => {
    const saving = last.then(async () => {
      const isSaved = await attempt(injector, defer(send));
      if (!isSaved && last === saving) restore();
      return isSaved;
    });
    last = saving;
    return saving;
  };
}
