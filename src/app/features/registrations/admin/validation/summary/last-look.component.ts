/*
 * Sums up a validation before it is stored: who the applicant and tutors are, which requests are
 * validated or rejected, what is charged to whom, and which warnings speak against it. Nearly all
 * of it is computed from ValidationRecord and ValidationMoney, and just the titles of the rejected
 * requests are loaded, by reading the order. The template draws facts and warnings, and its pencil
 * buttons write a step into record.reopened. The request must be present in the record before this
 * renders, since it is read with non-null assertions. The public isDoubtful signal gathers every
 * objection into one flag.
 */
import { Component, computed, inject, Injector, resource, viewChildren } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { dayOf } from '@core/days/dates';
import { dueDays } from '@core/days/recurrence';
import { loaded } from '@core/loaded';
import type { ApplicantData, Day } from '@core/records';
import { DateService } from '@core/services/date.service';
import { IconButtonComponent } from '@shared/icon-button.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AccessNoticeComponent } from '@shared/people/access-notice.component';
import { differencesBetween } from '@shared/people/access';
import type { Access } from '@shared/people/access';
import { whoIs } from '@shared/people/who';
import { LabelPipe } from '@shared/text/label.pipe';
import { StatusChipComponent } from '@shared/zaldek-table/cells/status-chip.component';
import type { Status } from '@shared/zaldek-table/cells/status-chip.component';
import { MandateLinkComponent } from '../../../payment/mandate-link.component';
import { chargedTo } from '../../../payment/payer-data.service';
import { storedBirthdate } from '../people/candidates';
import { ClubUsers } from '../people/club-users.service';
import { ValidationMoney } from '../payment/validation-money';
import { injectOrderReader } from '../request-order';
import { ValidationRecord } from '../validation-record';
import type { ReopenedStep } from '../validation-record';
import type { Identity } from '../validation-data';

/**
 * One line of the summary. Label and text both pass through the translate pipe, which hands back
 * an unknown key as it is, so a plain name can stand where a key does.
 */
interface Fact {
  /** A catalogue key. */
  label: string;
  /** A name, or a catalogue key. */
  text: string;
  /**
   * Drawn as chips that are tracked by their text, so two marks of one fact need different texts.
   */
  marks?: Status[];
  access?: Access;
  /** Where it can be changed. */
  from?: ReopenedStep;
}

/**
 * Judges by the user id alone, so an identity nobody has decided yet, passed as an empty object,
 * counts as a new user.
 */
const isKnown = (identity: Identity): Status =>
  identity.userId
    ? { text: 'module.registrations.existing_user', tone: 'neutral' }
    : { text: 'module.registrations.new_user', tone: 'info' };

const newTutor: Status = { text: 'module.registrations.new_tutor', tone: 'info' };

/** Sums up what the last button stores, since steps that left nothing to decide have been passed unseen. */
@Component({
  selector: 'app-last-look',
  imports: [
    AccessNoticeComponent,
    AlertsComponent,
    IconButtonComponent,
    LabelPipe,
    LoadStateComponent,
    MandateLinkComponent,
    StatusChipComponent,
    TranslatePipe,
  ],
  template: `
    <section [attr.aria-label]="'global.common.summary' | translate">
      <h3>{{ 'global.common.summary' | translate }}</h3>
      <ul>
        @for (fact of facts(); track $index) {
          @let text = fact.label | translate | label: (fact.text | translate);
          <li>
            <div class="fact">
              <div>
                <span>{{ text }}</span>
                @for (mark of fact.marks; track mark.text) {
                  <app-status-chip [status]="mark" />
                }
              </div>
              @if (fact.from; as step) {
                <app-icon-button
                  icon="fas fa-pen"
                  text="global.button.modify"
                  [subject]="text"
                  (click)="record.reopened.set(step)"
                />
              }
            </div>
            @if (fact.access; as access) {
              <app-access-notice [access]="access" />
            }
          </li>
        }
      </ul>
      @for (warning of warnings(); track $index) {
        <app-alerts type="warning">{{ warning.key | translate: warning.values }}</app-alerts>
      }
      @if (rejected.isLoading() || rejected.error()) {
        <app-load-state size="small" [of]="rejected" />
      }
      @for (account of debited(); track account) {
        <app-mandate-link [savingId]="account" />
      }
    </section>
  `,
  styles: `
    section {
      padding: var(--space-4);
      border-radius: var(--radius-m);
      background: var(--ground);
    }

    h3 {
      font-size: var(--text-m);
    }

    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }

    div {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-1) var(--space-2);
      overflow-wrap: anywhere;
    }

    .fact {
      flex-wrap: nowrap;
      justify-content: space-between;
      min-height: 44px;
    }
  `,
})
export class LastLookComponent {
  private readonly dateService = inject(DateService);
  private readonly injector = inject(Injector);
  private readonly users = inject(ClubUsers);
  private readonly money = inject(ValidationMoney);
  /**
   * Protected and not private because the template sets reopened on it.
   */
  protected readonly record = inject(ValidationRecord);

  /**
   * An arrow function in a field keeps its `this` when passed on bare, as pastDues and otherPerson
   * do. It takes one parameter, so the index that map adds is ignored.
   */
  private readonly dayText = (day?: Day | null) => this.dateService.getLocalDate(day, 'string', 'L');
  /**
   * The club's own record of a linked user wins over what the request says. The description is
   * used if there is no user id or the list does not hold that user.
   */
  private readonly whoIs = (identity: Identity | undefined, described: ApplicantData = {}) =>
    whoIs(this.injector, this.users.find(identity?.userId) ?? described);

  private readonly people = computed((): Fact[] => {
    const { record } = this;
    const { userId, userData, tutorData } = record.request()!;
    // An applicant whom the request itself names by user id gets no `from`, and so no pencil:
    // there is no choice to reopen.
    const applicant: Fact = {
      label: 'module.registrations.applicant',
      text: this.whoIs(record.applicant(), userData),
      marks: [isKnown(record.applicant() ?? {})],
      from: userId ? undefined : { step: 'applicant' },
    };
    // The index is shared: the decided tutors and the request's tutorData must be in the same
    // order, or a name would be shown beside another tutor's access.
    const tutors = record.tutors().map((identity, tutor): Fact => {
      const isNew = record.isNewTutor(identity);
      // A tutor can carry two chips: somebody with a user id for whom isNewTutor holds is marked
      // as an existing user and as a new tutor. The access notice appears for new tutors only.
      return {
        label: record.isOfAge() ? 'module.accounting.payer' : 'global.common.tutor',
        text: this.whoIs(identity, tutorData[tutor].userData),
        marks: [isKnown(identity), ...(isNew ? [newTutor] : [])],
        access: isNew ? record.accessOf(tutor, identity) : undefined,
        from: { step: 'tutors', tutor },
      };
    });
    return [applicant, ...tutors];
  });
  private readonly readOrder = injectOrderReader();
  /**
   * With nothing rejected the params are undefined, which keeps the resource idle, so the order is
   * not read at all. Otherwise the titles come in the sequence of the order, not of the choice.
   */
  protected readonly rejected = resource({
    params: () => (this.record.choice.rejected.length ? this.record.choice.rejected : undefined),
    loader: async ({ params: rejected }) => {
      const order = await this.readOrder();
      return order
        .filter((request) => rejected.some(({ id }) => id === request.id))
        .map(({ inscription }) => inscription.title);
    },
  });
  /** What becomes of the requests that were sent together. */
  private readonly requests = computed((): Fact[] => {
    const validated = this.record.request()!.inscriptions.map(({ title }) => title);
    const rejected = loaded(this.rejected) ?? [];
    // A single request needs no sorting into groups. Titles still loading count as none, so one
    // validated and one rejected request show no lines until the order has been read, and then
    // two.
    if (validated.length + rejected.length < 2) return [];
    return [
      { label: 'module.registrations.validate', text: validated.join(', ') },
      { label: 'module.registrations.reject', text: rejected.join(', ') },
    ].filter(({ text }) => text);
  });
  /**
   * Lines without a price are dropped here once for the debits, sources, sections and past dues
   * below, so that something free neither asks for an account nor raises a warning.
   */
  private readonly lines = computed(() => this.money.lines().filter(({ price }) => price));
  /** The club's accounts that collect direct debits. */
  protected readonly debited = computed(() => {
    // Several debit lines may go to one account, and each account needs one mandate link: lines
    // with the savings ids 3, 3 and 5 give [3, 5]. The template also tracks by this value.
    const debits = this.lines().filter(({ method }) => method === 'DOM');
    return [...new Set(debits.map(({ savingId }) => savingId))];
  });
  private readonly sources = computed(() => {
    const methods = this.lines().map(({ method }) => method);
    return chargedTo(methods, this.money.payer());
  });
  private readonly charges = computed((): Fact[] => {
    const from: ReopenedStep = { step: 'payment' };
    // An absent section name turns into an empty array, which flatMap flattens away, and the Set
    // then removes repeated names.
    const sections = new Set(this.lines().flatMap(({ section }) => section?.name ?? []));
    // A source without text shows its `unnamed` wording instead, while lacksSource still tests the
    // bare text. Sections have no `from`, so they cannot be reopened from here.
    return [
      ...this.sources().map(({ label, text, unnamed }) => ({ label, text: text || unnamed, from })),
      ...(sections.size ? [{ label: 'global.common.section', text: [...sections].join(', ') }] : []),
    ];
  });
  /** No remittance collects what was due before it was booked. */
  private readonly pastDues = computed(() => {
    const today = dayOf(new Date());
    return this.lines().flatMap(({ concept: name, date = today, recurrence }) => {
      // A recurrence takes precedence over the single date, and a line with neither counts as due
      // today. The comparison is strict, so today is not past: with dues on 1 January, 1 February
      // and 1 March, 10 February yields one warning that names the first two.
      const days = (recurrence ? dueDays(recurrence) : [date]).filter((day) => day < today);
      const texts = days.map(this.dayText);
      return days.length
        ? [{ key: 'module.registrations.payment.past_dues', values: { name, days: texts.join(', ') } }]
        : [];
    });
  });
  /** An accepted request cannot be moved to another person, who would be read and changed by this one's family. */
  private readonly otherPerson = computed(() => {
    const { userId, userData } = this.record.request()!;
    // Compared only if the link was made during this validation; a request that came with a user
    // id is left alone. A user who is not in the list gives no differences.
    const linked = userId ? undefined : this.users.find(this.record.applicant()?.userId);
    // The birth date is brought into its stored form first, as a mere difference in notation would
    // otherwise read as a different person. A missing one stays missing.
    const described = { ...userData, birthdate: userData.birthdate && storedBirthdate(userData.birthdate) };
    return linked ? differencesBetween(described, linked, this.dayText) : [];
  });
  private readonly acceptedBefore = computed(() => {
    // Until the titles have loaded, or if there are none, the joined text is empty and no warning
    // appears.
    const titles = (loaded(this.record.acceptedBefore) ?? []).join(', ');
    const name = this.record.nameOf(this.record.applicant(), this.record.request()!.userData);
    return titles ? [{ key: 'module.registrations.accepted_before', values: { titles, name } }] : [];
  });
  /**
   * Each source gives a list of keys with values. One entry from any of them is enough to make
   * isDoubtful true.
   */
  protected readonly warnings = computed(() =>
    [this.otherPerson(), this.money.lost(), this.pastDues(), this.acceptedBefore()].flat(),
  );
  /** Nobody can collect a payment whose account or card is missing. */
  private readonly lacksSource = computed(
    () => !this.money.payer().isHidden && this.sources().some(({ text }) => !text),
  );
  /**
   * Notices exist only for rendered facts with an access, so this list fills after the first
   * rendering and isDoubtful follows it.
   */
  private readonly notices = viewChildren(AccessNoticeComponent);
  /** The club knows something that speaks against it, so that the last button must not invite a click. */
  readonly isDoubtful = computed(
    () => this.lacksSource() || this.warnings().length > 0 || this.notices().some((notice) => notice.isDoubtful()),
  );
  /**
   * People come first, then requests, then charges; the template keeps this order.
   */
  protected readonly facts = computed(() => [...this.people(), ...this.requests(), ...this.charges()]);
}
