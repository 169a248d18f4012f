import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatPaginator, MatPaginatorIntl } from '@angular/material/paginator';
import { MatStep, MatStepLabel, MatStepper, MatStepperIcon } from '@angular/material/stepper';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { fullNameOf } from '@core/people';
import type { Purchase, Tutor, ValidationBody, ValidationResult } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { AppService } from '@core/services/app.service';
import { NextStep } from '@layout/next-step.service';
import { confirmChanges } from '@shared/dialogs/confirm-changes';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { isSame } from '@shared/forms/changes';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { STEPPER_GLOBAL_OPTIONS } from '@angular/cdk/stepper';
import { LabelPipe } from '@shared/text/label.pipe';
import { PaginatorLabels } from '@shared/zaldek-table/paginator-labels';
import { RequestFormComponent } from '../../../shared/requests/request-form.component';
import { RequestReview } from '../answers/request-review.service';
import { withPayerData } from '../../../form/payer-answers';
import { payerChanges, PayerDataReader } from '../../../payment/payer-data.service';
import type { PaymentInfo, PaymentTask } from '../../../payment/payment-task';
import { RegistrationPaymentDataComponent } from '../../../payment/registration-payment-data.component';
import { readValidationChoice } from '../validation-choice';
import type { NextPhase } from '../../../sign-up-events';
import { ApplicantStepComponent } from '../identity/applicant-step.component';
import { firstKnown } from '../identity/candidates';
import { ClubUsers } from '../identity/club-users.service';
import { KeptContactsComponent } from '../identity/kept-contacts.component';
import { RegistrationsIdValidationTutorComponent } from '../identity/tutor-step.component';
import { RegistrationIdValidatePurchaseComponent } from '../purchase/validate-purchase.component';
import { injectDecisionReader, injectStartedRead } from '../request-order';
import { TeamPlacement } from './team-placement.service';
import { payerOf, validationData, withKnownTutors } from './validation-data';
import type { ValidationData } from './validation-data';

/** Validates the chosen requests of one applicant: who they and their tutors are, their answers, and what they pay. */
@Component({
  selector: 'app-registration-id-validate',
  imports: [
    AlertsComponent,
    ApplicantStepComponent,
    KeptContactsComponent,
    LabelPipe,
    LoadStateComponent,
    MatPaginator,
    MatStep,
    MatStepLabel,
    MatStepper,
    MatStepperIcon,
    RegistrationIdValidatePurchaseComponent,
    RegistrationPaymentDataComponent,
    RequestFormComponent,
    RegistrationsIdValidationTutorComponent,
    TranslatePipe,
  ],
  providers: [
    { provide: MatPaginatorIntl, useClass: PaginatorLabels },
    ClubUsers,
    RequestReview,
    TeamPlacement,
    { provide: STEPPER_GLOBAL_OPTIONS, useValue: { displayDefaultIndicatorType: false } },
  ],
  templateUrl: './registration-id-validate.component.html',
  styleUrls: ['../../../requests/request-page.scss', './registration-id-validate.component.scss'],
})
export default class RegistrationIdValidateComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly appService = inject(AppService);
  private readonly injector = inject(Injector);
  private readonly isDecided = injectDecisionReader();
  private readonly nextStep = inject(NextStep);
  private readonly stepper = viewChild(MatStepper);
  private readonly form = viewChild(RequestFormComponent);
  private readonly payment = viewChild(RegistrationPaymentDataComponent);
  private readonly payerData = inject(PayerDataReader);
  private readonly team = inject(TeamPlacement);
  private readonly tutor = viewChild<unknown, ElementRef<HTMLElement>>(RegistrationsIdValidationTutorComponent, {
    read: ElementRef,
  });

  private readonly users = inject(ClubUsers);

  protected readonly requestIds = readValidationChoice(inject(ActivatedRoute).snapshot.params['inscriptions']).selected;
  private readonly readData = injectStartedRead('data', () =>
    this.apiInscriptionsService.getMergedInscriptionData(this.requestIds),
  );
  protected readonly merged = rxResource({
    params: () => this.requestIds.length || undefined,
    stream: () => this.readData().pipe(map(validationData)),
  });
  protected readonly request = computed(() => (this.merged.hasValue() ? this.merged.value() : undefined));
  protected readonly applicantName = computed(() => fullNameOf(this.request()?.userData ?? {}));
  protected readonly hasPurchases = linkedSignal(() => !!this.request()?.purchase.some(Boolean));

  protected readonly result = linkedSignal((): ValidationResult => {
    const { userId, tutorData = [] } = this.request() ?? {};
    return { ...(userId && { userId }), tutorData: withKnownTutors([], tutorData) };
  });
  protected readonly applicant = computed(() => ({ ...this.request()?.userData, id: this.result().userId }));
  /** The next tutor who must be identified, or the first of all once everybody is. */
  private readonly openTutor = computed(() => this.result().tutorData.length % (this.request()?.tutorData.length || 1));
  protected readonly tutorPosition = linkedSignal(() => this.openTutor());
  private readonly answers = signal<ValidationBody | undefined>(undefined);
  private readonly chosenPayer = computed(() => payerOf(this.request()!, this.answers()));
  protected readonly paymentTask = computed((): PaymentTask => {
    const { inscriptions, purchase, productIds, userData } = this.request()!;
    const { userId, data: sent } = this.chosenPayer();
    // What the office has chosen stays when the step loads anew after a correction in an earlier one.
    const chosen = untracked(this.purchases);
    return {
      kind: 'validation',
      inscriptions: inscriptions.map(({ id, title }, position) => ({
        ...{ id, title },
        bought:
          chosen?.find(({ productId }) => productId === productIds[position])?.prices ??
          purchase[position]?.productPrices ??
          [],
      })),
      productIds: productIds.flatMap((id) => id ?? []),
      buyer: { userData },
      payer: { userId, sent },
      submit: (purchases, paymentInfo) => this.submitPaymentData(purchases, paymentInfo),
    };
  });
  private readonly paymentInfo = signal<PaymentInfo | undefined>(undefined);
  protected readonly charged = computed(() => {
    const { tutorData, userData = this.request()?.userData } = this.result();
    const created = tutorData.find(({ owner }) => owner)?.userData ?? userData;
    const name = fullNameOf(this.users.find(this.chosenPayer().userId) ?? created ?? {});
    return { name, info: this.paymentInfo() ?? {} };
  });
  /** Whoever passes the payment step again with the same choices keeps what they have edited in the last one. */
  protected readonly purchases = signal<Purchase[] | undefined>(undefined, { equal: isSame });
  /** Whom somebody else has created meanwhile, although they may be one of the people of these requests. */
  protected readonly addedMeanwhile = signal('');
  /** The platform has accepted the validation, so no earlier step can change it. */
  protected readonly isValidated = signal(false);

  constructor() {
    askBeforeLosing(() => !!this.request() && !this.isValidated(), 'exit-validation');
    this.appService.subscribe('nextPhaseInscription', (phase) => this.dispatch(phase));
    this.appService.subscribe('success', () => this.isValidated.set(true));
    effect(() => {
      if (this.stepper()) untracked(() => this.passKnownTutors());
    });
    // The form step takes the decisions from this slot.
    effect(() => this.appService.setData({ ...this.result() }));
  }

  /** Without a product that is left, there is no payment to choose, and the form step sends the validation itself. */
  private submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): void {
    if (!paymentInfo) return this.hasPurchases.set(false);
    this.purchases.set(purchases);
    this.paymentInfo.set(paymentInfo);
    // An account that was typed in the payment step is stored already, and the answers must not bring back another.
    const { userId } = this.chosenPayer();
    if (userId && userId === this.result().userId) this.form()?.form()?.replaceAccount(paymentInfo);
    this.advance(this.formStep() + 1);
  }

  /** A colleague may have created the same people meanwhile. Their step then offers them. */
  protected readonly arePeopleNew = async (): Promise<boolean> => {
    const { userId, tutorData } = this.result();
    if (userId && tutorData.every((tutor) => tutor.userId)) return true;
    const found = firstKnown(this.result(), await this.users.findAdded());
    if (!found) return true;
    // Whoever has accepted these very requests has created the same people.
    if (await this.isDecided(this.request()!.id)) throw new Refused('module.registrations.already_validated');
    this.returnTo(found.tutor === undefined ? 0 : this.tutorStep());
    this.tutorPosition.set(found.tutor ?? 0);
    this.addedMeanwhile.set(found.candidates.map(fullNameOf).join(', '));
    return false;
  };

  /**
   * Returns what the last step stores: the decisions of the earlier ones, on top of what the club knows by now. Returns
   * nothing if one of them must be taken again.
   */
  protected readonly answersNow = async (): Promise<ValidationBody | undefined> => {
    const form = this.form()!;
    const answers = await form.validationBody();
    if (!answers) {
      this.returnTo(this.formStep());
      form.showQuestions();
      return undefined;
    }
    const [shown, { userId, data }] = [this.paymentInfo()!, payerOf(this.request()!, answers)];
    // Only a payer without an account has entered their data nowhere else.
    if (!userId) return withPayerData(answers, shown);
    const present = await beforeSave(this.payerData.infoAfter(userId, data ?? {}));
    const prices = (this.purchases() ?? []).flatMap((purchase) => purchase.prices ?? []);
    const methods = prices.flatMap(({ paymentMethod }) => paymentMethod);
    await confirmChanges(this.injector, payerChanges(methods, shown, present));
    return answers;
  };

  protected changeStep(position: number): void {
    this.tutorPosition.set(this.openTutor());
    if (position <= 2) this.appService.broadcast('resetPaymentdata', null);
  }

  protected decideApplicant(identity: Omit<ValidationResult, 'tutorData'>): void {
    this.result.set({ ...identity, tutorData: withKnownTutors([], this.request()!.tutorData) });
    this.advance(0);
  }

  protected decideTutor(entry: Tutor, position: number, { tutorData: tutors }: ValidationData): void {
    const decided = [...this.result().tutorData];
    decided[position] = entry;
    const tutorData = withKnownTutors(decided, tutors);
    this.result.update((result) => ({ ...result, tutorData }));
    this.reopenStepsAfter(this.tutorStep());
    if (tutorData.length === tutors.length) return this.advance(this.tutorStep());
    // The next tutor takes the place of this one, whose last button may be far below the name.
    const start = () => {
      const step = this.tutor()!.nativeElement;
      this.nextStep.startOn(step.querySelector('h3')!, step.querySelector<HTMLElement>('dd'));
    };
    afterNextRender(start, { injector: this.injector });
  }

  private dispatch(phase: NextPhase): void {
    const request = this.request();
    if (!request) return;
    if (phase.teamAssign) {
      void this.team.start(request, this.result().userId ?? phase.userId);
    } else if (phase.purchase) {
      this.answers.set(phase.inscriptionData);
      this.advance(this.formStep());
      this.payment()?.pass();
    }
  }

  private tutorStep(): number {
    return this.request()?.userId ? 0 : 1;
  }

  private formStep(): number {
    return this.tutorStep() + (this.request()!.tutorData.length ? 1 : 0);
  }

  private returnTo(position: number): void {
    const stepper = this.stepper();
    if (stepper && position < stepper.selectedIndex) stepper.selectedIndex = position;
  }

  /** Completes a step by its number: a quick second click presses its button again before the next step is drawn. */
  private advance(position: number): void {
    this.addedMeanwhile.set('');
    const stepper = this.stepper();
    if (!stepper) return;
    this.reopenStepsAfter(position);
    stepper.steps.get(position)!.completed = true;
    stepper.selectedIndex = position + 1;
    this.passKnownTutors();
  }

  /** Nothing is left to decide about tutors who are all users already. */
  private passKnownTutors(): void {
    const { length } = this.request()!.tutorData;
    const isAtTutors = length > 0 && this.stepper()!.selectedIndex === this.tutorStep();
    if (isAtTutors && this.result().tutorData.length === length) this.advance(this.tutorStep());
  }

  /** Each step builds on the ones before it, so a new decision must pass through the later ones again. */
  private reopenStepsAfter(position: number): void {
    this.stepper()
      ?.steps.toArray()
      .slice(position + 1)
      .forEach((step) => (step.completed = false));
  }
}
