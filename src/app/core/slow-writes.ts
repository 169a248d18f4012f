import { InjectionToken } from '@angular/core';
import type { Injector } from '@angular/core';
import { concat, filter, mergeMap, of, scan, Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { RequestChains } from './request-chains';
import { RUNNING_WRITES, SILENT_WRITES } from './time-limit.interceptor';
import type { RunningWrite } from './time-limit.interceptor';

/** Emits when the user opens the page that shows whether an action was carried out. */
export const OUTCOME_CHECKS = new InjectionToken('OUTCOME_CHECKS', { factory: () => new Subject<void>() });

/**
 * Call it when an action begins, or right after it has sent its first request. Emits those of its writes whose responses
 * are long in coming, whenever there is one more or one less.
 */
export function watchSlowWrites(injector: Injector): Observable<readonly RunningWrite[]> {
  const chain = injector.get(RequestChains).current();
  chain.hasAction = true;
  const earlier = new Set(injector.get(RUNNING_WRITES));
  const isOwn = (write: RunningWrite) => write.chain === chain || !(write.chain?.hasAction || earlier.has(write));
  return injector.get(SILENT_WRITES).pipe(
    filter(isOwn),
    mergeMap((write) => concat(of(write), write, of(write))),
    scan<RunningWrite, RunningWrite[]>(
      (slow, write) => (slow.includes(write) ? slow.filter((other) => other !== write) : [...slow, write]),
      [],
    ),
  );
}
