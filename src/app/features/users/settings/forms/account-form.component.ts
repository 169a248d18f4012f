import { Component, DestroyRef, EnvironmentInjector, inject, viewChild } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { errorStatus } from '@core/requests/api-error';
import { GlobalVars } from '@globals/globals.variable';
import { injectRecordTab, RECORD_TAB } from '@layout/table-tabs/record-tab';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { submission } from '@shared/forms/submission';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import type { CardUser } from '../../card/card-user';
import { editedPerson } from '../../person/edited-person';
import { injectPerson, notSavedKey, savedKey } from '../../person/person';
import { personParts } from '../../person/person-parts';
import { TextFieldComponent } from '../../person/text-field.component';
import { addUserTab } from '../../shared/open-dialogs';
import { privacyForm } from '../privacy/privacy-rules';
import { PrivacySwitchesComponent } from '../privacy/privacy-switches.component';
import { emailBody, emailControl, textControl, usernameControl, usernameErrors } from './user-forms';

/** The user name, e-mail address, biography and photo. One press saves them together with the privacy switches. */
@Component({
  selector: 'app-account-form',
  imports: [
    ImageCropperManagerComponent,
    LoadStateComponent,
    PrivacySwitchesComponent,
    ReactiveFormsModule,
    TextFieldComponent,
    TranslatePipe,
  ],
  template: `
    @for (drawn of edited.drawn(); track drawn) {
      @let fields = drawn.form.controls;
      <section class="card">
        <h2>{{ 'module.user.profile_image' | translate }}</h2>
        <app-image-cropper-manager type="user" [id]="drawn.record.id" />
      </section>
      <form class="stack" [formGroup]="drawn.form" (ngSubmit)="save()">
        <section class="card">
          <h2>{{ 'global.title.user_info' | translate }}</h2>
          <div class="form-grid">
            <app-text-field label="global.placeholder.username" [control]="fields.username" [errors]="usernameErrors" />
            <app-text-field label="global.placeholder.email" type="email" [control]="fields.email" />
            <app-text-field class="wide" label="module.user.write_biography" [rows]="3" [control]="fields.bio" />
          </div>
        </section>
        <app-privacy-switches [user]="drawn.record" [form]="fields.privacy" [submission]="sending" />
      </form>
    } @empty {
      <app-load-state [of]="edited" />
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
  private readonly tab = inject(RECORD_TAB, { optional: true }) && injectRecordTab<CardUser>();
  private readonly person = injectPerson();
  private readonly privacy = viewChild.required(PrivacySwitchesComponent);
  private readonly photo = viewChild.required(ImageCropperManagerComponent);

  protected readonly usernameErrors = usernameErrors;
  protected readonly edited = editedPerson(this.person, personParts.userAccount, {
    formOf: (user) =>
      new FormGroup({
        username: usernameControl(user.username),
        email: emailControl(user),
        bio: textControl(user.biography),
        privacy: privacyForm(user),
      }),
    body: (_user, { controls: { username, email, bio } }) => ({
      username: username.value?.trim() ?? '',
      ...emailBody(email.value),
      biography: bio.value ?? '',
    }),
  });
  protected readonly sending = submission(() => this.edited.drawn().at(0)?.form ?? null);

  protected async save(): Promise<void> {
    const { id, username: oldName } = this.person.user;
    let newName: string | undefined;
    const isSaved = await this.sending.run(async () => {
      const { username, ...changes } = this.edited.changes();
      await this.photo().storePending();
      await this.privacy().save();
      await firstValueFrom(this.apiUsersService.editUser(id, changes));
      // The name comes last: the page has to be opened again under the new one, which would drop what is not saved.
      if (username && (await this.upUserName(username))) newName = username;
    }, notSavedKey);

    if (!isSaved) return;
    if (!newName) this.edited.reopen();
    else if (!this.destroyRef.destroyed) await this.reopenAs(oldName, newName);
    showSuccess(this.injector, savedKey);
  }

  /** Returns false if somebody else has that name. */
  private async upUserName(username: string): Promise<boolean> {
    try {
      await firstValueFrom(this.apiUsersService.editUser(this.person.user.id, { username }));
    } catch (error) {
      if (errorStatus(error) !== 409) throw error;
      this.edited.drawn()[0].form.controls.username.setErrors({ conflict: true });
      this.sending.error.set(usernameErrors.conflict);
      return false;
    }
    this.person.remember({ username });
    return true;
  }

  private async reopenAs(oldName: string, username: string): Promise<void> {
    if (this.tab) {
      const card = { ...this.tab.link.info, username };
      this.tab.close();
      return addUserTab(this.injector, card);
    }
    // A name such as "admin" is also an earlier segment of the URL.
    const segments = this.router.url.split('/');
    segments[segments.lastIndexOf(encodeURIComponent(oldName))] = encodeURIComponent(username);
    this.globalVars.navbarTop.saveUrl = false;
    await this.router.navigateByUrl(segments.join('/'), { replaceUrl: true });
  }
}
