/*
 * Shows what a request tells of one tutor and lets the office settle which user, or which new
 * person, that is. If the request already names a user, a single button confirms it; otherwise the
 * identity choice offers candidates or creates somebody. Both ways end in decide, which writes to
 * ValidationRecord and then emits decided. Everything on display is computed from that record and
 * the list of club users, so the component keeps no copy of the decision.
 */
import { Component, computed, inject, Injector, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { emailOf, fullNameOf } from '@core/people';
import type { ApplicantData } from '@core/records';
import { DateService } from '@core/services/date.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { AccessNoticeComponent } from '@shared/people/access-notice.component';
import { whoIs } from '@shared/people/who';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { tutorCandidates, withLikely } from '../people/candidates';
import { ClubUsers } from '../people/club-users.service';
import { IdentityChoiceComponent } from '../people/identity-choice.component';
import { ValidationRecord } from '../validation-record';
import type { Identity } from '../validation-data';

/** Decides who one tutor is. */
@Component({
  selector: 'app-registrations-id-validation-tutor',
  imports: [
    AccessNoticeComponent,
    AlertsComponent,
    ContactTextComponent,
    IdentityChoiceComponent,
    LabelPipe,
    MatButton,
    TranslatePipe,
  ],
  template: `
    @if (banner(); as banner) {
      <app-alerts type="info">{{ banner.key | translate: banner.values }}</app-alerts>
    }
    <section class="sheet">
      <h3>{{ 'module.registrations.assign_tutor_to' | translate: { name: applicantName() } }}</h3>
      <dl class="facts">
        @for (fact of facts(); track fact.label) {
          <div>
            <dt>{{ fact.label | translate | label }}&ngsp;</dt>
            <dd>
              @if (fact.isContact) {
                <app-contact-text [text]="fact.value" />
              } @else {
                {{ fact.value }}
              }
            </dd>
          </div>
        }
      </dl>
      <app-access-notice #notice [access]="access()" />
      @if (tutor().userId; as userId) {
        <button
          type="button"
          class="add"
          [matButton]="notice.isDoubtful() ? 'outlined' : 'filled'"
          (click)="decide({ userId })"
        >
          {{ 'global.button.continue' | translate }}
        </button>
      }
    </section>
    @if (!tutor().userId) {
      <app-identity-choice
        forTutor
        [person]="person()"
        [candidates]="candidates()"
        [isFixed]="!!tutor().menorId"
        [isDoubtful]="notice.isDoubtful()"
        (linked)="decide({ userId: $event })"
        (created)="decide({}, $event)"
      />
    }
  `,
  styleUrl: '../../../requests/request-part.scss',
})
export class RegistrationsIdValidationTutorComponent {
  private readonly dateService = inject(DateService);
  private readonly injector = inject(Injector);
  private readonly record = inject(ValidationRecord);
  private readonly users = inject(ClubUsers);

  /**
   * Indexes the request's tutorData and the record's decided tutors alike, so it must lie within
   * tutorData.
   */
  readonly position = input.required<number>();
  /**
   * Carries no value; whoever listens finds the decision in the record.
   */
  readonly decided = output();

  protected readonly tutor = computed(() => this.record.request()!.tutorData[this.position()]);
  protected readonly applicantName = computed(() =>
    this.record.nameOf(this.record.applicant(), this.record.request()!.userData),
  );
  /**
   * Falls back to an empty object so that the facts can be destructured when the request describes
   * nobody.
   */
  protected readonly person = computed(() => this.tutor().userData ?? {});
  /**
   * Candidates are drawn from the club's users by the tutor's birth date and the applicant's user
   * id, then compared with the person described. The access preview relies on the isLikely mark.
   */
  protected readonly candidates = computed(() =>
    withLikely(
      tutorCandidates(this.users.list(), this.person().birthdate, this.record.applicant()?.userId),
      this.person(),
      this.record.sentAddresses(),
      ({ id }) => this.record.isTutor(id),
    ),
  );

  /** Until the office has decided, the tutor is taken for the user who seems to be them. */
  protected readonly access = computed(() => {
    const identity = this.record.tutors().at(this.position());
    const likely = this.candidates().find(({ isLikely }) => isLikely);
    // A decision comes first, then the user named by the request, then the likely candidate. A
    // decided new person is an empty object, which is not nullish, so no candidate replaces it.
    // Undecided, with no user in the request and a likely user 7, it judges the access of 7.
    return this.record.accessOf(this.position(), identity ?? { userId: this.tutor().userId ?? likely?.id });
  });

  /**
   * Labels serve as track keys in the template and must stay distinct. Contact entries are drawn
   * by their own component, the others as plain text.
   */
  protected readonly facts = computed(() => {
    const { firstName, lastName, birthdate } = this.person();
    return [
      { label: 'global.common.full_name', value: fullNameOf({ firstName, lastName }) },
      { label: 'global.common.birthdate', value: birthdate && this.dateService.getLocalDate(birthdate, 'string', 'L') },
      { label: 'global.common.phone', value: this.tutor().userClub?.phone1, isContact: true },
      { label: 'global.common.e_mail', value: emailOf(this.person()), isContact: true },
    ];
  });

  protected readonly banner = computed(() => {
    const identity = this.record.tutors().at(this.position());
    // Before a decision there is no identity and hence no banner. A linked tutor is named from the
    // club's list, with no banner if they are not found there; a new one is named from the
    // request.
    const person = identity?.userId ? this.users.find(identity.userId) : identity && this.person();
    if (!person) return null;
    const key = identity?.userId ? 'module.registrations.tutor_link' : 'module.registrations.tutor_new';
    // What tells the person apart follows the whole name, for which the text has three places.
    return { key, values: { firstName: whoIs(this.injector, person), lastName: '', secondSurname: '' } };
  });

  protected decide(identity: Identity, typed?: ApplicantData): void {
    // The record has to be written before the event goes out, since a listener may move on at once
    // and read it. Typed data comes along only when a person is created, not when one is linked.
    this.record.decideTutor(this.position(), identity, typed);
    this.decided.emit();
  }
}
