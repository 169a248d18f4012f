import { isPlatformServer } from '@angular/common';
import { inject, Injectable, makeStateKey, PLATFORM_ID, TransferState } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, CanActivateChild, GuardResult } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { errorStatus } from '@core/requests/api-error';
import type { Id, PublicationRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { PublicationsService } from '@core/services/publications.service';
import { Refusal } from './refusal.service';

/** Private publications need a role in the club. The page reuses the publication that this guard has loaded. */
@Injectable({ providedIn: 'root' })
export class PrivatePublicationGuard implements CanActivate, CanActivateChild {
  private readonly authService = inject(AuthService);
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly publicationsService = inject(PublicationsService);
  private readonly refusal = inject(Refusal);
  private readonly transferState = inject(TransferState);
  private readonly isServer = isPlatformServer(inject(PLATFORM_ID));

  async canActivate(route: ActivatedRouteSnapshot): Promise<GuardResult> {
    const id = route.params['pubId'];
    if (!id) return true;
    try {
      const publication = await this.read(id);
      const mayRead = !publication.isPrivate || this.authService.isVerified();
      // Visitors only learn that the post exists, and so does a member whose session has ended.
      if (publication.isPrivate && mayRead && !publication.card) return await this.refusal.missing();
      if (mayRead) this.publicationsService.setPublication(publication);
      // The rendering server has no session: it sends the page without the publication, and the browser checks access.
      return mayRead || this.isServer || this.refusal.membersOnly();
    } catch (error) {
      // A refusal only means that the rendering server has no session.
      const isRefused = [401, 403].includes(errorStatus(error));
      return (this.isServer && isRefused) || this.refusal.missing(error);
    }
  }

  /**
   * The rendering server hands public posts on, so that a visitor's browser need not wait for them. Members load them
   * again, since they may see the names of more people.
   */
  private async read(id: Id): Promise<PublicationRecord> {
    const key = makeStateKey<PublicationRecord | null>(`publication ${id}`);
    const served = this.transferState.get(key, null);
    this.transferState.remove(key);
    if (served && !this.authService.isLoggedIn()) {
      this.publicationsService.setPublicationId(id);
      return served;
    }
    const publication = await firstValueFrom(this.apiPublicationsService.getSinglePublication(id, true));
    if (this.isServer && !publication.isPrivate) this.transferState.set(key, publication);
    return publication;
  }

  canActivateChild(route: ActivatedRouteSnapshot): Promise<GuardResult> {
    return this.canActivate(route);
  }
}
