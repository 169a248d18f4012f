/*
 * Checks how a stored purchase survives changes of its product, how simultaneous edits of it are
 * merged, and what it costs once movements exist. The products are built by a small helper that
 * gives an option, its sub-option and its price the same id, so the expected ids can be read
 * straight from the tables.
 */
import type { Id, PaymentMethodCode, ShopProductRecord } from '@core/records';
import { merge } from '@shared/forms/merge';
import { carriedOver, choicesOf, generatePurchase, pricesIn } from './purchase-view';

const noLimits = { stock: null, minBirthdate: null, maxBirthdate: null, gender: null };

/** A product whose options, each with one price, are given by their names and the ids of their prices. */
const product = (prices: Record<string, Id>): ShopProductRecord => ({
  ...{ id: '1', inscriptionId: '1', title: '', savingId: '1', mandatory: false, productAdditional: [], productImg: [] },
  productGroup: Object.entries(prices).map(([name, id]) => ({
    ...{ id, name, mandatory: false, productGroupAttributes: [] },
    productGroupSub: [{ ...noLimits, id, name: null, productGroupSubPrice: [{ id, data: [] }] }],
  })),
});

// In the second case the ids 1 and 2 are gone, so the names lead from Fee to 9 and from Shirt to
// 8. The result keeps the order of the purchase, not that of the product. In the last case
// `carriedOver` returns null, which the optional chaining turns into undefined.
it.each([
  ['keeps its prices while they are offered', { Fee: '1', Shirt: '2' }, ['1', '2']],
  ['follows prices that were stored anew', { Shirt: '8', Fee: '9' }, ['9', '8']],
  ['loses what is no longer offered', { Fee: '9' }, ['9']],
  ['is chosen anew if nothing of it is left', { Bus: '9' }, undefined],
])('an edited purchase %s', (_, current, ids) => {
  const productPrices = ['1', '2'].map((priceId) => ({ priceId, paymentMethod: ['CAS' as const] }));
  const carried = carriedOver({ id: '5', productPrices }, product({ Fee: '1', Shirt: '2' }), product(current));
  expect(carried?.productPrices?.map(({ priceId }) => priceId)).toEqual(ids);
});

it('a purchase is changed group by group, and a payment method with its price', () => {
  const offered = product({ Fee: '1', Shirt: '2', Bus: '3' });
  const names = { CAS: 'Cash', TRA: 'Transfer', DOM: 'Debit' };
  const methods = Object.entries(names).map(([code, name]) => ({ code: code as PaymentMethodCode, name }));
  const choices = (chosen: Record<Id, PaymentMethodCode>) => {
    const prices = Object.entries(chosen).map(([priceId, method]) => ({ priceId, paymentMethod: [method] }));
    return choicesOf(offered, { productId: '1', prices }, methods);
  };
  // The fee is paid otherwise, while a colleague adds the bus and removes the shirt.
  const before = choices({ 1: 'CAS', 2: 'CAS' });
  // The own edit moves the fee to DOM and the shirt to TRA. The colleague leaves the fee alone, so
  // DOM stands; the shirt is removed despite the own edit, and the bus arrives with CAS.
  const versions = { stored: before, shown: before, typed: choices({ 1: 'DOM', 2: 'TRA' }) };
  expect(pricesIn(merge({ ...versions, present: choices({ 1: 'CAS', 3: 'CAS' }) }).values)).toEqual([
    { priceId: '1', paymentMethod: ['DOM'] },
    { priceId: '3', paymentMethod: ['CAS'] },
  ]);
  // Here both sides changed the fee from CAS, one to TRA and the other to DOM, which clashes. The
  // shirt was changed on one side only and is not listed.
  expect(merge({ ...versions, present: choices({ 1: 'TRA', 2: 'CAS' }) }).clashes).toMatchObject([
    { field: 'groups.methods.method', entry: 'Fee', theirs: { name: 'Transfer' }, own: { name: 'Debit' } },
  ]);
});

// In the third case the entry with a parent is left out, so two dues of 1000 make 2000. In the
// last one the concept Bus does not match Fee, so the price of 4500 applies.
it.each([
  ['what the club asks for, until it is charged', [], 1, 4500],
  ['what was charged, if the price has changed since', [{ value: 3000 }], 1, 3000],
  [
    'the dues that were charged, and not the copy of a returned one',
    [{ value: 1000 }, { value: 1000 }, { value: 1000, parentTransaction_id: '1' }],
    2,
    2000,
  ],
  ['what the club asks for, if something else was charged', [{ concept: 'Bus', value: 3000 }], 1, 4500],
])('a purchase costs %s', (_, charged, dues, total) => {
  const offered = product({ Fee: '1' });
  const payment = { value: 4500, tax: '1', recurrent: false, paymentMethods: [] };
  offered.productGroup[0].productGroupSub[0].productGroupSubPrice[0].data = [payment];
  const rates = { taxes: [{ id: '1', percent: 0 }], methods: [{ code: 'CAS' as const, name: 'Cash' }] };
  // The spread comes last, so a case may replace the concept Fee with its own.
  const movements = charged.map((movement) => ({ concept: 'Fee', ...movement }));
  const bought = { id: '5', productPrices: [{ priceId: '1', paymentMethod: ['CAS' as const] }] };
  expect(generatePurchase(offered, bought, rates, movements)).toMatchObject([{ breakdowns: [{ dues }], total }]);
});
