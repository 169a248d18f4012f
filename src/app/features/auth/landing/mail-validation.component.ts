/*
 * Posts the token of a mail's link only when the user presses the button, so opening the page
 * validates nothing by itself. A click sends that token with the account id from the URL and the
 * current club id. After a success the token is forgotten and the user moves on to the start page.
 * After a failure an alert appears, together with a link home.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { LinkToken } from '@core/services/link-token.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { goOn } from '@shared/forms/go-on';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { submission } from '@shared/forms/submission';
import { AuthCardComponent } from '../auth-card.component';
import { PrivacyLeadComponent } from './privacy-lead.component';

/** The target of the link in the mail that verifies an e-mail address. */
@Component({
  selector: 'app-mail-validation',
  imports: [AlertsComponent, AppLinkDirective, AuthCardComponent, MatButton, PrivacyLeadComponent, TranslatePipe],
  template: `
    <app-auth-card heading="module.auth.validate_email">
      <app-privacy-lead text="module.auth.email_change" />
      <app-alerts type="danger" [mensaje]="sending.error()" />
      <button matButton="filled" class="send" type="button" [disabled]="sending.busy()" (click)="mailValidate()">
        {{ 'module.auth.accept_policy_proceed' | translate }}
      </button>
      @if (sending.error()) {
        <a matButton class="other" appLink="/">{{ 'global.navigation.home' | translate }}</a>
      }
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export default class MailValidationComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubsService = inject(ClubsService);
  private readonly linkToken = inject(LinkToken);
  private readonly injector = inject(Injector);
  /**
   * Read once, when the component is created, so a second click after a failure sends the same
   * token again.
   */
  private readonly token = this.linkToken.of('user-mail');

  /** The account id, from the URL. */
  readonly id = input<Id>();

  protected readonly sending = submission();

  protected async mailValidate(): Promise<void> {
    // A URL without an id gives undefined, which JSON would drop from the body, so null is sent in
    // its place.
    const body = { id: this.id() ?? null, token: this.token };
    await this.sending.run(
      async () => {
        await firstValueFrom(this.apiUsersService.mailValidation(this.clubsService.getClubId(), body));
        // Runs only once the request has succeeded. A rejected one throws on the line above, which
        // keeps the token for another try.
        this.linkToken.forget();
        await goOn(this.injector, '/');
      },
      { 401: 'global.validator.expiredToken', default: 'module.club_settings.general_save_error' },
    );
  }
}
