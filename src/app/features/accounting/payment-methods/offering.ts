import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiStoreService } from '@communications/api-store.service';
import { dayOf, platformDayOf } from '@core/days/dates';
import type { InscriptionRecord, ShopProductRecord } from '@core/records';
import type { MethodValues } from './method-form';
import type { PaymentMethodRow } from './method-list';

type Method = PaymentMethodRow['type'];
type Switches = Pick<MethodValues, 'active'> & {
  savings: readonly Pick<MethodValues['savings'][number], 'id' | 'allow'>[];
};

/** Whether the club can collect payments with the method into the account of a registration. Cash needs no account. */
const collects = ({ active, savings }: Switches, { savingId }: Pick<ShopProductRecord, 'savingId'>) =>
  active && savings.every(({ id, allow }) => id !== savingId || !!allow);

const offers = ({ productGroup }: Pick<ShopProductRecord, 'productGroup'>, method: Method): boolean =>
  productGroup
    .flatMap((group) => group.productGroupSub)
    .flatMap((option) => option.productGroupSubPrice)
    .flatMap((price) => price.data)
    .some(({ paymentMethods }) => paymentMethods.includes(method));

/**
 * Returns those of the prices that offer a method with which the club could still collect before its settings were changed.
 * Nothing takes the method from them, so families would go on choosing it.
 */
export const losing = <Product extends Pick<ShopProductRecord, 'savingId' | 'productGroup'>>(
  products: readonly Product[],
  method: Method,
  before: Switches,
  after: Switches,
): Product[] => products.filter((one) => collects(before, one) && !collects(after, one) && offers(one, method));

const isOpen = ({ active, finalDate }: InscriptionRecord): boolean =>
  active && (!finalDate || platformDayOf(finalDate) >= dayOf(new Date()));

/** Returns the titles of the registrations in which families can still choose a method that is about to be switched off. */
export async function registrationsLosing(
  injector: Injector,
  method: Method,
  before: MethodValues,
  after: MethodValues,
): Promise<string[]> {
  const isNarrowed = after.savings.some(({ allow }, index) => before.savings[index]?.allow && !allow);
  if (!before.active || (after.active && !isNarrowed)) return [];
  const [products, registrations] = await Promise.all([
    firstValueFrom(injector.get(ApiStoreService).getAllProducts(true)),
    firstValueFrom(injector.get(ApiInscriptionsService).getAllInscriptions()),
  ]);
  const concerned = new Set(losing(products, method, before, after).map(({ inscriptionId }) => inscriptionId));
  return registrations.filter((one) => isOpen(one) && concerned.has(one.id)).map(({ title }) => title);
}
