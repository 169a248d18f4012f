import { inject, Injectable, Injector } from '@angular/core';
import { firstValueFrom, fromEvent, takeUntil } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { Action } from '@core/requests/action';
import { errorCode, errorKey, errorStatus, isUnanswered } from '@core/requests/api-error';
import type { Applicant, Id, InscriptionRequestRecord, Purchase, RequestCreation } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { showOutcome } from '@shared/feedback/attempt';
import type { Outcome } from '@shared/feedback/attempt';
import { RunningSignUp } from './running-sign-up.service';
import { purposeOf } from './sign-up-record';
import type { SignUp, SignUpRecord } from './sign-up-record';
import { RequestLedger } from './request-ledger';
import { SignUpTry } from './sign-up-try';
import { hasAccount } from '../form/tutors';

/** Another try fills the same requests, so it does no harm, and a family has no page that shows whether it is needed. */
export const unansweredKey = 'module.registrations.send_unanswered';
/** Says why a sign-up could not be sent. */
export const sendErrors = {
  400: 'module.registrations.incorrect_data',
  409: 'module.registrations.not_stock_first',
  EINSCRIPTIONCLOSED: 'module.registrations.closed_meanwhile',
  EREQUESTCLOSED: 'module.registrations.send_error',
  // The next try creates the requests again.
  EREQUESTNOTEXISTS: 'module.registrations.send_error',
  unanswered: unansweredKey,
  default: 'module.registrations.send_error',
};

/** The family cannot look up whether the club has accepted or rejected what it reviewed. */
export const reviewedKey = 'module.registrations.already_reviewed';
export const arrivalOf = (isReviewed: boolean): Outcome =>
  isReviewed
    ? { type: 'warning', mensaje: reviewedKey }
    : { type: 'success', mensaje: 'module.registrations.success_registration_message' };

/** What the clocks of the device and of the platform may differ by, in milliseconds. */
const clockError = 60_000;

/** Returns the requests in the order of the registrations, because purchases are matched to them by position. */
function idsFor(
  { inscriptionIds }: RequestCreation,
  requests: readonly { id: Id; inscriptionId: Id }[],
): Id[] | undefined {
  const ids = inscriptionIds.flatMap((id) => requests.find(({ inscriptionId }) => inscriptionId === id)?.id ?? []);
  return ids.length === inscriptionIds.length ? ids : undefined;
}

/** Sends sign-ups, each in two calls: the first creates the requests, the second fills them. */
@Injectable({ providedIn: 'root' })
export class SignUpSender {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly running = inject(RunningSignUp);

  /** The tries that have been sent and may still arrive, oldest first. */
  private underWay: readonly SignUpTry[] = [];
  /** What the open forms are for. The page alert tells how all other tries end. */
  private readonly shown = new Set<string>();

  constructor() {
    this.running.corrected.subscribe((former) => this.withdraw(former));
  }

  /** Returns the latest try that is under way for a person, also if the page that began it has been left. */
  latestFor(person: Applicant, inscriptions: readonly Id[]): SignUpTry | undefined {
    const purpose = purposeOf(this.running.record(), person, inscriptions);
    return this.underWay.findLast((attempt) => attempt.purpose === purpose);
  }

  /** Call it while a form shows how the tries for a person end. Returns the function that ends this. */
  show(person: Applicant, inscriptions: readonly Id[]): () => void {
    const purpose = purposeOf(this.running.record(), person, inscriptions);
    this.shown.add(purpose);
    return () => this.shown.delete(purpose);
  }

  begin(signUp: SignUp): SignUpTry {
    const { person, inscriptions, tutorOwnerId } = signUp;
    const creation: RequestCreation = {
      ...(hasAccount(person) ? { userId: person.id! } : { userData: person.userData ?? {} }),
      inscriptionIds: inscriptions,
      ...(tutorOwnerId && { tutorOwnerId }),
    };
    const ledger = new RequestLedger(this.running, person, inscriptions, JSON.stringify(creation));
    return new SignUpTry(signUp, purposeOf(this.running.record(), person, inscriptions), ledger);
  }

  /** Creates the requests, unless an earlier try has done so. Returns whether they exist. */
  async createRequests(attempt: SignUpTry): Promise<boolean> {
    try {
      return !!(await attempt.ledger.replace(undefined, this.create));
    } catch (error) {
      this.fail(attempt, error);
      return false;
    }
  }

  /** Sends the answers, whatever page is open by the time they arrive. */
  async send(attempt: SignUpTry, purchases: Purchase[]): Promise<void> {
    // The page may be gone before the response comes.
    this.running.updateProgress(attempt.signUp.person, { isUnanswered: true });
    const begun = this.running.record();
    this.underWay = [...this.underWay, attempt];
    attempt.state.set('sending');
    const sending = new Action(this.injector).start(() => this.fill(attempt, purchases));
    sending.slowed.subscribe(() => attempt.state.update((state) => (state === 'sending' ? 'slow' : state)));
    const isReviewed = await sending.ended;
    if (sending.state() === 'done') this.endInArrival(attempt, begun, !!isReviewed);
    else this.endInFailure(attempt, begun, sending.error);
  }

  /** What was sent with data that have been corrected since must neither arrive any more nor end the sign-up. */
  private withdraw(former: Applicant): void {
    const purpose = purposeOf(this.running.record(), former, this.running.record().inscriptions);
    const tries = this.underWay.filter((attempt) => attempt.purpose === purpose);
    this.underWay = this.underWay.filter((other) => !tries.includes(other));
    for (const outdated of tries) {
      outdated.state.set('overtaken');
      outdated.cancel.abort();
    }
  }

  private endInArrival(attempt: SignUpTry, begun: SignUpRecord, isReviewed: boolean): void {
    // By now, the user may have begun the next sign-up.
    if (attempt.state() === 'overtaken') return;
    const tries = this.underWay.filter(({ purpose }) => purpose === attempt.purpose);
    // Only the latest answers may still arrive. Older ones would bring back what has been corrected since.
    for (const outdated of tries.slice(0, -1)) outdated.cancel.abort();
    for (const other of tries) other.state.set(other === attempt ? 'arrived' : 'overtaken');
    this.underWay = this.underWay.filter((other) => !tries.includes(other));
    this.running.noteSent(begun, attempt.signUp, isReviewed);
    this.tell(attempt, arrivalOf(isReviewed));
  }

  private endInFailure(attempt: SignUpTry, begun: SignUpRecord, error: unknown): void {
    if (attempt.state() === 'overtaken') return;
    const tries = this.underWay.filter(({ purpose }) => purpose === attempt.purpose);
    this.underWay = this.underWay.filter((other) => other !== attempt);
    const mayArrive = isUnanswered(error) || tries.length > 1;
    if (this.running.isRunning(begun)) this.running.updateProgress(attempt.signUp.person, { isUnanswered: mayArrive });
    this.fail(attempt, error, attempt === tries.at(-1));
  }

  private fail(attempt: SignUpTry, error: unknown, isLatest = true): void {
    attempt.error = error;
    attempt.state.set('failed');
    if (isLatest) this.tell(attempt, { type: 'danger', mensaje: errorKey(error, sendErrors) });
  }

  /** Tells in the page alert how a try has ended, unless a form does. */
  private tell({ purpose }: SignUpTry, outcome: Outcome): void {
    if (!this.shown.has(purpose)) showOutcome(this.injector, outcome);
  }

  /**
   * Fills the requests, which an earlier try may have done before, and returns whether the office has reviewed that one
   * already. New requests take the place of those that it has deleted, or rejected while they were empty.
   */
  private async fill(attempt: SignUpTry, purchases: Purchase[]): Promise<boolean> {
    const token = this.authService.getToken();
    const { ledger } = attempt;
    const bought = purchases.flatMap(({ prices = [] }) => prices.map(({ priceId }) => priceId));
    for (let mayReplace = true; ; mayReplace = false) {
      const requests = ledger.take(bought);
      try {
        await this.sendAnswers(attempt, requests.ids, purchases);
        return false;
      } catch (error) {
        const status = errorStatus(error);
        // A platform that has failed may have stored the answers all the same.
        if (status < 400 || status >= 500) throw error;
        const mayBeFilled = ledger.release(requests);
        const [isClosed, isMissing] = [errorCode(error) === 'EREQUESTCLOSED', status === 404];
        if (isClosed && mayBeFilled) return true;
        if (!mayReplace || !(isClosed || isMissing)) throw error;
        // The requests of another session are missing, too.
        if (isMissing) await this.checkSession(token);
        // The office may have deleted only some of them, and still see what the others hold.
        if (isMissing && mayBeFilled && requests.ids.length > 1) return true;
        // Once another try has arrived, whatever is filled besides signs the person up twice.
        const isOvertaken = () => attempt.state() === 'overtaken';
        if (isOvertaken() || !(await ledger.replace(requests, this.create)) || isOvertaken()) throw error;
      }
    }
  }

  private async sendAnswers({ signUp, cancel, sentPart }: SignUpTry, ids: Id[], purchases: Purchase[]): Promise<void> {
    const inscriptionData = { ...signUp.answers, inscriptionRequestIds: ids };
    const body = { inscriptionData, purchaseData: { purchases, forInscription: true } } as const;
    const response = this.apiInscriptionsService.sendInscription(body, (part) => sentPart.set(part));
    await firstValueFrom(response.pipe(takeUntil(fromEvent(cancel.signal, 'abort'))));
  }

  /** Throws if the session with this token is no longer valid. */
  private async checkSession(token?: string): Promise<void> {
    if (this.authService.getToken() !== token) throw new Error('The session has changed');
    if (token) await this.apiAuthService.askPermissions(this.clubsService.getClubId(), this.authService.getId());
  }

  /** Creates requests, unless an earlier creation has done so whose response was lost. */
  private readonly create = async (body: string, lostSince?: number): Promise<Id[]> => {
    const creation: RequestCreation = JSON.parse(body);
    const made = lostSince && idsFor(creation, await this.findUnfilled(creation, lostSince));
    if (made) return made;
    const created = await firstValueFrom(this.apiInscriptionsService.createInscriptionsRequest(creation));
    const ids = idsFor(creation, created);
    if (!ids) throw new Error('A registration got no request');
    return ids;
  };

  /** Returns the latest first. The platform only lists the requests of people who have an account. */
  private async findUnfilled(creation: RequestCreation, since: number): Promise<InscriptionRequestRecord[]> {
    if (!('userId' in creation)) return [];
    const found = this.apiInscriptionsService.getAllRequestsOfUser(creation.userId);
    // One empty request too many harms less than a sign-up that cannot be sent.
    const { inscriptions } = await firstValueFrom(found).catch(() => ({ inscriptions: [] }));
    return (inscriptions ?? [])
      .flatMap(({ inscriptionRequest }) => inscriptionRequest)
      .filter(({ status, createdAt }) => status === 1 && Date.parse(createdAt) > since - clockError)
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt));
  }
}
