/*
 * Shows a username and password form and emits the user once the login has succeeded. onLogin runs
 * signIn through the submission; signIn logs in, broadcasts the logout event and then emits, in
 * that order. A rejection goes to onFailure, which puts a message key on the submission's error
 * unless the rejection is a plain string.
 */
import { Component, inject, output } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { ApiAuthService } from '@communications/api-auth.service';
import type { SignInFailure } from '@communications/api-auth.service';
import { encrypData } from '@core/encryp-data';
import type { Me } from '@core/records';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** Signs a user in without leaving the sign-up. */
@Component({
  selector: 'app-sign-in-form',
  imports: [AppLinkDirective, FormActionsComponent, FormFields],
  template: `
    <form class="form-stack" [formGroup]="loginForm" (ngSubmit)="onLogin()">
      <mat-form-field>
        <mat-label>{{ 'global.placeholder.username' | translate }}</mat-label>
        <input matInput formControlName="username" autocomplete="username" autocapitalize="none" spellcheck="false" />
        <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
      </mat-form-field>
      <app-text-field
        label="global.placeholder.password"
        type="password"
        autocomplete="current-password"
        [control]="loginForm.controls.password"
      />
      <a appLink="/auth/pass-recovery">{{ 'module.registrations.remember_password' | translate }}</a>
      <app-form-actions stretch verb="global.button.login" [submission]="sending" />
    </form>
  `,
  styles: 'a { min-height: var(--target); justify-self: start }',
})
export class SignInFormComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);

  readonly signedIn = output<Me>();

  protected readonly loginForm = inject(NonNullableFormBuilder).group({
    username: ['', Validators.required],
    password: ['', Validators.required],
  });
  /**
   * isChanged answers false whatever has been typed, so half-filled credentials never count as a
   * change.
   */
  protected readonly sending = submission(this.loginForm, { isChanged: () => false });

  protected async onLogin(): Promise<void> {
    // The catch sits inside the callback, so run sees a promise that resolves even after a refused
    // login, and the message comes from onFailure.
    await this.sending.run(() => this.signIn().catch((failure) => this.onFailure(failure)));
  }

  private async signIn(): Promise<void> {
    const { username, password } = this.loginForm.getRawValue();
    const credentials = { username, password: encrypData(password) };
    // A rejection here skips both the broadcast and the emit, so a failed attempt leaves the
    // running sign-up as it was.
    const user = await this.apiAuthService.login({ clubId: this.clubsService.getClubId(), credentials });
    // The running sign-up then forgets the former user, whose session may have ended by itself.
    this.appService.broadcast('logout', {});
    // Emitted last, so a listener acts only after the logout broadcast has gone out.
    this.signedIn.emit(user);
  }

  private onFailure(failure: SignInFailure | string): void {
    // The user is signed in, and on the way to give consent or to ask for a role.
    if (typeof failure === 'string') return;
    // Both statuses are shown as wrong credentials. Any other, or a thrown error without a status,
    // gives the general send error.
    const isRefused = failure.status === 'UNAUTHORIZED' || failure.status === 'INTERNAL';
    this.sending.error.set(isRefused ? 'module.registrations.wrong_credentials' : 'module.registrations.send_error');
  }
}
