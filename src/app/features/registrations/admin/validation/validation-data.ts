import type { InscriptionsWithRequests } from '@communications/api-inscriptions.service';
import type { Id, JoinedInscriptionData, PayerData, Tutor, ValidationBody } from '@core/records';
import { haveSameName } from '@shared/people/same-name';
import { RequestStatus } from '../../requests/request-status';

/** The requests under validation, completed with what the form, the payment step and the purchase step read. */
export type ValidationData = ReturnType<typeof validationData>;

export function validationData(merged: JoinedInscriptionData) {
  const purchase = merged.purchase ?? [];
  const tutorData = withoutRepeats(merged.tutorData ?? []);
  const own: PayerData = merged.data ?? {};
  const owner = tutorData.find((tutor) => tutor.owner);
  const payerData: PayerData = {
    UserPaymentInfo: own.UserPaymentInfo ?? owner?.UserPaymentInfo,
    UserPaymentData: own.UserPaymentData ?? owner?.UserPaymentData,
  };
  return {
    ...merged,
    id: [merged.id].flat(),
    purchase,
    tutorData,
    productIds: merged.productIds ?? [],
    inscriptions: merged.inscriptions.map((entry, position) => ({ ...entry, purchaseId: purchase[position]?.id })),
    inscriptionIds: merged.inscriptions.map(({ id }) => id),
    checkForms: merged.inscriptionCheckForms,
    forTeam: !!merged.forTeamArr?.some(Boolean),
    /** The season of the registration that leads to a team. One for another season may be in the same order. */
    teamSeason: merged.inscriptions.find((_, position) => merged.forTeamArr?.[position])?.seasonId,
    /** A payer with an account has their data stored with it. */
    payerData: merged.ownerId ? null : payerData,
  };
}

/**
 * A parent who is alone is entered as both tutors if a registration asks for two, and would become two users. The payer's entry is kept, because it
 * tells how they pay, and so is the account.
 */
function withoutRepeats(tutors: readonly Tutor[]): Tutor[] {
  return tutors.reduce<Tutor[]>((people, tutor) => {
    const place = people.findIndex((other) => isRepeated(tutor, other));
    if (place < 0) return [...people, tutor];
    const [kept, left] = tutor.owner ? [tutor, people[place]] : [people[place], tutor];
    return people.with(place, { ...left, ...kept, userId: kept.userId ?? left.userId });
  }, []);
}

/** Father and grandfather may have one name, and neither may be lost. So something else must say that they are one person. */
function isRepeated(one: Tutor, other: Tutor): boolean {
  if (one.userId && other.userId) return one.userId === other.userId;
  const [first, second] = [one.userData ?? {}, other.userData ?? {}];
  if (!haveSameName(first, second)) return false;
  if (first.birthdate && second.birthdate) return first.birthdate === second.birthdate;
  const [document, otherDocument] = [one, other].map((tutor) => tutor.userDocumentation?.identificationDocument);
  return !!document && document === otherDocument;
}

/** Who somebody in the requests is: a user, or a new person. */
export interface Identity {
  userId?: Id;
}

/** Returns what is sent for a tutor. What the request tells of a user stays out of it, except how they pay. */
export function tutorEntry(tutor: Tutor, { userId }: Identity): Tutor {
  const { id: _id, requestId: _request, menorId: _minor, userId: _user, ...entry } = tutor;
  const { owner, UserPaymentInfo, UserPaymentData } = entry;
  return userId ? { userId, owner, UserPaymentInfo, UserPaymentData } : entry;
}

/**
 * Returns who pays, if they are a user, and their payment data that came with the request. Once the office has decided on
 * these, only the chosen ones are left.
 */
export function payerOf(
  { ownerId, payerData }: Pick<ValidationData, 'ownerId' | 'payerData'>,
  chosen?: ValidationBody,
) {
  if (!chosen) return { userId: ownerId, data: payerData };
  const payer = chosen.tutorData.find((tutor) => tutor.owner);
  const userId = ownerId ?? (payer ?? chosen).userId;
  const isApplicant = ownerId ? ownerId === chosen.userId : !payer;
  // What a child's form holds is no account of a parent.
  const source = isApplicant ? chosen.zaldekForm : payer;
  return { userId, data: source ? paymentIn(source) : null };
}

const paymentIn = ({ UserPaymentData, UserPaymentInfo }: PayerData): PayerData => ({
  ...(UserPaymentData && { UserPaymentData }),
  ...(UserPaymentInfo && { UserPaymentInfo }),
});

const acceptedStates: readonly number[] = [RequestStatus.awaitsTeam, RequestStatus.accepted];

/** Returns the titles of those registrations to which somebody's requests say that the club has accepted them already. */
export const acceptedBefore = ({ inscriptions }: InscriptionsWithRequests, validated: readonly Id[]): string[] =>
  (inscriptions ?? [])
    .filter(({ id }) => validated.includes(id))
    .filter(({ inscriptionRequest }) => inscriptionRequest.some(({ status }) => acceptedStates.includes(status)))
    .map(({ title }) => title);
