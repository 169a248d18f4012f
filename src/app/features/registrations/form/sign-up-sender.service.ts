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
import type { CreatedRequests } from '../running-sign-up.service';
import { hasAccount } from './tutors';

/** Another try fills the same requests, so it does no harm, and a family has no page that shows whether it is needed. */
export const unansweredKey = 'module.registrations.send_unanswered';
/** Says why a sign-up could not be sent. */
export const sendErrors = {
  400: 'module.registrations.incorrect_data',
  409: 'module.registrations.not_stock_first',
  EINSCRIPTIONCLOSED: 'module.registrations.closed_meanwhile',
  EREQUESTCLOSED: 'module.registrations.send_error',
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
    const existing = () => {
      const { requests } = this.running.progressOf(applicant);
      return requests?.body === body ? requests.ids : undefined;
    };
    const former = existing();
    if (former) return former;
    const signUp = this.running.record();
    const own = await this.create(body);
    // Another try may have been faster. Whoever fills the requests of both is signed up twice.
    const faster = existing();
    if (faster) return faster;
    // Whoever uses the tab by now must not find this person's data.
    if (this.running.isRunning(signUp)) this.running.updateProgress(applicant, { requests: { body, ids: own } });
    return own;
  }

  /**
   * Fills the requests, which an earlier try may have done before. New ones take the place of those that the office has
   * rejected or deleted.
   */
  async send(
    applicant: Applicant,
    inscriptionData: InscriptionData,
    purchases: Purchase[],
    mayHaveArrived: boolean,
    progress?: UploadProgress,
  ): Promise<void> {
    const purchaseData = { purchases, forInscription: true } as const;
    // By the time of a response, other registrations may be open, or another user signed in.
    const signUp = this.running.record();
    const { requests } = this.running.progressOf(applicant);
    const isRunning = () => this.running.isRunning(signUp);
    const isCurrent = () => this.running.progressOf(applicant).requests?.body === requests?.body;
    const note = (changes: Pick<CreatedRequests, 'ids' | 'mayBeFilled'>) => {
      if (!requests || !isRunning() || !isCurrent()) return;
      this.running.updateProgress(applicant, { requests: { body: requests.body, ...changes } });
    };

    const fill = async (ids: Id[], mayBeFilled: boolean, mayReplace: boolean): Promise<void> => {
      const answers = { inscriptionData: { ...inscriptionData, inscriptionRequestIds: ids }, purchaseData };
      try {
        await firstValueFrom(this.apiInscriptionsService.sendInscription(answers, progress));
      } catch (error) {
        const isClosed = errorCode(error) === 'EREQUESTCLOSED';
        const isKnown = this.running.rejected.has(String(ids));
        // The earlier try had arrived, so the family goes on to the next person.
        if (isClosed && mayBeFilled && !isKnown) {
          return showFailure(this.injector, 'module.registrations.already_reviewed');
        }
        if (isClosed && !isKnown) {
          this.running.rejected.add(String(ids));
          // The response to the creation of others may be lost, and the next try must know that these were never filled.
          note({ ids });
        }
        if (!(isClosed || errorStatus(error) === 404) || !requests || !mayReplace) throw error;
        const latest = await this.running.replace(ids, () => this.create(requests.body));
        // The data may have been corrected meanwhile, or another try may have arrived.
        if (isRunning() ? !isCurrent() : this.running.isSent(applicant, signUp.inscriptions)) throw error;
        // The page may be gone before the next response.
        note({ ids: latest.ids, mayBeFilled: true });
        await fill(latest.ids, !latest.isOwn, false);
      }
    };
    // An earlier try may have replaced the requests that the answers name.
    await fill(requests?.ids ?? inscriptionData.inscriptionRequestIds, mayHaveArrived, true);
  }

  private async create(body: string): Promise<Id[]> {
    const creation: RequestCreation = JSON.parse(body);
    const created = await firstValueFrom(this.apiInscriptionsService.createInscriptionsRequest(creation));
    const ids = creation.inscriptionIds.flatMap(
      (id) => created.find(({ inscriptionId }) => inscriptionId === id)?.id ?? [],
    );
    // Purchases are matched to the requests by position.
    if (ids.length < creation.inscriptionIds.length) throw new Error('A registration got no request');
    return ids;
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
