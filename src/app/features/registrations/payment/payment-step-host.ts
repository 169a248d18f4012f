import type { CardRecord } from '@communications/api-payment.service';
import type { Observable } from 'rxjs';
import type { Applicant, Id, PayerData, Purchase, ShopProductRecord, StoredPurchase } from '@core/records';
import type { Traits } from '../eligibility/limits';
import type { PayerSource } from './payer.service';
import type { Agreement } from './payment-choices';

/** The payer's data, as the payment step has gathered them. */
export interface PaymentInfo {
  owner?: string;
  iban?: string;
  ownerIdentificationDocument?: string;
  /** The card processor's record of the card. Its number never reaches the application. */
  card?: CardRecord;
  /** A token of the card gateway is stored for the payer. */
  hasToken?: boolean;
  /** The gateway's token, for a payer without an account. */
  redsys?: string;
}

/** What has been chosen in the step so far. */
export interface PaymentChoice extends Agreement {
  /** The registrations that it is for. */
  inscriptions: readonly Id[];
  /** The prices are settled, and the methods are being chosen. */
  isAtMethods: boolean;
}

export interface HostedInscription {
  id: Id;
  title?: string;
  /** What has been bought for it so far, if anything can have been. The choices start from it. */
  bought?: StoredPurchase['productPrices'];
}

/** Who pays, when the office acts for them, and their data that came with a request. */
export interface HostedPayer {
  userId?: Id | null;
  sent?: PayerData | null;
}

/**
 * The screen around the payment step. Each kind of screen extends it: the sign-up, the validation of requests, and the change
 * of an accepted purchase. What one of them has no use for stays as it is here.
 */
export abstract class PaymentStepHost {
  /** A sign-up is sent even if its page has been left, and its steps lead back to the form. */
  readonly isSignUp: boolean = false;
  /** The step starts over once it has handed on its result, because the user may return to it. */
  readonly isRepeated: boolean = false;
  readonly finishText: string = 'global.button.finish';
  /** The text of the button that leaves the step, or "" if there is none. */
  readonly leaveText: string = '';

  abstract inscriptionIds(): readonly Id[];
  abstract getCurrentInscriptions(): readonly HostedInscription[];
  /** The person for whom the options are: birth year and gender limit them, or only suggest one to the office. */
  abstract getCurrentUser(): Applicant & Traits;
  /** Reads one product per registration, or null for one without prices. */
  abstract readProducts(): Observable<(ShopProductRecord | null)[]>;
  /** Takes one purchase per registration. There is no `paymentInfo` when nothing is to be paid. */
  abstract submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): unknown;

  payer(): HostedPayer {
    return {};
  }

  /** What the payer has entered before: in this step, without an account, and in the form. */
  enteredPayer(): Pick<PayerSource, 'unsent' | 'typed'> {
    return {};
  }

  /** What was chosen before a reload or a failed send. */
  formerChoice(): PaymentChoice | undefined {
    return undefined;
  }

  /** The prices of earlier sends that may have arrived, and have taken places for this very person. */
  heldPrices(): readonly Id[] {
    return [];
  }

  /** Asks what must be settled before the prices are read for the last time. Returns whether the step may end. */
  mayFinish(): Promise<boolean> {
    return Promise.resolve(true);
  }

  /** Keeps every change, so that it can be offered again. */
  keepChoice(_choice: PaymentChoice, _payer: PaymentInfo): void {
    // Most screens have nothing to offer again.
  }

  leavePayment(): void {
    // Only where `leaveText` offers it.
  }
}
