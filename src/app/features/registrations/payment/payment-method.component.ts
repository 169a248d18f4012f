/*
 * Shows one payment of the step and binds it to the payer's data, without any output of its own.
 * The payment object it receives carries a writable `method` signal, and `purchaseOf` later reads
 * the chosen code from that same signal. The payment must therefore be passed on as the same
 * object, not as a copy with a new signal.
 */
import { Component, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FormFields } from '@shared/forms/form-fields';
import { LabelPipe } from '@shared/text/label.pipe';
import { SecretDigitsPipe } from '@shared/text/secret-digits.pipe';
import { BankFormComponent } from './bank-form.component';
import { CardFormComponent } from './card-form.component';
import { MandateLinkComponent } from './mandate-link.component';
import { Payer } from './payer.service';
import type { PriceOptionChoice } from './payment-choices';

/** The method of one payment, with the payer's data for that method or the form that asks for them. */
@Component({
  selector: 'app-payment-method',
  imports: [
    AlertsComponent,
    BankFormComponent,
    CardFormComponent,
    FormFields,
    LabelPipe,
    MandateLinkComponent,
    MatButton,
    MatOption,
    MatSelect,
    SecretDigitsPipe,
  ],
  templateUrl: './payment-method.component.html',
  styles: `
    :host {
      --mat-button-outlined-container-height: 44px;
      --mat-button-text-container-height: 44px;

      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
      padding-top: var(--space-2);
    }

    .line {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2) var(--space-4);
    }

    .note {
      color: var(--ink-soft);
    }
  `,
})
export class PaymentMethodComponent {
  /**
   * Not provided here, so it comes from an ancestor. Within the payment step that is the instance
   * of `RegistrationPaymentDataComponent`, whose `isReady` check and `info()` thus see the same
   * state as each payment shown.
   */
  protected readonly payer = inject(Payer);
  /**
   * Read once at creation, so a later login does not change it.
   */
  protected readonly isVisitor = !inject(AuthService).isLoggedIn();

  readonly payment = input.required<PriceOptionChoice>();
  /** The club's account that collects it. */
  readonly savingId = input.required<Id>();
}
