import { HttpEventType } from '@angular/common/http';
import type { HttpEvent, HttpInterceptorFn } from '@angular/common/http';
import { inject, InjectionToken } from '@angular/core';
import { finalize, map, share, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { onlyReads } from './request-marks';

interface PendingRead {
  answer: Observable<HttpEvent<unknown>>;
  isShared: boolean;
}

const PENDING_READS = new InjectionToken('PENDING_READS', { factory: () => new Map<string, PendingRead>() });

/**
 * Sends a read once while several parts of a page ask for the same. It must follow the interceptor that adds the session,
 * because another user may get another response.
 */
export const sharedReadsInterceptor: HttpInterceptorFn = (request, next) => {
  const pending = inject(PENDING_READS);
  if (!onlyReads(request)) {
    // A read that overlaps with a write may return the old state, so nobody who asks later may get its response.
    pending.clear();
    return next(request).pipe(
      tap(({ type }) => type === HttpEventType.Response && pending.clear()),
      finalize(() => pending.clear()),
    );
  }
  if (request.method !== 'GET' || request.responseType !== 'json') return next(request);

  const key = `${request.headers.get('Authorization')} ${request.urlWithParams}`;
  const earlier = pending.get(key);
  if (earlier) {
    earlier.isShared = true;
    return earlier.answer;
  }
  const forget = () => pending.get(key) === read && pending.delete(key);
  const read: PendingRead = {
    isShared: false,
    answer: next(request).pipe(
      tap(({ type }) => type === HttpEventType.Response && forget()),
      finalize(forget),
      // Each caller may change the records that it gets, so the shared response stays untouched.
      share(),
      map((event) => (read.isShared ? withOwnBody(event) : event)),
    ),
  };
  pending.set(key, read);
  return read.answer;
};

const withOwnBody = (event: HttpEvent<unknown>): HttpEvent<unknown> =>
  event.type === HttpEventType.Response ? event.clone({ body: structuredClone(event.body) }) : event;
