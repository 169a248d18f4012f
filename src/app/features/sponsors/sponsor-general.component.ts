/*
 * Shows the tabs of the sponsor area above the active child route and warns when the loaded
 * settings have `visibility` off. The settings pass through `readSponsorsConfig` before the
 * template sees them. The page title depends on the club's type, since a club that lists
 * federations gets their texts.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { map } from 'rxjs';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import { readSponsorsConfig } from '@core/records/site';
import { followingResource } from '@core/requests/following-resource';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { injectSponsorTexts } from './sponsor-texts';

/** The tabs of the list and the display settings. */
@Component({
  selector: 'app-sponsor-general',
  imports: [AlertsComponent, NavbarTabsComponent, RouterOutlet],
  template: `
    <app-navbar-tabs navbar="navbarSponsor" />
    @if (config.hasValue() && !config.value().visibility) {
      <app-alerts type="warning" dismissable mensaje="module.sponsors.warning_visibility" />
    }
    <router-outlet />
  `,
  styles: `
    app-alerts {
      margin-bottom: var(--space-3);
    }
  `,
})
export class SponsorGeneralComponent {
  private readonly apiSponsorsService = inject(ApiSponsorsService);
  /**
   * The template asks `hasValue()` before it reads `value()`, so no warning appears until there
   * are settings to judge by.
   */
  protected readonly config = followingResource(['sponsor'], {
    stream: () => this.apiSponsorsService.getSponsorConfig().pipe(map(readSponsorsConfig)),
  });

  constructor() {
    usePage({ title: injectSponsorTexts().title });
  }
}
