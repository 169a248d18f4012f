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
  private asked?: { address: string; after?: number; hidden: Promise<string[]> };

  canActivate(route: ActivatedRouteSnapshot): Promise<boolean> {
    this.asked = undefined;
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

  private getHidden({ params }: ActivatedRouteSnapshot): Promise<string[]> {
    const [parameter, kind] = Object.entries(kinds).find(([name]) => params[name]) ?? [];
    if (!parameter || !kind) return Promise.resolve([]);
    const address = `${kind}/${params[parameter]}`;
    const after = this.router.lastSuccessfulNavigation()?.id;
    // A redirect to one of the record's tabs would ask again before any page has opened.
    if (this.asked?.address === address && this.asked.after === after) return this.asked.hidden;
    const request = this.apiClubsService.getNavTabsToDelete(kind, params[parameter]);
    const hidden = request.catch(() => (this.asked = undefined)).then((ids) => (Array.isArray(ids) ? ids : []));
    this.asked = { address, after, hidden };
    return hidden;
  }
}
