/*
 * Runs the payment step for a request that exists already and saves the result through a record
 * editor. The stored data becomes the task of the step, the step reports its choices back into
 * `chosen`, and submitting hands the purchases to `save`. There the merged choices replace the
 * prices of the first purchase before it goes to the API. The parent learns through `closed`
 * whether anything was saved.
 */
import { Component, computed, inject, Injector, input, output, signal, viewChild } from '@angular/core';
import { from } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { Refused } from '@core/requests/api-error';
import type { Id, Purchase } from '@core/records';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { heldIn, recordEditor } from '@shared/forms/record-editor';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { traitsOf } from '../../../eligibility/limits';
import { entryOf, purchaseOf } from '../../../payment/payment-choices';
import type { PaymentChoice, PaymentInfo, PaymentTask } from '../../../payment/payment-task';
import { RegistrationPaymentDataComponent } from '../../../payment/registration-payment-data.component';
import { choicesOf, pricesIn } from './purchase-view';
import type { PurchaseChoices } from './purchase-view';
import { RequestPayment } from './request-payment.service';
import type { RequestPaymentData } from './request-payment.service';

/**
 * Used at both points where the product can turn out to be gone: when the step submits, and again
 * while saving.
 */
const goneKey = 'module.registrations.prices_gone';

/** Lets the office choose the prices and the methods of an accepted request anew. */
@Component({
  selector: 'app-purchase-editor',
  imports: [LoadStateComponent, RegistrationPaymentDataComponent],
  template: `
    @if (payment(); as payment) {
      <app-registration-payment-data
        [task]="payment"
        (chosen)="keepChoice($event.choice)"
        (left)="closed.emit(false)"
      />
    } @else {
      <app-load-state [of]="purchase" />
    }
  `,
})
export class PurchaseEditorComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly injector = inject(Injector);
  private readonly requestPayment = inject(RequestPayment);

  readonly requestId = input.required<Id>();
  readonly purchaseId = input<Id | null>();
  /** Tells whether a choice has been saved. */
  readonly closed = output<boolean>();

  private readonly step = viewChild(RegistrationPaymentDataComponent);
  private readonly chosen = signal<PurchaseChoices>({ groups: [] });
  /**
   * `values` brings the loaded data into the same shape as `chosen`, so the two can be compared
   * choice by choice. The keys of `labels` are paths within that shape.
   */
  protected readonly purchase = recordEditor('request', {
    load: () => from(this.requestPayment.read(this.requestId())),
    form: heldIn(this.chosen),
    values: chosenByStep,
    labels: {
      'groups.price': 'module.registrations.price',
      'groups.methods.method': 'module.registrations.payment.payment_method',
    },
  });
  protected readonly stored = this.purchase.stored;
  private isSaving = false;

  /**
   * Stays undefined until the data is loaded, which keeps the load state on screen. The purchase
   * belongs to the first inscription, so that one alone receives the prices bought before, as far
   * as they are still offered.
   */
  protected readonly payment = computed((): PaymentTask | undefined => {
    const stored = this.stored();
    if (!stored) return undefined;
    const { request, offered } = stored;
    const [first, ...others] = request.inscriptions;
    return {
      kind: 'change',
      inscriptions: [{ ...first, bought: offered?.productPrices }, ...others],
      buyer: { userData: request.userData },
      payer: { userId: request.ownerId },
      submit: (purchases, paymentInfo) => this.submitPaymentData(purchases, paymentInfo),
    };
  });

  constructor() {
    // While a save runs, the choices still differ from the stored ones. `isSaving` keeps that from
    // raising the question.
    askBeforeLosing(() => !this.isSaving && this.purchase.isChanged());
  }

  /**
   * The step exists only while `payment` is defined, which requires stored data, hence the
   * assertion.
   */
  protected keepChoice({ purchases: [first] }: PaymentChoice): void {
    const { newProduct, methods } = this.stored()!;
    if (newProduct) this.chosen.set(choicesOf(newProduct, first, methods));
  }

  private async submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): Promise<void> {
    // Without `paymentInfo` the step has found no product, and its empty purchases would erase the stored one.
    if (!paymentInfo) {
      this.closed.emit(false);
      return showFailure(this.injector, goneKey);
    }
    this.isSaving = true;
    const isSaved = await attempt(this.injector, this.save(purchases));
    // Reset after a failure too, or the question about unsaved changes would stay silent from then
    // on.
    this.isSaving = false;
    // After a failure the editor stays open and the step starts again, so the office can retry.
    if (isSaved) {
      this.closed.emit(true);
      showSuccess(this.injector);
    } else this.step()?.restart();
  }

  /** The platform replaces the purchase whole. */
  private save([first, ...others]: Purchase[]): Promise<unknown> {
    return this.purchase.save((chosen, present) => {
      // The product and the fallback id come from the record passed in at saving, not from the one
      // that the step was opened with.
      const { request, newProduct } = present!;
      if (!newProduct) throw new Refused(goneKey);
      const purchaseId = this.purchaseId() ?? request.purchase[0]?.id ?? '';
      // The first purchase keeps its other fields but takes its prices from the choices passed in.
      // Further purchases go along unchanged.
      return this.apiInscriptionsService.editPurchase(purchaseId, [{ ...first, prices: pricesIn(chosen) }, ...others]);
    });
  }
}

/** The payment step completes a purchase by itself where the club offers something else by now. */
function chosenByStep({ newProduct, offered, request, taxes, methods }: RequestPaymentData): PurchaseChoices {
  // The same empty value that `chosen` starts with. `keepChoice` sets nothing without a product
  // either, so the two stay equal.
  if (!newProduct) return { groups: [] };
  // `bought` must match what `payment` gives the step. Otherwise an untouched editor could count
  // as changed.
  const entry = entryOf(newProduct, '', {
    ...{ taxes, methods, isOffice: true },
    translate: String,
    buyer: traitsOf({ userData: request.userData }),
    bought: offered?.productPrices,
  });
  return choicesOf(newProduct, purchaseOf(entry), methods);
}
