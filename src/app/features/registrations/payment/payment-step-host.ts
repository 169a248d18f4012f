import type { CardRecord } from '@communications/api-payment.service';
import type { Applicant, FormAnswers, Id, Purchase } from '@core/records';
import type { Traits } from '../eligibility/limits';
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
  /** Picks the stored purchase. */
  purchaseId?: Id | null;
}

/** What the payment step needs of the screen that embeds it. */
export interface PaymentStepHost {
  getCurrentInscriptions(): readonly HostedInscription[] | null;
  /** During a validation: the product of each registration. */
  getProductIds?(): readonly (Id | null | undefined)[];
  /** The person for whom the options are: birth year and gender limit them, or only suggest one to the office. */
  getCurrentUser?(): Applicant & Traits;
  /** Asks what must be settled before the prices are read for the last time. Returns whether the step may end. */
  mayFinish?(): Promise<boolean>;
  /** Takes one purchase per registration. There is no `paymentInfo` when nothing is to be paid. */
  submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): unknown;
  /** The answers of the form, which may hold a bank account. */
  dataBody?: { inscriptionData: Pick<FormAnswers, 'zaldekForm'> };
  /** What was chosen before a reload or a failed send. */
  formerChoice?(): PaymentChoice | undefined;
  /** What a payer without an account has entered so far. They have it nowhere else. */
  formerPayer?(): PaymentInfo | undefined;
  /** The prices of earlier sends that may have arrived, and have taken places for this very person. */
  heldPrices?(): readonly Id[];
  /** Keeps every change, so that it can be offered again. */
  keepChoice?(choice: PaymentChoice): void;
  keepPayer?(payer: PaymentInfo): void;
  /** Leads back to the form. */
  leavePayment?(): void;
}
