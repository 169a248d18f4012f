import type { PaymentMethodCode, ShopProductRecord } from '@core/records';
import { losing } from './offering';

const product = (id: string, savingId: string, ...paymentMethods: PaymentMethodCode[]) =>
  ({
    ...{ id, savingId },
    productGroup: [{ productGroupSub: [{ productGroupSubPrice: [{ data: [{ paymentMethods }] }] }] }],
  }) as unknown as ShopProductRecord;

const products = [product('camp', 'main', 'DOM', 'CAS'), product('bar', 'bar', 'DOM'), product('cash', 'main', 'CAS')];
const switches = (active: boolean, main?: boolean, bar?: boolean) => ({
  active,
  savings: [
    { id: 'main', allow: main },
    { id: 'bar', allow: bar },
  ],
});

it.each([
  ['the method is switched off', switches(true, true, true), switches(false, true, true), ['camp', 'bar']],
  ['one account takes it no more', switches(true, true, true), switches(true, false, true), ['camp']],
  ['the account never took it', switches(true, true, false), switches(false, true, false), ['camp']],
  ['it was off already', switches(false, true, true), switches(false, false, true), []],
  ['it is switched on', switches(false, true, true), switches(true, true, true), []],
  ['only its name changes', switches(true, true, true), switches(true, true, true), []],
])('names the prices that offer a direct debit nobody can collect: %s', (_case, before, after, found) => {
  expect(losing(products, 'DOM', before, after).map(({ id }) => id)).toEqual(found);
});

it('needs no account for cash', () => {
  const [on, off] = [true, false].map((active) => ({ active, savings: [] }));
  expect(losing(products, 'CAS', on, off).map(({ id }) => id)).toEqual(['camp', 'cash']);
});
