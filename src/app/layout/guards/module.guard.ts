import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult } from '@angular/router';
import type { AllowedRole } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { Refusal } from './refusal.service';
import { parameterOf } from './route-parameters';

/** The module or club setting that each area requires, and the roles that may enter it. */
const rules: { name: string; permissions: AllowedRole[]; routes: string[] }[] = [
  { name: 'achievements', permissions: ['all'], routes: ['gaming'] },
  {
    name: 'accounting',
    permissions: ['SDM', 'ADM', 'EDI', 'ACC', 'ME'],
    routes: ['payments', 'products', 'accounting', 'transactions'],
  },
  { name: 'calendar', permissions: ['all'], routes: ['calendar'] },
  { name: 'competition', permissions: ['all'], routes: ['games', 'competitions'] },
  { name: 'injuries', permissions: ['SDM', 'ADM', 'COO', 'COA'], routes: ['injuries'] },
  { name: 'roleRequestPermission', permissions: ['ADM', 'SDM', 'ACC'], routes: ['requests'] },
  { name: 'registrationPermission', permissions: ['all'], routes: ['user-registration'] },
  { name: 'inscriptions', permissions: ['all'], routes: ['registrations'] },
];

/** Blocks the routes of modules that the club does not use, or whose pages are not for this user. */
@Injectable({ providedIn: 'root' })
export class ModuleGuard implements CanActivate {
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly refusal = inject(Refusal);

  canActivate(route: ActivatedRouteSnapshot): GuardResult {
    const { url } = route.routeConfig?.path ? route : (route.parent ?? route);
    const rule = rules.find(({ routes }) => routes.includes(url.join(',')));
    if (!rule) return true;
    if (!this.clubsService.hasActiveModule(rule.name)) return this.refusal.unavailable() ?? this.refusal.to('/');
    return this.authService.hasSomeRole(rule.permissions, parameterOf(route, 'username')) || this.refusal.forbidden();
  }
}
