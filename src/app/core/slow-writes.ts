import type { Injector } from '@angular/core';
import { concat, distinctUntilChanged, filter, map, mergeMap, of, scan } from 'rxjs';
import type { Observable } from 'rxjs';
import { JUST_SENT, RUNNING_WRITES, SILENT_WRITES } from './time-limit.interceptor';

/**
 * Call it when an action begins. Emits true when a response to it is long in coming, and false once it has come. A write
 * that was under way before belongs to somebody else, unless the caller has sent it right before, as a promise.
 */
export function watchSlowWrites(injector: Injector): Observable<boolean> {
  const justSent = injector.get(JUST_SENT);
  const others = new Set([...injector.get(RUNNING_WRITES)].filter((write) => !justSent.has(write)));
  return injector.get(SILENT_WRITES).pipe(
    filter((write) => !others.has(write)),
    mergeMap((write) => concat(of(1), write, of(-1))),
    scan((open, change) => open + change, 0),
    map((open) => open > 0),
    distinctUntilChanged(),
  );
}
