/*
 * Mounts the card processor's field, then pays a test purchase with the card that is entered
 * there. The card signal links the two steps: mountCard fills it once the field is ready, the
 * form's actions are disabled while it is null, and pay reads it. If mounting fails, problem is
 * set instead, which hides the field and shows a warning or a retry in its place.
 */
import { afterNextRender, Component, DestroyRef, inject, Injector, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import type { StripeCardElement } from '@stripe/stripe-js';
import { firstValueFrom } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { PurchaseAnswer } from '@communications/api-payment.service';
import { StripeService } from '@communications/stripe.service';
import { outcomeUnknownKey, Refused } from '@core/requests/api-error';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';

/**
 * Serves as the text for a card error without a message, for an answer that carries an error, and
 * as the default of the submission.
 */
const refused = 'module.payment.test-refused';

/** Pays a test purchase with a card, through the card processor's keys that the club has stored. */
@Component({
  selector: 'app-test-payment',
  imports: [
    AlertsComponent,
    FormActionsComponent,
    LoadFailedComponent,
    MatCheckbox,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <form class="form-stack" [formGroup]="saveForm" (ngSubmit)="pay()">
      <h2 id="card-label">{{ 'module.accounting.card_details' | translate }}</h2>
      <div id="card-element" role="group" aria-labelledby="card-label" [hidden]="!!problem()"></div>
      @if (problem() === 'noKey') {
        <app-alerts type="warning" mensaje="module.accounting.no-stripe-key-info" />
      } @else if (problem()) {
        <app-load-failed (retry)="mountCard()" />
      }
      <mat-checkbox formControlName="saveCard">{{ 'module.payment.save-card' | translate }}</mat-checkbox>
      <app-form-actions verb="module.accounting.test_payment" [submission]="sending" [disabled]="!card()" />
    </form>
  `,
  styles: `
    h2 {
      font-size: var(--text-l);
    }

    #card-element {
      min-height: 56px;
      padding: var(--space-3) var(--space-4);
      border: 1px solid var(--mat-sys-outline);
      border-radius: 4px;
    }
  `,
})
export class TestPaymentComponent {
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly injector = inject(Injector);
  private readonly stripeService = inject(StripeService);
  /** The first test makes the purchase, and later ones pay it again. */
  private purchase?: PurchaseAnswer;

  protected readonly card = signal<StripeCardElement | null>(null);
  /**
   * The two values need different help: a missing key is not solved by trying again, so the retry
   * is offered for "failed" alone.
   */
  protected readonly problem = signal<'noKey' | 'failed' | null>(null);
  protected readonly saveForm = new FormGroup({ saveCard: new FormControl(false, { nonNullable: true }) });
  protected readonly sending = submission(this.saveForm);

  constructor() {
    // The field is mounted by its selector, so #card-element has to be in the page first.
    afterNextRender(() => void this.mountCard());
    // The signal is read at the moment of destruction, so this reaches the card that is mounted
    // then, not the first one.
    inject(DestroyRef).onDestroy(() => this.card()?.destroy());
  }

  /** Call it again after the keys have changed: a card can only be used with the kit that drew its field. */
  async mountCard(): Promise<void> {
    // The old field goes first, since the new one is drawn into the same element. Setting null
    // also keeps the form's actions disabled until the new card is ready.
    this.card()?.destroy();
    this.card.set(null);
    this.problem.set(null);
    // The element is hidden on a problem but stays in the page, so a retry still finds it.
    const card = await this.stripeService
      .createCardForm('#card-element', { base: 'full-width-form' })
      .catch(() => null);
    // There are three outcomes: a card, an object with an error, which becomes "noKey", and null
    // after a rejected promise, which becomes "failed".
    if (card && !('error' in card)) this.card.set(card);
    else this.problem.set(card ? 'noKey' : 'failed');
  }

  protected async pay(): Promise<void> {
    const isPaid = await this.sending.run(
      async () => {
        // The card is checked before the purchase is fetched, so a card that fails here leaves no
        // purchase behind on a first try.
        const entered = await this.stripeService.createPaymentMethod(this.card()!);
        // The error can be a bare true, which has no message, or an object whose message may be
        // empty. Both fall back to the general text.
        if (entered.error) throw new Refused((entered.error !== true && entered.error.message) || refused);
        // Kept before the payment is sent, so after a refused payment the next try pays the same
        // purchase.
        this.purchase ??= await firstValueFrom(this.apiPaymentService.getTest());
        const { stripeOperations, purchase, paymentMethod } = this.purchase;
        const save = this.saveForm.controls.saveCard.value;
        const answer = await firstValueFrom(
          this.apiPaymentService.sendCheckOutData(
            entered.paymentMethod,
            stripeOperations,
            purchase.id,
            save,
            paymentMethod,
          ),
        );
        // A request can succeed and still bring an error in its answer. Throwing turns that into a
        // failed submission, so no success is shown.
        if (answer['error']) throw new Refused(refused);
      },
      { default: refused, unanswered: outcomeUnknownKey },
    );
    if (isPaid) showSuccess(this.injector, 'module.payment.test-paid');
  }
}
