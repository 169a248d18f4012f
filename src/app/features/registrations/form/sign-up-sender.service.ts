import { inject, Injectable } from '@angular/core';
import { firstValueFrom, fromEvent, takeUntil } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { errorCode, errorStatus } from '@core/api-error';
import type { Applicant, Id, InscriptionData, PayerData, Purchase, RequestCreation } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import type { UploadProgress } from '@core/upload-progress.interceptor';
import type { PaymentInfo } from '../payment/payment-step-host';
import { RunningSignUp } from '../running-sign-up.service';
import { hasAccount } from './tutors';

/** Another try fills the same requests, so it does no harm, and a family has no page that shows whether it is needed. */
export const unansweredKey = 'module.registrations.send_unanswered';
/** The family cannot look up whether the club has accepted or rejected what it reviewed. */
export const reviewedKey = 'module.registrations.already_reviewed';
/** Says why a sign-up could not be sent. */
export const sendErrors = {
  400: 'module.registrations.incorrect_data',
  409: 'module.registrations.not_stock_first',
  EINSCRIPTIONCLOSED: 'module.registrations.closed_meanwhile',
  EREQUESTCLOSED: 'module.registrations.send_error',
  unanswered: unansweredKey,
  default: 'module.registrations.send_error',
};

interface SignUp {
  applicant: Applicant;
  inscriptionIds: readonly Id[];
  inscriptionData: InscriptionData;
  purchases: Purchase[];
}

/** Sends a sign-up in its two calls: the first creates the requests, the second fills them. */
@Injectable()
export class SignUpSender {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly running = inject(RunningSignUp);

  /** Returns the requests' ids in the order of the registrations. Another try for the same applicant reuses them. */
  async createRequests(applicant: Applicant, inscriptionIds: Id[], tutorOwnerId?: Id): Promise<Id[]> {
    const creation: RequestCreation = {
      ...(hasAccount(applicant) ? { userId: applicant.id! } : { userData: applicant.userData ?? {} }),
      inscriptionIds,
      ...(tutorOwnerId && { tutorOwnerId }),
    };
    const body = JSON.stringify(creation);
    const present = () => this.running.requestsOf(applicant, inscriptionIds);
    const former = present();
    if (former?.body === body) return former.ids;
    const signUp = this.running.record();
    const ids = await this.create(body);
    // Another try may have been faster. Whoever fills the requests of both is signed up twice.
    const faster = present();
    if (faster?.body === body) return faster.ids;
    // Whoever uses the tab by now must not find this person's data.
    if (this.running.isRunning(signUp)) this.running.keepRequests(applicant, inscriptionIds, { body, ids });
    return ids;
  }

  /**
   * Fills the requests, which an earlier try may have done before, and returns whether the office has reviewed that one
   * already. New requests take the place of those that it has deleted, or rejected while they were empty.
   */
  async send(
    { applicant, inscriptionIds, inscriptionData, purchases }: SignUp,
    signal: AbortSignal,
    progress?: UploadProgress,
  ): Promise<boolean> {
    const token = this.authService.getToken();
    const tried = this.running.requestsOf(applicant, inscriptionIds);
    // None once another try has arrived, the data have been corrected, or another user has come.
    const present = () => {
      const requests = this.running.requestsOf(applicant, inscriptionIds);
      return requests?.body === tried?.body ? requests : undefined;
    };

    const fill = async (ids: Id[], mayReplace: boolean): Promise<boolean> => {
      /** Returns how many sends, with their responses lost or still to come, may have filled the requests. */
      const countFill = (change: 1 | -1): number => {
        const requests = present();
        if (!requests) return tried?.fills ?? 0;
        if (requests.ids !== ids) return 0;
        const fills = (requests.fills ?? 0) + change;
        this.running.keepRequests(applicant, inscriptionIds, { ...requests, fills });
        return fills;
      };
      countFill(1);
      try {
        const purchaseData = { purchases, forInscription: true } as const;
        const answers = { inscriptionData: { ...inscriptionData, inscriptionRequestIds: ids }, purchaseData };
        const response = this.apiInscriptionsService.sendInscription(answers, progress);
        await firstValueFrom(response.pipe(takeUntil(fromEvent(signal, 'abort'))));
        return false;
      } catch (error) {
        const status = errorStatus(error);
        // A platform that has failed may have stored the answers all the same.
        if (status < 400 || status >= 500) throw error;
        const others = countFill(-1);
        const [isClosed, isMissing] = [errorCode(error) === 'EREQUESTCLOSED', status === 404];
        // Another try may have arrived, so the family goes on to the next person.
        if (isClosed && others) return true;
        if (!mayReplace || !(isClosed || isMissing)) throw error;
        // The requests of another session are missing, too.
        if (isMissing) await this.checkSession(token);
        // The office may have deleted only some of them, and still see what the others hold.
        if (isMissing && others && ids.length > 1) return true;
        const created = present()?.ids === ids ? await this.create(tried!.body) : null;
        // Another try may have been faster. Whoever fills the requests of both is signed up twice.
        if (created && present()?.ids === ids)
          this.running.keepRequests(applicant, inscriptionIds, { body: tried!.body, ids: created });
        const latest = present();
        if (!latest) throw error;
        return fill(latest.ids, false);
      }
    };
    // An earlier try may have replaced the requests that the answers name.
    return fill(tried?.ids ?? inscriptionData.inscriptionRequestIds, true);
  }

  /** Throws if the session with this token is no longer valid. */
  private async checkSession(token?: string): Promise<void> {
    if (this.authService.getToken() !== token) throw new Error('The session has changed');
    if (token) await this.apiAuthService.askPermissions(this.clubsService.getClubId(), this.authService.getId());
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
