import { inject, Injectable } from '@angular/core';
import { RedirectCommand, Router } from '@angular/router';
import type { ActivatedRouteSnapshot, CanActivate, Route, RouterStateSnapshot } from '@angular/router';
import { activeRoutes } from '../guards/route-parameters';
import { RouteParamsGuard } from '../guards/route-params.guard';
import { SequentialGuard } from '../guards/sequential.guard';

/** Keeps a plain link between the pages of one record inside its tab: same `pos`, browser address unchanged. */
@Injectable({ providedIn: 'root' })
export class StayInTabGuard implements CanActivate {
  private readonly router = inject(Router);

  canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot): true | RedirectCommand {
    const shown = this.router.routerState.snapshot;
    const pos: string | undefined = shown.root.queryParams['pos'];
    if (!pos || route.queryParams['pos']) return true;
    const isSameRecord = activeRoutes(shown).some(
      ({ routeConfig, url }) => routeConfig === route.routeConfig && url.join('/') === route.url.join('/'),
    );
    if (!isSameRecord) return true;
    const target = this.router.parseUrl(state.url);
    target.queryParams = { ...target.queryParams, pos };
    return new RedirectCommand(target, { skipLocationChange: true });
  }
}

/**
 * The route of a record that opens in a tab, as a child of the route that hosts the strip. It loads the record named in
 * `path` into the tab's slot. Guards in `data.guards` run after that.
 */
export function recordRoute(route: Route): Route {
  return {
    ...route,
    canActivate: [SequentialGuard],
    // Two tabs of the same record differ only in `pos`.
    runGuardsAndResolvers: 'always',
    data: { ...route.data, guards: [StayInTabGuard, RouteParamsGuard, ...(route.data?.['guards'] ?? [])] },
  };
}
