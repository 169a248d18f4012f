import { Component, inject, Injector, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ClubsService } from '@core/services/clubs.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { openBeside } from '@shared/text/open-beside';

/**
 * Replaces the card gateway's form in the phone application, where it cannot be posted: iOS would hand it to the
 * browser without its fields, and Android would load the gateway in place of the application.
 */
@Component({
  selector: 'app-gateway-on-site',
  imports: [AlertsComponent, MatButton, TranslatePipe],
  template: `
    <app-alerts type="info" mensaje="module.store.public.gateway_needs_browser" />
    @if (hasSite) {
      <button matButton="filled" type="button" (click)="openSite()">
        {{ 'module.store.public.continue_on_site' | translate }}
      </button>
    }
  `,
  styles: ':host { display: grid; gap: var(--space-3); }',
})
export class GatewayOnSiteComponent {
  private readonly injector = inject(Injector);

  /** The page of the club's site that leads to the gateway. */
  readonly page = input.required<string>();

  protected readonly hasSite = !!inject(ClubsService).getClubData()?.clubUrl;

  protected openSite(): void {
    openBeside(this.injector, this.page());
  }
}
