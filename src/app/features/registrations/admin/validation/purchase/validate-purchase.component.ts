/*
 * Turns the chosen purchases into movements, lets the office review them, and sends them together
 * with the validation. The purchase desk holds the lines: loading fills it, and sending reads it
 * again after the prices have been compared with fresh ones. Confirming first checks that no line
 * lacks a section or a registration, then runs the send, which asks about price changes, the card
 * charge and changes of the payer before anything goes out. The response ends the record with a
 * success, or with a list of card errors.
 */
import { Component, computed, DestroyRef, effect, inject, Injector, resource, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiStoreService } from '@communications/api-store.service';
import { outcomeAt, Refused } from '@core/requests/api-error';
import { fullNameOf } from '@core/people';
import { beforeSave } from '@core/requests/before-save';
import type { Money } from '@core/records';
import { AccountingLabelCell } from '@features/accounting/shared/accounting-label-cell.component';
import { cardErrorLabel } from '@features/accounting/shared/card-error';
import { GlobalVars } from '@globals/globals.variable';
import { confirmChanges } from '@shared/dialogs/confirm-changes';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showOutcome } from '@shared/feedback/attempt';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { submission } from '@shared/forms/submission';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { chargedTo } from '../../../payment/payer-data.service';
import { injectDecisionReader } from '../request-order';
import { ValidationEnd } from '../end/validation-end.service';
import { ClubUsers } from '../people/club-users.service';
import { LastLookComponent } from '../summary/last-look.component';
import { ValidationRecord } from '../validation-record';
import { PurchaseDesk } from './purchase-desk.service';
import { buildData, chargedNow, createDbTransactions, lacksRegistration, lacksSection, withId } from './purchase-lines';
import type { Books } from './purchase-lines';
import { PurchaseTableComponent } from './purchase-table.component';

/**
 * A function, so that each component gets a configuration of its own. The first three columns read
 * fields of the movement, and the last one reads the label that `send` adds to it.
 */
const errorsTable = (): TableConfigPrototype => ({
  title: 'transactions',
  paginator: { size: 20, paginatorType: 'vertical' },
  columns: {
    concept: { title: 'concept', type: 'text', filter: true },
    value: { title: 'value', type: 'money' },
    date: { ...dateColumn('date'), timezone: true },
    error: { title: 'errorUserAccounting', type: 'custom', role: 'line', renderComponent: AccountingLabelCell },
  },
});

/**
 * Shared by the error that `confirm` sets in advance and by the messages it gives to `run`, so
 * both are the same value.
 */
const unanswered = outcomeAt('/admin/registrations/requests');

/** The last step of a validation: the chosen prices become movements, which are reviewed and sent with it. */
@Component({
  selector: 'app-registration-id-validate-purchase',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    LastLookComponent,
    LoadStateComponent,
    MatButton,
    MatSlideToggle,
    PurchaseTableComponent,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  providers: [PurchaseDesk],
  templateUrl: './validate-purchase.component.html',
  styleUrl: '../../../requests/request-part.scss',
})
export class RegistrationIdValidatePurchaseComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly record = inject(ValidationRecord);
  private readonly end = inject(ValidationEnd);
  private readonly users = inject(ClubUsers);
  /**
   * Calls `inject` inside, so it must be created here in a field initializer. Calling it later,
   * from `send`, would throw.
   */
  private readonly isDecided = injectDecisionReader();
  /**
   * Provided by this component, so the lines and their edits live exactly as long as this step
   * does.
   */
  protected readonly desk = inject(PurchaseDesk);
  protected readonly lastLook = viewChild(LastLookComponent);

  /**
   * Runs again when the purchases change, and waits as long as they are undefined. Its value only
   * says that loading is done, for the lines themselves are kept in the desk.
   */
  protected readonly loaded = resource({
    params: this.record.purchases,
    loader: async ({ params: purchases, abortSignal }) => {
      const books = await this.loadBooks();
      // The books may arrive after the purchases have changed again. Without this stop, the older
      // load could overwrite the lines of the newer one.
      abortSignal.throwIfAborted();
      this.desk.load(buildData(this.record.request()!, purchases, books), books);
      return true;
    },
  });
  protected readonly total = computed(() => this.globalVars.getFormattedStringMoney(this.desk.total()));

  protected readonly sending = submission();
  protected readonly isSendingStripe = signal(false);
  protected readonly outcome = signal<{ type: 'success' | 'warning'; mensaje: string } | null>(null);
  protected readonly cardErrors = signal<object[]>([]);
  protected readonly errorsTable = errorsTable();
  /** How many sends have had no response yet. Each may still be carried out. */
  private openSends = 0;

  constructor() {
    // What a changed line lacked may be there now.
    effect(() => {
      // Read only to make the effect depend on the lines, so that each change of them clears the
      // message below.
      this.desk.lines();
      this.sending.error.set('');
    });
  }

  /**
   * The checks go from what can be mended here to what cannot: missing sections are asked for in a
   * dialog, a missing registration only gives a message.
   */
  protected async confirm(): Promise<void> {
    if (this.sending.busy()) return;
    if (this.desk.lines().some(lacksSection)) {
      // The dialog gives sections to the registrations' own lines, but the grouped view shows and
      // sends copies. Here the office must edit the line itself.
      if (this.desk.grouped()) return this.sending.error.set('module.registrations.must_select_section');
      if (!(await this.desk.askForSections())) return;
    }
    if (this.desk.lines().some(lacksRegistration))
      return this.sending.error.set('module.registrations.must_select_inscription');
    // `send` finds out by itself whether a lost one was carried out. One that still runs makes `run` ask first.
    this.sending.error.set(this.openSends ? unanswered : '');
    // A request that is not found and one that is closed get the same message, as both mean that
    // there is nothing left to validate.
    await this.sending.run(() => this.send(), {
      404: 'module.registrations.already_validated',
      EREQUESTCLOSED: 'module.registrations.already_validated',
      default: 'module.registrations.send_error',
      unanswered,
    });
    this.isSendingStripe.set(false);
  }

  /**
   * The order matters: the prices may replace the lines, so the movements and the charge are
   * worked out after them. Returns false if the office declines the charge or there is no
   * registration data to send. Up to the request itself, each stop leaves the validation unsent.
   */
  private async send(): Promise<boolean | void> {
    // A colleague may have decided, and an earlier send may have been carried out although its response was lost.
    if (await this.isDecided(this.record.request()!.id))
      return this.endWith('warning', 'module.registrations.already_validated');
    await this.agreeOnPrices();
    const transactions = createDbTransactions(this.desk.lines());
    const charged = chargedNow(transactions);
    // With nothing to charge now, no question is asked.
    if (charged && !(await this.confirmCharge(charged))) return false;
    const inscriptionData = await this.record.bodyNow();
    if (!inscriptionData) return false;
    // The result is not used, so only a rejected promise keeps the request below from being sent.
    await confirmChanges(this.injector, await this.record.payerChanges(inscriptionData));

    const { id: requestIds, inscriptionIds, forTeam } = this.record.request()!;
    const body = {
      inscriptionData,
      purchaseData: { transactions },
      purchaseContent: { purchases: this.record.purchases() ?? [] },
    };
    this.isSendingStripe.set(charged > 0);
    // Goes up before the request and down once it has answered or failed. If `run` is over before
    // that, the count is still 1 at the next click, and `confirm` sets the message for an
    // unanswered send.
    this.openSends++;
    const { user, errors } = await firstValueFrom(
      this.apiInscriptionsService.sendInscriptionValidationShop(body, inscriptionIds, requestIds),
    ).finally(() => this.openSends--);
    // Card errors come in a successful response, so they are handled here and not by the messages
    // of `run`. The validation ends all the same, with the failed movements listed.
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
    this.endWith('success', mensaje);
    return this.end.start(user?.id ?? null, forTeam, mensaje);
  }

  /**
   * If the component is gone by the time the response arrives, its signals have no view left, so
   * the outcome is shown from outside and the record is not marked as ended.
   */
  private endWith(type: 'success' | 'warning', mensaje: string): void {
    if (this.destroyRef.destroyed) return showOutcome(this.injector, { type, mensaje });
    this.outcome.set({ type, mensaje });
    this.record.ended.set({});
  }

  /** The club may have changed its prices since the office saw them. */
  private async agreeOnPrices(): Promise<void> {
    const books = await beforeSave(this.loadBooks());
    // Must be read before `follow`, which puts the new prices into the desk. Afterwards the former
    // totals could not be compared.
    const shown = this.desk.lines();
    // False means that the payments themselves differ, not just their amounts. Throwing ends the
    // send, since the methods must be chosen again.
    if (!this.desk.follow(buildData(this.record.request()!, this.record.purchases()!, books), books))
      throw new Refused('module.registrations.payment.prices_changed');
    const money = (amount: Money) => this.globalVars.getFormattedStringMoney(amount);
    // Pairs the lines by id. A line of 20 that now costs 25 is listed as 20 and 25, and one that
    // is no longer there as 20 and 0.
    const changes = shown.map(({ id, concept, total }) => ({
      label: concept,
      before: money(total),
      now: money(withId(this.desk.lines(), id)?.total ?? 0),
    }));
    await confirmChanges(this.injector, changes);
  }

  private payerName(): string {
    const { userId } = this.record.payer();
    const { userData, tutorData } = this.record.request()!;
    // The chosen payer comes first, then the tutor marked as owner, and the applicant if neither
    // is found.
    return fullNameOf(this.users.find(userId) ?? tutorData.find(({ owner }) => owner)?.userData ?? userData);
  }

  private confirmCharge(amount: Money): Promise<boolean> {
    const showData = { userName: this.payerName(), value: this.globalVars.getFormattedStringMoney(amount) };
    const [{ text: subject }] = chargedTo(['STR'], this.record.paymentInfo());
    return openConfirmDialog(this.injector, { type: 'stripe-purchase', showData, subject });
  }

  private async loadBooks(): Promise<Books> {
    // Drops the empty ids. If none is left, the store is not asked and the list of products is
    // empty.
    const productIds = this.record.request()!.productIds.flatMap((id) => id ?? []);
    // All reads run at the same time, and one that fails makes the whole load fail.
    const [methods, savings, products, taxes, sections] = await Promise.all([
      firstValueFrom(this.apiPaymentService.getPaymentConfig()),
      firstValueFrom(this.apiAccountingService.getAllSavings()),
      productIds.length ? firstValueFrom(this.apiStoreService.getSomeProduct(productIds)) : [],
      firstValueFrom(this.apiAccountingService.getAllTaxes()),
      firstValueFrom(this.apiSectionsService.getAllSections()),
    ]);
    return { methods, savings, products, taxes, sections };
  }
}
