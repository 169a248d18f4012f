import type { Id, PaymentMethodCode, ShopProductRecord } from '@core/records';
import { carriedOver, withOthersChoices } from './purchase-view';

const noLimits = { stock: null, minBirthdate: null, maxBirthdate: null, gender: null };

/** A product whose options, each with one price, are given by their names and the ids of their prices. */
const product = (prices: Record<string, Id>): ShopProductRecord => ({
  ...{ id: '1', inscriptionId: '1', title: '', savingId: '1', mandatory: false, productAdditional: [], productImg: [] },
  productGroup: Object.entries(prices).map(([name, id]) => ({
    ...{ id, name, mandatory: false, productGroupAttributes: [] },
    productGroupSub: [{ ...noLimits, id, name: null, productGroupSubPrice: [{ id, data: [] }] }],
  })),
});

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

it('a saved purchase keeps what somebody else has chosen in another group meanwhile', () => {
  const offered = product({ Fee: '1', Shirt: '2', Bus: '3', Cap: '4' });
  const prices = (chosen: Record<Id, PaymentMethodCode>) =>
    Object.entries(chosen).map(([priceId, method]) => ({ priceId, paymentMethod: [method] }));
  const stored = (chosen: Record<Id, PaymentMethodCode>) => ({ id: '5', productPrices: prices(chosen) });
  // The fee is paid otherwise, a colleague has added the bus and removed the shirt, and the step itself has added the cap.
  const { prices: sent } = withOthersChoices(
    offered,
    { opened: stored({ 1: 'CAS', 2: 'CAS' }), present: stored({ 1: 'TRA', 3: 'CAS' }) },
    {
      before: { productId: '1', prices: prices({ 1: 'CAS', 2: 'CAS', 4: 'CAS' }) },
      after: { productId: '1', prices: prices({ 1: 'DOM', 2: 'CAS', 4: 'CAS' }) },
    },
  );
  expect(sent).toEqual(expect.arrayContaining(prices({ 1: 'DOM', 3: 'CAS', 4: 'CAS' })));
  expect(sent).toHaveLength(3);
});
