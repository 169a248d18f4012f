import { computed, inject, Injectable, Injector, signal } from '@angular/core';
import { firstValueFrom, Subject } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import type { CardRecord } from '@communications/api-payment.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { BankAccount } from '@communications/api-users.service';
import { plainAccount, plainIban } from '@core/iban';
import { methodOf } from '@core/payment-methods';
import type { PaymentMethodCode } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import type { ChangedMeanwhile } from '@shared/dialogs/confirm-changes';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { isSame } from '@shared/forms/changes';
import { unlessMissing } from './unless-missing';
import { payerChanges, PayerDataReader, withAccount } from './payer-data.service';
import type { PaymentMethodChoice, PriceOptionChoice } from './payment-choices';
import type { PayerSource, PaymentInfo } from './payment-task';

const accountOf = ({ owner, ownerIdentificationDocument, iban }: PaymentInfo): BankAccount => ({
  owner: owner ?? '',
  ownerIdentificationDocument: ownerIdentificationDocument ?? '',
  iban: plainIban(iban),
});

const codeOf = (payment: PriceOptionChoice) => payment.method()?.code;
/** What costs nothing is paid with any method. */
const isFree = (payment: PriceOptionChoice) => payment.charge?.total === 0;
/** The gateway asks for its cards on a page of its own. */
const hasForm = (code?: PaymentMethodCode) => ['account', 'card'].includes(methodOf(code).payerData ?? '');

/** The payer of one payment step: their bank account and cards, and the forms that change them. */
@Injectable()
export class Payer {
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubsService = inject(ClubsService);
  private readonly reader = inject(PayerDataReader);
  private readonly injector = inject(Injector);

  readonly info = signal<PaymentInfo>({});
  /** The account that the club had when it was read last. */
  private stored?: BankAccount;
  /** Emits a method whose open form should show what is still missing. */
  readonly reminders = new Subject<PaymentMethodCode>();

  private source: PayerSource = { isOwner: false };
  /** The payments that show a form in place of the stored data; at most one per method. */
  private readonly editing = signal<readonly PriceOptionChoice[]>([]);
  /** The step can only end once a form for the payer's data is saved or closed. */
  readonly hasOpenForm = computed(() => this.editing().some((payment) => hasForm(codeOf(payment))));

  async load(source: PayerSource, abortSignal?: AbortSignal): Promise<void> {
    const { userId, sent, unsent, typed } = source;
    const [stored, cards] = await Promise.all([
      userId ? this.reader.storedInfo(userId) : unsent,
      userId || !unsent ? this.reader.sentCards(sent ?? {}) : undefined,
    ]);
    abortSignal?.throwIfAborted();
    this.source = source;
    this.stored = stored && accountOf(stored);
    const info = { ...stored, ...cards, iban: plainIban(stored?.iban) || undefined };
    this.info.set([unsent ? undefined : sent?.UserPaymentData, typed].reduce(withAccount, info));
  }

  /** A bank account can only be charged with its holder's name. */
  hasData(code?: PaymentMethodCode): boolean {
    const { iban, owner, card, hasToken, isHidden } = this.info();
    const { payerData } = methodOf(code);
    return !payerData || isHidden || { account: !!iban && !!owner, card: !!card, token: !!hasToken }[payerData];
  }

  isEditing(payment: PriceOptionChoice): boolean {
    return this.editing().includes(payment);
  }

  /** Whether a payment has a method, and that method all the data it needs. */
  isReady(payment: PriceOptionChoice): boolean {
    const code = codeOf(payment);
    return !!code && (isFree(payment) || !hasForm(code) || (this.hasData(code) && !this.isEditing(payment)));
  }

  /** Chooses a method and asks for its missing data. One saved account or card serves every payment. */
  async select(payment: PriceOptionChoice, method: PaymentMethodChoice): Promise<void> {
    this.cancelEdit(payment);
    payment.method.set(method);
    if (isFree(payment) || this.hasData(method.code)) return;
    const isAskedFor = hasForm(method.code) && this.editing().some((other) => codeOf(other) === method.code);
    if (isAskedFor) this.reminders.next(method.code);
    else await this.edit(payment);
  }

  /** New data also serve the payer's pending movements, so those are shown first. */
  async edit(payment: PriceOptionChoice): Promise<void> {
    const code = codeOf(payment)!;
    const { userId, isOwner } = this.source;
    if (userId && (isOwner || code === 'RDS' || this.hasData(code))) {
      const question = { type: 'modify_payment_warning', paymentMethod: { code }, userId } as const;
      if (!(await openConfirmDialog(this.injector, question, 'modal-lg'))) return;
    }
    this.editing.update((open) => [...open.filter((other) => codeOf(other) !== code), payment]);
  }

  cancelEdit(payment: PriceOptionChoice): void {
    this.editing.update((open) => open.filter((other) => other !== payment));
  }

  closeAllForms(): void {
    this.editing.set([]);
  }

  /** Returns the account on screen, or the one that somebody else has stored since. */
  async account(): Promise<BankAccount> {
    const { userId } = this.source;
    const stored = userId && accountOf((await unlessMissing(this.apiUsersService.getIBAN(userId))) ?? {});
    if (stored && !isSame(stored, this.stored)) {
      this.stored = stored;
      this.info.update((info) => ({ ...info, ...stored }));
    }
    return accountOf(this.info());
  }

  /** Says if somebody has stored another account or card meanwhile, which these payments would be charged to. */
  async changes(payments: readonly PriceOptionChoice[]): Promise<ChangedMeanwhile[]> {
    const { typed, userId } = this.source;
    const [shown, methods] = [this.info(), payments.map(codeOf)];
    if (methods.includes('DOM') && !typed) await this.account();
    if (methods.includes('STR') && userId) {
      const stored = await unlessMissing(this.apiPaymentService.getUserPaymentMethod(userId));
      this.info.update((info) => ({ ...info, card: stored?.paymentMethod }));
    }
    return payerChanges(methods, shown, this.info());
  }

  async saveAccount(typed: BankAccount): Promise<void> {
    const account = plainAccount(typed);
    const { userId } = this.source;
    if (userId) await firstValueFrom(this.apiUsersService.setIBAN(userId, this.clubsService.getClubId(), account));
    this.keep('DOM', account);
  }

  /** Returns false if the card is refused, which the platform says in a successful response. */
  async saveCard(card: CardRecord): Promise<boolean> {
    const { userId } = this.source;
    if (userId && (await firstValueFrom(this.apiPaymentService.saveUserPaymentMethod({ data: card }, userId))).error)
      return false;
    this.keep('STR', { card });
    return true;
  }

  private keep(code: PaymentMethodCode, data: PaymentInfo): void {
    this.info.update((info) => ({ ...info, ...data }));
    this.editing.update((open) => open.filter((payment) => codeOf(payment) !== code));
    this.source.keep?.(data);
  }
}
