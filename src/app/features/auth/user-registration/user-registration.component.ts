/*
 * Collects a new member's personal data and creates an account from it. Submitting goes from
 * onRegister through the shared submission to register, which posts the form and branches on the
 * reply. A plain account leads on to the validation page. A reply with a flag opens a dialog
 * instead, and register then calls itself with the user's answer. That second request runs inside
 * the same submission, so a failure in it is reported in the same way as one in the first.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/days/dates';
import { trimmedNames } from '@core/people';
import type { Day } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { useAuthBars } from '../auth-bars';
import { AuthCardComponent } from '../auth-card.component';
import { ConsentTextComponent } from '@shared/forms/consent-text.component';
import { submission } from '@shared/forms/submission';
import { openDialog } from '@shared/dialogs/open-dialog';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { SurnameFieldsComponent } from '@shared/forms/surname-fields.component';
import { UserRegistrationMailDialogComponent } from './user-registration-mail-dialog.component';

/** The first step of a sign-up: the new member's personal data. */
@Component({
  selector: 'app-user-registration',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    AuthCardComponent,
    ConsentTextComponent,
    DayFieldComponent,
    FormActionsComponent,
    FormFields,
    MatButton,
    MatCheckbox,
    SurnameFieldsComponent,
  ],
  templateUrl: './user-registration.component.html',
  styleUrl: '../auth-page.scss',
})
export default class UserRegistrationComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly registrationService = inject(RegistrationsRequestsService);
  private readonly injector = inject(Injector);
  /** The purpose of the sign-up, such as a role in a team, is passed on to the next step. */
  private readonly queryParams = inject(ActivatedRoute).snapshot.queryParams;

  protected readonly club = computed(() => ({ clubPublicName: this.clubsService.getClubPublicName() }));
  /**
   * Taken once when the component is created, so a page left open past midnight keeps the earlier
   * day.
   */
  protected readonly today = dayOf(new Date());
  /** Whoever has signed in without any role is led here, and would otherwise create the same account again. */
  protected readonly signedInAs =
    !this.authService.getClubIds().includes(this.clubsService.getClubId()) && this.authService.getMe()?.username;

  /**
   * The nonNullable controls make getRawValue return strings and booleans without null; only
   * birthdate starts as null. The consent in dataProtection has to be ticked, because requiredTrue
   * rejects false, whereas the second surname and the notifications permission may stay as they
   * are.
   */
  protected readonly registerForm = new FormGroup({
    firstName: requiredText(),
    lastName: requiredText(),
    secondSurname: new FormControl('', { nonNullable: true }),
    email: new FormControl('', { nonNullable: true, validators: [Validators.required, FormValidators.email] }),
    birthdate: new FormControl<Day | null>(null, Validators.required),
    dataProtection: new FormControl(false, { nonNullable: true, validators: Validators.requiredTrue }),
    clubNotificationsPermission: new FormControl(false, { nonNullable: true }),
  });
  protected readonly sending = submission(this.registerForm);

  constructor() {
    useAuthBars({ title: 'global.title.create_account' });
  }

  /**
   * An invalid birth date has a message of its own, and other failures share the default one.
   */
  protected async onRegister(): Promise<void> {
    await this.sending.run(() => this.register(), {
      EINVALIDBIRTHDATE: 'global.validator.birthdate',
      default: 'module.shared.dialog.info.error-registration-user',
    });
  }

  /** `answer` is the user's choice when their e-mail address already has accounts. */
  private async register(answer: { sendMail?: true; force?: true } = {}): Promise<void> {
    // On the first call answer is empty, so the body holds the form's fields alone. The repeated
    // call adds either sendMail or force to the same fields.
    const body = { ...trimmedNames(this.registerForm.getRawValue()), ...answer };
    const account = await firstValueFrom(this.apiUsersService.newRegisterUser(body));
    // Tested before the flag, so a request for the mail ends here and neither opens the dialog
    // again nor goes on to validation.
    if (answer.sendMail) {
      showSuccess(this.injector, 'module.auth.message_sent');
    } else if ('flag' in account) {
      // The dialog has three outcomes: true asks for the mail, false forces a new account, and
      // undefined means that it was closed without an answer. The last must be told apart from
      // false, or dismissing the dialog would create the account.
      const wantsMail = await openDialog<boolean>(this.injector, UserRegistrationMailDialogComponent);
      if (wantsMail !== undefined) await this.register(wantsMail ? { sendMail: true } : { force: true });
    } else {
      // The id and token are stored before the navigation starts, so they are in the service by
      // the time the validation page opens.
      this.registrationService.setRegistrationData(account.id, account.token);
      await this.globalVars.navigate('/auth/user-validation', { queryParams: this.queryParams });
    }
  }
}
