/*
 * Decides in two stages whether a viewer may open a person's forms. Roles are checked first,
 * without a request; for anybody else the person is looked up and the card's rule for coaches
 * decides.
 */
import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { AuthService } from '@core/services/auth.service';
import { Refusal } from '@layout/guards/refusal.service';
import { CardAccess } from '../card/card-access.service';

/** The office opens anybody's forms. Coaches and coordinators open only those of the people whose card they may see. */
@Injectable({ providedIn: 'root' })
export class StaffGuard implements CanActivate {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly cardAccess = inject(CardAccess);
  private readonly refusal = inject(Refusal);

  async canActivate({ params: { username } }: ActivatedRouteSnapshot): Promise<GuardResult> {
    if (this.authService.hasSomeRole(['SDM', 'ADM', 'ACC', 'ME'], username)) return true;
    try {
      const [user] = await firstValueFrom(this.apiUsersService.getPublicUserInfo(username));
      // An empty answer means that nobody has this user name, which is reported as missing, not as
      // forbidden.
      if (!user) return this.refusal.missing();
      // The await inside the `try` lets a failed check reach the `catch` too.
      return (await this.cardAccess.isCoachOf({ id: user.id, username })) || this.refusal.forbidden();
    } catch (error) {
      return this.refusal.missing(error);
    }
  }
}
