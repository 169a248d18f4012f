import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { AuthCardComponent } from '../auth-card.component';

/** Confirms that the password has been changed. */
@Component({
  selector: 'app-pass-changed',
  imports: [AppLinkDirective, AuthCardComponent, MatButton, TranslatePipe],
  template: `
    <app-auth-card heading="module.auth.password_changed">
      <p class="lead">{{ 'module.auth.password_change_success' | translate }}</p>
      <a matButton="filled" class="send" appLink="/">{{ 'module.auth.my_account_access' | translate }}</a>
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export default class PassChangedComponent {}
