import { isPlatformServer } from '@angular/common';
import { HttpContextToken, HttpErrorResponse } from '@angular/common/http';
import type { HttpInterceptorFn } from '@angular/common/http';
import { inject, InjectionToken, PLATFORM_ID } from '@angular/core';
import { throwError, timeout } from 'rxjs';

/** In milliseconds. The rendering server gives up early, because the visitor sees nothing until it responds. */
const limits = { server: 3_000, browser: 15_000 };

/** Says whether a request only reads, where its method is misleading. */
export const ONLY_READS = new HttpContextToken<boolean | null>(() => null);

/** The URLs that have timed out while this page was rendered. A second widget must not wait for them again. */
const HANGING_URLS = new InjectionToken('HANGING_URLS', { factory: () => new Set<string>() });

/**
 * Makes a read that hangs fail like a lost connection. Writes have no limit, since one that is cut off may still have
 * been carried out, and neither have files, which can take long on a slow line.
 */
export const timeLimitInterceptor: HttpInterceptorFn = (request, next) => {
  const onlyReads = request.context.get(ONLY_READS) ?? request.method === 'GET';
  if (!onlyReads || request.responseType !== 'json') return next(request);
  const hanging = isPlatformServer(inject(PLATFORM_ID)) ? inject(HANGING_URLS) : null;
  const giveUp = () => {
    hanging?.add(request.url);
    return throwError(() => new HttpErrorResponse({ status: 0, url: request.url, error: new Error('Timed out') }));
  };
  if (hanging?.has(request.url)) return giveUp();
  return next(request).pipe(timeout({ each: hanging ? limits.server : limits.browser, with: giveUp }));
};
