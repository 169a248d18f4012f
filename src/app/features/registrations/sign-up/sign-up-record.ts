import { fullNameOf } from '@core/people';
import type { Applicant, ApplicantData, Id, InscriptionData, Json, Tutor } from '@core/records';
import type { BasketGroup } from '../basket/basket-rules';
import type { PaymentChoice, PaymentInfo } from '../payment/payment-task';
import { sameIds } from './sign-up-address';

/** The requests that the platform has created, and for what. Another try fills the same ones. */
export interface CreatedRequests {
  body: string;
  ids: Id[];
  /** How many sends may have filled them. */
  fills?: number;
  /** The prices that those sends have bought, and whose places they may hold. */
  prices?: readonly Id[];
}

/** How far one person's sign-up has come. */
export interface PersonProgress {
  /** The registrations for which it has been sent. */
  sentFor?: readonly Id[];
  /** The office had already reviewed an earlier try when it arrived, and may have rejected it. */
  isReviewed?: boolean;
  /** What the form's controls held, without the files. */
  typed?: Json;
  /** The ids of the private fields among them that the user has filled. */
  entered?: readonly string[];
  /** The ids of the fields that a reload has emptied. */
  lost?: readonly string[];
  /** By the registrations that they are for. */
  requests?: Readonly<Record<string, CreatedRequests>>;
  /** When the first creation of requests began whose response has not come. */
  creatingSince?: number;
  isPaying?: boolean;
  /** The person's answers were sent, and nothing tells whether they have arrived. */
  isUnanswered?: boolean;
  choice?: PaymentChoice;
}

/** Somebody in the applicant's care, or to be added to them (with the id "-1"). */
export interface Candidate {
  id: Id;
  userData: ApplicantData;
  selected: boolean;
}

/** What is sent for one person. */
export interface SignUp {
  readonly person: Applicant;
  /** All who are signed up one after another. The sign-up ends with the last of them. */
  readonly people: readonly Applicant[];
  readonly inscriptions: Id[];
  readonly tutorOwnerId?: Id;
  answers: InscriptionData;
  /** The tutors who were typed for this person. They are offered for the next one. */
  readonly newTutors: readonly Tutor[];
}

/** All that a tab remembers of a sign-up. */
export interface SignUpRecord {
  clubId: Id;
  userId: Id | null;
  changedAt: number;
  /** The registrations in the basket, and the options chosen for them. */
  basket: readonly Id[];
  options: readonly BasketGroup[];
  /** What a new applicant typed on the first page. */
  newApplicant: ApplicantData | null;
  /** The registrations that the people below are signed up for. */
  inscriptions: readonly Id[];
  forMyself?: boolean;
  candidates: readonly Candidate[];
  /** The people in the applicant's care, once they have been chosen. */
  people: readonly Applicant[] | null;
  progress: Readonly<Record<string, PersonProgress>>;
  /** The tutors who were typed for the people already sent. */
  createdTutors: readonly Tutor[];
  /** The payment data of a visitor, who has them nowhere else. */
  payer?: PaymentInfo;
}

export const blankSignUp = {
  changedAt: 0,
  basket: [],
  options: [],
  newApplicant: null,
  inscriptions: [],
  candidates: [],
  people: null,
  progress: {},
  createdTutors: [],
} satisfies Partial<SignUpRecord>;

/** Names somebody in `progress`. */
export const keyOf = ({ id, userData = {} }: Applicant): string =>
  id && id !== '-1' ? id : `${fullNameOf(userData)} ${userData.birthdate ?? ''}`;

/** Whoever corrects their name or their birth date stays the same person. */
export const isSamePerson = (one: ApplicantData | null, other: ApplicantData | null): boolean =>
  one === other || (!!one && !!other && (fullNameOf(one) === fullNameOf(other) || one.birthdate === other.birthdate));

export const isOfSameUser = (a: SignUpRecord, b: SignUpRecord): boolean =>
  a.clubId === b.clubId && a.userId === b.userId && (!!a.userId || isSamePerson(a.newApplicant, b.newApplicant));

export const isSameSignUp = (a: SignUpRecord, b: SignUpRecord): boolean =>
  isOfSameUser(a, b) && sameIds(a.inscriptions, b.inscriptions);

/** Names what the tries for a person have in common: whose they are, and for which registrations. */
export const purposeOf = ({ clubId, userId }: SignUpRecord, person: Applicant, inscriptions: readonly Id[]): string =>
  JSON.stringify([clubId, userId, keyOf(person), inscriptions]);

/** Whether a person has been sent for any of these registrations. */
export const isSentIn = ({ progress }: SignUpRecord, person: Applicant, inscriptions: readonly Id[]): boolean =>
  !!progress[keyOf(person)]?.sentFor?.some((id) => inscriptions.includes(id));

/** Drops the answers, which are no longer needed unless they are those of the next sign-up. */
export function withSent(
  record: SignUpRecord,
  { person, inscriptions, newTutors }: SignUp,
  isReviewed: boolean,
  isStillOpen: boolean,
): SignUpRecord {
  const { [keyOf(person)]: former, ...others } = record.progress;
  const { [String(inscriptions)]: _filled, ...requests } = former?.requests ?? {};
  const sentFor = [...(former?.sentFor ?? []), ...inscriptions];
  return {
    ...record,
    createdTutors: [...record.createdTutors, ...newTutors],
    progress: { ...others, [keyOf(person)]: { ...(!isStillOpen && former), sentFor, isReviewed, requests } },
  };
}

/**
 * What a user's finished sign-up leaves: the requests for other registrations that may have been filled although no response
 * came. Of a visitor, nothing stays for whoever uses the tab next.
 */
export function openRequestsOf({ clubId, userId, progress }: SignUpRecord): SignUpRecord[] {
  const open = Object.entries(progress).flatMap(([person, { requests = {} }]) => {
    const filled = Object.entries(requests).filter(([, { fills }]) => fills);
    return filled.length ? [[person, { requests: Object.fromEntries(filled) }]] : [];
  });
  if (!userId || !open.length) return [];
  return [{ ...blankSignUp, clubId, userId, changedAt: Date.now(), progress: Object.fromEntries(open) }];
}

/** What tells who somebody is, how they pay and how healthy they are. */
const privateFields = [
  ...['IBAN', 'owner', 'ownerIdentificationDocument'],
  ...['identification', 'identificationDocument'],
  ...['allergies', 'privatePolicy', 'height', 'weight', 'wingspan'],
];
export const isPrivateField = (key: string): boolean => privateFields.includes(key);

/** Private data stay in memory, because others may use the device. A reload therefore loses them. */
export function withoutPrivateData(record: SignUpRecord): SignUpRecord {
  const without = (typed: Json): Json =>
    JSON.parse(JSON.stringify(typed, (key, value) => (isPrivateField(key) ? undefined : value)));
  const progress = Object.entries(record.progress).map(([person, { typed, entered, lost = [], ...state }]) => [
    person,
    typed ? { ...state, typed: without(typed), lost: [...lost, ...(entered ?? [])] } : state,
  ]);
  return { ...record, progress: Object.fromEntries(progress), createdTutors: [], payer: undefined };
}
