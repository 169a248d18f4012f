import type { Day, Id, Json, Money } from './base';
import type { ApplicantData, CustomField, FormAnswers, Purchase, Tutor } from './registration-forms';
import type { PaymentMethodCode } from './platform';
import type { InscriptionMail } from './registrations';

/** Who the applicant and each tutor are: a user (`userId`), or else a new one made from `userData`. */
export type ValidationResult = { userId?: Id; userData?: ApplicantData; tutorData: Tutor[] };
export type ValidationBody = ValidationResult & Pick<FormAnswers, 'zaldekForm' | 'auxForm'>;

/** A movement to create. `value` is one due with its tax; `recurrence` is a rule of one line. */
export type PurchaseTransaction = {
  concept: string;
  description?: string;
  date: Day;
  paymentMethod: PaymentMethodCode;
  recurrence?: string;
  savingId: Id;
  seasonId: Id;
  teamId?: Id;
  categoryId?: Id;
  sectionId?: Id;
  taxName?: string;
  taxValue: number;
  value: Money;
  purchaseId?: Id;
};
export type ValidationShopBody = {
  inscriptionData: ValidationBody;
  purchaseData: { transactions: PurchaseTransaction[] };
  purchaseContent: { purchases: Purchase[] };
};
export type ChargeError = {
  transaction: Pick<PurchaseTransaction, 'concept' | 'value' | 'date'>;
  error: { code: string };
};
export type TeamAssignmentBody = { userId?: Id | null; teamId: Id; playerForm: Json; number?: number };

/** The fields of a registration's forms, each under its form, its path and its name joined by "_". */
export type RegistrationFieldIndex = Record<string, Partial<CustomField> & { properties?: Json }>;

export type InscriptionMailBody = Omit<InscriptionMail, 'id' | 'inscription'>;
