import { inject, Injectable } from '@angular/core';
import { NavigationCancel, NavigationEnd, NavigationError, Router } from '@angular/router';
import type { ActivatedRouteSnapshot, CanDeactivate, RouterStateSnapshot } from '@angular/router';
import { filter, merge, take, takeUntil } from 'rxjs';
import { SCREEN_REMOVALS } from '@core/equal-parameters-reuse-strategy';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { activeRoutes, slotOf } from './route-parameters';

interface Cleanup {
  /** The route parameters by which the next page fills the same holder. */
  parameters: string[];
  read(): unknown;
  clear(): void;
}

/** Clears the slot that a route filled, once the navigation away from it has succeeded. */
@Injectable({ providedIn: 'root' })
export class StateCleanupGuard implements CanDeactivate<unknown> {
  private readonly router = inject(Router);
  private readonly screenRemovals = inject(SCREEN_REMOVALS);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly teamService = inject(TeamService);
  private readonly userService = inject(UserService);
  private readonly registrationsRequestsService = inject(RegistrationsRequestsService);

  canDeactivate(_screen: unknown, route: ActivatedRouteSnapshot, _state: unknown, next: RouterStateSnapshot): boolean {
    const pos = slotOf(route);
    const cleanup = this.cleanupOf(route, pos);
    if (!cleanup) return true;
    // The next page's guard reuses a record that is held already, so an unchanged slot may still be in use.
    const isReused = activeRoutes(next).some(
      (other) => slotOf(other) === pos && cleanup.parameters.some((name) => name in other.params),
    );
    if (isReused) return true;
    const held = cleanup.read();
    this.afterSuccess(() => cleanup.read() === held && cleanup.clear());
    return true;
  }

  private cleanupOf({ params }: ActivatedRouteSnapshot, pos: number): Cleanup | null {
    const { teamService, userService, appService, registrationsRequestsService: requests } = this;
    if (params['teamId']) {
      return {
        parameters: ['teamId'],
        read: () => teamService.getData(pos),
        clear: () => teamService.setData(null, pos),
      };
    }
    if (params['username']) {
      return {
        parameters: ['username', 'clientId'],
        read: () => userService.getData(pos),
        // Slot 0 goes back to the signed-in user.
        clear: () => userService.setData(pos ? null : this.authService.getMe(), pos),
      };
    }
    if (params['id']) return { parameters: [], read: () => appService.getData(), clear: () => appService.setData() };
    // The request of the page being left stays held for the page that opens next.
    const request = params['requestId'] && requests.getData(pos);
    if (!request || request.id === params['requestId']) return null;
    return {
      parameters: ['requestId', 'registrationId'],
      read: () => requests.getData(pos),
      clear: () => requests.setData(null, pos),
    };
  }

  /**
   * Runs the action before the next page's screens are created, since they read the holders. A redirect is a new
   * navigation, which calls this guard again.
   */
  private afterSuccess(action: () => unknown): void {
    const { events } = this.router;
    merge(this.screenRemovals, events.pipe(filter((event) => event instanceof NavigationEnd)))
      .pipe(
        take(1),
        takeUntil(
          events.pipe(filter((event) => event instanceof NavigationCancel || event instanceof NavigationError)),
        ),
      )
      .subscribe(action);
  }
}
