import { Component, computed, inject, model, output, viewChild } from '@angular/core';
import type { PaymentInfo, PaymentTask } from '../../../payment/payment-task';
import { RegistrationPaymentDataComponent } from '../../../payment/registration-payment-data.component';
import { ValidationRecord } from '../validation-record';
import { ValidationMoney } from './validation-money';

/** Lets the office check what is bought and how it is paid. */
@Component({
  selector: 'app-payment-step',
  imports: [RegistrationPaymentDataComponent],
  template: `
    <app-registration-payment-data [task]="task()" [(isPassed)]="isPassed" (chosen)="money.choice.set($event.choice)" />
  `,
})
export class PaymentStepComponent {
  protected readonly money = inject(ValidationMoney);
  private readonly record = inject(ValidationRecord);
  private readonly payment = viewChild.required(RegistrationPaymentDataComponent);

  /** The step ends by itself if nothing is left to choose. */
  readonly isPassed = model(false);
  readonly settled = output();

  protected readonly task = computed((): PaymentTask => ({
    ...this.money.task(),
    submit: (_, info) => this.submit(info),
  }));

  /** The office looks at an earlier step, so the payment begins anew. */
  restart(): void {
    this.payment().restart();
  }

  /** Without a product that is left, there is no payment to choose, and the answers are the last step. */
  private submit(info?: PaymentInfo): void {
    if (!info) return this.record.hasPurchases.set(false);
    this.money.settled.set(this.money.choice());
    this.money.payer.set(info);
    this.settled.emit();
  }
}
