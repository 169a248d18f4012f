/*
 * Loads what the club has noted about a person into a form and sends it back on submit.
 * `recordForm` ties the two together: `clubDataValues` turns the record into form values and
 * `clubBody` turns the values into the request. Who may change the membership is decided once, in
 * the constructor, by the viewer's role.
 */
import { Component, inject, Injector } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { notSavedKey, savedKey, usePersonPage } from '../person/person';
import { PersonHeadingComponent } from '../person/person-heading.component';
import { SaveBarComponent } from '../person/save-bar.component';
import { clubBody, clubDataValues, textControl } from './forms/user-forms';

/** The school data, membership and observations that the club keeps about a person. */
@Component({
  selector: 'app-user-edit-club',
  imports: [LoadStateComponent, MatCheckbox, PersonHeadingComponent, FormFields, SaveBarComponent],
  template: `
    <app-person-heading text="global.title.club_data" />
    @if (club.isReady()) {
      @let fields = form.controls;
      <form class="stack" autocomplete="off" [formGroup]="form" (ngSubmit)="save()">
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
              (change)="fields.memberNumber.setValue(club.stored()?.data?.memberNumber ?? null)"
              >{{ 'global.common.member' | translate }}</mat-checkbox
            >
            @if (fields.member.value) {
              <app-text-field label="global.placeholder.member_number" [control]="fields.memberNumber" />
            }
          </div>
          <h2>{{ 'global.common.observations' | translate }}</h2>
          <app-text-field label="module.user.medical_observations" [rows]="3" [control]="fields.medicalObservations" />
          <app-text-field label="module.user.other_observations" [rows]="3" [control]="fields.otherObservations" />
        </section>
        <app-save-bar [submission]="club.sending" />
      </form>
    } @else {
      <app-load-state [of]="club" />
    }
  `,
  styleUrl: '../person/person.scss',
})
export default class UserEditClubComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  /**
   * Taken once, so that loading and saving refer to the same club for as long as the page is open.
   */
  private readonly clubId = inject(ClubsService).getClubId();
  /**
   * Kept for the success message, which is shown after a save, when `inject` can no longer be
   * called.
   */
  private readonly injector = inject(Injector);
  private readonly user = usePersonPage('global.title.club_data').user;

  /**
   * Mind the names: `course` is shown under the label for the grade and `grade` under the one for
   * the class. Each change of the `member` box puts `memberNumber` back to the stored value. With
   * 12 stored and 15 typed, clearing and ticking the box gives 12 again, and without a stored
   * number it gives null.
   */
  protected readonly form = new FormGroup({
    school: textControl(null),
    course: textControl(null),
    grade: textControl(null),
    member: new FormControl<boolean | null>(null),
    memberNumber: textControl(null),
    medicalObservations: textControl(null),
    otherObservations: textControl(null),
  });
  /**
   * Wrapping the answer as `{ data }` means that even an empty one arrives as an object, so an
   * empty record can be told from one that has not been loaded.
   */
  protected readonly club = recordForm('person', {
    // Of somebody about whom the club has noted nothing, the record may be empty.
    load: () => this.apiUsersService.getUserClubInfo(this.clubId, this.user.id).pipe(map((data) => ({ data }))),
    form: this.form,
    // Null or undefined data is replaced by an empty object, so `clubDataValues` has something to
    // read its fields from.
    values: ({ data }) => clubDataValues(data ?? {}),
  });

  constructor() {
    // The platform ignores a membership that people give themselves, which would pass for saved.
    if (this.authService.isClubAdministrator() || this.authService.isCoachClub()) return;
    // Both go together, as the number belongs to the membership. Disabling only stops input by the
    // viewer: a disabled control still takes values set by code, so stored ones can be shown.
    for (const control of [this.form.controls.member, this.form.controls.memberNumber]) control.disable();
  }

  protected save(): Promise<void> {
    // The first function makes the request from the form's values, the second reports success, and
    // the key names the message for a failure.
    return this.club.submit(
      (values) => this.apiUsersService.editUserClubInfo(this.clubId, this.user.id, clubBody(values)),
      () => showSuccess(this.injector, savedKey),
      notSavedKey,
    );
  }
}
