/*
 * Stacks the fan widget above the right column's banners, and has the column measured again three
 * seconds after rendering. Both the widget and the measuring are left out when the environment is
 * flagged as `app`.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, computed, inject, PLATFORM_ID } from '@angular/core';
import { environment } from '@environments/environment';
import { ClubsService } from '@core/services/clubs.service';
import { reloadAside } from '../aside-reload';
import { BannersRightComponent } from '../banners/banners-right.component';
import { FanEngagementComponent } from './fan-engagement.component';

/** The right column's banners. For one club, an external fan widget comes above them. */
@Component({
  selector: 'app-aside-news',
  imports: [BannersRightComponent, FanEngagementComponent],
  template: `
    @if (hasFanEngagement()) {
      @defer (on immediate) {
        <app-fan-engagement />
      }
    }
    <app-banners-right />
  `,
})
export class AsideNewsComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  /**
   * The server leaves the widget out. So does an environment without a club id, which is tested
   * first so that two missing ids cannot count as a match.
   */
  protected readonly hasFanEngagement = computed(
    () =>
      this.isBrowser &&
      !environment.app &&
      !!environment.fanEngagementClubId &&
      this.clubsService.getClubId() === environment.fanEngagementClubId,
  );

  constructor() {
    if (!environment.app) reloadAside(() => 'right', { delay: 3000 });
  }
}
