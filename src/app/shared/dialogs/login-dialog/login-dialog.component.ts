/*
 * Signs a user in with a name and password, without leaving the page behind the dialog. A submit
 * runs inside `sending`, which sends the credentials, opens the requested page if there is one,
 * and closes the dialog with the user's record. A failure is thrown out of the sign-in step and
 * sorted in one place: some codes still close the dialog, the others leave it open with an error
 * text. The data given by the opener decides what is prefilled, hidden or locked.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import type { SignInFailure } from '@communications/api-auth.service';
import { encrypData } from '@core/encryp-data';
import { AuthService } from '@core/services/auth.service';
import type { SignInGate } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { submission } from '@shared/forms/submission';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { DialogFrameComponent } from '../dialog-frame.component';
import type { LoginDialogData, LoginDialogResult } from '../open-dialogs';

const required = { nonNullable: true, validators: Validators.required } as const;

type Failure = SignInFailure | SignInGate | HttpErrorResponse;

/** A sign-in dialog shown over the current page. */
@Component({
  selector: 'app-login-dialog',
  imports: [DialogFrameComponent, FormActionsComponent, FormFields, MatButton],
  templateUrl: './login-dialog.component.html',
  styleUrl: './login-dialog.component.scss',
  host: { id: 'login-dialog' },
})
export class LoginDialogComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly dialogRef = inject<MatDialogRef<unknown, LoginDialogResult | true>>(MatDialogRef);
  private readonly data = inject<LoginDialogData>(MAT_DIALOG_DATA);
  /**
   * Null means that the user types the name. Any other value, even an empty one, fills the field
   * and disables it.
   */
  private readonly fixedName = this.data.dataQuery?.username ?? null;

  protected readonly hidesLinks = !!this.data.hidesLinks;
  protected readonly isApp = environment.app && !environment.isClub;
  protected readonly offersAccount = computed(
    () => !this.data.isRedirect && !!this.clubsService.getClubData()?.clubConfig?.registrationPermission,
  );

  protected readonly form = new FormGroup({
    username: new FormControl({ value: this.fixedName ?? '', disabled: this.fixedName !== null }, required),
    password: new FormControl('', required),
  });
  protected readonly sending = submission(this.form, { isChanged: () => false });
  /**
   * Both kinds of request start out locked. Once an attempt has ended, `onLogin` keeps the lock
   * only for `isRolRequest`.
   */
  private readonly isHeld = signal(!!this.data.isRolRequest || !!this.data.isRedirect);
  protected readonly isLocked = computed(() => this.isHeld() || this.sending.busy());

  protected async onLogin(): Promise<void> {
    await this.sending.run(async () => {
      try {
        await this.signIn();
        this.openTarget();
        this.finish();
      } catch (failure) {
        this.onFailure(failure as Failure);
      }
      this.isHeld.set(!!this.data.isRolRequest);
    });
  }

  /**
   * The result `true` tells the caller that a link was followed: `openLoginDialog` counts only an
   * object as a sign-in, so it returns false here.
   */
  protected leave(address: string): void {
    this.dialogRef.close(true);
    void this.globalVars.navigate(address);
  }

  private async signIn(): Promise<void> {
    // `getRawValue` includes disabled controls; `value` would leave out a fixed user name.
    const { username, password } = this.form.getRawValue();
    const clubId = this.data.clubId ?? this.clubsService.getClubId();
    // A `clubId` of '-1' is left out of the request altogether instead of being sent.
    await this.apiAuthService.login({
      ...(clubId === '-1' ? {} : { clubId }),
      credentials: { username, password: encrypData(password) },
    });
  }

  /** The URL comes from a link that anyone can write, so only the application's own pages are opened. */
  private openTarget(): void {
    const { clubId, dataQuery } = this.data;
    const address = clubId && dataQuery?.url ? this.globalVars.getUrlFromRelativePath(dataQuery.url) : '';
    // Exactly one leading slash is required: "/news" opens, while "//host" and "/\host" do not,
    // because a browser reads those as another host. The empty string from the line above fails
    // too, so nothing opens.
    if (/^\/(?![/\\])/.test(address)) void this.globalVars.navigate(address);
  }

  /**
   * The two plain string codes must be compared first, since only the remaining failures have a
   * `status`. An HTTP error carries a number there, such as 500, and so ends at the general
   * message.
   */
  private onFailure(failure: Failure): void {
    if (failure === 'NO_DATA_PROTECTION') this.finish();
    // The user is signed in, and the sign-up page is about to open.
    else if (failure === 'NO_ROLES') this.dialogRef.close();
    else if (failure.status === 'UNAUTHORIZED' || failure.status === 'INTERNAL')
      this.sending.error.set('global.alert.incorrect-data');
    else this.sending.error.set('module.club_settings.general_save_error');
  }

  private finish(): void {
    this.dialogRef.close({ signedIn: true, user: this.authService.getMe()! });
  }
}
