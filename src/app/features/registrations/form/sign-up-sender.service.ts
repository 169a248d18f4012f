import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Applicant, Id, InscriptionData, PayerData, Purchase, RequestCreation } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import type { PaymentInfo } from '../payment/payment-step-host';
import { hasAccount } from './tutors';

/** Sends a sign-up in its two calls: the first creates the requests, the second fills them. */
@Injectable()
export class SignUpSender {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly authService = inject(AuthService);

  private created?: { applicant: Applicant; body: string; ids: Id[] };

  /** Returns the requests' ids in the order of the registrations. Another try for the same applicant reuses them. */
  async createRequests(applicant: Applicant, inscriptionIds: Id[], tutorOwnerId?: Id): Promise<Id[]> {
    const creation: RequestCreation = {
      ...(hasAccount(applicant) ? { userId: applicant.id! } : { userData: applicant.userData ?? {} }),
      inscriptionIds,
      ...(tutorOwnerId && { tutorOwnerId }),
    };
    const body = JSON.stringify(creation);
    if (this.created?.applicant === applicant && this.created.body === body) return this.created.ids;
    const requests = await firstValueFrom(this.apiInscriptionsService.createInscriptionsRequest(creation));
    const ids = inscriptionIds.flatMap((id) => requests.find(({ inscriptionId }) => inscriptionId === id)?.id ?? []);
    // Purchases are matched to the requests by position.
    if (ids.length < inscriptionIds.length) throw new Error('A registration got no request');
    this.created = { applicant, body, ids };
    return ids;
  }

  /** A signed-in payer's data are already stored with their account; a visitor's travel with the sign-up. */
  async send(data: InscriptionData, purchases: Purchase[], paymentInfo?: PaymentInfo): Promise<void> {
    const inscriptionData = paymentInfo && !this.authService.isLoggedIn() ? withPayerData(data, paymentInfo) : data;
    const purchaseData = { purchases, forInscription: true } as const;
    await firstValueFrom(this.apiInscriptionsService.sendInscription({ inscriptionData, purchaseData }));
  }
}

/** Puts the payment data on the tutor who pays, or else on the applicant. */
export function withPayerData<Data extends Pick<InscriptionData, 'zaldekForm' | 'tutorData'>>(
  data: Data,
  info: PaymentInfo,
): Data {
  const { card, redsys, owner, iban, ownerIdentificationDocument } = info;
  const add = <Payer extends PayerData>(payer: Payer): Payer => ({
    ...payer,
    ...((card || redsys) && {
      UserPaymentInfo: { ...payer.UserPaymentInfo, ...(card && { id: card.id }), ...(redsys && { card: redsys }) },
    }),
    ...(iban && { UserPaymentData: { ...payer.UserPaymentData, owner, IBAN: iban, ownerIdentificationDocument } }),
  });
  const payer = data.tutorData.find((tutor) => tutor.owner);
  return payer
    ? { ...data, tutorData: data.tutorData.map((tutor) => (tutor === payer ? add(tutor) : tutor)) }
    : { ...data, zaldekForm: add(data.zaldekForm) };
}
