import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, CanActivateChild, UrlTree } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiPublicationsService } from '../../communications/api-publications.service';
import { AuthService } from '../../core/services/auth.service';
import { Refusal } from './refusal.service';

/** Private publications are for people with a role in the club. */
@Injectable({ providedIn: 'root' })
export class PrivatePublicationGuard implements CanActivate, CanActivateChild {
  private readonly authService = inject(AuthService);
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly refusal = inject(Refusal);

  async canActivate(route: ActivatedRouteSnapshot): Promise<boolean | UrlTree> {
    const id = route.params['pubId'];
    if (!id) return true;
    try {
      const { isPrivate } = await firstValueFrom(this.apiPublicationsService.getSinglePublication(id));
      return !isPrivate || this.authService.isVerified() || this.refusal.to('/auth/unauthorized');
    } catch {
      return this.refusal.missing();
    }
  }

  canActivateChild(route: ActivatedRouteSnapshot): Promise<boolean | UrlTree> {
    return this.canActivate(route);
  }
}
