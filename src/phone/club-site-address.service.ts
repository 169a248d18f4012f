import { inject, Injectable } from '@angular/core';
import { siteOf } from '@core/addresses';
import { ClubsService } from '@core/services/clubs.service';
import { PageAddress } from '@core/services/page-address.service';

/** The web view's origin exists on this device only, so links for other people are built on the club's site. */
@Injectable()
export class ClubSiteAddress extends PageAddress {
  private readonly clubsService = inject(ClubsService);

  override get origin(): string {
    return siteOf(this.clubsService.getClubData());
  }

  override get originWithPort(): string {
    return this.origin;
  }
}
