import { chargeOf, sumOf } from '@core/money';
import { duesOf } from '@core/days/recurrence';
import type { AccountingTax, Id, Money, PriceOption, ShopProductRecord, StoredPurchase } from '@core/records';
import { conceptOf, pricesOf } from '../../payment/find-price';
import { RequestStatus } from '../../requests/request-status';

type Product = Pick<ShopProductRecord, 'productGroup'>;

interface WaitingRequest {
  status: number;
  /** An older record of somebody who has chosen nothing may lack the list. */
  purchase?: Partial<Pick<StoredPurchase, 'productPrices'>> | null;
}

export interface ChangedPrice {
  name: string;
  /** How many requests have chosen it and wait for the office. */
  count: number;
  before: Money;
  /** Nothing if it is no longer sold. */
  now?: Money;
}

/** The platform keeps only the id of what a request has chosen, so the request is charged what that costs by then. */
export function changesForRequests(
  stored: Product,
  edited: Product,
  requests: readonly WaitingRequest[],
  taxes: readonly AccountingTax[],
): ChangedPrice[] {
  const totalOf = (payments: readonly PriceOption[]) =>
    sumOf(
      payments.map((payment) => {
        const tax = taxes.find(({ id }) => id === payment.tax);
        return chargeOf(payment.value, tax?.percent, duesOf(payment)).total;
      }),
    );
  const waiting = requests.filter(({ status }) => status === RequestStatus.pending);
  const countOf = (price: Id) =>
    waiting.filter(({ purchase }) => purchase?.productPrices?.some(({ priceId }) => priceId === price)).length;
  const present = new Map(pricesOf(edited).map(({ price }) => [price.id, totalOf(price.data)]));
  return pricesOf(stored)
    .map((named) => ({
      name: conceptOf(named),
      count: countOf(named.price.id),
      before: totalOf(named.price.data),
      now: present.get(named.price.id),
    }))
    .filter(({ count, before, now }) => count && before !== now);
}
