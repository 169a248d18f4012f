import { computed, inject, Injectable, Injector, resource, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiStoreService } from '@communications/api-store.service';
import { sumOf } from '@core/money';
import type { ValidationBody } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import type { ChangedMeanwhile } from '@shared/dialogs/confirm-changes';
import { openDialog } from '@shared/dialogs/open-dialog';
import { isSame } from '@shared/forms/changes';
import { mergeList } from '@shared/forms/merge';
import { traitsOf } from '../../../eligibility/limits';
import { OfferReader } from '../../../payment/offer-reader';
import { payerChanges, PayerDataReader } from '../../../payment/payer-data.service';
import { agreementOf, isSameAgreement } from '../../../payment/payment-choices';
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
  droppedLine,
  editedLine,
  lacksRegistration,
  lacksSection,
  priced,
  showGroups,
  withId,
} from './purchase-lines';
import type { Books, LineEdit, Named, PurchaseLine, ValidationPurchaseGroup } from './purchase-lines';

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
  /** What was chosen there when the step was ended last, and how the payer pays. */
  readonly agreed = signal<PaymentChoice | undefined>(undefined, { equal: isSame });
  readonly payer = signal<PaymentInfo>({});
  /** Counts how often the club was found to offer something else than the office had seen. */
  private readonly changes = signal(0);
  /** What the payment step depends on. It loads anew when this changes, but not because of what is chosen in it. */
  private readonly basis = computed(
    () => {
      const { inscriptions, productIds, purchase, userData } = this.record.request()!;
      const { userId, data: sent } = this.record.payer();
      const bought = inscriptions.map(({ id, title }, position) => ({
        ...{ id, title },
        bought: purchase[position]?.productPrices ?? [],
      }));
      const products = productIds.flatMap((id) => id ?? []);
      return { bought, products, buyer: traitsOf({ userData }), payer: { userId, sent }, changes: this.changes() };
    },
    { equal: isSame },
  );
  readonly task = computed((): Omit<PaymentTask, 'submit'> => {
    const { bought, products, buyer, payer } = this.basis();
    return {
      kind: 'validation',
      inscriptions: bought,
      productIds: products,
      buyer,
      payer: { ...payer, keep: (info) => this.record.keepPayment(info) },
      former: untracked(this.choice),
    };
  });
  /** What the family has chosen and the club no longer offers. */
  readonly lost = computed((): readonly LostChoice[] => {
    if (this.record.hasPurchases()) return this.choice()?.lost ?? [];
    // No product is left.
    const hasChosen = this.record.request()!.purchase.some((sent) => sent?.productPrices.length);
    return hasChosen ? [{ key: 'module.registrations.payment.chosen_gone' }] : [];
  });

  private books: Pick<Books, 'taxes' | 'sections'> = { taxes: [], sections: [] };
  /** The lines as the prices gave them. */
  private built: ValidationPurchaseGroup[] = [];
  readonly groups = signal<ValidationPurchaseGroup[]>([]);
  /** Null unless the grouped view is on. Its lines are copies, so its edits never reach the registrations' own. */
  readonly grouped = signal<PurchaseLine[] | null>(null);
  /** The lines of the view that is on. They are the ones that are added up and sent. */
  readonly lines = computed(() => this.grouped() ?? this.groups().flatMap(({ transactions }) => transactions));
  readonly total = computed(() => sumOf(this.lines().map(({ total }) => total)));
  readonly loaded = resource({
    params: this.agreed,
    loader: async ({ params: { purchases }, abortSignal }) => {
      const books = await this.readBooks();
      abortSignal.throwIfAborted();
      this.show(buildData(this.record.request()!, purchases, books), books);
      return true;
    },
  });

  /** Brings the lines up to date, and leaves what the office has edited in them. */
  show(present: ValidationPurchaseGroup[], books: Pick<Books, 'taxes' | 'sections'>): void {
    const [formerGroups, grouped] = [showGroups(this.groups(), this.books.sections), this.grouped()];
    this.groups.set(present.map((group) => this.withEdits(group)));
    this.books = books;
    this.built = present;
    this.changeTableView(!!grouped);
    this.grouped.update((lines) => lines && keepEdits(formerGroups, grouped!, lines));
  }

  changeTableView(groupTransactions: boolean): void {
    this.grouped.set(groupTransactions ? showGroups(this.groups(), this.books.sections) : null);
  }

  async add(group: ValidationPurchaseGroup): Promise<void> {
    const { sections, paymentMethods, seasonId } = group;
    const edit = await this.openEditor({ sections, paymentMethods, seasonId });
    if (!edit) return;
    const withLine = { ...group, transactions: [...group.transactions, addedLine(group, edit)] };
    this.groups.update((groups) => groups.map((other) => (other === group ? withLine : other)));
  }

  async edit(line: PurchaseLine): Promise<void> {
    const edit = await this.openEditor(line);
    if (edit) this.replace(editedLine(line, edit));
  }

  remove(line: PurchaseLine): void {
    this.replace(droppedLine(line));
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
    const prices = this.agreed()!.purchases.flatMap((purchase) => purchase.prices ?? []);
    const methods = prices.flatMap(({ paymentMethod }) => paymentMethod);
    return payerChanges(methods, this.payer(), present);
  }

  /** Asks for one section per registration, and gives it to the lines that have none. */
  private async askForSections(): Promise<boolean> {
    const inscriptions = this.groups().filter(({ transactions }) => transactions.some(lacksSection));
    const sections = await openDialog<Named[]>(this.injector, RegistrationValidatePurchaseConfirmComponent, {
      inscriptions,
    });
    for (const [index, section] of sections?.entries() ?? []) {
      for (const line of inscriptions[index].transactions) if (!line.section) this.replace({ ...line, section });
    }
    return !!sections;
  }

  private withEdits(group: ValidationPurchaseGroup): ValidationPurchaseGroup {
    const ofGroup = ({ position }: ValidationPurchaseGroup) => position === group.position;
    const [built, edited] = [this.built, this.groups()].map((groups) => groups.find(ofGroup)?.transactions ?? []);
    // The method that was chosen last counts, whatever the line had.
    const chosen = group.transactions.filter(({ id, method }) => method !== withId(built, id)?.method);
    const transactions = keepEdits(built, edited, group.transactions).map((line) =>
      priced({ ...line, method: withId(chosen, line.id)?.method ?? line.method }),
    );
    return { ...group, transactions };
  }

  private openEditor(line: PurchaseEditData['line']): Promise<LineEdit | undefined> {
    const data: PurchaseEditData = { line, taxes: this.books.taxes };
    return openDialog<LineEdit>(this.injector, RegistrationValidatePurchaseEditComponent, data, { fillsPhone: true });
  }

  private replace(edited: PurchaseLine): void {
    const replaced = (lines: PurchaseLine[]) => lines.map((line) => (line.id === edited.id ? edited : line));
    if (edited.associatedTransactions) this.grouped.update((lines) => lines && replaced(lines));
    else
      this.groups.update((groups) => groups.map((group) => ({ ...group, transactions: replaced(group.transactions) })));
  }

  private async readBooks(): Promise<Books> {
    const productIds = this.record.request()!.productIds.flatMap((id) => id ?? []);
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

/** A line that is no longer bought is gone, edited or not. One that the office has added stays. */
function keepEdits(before: PurchaseLine[], edited: PurchaseLine[], present: PurchaseLine[]): PurchaseLine[] {
  const isGone = ({ id }: PurchaseLine) => !!withId(before, id) && !withId(present, id);
  return mergeList(
    before.filter((line) => !isGone(line)),
    edited.filter((line) => !isGone(line)),
    present,
  );
}
