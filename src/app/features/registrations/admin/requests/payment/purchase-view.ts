import { chargeOf, sumOf } from '@core/money';
import type {
  AccountingTax,
  Id,
  Money,
  PaymentMethodCode,
  PaymentMethodConfigRecord,
  PriceOption,
  Purchase,
  ShopProductRecord,
  StoredPurchase,
  TransactionRow,
} from '@core/records';
import { duesOf } from '@core/days/recurrence';
import { conceptOf, findPrice, pricesOf } from '../../../payment/find-price';

/** One payment of a chosen price. Its amounts are those that a validation charges. */
export interface PaymentBreakdown {
  name?: string;
  dues: number;
  amount: Money;
  total: Money;
  paymentMethod: PaymentMethodCode;
  paymentMethodName: string;
}

export interface PurchasedPrice {
  name: string;
  subtitles: string[];
  breakdowns: PaymentBreakdown[];
  total: Money;
}

type ChosenPrice = NonNullable<Purchase['prices']>[number];

interface Rates {
  taxes: Pick<AccountingTax, 'id' | 'percent'>[];
  methods: Pick<PaymentMethodConfigRecord, 'code' | 'name'>[];
}

type Movement = Pick<TransactionRow, 'concept' | 'value' | 'parentTransaction_id'>;

/**
 * Returns null if any price, tax or method is gone, because a partial breakdown would show a wrong total. What has been charged
 * already is told by its `movements`, whatever the club asks for by now.
 */
export function generatePurchase(
  product: ShopProductRecord,
  { productPrices }: StoredPurchase,
  rates: Rates,
  movements: readonly Movement[],
): PurchasedPrice[] | null {
  const prices: PurchasedPrice[] = [];
  for (const { priceId, paymentMethod } of productPrices ?? []) {
    const found = findPrice(product, priceId);
    const breakdowns = found?.price.data.map((payment, index) => {
      const concept = conceptOf(found, payment);
      const charged = movements.filter((movement) => movement.concept === concept && !movement.parentTransaction_id);
      return generateBreakdown(payment, paymentMethod?.[index], rates, charged);
    });
    if (!found || !breakdowns?.every((breakdown) => !!breakdown)) return null;
    const subtitles = [found.option, found.price.name ?? ''].filter(Boolean);
    prices.push({ name: found.group, subtitles, breakdowns, total: sumOf(breakdowns.map(({ total }) => total)) });
  }
  return prices;
}

/**
 * Returns what of a purchase the current product still offers, or null if all of it has gone. Prices that were stored
 * anew may have other ids, so they are also known by their names.
 */
export function carriedOver(
  purchase: StoredPurchase,
  boughtFrom: ShopProductRecord,
  current: ShopProductRecord,
): StoredPurchase | null {
  const chosen = purchase.productPrices ?? [];
  const productPrices = chosen.flatMap((entry) => {
    if (findPrice(current, entry.priceId)) return entry;
    const bought = findPrice(boughtFrom, entry.priceId);
    const renewed = bought && pricesOf(current).find((offered) => conceptOf(offered) === conceptOf(bought));
    return renewed ? { ...entry, priceId: renewed.price.id } : [];
  });
  return chosen.length && !productPrices.length ? null : { ...purchase, productPrices };
}

/** A purchase, with each choice for itself: two people may change different ones at once. */
export interface PurchaseChoices {
  groups: {
    id: Id;
    title: string;
    price: { id: Id; title: string } | null;
    /** One for each payment of that price. */
    methods: { id: string; title: string; method: Pick<PaymentMethodConfigRecord, 'code' | 'name'> }[];
  }[];
}

export function choicesOf(
  { productGroup }: Pick<ShopProductRecord, 'productGroup'>,
  { prices }: Purchase,
  known: Rates['methods'],
): PurchaseChoices {
  const groups = productGroup.map((group) => {
    const [chosen] = (prices ?? []).flatMap(({ priceId, paymentMethod }) => {
      const found = findPrice({ productGroup: [group] }, priceId);
      if (!found) return [];
      const methods = paymentMethod.map((code, position) => ({
        id: `${priceId}_${position}`,
        title: conceptOf(found, found.price.data[position]),
        method: { code, name: known.find((method) => method.code === code)?.name ?? code },
      }));
      return [{ price: { id: priceId, title: conceptOf(found) }, methods }];
    });
    return { id: group.id, title: group.name, ...(chosen ?? { price: null, methods: [] }) };
  });
  return { groups };
}

export const pricesIn = ({ groups }: PurchaseChoices): ChosenPrice[] =>
  groups.flatMap(({ price, methods }) =>
    price ? [{ priceId: price.id, paymentMethod: methods.map(({ method }) => method.code) }] : [],
  );

function generateBreakdown(
  payment: PriceOption,
  code: PaymentMethodCode | undefined,
  rates: Rates,
  charged: readonly Movement[],
): PaymentBreakdown | null {
  const tax = rates.taxes.find(({ id }) => String(id) === String(payment.tax));
  const method = rates.methods.find((entry) => entry.code === code);
  if (!tax || !method) return null;
  const charge = charged.length
    ? { dues: charged.length, amount: charged[0].value, total: sumOf(charged.map(({ value }) => value)) }
    : chargeOf(payment.value, tax.percent, duesOf(payment));
  return { ...charge, name: payment.name, paymentMethod: method.code, paymentMethodName: method.name };
}
