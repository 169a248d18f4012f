/*
 * Answers the router with `true` when `AuthService` finds a listed role, and otherwise with
 * whatever `Refusal` returns, for a route and its children alike.
 */
import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, CanActivateChild, GuardResult } from '@angular/router';
import type { AllowedRole } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { Refusal } from './refusal.service';
import { parameterOf } from './route-parameters';

/** Requires one of the roles that the route's data names as `rolesAllowed`. */
@Injectable({ providedIn: 'root' })
export class RoleGuard implements CanActivate, CanActivateChild {
  private readonly authService = inject(AuthService);
  private readonly refusal = inject(Refusal);

  canActivate(route: ActivatedRouteSnapshot): GuardResult {
    // A route without `rolesAllowed` passes an empty list, so `hasSomeRole` alone decides that
    // case.
    const roles: AllowedRole[] = route.data['rolesAllowed'] ?? [];
    return this.authService.hasSomeRole(roles, parameterOf(route, 'username')) || this.refusal.forbidden();
  }

  /**
   * The router passes the child to be opened, so the child's own snapshot supplies the roles and
   * the `username`.
   */
  canActivateChild(route: ActivatedRouteSnapshot): GuardResult {
    return this.canActivate(route);
  }
}
