/*
 * Runs a dialog with two modes, a list to pick from and a form that creates a user, and closes it
 * with the chosen person. Both ways go through `sending` and end in `closeWith`, which first
 * carries out what the user is wanted for. If that fails after a creation, the new user is kept,
 * so that a further save does not create a second one. Refusals and unsupported characters are
 * shown as the submission's error and leave the dialog open.
 */
import { Component, EnvironmentInjector, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { ShowOnDirtyErrorStateMatcher } from '@angular/material/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { from, lastValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { UnsupportedCharacterError } from '@core/base64-text';
import { latestBirthdate } from '@core/days/dates';
import type { Day, UserRecord } from '@core/records';
import { compactPhone } from '@core/phones';
import { AuthService } from '@core/services/auth.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt } from '@shared/feedback/attempt';
import { isSame } from '@shared/forms/changes';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { submission } from '@shared/forms/submission';
import { SurnameFieldsComponent } from '@shared/forms/surname-fields.component';
import { UserCreation } from '../shared/user-creation.service';
import { UserImportCsv } from '../shared/user-import-csv';
import { keyErrors } from '../user-status';
import type { PickedUser, UserPickData } from './pick-row';
import { UserPickListComponent } from './user-pick-list.component';

const notSaved = 'module.shared.dialog.info.error-saved-information';
/** Another try would not give somebody of age a tutor. */
const pickErrors = { ESUPERVISEDAGEMAJORITY: 'module.shared.request.supervised_of_age' };
/**
 * Extends the picking errors with a general message for whatever else goes wrong while saving.
 */
const createErrors = { ...pickErrors, default: notSaved };

/** Lets the user pick one of the club's users or create a new one. */
@Component({
  selector: 'app-user-create-dialog',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FormFields,
    MatButton,
    MatCheckbox,
    SurnameFieldsComponent,
    UserPickListComponent,
  ],
  templateUrl: './user-create-dialog.component.html',
})
export class UserCreateDialogComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly userCreation = inject(UserCreation);
  private readonly translate = inject(TranslateService);
  private readonly dialogRef = inject<MatDialogRef<unknown, PickedUser>>(MatDialogRef);
  /**
   * Null if the dialog was opened without data, hence the optional chaining wherever it is read.
   */
  private readonly data = inject<UserPickData | null>(MAT_DIALOG_DATA, { optional: true });
  /** The activation mail is answered after the dialog has closed. */
  private readonly environment = inject(EnvironmentInjector);

  protected readonly notice = this.data?.notice;
  protected readonly isCreating = signal(false);
  /**
   * With `ofAge` the limit is reckoned for 18 years, otherwise for 0.
   */
  protected readonly latestBirthdate = latestBirthdate(this.data?.ofAge ? 18 : 0);
  protected readonly phones = ['phone1', 'phone2', 'phone3'];
  protected readonly whileTyping = new ShowOnDirtyErrorStateMatcher();
  protected readonly form = inject(NonNullableFormBuilder).group({
    firstName: requiredText(),
    lastName: requiredText(),
    secondSurname: [''],
    birthdate: [null as Day | null],
    email: ['', FormValidators.email],
    phone1: ['', FormValidators.phone],
    phone2: ['', FormValidators.phone],
    phone3: ['', FormValidators.phone],
    otherObservations: [''],
    notification: [{ value: false, disabled: true }],
    clubNotificationsResponsibleAll: [false],
    dataPrivacyAll: [false],
  });
  /**
   * Must stand after the form and before anything fills it: it is the state against which changes
   * are measured.
   */
  private readonly blank = this.form.getRawValue();
  /**
   * While the list is shown there is no form to submit, so a half-filled one does not stand in the
   * way of picking. What was typed still counts as a change in either mode.
   */
  protected readonly sending = submission(() => (this.isCreating() ? this.form : null), {
    isChanged: () => !isSame(this.form.getRawValue(), this.blank),
  });
  /** Set once the user exists, so that another try only finishes what they are wanted for. */
  private created?: UserRecord;

  constructor() {
    const { email, notification } = this.form.controls;
    // The activation mail needs an address. Emptying the address also clears the tick, because
    // `getRawValue` includes disabled controls and would otherwise still ask for a mail. Disabling
    // the form without events, as `save` does, keeps this from running then.
    email.valueChanges.pipe(takeUntilDestroyed()).subscribe((address) => {
      if (address) notification.enable();
      else notification.reset({ value: false, disabled: true });
    });
  }

  protected switchMode(): void {
    // The message belongs to the mode that is being left.
    this.sending.error.set('');
    this.isCreating.update((isCreating) => !isCreating);
  }

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      // `created` stays undefined after a refusal, so the next save tries to create again. After a
      // success it is set: if `use` then fails, the next save skips `create` and goes straight to
      // `closeWith`.
      const user = (this.created ??= await this.create().catch((error: unknown) => this.explain(error)));
      // The reason is already on display, set by `create` or `explain`.
      if (!user) return;
      // What is typed from now on would not be saved.
      this.form.disable({ emitEvent: false });
      await this.closeWith({ status: true, userId: user.id, user });
    }, createErrors);
  }

  protected async pick(picked: PickedUser): Promise<void> {
    // No user is created here, so the message about unsaved information is left out of the errors.
    await this.sending.run(() => this.closeWith(picked), pickErrors);
  }

  private async closeWith(picked: PickedUser): Promise<void> {
    // `from` accepts a promise as well as an observable, and the default value keeps one that
    // completes without a value from counting as an error. A failure skips the closing. An
    // observable must complete, or the dialog stays open.
    if (this.data?.use) await lastValueFrom(from(this.data.use(picked.userId)), { defaultValue: null });
    this.dialogRef.close(picked);
  }

  /** Returns nobody if the platform refuses the user, and says why. */
  private async create(): Promise<UserRecord | undefined> {
    // Takes the mail and the two consents out of `values`, so that they do not end up in the CSV.
    // The consents travel separately.
    const { notification, clubNotificationsResponsibleAll, dataPrivacyAll, ...values } = this.form.getRawValue();
    // Being in an async method, an error thrown here becomes a rejection, which the `catch` in
    // `save` receives.
    const csv = UserImportCsv.encodeUser('user', {
      ...values,
      phone1: compactPhone(values.phone1),
      phone2: compactPhone(values.phone2),
      phone3: compactPhone(values.phone3),
    });
    const consents = { clubNotificationsResponsibleAll, dataPrivacyAll };
    const outcome = await this.userCreation.create(csv, consents, 'FAN');
    if (!outcome.user) {
      // A refusal brings its own text; without one the general message has to do.
      this.sending.error.set(outcome.refusal ? this.withWayOn(outcome.refusal) : notSaved);
      return undefined;
    }
    if (notification) {
      const mail = this.apiUsersService.sendMailRegistration({ ids: [outcome.user.id] });
      // Not awaited: the user exists already, and a mail that fails must not hold up the closing
      // or undo the creation.
      void attempt(this.environment, mail, keyErrors);
    }
    return outcome.user;
  }

  /** A coach's list holds only the people of their teams, so it may lack somebody whom the club knows. */
  private withWayOn(refusal: string): string {
    const seesEverybody = this.authService.isAdministrator() || this.authService.isCoordinatorClub();
    // For a coach the refusal is followed by a full stop and the advice to ask the office.
    return seesEverybody ? refusal : `${refusal}. ${this.translate.instant('module.user.ask_office_to_link')}`;
  }

  /**
   * Turns unsupported characters into a message that names them through the error's parameters.
   * Other errors are thrown on to `sending.run`, which has `createErrors` for them.
   */
  private explain(error: unknown): undefined {
    if (!(error instanceof UnsupportedCharacterError)) throw error;
    this.sending.error.set(this.translate.instant('global.validator.unsupported_character_typed', error.params));
  }
}
