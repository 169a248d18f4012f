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
  resource,
  signal,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { errorKey, outcomeUnknownKey } from '@core/api-error';
import type { Message } from '@core/api-error';
import type { Applicant, ApplicantData, InscriptionData, Purchase, Tutor } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import type { InscriptionEligibility } from '../../eligibility/eligibility';
import type { PaymentInfo, PaymentStepHost } from '../../payment/payment-step-host';
import { RegistrationPaymentDataComponent } from '../../payment/registration-payment-data.component';
import { GlobalInscriptionsService } from '../../schema/global-inscriptions.service';
import { scrollToElement, scrollToTop } from '../../scrolling';
import { sameIds, signUpState } from '../../sign-up-address';
import { RegistrationPublicFormArrayInputComponent } from '../../form/fields/array-input.component';
import { RegistrationPublicFormObjectFieldComponent } from '../../form/fields/object-field.component';
import { SignUpFieldComponent } from '../../form/fields/sign-up-field.component';
import { FormConditionsComponent } from '../../form/form-conditions.component';
import { FormLists } from '../../form/form-lists.service';
import { FormOpener } from '../../form/form-opener.service';
import { inscriptionIdsOf, requestIdsOf, RequestReview } from '../../form/request-review.service';
import type { FormMode, MergedInscriptionData, SignUpForm } from './sign-up-form';
import { SignUpSender } from '../../form/sign-up-sender.service';
import { serveTeamDialog } from '../../form/team-assignment';

/** A second sign-up would also be paid for twice. */
const sendErrors = { default: 'module.registrations.send_error', unanswered: outcomeUnknownKey };

const verbs: Record<FormMode, string> = {
  signUp: 'module.registrations.send_inscription',
  validation: 'module.registrations.validate_inscription',
  editing: 'global.button.save_changes',
  teamAssign: '',
};

/**
 * The form of one or several registrations. With `currentUsers` it signs those people up one after another, each through
 * the payment step. With `dataForm` it shows a stored request: to validate it, to edit it, or to assign its team.
 */
@Component({
  selector: 'app-registration-public-form',
  imports: [
    AlertsComponent,
    FormActionsComponent,
    FormConditionsComponent,
    LoadingBarComponent,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    ReactiveFormsModule,
    RegistrationPaymentDataComponent,
    RegistrationPublicFormArrayInputComponent,
    RegistrationPublicFormObjectFieldComponent,
    SignUpFieldComponent,
    TranslatePipe,
  ],
  providers: [FormLists, FormOpener, GlobalInscriptionsService, RequestReview, SignUpSender],
  templateUrl: './registration-public-form.component.html',
  styleUrl: './registration-public-form.component.scss',
  host: { tabindex: '-1' },
})
export class RegistrationPublicFormComponent implements PaymentStepHost {
  private readonly appService = inject(AppService);
  private readonly opener = inject(FormOpener);
  private readonly review = inject(RequestReview);
  private readonly sender = inject(SignUpSender);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly state = signUpState();
  protected readonly lists = inject(FormLists);

  readonly dataForm = input<MergedInscriptionData | null>();
  readonly teamAssign = input(false, { transform: booleanAttribute });
  readonly editing = input(false, { transform: booleanAttribute });
  /** A validation with prices hands its answers to the purchase step instead of sending them. */
  readonly hasPurchases = input(false, { transform: booleanAttribute });
  readonly currentUsers = input<readonly Applicant[]>([]);
  /** The person who signs the applicants up, and pays. */
  readonly activeTutor = input<Applicant | null>();
  readonly isSameUser = input(true, { transform: booleanAttribute });
  readonly validInscriptionData = input<readonly InscriptionEligibility[] | null>();
  /** The office signs people up on their behalf. */
  readonly inSitu = input(false, { transform: booleanAttribute });

  protected readonly mode = computed((): FormMode => {
    if (!this.dataForm()) return 'signUp';
    return this.teamAssign() ? 'teamAssign' : this.editing() ? 'editing' : 'validation';
  });
  protected readonly verb = computed(() => verbs[this.mode()]);
  protected readonly inscriptionIds = computed(
    () => {
      const request = this.dataForm();
      if (!request) return this.state()?.inscriptions ?? [];
      return requestIdsOf(request).length ? inscriptionIdsOf(request) : [];
    },
    { equal: sameIds },
  );
  private readonly position = signal(0);
  private readonly applicant = computed(() => this.currentUsers()[this.position()]);
  protected readonly ownerId = computed(() =>
    this.inSitu() ? (this.activeTutor() ?? this.applicant())?.id : undefined,
  );
  private readonly createdTutors: Tutor[] = [];

  protected readonly opened = resource({
    params: () => {
      const [mode, inscriptionIds] = [this.mode(), this.inscriptionIds()];
      if (!inscriptionIds.length) return undefined;
      return {
        mode,
        inscriptionIds,
        request: this.dataForm(),
        applicant: this.applicant(),
        activeTutor: this.activeTutor(),
      };
    },
    loader: ({ params, abortSignal }) =>
      this.opener.open({ ...params, createdTutors: this.createdTutors }, abortSignal),
  });
  protected readonly form = computed(() => (this.opened.hasValue() ? this.opened.value() : undefined));
  protected readonly teamPositions = serveTeamDialog(() => (this.teamAssign() ? this.form() : undefined));

  protected readonly identity = computed(() => {
    const { firstName, lastName, secondSurname, birthdate, email } = this.dataForm()?.userData ?? {};
    return [
      { label: 'global.inscription.name', value: firstName },
      { label: 'global.inscription.surname', value: lastName },
      { label: 'global.inscription.second_surname', value: secondSurname },
      { label: 'global.inscription.birthdate', value: birthdate?.slice(0, 10).split('-').reverse().join('-') },
      { label: 'global.inscription.email', value: email },
    ];
  });

  protected readonly step = signal<'form' | 'payment' | 'sending' | 'done'>('form');
  protected readonly sending = submission(() => this.form()?.group ?? null);
  /** The catalogue key of the last failed send, or "". */
  protected readonly failure = signal<Message>('');
  protected readonly lacksTutors = signal(false);

  dataBody?: { inscriptionData: InscriptionData };
  unsentPaymentInfo?: PaymentInfo;

  constructor() {
    // The answers have left the form by then, and are sent with the payment data.
    askBeforeLosing(() => this.step() === 'payment');
    effect(() => {
      if (!this.inscriptionIds().length && this.step() === 'form' && this.mode() !== 'teamAssign')
        this.review.closeTab();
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

  async submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): Promise<void> {
    if (this.step() !== 'payment') return;
    this.replaceScreen('sending');
    try {
      await this.sender.send(this.dataBody!.inscriptionData, purchases, paymentInfo);
    } catch (error) {
      this.unsentPaymentInfo = paymentInfo;
      this.step.set('form');
      this.appService.broadcast('configPaymentData', { value: false });
      this.showFailure(error);
      return;
    }
    this.moveToNextApplicant();
  }

  protected async onRegister(form: SignUpForm): Promise<void> {
    this.failure.set('');
    this.lacksTutors.set(false);
    await this.sending.run(() =>
      this.send(form).then(
        () => !this.lacksTutors(),
        (error) => this.showFailure(error),
      ),
    );
  }

  protected cancelEditing(): void {
    this.appService.broadcast('cancelRequestEdition', null);
  }

  private async send(form: SignUpForm): Promise<void> {
    const request = this.dataForm();
    if (!request) return this.startSignUp(form);
    if (this.mode() === 'editing') return this.review.save(request, form.answers());
    if (this.mode() !== 'validation') return;
    if (this.hasPurchases()) return this.review.passToPurchase(request, form.answers());
    const userId = await this.review.validate(request, form.answers());
    // After a change of tab, the events would reach the validation of somebody else.
    const isShown = !this.destroyRef.destroyed;
    if (isShown) this.succeed();
    if (!request.forTeam) await this.review.finish();
    else if (isShown) this.appService.broadcast('nextPhaseInscription', { teamAssign: true, userId });
  }

  private async startSignUp(form: SignUpForm): Promise<void> {
    if (form.tutors?.isShort()) {
      this.lacksTutors.set(true);
      return scrollToElement(this.host.querySelector('#tutors'));
    }
    // The answers are read now, while they are known to be valid.
    const answers = {
      ...form.answers(),
      tutorData: form.tutors?.tutorData() ?? [],
      checkForms: form.checkForms(),
      conditionsAccepted: form.termOne?.value ?? true,
    };
    const inscriptionRequestIds = await this.sender.createRequests(
      this.applicant(),
      this.inscriptionIds(),
      this.ownerId(),
    );
    this.dataBody = { inscriptionData: { ...answers, inscriptionRequestIds } };
    this.replaceScreen('payment');
    this.appService.broadcast('configPaymentData', { value: true });
  }

  /** The pressed button leaves with the old screen, so the keyboard goes on from the top of the new one. */
  private replaceScreen(step: 'payment' | 'sending'): void {
    this.step.set(step);
    this.host.focus({ preventScroll: true });
    scrollToTop();
  }

  private moveToNextApplicant(): void {
    this.unsentPaymentInfo = undefined;
    this.createdTutors.push(...(this.form()?.tutors?.newTutors() ?? []));
    this.appService.broadcast('nextUser', {});
    if (this.position() + 1 >= this.currentUsers().length) return this.succeed();
    this.position.update((position) => position + 1);
    this.step.set('form');
  }

  private succeed(): void {
    this.step.set('done');
    this.appService.broadcast('success', {});
  }

  private showFailure(error: unknown): false {
    this.failure.set(errorKey(error, sendErrors));
    afterNextRender(() => scrollToElement(this.host), { injector: this.injector });
    return false;
  }
}
