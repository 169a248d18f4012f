import type { HttpInterceptorFn, HttpRequest } from '@angular/common/http';
import { inject, Injector } from '@angular/core';
import { tap } from 'rxjs';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { errorStatus, isSessionEnded } from './api-error';
import { IS_PUBLIC, MAY_BE_REFUSED, onlyReads } from './request-marks';
import { AuthService } from '../services/auth.service';
import { SessionExpiry } from '../services/session-expiry.service';

/** Whether the browser may take the response that the rendering server, which has no session, got for this request. */
export const isServedToAll = ({ headers, context }: HttpRequest<unknown>): boolean =>
  !headers.has('Authorization') || context.get(IS_PUBLIC);

/** Whether a URL belongs to the platform: it has the same origin and lies below the same path. */
export function isPlatformAddress(address: string, base = environment.api.URL): boolean {
  if (!URL.canParse(address)) return false;
  const [url, platform] = [new URL(address), new URL(base)];
  const path = platform.pathname.replace(/\/$/, '');
  return url.origin === platform.origin && `${url.pathname}/`.startsWith(`${path}/`);
}

/**
 * Adds this tab's session token to requests to the platform. A read that gets a 403 opens the "unauthorized" page. A write
 * does not, so that the page keeps what was typed. The caller gets the error in both cases. Requests to other hosts are left
 * unchanged, so they never see the token.
 */
export const appHttpInterceptor: HttpInterceptorFn = (request, next) => {
  if (!isPlatformAddress(request.url)) return next(request);
  const injector = inject(Injector);
  const token = inject(AuthService).getToken();
  const setHeaders = {
    'Cache-Control': 'no-cache',
    'Access-Control-Allow-Origin': '*',
    ...(token && { Authorization: token }),
  };
  return next(request.clone({ setHeaders })).pipe(
    tap({
      error: (error: unknown) => {
        if (token && isSessionEnded(error)) injector.get(SessionExpiry).reject(token);
        const isRefusedRead = errorStatus(error) === 403 && onlyReads(request);
        if (isRefusedRead && !request.context.get(MAY_BE_REFUSED)) {
          void injector.get(GlobalVars).navigate('/auth/unauthorized');
        }
      },
    }),
  );
};
