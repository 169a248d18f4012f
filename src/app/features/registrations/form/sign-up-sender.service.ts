import { inject, Injectable, Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { errorCode, errorStatus } from '@core/api-error';
import type { Applicant, Id, InscriptionData, PayerData, Purchase, RequestCreation } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import type { UploadProgress } from '@core/upload-progress.interceptor';
import { showFailure } from '@shared/feedback/attempt';
import type { PaymentInfo } from '../payment/payment-step-host';
import { RunningSignUp } from '../running-sign-up.service';
import { hasAccount } from './tutors';

/** Another try fills the same requests, so it does no harm, and a family has no page that shows whether it is needed. */
export const unansweredKey = 'module.registrations.send_unanswered';
/** Says why a sign-up could not be sent. */
export const sendErrors = {
  400: 'module.registrations.incorrect_data',
  409: 'module.registrations.not_stock_first',
  EINSCRIPTIONCLOSED: 'module.registrations.closed_meanwhile',
  unanswered: unansweredKey,
  default: 'module.registrations.send_error',
};

/** Sends a sign-up in its two calls: the first creates the requests, the second fills them. */
@Injectable()
export class SignUpSender {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly authService = inject(AuthService);
  private readonly running = inject(RunningSignUp);
  private readonly injector = inject(Injector);

  /** Returns the requests' ids in the order of the registrations. Another try for the same applicant reuses them. */
  async createRequests(applicant: Applicant, inscriptionIds: Id[], tutorOwnerId?: Id): Promise<Id[]> {
    const creation: RequestCreation = {
      ...(hasAccount(applicant) ? { userId: applicant.id! } : { userData: applicant.userData ?? {} }),
      inscriptionIds,
      ...(tutorOwnerId && { tutorOwnerId }),
    };
    const body = JSON.stringify(creation);
    const { requests: former } = this.running.progressOf(applicant);
    return former?.body === body ? former.ids : this.create(applicant, body);
  }

  /** Fills the requests, which an earlier try may have done before. */
  async send(
    applicant: Applicant,
    inscriptionData: InscriptionData,
    purchases: Purchase[],
    mayHaveArrived: boolean,
    progress?: UploadProgress,
  ): Promise<void> {
    const tried = this.running.progressOf(applicant).requests;
    // An earlier try may have replaced the requests that the answers name.
    const { ids = inscriptionData.inscriptionRequestIds } = tried ?? {};
    try {
      await this.fill({ ...inscriptionData, inscriptionRequestIds: ids }, purchases, progress);
    } catch (error) {
      const { requests } = this.running.progressOf(applicant);
      const isReplaced = requests?.body === tried?.body && String(requests?.ids) !== String(ids);
      const isClosed = errorCode(error) === 'EREQUESTCLOSED';
      // The earlier try had arrived, so the family goes on to the next person.
      if (isClosed && mayHaveArrived && !isReplaced && !requests?.areRejected) {
        return showFailure(this.injector, 'module.registrations.already_reviewed');
      }
      if (!(isClosed || errorStatus(error) === 404) || !requests) throw error;
      // The office has rejected or deleted the requests, so new ones are needed. If the session has ended, their creation
      // says so.
      if (isClosed && !isReplaced) {
        // The response to their creation may be lost, and the next try must know.
        this.running.updateProgress(applicant, { requests: { ...requests, areRejected: true } });
      }
      const inscriptionRequestIds = isReplaced ? requests.ids : await this.create(applicant, requests.body, true);
      await this.fill({ ...inscriptionData, inscriptionRequestIds }, purchases, progress);
    }
  }

  /** If the requests are filled at once, that may have happened although the page was gone before the response. */
  private async create(applicant: Applicant, body: string, mayBeFilled = false): Promise<Id[]> {
    const creation: RequestCreation = JSON.parse(body);
    const signUp = this.running.record();
    const { requests: former } = this.running.progressOf(applicant);
    const created = await firstValueFrom(this.apiInscriptionsService.createInscriptionsRequest(creation));
    // Another try may have been faster. Whoever fills the requests of both is signed up twice.
    const { requests: present } = this.running.progressOf(applicant);
    if (present?.ids !== former?.ids && present?.body === body) return present.ids;
    const ids = creation.inscriptionIds.flatMap(
      (id) => created.find(({ inscriptionId }) => inscriptionId === id)?.id ?? [],
    );
    // Purchases are matched to the requests by position.
    if (ids.length < creation.inscriptionIds.length) throw new Error('A registration got no request');
    // Whoever uses the tab by now must not find this person's data.
    if (this.running.isRunning(signUp))
      this.running.updateProgress(applicant, { requests: { body, ids, mayBeFilled } });
    return ids;
  }

  private fill(inscriptionData: InscriptionData, purchases: Purchase[], progress?: UploadProgress): Promise<unknown> {
    const purchaseData = { purchases, forInscription: true } as const;
    const body = { inscriptionData, purchaseData };
    return firstValueFrom(this.apiInscriptionsService.sendInscription(body, progress));
  }

  /**
   * Adds what the payment step has gathered. A signed-in payer's data are stored with their account, but an account in
   * the answers is stored once more when the office validates them, so it must be the same.
   */
  withPayment(data: InscriptionData, info: PaymentInfo, paysOwnWay: boolean): InscriptionData {
    if (!this.authService.isLoggedIn()) return withPayerData(data, info);
    return paysOwnWay ? withSameAccount(data, info) : data;
  }
}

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
