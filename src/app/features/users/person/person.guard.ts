import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { AllowedRole } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { Refusal } from '@layout/guards/refusal.service';
import { parameterOf } from '@layout/guards/route-parameters';

/** Works like `RoleGuard`, except that a tutor passes only for the people in their own care. */
@Injectable({ providedIn: 'root' })
export class PersonGuard implements CanActivate {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly refusal = inject(Refusal);

  async canActivate(route: ActivatedRouteSnapshot): Promise<GuardResult> {
    const roles: AllowedRole[] = route.data['rolesAllowed'] ?? [];
    const username = parameterOf(route, 'username');
    if (
      this.authService.hasSomeRole(
        roles.filter((code) => code !== 'TUT'),
        username,
      )
    )
      return true;
    if (!roles.includes('TUT') || !this.authService.isTutor()) return this.refusal.forbidden();
    try {
      const supervised = await firstValueFrom(this.apiUsersService.getSupervisedUsers(this.authService.getId()));
      return supervised.some((user) => user.username === username) || this.refusal.forbidden();
    } catch (error) {
      return this.refusal.missing(error);
    }
  }
}
