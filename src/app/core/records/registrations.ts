import type { Day, FileText, Html, Id, Instant, Money, Json } from './base';
import type { RoleCode } from './platform';

/** Dates: years of birth; first and last day written as Day; price in whole currency units, information only. */
/** Nested as in the form's schema. */
export type Answers = Json;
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
  inscriptionPrice: { id: Id; price: number; description: string }[];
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
  childInscriptionsOptional: { id: Id; title: string }[];
};
export type InscriptionRequestRecord = {
  id: Id;
  inscriptionId: Id;
  userId: Id | null;
  status: 1 | 2 | 3 | 4 | 5;
  createdAt: Instant;
  forTeam: boolean;
  inscriptionRelation: string;
  inscriptionRelationIdentifier: string;
  purchaseId: Id | null;
  userData: {
    firstName: string;
    lastName: string;
    secondSurname: string;
    email: string;
    birthdate: Day;
    gender: string;
    teams?: { id: Id; title: string; link: string }[];
  };
  data: Answers;
  playerData: Answers;
  auxForm: Answers;
  tutorData: Tutor[];
};
// 1 incomplete, 2 to validate, 3 rejected, 4 to put in a team, 5 accepted; Answers: nested as in the schema
export type Tutor = {
  userId?: Id;
  owner?: boolean;
  userData?: object;
  userClub?: { phone1: string; phone2?: string };
  userDocumentation?: { identificationDocumentType: string; identificationDocument: string };
};
export type JoinedInscriptionData = {
  id: Id[];
  status: number;
  userId: Id | null;
  ownerId: Id | null;
  seasonId: Id;
  userData: object;
  data: Answers;
  playerData: Answers;
  auxForm: Answers;
  tutorData: Tutor[];
  inscriptions: InscriptionRecord[];
  inscriptionRequestCheckForm: { inscriptionCheckFormId: Id; checked: boolean }[];
  purchase: (StoredPurchase | null)[];
  productIds: (Id | null)[];
};
export type InscriptionSchemas = {
  zaldekForm: Json;
  playerForm: Json;
  auxForm: Json;
  tutorNumber: number;
  inscriptions: { id: Id; sections: Id[] }[];
  inscriptionInternalTitles: Record<string, string>;
  inscriptionCheckForms: InscriptionCheckForm[];
};
/** Title: link or file name. */
export type InscriptionCheckForm = {
  id: Id;
  description: string;
  title: string;
  fileId: Id | null;
  visibility: boolean;
  inUse: boolean;
  required?: boolean;
};
export type InscriptionMail = {
  id: Id;
  subject: string;
  message: string;
  actionUrl: string;
  actionTitle: string;
  inscription: { id: Id; title: string }[];
};
export type ShopProductRecord = {
  id: Id;
  title: string;
  savingId: Id;
  mandatory: boolean;
  inscriptionId: Id;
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
/** Years of birth. */
export type ProductGroupSub = {
  id: Id;
  name: { title: string } | null;
  stock: number | null;
  minBirthdate: number | null;
  maxBirthdate: number | null;
  gender: 'male' | 'female' | null;
  productGroupSubPrice: { id: Id; name?: string; description?: string; data: PriceOption[] }[];
};
/** Before tax; rrule "DTSTART:…Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;UNTIL=…Z". */
export type PriceOption = {
  recurrent: boolean;
  recurrence?: { initDate: Day; rrule: string };
  name?: string;
  value: Money;
  tax: Id;
  paymentMethods: PaymentMethodCode[];
};
export type StoredPurchase = { id: Id; productPrices: { priceId: Id; paymentMethod: PaymentMethodCode[] }[] };
export type PaymentMethodCode = 'TRA' | 'DOM' | 'CAS' | 'STR' | 'RDS' | 'GBT' | 'INT';
