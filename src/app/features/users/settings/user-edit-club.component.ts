import { Component, computed, inject, Injector, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { UserClub } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { editedRecord } from '@shared/forms/edited-record';
import { submission } from '@shared/forms/submission';
import { notSavedKey, savedKey, usePersonPage } from '../person/person';
import { PersonHeadingComponent } from '../person/person-heading.component';
import { SaveBarComponent } from '../person/save-bar.component';
import { TextFieldComponent } from '../person/text-field.component';
import { changeMemberStatus, textControl, withoutNulls } from './forms/user-forms';

const clubForm = (club: Partial<UserClub>) =>
  new FormGroup({
    school: textControl(club.school),
    course: textControl(club.course),
    grade: textControl(club.grade),
    member: new FormControl(club.member ?? null),
    memberNumber: new FormControl({ value: club.memberNumber ?? '', disabled: !club.member }),
    medicalObservations: textControl(club.medicalObservations),
    otherObservations: textControl(club.otherObservations),
  });

/** The school data, membership and observations that the club keeps about a person. */
@Component({
  selector: 'app-user-edit-club',
  imports: [
    LoadStateComponent,
    MatCheckbox,
    PersonHeadingComponent,
    ReactiveFormsModule,
    SaveBarComponent,
    TextFieldComponent,
    TranslatePipe,
  ],
  template: `
    <app-person-heading text="global.title.club_data" />
    @for (form of forms(); track form) {
      @let fields = form.controls;
      <form class="stack" [formGroup]="form" (ngSubmit)="save()">
        <section class="card">
          <h2>{{ 'module.user.scholar_data' | translate }}</h2>
          <div class="fields">
            <app-text-field label="global.placeholder.school" [control]="fields.school" />
            <app-text-field label="global.placeholder.grade" [control]="fields.course" />
            <app-text-field label="global.placeholder.class" [control]="fields.grade" />
          </div>
          <h2>{{ 'global.title.club_data' | translate }}</h2>
          <div class="fields">
            <mat-checkbox
              [formControl]="fields.member"
              (change)="changeMemberStatus(fields.memberNumber, $event.checked, club.stored()?.data?.memberNumber)"
              >{{ 'global.common.member' | translate }}</mat-checkbox
            >
            @if (fields.memberNumber.enabled) {
              <app-text-field label="global.placeholder.member_number" [control]="fields.memberNumber" />
            }
          </div>
          <h2>{{ 'global.common.observations' | translate }}</h2>
          <app-text-field label="module.user.medical_observations" [rows]="3" [control]="fields.medicalObservations" />
          <app-text-field label="module.user.other_observations" [rows]="3" [control]="fields.otherObservations" />
        </section>
        <app-save-bar [submission]="sending" />
      </form>
    } @empty {
      <app-load-state [of]="club" />
    }
  `,
  styleUrl: '../person/person.scss',
})
export class UserEditClubComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);
  private readonly isAdmin = inject(AuthService).isClubAdministrator();
  private readonly isStaff = this.isAdmin || inject(AuthService).isCoachClub();
  private readonly user = usePersonPage('global.title.club_data').user;

  protected readonly changeMemberStatus = changeMemberStatus;
  private readonly form = signal<ReturnType<typeof clubForm> | null>(null);
  protected readonly club = editedRecord('person', {
    // Of somebody about whom the club has noted nothing, the record may be empty.
    load: () => this.apiUsersService.getUserClubInfo(this.clubId, this.user.id).pipe(map((data) => ({ data }))),
    fill: ({ data }) => {
      const form = clubForm(data ?? {});
      // The platform ignores a membership that people give themselves, which would pass for saved.
      if (!this.isStaff) for (const control of [form.controls.member, form.controls.memberNumber]) control.disable();
      // Only administrators take a role away.
      else if (!this.isAdmin && data?.member) form.controls.member.disable();
      this.form.set(form);
    },
    body: () => this.form()!.value,
  });
  protected readonly forms = computed(() => [this.form() ?? []].flat());
  protected readonly sending = submission(this.form);

  protected async save(): Promise<void> {
    const request = () => this.apiUsersService.editMembership(this.user.id, withoutNulls(this.club.changes()));
    if (!(await this.sending.run(request, notSavedKey))) return;
    showSuccess(this.injector, savedKey);
    this.club.reopen();
  }
}
