import { inject, Injectable } from '@angular/core';
import { environment } from '@environments/environment';
import { ClubsService } from '@core/services/clubs.service';
import { PageAddress } from '@core/services/page-address.service';

/** The web view's origin exists on this device only, so links for other people are built on the club's site. */
@Injectable()
export class ClubSiteAddress extends PageAddress {
  private readonly clubsService = inject(ClubsService);

  override get origin(): string {
    const site = this.clubsService.getClubData()?.clubUrl || `https://${environment.urlGeneric.URL}`;
    return site.replace(/\/+$/, '');
  }

  override get originWithPort(): string {
    return this.origin;
  }
}
