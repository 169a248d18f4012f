import type { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import type { SignInFailure } from '@communications/api-auth.service';
import { encrypData } from '@core/encryp-data';
import type { Id, Me } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import type { SignInGate } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { DialogFrameComponent } from '../dialog-frame.component';
import { openDialog } from '../open-dialog';

export interface LoginDialogData {
  /** The club to sign in to, instead of the current one. */
  clubId?: Id;
  dataQuery?: {
    /** Shown, and cannot be changed. */
    username?: string | null;
    /** A page of the application that the dialog opens after signing in to `clubId`. */
    url?: string | null;
  };
  /** The page behind the dialog is of no use without signing in: no way to a new account, no dismissing by chance. */
  isRedirect?: boolean;
  /** There is nothing to go back to: only signing in or one of the links closes the dialog. */
  isRolRequest?: boolean;
}

export interface LoginDialogResult {
  signedIn: true;
  user: Me;
}

const required = { nonNullable: true, validators: Validators.required } as const;

type Failure = SignInFailure | SignInGate | HttpErrorResponse;

/** Signs in over the current page. */
@Component({
  selector: 'app-login-dialog',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    DialogFrameComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    ReactiveFormsModule,
    TranslatePipe,
  ],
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
  private readonly fixedName = this.data.dataQuery?.username ?? null;

  protected readonly isApp = environment.app && !environment.isClub;
  protected readonly offersAccount = computed(
    () => !this.data.isRedirect && !!this.clubsService.getClubData()?.clubConfig?.registrationPermission,
  );

  protected readonly form = new FormGroup({
    username: new FormControl({ value: this.fixedName ?? '', disabled: this.fixedName !== null }, required),
    password: new FormControl('', required),
  });
  protected readonly submitLoading = signal(false);
  protected readonly error = signal('');
  private readonly isHeld = signal(!!this.data.isRolRequest || !!this.data.isRedirect);
  protected readonly isLocked = computed(() => this.isHeld() || this.submitLoading());

  /** Only a record means that the person has signed in; `true` that they chose one of the ways out instead. */
  static open(injector: Injector, data: LoginDialogData = {}): Promise<LoginDialogResult | true | undefined> {
    const dialog = openDialog<LoginDialogData, LoginDialogResult | true>(
      injector,
      LoginDialogComponent,
      data,
      'modal-sm',
      { disableClose: data.isRolRequest || data.isRedirect },
    );
    return firstValueFrom(dialog.afterClosed());
  }

  protected async onLogin(): Promise<void> {
    this.error.set('');
    if (this.form.invalid || this.submitLoading()) return;
    this.submitLoading.set(true);
    try {
      await this.signIn();
      this.openTarget();
      this.finish();
    } catch (failure) {
      this.onFailure(failure as Failure);
    } finally {
      this.submitLoading.set(false);
      this.isHeld.set(!!this.data.isRolRequest);
    }
  }

  /** The links that lead elsewhere. */
  protected leave(address: string): void {
    this.dialogRef.close(true);
    void this.globalVars.navigate(address);
  }

  private async signIn(): Promise<void> {
    const { username, password } = this.form.getRawValue();
    const clubId = this.data.clubId ?? this.clubsService.getClubId();
    await this.apiAuthService.login({
      ...(clubId === '-1' ? {} : { clubId }),
      credentials: { username, password: encrypData(password) },
    });
  }

  /** Whoever wrote the link may have put any address into it: only pages of the application open. */
  private openTarget(): void {
    const { clubId, dataQuery } = this.data;
    const address = clubId && dataQuery?.url ? this.globalVars.getUrlFromRelativePath(dataQuery.url) : '';
    if (/^\/(?![/\\])/.test(address)) void this.globalVars.navigate(address);
  }

  private onFailure(failure: Failure): void {
    if (failure === 'NO_DATA_PROTECTION') this.finish();
    // Signed in as well, and the sign-up page is about to open.
    else if (failure === 'NO_ROLES') this.dialogRef.close();
    else if (failure.status === 'UNAUTHORIZED' || failure.status === 'INTERNAL')
      this.error.set('global.alert.incorrect-data');
    else this.error.set('module.club_settings.general_save_error');
  }

  private finish(): void {
    this.dialogRef.close({ signedIn: true, user: this.authService.getMe()! });
  }
}
