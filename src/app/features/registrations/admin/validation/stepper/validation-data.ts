import type { JoinedInscriptionData, PayerData, ValidationBody } from '@core/records';

/** The requests under validation, completed with what the form, the payment step and the purchase step read. */
export type ValidationData = ReturnType<typeof validationData>;

export function validationData(merged: JoinedInscriptionData) {
  const purchase = merged.purchase ?? [];
  const tutorData = merged.tutorData ?? [];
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
    /** A payer with an account has their data stored with it. */
    payerData: merged.ownerId ? null : payerData,
  };
}

/** The form has no field for the card that the applicant left at the sign-up, so it is taken from the request. */
export function withRequestCard(body: ValidationBody, { data }: Pick<ValidationData, 'data'>): ValidationBody {
  const card = (data as PayerData | undefined)?.UserPaymentInfo;
  if (!card) return body;
  return {
    ...body,
    zaldekForm: { ...body.zaldekForm, UserPaymentInfo: { ...body.zaldekForm.UserPaymentInfo, ...card } },
  };
}
