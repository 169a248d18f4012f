import type { Injector } from '@angular/core';
import { concat, distinctUntilChanged, filter, map, mergeMap, of, scan } from 'rxjs';
import type { Observable } from 'rxjs';
import { RequestChains } from './request-chains';
import { RUNNING_WRITES, SILENT_WRITES } from './time-limit.interceptor';
import type { RunningWrite } from './time-limit.interceptor';

/**
 * Call it when an action begins, or right after it has sent its first request. Emits true when a response to it is long
 * in coming, and false once it has come.
 */
export function watchSlowWrites(injector: Injector): Observable<boolean> {
  const chain = injector.get(RequestChains).current();
  chain.hasAction = true;
  const earlier = new Set(injector.get(RUNNING_WRITES));
  const isOwn = (write: RunningWrite) => write.chain === chain || !(write.chain?.hasAction || earlier.has(write));
  return injector.get(SILENT_WRITES).pipe(
    filter(isOwn),
    mergeMap((write) => concat(of(1), write, of(-1))),
    scan((open, change) => open + change, 0),
    map((open) => open > 0),
    distinctUntilChanged(),
  );
}
