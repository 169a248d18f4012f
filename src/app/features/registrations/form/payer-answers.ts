import type { InscriptionData, PayerData } from '@core/records';
import type { PaymentInfo } from '../payment/payment-task';

type PayableAnswers = Pick<InscriptionData, 'zaldekForm' | 'tutorData'>;

/** Puts the payment data on the tutor who pays, or else on the applicant. */
export function withPayerData<Data extends PayableAnswers>(data: Data, info: PaymentInfo): Data {
  const { card, redsys } = info;
  const add = <Payer extends PayerData>(payer: Payer): Payer => ({
    ...payer,
    ...((card || redsys) && {
      UserPaymentInfo: { ...payer.UserPaymentInfo, ...(card && { id: card.id }), ...(redsys && { card: redsys }) },
    }),
    ...withAccount(payer, info),
  });
  const payer = data.tutorData.find((tutor) => tutor.owner);
  return payer
    ? { ...data, tutorData: data.tutorData.map((tutor) => (tutor === payer ? add(tutor) : tutor)) }
    : { ...data, zaldekForm: add(data.zaldekForm) };
}

/** Brings an account in the payer's answers up to date. Answers without one stay so. */
export function withSameAccount<Data extends PayableAnswers>(data: Data, info: PaymentInfo): Data {
  const { zaldekForm } = data;
  if (!zaldekForm.UserPaymentData?.IBAN) return data;
  return { ...data, zaldekForm: { ...zaldekForm, ...withAccount(zaldekForm, info) } };
}

function withAccount({ UserPaymentData }: PayerData, { owner, iban, ownerIdentificationDocument }: PaymentInfo) {
  return iban && { UserPaymentData: { ...UserPaymentData, owner, IBAN: iban, ownerIdentificationDocument } };
}
