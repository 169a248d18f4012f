import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { debounceTime, tap } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { errorKey } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { fullNameOf } from '@core/people';
import type { Applicant, ApplicantData, InscriptionData, Purchase } from '@core/records';
import { NextStep } from '@layout/next-step.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showOutcome } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { submission } from '@shared/forms/submission';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { labelled } from '@shared/text/label.pipe';
import type { InscriptionEligibility } from '../eligibility/eligibility';
import type { PaymentChoice, PaymentInfo, PaymentTask } from '../payment/payment-task';
import { RegistrationPaymentDataComponent } from '../payment/registration-payment-data.component';
import { RunningSignUp } from '../sign-up/running-sign-up.service';
import { GlobalInscriptionsService } from '../schema/global-inscriptions.service';
import { scrollToElement, scrollToTop } from '../sign-up/scrolling';
import { sameIds, signUpState } from '../sign-up/sign-up-address';
import { unlessMissing } from '../payment/unless-missing';
import { FormLists } from './form-lists.service';
import { FormOpener } from './form-opener.service';
import { FormSectionsComponent } from './form-sections.component';
import { withPayerData, withSameAccount } from './payer-answers';
import { RepeatedSignUp } from '../sign-up/repeated-sign-up.service';
import type { SignUpForm } from './sign-up-form';
import { arrivalOf, sendErrors, SignUpSender, unansweredKey } from '../sign-up/sign-up-sender.service';
import type { TryState } from '../sign-up/sign-up-try';
import { hasAccount } from './tutors';

const screens: Record<TryState, 'form' | 'payment' | 'sending'> = {
  creating: 'form',
  paying: 'payment',
  sending: 'sending',
  slow: 'form',
  failed: 'form',
  // The next person's turn begins at once.
  arrived: 'sending',
  overtaken: 'sending',
};

/** Signs people up for one or several registrations, one after another, each through the payment step. */
@Component({
  selector: 'app-registration-public-form',
  imports: [
    AlertsComponent,
    FormActionsComponent,
    FormSectionsComponent,
    LoadingBarComponent,
    LoadStateComponent,
    ReactiveFormsModule,
    RegistrationPaymentDataComponent,
    TranslatePipe,
  ],
  providers: [FormLists, FormOpener, GlobalInscriptionsService, RepeatedSignUp],
  templateUrl: './registration-public-form.component.html',
  styleUrl: './registration-public-form.component.scss',
  host: { tabindex: '-1' },
})
export class RegistrationPublicFormComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly nextStep = inject(NextStep);
  private readonly opener = inject(FormOpener);
  private readonly repeated = inject(RepeatedSignUp);
  private readonly running = inject(RunningSignUp);
  private readonly sender = inject(SignUpSender);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly state = signUpState();

  readonly currentUsers = input.required<readonly Applicant[]>();
  /** The person who signs the applicants up, and pays. */
  readonly activeTutor = input<Applicant | null>();
  readonly isSameUser = input(true, { transform: booleanAttribute });
  readonly validInscriptionData = input<readonly InscriptionEligibility[] | null>();
  /** The office signs people up on their behalf. */
  readonly inSitu = input(false, { transform: booleanAttribute });
  /** The form shows its payment step, or has returned from it. */
  readonly paying = output<boolean>();
  /** One applicant has been signed up. */
  readonly signedUp = output();
  /** The last one has. */
  readonly finished = output();

  readonly inscriptionIds = computed(() => this.state()?.inscriptions ?? [], { equal: sameIds });
  /** The place of the person whose form is open. People who were sent before a reload are skipped. */
  private readonly position = linkedSignal({
    source: this.currentUsers,
    computation: (people) =>
      untracked(() => {
        const next = people.findIndex((person) => !this.running.isSent(person, this.inscriptionIds()));
        return Math.max(next, 0);
      }),
  });
  private readonly applicant = computed(() => this.currentUsers()[this.position()]);
  private readonly progress = computed(() => this.running.progressOf(this.applicant()));
  /** Whom and what the form is about. Someone who signs up alone knows the former. */
  protected readonly subject = computed(() => {
    const titles = (this.validInscriptionData() ?? []).flatMap(({ title }) => title || []);
    const name = this.isSameUser() ? '' : fullNameOf(this.applicant()?.userData ?? {});
    return labelled(name, titles.join(', '), this.translate.getCurrentLang());
  });
  protected readonly ownerId = computed(() =>
    this.inSitu() ? (this.activeTutor() ?? this.applicant())?.id : undefined,
  );

  protected readonly opened = resource({
    params: () => {
      const inscriptionIds = this.inscriptionIds();
      if (!inscriptionIds.length) return undefined;
      return { mode: 'signUp' as const, inscriptionIds, applicant: this.applicant(), activeTutor: this.activeTutor() };
    },
    loader: ({ params, abortSignal }) => this.opener.open(params, abortSignal),
  });
  protected readonly form = computed(() => (this.opened.hasValue() ? this.opened.value() : undefined));

  /** The button says "send", so people are told beforehand that the prices are still to come. */
  private readonly products = resource({
    params: () => (this.inscriptionIds().length ? this.inscriptionIds() : undefined),
    loader: ({ params }) => unlessMissing(this.apiInscriptionsService.getPaymentDataInscriptions([...params])),
  });
  protected readonly pricesFollow = computed(() => this.products.hasValue() && this.products.value().some(Boolean));

  /** What the user has started last for the applicant, maybe before the page was left and opened again. */
  private readonly attempt = linkedSignal({
    source: () => [this.applicant(), this.inscriptionIds()] as const,
    computation: ([person, inscriptions]) => untracked(() => this.sender.latestFor(person, inscriptions)),
  });
  private readonly isDone = signal(false);
  protected readonly step = computed(() => (this.isDone() ? 'done' : screens[this.attempt()?.state() ?? 'creating']));
  protected readonly sentPart = computed(() => this.attempt()?.sentPart() ?? 0);
  /** Why the form is shown again, or "". */
  protected readonly failure = computed((): Message => {
    const attempt = this.attempt();
    if (attempt?.state() === 'failed') return errorKey(attempt.error, sendErrors);
    // A reload cuts a send off.
    const isUnanswered = attempt ? attempt.state() === 'slow' : this.progress().isUnanswered;
    return isUnanswered ? unansweredKey : '';
  });
  protected readonly failureType = computed(() => (this.failure() === unansweredKey ? 'warning' : 'danger'));
  protected readonly outcome = computed(() => arrivalOf(this.running.isReviewed(this.applicant())));
  /** Somebody with an account would look for the request among their own. */
  protected readonly hasSignedUpStranger = computed(
    () => !this.inSitu() && hasAccount(this.activeTutor() ?? {}) && !this.currentUsers().every(hasAccount),
  );
  protected readonly sending = submission(() => this.form()?.group ?? null, { isChanged: () => false });
  protected readonly tutorsFault = signal<Message | null>(null);

  /** Each try has a payment step of its own. */
  protected readonly payment = computed((): PaymentTask => {
    const [ids, userId, answers] = [this.inscriptionIds(), this.ownerId(), this.attempt()?.signUp.answers.zaldekForm];
    const rules = this.validInscriptionData() ?? [];
    return untracked(() => {
      const { choice: former, requests } = this.progress();
      // Whoever fills the form for themselves has typed their own account there.
      const typed = this.isSameUser() ? answers?.UserPaymentData : undefined;
      return {
        kind: 'signUp',
        inscriptions: ids.map((id) => ({ id, title: rules.find((rule) => rule.id === id)?.title })),
        buyer: this.buyer(answers?.['User'] as ApplicantData | undefined),
        payer: { userId, unsent: this.running.record().payer, typed },
        former,
        held: requests?.[String(ids)]?.prices,
        mayFinish: () => this.mayFinish(),
        submit: (purchases, paymentInfo) => this.submitPaymentData(purchases, paymentInfo),
      };
    });
  });

  constructor() {
    redrawWith(() => this.form()?.group);
    askBeforeLosing(() => !this.sending.busy() && this.losesAnswers());
    effect((onCleanup) => {
      const [person, inscriptions] = [this.applicant(), this.inscriptionIds()];
      onCleanup(untracked(() => this.sender.show(person, inscriptions)));
    });
    // Whoever has got the form back once may be typing by the time the response comes.
    const isFormBack = computed(() => ['slow', 'failed'].includes(this.attempt()?.state() ?? ''));
    effect(() => {
      if (isFormBack()) untracked(() => this.showFailure());
    });
    // A person's sign-up may have arrived by any try, also by one that another page began.
    effect(() => {
      const [person, inscriptions] = [this.applicant(), this.inscriptionIds()];
      const hasArrived = inscriptions.every((id) => this.running.isSent(person, [id]));
      if (hasArrived && inscriptions.length && this.step() !== 'done') untracked(() => this.moveToNextApplicant());
    });
    effect((onCleanup) => {
      const form = this.form();
      if (!form) return;
      untracked(() => {
        onCleanup(this.keepTyping(form, this.applicant()));
        this.resume(form);
      });
    });
  }

  /** The form shows the account that will be charged, so that another send does not bring the former one back. */
  protected keepChoice({ choice, payer }: { choice: PaymentChoice; payer: PaymentInfo }): void {
    this.running.updateProgress(this.applicant(), { choice });
    if (!this.running.record().userId) this.running.update({ payer });
    if (this.isSameUser()) this.form()?.replaceAccount(payer);
  }

  protected leavePayment(): void {
    this.attempt.set(undefined);
    this.returnToForm();
    this.startOnTop();
  }

  protected async onRegister(form: SignUpForm): Promise<void> {
    this.tutorsFault.set(null);
    await this.sending.run(() => this.startSignUp(form), sendErrors);
  }

  private buyer(answers?: ApplicantData): Applicant {
    const applicant = this.applicant();
    if (!this.inSitu()) return applicant;
    // Of a person whom the office has just created, only the form tells the gender.
    return { userData: { ...applicant.userData, gender: applicant.userData?.gender ?? answers?.gender } };
  }

  /** Somebody else may have been faster while the prices were being chosen. */
  private async mayFinish(): Promise<boolean> {
    const attempt = this.attempt();
    if (!attempt) return false;
    const isAgreed = await this.repeated.maySend(attempt.signUp);
    if (!isAgreed && !this.destroyRef.destroyed) this.leavePayment();
    return isAgreed;
  }

  private async submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): Promise<void> {
    const attempt = this.attempt();
    if (attempt?.state() !== 'paying') return;
    if (paymentInfo) attempt.signUp.answers = this.withPayment(attempt.signUp.answers, paymentInfo);
    if (!this.destroyRef.destroyed) this.startOnTop();
    await this.sender.send(attempt, purchases);
  }

  /**
   * Creates the requests and goes on to the payment, unless the page has been left meanwhile, another try is ahead, or the
   * user is changing the answers, which are then sent with the next try.
   */
  private async startSignUp(form: SignUpForm): Promise<boolean> {
    this.tutorsFault.set(form.tutors?.fault() ?? null);
    if (this.tutorsFault()) {
      scrollToElement(this.host.querySelector('#tutors'));
      return false;
    }
    const attempt = this.sender.begin({
      person: this.applicant(),
      people: this.currentUsers(),
      inscriptions: this.inscriptionIds(),
      tutorOwnerId: this.ownerId(),
      // The answers are read now, while they are known to be valid.
      answers: {
        ...form.answers(),
        tutorData: form.tutors?.tutorData() ?? [],
        checkForms: form.checkForms(),
        conditionsAccepted: form.termOne?.value ?? true,
        inscriptionRequestIds: [],
      },
      newTutors: form.tutors?.newTutors() ?? [],
    });
    this.attempt.set(attempt);
    let isChanged = false;
    const changes = form.group.valueChanges.subscribe(() => (isChanged = true));
    const isCreated = (await this.repeated.maySend(attempt.signUp)) && (await this.sender.createRequests(attempt));
    changes.unsubscribe();
    if (!isCreated || isChanged || this.attempt() !== attempt || this.destroyRef.destroyed) return false;
    this.running.updateProgress(this.applicant(), { isPaying: true, isUnanswered: false });
    attempt.state.set('paying');
    this.paying.emit(true);
    this.startOnTop();
    return true;
  }

  /**
   * Adds what the payment step has gathered. A signed-in payer's data are stored with their account, but an account in
   * the answers is stored once more when the office validates them, so it must be the same.
   */
  private withPayment(answers: InscriptionData, info: PaymentInfo): InscriptionData {
    if (!this.running.record().userId) return withPayerData(answers, info);
    return this.isSameUser() ? withSameAccount(answers, info) : answers;
  }

  private returnToForm(): void {
    const { choice } = this.progress();
    this.running.updateProgress(this.applicant(), {
      isPaying: false,
      choice: choice && { ...choice, isAtMethods: false },
    });
    this.paying.emit(false);
  }

  private showFailure(): void {
    this.returnToForm();
    this.focusStart();
    afterNextRender(() => scrollToElement(this.host), { injector: this.injector });
  }

  /** Goes on where a reload has interrupted the sign-up. */
  private resume(form: SignUpForm): void {
    if (this.attempt()) return;
    const { isPaying, isUnanswered } = this.progress();
    if (isUnanswered) this.returnToForm();
    else if (isPaying && form.group.valid && !form.lostFields().length) void this.onRegister(form);
  }

  /** Keeps what is typed, at the latest when the page is left. Returns a function that ends this. */
  private keepTyping(form: SignUpForm, person: Applicant): () => void {
    let isChanged = false;
    const keep = () => {
      if (isChanged && this.step() !== 'done' && person === this.applicant())
        this.running.updateProgress(person, form.typed());
      isChanged = false;
    };
    const typing = form.group.valueChanges
      .pipe(
        tap(() => (isChanged = true)),
        debounceTime(300),
      )
      .subscribe(keep);
    window.addEventListener('pagehide', keep);
    return () => {
      typing.unsubscribe();
      window.removeEventListener('pagehide', keep);
      keep();
    };
  }

  private startOnTop(): void {
    this.focusStart();
    scrollToTop();
  }

  /** The pressed button leaves with the old screen, so keyboard and screen reader go on from the top of the new one. */
  private focusStart(): void {
    afterNextRender(
      () => {
        const start = this.host.querySelector<HTMLElement>('.start');
        if (start) this.nextStep.startOn(start.querySelector<HTMLElement>('.message') ?? start);
        else this.host.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }

  private moveToNextApplicant(): void {
    this.signedUp.emit();
    this.focusStart();
    if (this.position() + 1 >= this.currentUsers().length) {
      this.isDone.set(true);
      this.finished.emit();
      return;
    }
    if (this.running.isReviewed(this.applicant())) showOutcome(this.injector, this.outcome());
    this.position.update((position) => position + 1);
  }

  /** The tab remembers a family's sign-up, except for its files. */
  private losesAnswers(): boolean {
    const form = this.form();
    if (!form || (this.step() !== 'form' && this.step() !== 'payment')) return false;
    if (this.running.isKept) return form.hasNewFiles();
    return this.step() === 'payment' || form.group.dirty;
  }
}
