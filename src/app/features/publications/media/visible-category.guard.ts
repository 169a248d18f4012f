import { inject, Injectable } from '@angular/core';
import type { CanActivate, GuardResult, MaybeAsync } from '@angular/router';
import { AuthService } from '@core/services/auth.service';
import { PublicationsService } from '@core/services/publications.service';
import { Refusal } from '@layout/guards/refusal.service';
import { isNewsStaff } from '../rights';

/**
 * A hidden category opens for the staff only. The rendering server has no session and refuses everybody, after which the
 * browser decides again.
 */
@Injectable({ providedIn: 'root' })
export class VisibleCategoryGuard implements CanActivate {
  private readonly authService = inject(AuthService);
  private readonly publicationsService = inject(PublicationsService);
  private readonly refusal = inject(Refusal);

  canActivate(): MaybeAsync<GuardResult> {
    const isOpen = this.publicationsService.getCategory()?.active || isNewsStaff(this.authService);
    return isOpen || this.refusal.unpublished();
  }
}
