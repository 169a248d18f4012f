import { isPlatformServer } from '@angular/common';
import { HttpErrorResponse, HttpEventType } from '@angular/common/http';
import type { HttpEvent, HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, InjectionToken, PLATFORM_ID } from '@angular/core';
import { catchError, interval, mergeMap, skip, Subject, takeUntil, tap, throwError, timeout } from 'rxjs';
import type { MonoTypeOperatorFunction, Observable } from 'rxjs';
import { isUnanswered, LostWrite } from './api-error';
import { RequestChains } from './request-chains';
import type { RequestChain } from './request-chains';
import { isRepeatable, onlyReads } from './request-marks';

/**
 * The longest silence, in milliseconds. The rendering server gives up early, because the visitor sees nothing until it
 * responds.
 */
const limits = { server: 3_000, browser: 15_000 };

/**
 * The rendering server counts its limit in steps. While it is busy with other pages its timers fire late, so that the
 * time in which it cannot read a response hardly counts.
 */
const serverStep = 100;

/** Completes when the write ends. */
export interface RunningWrite extends Observable<never> {
  readonly chain?: RequestChain;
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

export const RUNNING_WRITES = new InjectionToken('RUNNING_WRITES', { factory: () => new Set<RunningWrite>() });

/** The URLs that have timed out while this page was rendered. A second widget must not wait for them again. */
const HANGING_URLS = new InjectionToken('HANGING_URLS', { factory: () => new Set<string>() });

/**
 * Makes a read that hangs fail like a lost connection. Writes have no limit, since one that is cut off may still have
 * been carried out, and neither have files, which can take long on a slow line.
 */
export const timeLimitInterceptor: HttpInterceptorFn = (request, next) => {
  if (!onlyReads(request)) return next(request).pipe(watchWrite(request));
  if (request.responseType !== 'json') return next(request);
  const hanging = isPlatformServer(inject(PLATFORM_ID)) ? inject(HANGING_URLS) : null;
  const giveUp = () => {
    hanging?.add(request.url);
    return throwError(() => noResponse(request));
  };
  if (!hanging) {
    // Every part that arrives starts the limit anew, so that a long response on a slow line is not cut off.
    const reporting = request.clone({ reportDownloadProgress: true });
    return next(reporting).pipe(timeout({ each: limits.browser, with: giveUp }));
  }
  if (hanging.has(request.url)) return giveUp();
  const silence = interval(serverStep).pipe(skip(limits.server / serverStep - 1), mergeMap(giveUp));
  return next(request).pipe(takeUntil(silence));
};

const noResponse = ({ url }: HttpRequest<unknown>) =>
  new HttpErrorResponse({ status: 0, url, error: new Error('Timed out') });

function watchWrite(request: HttpRequest<unknown>): MonoTypeOperatorFunction<HttpEvent<unknown>> {
  const [runningWrites, silentWrites] = [inject(RUNNING_WRITES), inject(SILENT_WRITES)];
  // Photos travel in the body and take long on a slow line, so every 50 kB get another second.
  const patience = 20_000 + String(request.serializeBody() ?? '').length / 50;
  const givenUp = new Subject<never>();
  const write = Object.assign(new Subject<never>(), {
    chain: inject(RequestChains).current(),
    isRepeatable: isRepeatable(request),
    giveUp: () => givenUp.error(noResponse(request)),
  });
  runningWrites.add(write);
  const timer = setTimeout(() => silentWrites.next(write), patience);
  const end = () => {
    clearTimeout(timer);
    runningWrites.delete(write);
    write.complete();
  };
  const noteEnd = tap<HttpEvent<unknown>>({
    next: ({ type }) => type === HttpEventType.Response && end(),
    error: end,
    finalize: end,
  });
  const nameLoss = (error: HttpErrorResponse) =>
    throwError(() => (isUnanswered(error) ? new LostWrite(error, write.isRepeatable) : error));
  return (response) => response.pipe(takeUntil(givenUp), noteEnd, catchError(nameLoss));
}
