import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate } from '@angular/router';
import { ApiClubsService } from '@communications/api-clubs.service';
import { AppService } from '@core/services/app.service';

const kinds = { username: 'user', categorySlug: 'category', teamId: 'team', gameId: 'game' };

/** Loads which section tabs to hide on the page of a user, category, team or game. */
@Injectable({ providedIn: 'root' })
export class NavSchemeGuard implements CanActivate {
  private readonly appService = inject(AppService);
  private readonly apiClubsService = inject(ApiClubsService);

  async canActivate(route: ActivatedRouteSnapshot): Promise<boolean> {
    this.appService.setNavScheme([]);
    const found = Object.entries(kinds).find(([parameter]) => route.params[parameter]);
    if (!found) return true;
    const [parameter, kind] = found;
    const hidden = await this.apiClubsService.getNavTabsToDelete(kind, route.params[parameter]).catch(() => []);
    this.appService.setNavScheme(Array.isArray(hidden) ? hidden : []);
    return true;
  }
}
