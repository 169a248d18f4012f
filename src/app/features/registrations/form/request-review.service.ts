import { DestroyRef, inject, Injectable, Injector } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type {
  Answers,
  FormAnswers,
  Id,
  MergedInscriptionData,
  PayerData,
  ValidationBody,
  ValidationResult,
} from '@core/records';
import { AppService } from '@core/services/app.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { RECORD_TAB } from '@layout/table-tabs/record-tab';
import { showFailure, showOutcome, showSuccess } from '@shared/feedback/attempt';
import type { Outcome } from '@shared/feedback/attempt';
import { withChanges } from '@shared/forms/changes';
import { beforeSave } from '@core/requests/before-save';
import { readValidationChoice } from '../requests/validation-choice';
import type { ValidationChoice } from '../requests/validation-choice';
import { isRecord } from '../schema/form-model';
import type {} from '../sign-up-events';
import { withChosenPayment } from './known-data.service';
import type { PaymentDifference } from './known-data.service';

export const requestIdsOf = ({ id }: MergedInscriptionData): Id[] => [id ?? []].flat();
export const inscriptionIdsOf = ({ inscriptionIds, inscriptionId }: MergedInscriptionData): Id[] =>
  inscriptionIds ?? (inscriptionId ? [inscriptionId] : []);

/** Answers lie in sections, where each counts for itself. */
function withChangedAnswers(present: Answers | null | undefined, before: Answers, after: Answers): Answers {
  const sections = Object.entries(after).flatMap(([name, answers]) =>
    isRecord(answers) ? [[name, withChanges(recordIn(present, name), recordIn(before, name), answers)]] : [],
  );
  return { ...withChanges(present ?? {}, before, after), ...Object.fromEntries(sections) };
}

function recordIn(answers: Answers | null | undefined, name: string): Answers {
  const section = answers?.[name];
  return isRecord(section) ? section : {};
}

/** Returns the payment data that came with a request, as far as its form does not ask for them. */
export function paymentBeside(form: PayerData, { data }: MergedInscriptionData): PayerData {
  const { UserPaymentData, UserPaymentInfo } = (data ?? {}) as PayerData;
  return {
    ...(UserPaymentData && !form.UserPaymentData?.IBAN && { UserPaymentData }),
    ...(UserPaymentInfo && { UserPaymentInfo }),
  };
}

/** What the office does with the form of a stored request: save its answers, or validate it. */
@Injectable()
export class RequestReview {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly appService = inject(AppService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly requestsService = inject(RegistrationsRequestsService);
  private readonly route = inject(ActivatedRoute);
  private readonly injector = inject(Injector);
  private readonly tab = inject(RECORD_TAB, { optional: true });

  /** The answers with which the form was opened. */
  opened: FormAnswers = { zaldekForm: {}, playerForm: {}, auxForm: {} };

  /** The platform replaces all answers, of which somebody else may have corrected some meanwhile. */
  async save(request: MergedInscriptionData, answers: FormAnswers): Promise<void> {
    const held = this.requestsService.getData();
    const [ids, inscriptionIds] = [requestIdsOf(request), inscriptionIdsOf(request)];
    const present = await beforeSave(this.apiInscriptionsService.getInscriptionData(ids));
    const zaldekForm = withChangedAnswers(present.data, this.opened.zaldekForm, answers.zaldekForm);
    const playerForm = withChangedAnswers(present.playerData, this.opened.playerForm, answers.playerForm);
    const auxForm = withChangedAnswers(present.auxForm, this.opened.auxForm, answers.auxForm);
    const body = { zaldekForm, playerForm, auxForm };
    await firstValueFrom(this.apiInscriptionsService.editInscriptionRequest(ids, inscriptionIds, body));
    if (held) Object.assign(held, { data: zaldekForm, auxForm, playerData: playerForm });
    // After a change of tab, the event would close the form of somebody else's request, with what was typed there.
    if (!this.destroyRef.destroyed) this.appService.broadcast('realoadIreq', null);
  }

  /** The decisions of the stepper on who the applicant and the tutors are. */
  identities(): ValidationResult {
    return { tutorData: [], ...this.appService.getData<Partial<ValidationResult>>() };
  }

  /** Returns what a validation stores. Sports data are not part of it. */
  validationBody(
    { zaldekForm, auxForm }: Pick<FormAnswers, 'zaldekForm' | 'auxForm'>,
    payments: readonly PaymentDifference[],
  ): ValidationBody {
    return withChosenPayment({ ...this.identities(), zaldekForm, auxForm }, payments);
  }

  /** Returns the id of the user whom the request has become. */
  async validate(request: MergedInscriptionData, body: ValidationBody): Promise<Id | null> {
    const sent = this.apiInscriptionsService.sendInscriptionValidationMulti(
      body,
      inscriptionIdsOf(request),
      requestIdsOf(request),
    );
    return (await firstValueFrom(sent)).user?.id ?? null;
  }

  /** Rejects the requests that were left out of the validation, and closes the tab. */
  async finish(
    outcome: Outcome = { type: 'success', mensaje: 'module.registrations.success_validating' },
  ): Promise<void> {
    if (!(await this.rejectOthers())) return;
    showOutcome(this.injector, outcome);
    this.closeTab();
  }

  /** Returns whether all of them are rejected, which the page alert tells too. */
  async rejectOthers(): Promise<boolean> {
    const rejections = this.rejected().map(({ inscriptionId, id }) =>
      firstValueFrom(this.apiInscriptionsService.rejectInscriptionRequest(inscriptionId, id)),
    );
    const hasFailed = (await Promise.allSettled(rejections)).some(({ status }) => status === 'rejected');
    if (hasFailed) showFailure(this.injector, 'module.registrations.rejection_failed');
    else if (rejections.length === 1) showSuccess(this.injector, 'module.registrations.inscription_remove_success');
    else if (rejections.length) showSuccess(this.injector);
    return !hasFailed;
  }

  closeTab(): void {
    // After a change of tab, the current position is another request's.
    this.appService.broadcast('deleteTab', this.tab?.id ?? this.requestsService.getActualPos());
  }

  private rejected(): ValidationChoice['rejected'] {
    const route = this.route.snapshot.pathFromRoot.findLast(({ params }) => params['inscriptions']);
    return readValidationChoice(route?.params['inscriptions']).rejected;
  }
}
