import { HttpErrorResponse, HttpResponse } from '@angular/common/http';
import type { HttpInterceptorFn } from '@angular/common/http';
import { from, of, switchMap, throwError } from 'rxjs';
import { onlyReads } from './request-marks';

declare global {
  /**
   * The answers to what the page's source has asked for by itself (`src/server/early-reads.ts`), by session, address and
   * body. Those that never came are undefined.
   */
  var earlyReads: Map<string, Promise<{ status: number; body: unknown } | undefined>> | undefined;
}

/** In milliseconds. Later on, what the source has read may have changed. */
const lifetime = 20_000;

/**
 * Takes over the answers to the reads that the page's source has sent while the scripts arrived. It must follow the
 * interceptor that adds the session, since another user may get another answer.
 */
export const earlyReadsInterceptor: HttpInterceptorFn = (request, next) => {
  const early = globalThis.earlyReads;
  if (!early) return next(request);
  if (!onlyReads(request) || performance.now() > lifetime) {
    delete globalThis.earlyReads;
    return next(request);
  }
  const key = [request.headers.get('Authorization'), request.urlWithParams, request.serializeBody() ?? ''].join(' ');
  const reading = early.get(key);
  if (!reading) return next(request);
  early.delete(key);
  return from(reading).pipe(
    switchMap((answer) => {
      if (!answer) return next(request);
      const [{ status, body }, url] = [answer, request.urlWithParams];
      if (status < 300) return of(new HttpResponse({ status, body, url }));
      return throwError(() => new HttpErrorResponse({ status, error: body, url }));
    }),
  );
};
