import { Component, computed, effect, inject, Injector, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { ActivatedRoute } from '@angular/router';
import { catchError, firstValueFrom, map, of } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiUsersService } from '@communications/api-users.service';
import { encrypData } from '@core/encryp-data';
import { dayOf, latestBirthdate, yearsBetween } from '@core/days/dates';
import { trimmedNames } from '@core/people';
import type { EncipheredPayload } from '@core/encipher';
import type { Day, UserRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { LinkToken } from '@core/services/link-token.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { AuthCardComponent } from '../auth-card.component';
import { useClubEntry } from '../club-entry';
import { ConsentTextComponent } from '@shared/forms/consent-text.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { submission } from '@shared/forms/submission';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { errorCode, errorStatus, Refused } from '@core/requests/api-error';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { goOn } from '@shared/forms/go-on';
import { SurnameFieldsComponent } from '@shared/forms/surname-fields.component';
import { ExpiredLinkComponent } from './expired-link.component';

/** Below this age a guardian must approve the account. */
const ownConsentAge = 14;
const guardianAge = 18;

type Account = Partial<UserRecord>;

/** The fallback for an account that fails to load: the form then asks only for a new password. */
const activeAccount: Account = { dataProtection: true };

/**
 * Sets the password of the account that an emailed link identifies. If the account was never activated, the user also
 * confirms their details, gives consent and is signed in.
 */
@Component({
  selector: 'app-pass-reset',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    AuthCardComponent,
    ConsentTextComponent,
    DayFieldComponent,
    ExpiredLinkComponent,
    FormActionsComponent,
    FormFields,
    MatButton,
    MatCheckbox,
    SpinnerComponent,
    SurnameFieldsComponent,
  ],
  templateUrl: './pass-reset.component.html',
  styleUrl: '../auth-page.scss',
})
export default class PassResetComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly clubEntry = useClubEntry();
  protected readonly logo = inject(ImagesService).getBarLogo();

  private readonly userId = inject(ActivatedRoute).snapshot.queryParamMap.get('tuserId') ?? '';
  private readonly linkToken = inject(LinkToken);
  private readonly token = this.linkToken.of('pass-reset') ?? '';
  /** "renewed" means that the link had expired and a new one has been emailed. */
  protected readonly link = signal<'good' | 'expired' | 'renewed'>(this.userId && this.token ? 'good' : 'expired');

  protected readonly account = rxResource({
    params: () => (this.link() === 'good' ? { id: this.userId, token: this.token } : undefined),
    stream: ({ params: { id, token } }) =>
      this.apiUsersService.getUserByIdWithToken(id, token, false, true).pipe(
        map(([account]): Account => account ?? activeAccount),
        catchError(() => of(activeAccount)),
      ),
    defaultValue: activeAccount,
  });
  protected readonly notActive = computed(() => this.account.value().dataProtection !== true);
  protected readonly latestBirthdate = computed(() => {
    const isGuardian = this.account.value().userRole?.some(({ role_code }) => role_code === 'TUT');
    return latestBirthdate(isGuardian ? guardianAge : 0);
  });

  protected readonly data = new FormGroup({
    firstName: requiredText(),
    lastName: requiredText(),
    secondSurname: new FormControl<string | null>(null),
    birthdate: new FormControl<Day | null>(null, Validators.required),
    dataProtection: new FormControl(false, { nonNullable: true, validators: Validators.requiredTrue }),
  });
  protected readonly form = new FormGroup({
    data: this.data,
    password: requiredText(),
    passwordConfirm: requiredText(),
  });
  protected readonly sending = submission(this.form, { isChanged: () => false });
  // A retry after a later step fails must not repeat these steps, because the link may be single-use.
  private savedPassword = '';
  private isLinkUsed = false;
  /** The child's account is locked by now, and only the mail to the guardian is missing. */
  private awaitsMail = false;

  constructor() {
    if (this.link() === 'good') void this.checkLink();
    effect(() => {
      if (!this.notActive()) return this.data.disable();
      const { firstName = '', lastName = '', secondSurname = null, birthdate = null } = this.account.value();
      this.data.enable();
      this.data.patchValue({ firstName, lastName, secondSurname, birthdate });
    });
  }

  protected async onUpdatePassword(): Promise<void> {
    await this.sending.run(async () => {
      const { password, passwordConfirm } = this.form.getRawValue();
      if (password !== passwordConfirm) return this.sending.error.set('global.validator.password_mismatch');
      if (this.awaitsMail) return this.leaveToGuardian();
      // Once the user has left the page, its resource is empty.
      const account = this.account.value();
      const payload = encrypData(password);
      if (!(await this.useLink(password, payload))) return;
      if (account.dataProtection !== true) await this.activate(account, payload);
      else await goOn(this.injector, '/auth/pass-changed', { success: 'module.auth.password_change_success' });
    }, 'module.club_settings.general_save_error');
  }

  /** Runs while the form is shown, and replaces it if the link is no longer valid. */
  private async checkLink(): Promise<void> {
    const body = { id: this.userId, token: this.token, onlyCheck: true };
    try {
      await firstValueFrom(this.apiUsersService.acceptMailValidation(body));
    } catch (failure) {
      if (errorCode(failure) === 'EEXPIREDTOKEN') this.link.set('renewed');
      else if (errorStatus(failure) === 401 && errorCode(failure) === 'ENOTVALIDATERESETPASSWORD')
        this.link.set('expired');
    }
  }

  /** Sets the password and validates the account. Returns false if a guardian has to do that. */
  private async useLink(password: string, newPassword: EncipheredPayload): Promise<boolean> {
    const { userId: id, token } = this;
    try {
      if (this.savedPassword !== password) {
        await firstValueFrom(this.apiUsersService.resetPassword(id, { newPassword, token }));
        this.savedPassword = password;
      }
      if (!this.isLinkUsed) await firstValueFrom(this.apiUsersService.acceptMailValidation({ id, token }));
      this.isLinkUsed = true;
      for (const name of ['password', 'passwordConfirm'] as const) this.form.controls[name].disable();
      this.linkToken.forget();
      return true;
    } catch (failure) {
      if (errorStatus(failure) !== 401) throw failure;
      if (errorCode(failure) !== 'EUSERUNDERAGE') {
        this.link.set('expired');
        throw new Refused('global.validator.expiredToken');
      }
      await this.explainGuardian();
      return false;
    }
  }

  private async activate({ username = '' }: Account, password: EncipheredPayload): Promise<void> {
    await this.apiAuthService.login(
      { clubId: this.clubsService.getClubId(), credentials: { username, password } },
      false,
    );
    const { secondSurname, birthdate, ...rest } = trimmedNames(this.data.getRawValue());
    const changes = { ...rest, birthdate, ...(secondSurname !== null && { secondSurname }) };
    const isChild = yearsBetween(birthdate!, dayOf(new Date())) < ownConsentAge;
    await firstValueFrom(
      this.apiUsersService.editUser(this.userId, { ...changes, ...(isChild && { locked: true, validating: true }) }),
    );
    this.awaitsMail = isChild;
    if (isChild) return this.leaveToGuardian();

    const me = { ...this.authService.getMe()!, ...changes };
    this.authService.setStorageCurrentUser(me, this.authService.getToken());
    // A string result means that `getStatusUser` has already redirected the user.
    if (typeof (await this.authService.getStatusUser(me)) === 'string') return;
    if (this.authService.isClubUser() || this.authService.isSuperAdmin()) await this.globalVars.navigate('/');
    // A club without an address of its own shares one, where another club may be open.
    else this.clubEntry.enterOwn(me);
  }

  private explainGuardian(): Promise<boolean> {
    return this.globalVars.navigate('/auth/user-validation', { queryParams: { mailValidatedMinor: true } });
  }

  /** A child's account stays locked until their guardian follows the emailed link. */
  private async leaveToGuardian(): Promise<void> {
    const { userId: id, token } = this;
    try {
      await firstValueFrom(this.apiUsersService.sendMailRegistration({ id, token }));
    } finally {
      this.authService.logout();
      this.appService.broadcast('logout', {});
    }
    await this.explainGuardian();
  }
}
