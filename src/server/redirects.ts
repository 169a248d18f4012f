import { PathLocationStrategy } from '@angular/common';
import { inject, Injectable, Injector, provideEnvironmentInitializer } from '@angular/core';
import type { EnvironmentProviders } from '@angular/core';
import { GuardsCheckEnd, Router } from '@angular/router';
import type { Event } from '@angular/router';
import { filter, take } from 'rxjs';

/**
 * Draws what an address such as "/team/11" stands for under that address, and leaves it to the browser to change it. Angular
 * would respond with a redirect, and everything would be read again for the next request.
 */
@Injectable()
export class RequestedLocation extends PathLocationStrategy {
  private readonly injector = inject(Injector);

  override replaceState(...change: Parameters<PathLocationStrategy['replaceState']>): void {
    // Only a guard's redirect starts another navigation.
    if (this.injector.get(Router).currentNavigation()?.id !== 1) super.replaceState(...change);
  }
}

/** Responds with a guard's redirect once the target's guards have let it pass. A page in its place would be thrown away. */
export const provideQuickRedirects = (): EnvironmentProviders =>
  provideEnvironmentInitializer(() => {
    const router = inject(Router);
    const isRedirect = (event: Event): event is GuardsCheckEnd =>
      event instanceof GuardsCheckEnd &&
      event.shouldActivate &&
      event.id > 1 &&
      !router.currentNavigation()?.extras.skipLocationChange;
    router.events.pipe(filter(isRedirect), take(1)).subscribe(({ urlAfterRedirects }) => {
      router.resetConfig([{ path: '**', children: [] }]);
      void router.navigateByUrl(urlAfterRedirects, { replaceUrl: true });
    });
  });
