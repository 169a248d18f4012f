import { isPlatformServer } from '@angular/common';
import { HttpErrorResponse } from '@angular/common/http';
import type { HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, InjectionToken, PLATFORM_ID } from '@angular/core';
import { interval, mergeMap, skip, takeUntil, throwError, timeout } from 'rxjs';
import { onlyReads } from './request-marks';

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

/** The URLs that have timed out while this page was rendered. A second widget must not wait for them again. */
const HANGING_URLS = new InjectionToken('HANGING_URLS', { factory: () => new Set<string>() });

/**
 * Makes a read that hangs fail like a lost connection. Writes have no limit, since one that is cut off may still have
 * been carried out, and neither have files, which can take long on a slow line.
 */
export const timeLimitInterceptor: HttpInterceptorFn = (request, next) => {
  if (!onlyReads(request) || request.responseType !== 'json') return next(request);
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

export const noResponse = ({ url }: HttpRequest<unknown>) =>
  new HttpErrorResponse({ status: 0, url, error: new Error('Timed out') });
