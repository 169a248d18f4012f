/*
 * Shows the applicant as the request describes them and lets the office link them to an existing
 * user or create a new one. Either choice ends in `decide`, which writes it to the shared
 * `ValidationRecord` and then tells the parent. The alert at the top reads the decision back from
 * that record, so it also appears when the step is opened again with a decision in place. The
 * request must be loaded first, as `applicant` reads it without a check.
 */
import { Component, computed, inject, Injector, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { fullNameOf } from '@core/people';
import type { ApplicantData } from '@core/records';
import { DateService } from '@core/services/date.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { whoIs } from '@shared/people/who';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { applicantCandidates, storedBirthdate, withLikely } from '../people/candidates';
import { ClubUsers } from '../people/club-users.service';
import { IdentityChoiceComponent } from '../people/identity-choice.component';
import { ValidationRecord } from '../validation-record';
import type { Identity } from '../validation-data';

/** Decides who the applicant of a request without a user is. */
@Component({
  selector: 'app-applicant-step',
  imports: [AlertsComponent, ContactTextComponent, IdentityChoiceComponent, LabelPipe, TranslatePipe],
  template: `
    @if (linkedName(); as linkedName) {
      <app-alerts type="info">{{ 'global.alert.vinculate_user' | translate }} {{ linkedName }}</app-alerts>
    } @else if (record.applicant()) {
      <app-alerts type="info">{{ 'global.alert.create_user' | translate }} {{ fullNameOf(applicant()) }}</app-alerts>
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
      (linked)="decide({ userId: $event })"
      (created)="decide({}, $event)"
    />
  `,
  styleUrl: '../../../requests/request-part.scss',
})
export class ApplicantStepComponent {
  private readonly dateService = inject(DateService);
  private readonly injector = inject(Injector);
  protected readonly record = inject(ValidationRecord);
  private readonly users = inject(ClubUsers);

  /**
   * Carries no value: the parent finds the decision in the record.
   */
  readonly decided = output();

  /**
   * Templates reach only members of the class, so the imported function needs this field.
   */
  protected readonly fullNameOf = fullNameOf;
  protected readonly applicant = computed(() => this.record.request()!.userData);
  protected readonly candidates = computed(() =>
    withLikely(
      applicantCandidates(this.users.list(), this.applicant().birthdate),
      this.applicant(),
      this.record.sentAddresses(),
    ),
  );
  /**
   * An empty name is falsy and sends the template to its second branch, which announces a new user
   * if an applicant has been decided. Before any decision neither alert shows.
   */
  protected readonly linkedName = computed(() => {
    const user = this.users.find(this.record.applicant()?.userId);
    return user ? whoIs(this.injector, user) : '';
  });
  /**
   * A request may lack a birthdate; the empty text then keeps the date service from formatting
   * nothing.
   */
  protected readonly birthdate = computed(() => {
    const { birthdate } = this.applicant();
    return birthdate ? this.dateService.getLocalDate(storedBirthdate(birthdate), 'string', 'L') : '';
  });

  /**
   * Linking passes a `userId` and no typed data, while creating passes an empty identity with what
   * was typed.
   */
  protected decide(identity: Identity, typed?: ApplicantData): void {
    // The gender comes from the request and is spread last, so it replaces whatever the typed data
    // holds. When linking, `typed` is undefined and stays so, instead of becoming an object with
    // only a gender.
    this.record.decideApplicant(identity, typed && { ...typed, gender: this.applicant().gender });
    // Must follow the write to the record, or a listener that runs at once would still read the
    // former decision.
    this.decided.emit();
  }
}
