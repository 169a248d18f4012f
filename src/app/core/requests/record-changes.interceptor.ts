import { HttpEventType } from '@angular/common/http';
import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { tap } from 'rxjs';
import { environment } from '@environments/environment';
import { errorStatus, isUnanswered } from './api-error';
import { RecordChanges } from './record-changes';
import { onlyReads } from './request-marks';
import { writtenRecords } from './written-records';

/**
 * Announces what each write has changed. One whose response is lost may have been carried out, too, and one that finds no
 * record, or has no right to it any more, tells that somebody else has deleted it.
 */
export const recordChangesInterceptor: HttpInterceptorFn = (request, next) => {
  if (onlyReads(request) || !request.url.startsWith(environment.api.URL)) return next(request);
  const changes = inject(RecordChanges);
  const announce = () => changes.announce(writtenRecords(request.url));
  return next(request).pipe(
    tap({
      next: ({ type }) => type === HttpEventType.Response && announce(),
      error: (error: unknown) => (isUnanswered(error) || [403, 404].includes(errorStatus(error))) && announce(),
    }),
  );
};
