import type { Day, Id, Json } from './base';
import type { PaymentMethodCode } from './platform';
import type { UserPaymentData } from './users';

/** The platform's description of one field of the personal or sports data. */
export type SchemaField = {
  type: string;
  /** A pattern that the whole answer must match. */
  schema?: string;
  /** Object fields: the yes/no sub-field, and those that it switches on. */
  dependance?: { depended: string; dependent: string[] };
  /** Array fields: the columns that every row must fill. */
  mandatory?: string[];
};
/** Groups the fields that the platform keeps in one record. A whole `zaldekForm` or `playerForm` has the same shape. */
export type PathObject = { type?: string; properties: Record<string, PathObject | SchemaField>; required?: string[] };

export type CustomFieldType =
  | 'STRING'
  | 'TEXT'
  | 'BOOL'
  | 'CHECKBOX'
  | 'IMAGE'
  | 'FILE'
  | 'RADIOBUTTON'
  | 'SELECTOR'
  | 'POINTS'
  | 'MARK'
  | 'DATE'
  | 'TIME'
  | 'NUM';
export type CustomField = { type: CustomFieldType; options?: string[]; description?: string };
/** The platform returns field names as three parts joined by "__"; the last is the one that the club wrote. */
export type CustomSection = {
  type: 'object';
  description: string;
  properties: Record<string, CustomField>;
  required: string[];
};
export type CustomSchema = { type: 'object'; properties: Record<string, CustomSection>; required: string[] };

export type InscriptionFormSchema = { zaldekForm: PathObject; playerForm: PathObject; auxForm: CustomSchema };

export type ApplicantData = {
  firstName?: string;
  lastName?: string;
  secondSurname?: string | null;
  birthdate?: Day | null;
  birthplace?: Id | null;
  email?: string;
  gender?: string;
  clubsNotifications?: boolean;
};
/** An existing user, or a new person with `userData` and either no id or "-1". */
export type Applicant = { id?: Id; userData?: ApplicantData };

/** The payment data of a payer without an account. `id` is a card of the card processor, `card` a gateway token. */
export type PayerData = {
  UserPaymentData?: Partial<UserPaymentData>;
  UserPaymentInfo?: { id?: string; card?: string };
};
/** `owner` marks the tutor who pays. */
export type Tutor = PayerData & {
  /** A stored tutor has ids of its own, of its request and, sometimes, of the supervised user. */
  id?: Id;
  requestId?: Id;
  menorId?: Id;
  userId?: Id;
  owner?: boolean;
  userData?: ApplicantData;
  userClub?: { phone1: string; phone2?: string };
  userDocumentation?: { identificationDocumentType: string; identificationDocument: string };
};
export type ConditionAnswer = { inscriptionCheckFormId: Id; checked: boolean };

/** Nested as in the schemas. A custom DATE is in seconds since 1970, a TIME in milliseconds, a choice an index from 0. */
export type FormAnswers = { zaldekForm: Json & PayerData; playerForm: Json; auxForm: Json };
export type InscriptionData = FormAnswers & {
  tutorData: Tutor[];
  checkForms: ConditionAnswer[];
  inscriptionRequestIds: Id[];
  conditionsAccepted?: boolean;
};

/** What is bought of one registration, with a method for each payment of a price. Empty if it has no product. */
export type Purchase = { productId?: Id; prices?: { priceId: Id; paymentMethod: PaymentMethodCode[] }[] };

export type RequestCreation = ({ userId: Id } | { userData: ApplicantData }) & {
  inscriptionIds: Id[];
  tutorOwnerId?: Id;
};
export type SignUpBody = {
  inscriptionData: InscriptionData;
  purchaseData: { purchases: Purchase[]; forInscription: true };
};
