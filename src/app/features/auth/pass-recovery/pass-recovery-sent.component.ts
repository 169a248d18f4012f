/*
 * Tells the user that the reset mail is on its way and offers a link back to the start page. It
 * sends nothing and keeps no state, since the request has succeeded before the recovery form leads
 * here.
 */
import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { useAuthBars } from '../auth-bars';
import { AuthCardComponent } from '../auth-card.component';

/** Confirms that the password reset email has been sent. */
@Component({
  selector: 'app-pass-recovery-sent',
  imports: [AppLinkDirective, AuthCardComponent, MatButton, TranslatePipe],
  template: `
    <app-auth-card heading="module.auth.message_sent">
      <p class="lead">{{ 'module.auth.message_sent_alert' | translate }}.</p>
      <p class="lead">{{ 'module.auth.remmbered_password_question' | translate }}</p>
      <a matButton="filled" class="send" appLink="/">{{ 'module.auth.my_account_access' | translate }}</a>
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export default class PassRecoverySentComponent {
  constructor() {
    // The recovery form sets the same title, so it does not change between the two pages.
    useAuthBars({ title: 'global.title.remember_password' });
  }
}
