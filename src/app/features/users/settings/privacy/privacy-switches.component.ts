/*
 * Shows the privacy switch, and two more for the person's tutor, on a form that the parent passes
 * in along with its submission. `read` settles what the viewer may do and returns it with the user
 * as one record. The template, the effect that enables the controls and `save` all go by that
 * record, so a new rule belongs in `read` or `tutorAccess`. Submitting is left to the parent,
 * which calls `save` and learns from its result whether there was anything to save.
 */
import { Component, effect, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { UserRecord } from '@core/records';
import { forbiddenKey, Refused } from '@core/requests/api-error';
import { AuthService } from '@core/services/auth.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { setEnabled } from '@shared/forms/controls';
import { recordEditor } from '@shared/forms/record-editor';
import type { Submission } from '@shared/forms/submission';
import { injectPerson, userReader } from '../../person/person';
import { SaveBarComponent } from '../../person/save-bar.component';
import { tutorAccess } from './privacy-rules';
import type { PrivacyForm } from './privacy-rules';

/** Whether a profile is private and, for the person's tutor, whether they may sign in and publish. It ends its form. */
@Component({
  selector: 'app-privacy-switches',
  imports: [AlertsComponent, LoadStateComponent, MatSlideToggle, ReactiveFormsModule, SaveBarComponent, TranslatePipe],
  template: `
    @if (privacy.stored(); as stored) {
      @let access = stored.access;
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
      @if (stored.maySave) {
        <app-save-bar [submission]="submission()" />
      }
    } @else {
      <app-load-state [of]="privacy" />
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class PrivacySwitchesComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly person = injectPerson();

  readonly form = input.required<PrivacyForm>();
  readonly submission = input.required<Submission>();

  private readonly readUser = userReader(this.person);
  /**
   * The form is wrapped in two functions because `form` is a required input, which Angular refuses
   * to read before the parent has bound it. Handing over `this.form()` here would throw while the
   * fields are initialised.
   */
  protected readonly privacy = recordEditor('person', {
    load: () => this.read(),
    form: {
      getRawValue: () => this.form().getRawValue(),
      patchValue: (values) => this.form().patchValue(values),
    },
    // Without `access` both tutor switches become false, since the controls take no null. They are
    // not rendered then, and `save` does not send them.
    values: ({ user, access }) => ({
      isPrivate: !!user.dataPrivacy,
      maySignIn: !!access?.isAllowed,
      mayPublish: !!access?.mayPublish,
    }),
  });

  constructor() {
    // Runs again when the record or the form input changes. Until a record is there, `maySave` is
    // undefined and the privacy switch stays disabled.
    effect(() => {
      const { maySave, access } = this.privacy.stored() ?? {};
      const { isPrivate, maySignIn, mayPublish } = this.form().controls;
      setEnabled(isPrivate, !!maySave && !access?.cannotActivate);
      // A block by the club leaves the switch visible but fixed. Its value still reaches
      // `getRawValue`, which includes disabled controls.
      setEnabled(maySignIn, !access?.isFrozen);
      setEnabled(mayPublish, !access?.cannotActivate);
    });
  }

  /** Returns false if nothing can be saved for this person. */
  async save(): Promise<boolean> {
    const { maySave, access } = this.privacy.stored() ?? {};
    // False tells the parent that no request was tried, which is not an error and must not be
    // announced as a success either.
    if (!maySave || access?.cannotActivate) return false;
    const [api, { id }, tutor] = [this.apiUsersService, this.person.user, this.authService.getId()];
    await this.privacy.save(({ isPrivate, maySignIn, mayPublish }, present) => {
      // These names hide the outer ones on purpose: the choice of request rests on the record
      // handed to this callback, not on the one checked above.
      const { user, maySave, access } = present!;
      // The club may have taken somebody out of the tutor's care meanwhile.
      if (!maySave) throw new Refused(forbiddenKey);
      // The switch grants access while the request takes the opposite, so a `maySignIn` of true is
      // passed as false.
      if (access) return api.editUserProfileConfigByTutor(id, tutor, isPrivate, !maySignIn, mayPublish);
      // The account form saves this switch along with its own fields, which need not wait for it then.
      return isPrivate === !!user.dataPrivacy ? EMPTY : api.editUserProfileType(id, isPrivate);
    });
    return true;
  }

  /** An administrator who is also the person's tutor gets the tutor's switches. */
  private async read(): Promise<{ user: UserRecord; maySave: boolean; access?: ReturnType<typeof tutorAccess> }> {
    // People looking at themselves get no `access`, hence only the privacy switch, and no tutor
    // data is requested.
    if (this.person.isMe) return { user: await this.readUser(), maySave: true };
    const tutor = this.authService.getId();
    // Both requests run side by side, and if either fails the whole read fails.
    const [user, supervised] = await Promise.all([
      this.readUser(),
      firstValueFrom(this.apiUsersService.getSupervisedUsers(tutor)),
    ]);
    // For somebody outside the viewer's care only a club administrator may save. Others see the
    // privacy switch disabled and without a save bar.
    if (!supervised.some(({ id }) => id === user.id)) return { user, maySave: this.authService.isClubAdministrator() };
    // The link is requested only once the list has shown that this person is in the viewer's care.
    const link = await firstValueFrom(this.apiUsersService.getSupervisedInfo(tutor, user.id));
    return { user, maySave: true, access: tutorAccess(user, link) };
  }
}
