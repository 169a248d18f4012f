/*
 * Shows a signed-in user the privacy text with one button, and records the consent when it is
 * pressed. The consent goes to the platform first, then into the stored user, and only then is the
 * club entered. The button stays disabled through both the saving and the change of club, which
 * are tracked separately.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { submission } from '@shared/forms/submission';
import { AuthCardComponent } from '../auth-card.component';
import { useClubEntry } from '../club-entry';
import { PrivacyLeadComponent } from './privacy-lead.component';

/** Asks a signed-in user for the data protection consent required to continue. Pressing the button gives it. */
@Component({
  selector: 'app-data-protection-request',
  imports: [AlertsComponent, AuthCardComponent, MatButton, PrivacyLeadComponent, TranslatePipe],
  template: `
    <app-auth-card
      heading="module.auth.activate_account"
      pageTitle="global.state.no_permission_to_continue"
      [logo]="imagesService.getClubLogoMediumUrl(clubId)"
    >
      <app-privacy-lead text="module.auth.one_step_left" />
      <app-alerts type="danger" [mensaje]="sending.error()" />
      <button
        matButton="filled"
        class="send"
        type="button"
        [disabled]="sending.busy() || clubEntry.isUnderWay()"
        (click)="acceptProtection()"
      >
        {{ 'module.auth.accept_policy_proceed' | translate }}
      </button>
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export default class DataProtectionRequestComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  protected readonly imagesService = inject(ImagesService);

  /** The page opens for signed-in people only. */
  private readonly me = this.authService.getMe()!;
  /**
   * Takes the club of the first role, and the current club if the user has no roles. The service
   * is injected only in that second case, which is allowed because field initialisers run during
   * construction.
   */
  protected readonly clubId = this.me.roles?.[0]?.clubId ?? inject(ClubsService).getClubId();

  protected readonly sending = submission();
  protected readonly clubEntry = useClubEntry();

  protected async acceptProtection(): Promise<void> {
    // The order matters: if the request fails, the following steps are skipped, the stored user
    // stays without consent and the error appears above the button, which can be pressed again.
    await this.sending.run(async () => {
      await firstValueFrom(this.apiUsersService.editUser(this.me.id, { dataProtection: true }));
      // The stored copy does not learn of the edit by itself, so it is replaced by one with the
      // consent set. The other fields and the token stay as they were.
      this.authService.setStorageCurrentUser({ ...this.me, dataProtection: true }, this.authService.getToken());
      // Returns without waiting for the change of club, so from here on it is isUnderWay that
      // keeps the button disabled.
      this.clubEntry.enter(this.clubId);
    }, 'module.club_settings.general_save_error');
  }
}
