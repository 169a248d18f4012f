/*
 * Turns one recovery token into a password reset for a single account. The token is read once,
 * when the component is created, and fetches the accounts it covers; a 401 from that request marks
 * the link as expired. Choosing an account exchanges the token and the account's id for a second
 * token, which travels through `LinkToken` while the id travels in the URL.
 */
import { Component, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, UserRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LinkToken } from '@core/services/link-token.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { submission } from '@shared/forms/submission';
import { errorStatus } from '@core/requests/api-error';
import { AuthCardComponent } from '../auth-card.component';
import { ExpiredLinkComponent } from './expired-link.component';

/** Lets the user choose the account to reset, when several share the e-mail address. */
@Component({
  selector: 'app-pass-select-user',
  imports: [
    AlertsComponent,
    AuthCardComponent,
    ExpiredLinkComponent,
    LazyLoadImageDirective,
    LoadStateComponent,
    TranslatePipe,
  ],
  templateUrl: './pass-select-user.component.html',
  styleUrls: ['../auth-page.scss', './pass-select-user.component.scss'],
})
export default class PassSelectUserComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly globalVars = inject(GlobalVars);
  protected readonly imagesService = inject(ImagesService);
  private readonly linkToken = inject(LinkToken);
  private readonly token = this.linkToken.of('select-user-recover');

  protected readonly users = rxResource({ stream: () => this.apiUsersService.getUsersFromToken(this.token ?? '') });
  /**
   * Other failures, such as a 500, leave this false, so they are not presented as an expired link.
   */
  protected readonly hasExpired = computed(() => errorStatus(this.users.error()) === 401);
  protected readonly sending = submission();

  protected getName({ firstName, lastName, secondSurname }: UserRecord): string {
    // Dropping empty parts avoids stray spaces: "Ana", "Ruiz" and null give "Ana Ruiz".
    return [firstName, lastName, secondSurname].filter(Boolean).join(' ');
  }

  protected getDate(day: string): string {
    // Works on the text alone, so no time zone can shift the day: "2010-05-31" becomes
    // "31/05/2010".
    return day.split('-').reverse().join('/');
  }

  /** The next page gets a token for this one account. */
  protected async selectUser(id: Id): Promise<void> {
    await this.sending.run(async () => {
      const { token } = await firstValueFrom(this.apiUsersService.getUserToken(this.token ?? '', id));
      // Must come before the navigation, because the reset page reads this token while it is
      // constructed and treats a missing one as an expired link.
      this.linkToken.put('pass-reset', token);
      await this.globalVars.navigate('/auth/pass-reset', { queryParams: { tuserId: id } });
    }, 'module.club_settings.general_save_error');
  }
}
