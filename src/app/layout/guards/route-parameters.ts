import { NavigationCancel, NavigationCancellationCode, NavigationError } from '@angular/router';
import type {
  ActivatedRouteSnapshot,
  Event as RouterEvent,
  Router,
  RouterStateSnapshot,
  RunGuardsAndResolvers,
} from '@angular/router';
import type { TabNavigation } from '../table-tabs/table-tab';

/** Returns a parameter of the route or of one above it. */
export function parameterOf(route: ActivatedRouteSnapshot | null, name: string): string | undefined {
  return route ? (route.params[name] ?? parameterOf(route.parent, name)) : undefined;
}

/** Returns the holder slot of a route: the query parameter `pos`, else the route data `pos`, else 0. */
export function slotOf(route: ActivatedRouteSnapshot): number {
  // The query comes from the address bar, and the holders are arrays.
  const isSlot = (value: unknown) => /^\d{1,3}$/.test(String(value));
  return Number([route.queryParams['pos'], route.data['pos']].find(isSlot) ?? 0);
}

/**
 * Lets the guards of a shell run again when its holder has another record than the URL names. A navigation that was given
 * up may have left it there, and the shell's next tab would show it.
 */
export const unlessHeld =
  (parameter: string, held: () => unknown): RunGuardsAndResolvers =>
  (from, to) =>
    [from.params[parameter], held()].some((value) => value !== to.params[parameter]);

/** Returns the routes of a page, from the root down. */
export function activeRoutes({ root }: RouterStateSnapshot): ActivatedRouteSnapshot[] {
  const routes = [root];
  for (let route = root.firstChild; route; route = route.firstChild) routes.push(route);
  return routes;
}

/** Returns the id of the navigation under way, or else of the one that has opened the page. */
export const navigationOf = (router: Router): number | undefined =>
  (router.currentNavigation() ?? router.lastSuccessfulNavigation())?.id;

/** Whether a navigation was refused or failed. One that gives way to a redirect or a newer navigation was not. */
export function isFailedNavigation(event: RouterEvent): boolean {
  if (!(event instanceof NavigationCancel)) return event instanceof NavigationError;
  const { Redirect, SupersededByNewNavigation } = NavigationCancellationCode;
  return event.code !== Redirect && event.code !== SupersededByNewNavigation;
}

/** Returns what the strip of record tabs tells of the navigation under way, if that leads to a tab. */
export function tabNavigationOf(router: Router): TabNavigation | undefined {
  // Other navigations carry other information.
  const info = router.currentNavigation()?.extras.info as Partial<TabNavigation> | undefined;
  return info?.dropTab && (info as TabNavigation);
}
