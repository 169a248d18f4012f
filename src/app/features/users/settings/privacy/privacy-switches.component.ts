import { Component, inject, input, resource } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { ReactiveFormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, UserRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { Submission } from '@shared/forms/submission';
import { injectPerson, settled } from '../../person/person';
import { SaveBarComponent } from '../../person/save-bar.component';
import { tutorAccess } from './privacy-rules';
import type { PrivacyForm } from './privacy-rules';

/** Whether a profile is private and, for the person's tutor, whether they may sign in and publish. It ends its form. */
@Component({
  selector: 'app-privacy-switches',
  imports: [AlertsComponent, LoadStateComponent, MatSlideToggle, ReactiveFormsModule, SaveBarComponent, TranslatePipe],
  template: `
    @if (!mode.hasValue()) {
      <app-load-state [of]="mode" />
    } @else {
      @let access = mode.value().access;
      @let switches = form().controls;
      <section class="card">
        @if (access?.activatesOnSave) {
          <app-alerts type="warning" mensaje="module.user.tutor_activated_on_save" />
        }
        @if (access && !access.cannotActivate) {
          <mat-slide-toggle [formControl]="switches.maySignIn">{{ access.label | translate }}</mat-slide-toggle>
          <p class="soft" [innerHTML]="'module.user.user_access' | translate"></p>
        }
        <mat-slide-toggle [formControl]="switches.isPrivate">{{
          'global.common.privacy' | translate
        }}</mat-slide-toggle>
        <p
          class="soft"
          [innerHTML]="(access ? 'module.user.private_supervised' : 'module.user.private_user') | translate"
        ></p>
        @if (access) {
          <mat-slide-toggle [formControl]="switches.mayPublish">{{
            'module.user.publication_permission' | translate
          }}</mat-slide-toggle>
          <p class="soft" [innerHTML]="'module.user.publication_permission_message' | translate"></p>
        }
        @if (access?.cannotActivate) {
          <app-alerts type="warning" mensaje="module.user.not-activable-tutor" />
        }
      </section>
      @if (mode.value().maySave) {
        <app-save-bar [submission]="submission()" />
      }
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class PrivacySwitchesComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly person = injectPerson();

  readonly user = input.required<UserRecord>();
  readonly form = input.required<PrivacyForm>();
  readonly submission = input.required<Submission>();

  protected readonly mode = resource({ loader: () => this.configPage() });

  /** Returns false if nothing can be saved for this person. */
  async save(): Promise<boolean> {
    const mode = settled(this.mode);
    if (!mode?.maySave || mode.access?.cannotActivate) return false;
    const { id } = this.user();
    const { isPrivate } = this.form().controls;
    if (mode.access) await this.saveAsTutor(id);
    // A tutor may have changed the switch since this page was opened.
    else if (isPrivate.dirty) await firstValueFrom(this.apiUsersService.editUserProfileType(id, isPrivate.value));
    return true;
  }

  /** The platform takes all three values at once, so those that were not touched are read again. */
  private async saveAsTutor(id: Id): Promise<void> {
    const tutor = this.authService.getId();
    const [[user], link] = await Promise.all([
      firstValueFrom(this.apiUsersService.getUserById(id)),
      firstValueFrom(this.apiUsersService.getSupervisedInfo(tutor, id)),
    ]);
    const { isPrivate, maySignIn, mayPublish } = this.form().controls;
    const chosen = ({ dirty, value }: FormControl<boolean>, stored: boolean) => (dirty ? value : stored);
    const dataPrivacy = chosen(isPrivate, !!user.dataPrivacy);
    const isLocked = !chosen(maySignIn, tutorAccess(user, link).isAllowed);
    const mayNowPublish = chosen(mayPublish, link.publicationPermissions);
    await firstValueFrom(
      this.apiUsersService.editUserProfileConfigByTutor(id, tutor, dataPrivacy, isLocked, mayNowPublish),
    );
  }

  /** An administrator who is also the person's tutor gets the tutor's switches. */
  private async configPage(): Promise<{ maySave: boolean; access?: ReturnType<typeof tutorAccess> }> {
    if (this.person.isMe) return { maySave: true };
    const [user, tutor] = [this.user(), this.authService.getId()];
    const { isPrivate, maySignIn, mayPublish } = this.form().controls;
    const supervised = await firstValueFrom(this.apiUsersService.getSupervisedUsers(tutor));
    if (!supervised.some(({ id }) => id === user.id)) {
      const maySave = this.authService.isClubAdministrator();
      if (!maySave) isPrivate.disable();
      return { maySave };
    }
    const link = await firstValueFrom(this.apiUsersService.getSupervisedInfo(tutor, user.id));
    const access = tutorAccess(user, link);
    maySignIn.reset({ value: access.isAllowed, disabled: access.isFrozen });
    mayPublish.reset({ value: link.publicationPermissions, disabled: access.cannotActivate });
    if (access.cannotActivate) isPrivate.disable();
    return { maySave: true, access };
  }
}
