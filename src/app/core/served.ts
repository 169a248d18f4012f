import { afterNextRender, DOCUMENT, inject } from '@angular/core';
import type { ResourceRef } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { catchError, defer, of, throwError } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { servedClock } from './days/served-clock';
import { isUnanswered } from './requests/api-error';
import { AuthService } from './services/auth.service';
import { ClubsService } from './services/clubs.service';

interface ServedOptions<T, P> {
  /** As for any resource. Without it, `load` runs once. */
  params?: () => P;
  load: (params: NoInfer<Exclude<P, undefined>>) => ObservableInput<T>;
  /** False if the server does not render the part of the page that shows the value. */
  isRendered?: boolean;
  /** The value depends on the day or on where days begin. */
  dependsOnClock?: boolean;
}

export const sameContent = (a: unknown, b: unknown): boolean => JSON.stringify(a) === JSON.stringify(b);

/**
 * Returns a resource for the content of a public page. The browser starts with the value that the rendering server had,
 * and so keeps the page as it was drawn. The first parameters may depend on the URL only, and the name must be unique on
 * the page.
 *
 * The server renders every page for a visitor. A signed-in person may see more, so their browser loads the value again
 * behind what is shown. So does a browser with another clock than the server's if the value depends on it, and where
 * another day has begun it does not start with that value. If no answer comes, what is shown stays.
 */
export function servedResource<T, P = null>(
  name: string,
  { params, load, isRendered = true, dependsOnClock = false }: ServedOptions<T, P>,
): ResourceRef<T | undefined> {
  const [address] = inject(Router).url.split('#');
  const clock = dependsOnClock ? servedClock(inject(DOCUMENT)) : 'own';
  const resource: ResourceRef<T | undefined> = rxResource<T, P>({
    id: isRendered && clock !== 'otherDay' ? `${name} ${inject(ClubsService).getClubId()} ${address}` : undefined,
    equal: sameContent,
    params,
    stream: ({ params }) => {
      const shown = resource.hasValue() ? resource.value() : undefined;
      const keepShown = (error: unknown) =>
        shown !== undefined && isUnanswered(error) ? of(shown) : throwError(() => error);
      return defer(() => load(params)).pipe(catchError(keepShown));
    },
  });
  if (inject(AuthService).isLoggedIn() || clock === 'sameDay') {
    // A value that the server did not have is still loading then.
    afterNextRender(() => resource.status() === 'resolved' && resource.reload());
  }
  return resource;
}
