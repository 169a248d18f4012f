/*
 * Edits one person through two forms, one for the basic data and one for the password, each on its
 * own tab. The selected tab decides which form is bound and which request a submission sends. The
 * basic form is filled from a record loaded by id when the dialog is used, so the record in the
 * dialog data serves only for its id. Both paths end in the same closing step, which is reached
 * only when the request has succeeded. A failed request therefore leaves the dialog open with what
 * was typed.
 */
import { Component, computed, inject, Injector, signal, viewChild } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatTab, MatTabGroup } from '@angular/material/tabs';
import { firstValueFrom, map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf } from '@core/people';
import type { UserRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { showSuccess } from '@shared/feedback/attempt';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import {
  emailBody,
  requireEmail,
  textControl,
  usernameControl,
  usernameErrors,
  withoutNulls,
} from './forms/user-forms';
import { passwordBody, passwordForm } from './password/password-form';

/** Changes a person's photo, names or password without opening their settings. It closes with the platform's response. */
@Component({
  selector: 'app-user-edit-dialog',
  imports: [DialogFrameComponent, ImageCropperManagerComponent, MatTab, MatTabGroup, FormFields],
  template: `
    <app-dialog-frame
      [heading]="'module.user.edit_user' | translate"
      icon="fas fa-trophy"
      verb="global.button.accept"
      [submission]="sending"
      [record]="person"
    >
      @if (person.isReady()) {
        <app-image-cropper-manager type="user" [id]="user.id" />
        <form autocomplete="off" [formGroup]="form()" (ngSubmit)="onSubmit()">
          <mat-tab-group animationDuration="0ms" [(selectedIndex)]="tab">
            <mat-tab [label]="'global.inscription.personal_data' | translate">
              <div class="form-stack">
                <app-text-field
                  label="global.inscription.name"
                  placeholder="module.user.your_name"
                  [control]="basics.controls.firstName"
                />
                <app-text-field
                  label="global.placeholder.surnames"
                  placeholder="module.user.your_surnames"
                  [control]="basics.controls.lastName"
                />
                <app-text-field
                  label="global.common.e_mail"
                  placeholder="module.user.your_email"
                  type="email"
                  [control]="basics.controls.email"
                />
                <app-text-field
                  label="global.table.headers.user"
                  placeholder="module.user.write_username"
                  [control]="basics.controls.username"
                  [errors]="usernameErrors"
                />
              </div>
            </mat-tab>
            <mat-tab [label]="'global.title.change_password' | translate">
              <div class="form-stack">
                <app-text-field
                  label="module.user.current_password"
                  placeholder="module.user.write_current_password"
                  type="password"
                  [control]="passwords.controls.oldPassword"
                  [errors]="passwordErrors"
                />
                <app-text-field
                  label="module.user.new_password"
                  placeholder="module.user.write_new_password"
                  type="password"
                  [control]="passwords.controls.newPassword"
                  [errors]="passwordErrors"
                />
                <app-text-field
                  label="module.user.repeat_password"
                  placeholder="module.user.repeat_new_password"
                  type="password"
                  [control]="passwords.controls.confNewPassword"
                  [errors]="passwordErrors"
                />
              </div>
            </mat-tab>
          </mat-tab-group>
        </form>
      }
    </app-dialog-frame>
  `,
})
export class UserEditDialogComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly dialogRef = inject(MatDialogRef);
  private readonly injector = inject(Injector);

  /**
   * The class and its template read nothing but the id of this record. The values on screen come
   * from `person`.
   */
  protected readonly user = inject<{ user: UserRecord }>(MAT_DIALOG_DATA).user;
  protected readonly usernameErrors = usernameErrors;
  /**
   * All three password fields share these texts, so a mismatch reads the same on whichever control
   * carries the error.
   */
  protected readonly passwordErrors = {
    required: 'global.validator.required',
    mismatch: 'global.validator.password_mismatch',
  };

  /**
   * Must stay above `person`, `form` and the constructor code. Field initialisers run in order,
   * and `person` reads this group at once.
   */
  protected readonly basics = new FormGroup({
    firstName: textControl(null),
    lastName: textControl(null),
    email: textControl(null, FormValidators.email),
    username: usernameControl(),
  });
  protected readonly person = recordEditor('person', {
    // The response is a list, of which the first entry is the person.
    load: () => this.apiUsersService.getUserById(this.user.id).pipe(map(([user]) => user)),
    form: this.basics,
    // The keys have to match the controls of `basics`. The email is worked out by `emailOf`
    // instead of being read from a field of the same name.
    values: (user) => ({
      firstName: user.firstName,
      lastName: user.lastName,
      email: emailOf(user),
      username: user.username,
    }),
  });
  /**
   * A group of its own keeps the passwords out of what `person` saves, and keeps the rules of one
   * tab from blocking the other.
   */
  protected readonly passwords = passwordForm();
  /**
   * The cropper is rendered only once `person` is ready, and a required query throws if it is read
   * earlier. `updateBasics` may read it because the form that submits sits in the same block.
   */
  private readonly photo = viewChild.required(ImageCropperManagerComponent);
  /**
   * Bound both ways to the tab group: 0 is the personal data, 1 the password. The code tests only
   * for zero or not, so reordering or adding tabs means changing `form` and `onSubmit` too.
   */
  protected readonly tab = signal(0);
  protected readonly form = computed<FormGroup>(() => (this.tab() ? this.passwords : this.basics));
  /**
   * Gets the signal itself and not its current group, so that it can follow a change of tab.
   */
  protected readonly sending = submission(this.form);

  constructor() {
    requireEmail(this.basics.controls.email, this.person.stored);
  }

  protected async onSubmit(): Promise<void> {
    // The same status would mean different things on the two tabs, so each call brings its own
    // text: 401 for a wrong current password, 409 for a username that is taken.
    if (this.tab()) await this.sending.run(() => this.updatePassword(), { 401: 'module.user.current_password_wrong' });
    else await this.sending.run(() => this.updateBasics(), { 409: 'global.validator.username_conflict' });
  }

  private async updateBasics(): Promise<void> {
    // Awaited before the names are sent. If it rejects, `editUser` is not called and the dialog
    // stays open.
    await this.photo().storePending();
    // The email is split off because `emailBody` builds its part of the request, while the
    // remaining fields go through `withoutNulls`.
    const response = await this.person.save(({ email, ...names }) =>
      this.apiUsersService.editUser(this.user.id, { ...withoutNulls(names), ...emailBody(email) }),
    );
    this.finish(response, 'module.user.data_updated');
  }

  private async updatePassword(): Promise<void> {
    // Goes directly to the service, since there is no stored record to compare a password with.
    const request = this.apiUsersService.resetPassword(this.user.id, passwordBody(this.passwords));
    this.finish(await firstValueFrom(request), 'module.user.password_changed');
  }

  private finish(response: object, message: string): void {
    // The injector is handed over because this runs after an await, where `inject` can no longer
    // be called.
    showSuccess(this.injector, message);
    this.dialogRef.close(response);
  }
}
