/*
 * Lets a person change their password by giving the current one and the new one twice. `save` runs
 * the request through `submission`, which also drives the save bar, and reports success if that
 * run succeeds. `change` sends the enciphered passwords and, on a refusal with status 401, finds
 * out whether the password or the session is the cause.
 */
import { Component, inject, Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { errorStatus } from '@core/requests/api-error';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { usePersonPage } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { SaveBarComponent } from '../../person/save-bar.component';
import { passwordBody, passwordForm } from './password-form';

@Component({
  selector: 'app-user-edit-password',
  imports: [PersonHeadingComponent, FormFields, SaveBarComponent],
  template: `
    <app-person-heading text="global.title.change_password" />
    <form class="card" [formGroup]="form" (ngSubmit)="save()">
      <app-text-field
        label="module.user.current_password"
        type="password"
        autocomplete="current-password"
        [control]="form.controls.oldPassword"
      />
      <app-text-field
        label="module.user.new_password"
        type="password"
        autocomplete="new-password"
        [control]="form.controls.newPassword"
      />
      <app-text-field
        label="module.user.repeat_new_password"
        type="password"
        autocomplete="new-password"
        [control]="form.controls.confNewPassword"
        [errors]="{ mismatch: 'global.validator.password_mismatch' }"
      />
      <app-save-bar [submission]="sending" />
    </form>
  `,
  styleUrl: '../../person/person.scss',
  styles: 'form { max-width: 520px; }',
})
export default class UserEditPasswordComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);
  private readonly user = usePersonPage('global.title.change_password').user;

  protected readonly form = passwordForm();
  /**
   * Shared by the save bar and `save`, so the bar follows the very request that `save` starts.
   */
  protected readonly sending = submission(this.form);

  protected async save(): Promise<void> {
    // The key given here is the text for a failed run, which blames the current password; this is
    // why `change` must first let an ended session fail in its own way.
    if (await this.sending.run(() => this.change(), 'module.user.current_password_error'))
      showSuccess(this.injector, 'module.user.password_updated');
  }

  private async change(): Promise<void> {
    try {
      await firstValueFrom(this.apiUsersService.resetPassword(this.user.id, passwordBody(this.form)));
    } catch (refusal) {
      // A wrong password is refused like an ended session, which fails any other call, too.
      if (errorStatus(refusal) === 401)
        await firstValueFrom(this.apiUsersService.getUserClubInfo(this.clubId, this.user.id));
      // Reached for any other status, or when the second call went through and the session is
      // therefore still valid. If the second call fails, its error leaves this method and the
      // first refusal is dropped.
      throw refusal;
    }
  }
}
