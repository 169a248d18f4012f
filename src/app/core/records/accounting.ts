import type { DayZ, FileText, Id, Instant, Money } from './base';
import type { PaymentMethodCode } from './platform';
import type { UserRecord } from './users';

/** People choose the first three. The last two belong to the neobank service. */
export type TransactionStatus = 'PENDING' | 'PAID' | 'NOTPAID' | 'ERRORPAID' | 'VOIDED' | 'PENDINGCONFIRM' | 'CONFIRM';

/** A movement. Income is positive, an expense negative; `value` includes the tax and is never 0. */
export type TransactionRecord = {
  id: Id;
  concept: string;
  value: Money;
  date: DayZ;
  /** Only a paid movement has one. Older movements hold the instant of local midnight. */
  paymentDate: DayZ | null;
  paymentStatus: TransactionStatus;
  paymentMethod: PaymentMethodCode;
  savingId: Id;
  seasonId: Id;
  sectionId: Id | null;
  teamId: Id | null;
  categoryId: Id | null;
  /** The holder: the member, client or provider whom the movement concerns. */
  userId: Id | null;
  payUserId: Id | null;
  billId: Id | null;
  /** The direct-debit remittance that holds the movement. */
  sepaId: Id | null;
  description: string;
  purchaseId?: Id | null;
};

/** The body of an update or a copy. Fields that are left out stay as they are. */
export type TransactionChanges = Partial<Omit<TransactionRecord, 'id' | 'sepaId' | 'purchaseId'>> & {
  recurrent?: false;
};

/** The body that creates a movement, or with `recurrence` a series of them. */
export type NewTransaction = Omit<TransactionChanges, 'recurrent'> & {
  recurrence?: string;
  /** Whether the neobank service mails the payer. */
  sendMail?: boolean;
  purchaseId?: Id | null;
  requestId?: Id | null;
  forInscription?: true;
};

export type CardProcessorResult = { error?: boolean; errorType?: string; message?: string; stripeRecipe?: string };
export type CardGatewayResult = { order?: string; error?: boolean; errorType?: string };

/** A parent or child of a movement. */
export type RelatedTransaction = Pick<TransactionRecord, 'id' | 'date' | 'value' | 'concept' | 'paymentStatus'> &
  Partial<Pick<TransactionRecord, 'description' | 'paymentMethod' | 'sepaId'>>;

type Flattened<Prefix extends string, Fields> = {
  [Name in keyof Fields & string as `${Prefix}_${Name}`]?: Fields[Name] | null;
};
type Party = Pick<UserRecord, 'id' | 'username' | 'firstName' | 'lastName' | 'secondSurname' | 'email' | 'userType'> & {
  phone1: string;
};

/** A movement as the tables list it, with the fields of its related records joined by an underscore. */
export type TransactionRow = TransactionRecord &
  Flattened<'user', Party> &
  Flattened<'payUser', Party> &
  Flattened<'team', { finalName: string; name: string; editableName: string; febName: string }> &
  Flattened<'parentTransaction', RelatedTransaction> & {
    sportSection_name?: string | null;
    savings_name?: string | null;
    season_title?: string | null;
    accountingCategory_name?: string | null;
    paymentOrderId?: string | null;
    /** A percentage. */
    taxValue?: number | string | null;
    taxName?: string | null;
    extraInfo_stripe?: CardProcessorResult | null;
    extraInfo_redsys?: CardGatewayResult | null;
    purchase_id?: Id | null;
    purchase_status?: string | null;
    purchase_inscriptionRequest?: { id: Id; inscription: { id: Id; title: string } } | null;
    /** Its copies, which `copiesIn` reads. */
    childrenTransactions?: RelatedTransaction[] | null;
  };

/** A savings account ("caja"). Every account takes cash. */
export type SavingRecord = {
  id: Id;
  name: string;
  description: string | null;
  IBAN: string | null;
  /** The billing profile. The platform spells it so. */
  facturactionProfile: Id;
  facturaction?: Pick<UserRecord, 'id' | 'firstName'>;
  active: boolean;
  /** The balance. */
  cash?: Money;
  /** Accounts that are older than one of these switches lack it: `accountTakes` reads them. */
  allowTransfer?: boolean | null;
  allowDom?: boolean | null;
  allowStripe?: boolean | null;
  allowRedsys?: boolean | null;
  allowGlobaTalent?: boolean | null;
  stripeClient: string | null;
  bankIdentifier: string | null;
  domDocument: FileText | null;
  globaTalentDocument: FileText | null;
  globaTalentId: string | null;
};
/** The other fields of an account are written through the payment configuration. */
export type SavingChanges = Partial<
  Pick<SavingRecord, 'name' | 'description' | 'IBAN' | 'facturactionProfile' | 'active'>
>;

export type AccountingTax = { id: Id; title: string; percent: number; deleteable: boolean };

/** The tree has one level of children. */
export type AccountingCategory = {
  id: Id;
  name: string;
  description: string | null;
  active: boolean;
  categoryParent: Id | null;
  children?: AccountingCategory[];
};

/** The first day of the fiscal year, and the four characters that identify the profile in remittances. */
export type FiscalData = { fiscalDay: number; fiscalMonth: number; code: string | null };

/** A user of type PEF. */
export type BillingProfile = UserRecord & {
  facturationProfile?: FiscalData & { savings?: Pick<SavingRecord, 'id' | 'name'>[] };
};

/** The entry of STR comes first. RDS and GBT are listed only for clubs that have them. */
export type PaymentMethodConfigRecord = {
  code: PaymentMethodCode;
  name: string;
  description: string | null;
  allow: boolean;
  publicKey?: string | null;
  /** The key, a mask or nothing. Never show or log it. */
  stripeSecretKey?: string | null;
  merchantCode?: string | null;
  /** The key, a mask or nothing. Never show or log it. */
  merchantKey?: string | null;
  useToken?: boolean;
};

/** `file` is the stored reference, a newly chosen PDF as a data URL, or empty. */
export type SavingDocumentState = { hasFile: boolean; file: FileText };

type MethodConfig<Account> = {
  name: string;
  description: string | null;
  active: boolean;
  savings: (Account & { id: Id })[];
};
/** The bodies that save each payment method. */
export type CashConfig = Omit<MethodConfig<never>, 'savings'>;
export type TransferConfig = MethodConfig<{ allowTransfer: boolean }>;
export type DomConfig = MethodConfig<{ allowDom?: boolean; bankIdentifier: string; file: SavingDocumentState }>;
export type GlobaTalentConfig = MethodConfig<{ allowGlobaTalent: boolean; file: SavingDocumentState }>;
export type StripeConfig = MethodConfig<{ allowStripe: boolean; stripeClientId: string | null }> & {
  stripePublic: string | null;
  stripeSecret?: string | null;
};
export type RedsysConfig = MethodConfig<{ allowRedsys: boolean }> & {
  merchantCode: string | null;
  merchantKey?: string | null;
  useToken: boolean;
};

/** An account that is connected to the club's own at the card processor. */
export type StripeAccount = {
  id: string;
  business_profile?: { name?: string | null };
  settings?: { dashboard?: { display_name?: string | null } };
};

export type SepaRequest = { name: string; startDate: Instant; endDate: Instant; payDate: Instant; savingId: Id };
export type SepaRemittance = Omit<SepaRequest, 'savingId'> & {
  id: Id;
  createdAt: Instant;
  saving: SavingRecord;
  transactions: TransactionRow[];
};
/** A movement that a remittance could not take, with the code of the reason. */
export type LeftOutMovement = {
  movement: Pick<TransactionRecord, 'date' | 'concept'> & {
    user?: Pick<UserRecord, 'firstName' | 'lastName' | 'secondSurname' | 'userType'> | null;
  };
  error: string;
};
/** A refusal has `error` and `code`. */
export type SepaCreateResult = {
  error?: unknown;
  code?: string;
  sepa?: SepaRemittance;
  notIncluded?: LeftOutMovement[];
};

/** Income and expenses of a category in a season, both positive. */
export type CategoryBalance = { category_name: string | null; revenue: Money; cost: Money };
/** `cost` may have either sign. */
export type MonthBalance = { revenue?: Money; cost?: Money };
