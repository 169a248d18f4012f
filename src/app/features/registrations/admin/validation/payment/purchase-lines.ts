import { dayOf } from '@core/days/dates';
import { chargeOf, percentOf, sumOf } from '@core/money';
import { offeredMethods } from '@core/payment-methods';
import type {
  AccountingTax,
  Day,
  Id,
  InscriptionRecord,
  Money,
  PaymentMethodCode,
  PaymentMethodConfigRecord,
  PriceOption,
  Purchase,
  PurchaseTransaction,
  SavingRecord,
  ShopProductRecord,
} from '@core/records';
import { dueDays, movementRule, readSeries } from '@core/days/recurrence';
import { isSame } from '@shared/forms/changes';
import { conceptOf, findPrice } from '../../../payment/find-price';

export interface Named {
  id: Id;
  name: string;
}
export type Tax = Pick<AccountingTax, 'id' | 'title' | 'percent'>;
/** One payment of a price that was chosen. */
export interface BoughtPayment {
  priceId: Id;
  index: number;
}
export interface LineRecurrence {
  initDate: Day;
  rrule: string;
}

/**
 * One future movement, or one series of them. `price` is one due before tax, and `amount` one due with it. What costs nothing
 * is not created, and a line that the office drops costs nothing.
 */
export interface PurchaseLine {
  /** The registration's position, the price and its payment, such as "0_7001_2", or "0_added_1". */
  id: string;
  /** What it charges. A line that the office has added charges something else. */
  payment?: BoughtPayment;
  concept: string;
  description?: string;
  price: Money;
  tax?: Tax;
  amount: Money;
  dues?: number;
  total: Money;
  recurrence?: LineRecurrence;
  date?: Day;
  method: PaymentMethodCode;
  savingId: Id;
  seasonId: Id;
  purchaseId?: Id;
  section?: Named;
  team?: Named;
  category?: Named;
  /** The sections and the methods that the line may take. */
  sections: Named[];
  paymentMethods: Pick<PaymentMethodConfigRecord, 'code' | 'name'>[];
  /** A grouped line only: the registrations to choose from, and the lines that it merges. */
  inscriptions?: { purchaseId?: Id; title: string }[];
  associatedTransactions?: PurchaseLine[];
}

/** The lines of one registration. */
export interface ValidationPurchaseGroup extends Pick<
  PurchaseLine,
  'seasonId' | 'savingId' | 'purchaseId' | 'sections' | 'paymentMethods'
> {
  position: number;
  title: string;
  transactions: PurchaseLine[];
}

/** What the club's books offer to the lines. */
export interface Books {
  methods: Pick<PaymentMethodConfigRecord, 'code' | 'name' | 'allow'>[];
  savings: Partial<SavingRecord>[];
  products: ShopProductRecord[];
  taxes: Tax[];
  sections: Named[];
}

export interface ValidatedRegistrations {
  inscriptions: (Pick<InscriptionRecord, 'id' | 'title' | 'seasonId' | 'sections'> & { purchaseId?: Id })[];
  productIds: (Id | null)[];
}

/** What the line editor decides. A grouped line keeps its price, its tax and its method. */
export type LineEdit = Pick<PurchaseLine, 'concept' | 'description' | 'recurrence' | 'section' | 'team' | 'category'> &
  Partial<Pick<PurchaseLine, 'price' | 'tax' | 'method' | 'purchaseId'>>;
/** What has been changed in lines, by their ids. */
export type LineEdits = Readonly<Record<string, Partial<LineEdit>>>;

export const withId = <T extends { id?: Id }>(records: readonly T[], id: Id | null | undefined): T | undefined =>
  records.find((record) => record.id === id);

export function buildData(
  { inscriptions, productIds }: ValidatedRegistrations,
  purchases: Purchase[],
  books: Books,
): ValidationPurchaseGroup[] {
  const bought = inscriptions.flatMap((inscription, position) => {
    const product = withId(books.products, productIds[position]);
    const purchase = product && purchases.find(({ productId }) => productId === product.id);
    return purchase ? [{ inscription, position, product, payments: paymentsOf(product, purchase) }] : [];
  });

  return bought.map(({ inscription, position, product: { savingId }, payments }) => {
    const { title, seasonId, purchaseId, sections: ids } = inscription;
    const own = books.sections.filter(({ id }) => ids?.includes(id));
    const sections = own.length ? own : books.sections;
    const paymentMethods = offeredMethods(books.methods, withId(books.savings, savingId));
    const shared = { seasonId, savingId, purchaseId, sections, paymentMethods };
    const transactions = payments.map(({ payment, offer, concept, method }) => {
      const id = `${position}_${payment.priceId}_${payment.index}`;
      const recurrence = recurrenceOf(offer);
      const line = { ...shared, id, payment, concept, method, recurrence, date: recurrence?.initDate };
      const section = sections.length === 1 ? sections[0] : undefined;
      return priced({ ...line, section, price: offer.value, tax: withId(books.taxes, offer.tax) });
    });
    return { ...shared, position, title, transactions };
  });
}

/** `count` tells how many the office has added to the group before. */
export function addedLine(
  { position, title: _title, transactions: _transactions, ...shared }: ValidationPurchaseGroup,
  edit: LineEdit,
  count: number,
): PurchaseLine {
  return priced({
    ...shared,
    ...edit,
    id: `${position}_added_${count}`,
    price: edit.price ?? 0,
    method: edit.method ?? 'CAS',
    date: edit.recurrence?.initDate,
  });
}

export const withEdits = (lines: readonly PurchaseLine[], edits: LineEdits): PurchaseLine[] =>
  lines.map((line) => editedLine(line, edits[line.id]));

export function editedLine(line: PurchaseLine, edit?: Partial<LineEdit>): PurchaseLine {
  if (!edit) return line;
  const edited = { ...line, ...edit, date: edit.recurrence?.initDate ?? line.date };
  if (!line.associatedTransactions || !edited.price) return priced(edited);
  // The merged lines were each rounded with their tax. Taxing their sum would give another amount.
  const dues = edited.recurrence && dueDays(edited.recurrence).length;
  return { ...edited, dues, total: edited.amount * (dues ?? 1) };
}

/** Merges the one-off lines that share account, method and tax. A recurrent line stays alone. */
export function showGroups(groups: readonly ValidationPurchaseGroup[], sections: Named[]): PurchaseLine[] {
  const inscriptions = groups.map(({ purchaseId, title }) => ({ purchaseId, title }));
  const alike = new Map<string, PurchaseLine[]>();
  for (const line of groups.flatMap(({ transactions }) => transactions)) {
    const key = [line.savingId, line.method, line.tax?.id, !!line.recurrence].join(':');
    alike.set(key, [...(alike.get(key) ?? []), line]);
  }
  const merged = [...alike.values()].flatMap((lines) => (lines[0].recurrence ? lines.map((line) => [line]) : [lines]));
  return merged.map((lines) => {
    const sum = (field: 'price' | 'amount' | 'total') => sumOf(lines.map((line) => line[field]));
    return {
      ...lines[0],
      // An edit belongs to these very lines, and not to whatever is merged with one of them later.
      id: lines.map(({ id }) => id).join('+'),
      concept: groups.find(({ transactions }) => transactions.includes(lines[0]))!.title,
      description: ` ${lines.map(({ concept }) => concept).join(', ')}`,
      price: sum('price'),
      amount: sum('amount'),
      total: sum('total'),
      section: sections.length === 1 ? sections[0] : undefined,
      purchaseId: undefined,
      sections,
      inscriptions,
      associatedTransactions: lines,
    };
  });
}

export const lacksSection = ({ price, section, sections }: PurchaseLine): boolean =>
  !!price && !section && sections.length > 0;
export const lacksRegistration = ({ price, inscriptions, purchaseId }: PurchaseLine): boolean =>
  !!price && !!inscriptions && !purchaseId;

export function createDbTransactions(lines: readonly PurchaseLine[], today = dayOf(new Date())): PurchaseTransaction[] {
  return lines
    .filter(({ price }) => price)
    .map((line) => ({
      concept: line.concept,
      description: line.description || undefined,
      date: line.date ?? today,
      paymentMethod: line.method,
      recurrence: line.recurrence?.rrule,
      savingId: line.savingId,
      seasonId: line.seasonId,
      teamId: line.team?.id,
      categoryId: line.category?.id,
      sectionId: line.section?.id,
      taxName: line.tax?.title,
      taxValue: percentOf(line.tax?.percent),
      value: line.amount,
      purchaseId: line.purchaseId,
    }));
}

/** Returns what the card processor charges as soon as the movements are created. */
export function chargedNow(transactions: readonly PurchaseTransaction[]): Money {
  return sumOf(
    transactions.filter((entry) => entry.paymentMethod === 'STR' && !entry.recurrence).map(({ value }) => value),
  );
}

function paymentsOf(product: ShopProductRecord, { prices }: Purchase) {
  return (prices ?? []).flatMap(({ priceId, paymentMethod }) => {
    const found = findPrice(product, priceId);
    if (!found) return [];
    return found.price.data.map((offer, index) => ({
      payment: { priceId, index },
      offer,
      concept: conceptOf(found, offer),
      method: paymentMethod[index],
    }));
  });
}

/** Returns purchases with the method that `choose` gives for each payment. */
function mapMethods(
  purchases: readonly Purchase[],
  choose: (payment: BoughtPayment, method: PaymentMethodCode) => PaymentMethodCode,
): Purchase[] {
  return purchases.map(({ prices, ...purchase }) => ({
    ...purchase,
    prices: prices?.map(({ priceId, paymentMethod }) => ({
      priceId,
      paymentMethod: paymentMethod.map((method, index) => choose({ priceId, index }, method)),
    })),
  }));
}

export const withMethod = (purchases: readonly Purchase[], changed: BoughtPayment, method: PaymentMethodCode) =>
  mapMethods(purchases, (payment, former) => (isSame(payment, changed) ? method : former));

/**
 * Returns what is stored as bought. The platform refuses a method that the price does not name, although the office may charge
 * by it. What the family has `sent` stays then.
 */
export const namedPurchases = (
  purchases: readonly Purchase[],
  sent: NonNullable<Purchase['prices']>,
  products: readonly ShopProductRecord[],
) =>
  mapMethods(purchases, ({ priceId, index }, method) => {
    const [found] = products.flatMap((product) => findPrice(product, priceId) ?? []);
    const named = found?.price.data[index].paymentMethods ?? [method];
    const former = sent.find((price) => price.priceId === priceId)?.paymentMethod[index];
    return [method, former].find((code) => code && named.includes(code)) ?? named[0];
  });

/** The rule is written anew on calendar days, so that the platform creates exactly the dues that are shown. */
function recurrenceOf({ recurrent, recurrence }: PriceOption): LineRecurrence | undefined {
  if (!recurrent || !recurrence) return undefined;
  const series = readSeries(recurrence);
  return { initDate: series.start, rrule: movementRule(series) };
}

/** Computes what a line charges. */
export function priced(line: Omit<PurchaseLine, 'amount' | 'dues' | 'total'>): PurchaseLine {
  const dues = line.recurrence && dueDays(line.recurrence).length;
  const { amount, total } = chargeOf(line.price, line.tax?.percent, dues);
  return { ...line, amount, dues, total };
}
