import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult } from '@angular/router';
import { worksOnTeam } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { Refusal } from '@layout/guards/refusal.service';

/** The list leaves out the teams that a coach does not work on, and their addresses are closed too. */
@Injectable({ providedIn: 'root' })
export class OwnTeamGuard implements CanActivate {
  private readonly authService = inject(AuthService);
  private readonly refusal = inject(Refusal);

  canActivate({ params: { teamId } }: ActivatedRouteSnapshot): GuardResult {
    return worksOnTeam(this.authService, teamId) || this.refusal.forbidden();
  }
}
