import { computed, inject, Injectable, linkedSignal, resource, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { catchError, map, of } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf, yearsBetween } from '@core/days/dates';
import { emailOf, fullNameOf } from '@core/people';
import type { ApplicantData, Id, PayerData, ValidationBody, ValidationResult } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { isSame } from '@shared/forms/changes';
import type { Access } from '@shared/people/access';
import { FormOpener } from '../../form/form-opener.service';
import { withPayerData } from '../../form/payer-answers';
import type { PaymentInfo } from '../../payment/payment-task';
import { Answers } from './answers/answers';
import { KnownData } from './answers/known-data.service';
import type { SentPayment } from './answers/known-data.service';
import { firstKnown, storedBirthdate } from './people/candidates';
import { ClubUsers } from './people/club-users.service';
import { injectDecisionReader, injectStartedRead } from './request-order';
import { readValidationChoice } from './validation-choice';
import { acceptedBefore, payerOf, tutorEntry, validationData } from './validation-data';
import type { Identity } from './validation-data';

/** An earlier step to which the office returns, of itself or because somebody else has changed what it was based on. */
export interface ReopenedStep {
  step: 'applicant' | 'tutors' | 'answers' | 'payment';
  /** The position of the tutor. */
  tutor?: number;
  /** Whom a colleague has created meanwhile, although they may be this person. */
  names?: string;
}

/**
 * All that the office decides while it validates requests. It lives as long as the validation: each step writes its own
 * part, reads the others' from here, and keeps no copy. What is sent is made here, too.
 *
 * After every change to a validation, run some hundred walks of `e2e/validation-walks.spec.ts`.
 */
@Injectable()
export class ValidationRecord {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly isDecided = injectDecisionReader();
  private readonly known = inject(KnownData);
  private readonly opener = inject(FormOpener);
  private readonly users = inject(ClubUsers);

  /** What the office has chosen of the requests that were sent together. */
  readonly choice = readValidationChoice(inject(ActivatedRoute).snapshot.params['inscriptions']);
  private readonly readData = injectStartedRead('data', () =>
    this.apiInscriptionsService.getMergedInscriptionData(this.choice.selected),
  );
  readonly loaded = rxResource({
    params: () => this.choice.selected.length || undefined,
    stream: () => this.readData().pipe(map(validationData)),
  });
  private readonly sent = computed(() => (this.loaded.hasValue() ? this.loaded.value() : undefined));
  /** What came with the requests, with what the office has corrected of the people and of how they pay. */
  readonly request = linkedSignal(this.sent);

  /** Who the applicant is, once that is decided. */
  readonly applicant = linkedSignal((): Identity | undefined => {
    const { userId } = this.sent() ?? {};
    return userId ? { userId } : undefined;
  });
  private readonly applicantId = computed(() => this.applicant()?.userId);
  /** Somebody of age can be paid for, but has no tutor. */
  readonly isOfAge = computed(() => {
    const { birthdate } = this.users.find(this.applicantId()) ?? this.request()?.userData ?? {};
    return !!birthdate && yearsBetween(storedBirthdate(birthdate), dayOf(new Date())) >= 18;
  });
  /** The tutors whom the child has already. */
  readonly formerTutors = rxResource({
    params: () => {
      const userId = this.applicantId();
      return userId && this.request()?.tutorData.length && !this.isOfAge() ? userId : undefined;
    },
    stream: ({ params: child }) => this.apiUsersService.getTutors(child),
  });
  /** Both parents may have sent the same registration. A failure to find out must not keep the office from going on. */
  readonly acceptedBefore = rxResource({
    params: this.applicantId,
    stream: ({ params: userId }) =>
      this.apiInscriptionsService.getAllRequestsOfUser(userId).pipe(
        map((found) => acceptedBefore(found, untracked(this.request)!.inscriptionIds)),
        catchError(() => of([])),
      ),
  });
  private readonly decidedTutors = signal<readonly (Identity | undefined)[]>([]);
  /** Who each tutor is, up to the first whom the office must decide on. Nobody gets access to a known child unasked. */
  readonly tutors = computed(() => {
    const decided = this.decidedTutors();
    const tutors = (this.request()?.tutorData ?? []).map(
      ({ userId }, position) => decided[position] ?? (userId && !this.isNewTutor({ userId }) ? { userId } : undefined),
    );
    const open = tutors.findIndex((tutor) => !tutor);
    return (open < 0 ? tutors : tutors.slice(0, open)) as Identity[];
  });
  readonly result = computed((): ValidationResult => {
    const { userId } = this.applicant() ?? {};
    const { userData, tutorData = [] } = this.request() ?? {};
    return {
      ...(userId && { userId }),
      ...(this.applicant() && !this.sent()?.userId && { userData }),
      tutorData: this.tutors().map((identity, position) => tutorEntry(tutorData[position], identity)),
    };
  });

  private latest?: Answers;
  readonly opened = resource({
    params: () => this.sent() && { userId: this.applicantId() },
    loader: ({ params, abortSignal }) => this.openAnswers(params, abortSignal),
  });
  readonly answers = computed(() => (this.opened.hasValue() ? this.opened.value() : undefined));
  private readonly paying = computed(() => this.peopleWithPayment(), { equal: isSame });
  /** Adds a question to the answers for each account or card that would take the place of a stored one. */
  readonly accountQuestions = resource({
    params: () => {
      const answers = this.answers();
      return answers && { answers, people: this.paying() };
    },
    loader: ({ params: { answers, people } }) => this.known.comparePayment(answers, people),
  });

  readonly hasPurchases = linkedSignal(() => !!this.sent()?.purchase.some(Boolean));
  /** The answers as they were confirmed last. */
  readonly confirmed = signal<ValidationBody | undefined>(undefined);
  readonly payer = computed(() => payerOf(this.request()!, this.confirmed()), { equal: isSame });
  readonly reopened = signal<ReopenedStep | null>(null);

  /** Other tutors belong to another applicant. What was corrected in their data stays. */
  decideApplicant(identity: Identity, userData = this.request()!.userData): void {
    this.request.update((request) => request && { ...request, userData });
    this.applicant.set(identity);
    this.decidedTutors.set([]);
  }

  decideTutor(position: number, identity: Identity, typed?: ApplicantData): void {
    this.decidedTutors.update((tutors) => Object.assign([...tutors], { [position]: identity }));
    if (!typed) return;
    this.request.update((request) => {
      const tutor = request!.tutorData[position];
      const corrected = { ...tutor, userData: { ...tutor.userData, ...typed } };
      return { ...request!, tutorData: request!.tutorData.with(position, corrected) };
    });
  }

  /** The addresses that came with the request. A child has that of a parent. */
  readonly sentAddresses = computed(() => {
    const { userData, tutorData } = this.request()!;
    return [userData, ...tutorData.map((tutor) => tutor.userData)].map((person) => emailOf(person ?? {}));
  });

  nameOf(identity: Identity | undefined, userData: ApplicantData = {}): string {
    return fullNameOf(this.users.find(identity?.userId) ?? userData);
  }

  payerName(): string {
    const { userData, tutorData } = this.request()!;
    const userId = this.payer().userId ?? undefined;
    return this.nameOf({ userId }, tutorData.find(({ owner }) => owner)?.userData ?? userData);
  }

  /** Whether somebody would get access to a known child's data who is not their tutor yet. */
  isNewTutor({ userId }: Identity): boolean {
    return !!this.applicantId() && !this.isOfAge() && !this.isTutor(userId);
  }

  /** Whether the club knows somebody as the applicant's tutor. A child who is new to the club has none. */
  isTutor(userId: Id | null | undefined): boolean {
    return this.formerTutors.hasValue() && this.formerTutors.value().some(({ id }) => id === userId);
  }

  /** Returns the access to the applicant's data that a tutor gets. */
  accessOf(position: number, { userId }: Identity): Access {
    const { userData, tutorData } = this.request()!;
    const [child, tutor] = [this.applicantId(), tutorData[position].userData];
    return {
      as: 'tutor',
      viewer: this.users.find(userId) ?? { ...tutor, id: userId },
      person: this.isOfAge() ? {} : (this.users.find(child) ?? { ...userData, id: child }),
      described: userData,
    };
  }

  /** Takes an account or a card that was typed for whoever pays, in place of what came with the request. */
  keepPayment(info: PaymentInfo): void {
    const request = this.request()!;
    const isTutor = request.tutorData.some(({ owner }) => owner);
    const { userId } = this.payer();
    // Somebody else's account is no answer of the applicant. The platform has stored it with its owner.
    if (!isTutor && userId && userId !== this.applicantId()) return;
    const paid = withPayerData({ zaldekForm: request.data, tutorData: request.tutorData }, info);
    this.request.set({ ...request, data: paid.zaldekForm, tutorData: paid.tutorData });
    if (!isTutor) this.answers()?.replaceAccount(info);
  }

  /**
   * Returns what is stored: all that has been decided, on top of what the club knows by now. Returns nothing if something
   * must be decided again, which `reopened` then names.
   */
  async bodyNow(): Promise<ValidationBody | undefined> {
    const [answers, userId] = [this.answers()!, this.applicantId()];
    if (!(await this.arePeopleNew())) return undefined;
    if ((userId && (await this.known.follow(answers, userId))) || answers.group.invalid) {
      this.reopened.set({ step: 'answers' });
      return undefined;
    }
    const { zaldekForm, auxForm } = answers.form.answers();
    const body = { ...this.result(), zaldekForm: { ...zaldekForm, ...this.ownPayment() }, auxForm };
    const chosen = await this.known.withChosenPayment(answers, body, this.peopleWithPayment());
    return this.known.withWholeAccount(chosen, this.request()!);
  }

  /** A colleague may have created the same people meanwhile. Their step then offers them. */
  private async arePeopleNew(): Promise<boolean> {
    const { userId, tutorData } = this.result();
    if (userId && tutorData.every((tutor) => tutor.userId)) return true;
    const found = firstKnown(this.result(), await this.users.findAdded());
    if (!found) return true;
    // Whoever has accepted these very requests has created the same people.
    if (await this.isDecided(this.request()!.id)) throw new Refused('module.registrations.already_validated');
    const names = found.candidates.map(fullNameOf).join(', ');
    this.reopened.set({ step: found.tutor === undefined ? 'applicant' : 'tutors', tutor: found.tutor, names });
    return false;
  }

  /** Another applicant gets a new form, since the former one was completed with what the club knows of somebody else. */
  private async openAnswers({ userId }: Identity, abortSignal: AbortSignal): Promise<Answers> {
    const request = untracked(this.request)!;
    const form = await this.opener.open(
      { mode: 'validation', inscriptionIds: request.inscriptionIds, request },
      abortSignal,
    );
    const answers = new Answers(form);
    if (this.latest) answers.takeOver(this.latest);
    if (userId) await this.known.compareAnswers(answers, userId, !request.userId);
    abortSignal.throwIfAborted();
    return (this.latest = answers);
  }

  /** Returns the payment data that came with the request for its applicant, and are not asked for by the form. */
  private ownPayment(): PayerData {
    const [asked, { UserPaymentData, UserPaymentInfo }] = [
      this.answers()?.form.answers().zaldekForm,
      (this.request()!.data ?? {}) as PayerData,
    ];
    if (!this.hasPurchases()) return {};
    return {
      ...(UserPaymentData?.IBAN && !asked?.UserPaymentData?.IBAN && { UserPaymentData }),
      ...(UserPaymentInfo && { UserPaymentInfo }),
    };
  }

  private peopleWithPayment(): SentPayment[] {
    const { userData, tutorData } = this.request()!;
    const tutors = this.result().tutorData.map(({ userId, UserPaymentData, UserPaymentInfo }, tutor) => ({
      ...{ userId, tutor, data: { UserPaymentData, UserPaymentInfo } },
      name: fullNameOf(tutorData[tutor].userData ?? {}),
    }));
    return [{ userId: this.applicantId(), data: this.ownPayment(), name: fullNameOf(userData) }, ...tutors];
  }
}
