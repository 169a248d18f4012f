import { HttpEventType } from '@angular/common/http';
import type { HttpErrorResponse, HttpInterceptorFn } from '@angular/common/http';
import { inject, Injectable, InjectionToken } from '@angular/core';
import { catchError, Subject, takeUntil, tap, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { isUnanswered, LostWrite } from './api-error';
import { isRepeatable, onlyReads } from './request-marks';
import { noResponse } from './time-limit.interceptor';

/** Completes when the write ends. */
export interface RunningWrite extends Observable<never> {
  /** Whether it may be sent again without harm. */
  readonly isRepeatable?: boolean;
  /**
   * Ends the write like a lost connection. Browsers send a write again when its connection closes without a response, so
   * one that nobody waits for could still be carried out a second time, long after the user has looked whether it was.
   */
  readonly giveUp?: () => void;
}

/** Emits a write that has had no response for 20 seconds. It goes on and may still succeed. */
export const SILENT_WRITES = new InjectionToken('SILENT_WRITES', { factory: () => new Subject<RunningWrite>() });

/** What is being sent. A new document would cut it off. */
@Injectable({ providedIn: 'root' })
export class UnderWay {
  readonly writes = new Set<RunningWrite>();
  /** An action may be between two of its requests. */
  readonly actions = new Set<object>();

  /** Resolves when nothing is being sent any more. */
  async hasEnded(): Promise<void> {
    while (this.writes.size + this.actions.size) await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

/** Keeps account of the writes that are under way. */
export const runningWritesInterceptor: HttpInterceptorFn = (request, next) => {
  if (onlyReads(request)) return next(request);
  const [{ writes }, silentWrites, givenUp] = [inject(UnderWay), inject(SILENT_WRITES), new Subject<never>()];
  const write = Object.assign(new Subject<never>(), {
    isRepeatable: isRepeatable(request),
    giveUp: () => givenUp.error(noResponse(request)),
  });
  writes.add(write);
  // Photos travel in the body and take long on a slow line, so every 50 kB get another second.
  const patience = 20_000 + String(request.serializeBody() ?? '').length / 50;
  const timer = setTimeout(() => silentWrites.next(write), patience);
  const end = () => {
    clearTimeout(timer);
    writes.delete(write);
    write.complete();
  };
  const nameLoss = (error: HttpErrorResponse) =>
    throwError(() => (isUnanswered(error) ? new LostWrite(error, write.isRepeatable) : error));
  return next(request).pipe(
    takeUntil(givenUp),
    tap({ next: ({ type }) => type === HttpEventType.Response && end(), error: end, finalize: end }),
    catchError(nameLoss),
  );
};
