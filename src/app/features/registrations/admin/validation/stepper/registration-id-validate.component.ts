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
import { STEPPER_GLOBAL_OPTIONS } from '@angular/cdk/stepper';
import { MatPaginator, MatPaginatorIntl } from '@angular/material/paginator';
import { MatStep, MatStepLabel, MatStepper, MatStepperIcon } from '@angular/material/stepper';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiUsersService } from '@communications/api-users.service';
import { provideOptionalLookups } from '@communications/rest';
import { fullNameOf } from '@core/people';
import { NextStep } from '@layout/next-step.service';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { LabelPipe } from '@shared/text/label.pipe';
import { PaginatorLabels } from '@shared/zaldek-table/paginator-labels';
import { FormLists } from '../../../form/form-lists.service';
import { FormOpener } from '../../../form/form-opener.service';
import { OfferReader } from '../../../payment/offer-reader';
import { PayerDataReader } from '../../../payment/payer-data.service';
import type { PaymentInfo, PaymentTask } from '../../../payment/payment-task';
import { RegistrationPaymentDataComponent } from '../../../payment/registration-payment-data.component';
import { GlobalInscriptionsService } from '../../../schema/global-inscriptions.service';
import { AnswersStepComponent } from '../answers/answers-step.component';
import { KnownData } from '../answers/known-data.service';
import { ApplicantStepComponent } from '../applicant/applicant-step.component';
import { ValidationEnd } from '../end/validation-end.service';
import { ClubUsers } from '../people/club-users.service';
import { RegistrationIdValidatePurchaseComponent } from '../payment/validate-purchase.component';
import { RegistrationsIdValidationTutorComponent } from '../tutors/tutor-step.component';
import { ValidationMoney } from '../payment/validation-money';
import { ValidationRecord } from '../validation-record';
import { ValidationSender } from '../end/validation-sender';

/** Validates the chosen requests of one applicant: who they and their tutors are, their answers, and what they pay. */
@Component({
  selector: 'app-registration-id-validate',
  imports: [
    AlertsComponent,
    AnswersStepComponent,
    ApplicantStepComponent,
    LabelPipe,
    LoadStateComponent,
    MatPaginator,
    MatStep,
    MatStepLabel,
    MatStepper,
    MatStepperIcon,
    RegistrationIdValidatePurchaseComponent,
    RegistrationPaymentDataComponent,
    RegistrationsIdValidationTutorComponent,
    TranslatePipe,
  ],
  providers: [
    { provide: MatPaginatorIntl, useClass: PaginatorLabels },
    { provide: STEPPER_GLOBAL_OPTIONS, useValue: { displayDefaultIndicatorType: false } },
    // Whoever has an account elsewhere may apply, too, and the office may not read all of their data.
    provideOptionalLookups(ApiAccountingService, ApiPaymentService, ApiUsersService, PayerDataReader),
    ClubUsers,
    FormLists,
    FormOpener,
    GlobalInscriptionsService,
    KnownData,
    OfferReader,
    ValidationEnd,
    ValidationMoney,
    ValidationRecord,
    ValidationSender,
  ],
  templateUrl: './registration-id-validate.component.html',
  styleUrls: ['../../../requests/request-page.scss', './registration-id-validate.component.scss'],
})
export default class RegistrationIdValidateComponent {
  private readonly injector = inject(Injector);
  private readonly nextStep = inject(NextStep);
  protected readonly money = inject(ValidationMoney);
  protected readonly record = inject(ValidationRecord);
  protected readonly sender = inject(ValidationSender);
  private readonly stepper = viewChild(MatStepper);
  private readonly tutor = viewChild<unknown, ElementRef<HTMLElement>>(RegistrationsIdValidationTutorComponent, {
    read: ElementRef,
  });
  private readonly payment = viewChild(RegistrationPaymentDataComponent);

  protected readonly applicantName = computed(() => fullNameOf(this.record.request()?.userData ?? {}));
  /** The next tutor who must be identified, or the first of all once everybody is. */
  private readonly openTutor = computed(
    () => this.record.tutors().length % (this.record.request()?.tutorData.length || 1),
  );
  protected readonly tutorPosition = linkedSignal(this.openTutor);
  private readonly tutorStep = computed(() => (this.record.request()?.userId ? 0 : 1));
  private readonly answersStep = computed(() => this.tutorStep() + (this.record.request()?.tutorData.length ? 1 : 0));
  protected readonly paymentStep = computed(() => this.answersStep() + 1);
  protected readonly position = signal(0);
  protected readonly task = computed((): PaymentTask => ({
    ...this.money.task(),
    submit: (_, info) => this.endPayment(info),
  }));
  /** The office goes on. A step that leaves nothing to decide is passed then, but not if they have come back to it. */
  protected readonly isGoingOn = signal(true);

  constructor() {
    const tab = injectRecordTab();
    askBeforeLosing(() => !!this.record.request() && !this.sender.outcome(), 'exit-validation');
    effect(() => {
      const request = this.record.request();
      if (request && !(request.id.length && request.inscriptionIds.length)) tab.close();
    });
    effect(() => {
      const { length } = this.record.request()?.tutorData ?? [];
      const isAtTutors = length > 0 && this.position() === this.tutorStep();
      const isSettled = isAtTutors && this.record.tutors().length === length;
      if (this.stepper() && isSettled && this.isGoingOn()) untracked(() => this.goOnAfter(this.tutorStep()));
    });
    effect(() => {
      const { step, tutor = 0 } = this.record.reopened() ?? {};
      const positions = {
        applicant: 0,
        tutors: this.tutorStep(),
        answers: this.answersStep(),
        payment: this.paymentStep(),
      };
      if (step) untracked(() => this.returnTo(positions[step], tutor));
    });
  }

  protected changeStep(position: number): void {
    this.position.set(position);
    this.isGoingOn.set(false);
    this.tutorPosition.set(this.openTutor());
    if (position <= this.paymentStep()) this.payment()?.restart();
  }

  protected goOnToNextTutor(): void {
    this.reopenStepsAfter(this.tutorStep());
    if (this.record.tutors().length === this.record.request()!.tutorData.length)
      return this.goOnAfter(this.tutorStep());
    // The next tutor takes the place of this one, whose last button may be far below the name.
    const start = () => {
      const step = this.tutor()!.nativeElement;
      this.nextStep.startOn(step.querySelector('h3')!, step.querySelector<HTMLElement>('dd'));
    };
    afterNextRender(start, { injector: this.injector });
  }

  /** Completes a step by its number: a quick second click presses its button again before the next step is drawn. */
  protected goOnAfter(position: number): void {
    this.record.reopened.set(null);
    const stepper = this.stepper();
    if (!stepper) return;
    this.reopenStepsAfter(position);
    stepper.steps.get(position)!.completed = true;
    stepper.selectedIndex = position + 1;
    this.isGoingOn.set(true);
  }

  /** Without a product that is left, there is no payment to choose, and the answers are the last step. */
  private endPayment(info?: PaymentInfo): void {
    if (!info) return this.record.hasPurchases.set(false);
    this.money.settle(info);
    this.goOnAfter(this.paymentStep());
  }

  private returnTo(position: number, tutor: number): void {
    const stepper = this.stepper();
    if (stepper && position < stepper.selectedIndex) stepper.selectedIndex = position;
    this.tutorPosition.set(tutor);
  }

  /** Each step builds on the ones before it, so a new decision must pass through the later ones again. */
  private reopenStepsAfter(position: number): void {
    this.stepper()
      ?.steps.toArray()
      .slice(position + 1)
      .forEach((step) => (step.completed = false));
  }
}
