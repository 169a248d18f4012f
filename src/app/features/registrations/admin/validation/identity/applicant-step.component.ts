/*
 * Shows the applicant's data beside the choice between linking a club user and creating a new one.
 * The component keeps no decision of its own: it emits `decided`, and its banner reads the
 * `result` that the parent passes back in. A `userId` in that result means a linked user, and
 * `userData` without one means a user to be created.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { fullNameOf } from '@core/people';
import type { ApplicantData, ValidationResult } from '@core/records';
import { DateService } from '@core/services/date.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { applicantCandidates, storedBirthdate } from './candidates';
import { ClubUsers } from './club-users.service';
import { IdentityChoiceComponent } from './identity-choice.component';

/** Decides who the applicant of a request without a user is. */
@Component({
  selector: 'app-applicant-step',
  imports: [AlertsComponent, ContactTextComponent, IdentityChoiceComponent, LabelPipe, TranslatePipe],
  template: `
    @if (linkedName(); as linkedName) {
      <app-alerts type="info">{{ 'global.alert.vinculate_user' | translate }} {{ linkedName }}</app-alerts>
    } @else if (!result().userId && result().userData; as created) {
      <app-alerts type="info">{{ 'global.alert.create_user' | translate }} {{ fullNameOf(created) }}</app-alerts>
    }
    <section class="sheet">
      <h2>{{ 'module.user.user_account' | translate }}</h2>
      <strong>{{ fullNameOf(applicant()) }}</strong>
      <dl class="facts">
        <div>
          <dt>{{ 'global.placeholder.birthdate' | translate | label }}&ngsp;</dt>
          <dd>{{ birthdate() }}</dd>
        </div>
        <div>
          <dt>{{ 'global.placeholder.email' | translate | label }}&ngsp;</dt>
          <dd><app-contact-text [text]="applicant().email" /></dd>
        </div>
      </dl>
    </section>
    <app-identity-choice
      [person]="applicant()"
      [candidates]="candidates()"
      (linked)="decided.emit({ userId: $event, userData: applicant() })"
      (created)="createUser($event)"
    />
  `,
  styleUrl: '../../../requests/request-part.scss',
})
export class ApplicantStepComponent {
  private readonly dateService = inject(DateService);
  private readonly users = inject(ClubUsers);

  readonly applicant = input.required<ApplicantData>();
  readonly result = input.required<ValidationResult>();
  /**
   * Tutors are not decided here, so the type leaves `tutorData` out and the receiver has to keep
   * its own.
   */
  readonly decided = output<Omit<ValidationResult, 'tutorData'>>();

  protected readonly fullNameOf = fullNameOf;
  /**
   * Empty at first and computed again once the club's users have arrived.
   */
  protected readonly candidates = computed(() => applicantCandidates(this.users.list(), this.applicant().birthdate));
  /**
   * An empty person stands in while nobody is linked or the list does not hold the user yet.
   */
  protected readonly linkedName = computed(() => fullNameOf(this.users.find(this.result().userId) ?? {}));
  protected readonly birthdate = computed(() => {
    const { birthdate } = this.applicant();
    return birthdate ? this.dateService.getLocalDate(storedBirthdate(birthdate), 'string', 'L') : '';
  });

  /**
   * Carries no `userId`, which is what marks a new user. The gender is written after the typed
   * fields, so the one from the request wins.
   */
  protected createUser(typed: ApplicantData): void {
    this.decided.emit({ userData: { ...typed, gender: this.applicant().gender } });
  }
}
