import { HttpContextToken, HttpEventType, HttpXhrBackend } from '@angular/common/http';
import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { tap } from 'rxjs';

/** Gets the part of a request's body that has been sent, from 0 to 1. */
export type UploadProgress = (part: number) => void;

export const UPLOAD_PROGRESS = new HttpContextToken<UploadProgress | undefined>(() => undefined);

/**
 * Reports how far an upload is. `fetch` cannot tell, so these requests go another way, past the interceptors that come
 * after this one.
 */
export const uploadProgressInterceptor: HttpInterceptorFn = (request, next) => {
  const report = request.context.get(UPLOAD_PROGRESS);
  if (!report) return next(request);
  return inject(HttpXhrBackend)
    .handle(request.clone({ reportUploadProgress: true }))
    .pipe(tap((event) => event.type === HttpEventType.UploadProgress && report(event.loaded / event.total!)));
};
