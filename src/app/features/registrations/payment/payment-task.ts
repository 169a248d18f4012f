import type { CardRecord } from '@communications/api-payment.service';
import type { Applicant, Id, PayerData, Purchase, StoredPurchase } from '@core/records';
import type { Traits } from '../eligibility/limits';
import type { Agreement, LostChoice } from './payment-choices';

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
  /** The payer has entered their data with their own account, where the office may not read them. */
  isHidden?: boolean;
}

export interface PayerSource {
  /** The user with whom the data are stored. Without one they only travel with the purchases. */
  userId?: Id | null;
  /** The office acts for that user. */
  isOwner: boolean;
  /** What came with the request, and takes the place of what is stored. */
  sent?: PayerData | null;
  /** What a payer without an account has entered before in this sign-up. */
  unsent?: PaymentInfo;
  /** The account typed into the form, which takes the place of any other. */
  typed?: PayerData['UserPaymentData'];
  /** Takes each account or card that is saved in the step. */
  keep?: (saved: PaymentInfo) => void;
}

/** What has been chosen in the step so far. */
export interface PaymentChoice extends Agreement {
  /** The registrations that it is for. */
  inscriptions: readonly Id[];
  /** The prices are settled, and the methods are being chosen. */
  isAtMethods: boolean;
  /** What a request has chosen and the club no longer offers. */
  lost?: readonly LostChoice[];
}

/** What a payment step is for. Another record makes the step load anew. */
export interface PaymentTask {
  /** A sign-up, the validation of requests, or the change of an accepted purchase. */
  kind: 'signUp' | 'validation' | 'change';
  inscriptions: readonly {
    id: Id;
    title?: string;
    /** What has been bought for it so far, if anything can have been. The choices start from it. */
    bought?: StoredPurchase['productPrices'];
  }[];
  /** The products that were bought. Without them, the registrations' present ones are offered. */
  productIds?: readonly Id[];
  /** The person for whom the options are: birth year and gender limit them, or only suggest one to the office. */
  buyer: Applicant & Traits;
  /** The `userId` is only given when the office acts for that user. */
  payer: Omit<PayerSource, 'isOwner'>;
  /** What was chosen before a reload or a failed send. */
  former?: PaymentChoice;
  /** The prices of earlier sends that may have arrived, and have taken places for this very person. */
  held?: readonly Id[];
  /** Asks what must be settled before the prices are read for the last time. Returns whether the step may end. */
  mayFinish?: () => Promise<boolean>;
  /**
   * Takes one purchase per registration. There is no `paymentInfo` when nothing is to be paid. This is no output of the step,
   * because a sign-up is sent even if its page has been left.
   */
  submit: (purchases: Purchase[], paymentInfo?: PaymentInfo) => unknown;
}
