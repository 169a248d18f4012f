import { Component, computed, inject, model, output, untracked } from '@angular/core';
import type { Purchase } from '@core/records';
import { isSame } from '@shared/forms/changes';
import { traitsOf } from '../../../eligibility/limits';
import type { PaymentInfo, PaymentTask } from '../../../payment/payment-task';
import { RegistrationPaymentDataComponent } from '../../../payment/registration-payment-data.component';
import { ValidationRecord } from '../validation-record';

/** Lets the office check what is bought and how it is paid. */
@Component({
  selector: 'app-payment-step',
  imports: [RegistrationPaymentDataComponent],
  template: `
    <app-registration-payment-data
      [task]="task()"
      [(isPassed)]="isPassed"
      (chosen)="record.bought.set($event.choice)"
    />
  `,
})
export class PaymentStepComponent {
  protected readonly record = inject(ValidationRecord);

  /** The step ends by itself if nothing is left to choose. */
  readonly isPassed = model(false);
  readonly settled = output();

  /** What the step depends on. It loads anew when this changes, but not because of what is chosen in it. */
  private readonly basis = computed(
    () => {
      const { inscriptions, productIds, userData } = this.record.request()!;
      const { userId, data: sent } = this.record.payer();
      return { inscriptions, productIds, buyer: traitsOf({ userData }), payer: { userId, sent } };
    },
    { equal: isSame },
  );
  protected readonly task = computed((): PaymentTask => {
    const { inscriptions, productIds, buyer, payer } = this.basis();
    const { purchase } = untracked(this.record.request)!;
    return {
      kind: 'validation',
      inscriptions: inscriptions.map(({ id, title }, position) => ({
        ...{ id, title },
        bought: purchase[position]?.productPrices ?? [],
      })),
      former: untracked(this.record.bought),
      productIds: productIds.flatMap((id) => id ?? []),
      buyer,
      payer: { ...payer, keep: (info) => this.record.keepPayment(info) },
      submit: (purchases, paymentInfo) => this.submit(purchases, paymentInfo),
    };
  });

  /** Without a product that is left, there is no payment to choose, and the answers are the last step. */
  private submit(purchases: Purchase[], paymentInfo?: PaymentInfo): void {
    if (!paymentInfo) return this.record.hasPurchases.set(false);
    this.record.purchases.set(purchases);
    this.record.paymentInfo.set(paymentInfo);
    this.settled.emit();
  }
}
