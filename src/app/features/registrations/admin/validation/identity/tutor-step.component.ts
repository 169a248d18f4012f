/*
 * Settles one tutor of the applicant and emits the finished entry through `decided`. A tutor who
 * already has a `userId` only needs the continue button, which links that same user. For the
 * others, the identity choice offers candidates from the club's users and ends in `link` or
 * `createNewUser`. The decision itself lives in the parent and returns as `result`, from which the
 * banner and the shown person are derived.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { emailOf, fullNameOf } from '@core/people';
import type { ApplicantData, Id, Tutor } from '@core/records';
import { DateService } from '@core/services/date.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { linkedTutor } from '../stepper/validation-data';
import { tutorCandidates } from './candidates';
import { ClubUsers } from './club-users.service';
import { IdentityChoiceComponent } from './identity-choice.component';

/** Decides who one tutor is, and emits their entry of the validation. */
@Component({
  selector: 'app-registrations-id-validation-tutor',
  imports: [AlertsComponent, ContactTextComponent, IdentityChoiceComponent, LabelPipe, MatButton, TranslatePipe],
  template: `
    @if (banner(); as banner) {
      <app-alerts type="info">{{ banner.key | translate: banner.names }}</app-alerts>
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
      @if (tutorData().userId; as userId) {
        <button matButton="filled" type="button" class="add" (click)="link(userId)">
          {{ 'global.button.continue' | translate }}
        </button>
      }
    </section>
    @if (!tutorData().userId) {
      <app-identity-choice
        forTutor
        [person]="person()"
        [candidates]="candidates()"
        [isFixed]="!!tutorData().menorId"
        (linked)="link($event)"
        (created)="createNewUser($event)"
      />
    }
  `,
  styleUrl: '../../../requests/request-part.scss',
})
export class RegistrationsIdValidationTutorComponent {
  private readonly dateService = inject(DateService);
  private readonly users = inject(ClubUsers);

  readonly tutorData = input.required<Tutor>();
  /** The applicant, with an `id` once they are known to be a user. */
  readonly userData = input.required<ApplicantData & { id?: Id }>();
  /** The decision taken for this tutor before. */
  readonly result = input<Tutor>();
  readonly decided = output<Tutor>();

  protected readonly applicantName = computed(() => fullNameOf(this.userData()));
  /**
   * Data from an earlier decision goes first, so whoever comes back to the step finds what was
   * typed then. A decision without `userData` falls back to the request's own.
   */
  protected readonly person = computed(() => this.result()?.userData ?? this.tutorData().userData ?? {});
  protected readonly candidates = computed(() =>
    tutorCandidates(this.users.list(), this.person().birthdate, this.userData().id),
  );

  /**
   * The phone is read from the `userClub` of the request's tutor, while the other facts follow
   * `person` and so change with an earlier decision. A missing birthdate is passed on as it is and
   * not formatted.
   */
  protected readonly facts = computed(() => {
    const { firstName, lastName, birthdate } = this.person();
    return [
      { label: 'global.common.full_name', value: fullNameOf({ firstName, lastName }) },
      { label: 'global.common.birthdate', value: birthdate && this.dateService.getLocalDate(birthdate, 'string', 'L') },
      { label: 'global.common.phone', value: this.tutorData().userClub?.phone1, isContact: true },
      { label: 'global.common.e_mail', value: emailOf(this.person()), isContact: true },
    ];
  });

  /**
   * A decision with a `userId` is named after the club user, and one without it after the typed
   * data. Null, and so no banner, before any decision, and also while the linked user is not in
   * the loaded list.
   */
  protected readonly banner = computed(() => {
    const { userId, userData } = this.result() ?? {};
    const person = userId ? this.users.find(userId) : userData;
    if (!person) return null;
    const names = { firstName: person.firstName, lastName: person.lastName, secondSurname: person.secondSurname ?? '' };
    return { key: userId ? 'module.registrations.tutor_link' : 'module.registrations.tutor_new', names };
  });

  /**
   * Serves both the continue button, with the id that the tutor came with, and a candidate picked
   * from the list.
   */
  protected link(userId: Id): void {
    this.decided.emit(linkedTutor(this.tutorData(), userId));
  }

  /**
   * The ids are taken out because they belong to the stored tutor, and an entry with a `userId`
   * would count as a link. Typed fields replace stored ones and the rest stays: stored `{
   * firstName: 'Ana', phone1: '5' }` with a typed `firstName` of 'Eva' gives `{ firstName: 'Eva',
   * phone1: '5' }`.
   */
  protected createNewUser(typed: ApplicantData): void {
    const { id: _id, requestId: _request, menorId: _minor, userId: _user, ...entry } = this.tutorData();
    this.decided.emit({ ...entry, userData: { ...entry.userData, ...typed } });
  }
}
