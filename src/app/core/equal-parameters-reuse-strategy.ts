import { inject, InjectionToken } from '@angular/core';
import { BaseRouteReuseStrategy } from '@angular/router';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { Subject } from 'rxjs';

/** Emits when the router removes a screen: the navigation can no longer fail, and no new screen exists yet. */
export const SCREEN_REMOVALS = new InjectionToken('SCREEN_REMOVALS', { factory: () => new Subject<void>() });

/**
 * Reuses a screen only for the same parameters: from team 12 to team 14, or from /es to /en, it is created again. A
 * route whose screen follows its parameters itself opts out with the route data `keepScreen`.
 */
export class EqualParametersReuseStrategy extends BaseRouteReuseStrategy {
  private readonly removals = inject(SCREEN_REMOVALS);

  /** The router has no event for this moment. */
  override shouldDetach(): boolean {
    this.removals.next();
    return false;
  }

  override shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    if (!super.shouldReuseRoute(future, current)) return false;
    return (
      !!future.routeConfig?.data?.['keepScreen'] || JSON.stringify(future.params) === JSON.stringify(current.params)
    );
  }
}
