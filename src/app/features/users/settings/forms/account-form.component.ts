/*
 * Edits a person's user name, e-mail address, biography and photo, and saves them in one action
 * with the privacy switches. `recordEditor` loads the account into the form, and `save` then
 * writes the photo, the privacy settings, the account data and the user name in that order. The
 * order matters because two of the requests write the same record and a new name forces the page
 * to be opened again. `reopenAs` does this, either as a new tab or by changing the address.
 */
import { Component, DestroyRef, EnvironmentInjector, inject, viewChild } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf } from '@core/people';
import { errorStatus } from '@core/requests/api-error';
import { GlobalVars } from '@globals/globals.variable';
import { injectRecordTab, RECORD_TAB } from '@layout/table-tabs/record-tab';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import type { CardUser } from '../../card/card-user';
import { injectPerson, notSavedKey, savedKey, userReader } from '../../person/person';
import { personParts } from '../../person/person-parts';
import { addUserTab } from '../../shared/open-dialogs';
import { privacyForm } from '../privacy/privacy-rules';
import { PrivacySwitchesComponent } from '../privacy/privacy-switches.component';
import { emailBody, requireEmail, textControl, usernameControl, usernameErrors } from './user-forms';

/** The user name, e-mail address, biography and photo. One press saves them together with the privacy switches. */
@Component({
  selector: 'app-account-form',
  imports: [ImageCropperManagerComponent, LoadStateComponent, PrivacySwitchesComponent, FormFields],
  template: `
    @if (account.stored(); as user) {
      @let fields = form.controls;
      <section class="card">
        <h2>{{ 'module.user.profile_image' | translate }}</h2>
        <app-image-cropper-manager type="user" [id]="user.id" />
      </section>
      <form class="stack" autocomplete="off" [formGroup]="all" (ngSubmit)="save()">
        <section class="card">
          <h2>{{ 'global.title.user_info' | translate }}</h2>
          <div class="form-grid">
            <app-text-field label="global.placeholder.username" [control]="fields.username" [errors]="usernameErrors" />
            <app-text-field label="global.placeholder.email" type="email" [control]="fields.email" />
            <app-text-field class="wide" label="module.user.write_biography" [rows]="3" [control]="fields.biography" />
          </div>
        </section>
        <app-privacy-switches [form]="all.controls.privacy" [submission]="sending" />
      </form>
    } @else {
      <app-load-state [of]="account" />
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class AccountFormComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly globalVars = inject(GlobalVars);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  /** A new user name replaces this page, so what follows cannot use its injector. */
  private readonly injector = inject(EnvironmentInjector);
  /**
   * Empty when the form is not shown inside a record tab. `reopenAs` uses this to choose between a
   * new tab and a navigation.
   */
  private readonly tab = inject(RECORD_TAB, { optional: true }) && injectRecordTab<CardUser>();
  private readonly person = injectPerson();
  /**
   * Both children can be read only once they are rendered. The photo manager appears with the
   * loaded account, so these are read in `save` and not earlier.
   */
  private readonly privacy = viewChild.required(PrivacySwitchesComponent);
  private readonly photo = viewChild.required(ImageCropperManagerComponent);

  protected readonly usernameErrors = usernameErrors;
  protected readonly form = new FormGroup({
    username: usernameControl(),
    email: textControl(null, FormValidators.email),
    biography: textControl(null),
  });
  /**
   * Joins both groups so that one submission covers the account and the privacy switches. The
   * record editor below still works with the account fields alone.
   */
  protected readonly all = new FormGroup({ account: this.form, privacy: privacyForm() });
  protected readonly account = recordEditor('person', {
    load: userReader(this.person, ...personParts.userAccount),
    form: this.form,
    // A missing biography becomes an empty text.
    values: (user) => ({ username: user.username, email: emailOf(user), biography: user.biography ?? '' }),
  });
  protected readonly sending = submission(this.all);

  constructor() {
    requireEmail(this.form.controls.email, this.account.stored);
  }

  protected async save(): Promise<void> {
    // The old name is kept here because `rename` updates the remembered person. `newName` is
    // filled in during the request and read after it.
    const { id, username: oldName } = this.person.user;
    let newName = oldName;
    const request = async () => {
      // If the photo cannot be stored, the error ends the request before any other part is
      // written.
      await this.photo().storePending();
      // Started without waiting, because the account callback below waits for it before it writes.
      const privacy = this.privacy().save();
      const account = this.account.save(async ({ username, email, biography }, present) => {
        // Both write the same record.
        await privacy;
        // Sent without the user name. If that name turns out to be taken, the address and
        // biography are already saved.
        await firstValueFrom(this.apiUsersService.editUser(id, { ...emailBody(email), biography }));
        // The name comes last: the page has to be opened again under the new one, which would drop what is not saved.
        newName = username!.trim();
        // An unchanged name causes no second request. Spaces around it are trimmed before the
        // comparison, so adding some does not count as a change.
        if (newName !== present?.username) await this.rename(newName);
      });
      // Waiting for both makes the action fail if either fails, and leaves no rejected promise
      // unhandled.
      await Promise.all([privacy, account]);
    };
    if (!(await this.sending.run(request, { 409: usernameErrors.conflict, default: notSavedKey }))) return;
    // Whoever has left the page in the meantime is not brought back to it, but still sees the
    // success message.
    if (newName !== oldName && !this.destroyRef.destroyed) await this.reopenAs(oldName, newName);
    showSuccess(this.injector, savedKey);
  }

  /**
   * Marks the field itself if the name is taken, and passes every error on so that `save` stops
   * and reports it. The person is remembered under the new name only after the platform has
   * accepted it.
   */
  private async rename(username: string): Promise<void> {
    try {
      await firstValueFrom(this.apiUsersService.editUser(this.person.user.id, { username }));
    } catch (error) {
      if (errorStatus(error) === 409) this.form.controls.username.setErrors({ conflict: true });
      throw error;
    }
    this.person.remember({ username });
  }

  private async reopenAs(oldName: string, username: string): Promise<void> {
    if (this.tab) {
      // The tab's data is copied with the new name before the tab closes, and a new tab is then
      // opened from that copy.
      const card = { ...this.tab.link.info, username };
      this.tab.close();
      return addUserTab(this.injector, card);
    }
    // A name such as "admin" is also an earlier segment of the URL.
    const segments = this.router.url.split('/');
    // For the old name "admin" and the new name "kim", /admin/users/admin/settings becomes
    // /admin/users/kim/settings, because the last match is replaced. Both names are encoded, as
    // segments of the URL are.
    segments[segments.lastIndexOf(encodeURIComponent(oldName))] = encodeURIComponent(username);
    this.globalVars.navbarTop.saveUrl = false;
    // Replaces the history entry, so that going back does not lead to the address with the old
    // name.
    await this.router.navigateByUrl(segments.join('/'), { replaceUrl: true });
  }
}
