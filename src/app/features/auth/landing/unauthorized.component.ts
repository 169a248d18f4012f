/*
 * Gives someone who was refused a page a way on: a sign-in button without a session, a link to the
 * start page with one. The button takes the refused page from the shared Refusal service, opens
 * the login dialog and rebuilds that page once the dialog reports success.
 */
import { Component, inject, Injector } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@core/services/auth.service';
import { Refusal } from '@layout/guards/refusal.service';
import { openLoginDialog, rebuildPage } from '@shared/dialogs/open-dialogs';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { AuthCardComponent } from '../auth-card.component';

/** Shown instead of a page that the user may not open. A visitor can sign in and go on to it. */
@Component({
  selector: 'app-unauthorized',
  imports: [AppLinkDirective, AuthCardComponent, MatButton, TranslatePipe],
  template: `
    <app-auth-card heading="global.state.no_permission" icon="fas fa-triangle-exclamation">
      <p class="lead">{{ 'global.state.no_permission_for_page' | translate }}</p>
      @if (!authService.isLoggedIn()) {
        <button matButton="filled" class="send" type="button" (click)="signIn()">
          {{ 'module.login.title' | translate }}
        </button>
      } @else {
        <a matButton="filled" class="send" appLink="/">{{ 'module.auth.go_home' | translate }}</a>
      }
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export default class UnauthorizedComponent {
  private readonly injector = inject(Injector);
  private readonly refusal = inject(Refusal);
  protected readonly authService = inject(AuthService);

  /**
   * The page is read before the dialog opens, so a change to the recorded refusal during the
   * sign-in does not alter the destination.
   */
  protected async signIn(): Promise<void> {
    // After a reload nobody knows the page any more.
    const page = this.refusal.requestedPage() ?? '/';
    // A falsy result from the dialog ends the method here, and the user stays on this page.
    if (await openLoginDialog(this.injector)) await rebuildPage(this.injector, page);
  }
}
