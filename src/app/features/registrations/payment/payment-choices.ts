import { signal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { chargeOf, sumOf } from '@core/money';
import type { Charge } from '@core/money';
import type {
  AccountingTax,
  Day,
  Id,
  Money,
  PaymentMethodCode,
  PaymentMethodConfigRecord,
  PriceOption,
  ProductGroup,
  ProductGroupSub,
  ProductPrice,
  Purchase,
  SavingRecord,
  ShopProductRecord,
  StoredPurchase,
} from '@core/records';
import { dueDays, duesOf } from '@core/days/recurrence';
import { accountTakes } from '@core/payment-methods';
import { checkBirthdate, checkGenders, yearsText } from '../eligibility/limits';
import type { Traits, Translate } from '../eligibility/limits';
import { isSingleGroup, isSoldOut, optionTitle } from './products';

/** Turns a product into what the buyer chooses from, and the choices into totals and a purchase. */

export interface PaymentMethodChoice {
  code: PaymentMethodCode;
  name: string;
  description: string;
}

export interface PriceOptionChoice {
  name?: string;
  recurrent: boolean;
  /** When the dues of a recurrent payment are charged. */
  days: Day[];
  /** Null if it cannot be computed, because the club no longer has the tax. */
  charge: Charge | null;
  paymentMethods: PaymentMethodChoice[];
  method: WritableSignal<PaymentMethodChoice | undefined>;
  /** How the family has chosen to pay, if the club no longer takes that. */
  lostMethod?: string;
}

export interface PriceChoice extends Omit<ProductPrice, 'data'> {
  priceOptions: PriceOptionChoice[];
}

export interface SubProductChoice {
  name: string;
  /** The product's limits on birth year and gender, and whether it is sold out. */
  dateText: string;
  cannotPurchase: boolean;
  prices: PriceChoice[];
  price: WritableSignal<PriceChoice | undefined>;
}

export interface OptionGroupChoice extends Pick<ProductGroup, 'id' | 'name' | 'description'> {
  required: boolean;
  /** A simple group has one unnamed product. */
  type: 'simple' | 'multiple';
  /** None of its products can be bought. */
  blockOnSub: boolean;
  selected: WritableSignal<boolean>;
  products: SubProductChoice[];
  product: WritableSignal<SubProductChoice | undefined>;
}

export interface PaymentStepEntry extends Pick<ShopProductRecord, 'savingId' | 'mandatory'> {
  title: string;
  productId: Id;
  groups: OptionGroupChoice[];
}

export interface Pricing {
  taxes: readonly Pick<AccountingTax, 'id' | 'percent'>[];
  methods: readonly (Pick<PaymentMethodConfigRecord, 'code' | 'name' | 'description'> & { allow?: boolean })[];
  /** The club's accounts, which only the office may read. */
  savings?: readonly Partial<SavingRecord>[];
  translate: Translate;
  /** The first option that suits this person starts chosen. */
  buyer?: Traits;
  /** The office may take an option that is sold out or meant for others. */
  isOffice?: boolean;
  /**
   * What was bought before, or chosen before in this step, if anything can have been. Nothing else starts chosen, except
   * what the buyer cannot leave out.
   */
  bought?: StoredPurchase['productPrices'];
  /** What the family has chosen, if the office validates that. It may have charged a payment in a way of its own since. */
  sent?: StoredPurchase['productPrices'];
  /** The prices whose places may have been taken for this very person. */
  held?: readonly Id[];
}

export function entryOf(product: ShopProductRecord, title: string, pricing: Pricing): PaymentStepEntry {
  const { id: productId, savingId, mandatory, productGroup } = product;
  const saving = pricing.savings?.find(({ id }) => id === savingId);
  const takes = (code: PaymentMethodCode) =>
    accountTakes(saving, code) && pricing.methods.find((method) => method.code === code)?.allow !== false;
  const groups = productGroup.map((group) => groupChoice(group, { ...pricing, takes }));
  return { title, productId, savingId, mandatory, groups };
}

/** Returns each chosen group with its chosen product and price. */
export function selectionOf(entry: PaymentStepEntry | null) {
  return (entry?.groups ?? []).flatMap((group) => {
    const product = group.selected() ? group.product() : undefined;
    const price = product?.price();
    return product && price ? [{ group, product, price }] : [];
  });
}

export function paymentsOf(entries: readonly (PaymentStepEntry | null)[]): PriceOptionChoice[] {
  return entries.flatMap(selectionOf).flatMap(({ price }) => price.priceOptions);
}

export function totalOf(payments: readonly PriceOptionChoice[]): Money {
  return sumOf(payments.map(({ charge }) => charge?.total ?? 0));
}

export function purchaseOf(entry: PaymentStepEntry | null): Purchase {
  if (!entry) return {};
  const prices = selectionOf(entry).map(({ price }) => ({
    priceId: price.id,
    paymentMethod: price.priceOptions.flatMap(({ method }) => method()?.code ?? []),
  }));
  return { productId: entry.productId, prices };
}

/** What a payer agrees to: what they buy, how they pay it, and what is charged when. */
export interface Agreement {
  purchases: Purchase[];
  /** The club may rename an option, such as a size or a shift, and keep its id. */
  names: (string | undefined)[][];
  charges: Pick<PriceOptionChoice, 'charge' | 'days'>[];
}

export function agreementOf(entries: readonly (PaymentStepEntry | null)[]): Agreement {
  const charges = paymentsOf(entries).map(({ charge, days }) => ({ charge, days }));
  const names = entries.flatMap(selectionOf).map(({ group, product, price }) => [group.name, product.name, price.name]);
  return { purchases: entries.map(purchaseOf), names, charges };
}

/** To somebody who buys nothing, it does not matter what is offered. */
export function isSameAgreement(one: Agreement, other: Agreement): boolean {
  const [a, b] = [one, other].map(
    ({ purchases, names, charges }) => charges.length && JSON.stringify([purchases, names, charges]),
  );
  return a === b;
}

/** Something that a family has chosen and that the club no longer offers, as a sentence of the catalogue. */
export interface LostChoice {
  key: string;
  values?: { name?: string; method?: string };
}

/** Of a price that has been deleted, nothing is left but its id. So the registration is named. */
export function lostChoices(
  entries: readonly (PaymentStepEntry | null)[],
  inscriptions: readonly { title?: string; bought?: StoredPurchase['productPrices'] }[],
): LostChoice[] {
  const offered = entries.flatMap((entry) =>
    (entry?.groups ?? []).flatMap((group) =>
      group.products.flatMap((product) => product.prices.map((price) => ({ group, product, price }))),
    ),
  );
  const isOffered = (id: Id) => offered.some(({ price }) => price.id === id);
  const gone = inscriptions
    .filter(({ bought }) => bought?.some(({ priceId }) => !isOffered(priceId)))
    .map(({ title: name }) => ({ key: 'module.registrations.payment.chosen_gone', values: { name } }));
  const chosen = offered.filter(({ price }) => inscriptions.some(({ bought }) => boughtWith(price, bought)));
  const methods = chosen.flatMap(({ group, product, price }) =>
    price.priceOptions.flatMap(({ name, lostMethod: method }): LostChoice[] => {
      if (!method) return [];
      const names = [group.name, product.name, price.name, name].filter(Boolean);
      return [{ key: 'module.registrations.payment.method_gone', values: { name: names.join(' - '), method } }];
    }),
  );
  return [...gone, ...methods];
}

/** Nothing starts chosen in a taken group of which no option suits the buyer. The office may then choose any. */
export function lacksProduct({ selected, product, products }: OptionGroupChoice): boolean {
  return selected() && !product() && products.length > 0;
}

/** Also tells whether the club still takes a method. */
type ProductPricing = Pricing & { takes: (code: PaymentMethodCode) => boolean };

function groupChoice(group: ProductGroup, pricing: ProductPricing): OptionGroupChoice {
  const { id, name, description, mandatory: required, productGroupSub } = group;
  const products = productGroupSub.map((option) => productChoice(option, pricing));
  const bought = products.find(
    ({ cannotPurchase, prices }) => !cannotPurchase && prices.some((price) => boughtWith(price, pricing.bought)),
  );
  const available = products.find((_, index) => suits(productGroupSub[index], pricing));
  const type = isSingleGroup(group) ? 'simple' : 'multiple';
  return {
    id,
    name,
    description,
    required,
    type,
    blockOnSub: products.every(({ cannotPurchase }) => cannotPurchase),
    selected: signal(pricing.bought && (pricing.isOffice || !required) ? !!bought : required),
    products,
    product: signal(bought ?? available ?? (type === 'simple' && pricing.isOffice ? products[0] : undefined)),
  };
}

function lacksPlaces(option: ProductGroupSub, { held }: Pricing): boolean {
  return isSoldOut(option) && !option.productGroupSubPrice.some(({ id }) => held?.includes(id));
}

function suits(option: ProductGroupSub, pricing: Pricing): boolean {
  const { buyer = {} } = pricing;
  return (
    !lacksPlaces(option, pricing) && !checkBirthdate(option, buyer) && !(buyer.gender && checkGenders(option, buyer))
  );
}

function productChoice(option: ProductGroupSub, pricing: ProductPricing): SubProductChoice {
  const { isOffice, translate } = pricing;
  const prices = option.productGroupSubPrice.map(({ data, ...price }) => ({
    ...price,
    priceOptions: data.map((payment, index) => paymentChoice(payment, { price: price.id, index }, pricing)),
  }));
  const limits = [
    yearsText(option, translate),
    option.gender && translate(`module.registrations.gender_${option.gender}`),
    lacksPlaces(option, pricing) && translate('module.store.sold_out'),
  ];
  return {
    name: optionTitle(option),
    dateText: limits
      .filter(Boolean)
      .map((text) => `(${text})`)
      .join(' '),
    cannotPurchase: !isOffice && !suits(option, pricing),
    prices,
    price: signal(prices.find((price) => boughtWith(price, pricing.bought)) ?? prices[0]),
  };
}

function paymentChoice(
  payment: PriceOption,
  { price, index }: { price: Id; index: number },
  pricing: ProductPricing,
): PriceOptionChoice {
  const describe = (code: PaymentMethodCode) => {
    const method = pricing.methods.find((configured) => configured.code === code);
    return { code, name: method?.name ?? code, description: method?.description ?? '' };
  };
  const taken = payment.paymentMethods.filter(pricing.takes);
  const [boughtBy, sentBy] = [pricing.bought, pricing.sent ?? pricing.bought].map(
    (bought) => boughtWith({ id: price }, bought)?.[index],
  );
  const own = boughtBy && boughtBy !== sentBy && pricing.takes(boughtBy) ? [boughtBy] : [];
  // The platform refuses any method that the price does not name, so one of those must be left.
  const offered = new Set([...(taken.length ? taken : payment.paymentMethods), ...own]);
  const paymentMethods = [...offered].map(describe);
  const charge = chargeFor(payment, pricing);
  // Whoever takes another price than before still pays in the same way, if they can.
  const formerMethods = (pricing.bought ?? []).flatMap(({ paymentMethod }) => paymentMethod);
  const wanted = [boughtBy, ...formerMethods, ...payment.paymentMethods];
  return {
    name: payment.name,
    recurrent: payment.recurrent,
    days: payment.recurrent && payment.recurrence ? dueDays(payment.recurrence) : [],
    charge,
    paymentMethods,
    method: signal(wanted.flatMap((code) => paymentMethods.find((method) => method.code === code) ?? [])[0]),
    lostMethod: sentBy && charge?.total && !taken.includes(sentBy) ? describe(sentBy).name : undefined,
  };
}

function chargeFor(payment: PriceOption, { taxes }: Pricing): Charge | null {
  const tax = taxes.find(({ id }) => String(id) === String(payment.tax));
  return tax ? chargeOf(payment.value, tax.percent, duesOf(payment)) : null;
}

/** Returns the methods with which a price was bought, if it was. */
function boughtWith({ id }: { id: Id }, bought: Pricing['bought']): PaymentMethodCode[] | undefined {
  return bought?.find(({ priceId }) => priceId === id)?.paymentMethod;
}
