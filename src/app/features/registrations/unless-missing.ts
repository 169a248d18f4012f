import { catchError, firstValueFrom, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { errorStatus } from '@core/requests/api-error';

/** Resolves with undefined for a 404, which the platform sends when nothing is stored. Other failures are thrown. */
export function unlessMissing<T>(request: Observable<T>): Promise<T | undefined> {
  return firstValueFrom(
    request.pipe(catchError((error) => (errorStatus(error) === 404 ? of(undefined) : throwError(() => error)))),
  );
}
