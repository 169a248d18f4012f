import type { Day, FileText, Html, Id, Instant, Money, Json } from './base';
import type { PaymentMethodCode, RoleCode } from './platform';
import type { ApplicantData, ConditionAnswer, InscriptionFormSchema, Tutor } from './registration-forms';

/** The answers of a form, nested as in its schema. */
export type Answers = Json;
/** `privateData.dates` are years of birth. The price lines are in whole currency units, for information only. */
export type InscriptionRecord = {
  id: Id;
  title: string;
  description: Html;
  seasonId: Id;
  initialDate: Instant | null;
  finalDate: Instant | null;
  active: boolean;
  notStock: boolean;
  forTeam: boolean;
  tutorNumber: number;
  sections: Id[];
  private: boolean;
  privateData: { dates: { min: number | null; max: number | null }[]; teams: Id[]; roles: RoleCode[] };
  childInscriptions: { id: Id; title: string }[];
  parentInscriptions: { id: Id }[];
  childInscriptionsGroups: OptionalGroup[];
  inscriptionImage?: FileText;
  inscriptionPrice?: { id: Id; price: number; description: string }[] | null;
  pendingRequest: number;
  validatedRequest: number;
  rejectedRequest: number;
  inscriptionRequestCount: number;
  inscriptionRequest?: InscriptionRequestRecord[];
};
export type OptionalGroup = {
  id: Id;
  title: string;
  description: string;
  min: number | null;
  max: number | null;
  childInscriptionsOptional?: { id: Id; title: string }[] | null;
};
export type InscriptionRequestRecord = {
  id: Id;
  inscriptionId: Id;
  userId: Id | null;
  /** 1 incomplete, 2 to validate, 3 rejected, 4 to put in a team, 5 accepted. */
  status: 1 | 2 | 3 | 4 | 5;
  createdAt: Instant;
  forTeam: boolean;
  inscriptionRelation: string;
  inscriptionRelationIdentifier: string;
  purchaseId: Id | null;
  userData: ApplicantData & { teams?: { id: Id; title: string; link: string }[] };
  data: Answers;
  playerData: Answers;
  auxForm: Answers;
  tutorData: Tutor[];
};
export type JoinedInscriptionData = {
  id: Id[];
  status: number;
  userId: Id | null;
  ownerId: Id | null;
  seasonId: Id;
  userData: ApplicantData;
  data: Answers;
  playerData: Answers;
  auxForm: Answers;
  tutorData: Tutor[];
  inscriptions: InscriptionRecord[];
  inscriptionRequestCheckForm: ConditionAnswer[];
  purchase: (StoredPurchase | null)[];
  productIds: (Id | null)[];
  /** Only for a validation: whether each registration leads to a team. */
  forTeamArr?: boolean[];
  inscriptionCheckForms?: InscriptionCheckForm[];
};
/** A stored request, or several that were sent together, as a form shows them. */
export type MergedInscriptionData = {
  id?: Id | Id[];
  inscriptionIds?: Id[];
  inscriptionId?: Id;
  /** None for somebody whom the club has to identify first. */
  userId?: Id | null;
  userData?: ApplicantData;
  tutorData?: Tutor[];
  data?: Answers;
  playerData?: Answers;
  auxForm?: Answers;
  inscriptionRequestCheckForm?: ConditionAnswer[];
  forTeam?: boolean;
};
export type InscriptionSchemas = InscriptionFormSchema & {
  tutorNumber: number;
  inscriptions: { id: Id; sections: Id[] }[];
  inscriptionInternalTitles: Record<string, string>;
  inscriptionCheckForms: InscriptionCheckForm[];
};
/** A condition of a registration. `title` is a link or a file name. */
export type InscriptionCheckForm = {
  id: Id;
  description: string;
  title: string;
  fileId: Id | null;
  visibility: boolean;
  inUse: boolean;
  required?: boolean;
  /** In a registration's schemas: the id by which requests name the condition. */
  InscriptionRelationCheckForm?: { inscriptionCh?: Id; inscriptionCheckFormId?: Id };
};
export type InscriptionMail = {
  id: Id;
  subject: string;
  message: string;
  actionUrl: string;
  actionTitle: string;
  inscription: { id: Id; title: string }[];
};
/** The prices of one registration. It is written and read whole. */
export type ShopProductRecord = {
  id: Id;
  title: string;
  savingId: Id;
  /** The buyer must choose at least one group. */
  mandatory: boolean;
  inscriptionId: Id;
  /** Only when asked `forInscription`. The product's id is then "-1" if the registration has none. */
  inscription?: InscriptionRecord;
  productAdditional: object[];
  productImg: object[];
  productGroup: ProductGroup[];
  description?: string;
  state?: 'ACT' | 'INA' | 'PRI';
  initialDate?: Instant;
  finalDate?: Instant;
};
export type ProductGroup = {
  id: Id;
  name: string;
  description?: string;
  mandatory: boolean;
  productGroupAttributes: { id: Id; name: 'title'; values: string[] }[];
  productGroupSub: ProductGroupSub[];
};
/** An option of a group. The bounds are years of birth, both included; null sets no limit. */
export type ProductGroupSub = {
  id: Id;
  /** The only option of a single group has none; older records hold the text "{}" instead. */
  name: { title: string } | '{}' | null;
  stock: number | null;
  minBirthdate: number | null;
  maxBirthdate: number | null;
  gender: 'male' | 'female' | null;
  productGroupSubPrice: ProductPrice[];
};
/** A simple price has no name and one single payment. */
export type ProductPrice = { id: Id; name?: string; description?: string; data: PriceOption[] };
/** One payment of a price. `value` is one due before tax; rrule "DTSTART:…Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;UNTIL=…Z". */
export type PriceOption = {
  recurrent: boolean;
  recurrence?: { initDate: Day; rrule: string };
  name?: string;
  value: Money;
  tax: Id;
  paymentMethods: PaymentMethodCode[];
};
export type StoredPurchase = { id: Id; productPrices: { priceId: Id; paymentMethod: PaymentMethodCode[] }[] };
