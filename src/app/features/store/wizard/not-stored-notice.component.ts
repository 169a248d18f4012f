import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@core/services/auth.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** The platform has no place for most of the wizard's fields, so the wizard says that it stores nothing. */
@Component({
  selector: 'app-not-stored-notice',
  imports: [AlertsComponent, AppLinkDirective, TranslatePipe],
  template: `
    <app-alerts type="warning" mensaje="module.store.not_stored" />
    @if (maySetPrices) {
      <a appLink="/admin/registrations/list">{{ 'module.store.go_to_registrations' | translate }}</a>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }
  `,
})
export class NotStoredNoticeComponent {
  protected readonly maySetPrices = inject(AuthService).hasSomeRole(['SDM', 'ADM', 'EDI', 'ACC']);
}
