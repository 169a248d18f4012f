/*
 * Saves the credentials of a pending registration, then requests its activation mail, as two
 * separate steps. `onRegister` runs the first through `sending`, which reports its errors, and
 * continues to `sendMail` only on success; from there `view` moves from "sending" to "completed"
 * or "unsent". The id and token from the registration service serve both steps. With
 * `mailValidatedMinor=true` in the URL the page skips all this and starts at "completed".
 */
import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import { encrypData } from '@core/encryp-data';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { FuseSplashScreen } from '@core/services/fuse-splash-screen.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { requiredText } from '@shared/forms/controls';
import { submission } from '@shared/forms/submission';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { useAuthBars } from '../auth-bars';
import { AuthCardComponent } from '../auth-card.component';

/**
 * The keys are the error names that Angular's validators set on the control, and their order here
 * is the order of the messages.
 */
const usernameErrors = {
  required: 'global.validator.required',
  minlength: 'global.validator.username_short',
  maxlength: 'global.validator.username_long',
  pattern: 'global.validator.username_pattern',
};

function passwordMatchValidator({ value }: AbstractControl<{ password: string; confPassword: string }>) {
  // The error lands on the group, not on either field. Two empty passwords count as equal, so it
  // is the `required` rule of each field that rejects them.
  return value.password === value.confPassword ? null : { mismatch: true };
}

/**
 * The second sign-up step: user name and password, then the activation email. A child whose guardian must activate
 * the account also lands here, on the last view.
 */
@Component({
  selector: 'app-user-registration-validation',
  imports: [AlertsComponent, AuthCardComponent, FormActionsComponent, FormFields, MatButton, SpinnerComponent],
  templateUrl: './user-registration-validation.component.html',
  styleUrl: '../auth-page.scss',
})
export default class UserRegistrationValidationComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);
  private readonly fuseSplashScreen = inject(FuseSplashScreen);
  private readonly globalVars = inject(GlobalVars);
  private readonly registrationService = inject(RegistrationsRequestsService);
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;

  /**
   * Read once, on creation, so the page relies on the earlier sign-up step having stored the
   * registration before it opens.
   */
  private readonly account = this.registrationService.getRegistration();
  /**
   * The URL only gives the starting value; `saveCredentials` replaces it with the server's answer.
   */
  protected readonly minor = signal(this.query.get('mailValidatedMinor') === 'true');
  /**
   * Depends on `minor`, so it has to be declared after it.
   */
  protected readonly view = signal<'form' | 'sending' | 'unsent' | 'completed'>(this.minor() ? 'completed' : 'form');

  protected readonly registerForm = new FormGroup(
    {
      username: new FormControl('', {
        nonNullable: true,
        validators: [
          Validators.required,
          Validators.minLength(3),
          Validators.maxLength(20),
          Validators.pattern(/^[A-Za-z0-9_]+$/),
        ],
      }),
      password: requiredText(),
      confPassword: requiredText(),
    },
    passwordMatchValidator,
  );
  protected readonly sending = submission(this.registerForm);

  constructor() {
    useAuthBars({ title: 'module.auth.end_register' });
  }

  /** Returns every rule that the name breaks, so that the user can correct them all at once. */
  protected usernameErrors(): string[] {
    // `errors` is null for a valid name, which yields an empty list.
    const { errors } = this.registerForm.controls.username;
    // "a-" is both too short and outside the pattern, so it gives two texts. An empty name gives
    // only the `required` one, because Angular's length and pattern rules skip empty values.
    return Object.entries(usernameErrors).flatMap(([name, text]) => (errors?.[name] ? [text] : []));
  }

  protected async onRegister(): Promise<void> {
    const isSaved = await this.sending.run(() => this.saveCredentials(), {
      401: 'global.validator.expiredToken',
      409: 'global.validator.username_conflict',
      default: 'module.shared.dialog.info.error-registration-user',
    });
    // After a failed save the form stays in view, since only `sendMail` changes `view`.
    if (isSaved) await this.sendMail();
  }

  /** The user name and password are already saved, so a retry only sends the email again. */
  protected async sendMail(): Promise<void> {
    const { id, token } = this.account;
    const focusId = this.query.get('focusId');
    // A role counts only together with a `focusId`; without one, `role` is null here even if the
    // URL names it.
    const role = focusId && this.query.get('role');
    this.view.set('sending');
    try {
      // Absent values are left out instead of being sent as null: a URL with only `role=PLA` gives
      // just the id and token.
      const request = { id: id!, token, ...(role && { role }), ...(focusId && { focusId }) };
      await firstValueFrom(this.apiUsersService.sendMailRegistration(request));
      // Reached only once the request has succeeded; a failure jumps to the catch block and leaves
      // the stored registration in place.
      this.registrationService.setRegistrationData(null, null);
      this.view.set('completed');
    } catch {
      // The error goes no further than this view, so callers of `sendMail` never see a rejection.
      this.view.set('unsent');
    }
  }

  protected async goToHome(): Promise<void> {
    // A failed club request is ignored, so that it cannot keep the user from leaving this page.
    await this.apiClubsService.getClubFromId().catch(() => undefined);
    this.appService.setForceNavigation(true);
    this.fuseSplashScreen.showDeviceSplashScreen();
    await this.globalVars.navigate('/');
    // Waits for the navigation to finish, so the splash screen covers the change of page.
    this.fuseSplashScreen.forceHide();
  }

  private async saveCredentials(): Promise<void> {
    const { username, password } = this.registerForm.getRawValue();
    const { id, token } = this.account;
    const body = { username, password: encrypData(password) };
    // A rejection passes to `sending` in `onRegister`, which maps 401 and 409 to messages of their
    // own.
    const { minor } = await firstValueFrom(
      this.apiUsersService.newRegisterUserValidation(body, this.clubsService.getClubId(), id!, token!),
    );
    // An answer without `minor` counts as false.
    this.minor.set(!!minor);
  }
}
