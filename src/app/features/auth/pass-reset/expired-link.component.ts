import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** Says that a mail's link has expired, and offers to request a new one. */
@Component({
  selector: 'app-expired-link',
  imports: [AlertsComponent, AppLinkDirective, MatButton, TranslatePipe],
  template: `
    <app-alerts type="danger" mensaje="global.validator.expiredToken" />
    <a matButton="filled" appLink="/auth/pass-recovery">{{ 'module.auth.restore_password' | translate }}</a>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-4);
    }
  `,
})
export class ExpiredLinkComponent {}
