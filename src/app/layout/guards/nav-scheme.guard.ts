import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { ActivatedRouteSnapshot, CanActivate } from '@angular/router';
import { ApiClubsService } from '@communications/api-clubs.service';
import { AppService } from '@core/services/app.service';
import { navigationOf } from './route-parameters';
import type { StartsEarly } from './sequential.guard';

const kinds = { username: 'user', categorySlug: 'category', teamId: 'team', gameId: 'game' };

/** Loads which section tabs to hide on the page of a user, category, team or game. */
@Injectable({ providedIn: 'root' })
export class NavSchemeGuard implements CanActivate, StartsEarly {
  private readonly appService = inject(AppService);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly router = inject(Router);

  canActivate(route: ActivatedRouteSnapshot): Promise<boolean> {
    return this.start(route)();
  }

  start(route: ActivatedRouteSnapshot): () => Promise<boolean> {
    const navigation = navigationOf(this.router);
    const hidden = this.getHidden(route);
    return async () => {
      this.appService.setNavScheme([]);
      const ids = await hidden;
      // The next page may have set its own by now.
      if (navigationOf(this.router) === navigation) this.appService.setNavScheme(ids);
      return true;
    };
  }

  private async getHidden({ params }: ActivatedRouteSnapshot): Promise<string[]> {
    const found = Object.entries(kinds).find(([parameter]) => params[parameter]);
    if (!found) return [];
    const [parameter, kind] = found;
    const hidden = await this.apiClubsService.getNavTabsToDelete(kind, params[parameter]).catch(() => []);
    return Array.isArray(hidden) ? hidden : [];
  }
}
