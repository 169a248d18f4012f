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
  resource,
  signal,
  untracked,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { debounceTime, tap } from 'rxjs';
import { errorKey } from '@core/api-error';
import type { Message } from '@core/api-error';
import { fullNameOf } from '@core/people';
import type { Applicant, ApplicantData, Id, InscriptionData, Purchase } from '@core/records';
import { AppService } from '@core/services/app.service';
import { FocusKeeper } from '@layout/focus-keeper.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showFailure, showSuccess } from '@shared/feedback/attempt';
import type { Outcome } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { submission } from '@shared/forms/submission';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { labelled } from '@shared/text/label.pipe';
import type { InscriptionEligibility } from '../eligibility/eligibility';
import type { PaymentChoice, PaymentInfo, PaymentStepHost } from '../payment/payment-step-host';
import { RegistrationPaymentDataComponent } from '../payment/registration-payment-data.component';
import { RunningSignUp } from '../running-sign-up.service';
import type { Send } from '../running-sign-up.service';
import { GlobalInscriptionsService } from '../schema/global-inscriptions.service';
import { scrollToElement, scrollToTop } from '../scrolling';
import { sameIds, signUpState } from '../sign-up-address';
import { FormLists } from './form-lists.service';
import { FormOpener } from './form-opener.service';
import { FormSectionsComponent } from './form-sections.component';
import type { SignUpForm } from './sign-up-form';
import { reviewedKey, sendErrors, SignUpSender, unansweredKey } from './sign-up-sender.service';

const receivedKey = 'module.registrations.success_registration_message';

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
  providers: [FormLists, FormOpener, GlobalInscriptionsService, SignUpSender],
  templateUrl: './registration-public-form.component.html',
  styleUrl: './registration-public-form.component.scss',
  host: { tabindex: '-1' },
})
export class RegistrationPublicFormComponent implements PaymentStepHost {
  private readonly appService = inject(AppService);
  private readonly focusKeeper = inject(FocusKeeper);
  private readonly opener = inject(FormOpener);
  private readonly running = inject(RunningSignUp);
  private readonly sender = inject(SignUpSender);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly state = signUpState();

  readonly currentUsers = input<readonly Applicant[]>([]);
  /** The person who signs the applicants up, and pays. */
  readonly activeTutor = input<Applicant | null>();
  readonly isSameUser = input(true, { transform: booleanAttribute });
  readonly validInscriptionData = input<readonly InscriptionEligibility[] | null>();
  /** The office signs people up on their behalf. */
  readonly inSitu = input(false, { transform: booleanAttribute });

  protected readonly inscriptionIds = computed(() => this.state()?.inscriptions ?? [], { equal: sameIds });
  /** Those who were sent before a reload are skipped. */
  private readonly position = linkedSignal({
    source: this.currentUsers,
    computation: (people) =>
      untracked(() => {
        const next = people.findIndex((person) => !this.running.isSent(person, this.inscriptionIds()));
        return Math.max(next, 0);
      }),
  });
  private readonly applicant = computed(() => this.currentUsers()[this.position()]);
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

  protected readonly step = signal<'form' | 'payment' | 'sending' | 'done'>('form');
  protected readonly sending = submission(() => this.form()?.group ?? null, { asksBeforeLoss: false });
  /** The catalogue key of the last failed send, or "". */
  protected readonly failure = signal<Message>('');
  protected readonly failureType = computed(() => (this.failure() === unansweredKey ? 'warning' : 'danger'));
  protected readonly outcome = signal<Outcome>({ type: 'success', mensaje: receivedKey });
  protected readonly lacksTutors = signal(false);
  /** The part of the sign-up that has been sent, from 0 to 1. */
  protected readonly sentPart = signal(0);
  /** What the user has started last for the applicant: the creation of the requests, or their send. */
  private latest?: Send | Promise<Id[]>;
  private readonly ownName = Symbol();

  dataBody?: { inscriptionData: InscriptionData };

  constructor() {
    redrawWith(() => this.form()?.group);
    askBeforeLosing(() => !this.sending.busy() && this.losesAnswers());
    // It does not matter which try has brought the sign-up there, and which page began it.
    effect(() => {
      const [person, inscriptions] = [this.applicant(), this.inscriptionIds()];
      const hasArrived = !!person && inscriptions.every((id) => this.running.isSent(person, [id]));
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

  getCurrentInscriptions(): readonly InscriptionEligibility[] | null {
    return this.validInscriptionData() ?? null;
  }

  getCurrentUser(): Applicant {
    const applicant = this.applicant();
    if (!this.inSitu()) return applicant;
    // Of a person whom the office has just created, only the form tells the gender.
    const answers = this.dataBody?.inscriptionData.zaldekForm['User'] as ApplicantData | undefined;
    return { userData: { ...applicant.userData, gender: applicant.userData?.gender ?? answers?.gender } };
  }

  formerChoice(): PaymentChoice | undefined {
    return this.running.progressOf(this.applicant()).choice;
  }

  keepChoice(choice: PaymentChoice): void {
    this.running.updateProgress(this.applicant(), { choice });
  }

  formerPayer(): PaymentInfo | undefined {
    return this.running.record().payer;
  }

  /** The form shows the account that will be charged, so that another send does not bring the former one back. */
  keepPayer(payer: PaymentInfo): void {
    if (!this.running.record().userId) this.running.update({ payer });
    if (this.isSameUser()) this.form()?.replaceAccount(payer);
  }

  leavePayment(): void {
    this.returnToForm();
    this.focusStart();
    scrollToTop();
  }

  async submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): Promise<void> {
    if (this.step() !== 'payment') return;
    const [person, newTutors] = [this.applicant(), this.form()?.tutors?.newTutors() ?? []];
    const answers = this.dataBody!.inscriptionData;
    const inscriptionData = paymentInfo ? this.sender.withPayment(answers, paymentInfo, this.isSameUser()) : answers;
    const signUp = { applicant: person, inscriptionIds: this.inscriptionIds(), inscriptionData, purchases };
    await this.follow(
      this.running.send(person, this.currentUsers(), this.inscriptionIds(), async (signal) => {
        const progress = (part: number) => this.sentPart.set(part);
        return { newTutors, isReviewed: await this.sender.send(signUp, signal, progress) };
      }),
    );
  }

  protected async onRegister(form: SignUpForm): Promise<void> {
    this.failure.set('');
    this.lacksTutors.set(false);
    const send = () => this.startSignUp(form).catch((error) => this.showFailure(errorKey(error, sendErrors)));
    await this.sending.run(send, sendErrors);
  }

  /**
   * Creates the requests and goes on to the payment, unless the page has been left meanwhile, another try is ahead, or the
   * user is changing the answers, which are then sent with the next try.
   */
  private async startSignUp(form: SignUpForm): Promise<boolean> {
    if (form.tutors?.isShort()) {
      this.lacksTutors.set(true);
      scrollToElement(this.host.querySelector('#tutors'));
      return false;
    }
    // The answers are read now, while they are known to be valid.
    const answers = {
      ...form.answers(),
      tutorData: form.tutors?.tutorData() ?? [],
      checkForms: form.checkForms(),
      conditionsAccepted: form.termOne?.value ?? true,
    };
    const creation = this.sender.createRequests(this.applicant(), this.inscriptionIds(), this.ownerId());
    this.latest = creation;
    let isChanged = false;
    const changes = form.group.valueChanges.subscribe(() => (isChanged = true));
    const inscriptionRequestIds = await creation.finally(() => changes.unsubscribe());
    if (isChanged || this.latest !== creation || this.destroyRef.destroyed) return false;
    this.dataBody = { inscriptionData: { ...answers, inscriptionRequestIds } };
    this.running.updateProgress(this.applicant(), { isPaying: true, isUnanswered: false });
    this.replaceScreen('payment');
    this.appService.broadcast('configPaymentData', { value: true });
    return true;
  }

  /**
   * Shows how a send goes, which may have begun before the page was left and opened again. If the response is long in
   * coming, the user gets the form back, and may send it again. Once any try has arrived, the applicant's turn ends.
   */
  private async follow(send: Send): Promise<void> {
    this.latest = send;
    const { reporters } = this.running;
    const purpose = this.running.purposeOf(this.applicant(), this.inscriptionIds());
    reporters.set(purpose, this.ownName);
    this.sentPart.set(0);
    this.replaceScreen('sending');
    const isLatest = () => this.latest === send && reporters.get(purpose) === this.ownName;
    if ((await send.isSlow) && isLatest() && !this.destroyRef.destroyed) this.backToForm(unansweredKey);
    try {
      const isFirst = await send.response;
      const isLeft = this.destroyRef.destroyed && reporters.get(purpose) === this.ownName;
      if (!isFirst || !isLeft) return;
      if (this.running.isReviewed()) showFailure(this.injector, reviewedKey);
      else showSuccess(this.injector, receivedKey);
    } catch (error) {
      if (!isLatest()) return;
      const failure = errorKey(error, sendErrors);
      // Whoever has got the form back may be typing.
      if (this.step() === 'sending' || this.destroyRef.destroyed) this.backToForm(failure);
      else this.failure.set(failure);
    }
  }

  private backToForm(failure: Message): void {
    if (!this.destroyRef.destroyed) this.returnToForm();
    this.showFailure(failure);
  }

  private returnToForm(): void {
    const { choice } = this.running.progressOf(this.applicant());
    this.running.updateProgress(this.applicant(), {
      isPaying: false,
      choice: choice && { ...choice, isAtMethods: false },
    });
    this.step.set('form');
    this.appService.broadcast('configPaymentData', { value: false });
  }

  /** Goes on where a reload has interrupted the sign-up. */
  private resume(form: SignUpForm): void {
    const send = this.running.sendOf(this.applicant(), this.inscriptionIds());
    const { isPaying, isUnanswered } = this.running.progressOf(this.applicant());
    if (send) void this.follow(send);
    else if (isUnanswered) {
      // A reload gives the interrupted send no time to do so.
      this.returnToForm();
      this.failure.set(unansweredKey);
    } else if (isPaying && form.group.valid && !form.lostFiles().length) void this.onRegister(form);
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

  private replaceScreen(step: 'payment' | 'sending'): void {
    this.step.set(step);
    this.focusStart();
    scrollToTop();
  }

  /** The pressed button leaves with the old screen, so keyboard and screen reader go on from the top of the new one. */
  private focusStart(): void {
    afterNextRender(
      () => {
        const start = this.host.querySelector<HTMLElement>('.start');
        if (start) this.focusKeeper.startOn(start.querySelector<HTMLElement>('.message') ?? start);
        else this.host.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }

  private moveToNextApplicant(): void {
    this.latest = undefined;
    this.failure.set('');
    this.appService.broadcast('nextUser', {});
    this.focusStart();
    const isReviewed = this.running.isReviewed();
    if (this.position() + 1 >= this.currentUsers().length) {
      if (isReviewed) this.outcome.set({ type: 'warning', mensaje: reviewedKey });
      return this.succeed();
    }
    if (isReviewed) showFailure(this.injector, reviewedKey);
    this.position.update((position) => position + 1);
    this.step.set('form');
  }

  private succeed(): void {
    this.step.set('done');
    this.appService.broadcast('success', {});
  }

  /** The tab remembers a family's sign-up, except for its files. */
  private losesAnswers(): boolean {
    const form = this.form();
    if (!form || (this.step() !== 'form' && this.step() !== 'payment')) return false;
    if (this.running.isKept) return form.hasNewFiles();
    return this.step() === 'payment' || form.group.dirty;
  }

  private showFailure(failure: Message): false {
    if (this.destroyRef.destroyed) {
      showFailure(this.injector, failure);
      return false;
    }
    this.failure.set(failure);
    this.focusStart();
    afterNextRender(() => scrollToElement(this.host), { injector: this.injector });
    return false;
  }
}
