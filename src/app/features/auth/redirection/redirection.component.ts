/*
 * Opens the sign-in dialog as soon as the page has rendered and keeps its answer in `isLogedin`,
 * which switches the template between a link to the requested page and a warning with a button
 * that opens the dialog again. The link's address is derived from the `url` input.
 */
import { afterNextRender, Component, computed, inject, Injector, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ClubsService } from '@core/services/clubs.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { openLoginDialog } from '@shared/dialogs/open-dialogs';
import { AuthCardComponent } from '../auth-card.component';

/** The target of external links that need a sign-in. The sign-in dialog then opens the page that they name. */
@Component({
  selector: 'app-redirection',
  imports: [AlertsComponent, AppLinkDirective, AuthCardComponent, MatButton, TranslatePipe],
  template: `
    <app-auth-card pageTitle="module.login.title">
      @if (isLogedin()) {
        <app-alerts type="info" mensaje="module.user.redirect-to-login" />
        <a matButton class="other" [appLink]="target()">{{ 'module.user.redirect-link' | translate }}</a>
      } @else {
        <app-alerts type="warning" mensaje="module.user.bad-login-redirect" />
        <button matButton="filled" class="send" type="button" (click)="openLogin()">
          {{ 'module.login.submit' | translate }}
        </button>
      }
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export default class RedirectionComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);

  readonly url = input<string>();
  readonly username = input<string>();

  protected readonly isLogedin = signal(false);
  /** The URL is untrusted input, so only paths inside the application are accepted. */
  protected readonly target = computed(() => {
    // Without a `url` input the link leads to the start page.
    const address = this.globalVars.getUrlFromRelativePath(this.url() ?? '/');
    // One leading slash is required, and a second slash or a backslash after it is refused, since
    // browsers read both forms as another host: "/teams/4" is kept, while "//host" and "/\host"
    // become "/".
    return /^\/(?![/\\])/.test(address) ? address : '/';
  });

  constructor() {
    // Inputs are not yet set while the constructor runs, and `openLogin` reads two of them.
    afterNextRender(() => void this.openLogin());
  }

  protected async openLogin(): Promise<void> {
    const isSignedIn = await openLoginDialog(this.injector, {
      clubId: this.clubsService.getClubId(),
      dataQuery: { url: this.url() ?? null, username: this.username() ?? null },
      isRedirect: true,
    });
    // A false answer keeps the button on the page, so the user can try again.
    this.isLogedin.set(isSignedIn);
  }
}
