import type { ActivatedRouteSnapshot } from '@angular/router';

/** A parameter of the route or of one above it. */
export function parameterOf(route: ActivatedRouteSnapshot | null, name: string): string | undefined {
  return route ? (route.params[name] ?? parameterOf(route.parent, name)) : undefined;
}
