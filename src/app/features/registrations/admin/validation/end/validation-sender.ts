/*
 * Takes a validation from the last click to the platform's answer. `confirm` runs `send` inside
 * the submission of the step that calls it, and `send` goes through the checks, the purchases, the
 * consent to a charge and the body in that order, so that whatever can stop it does so before
 * `write`. A decision ends up in `outcome`, or in `showOutcome` once the page is gone.
 * `ValidationEnd` then deals with the team and the requests that were left out.
 */
import { DestroyRef, inject, Injectable, Injector, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Money, ValidationBody } from '@core/records';
import { outcomeAt } from '@core/requests/api-error';
import { cardErrorLabel } from '@features/accounting/shared/card-error';
import { GlobalVars } from '@globals/globals.variable';
import { confirmChanges } from '@shared/dialogs/confirm-changes';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { showOutcome } from '@shared/feedback/attempt';
import type { Submission } from '@shared/forms/submission';
import { chargedTo } from '../../../payment/payer-data.service';
import { chargedNow, createDbTransactions } from '../payment/purchase-lines';
import { ValidationMoney } from '../payment/validation-money';
import { injectDecisionReader } from '../request-order';
import { ValidationRecord } from '../validation-record';
import { ValidationEnd } from './validation-end.service';

export const sendErrors = {
  404: 'module.registrations.already_validated',
  EREQUESTCLOSED: 'module.registrations.already_validated',
  default: 'module.registrations.send_error',
  unanswered: outcomeAt('/admin/registrations/requests'),
};

/** Checks, asks, sends and ends a validation, from whichever step is its last. */
@Injectable()
export class ValidationSender {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly end = inject(ValidationEnd);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly isDecided = injectDecisionReader();
  private readonly money = inject(ValidationMoney);
  private readonly record = inject(ValidationRecord);

  /** Once there is one, the platform has decided on the requests, and no step can change them. */
  readonly outcome = signal<{ type: 'success' | 'warning'; mensaje: string } | null>(null);
  /**
   * The transactions whose payment failed, each with its `error` replaced by a label that can be
   * shown.
   */
  readonly cardErrors = signal<object[]>([]);
  /**
   * True only from the write of a charge above zero until `run` has ended, so the checks and the
   * question before it do not count.
   */
  readonly isCharging = signal(false);
  /** How many sends have had no response yet. Each may still be carried out. */
  private openSends = 0;

  async confirm(sending: Submission): Promise<void> {
    if (sending.busy()) return;
    // `send` finds out by itself whether a lost one was carried out. One that still runs makes `run` ask first.
    sending.error.set(this.openSends ? sendErrors.unanswered : '');
    await sending.run(() => this.send(), sendErrors);
    this.isCharging.set(false);
  }

  /**
   * Returns false when it stops before `write`, with no outcome set, so the office can try again.
   * Otherwise an outcome has been set by the time it returns.
   */
  private async send(): Promise<boolean | void> {
    const { money, record } = this;
    const { id, forTeam } = record.request()!;
    // A colleague may have decided, and an earlier send may have been carried out although its response was lost.
    if (await this.isDecided(id)) return this.endWith('warning', 'module.registrations.already_validated');
    const hasPurchases = record.hasPurchases();
    // The lines are completed only if the purchase is still offered, and they are read only
    // afterwards, so the transactions hold them as `completeLines` left them.
    if (hasPurchases && !((await money.isStillOffered()) && (await money.completeLines()))) return false;
    const transactions = hasPurchases ? createDbTransactions(money.lines()) : [];
    const charged = chargedNow(transactions);
    // With nothing to charge now, `charged` is 0 and the office is not asked.
    if (charged && !(await this.confirmCharge(charged))) return false;
    const inscriptionData = await record.bodyNow();
    if (!inscriptionData) return false;
    if (hasPurchases) await confirmChanges(this.injector, await money.payerChanges(inscriptionData));

    this.isCharging.set(charged > 0);
    // Counted down when the response or the failure arrives, and not when the caller stops
    // waiting. Until then, another `confirm` starts with the unanswered message.
    this.openSends++;
    const { user, errors } = await this.write(inscriptionData, transactions).finally(() => this.openSends--);
    // Failed cards do not take the decision back: the outcome is a warning, the requests that were
    // left out are still rejected, and the team dialog is skipped.
    if (errors?.length) {
      this.cardErrors.set(
        errors.map(({ transaction, error }) => ({ ...transaction, error: cardErrorLabel(error.code) })),
      );
      this.endWith('warning', 'module.registrations.error_validating_stripe');
      return void this.end.rejectOthers();
    }
    const mensaje = charged
      ? 'module.registrations.success_validating_stripe'
      : 'module.registrations.success_validating';
    // Set before `start`, which may wait for the team dialog, so the steps already know that the
    // decision is taken.
    this.endWith('success', mensaje);
    return this.end.start(user?.id ?? null, forTeam, mensaje);
  }

  /**
   * Sends to one of two endpoints and gives both answers the same shape. Without purchases there
   * are no transactions that could fail, so `errors` is undefined there.
   */
  private write(inscriptionData: ValidationBody, transactions: ReturnType<typeof createDbTransactions>) {
    const { id, inscriptionIds } = this.record.request()!;
    const api = this.apiInscriptionsService;
    if (!this.record.hasPurchases())
      return firstValueFrom(api.sendInscriptionValidationMulti(inscriptionData, inscriptionIds, id)).then(
        ({ user }) => ({ user, errors: undefined }),
      );
    const purchaseContent = { purchases: this.money.purchases() };
    const body = { inscriptionData, purchaseData: { transactions }, purchaseContent };
    return firstValueFrom(api.sendInscriptionValidationShop(body, inscriptionIds, id));
  }

  /**
   * A destroyed page no longer renders the signal, so the message goes through `showOutcome`
   * instead.
   */
  private endWith(type: 'success' | 'warning', mensaje: string): void {
    if (this.destroyRef.destroyed) return showOutcome(this.injector, { type, mensaje });
    this.outcome.set({ type, mensaje });
  }

  private confirmCharge(amount: Money): Promise<boolean> {
    const showData = { userName: this.record.payerName(), value: this.globalVars.getFormattedStringMoney(amount) };
    const [{ text: subject }] = chargedTo(['STR'], this.money.payer());
    return openConfirmDialog(this.injector, { type: 'stripe-purchase', showData, subject });
  }
}
