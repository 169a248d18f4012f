import { computed, inject, Injectable, Injector, linkedSignal, resource, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiStoreService } from '@communications/api-store.service';
import { loaded } from '@core/loaded';
import type { PaymentMethodCode, Purchase, ValidationBody } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import type { ChangedMeanwhile } from '@shared/dialogs/confirm-changes';
import { openDialog } from '@shared/dialogs/open-dialog';
import { changedFields, isSame } from '@shared/forms/changes';
import { traitsOf } from '../../../eligibility/limits';
import { OfferReader } from '../../../payment/offer-reader';
import { payerChanges, PayerDataReader } from '../../../payment/payer-data.service';
import { agreementOf, isSameAgreement, lostChoices } from '../../../payment/payment-choices';
import type { LostChoice } from '../../../payment/payment-choices';
import type { PaymentChoice, PaymentInfo, PaymentTask } from '../../../payment/payment-task';
import { payerOf } from '../validation-data';
import { ValidationRecord } from '../validation-record';
import { RegistrationValidatePurchaseConfirmComponent } from './purchase-confirm.component';
import { RegistrationValidatePurchaseEditComponent } from './purchase-edit.component';
import type { PurchaseEditData } from './purchase-edit.component';
import {
  addedLine,
  buildData,
  lacksRegistration,
  lacksSection,
  namedPurchases,
  showGroups,
  withEdits,
  withMethod,
} from './purchase-lines';
import type {
  Books,
  BoughtPayment,
  LineEdit,
  LineEdits,
  Named,
  PurchaseLine,
  ValidationPurchaseGroup,
} from './purchase-lines';

/**
 * The money of a validation, which lives as long as its record: what the family has chosen, what the office makes of it, and
 * the lines that become movements. What the office has edited in them stays, whatever is chosen in the payment step later.
 */
@Injectable()
export class ValidationMoney {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly injector = inject(Injector);
  private readonly offers = inject(OfferReader);
  private readonly payerData = inject(PayerDataReader);
  private readonly record = inject(ValidationRecord);

  /** What is chosen in the payment step at the moment. */
  readonly choice = signal<PaymentChoice | undefined>(undefined, { equal: isSame });
  /** What was chosen there when the step was ended last. */
  private readonly settled = signal<PaymentChoice | undefined>(undefined);
  /** The same with the methods that the office has changed in the lines since. */
  private readonly agreed = linkedSignal(this.settled);
  /** How the payer pays. */
  readonly payer = signal<PaymentInfo>({});
  /** Counts how often the payment step has had to show something else than what was chosen in it. */
  private readonly changes = signal(0);
  /** What the payment step depends on. It loads anew when this changes, but not because of what is chosen in it. */
  private readonly basis = computed(
    () => {
      const { inscriptions, productIds, purchase, userData } = this.record.request()!;
      const { userId, data: sent } = this.record.payer();
      return {
        inscriptions: inscriptions.map(({ id, title }, position) => ({
          ...{ id, title },
          bought: purchase[position]?.productPrices ?? [],
        })),
        productIds: productIds.flatMap((id) => id ?? []),
        buyer: traitsOf({ userData }),
        payer: { userId, sent },
        changes: this.changes(),
      };
    },
    { equal: isSame },
  );
  readonly task = computed((): Omit<PaymentTask, 'submit'> => {
    const { changes: _changes, payer, ...basis } = this.basis();
    const former = untracked(this.choice);
    return { ...basis, kind: 'validation', payer: { ...payer, keep: (info) => this.record.keepPayment(info) }, former };
  });
  /** What the family has chosen and the club no longer offers. */
  readonly lost = computed((): readonly LostChoice[] =>
    // Otherwise no product is left.
    this.record.hasPurchases() ? (this.choice()?.lost ?? []) : lostChoices([], this.basis().inscriptions),
  );

  readonly books = resource({ params: this.settled, loader: ({ params }) => this.readBooks(params.purchases) });
  /** What the office has changed in the lines, by their ids, and the lines that it has added. */
  private readonly edits = signal<LineEdits>({});
  private readonly added = signal<readonly { position: number; edit: LineEdit }[]>([]);
  /** Null unless the grouped view is on. Its lines are copies, so its edits never reach the registrations' own. */
  private readonly groupedEdits = signal<LineEdits | null>(null);
  readonly groups = computed((): ValidationPurchaseGroup[] => {
    const [books, agreed, added] = [loaded(this.books), this.agreed(), this.added()];
    // The club may have deleted all prices since they were agreed to.
    if (!books || !agreed || !this.record.hasPurchases()) return [];
    return buildData(this.record.request()!, agreed.purchases, books).map((group) => {
      const own = added.filter(({ position }) => position === group.position);
      const transactions = [...group.transactions, ...own.map(({ edit }, count) => addedLine(group, edit, count))];
      return { ...group, transactions: withEdits(transactions, this.edits()) };
    });
  });
  readonly grouped = computed(() => {
    const edits = this.groupedEdits();
    return edits && withEdits(showGroups(this.groups(), loaded(this.books)?.sections ?? []), edits);
  });
  /** The lines of the view that is on. They are the ones that are added up and sent. */
  readonly lines = computed(() => this.grouped() ?? this.groups().flatMap(({ transactions }) => transactions));
  /** What is stored as bought. */
  readonly purchases = computed(() => {
    const sent = this.basis().inscriptions.flatMap(({ bought }) => bought);
    return namedPurchases(this.agreed()!.purchases, sent, loaded(this.books)!.products);
  });

  /** Ends the payment step. */
  settle(payer: PaymentInfo): void {
    this.settled.set(this.choice());
    this.payer.set(payer);
  }

  changeTableView(groupTransactions: boolean): void {
    this.groupedEdits.set(groupTransactions ? {} : null);
  }

  async add(group: ValidationPurchaseGroup): Promise<void> {
    const { position, sections, paymentMethods, seasonId } = group;
    const edit = await this.openEditor({ sections, paymentMethods, seasonId });
    if (edit) this.added.update((added) => [...added, { position, edit }]);
  }

  async edit(line: PurchaseLine): Promise<void> {
    const edit = await this.openEditor(line);
    if (edit) this.change(line, edit);
  }

  remove(line: PurchaseLine): void {
    this.change(line, { price: 0 });
  }

  /**
   * Whether the club still offers what the office has seen. If not, the payment step shows what has changed, since nobody must
   * agree to one price and owe another.
   */
  async isStillOffered(): Promise<boolean> {
    const agreed = this.agreed()!;
    const task = { ...this.task(), submit: () => undefined };
    const present = await beforeSave(this.offers.read(task, agreed.purchases));
    if (isSameAgreement(agreed, agreementOf(present))) return true;
    this.changes.update((count) => count + 1);
    this.record.reopened.set({ step: 'payment' });
    return false;
  }

  /** Asks for the sections that lines lack. Returns false if none are chosen. */
  async completeLines(): Promise<boolean> {
    if (this.lines().some(lacksSection)) {
      if (this.grouped()) throw new Refused('module.registrations.must_select_section');
      if (!(await this.askForSections())) return false;
    }
    if (this.lines().some(lacksRegistration)) throw new Refused('module.registrations.must_select_inscription');
    return true;
  }

  /** Tells where the payments are no longer charged to what the payment step has shown. */
  async payerChanges(body: ValidationBody): Promise<ChangedMeanwhile[]> {
    const { userId, data } = payerOf(this.record.request()!, body);
    const present = await beforeSave(this.payerData.infoAfter(userId, data ?? {}));
    const methods = this.lines().map(({ method }) => method);
    return payerChanges(methods, this.payer(), present);
  }

  /** Asks for one section per registration, and gives it to the lines that have none. */
  private async askForSections(): Promise<boolean> {
    const inscriptions = this.groups().filter(({ transactions }) => transactions.some(lacksSection));
    const sections = await openDialog<Named[]>(this.injector, RegistrationValidatePurchaseConfirmComponent, {
      inscriptions,
    });
    for (const [index, section] of sections?.entries() ?? []) {
      for (const line of inscriptions[index].transactions) if (!line.section) this.change(line, { section });
    }
    return !!sections;
  }

  private openEditor(line: PurchaseEditData['line']): Promise<LineEdit | undefined> {
    const data: PurchaseEditData = { line, taxes: loaded(this.books)!.taxes };
    return openDialog<LineEdit>(this.injector, RegistrationValidatePurchaseEditComponent, data, { fillsPhone: true });
  }

  private change(line: PurchaseLine, edit: Partial<LineEdit>): void {
    const changes = changedFields(line, { ...line, ...edit });
    if (changes.method && line.payment) {
      this.payBy(changes.method, line.payment);
      delete changes.method;
    }
    const edits = line.associatedTransactions ? this.groupedEdits : this.edits;
    edits.update((all) => ({ ...all, [line.id]: { ...all?.[line.id], ...changes } }));
  }

  /** The payment step has the method, too, and must show the new one. */
  private payBy(method: PaymentMethodCode, payment: BoughtPayment): void {
    const agreed = this.agreed()!;
    this.choice.set({ ...agreed, purchases: withMethod(agreed.purchases, payment, method), isAtMethods: false });
    this.agreed.set(this.choice());
    this.changes.update((count) => count + 1);
  }

  private async readBooks(purchases: readonly Purchase[]): Promise<Books> {
    const { productIds } = this.basis();
    const [methods, savings, products, taxes, sections] = await Promise.all([
      firstValueFrom(this.apiPaymentService.getPaymentConfig()),
      firstValueFrom(this.apiAccountingService.getAllSavings()),
      productIds.length ? firstValueFrom(this.apiStoreService.getSomeProduct(productIds)) : [],
      firstValueFrom(this.apiAccountingService.getAllTaxes()),
      firstValueFrom(this.apiSectionsService.getAllSections()),
    ]);
    // The payer has left a card only if some payment was chosen to go by card.
    const usesCard = purchases.some(({ prices }) => prices?.some(({ paymentMethod }) => paymentMethod.includes('STR')));
    const offered = methods.filter(({ code }) => usesCard || code !== 'STR');
    return { methods: offered, savings, products, taxes, sections };
  }
}
