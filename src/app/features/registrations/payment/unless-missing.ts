import { catchError, firstValueFrom, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { errorStatus } from '@core/requests/api-error';

const unless = <T, Other>(status: number, request: Observable<T>, other: Other): Promise<T | Other> =>
  firstValueFrom(
    request.pipe(catchError((error) => (errorStatus(error) === status ? of(other) : throwError(() => error)))),
  );

/** Resolves with undefined for a 404, which the platform sends when nothing is stored. Other failures are thrown. */
export const unlessMissing = <T>(request: Observable<T>): Promise<T | undefined> => unless(404, request, undefined);

/** Resolves with `other` if the platform does not let the user read this, such as the data of another club's member. */
export const unlessRefused = <T, Other>(request: Observable<T>, other: Other): Promise<T | Other> =>
  unless(403, request, other);
