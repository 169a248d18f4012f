import type { DayZ, Id, Instant, Money } from './base';
import type { PaymentMethodCode } from './registrations';
import type { UserRecord } from './users';

/** Income positive, expense negative. */
export type TransactionRecord = {
  id: Id;
  concept: string;
  value: Money;
  date: DayZ;
  paymentDate: DayZ | null;
  paymentStatus: 'PENDING' | 'PAID' | 'NOTPAID' | 'ERRORPAID' | 'VOIDED' | 'PENDINGCONFIRM' | 'CONFIRM';
  paymentMethod: PaymentMethodCode;
  savingId: Id;
  seasonId: Id;
  sectionId: Id | null;
  teamId: Id | null;
  categoryId: Id | null;
  userId: Id | null;
  payUserId: Id | null;
  billId: Id | null;
  sepaId: Id | null;
  description: string;
};
export type TransactionRow = TransactionRecord & {
  user_id: Id;
  user_firstName: string;
  payUser_id: Id;
  payUser_firstName: string;
  sportSection_name: string;
  team_finalName: string;
  savings_name: string;
  season_title: string;
  accountingCategory_name: string;
  paymentOrderId: string;
  taxValue: number;
  taxName: string;
  extraInfo_stripe: object;
  extraInfo_redsys: object;
  purchase_id: Id;
  purchase_inscriptionRequest: object;
  parentTransaction_id: Id;
  childrenTransactions: object[];
};
export type SavingRecord = {
  id: Id;
  name: string;
  description: string | null;
  IBAN: string | null;
  facturactionProfile: Id;
  facturaction?: UserRecord;
  active: boolean;
  cash?: Money;
  allowTransfer: boolean;
  allowDom: boolean;
  allowStripe: boolean;
  allowRedsys: boolean;
  allowGlobaTalent: boolean;
  stripeClient: string;
  bankIdentifier: string;
  domDocument: string;
  globaTalentDocument: string;
  globaTalentId: string | null;
};
export type AccountingTax = { id: Id; title: string; percent: number; deleteable: boolean };
export type AccountingCategory = {
  id: Id;
  name: string;
  description: string;
  active: boolean;
  categoryParent: Id | null;
  children: AccountingCategory[];
};
/** A user of type PEF. */
export type BillingProfile = UserRecord & {
  facturationProfile: { fiscalDay: number; fiscalMonth: number; code: string; savings: SavingRecord[] };
  billingSeries: [];
};
/** STR first; secret keys only in writes. */
export type PaymentMethodConfigRecord = {
  code: PaymentMethodCode;
  name: string;
  description: string | null;
  allow: boolean;
  publicKey?: string;
  merchantCode?: string;
  useToken?: boolean;
};
export type SepaRemittance = {
  id: Id;
  name: string;
  createdAt: Instant;
  startDate: Instant;
  endDate: Instant;
  payDate: Instant;
  saving: SavingRecord;
  transactions: TransactionRow[];
};
