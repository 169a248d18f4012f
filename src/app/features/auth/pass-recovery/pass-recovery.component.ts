/*
 * Takes a username or e-mail address, asks the server to mail a reset link and then opens the
 * confirmation page. The form and its submission are tied together: the template hands the
 * submission to the action bar, and onSubmit runs the request through it. Failures end in the
 * submission with the texts of recoveryErrors, and the user stays on the form.
 */
import { Component, inject, Injector } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { firstValueFrom } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { requiredText } from '@shared/forms/controls';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { submission } from '@shared/forms/submission';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { goOn } from '@shared/forms/go-on';
import { useAuthBars } from '../auth-bars';
import { AuthCardComponent } from '../auth-card.component';

/**
 * Used for both entries below, so an unknown name reads the same as any other failure.
 */
const failed = 'module.auth.restore_password_error';
/** A 404 says that nobody has this name or address. */
const recoveryErrors = { 404: failed, default: failed };

/** Requests the e-mail with the link that resets a forgotten password. */
@Component({
  selector: 'app-pass-recovery',
  imports: [AppLinkDirective, AuthCardComponent, FormActionsComponent, FormFields, MatButton],
  template: `
    <app-auth-card heading="global.title.remember_password">
      <p class="lead">{{ 'module.auth.send_mail_instructions' | translate }}.</p>
      <form [formGroup]="recoverForm" (ngSubmit)="onSubmit()">
        <mat-form-field hideRequiredMarker>
          <mat-label>{{ 'global.placeholder.email_or_username' | translate }}</mat-label>
          <input matInput formControlName="username" autocomplete="username" autocapitalize="none" spellcheck="false" />
          <mat-error>{{ 'global.state.account_missing' | translate }}</mat-error>
        </mat-form-field>
        <app-form-actions stretch verb="module.auth.restore_password" [submission]="sending" />
        <a matButton class="other" appLink="/">{{ 'global.button.return' | translate }}</a>
      </form>
    </app-auth-card>
  `,
  styleUrl: '../auth-page.scss',
})
export default class PassRecoveryComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  /**
   * Read once at creation, so a change of club while the page is open does not affect the request.
   */
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);

  protected readonly recoverForm = new FormGroup({
    username: requiredText(),
  });
  /**
   * With isChanged fixed to false, the form reports no changes whatever has been typed.
   */
  protected readonly sending = submission(this.recoverForm, { isChanged: () => false });

  constructor() {
    useAuthBars({ title: 'global.title.remember_password' });
  }

  protected async onSubmit(): Promise<void> {
    await this.sending.run(async () => {
      // The promise also rejects when the observable completes without a value, so an empty answer
      // counts as a failure.
      await firstValueFrom(this.apiAuthService.recoverPassword(this.recoverForm.getRawValue().username, this.clubId));
      // Comes after the awaited request, so the confirmation never opens for a request that was
      // rejected.
      await goOn(this.injector, '/auth/pass-recovery-sent', { success: 'module.auth.message_sent' });
    }, recoveryErrors);
  }
}
