import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { RecordChanges } from '@core/requests/record-changes';
import type { AllowedRole } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { Refusal } from '@layout/guards/refusal.service';
import { parameterOf } from '@layout/guards/route-parameters';

/** Who may open the private pages of a person. */
export const familyRoles: [AllowedRole, ...AllowedRole[]] = ['SDM', 'ADM', 'TUT', 'ME'];

/** Works like `RoleGuard`, except that a tutor passes only for the people in their own care. */
@Injectable({ providedIn: 'root' })
export class PersonGuard implements CanActivate {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly recordChanges = inject(RecordChanges);
  private readonly refusal = inject(Refusal);

  async canActivate(route: ActivatedRouteSnapshot): Promise<GuardResult> {
    try {
      const isAdmitted = await this.admits(route.data['rolesAllowed'] ?? [], parameterOf(route, 'username'));
      // Whoever came here from a list of their family does not know yet that the link has been removed.
      if (!isAdmitted) this.recordChanges.announce(['person']);
      return isAdmitted || this.refusal.forbidden();
    } catch (error) {
      return this.refusal.missing(error);
    }
  }

  /** Returns whether the viewer holds one of the roles towards this person. */
  async admits(roles: readonly AllowedRole[], username?: string): Promise<boolean> {
    const others = roles.filter((code) => code !== 'TUT');
    if (this.authService.hasSomeRole(others, username)) return true;
    if (!roles.includes('TUT') || !this.authService.isTutor()) return false;
    const supervised = await firstValueFrom(this.apiUsersService.getSupervisedUsers(this.authService.getId()));
    return supervised.some((user) => user.username === username);
  }
}
