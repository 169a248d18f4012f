import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { Refusal } from './refusal.service';

/** Redirects a page of the content site to the page that the club has built here to replace it. */
@Injectable({ providedIn: 'root' })
export class ContentPageRedirectGuard implements CanActivate {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly refusal = inject(Refusal);

  async canActivate(route: ActivatedRouteSnapshot): Promise<GuardResult> {
    try {
      const { page } = await firstValueFrom(this.apiWordpressService.getPageNative(route.params['pageId']));
      const native = page?.meta?.pageMasterId?.[0];
      return !native || this.refusal.to(`/content/pages/${native}`);
    } catch (error) {
      return this.refusal.missing(error);
    }
  }
}
