import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Router, RouteReuseStrategy } from '@angular/router';
import type { ActivatedRoute, CanDeactivate, RouterStateSnapshot } from '@angular/router';
import { pathOf } from '@core/back-history';
import { closeTopLayer } from '@shared/dialogs/close-top-layer';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import type { Changes } from '@shared/forms/unsaved-changes';
import { HistorySteps } from './history-steps.service';

/**
 * Runs before every navigation, because the topmost route names it. The browser's back button first closes what lies
 * over the page. Changes that would be lost with the page are asked about.
 */
@Injectable({ providedIn: 'root' })
export class UnsavedChangesGuard implements CanDeactivate<unknown> {
  private readonly router = inject(Router);
  private readonly reuseStrategy = inject(RouteReuseStrategy);
  private readonly document = inject(DOCUMENT);
  private readonly historySteps = inject(HistorySteps);
  private readonly unsavedChanges = inject(UnsavedChanges);

  canDeactivate(_screen: unknown, _route: unknown, _state: unknown, next: RouterStateSnapshot) {
    const isStep = this.router.currentNavigation()?.trigger === 'popstate';
    if (isStep && closeTopLayer(this.document)) return false;
    // The viewer has lost the right to the page, so nothing on it can be saved.
    if (pathOf(next.url).endsWith('/auth/unauthorized')) return true;
    const isLost = ({ route }: Changes) => !this.keeps(route, next);
    if (!this.unsavedChanges.pending(isLost).length) return true;
    const { distance } = this.historySteps;
    if (!isStep || !distance) return this.unsavedChanges.mayLose(isLost);
    // The browser has moved already. It goes back at once, since a second step could leave the application.
    void this.unsavedChanges.mayLose(isLost).then((mayLeave) => mayLeave && this.historySteps.repeat(distance));
    return false;
  }

  /** Whether the router will reuse the route's screen. */
  private keeps(route: ActivatedRoute, next: RouterStateSnapshot): boolean {
    let level = next.root;
    return route.snapshot.pathFromRoot.slice(1).every((current) => {
      const future = level.children.find(({ outlet }) => outlet === current.outlet);
      if (!future || !this.reuseStrategy.shouldReuseRoute(future, current)) return false;
      level = future;
      return true;
    });
  }
}
