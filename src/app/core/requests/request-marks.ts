import { HttpContextToken } from '@angular/common/http';
import type { HttpRequest } from '@angular/common/http';

/** Marks a read whose 403 only reaches the caller, instead of leading to the unauthorised page. */
export const MAY_BE_REFUSED = new HttpContextToken(() => false);

/** Marks a request whose response does not depend on the viewer. */
export const IS_PUBLIC = new HttpContextToken(() => false);

/** Says whether a request only reads, where its method is misleading. */
export const ONLY_READS = new HttpContextToken<boolean | null>(() => null);

/** Says whether a write may be sent again without harm, where its method is misleading. */
export const IS_REPEATABLE = new HttpContextToken<boolean | null>(() => null);

export const onlyReads = ({ context, method }: HttpRequest<unknown>): boolean =>
  context.get(ONLY_READS) ?? method === 'GET';

/** A POST mostly adds something, which a second one would add again. */
export const isRepeatable = ({ context, method }: HttpRequest<unknown>): boolean =>
  context.get(IS_REPEATABLE) ?? ['PUT', 'PATCH', 'DELETE'].includes(method);
