import type { CardRecord } from '@communications/api-payment.service';
import type { Applicant, FormAnswers, Id, Purchase } from '@core/records';
import type { Traits } from '../eligibility/limits';

/** The payer's data, as the payment step has gathered them. */
export interface PaymentInfo {
  owner?: string;
  iban?: string;
  ownerIdentificationDocument?: string;
  /** The card processor's record of the card. Its number never reaches the application. */
  card?: CardRecord;
  /** A token of the card gateway is stored for the payer. */
  hasToken?: boolean;
  /** That token, for a payer without an account. */
  redsys?: string;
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
  /** Takes one purchase per registration. There is no `paymentInfo` when nothing is to be paid. */
  submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): unknown;
  /** What the step handed on before a send that failed. A payer without an account has it nowhere else. */
  unsentPaymentInfo?: PaymentInfo;
  /** The answers of the form, which may hold a bank account. */
  dataBody?: { inscriptionData: Pick<FormAnswers, 'zaldekForm'> };
}
