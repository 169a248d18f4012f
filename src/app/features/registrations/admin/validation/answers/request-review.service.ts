import { inject, Injectable, Injector } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, MergedInscriptionData, PayerData, ValidationBody, ValidationResult } from '@core/records';
import { AppService } from '@core/services/app.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { RECORD_TAB } from '@layout/table-tabs/record-tab';
import { showFailure, showOutcome, showSuccess } from '@shared/feedback/attempt';
import type { Outcome } from '@shared/feedback/attempt';
import { rejectPending } from '../../../requests/reject-pending';
import { readValidationChoice } from '../validation-choice';
import type { ValidationChoice } from '../validation-choice';
import type {} from '../../../sign-up-events';

export const requestIdsOf = ({ id }: MergedInscriptionData): Id[] => [id ?? []].flat();
export const inscriptionIdsOf = ({ inscriptionIds, inscriptionId }: MergedInscriptionData): Id[] =>
  inscriptionIds ?? (inscriptionId ? [inscriptionId] : []);

/** Returns the payment data that came with a request, as far as its form does not ask for them. */
export function paymentBeside(form: PayerData, { data }: MergedInscriptionData): PayerData {
  const { UserPaymentData, UserPaymentInfo } = (data ?? {}) as PayerData;
  return {
    ...(UserPaymentData && !form.UserPaymentData?.IBAN && { UserPaymentData }),
    ...(UserPaymentInfo && { UserPaymentInfo }),
  };
}

/** What the office does with a request once its form is filled: validate it, and reject the others of its order. */
@Injectable()
export class RequestReview {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly appService = inject(AppService);
  private readonly requestsService = inject(RegistrationsRequestsService);
  private readonly route = inject(ActivatedRoute);
  private readonly injector = inject(Injector);
  private readonly tab = inject(RECORD_TAB, { optional: true });

  /** The decisions of the stepper on who the applicant and the tutors are. */
  identities(): ValidationResult {
    return { tutorData: [], ...this.appService.getData<Partial<ValidationResult>>() };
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
    const rejections = this.rejected().map((request) => rejectPending(this.injector, request));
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
