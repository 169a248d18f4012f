import { inject, Injector } from '@angular/core';
import { defer } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { attempt } from '../feedback/attempt';

/**
 * Creates a function that sends orders one after another, so that the last one counts. A failure is shown in the page
 * alert; `restore` brings the stored state back once nothing is waiting, since a later save may not cover the failed one.
 * An order that names what somebody else has deleted is refused whole.
 */
export function orderSaver(restore: () => unknown): (send: () => ObservableInput<unknown>) => Promise<boolean> {
  const injector = inject(Injector);
  let last = Promise.resolve(true);
  let hasFailed = false;
  return (send) => {
    const saving = last.then(async () => {
      const isSaved = await attempt(injector, defer(send), { 404: 'global.state.list_changed' });
      hasFailed ||= !isSaved;
      if (hasFailed && last === saving) {
        hasFailed = false;
        restore();
      }
      return isSaved;
    });
    last = saving;
    return saving;
  };
}
