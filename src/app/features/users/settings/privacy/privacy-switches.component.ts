import { Component, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { AuthService } from '@core/services/auth.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { Submission } from '@shared/forms/submission';
import { injectPerson, settled } from '../../person/person';
import { SaveBarComponent } from '../../person/save-bar.component';
import { tutorAccess } from './privacy-rules';

/** Whether a profile is private and, for the person's tutor, whether they may sign in and publish. It ends its form. */
@Component({
  selector: 'app-privacy-switches',
  imports: [AlertsComponent, LoadStateComponent, MatSlideToggle, SaveBarComponent, TranslatePipe],
  template: `
    @if (!mode.hasValue()) {
      <app-load-state [of]="mode" />
    } @else {
      @let access = mode.value().access;
      <section class="card">
        @if (access?.activatesOnSave) {
          <app-alerts type="warning" mensaje="module.user.tutor_activated_on_save" />
        }
        @if (access && !access.cannotActivate) {
          <mat-slide-toggle
            [checked]="maySignIn()"
            [disabled]="access.isFrozen"
            (change)="maySignIn.set($event.checked)"
            >{{ access.label | translate }}</mat-slide-toggle
          >
          <p class="soft" [innerHTML]="'module.user.user_access' | translate"></p>
        }
        <mat-slide-toggle
          [checked]="isPrivate()"
          [disabled]="!mode.value().maySave"
          (change)="isPrivate.set($event.checked)"
          >{{ 'global.common.privacy' | translate }}</mat-slide-toggle
        >
        <p
          class="soft"
          [innerHTML]="(access ? 'module.user.private_supervised' : 'module.user.private_user') | translate"
        ></p>
        @if (access) {
          <mat-slide-toggle [checked]="mayPublish()" (change)="mayPublish.set($event.checked)">{{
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

  readonly submission = input.required<Submission>();

  protected readonly mode = resource({ loader: () => this.configPage() });
  protected readonly isPrivate = signal(!!this.person.user.dataPrivacy);
  protected readonly maySignIn = linkedSignal(() => !!settled(this.mode)?.access?.isAllowed);
  protected readonly mayPublish = linkedSignal(() => !!settled(this.mode)?.mayPublish);

  /** Returns whether anything was sent. */
  async save(): Promise<boolean> {
    const mode = settled(this.mode);
    if (!mode?.maySave || mode.access?.cannotActivate) return false;
    const [id, dataPrivacy] = [this.person.user.id, this.isPrivate()];
    await firstValueFrom(
      mode.access
        ? this.apiUsersService.editUserProfileConfigByTutor(
            id,
            this.authService.getId(),
            dataPrivacy,
            !this.maySignIn(),
            this.mayPublish(),
          )
        : this.apiUsersService.editUserProfileType(id, dataPrivacy),
    );
    this.person.remember({ dataPrivacy });
    return true;
  }

  /** An administrator who is also the person's tutor gets the tutor's switches. */
  private async configPage(): Promise<{
    maySave: boolean;
    access?: ReturnType<typeof tutorAccess>;
    mayPublish?: boolean;
  }> {
    const { user, isMe } = this.person;
    if (isMe) return { maySave: true };
    const tutor = this.authService.getId();
    const supervised = await firstValueFrom(this.apiUsersService.getSupervisedUsers(tutor));
    if (!supervised.some(({ id }) => id === user.id)) return { maySave: this.authService.isClubAdministrator() };
    const link = await firstValueFrom(this.apiUsersService.getSupervisedInfo(tutor, user.id));
    return { maySave: true, access: tutorAccess(user, link), mayPublish: link.publicationPermissions };
  }
}
