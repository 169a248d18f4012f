import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiStoreService } from '@communications/api-store.service';
import { dayOf, platformDayOf } from '@core/days/dates';
import type { InscriptionRecord, PaymentMethodCode, PaymentMethodConfigRecord, ShopProductRecord } from '@core/records';
import type { MethodValues } from './method-form';
import type { PaymentMethodRow } from './method-list';

type Method = PaymentMethodRow['type'];
type Switches = Pick<MethodValues, 'active'> & {
  savings: readonly Pick<MethodValues['savings'][number], 'id' | 'allow'>[];
};

/** Whether the club can collect payments with the method into the account of a registration. Cash needs no account. */
const collects = ({ active, savings }: Switches, { savingId }: Pick<ShopProductRecord, 'savingId'>) =>
  active && savings.every(({ id, allow }) => id !== savingId || !!allow);

/** A method's missing switch counts as on. */
type Configured = readonly Partial<Pick<PaymentMethodConfigRecord, 'code' | 'allow'>>[];

/** Whether families can choose the method for one of the payments, of which they see only what the club takes, if anything. */
function offers({ productGroup }: Pick<ShopProductRecord, 'productGroup'>, method: Method, configured: Configured) {
  const isTaken = (code: PaymentMethodCode) => configured.find((one) => one.code === code)?.allow !== false;
  return productGroup
    .flatMap((group) => group.productGroupSub)
    .flatMap((option) => option.productGroupSubPrice)
    .flatMap((price) => price.data)
    .some(({ paymentMethods: codes }) => codes.includes(method) && (isTaken(method) || !codes.some(isTaken)));
}

/**
 * Returns those of the prices for which families can go on choosing a method, although the club could only collect with it
 * before its settings were changed. `configured` are the club's methods.
 */
export function losing<Product extends Pick<ShopProductRecord, 'savingId' | 'productGroup'>>(
  products: readonly Product[],
  method: Method,
  before: Switches,
  after: Switches,
  configured: Configured,
): Product[] {
  const present = [{ code: method, allow: after.active }, ...configured];
  return products.filter((one) => collects(before, one) && !collects(after, one) && offers(one, method, present));
}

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
  const [products, registrations, configured] = await Promise.all([
    firstValueFrom(injector.get(ApiStoreService).getAllProducts(true)),
    firstValueFrom(injector.get(ApiInscriptionsService).getAllInscriptions()),
    firstValueFrom(injector.get(ApiPaymentService).getPaymentConfig()),
  ]);
  const lost = losing(products, method, before, after, configured);
  const concerned = new Set(lost.map(({ inscriptionId }) => inscriptionId));
  return registrations.filter((one) => isOpen(one) && concerned.has(one.id)).map(({ title }) => title);
}
