import { InjectionToken } from '@angular/core';
import type { Injector } from '@angular/core';
import {
  concat,
  distinctUntilChanged,
  EMPTY,
  filter,
  ignoreElements,
  map,
  merge,
  mergeMap,
  of,
  scan,
  Subject,
  tap,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { RequestChains } from './request-chains';
import { RUNNING_WRITES, SILENT_WRITES } from './time-limit.interceptor';
import type { RunningWrite } from './time-limit.interceptor';

/** Emits when the user opens the page that shows whether an action was carried out. */
export const OUTCOME_CHECKS = new InjectionToken('OUTCOME_CHECKS', { factory: () => new Subject<void>() });

/**
 * Call it when an action begins, or right after it has sent its first request. Emits a write whose response is long in
 * coming, preferably one that must not be repeated, and null once all responses have come.
 *
 * Such a write ends when the user goes on, which `goesOn` tells: they may look whether it was carried out, and what they
 * see must stay true.
 */
export function watchSlowWrites(
  injector: Injector,
  goesOn: Observable<unknown> = EMPTY,
): Observable<RunningWrite | null> {
  const chain = injector.get(RequestChains).current();
  chain.hasAction = true;
  const earlier = new Set(injector.get(RUNNING_WRITES));
  const isOwn = (write: RunningWrite) => write.chain === chain || !(write.chain?.hasAction || earlier.has(write));
  const ends = merge(goesOn, injector.get(OUTCOME_CHECKS));
  const endWith = (write: RunningWrite) =>
    ends.pipe(
      tap(() => write.giveUp?.()),
      ignoreElements(),
    );
  return injector.get(SILENT_WRITES).pipe(
    filter(isOwn),
    mergeMap((write) => merge(endWith(write), concat(of({ began: write }), write, of({ ended: write })))),
    scan(
      (open: readonly RunningWrite[], { began, ended }: { began?: RunningWrite; ended?: RunningWrite }) =>
        began ? [...open, began] : open.filter((write) => write !== ended),
      [],
    ),
    map((open) => open.find((write) => !write.isRepeatable) ?? open[0] ?? null),
    distinctUntilChanged(),
  );
}
