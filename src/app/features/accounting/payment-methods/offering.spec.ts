/*
 * Checks which products `losing` returns when a payment method or one of its accounts is switched
 * off. The cases combine three small products with switches before and after the change, and with
 * cash on or off.
 */
import type { PaymentMethodCode, ShopProductRecord } from '@core/records';
import { losing } from './offering';

/**
 * Builds one price with a single payment. The cast is needed because only the fields that `losing`
 * and the assertions read are filled in.
 */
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

const cash = (allow: boolean) => [{ code: 'CAS' as const, allow }];

// In the second case, `camp` can fall back on cash, so direct debit is no longer shown there.
// `bar` offers nothing else, so families still see it.
it.each([
  ['no other method is left', switches(true, true, true), switches(false, true, true), false, ['camp', 'bar']],
  ['families can pay in cash', switches(true, true, true), switches(false, true, true), true, ['bar']],
  ['one account takes it no more', switches(true, true, true), switches(true, false, true), true, ['camp']],
  ['the account never took it', switches(true, true, false), switches(false, true, false), false, ['camp']],
  ['it was off already', switches(false, true, true), switches(false, false, true), false, []],
  ['it is switched on', switches(false, true, true), switches(true, true, true), false, []],
  ['only its name changes', switches(true, true, true), switches(true, true, true), false, []],
])(
  'names the prices where families can still choose a direct debit that nobody can collect: %s',
  (_case, before, after, takesCash, found) => {
    expect(losing(products, 'DOM', before, after, cash(takesCash)).map(({ id }) => id)).toEqual(found);
  },
);

it('needs no account for cash', () => {
  const [on, off] = [true, false].map((active) => ({ active, savings: [] }));
  // `camp` takes cash too, but its direct debit is not configured and so counts as on.
  expect(losing(products, 'CAS', on, off, cash(true)).map(({ id }) => id)).toEqual(['cash']);
});
