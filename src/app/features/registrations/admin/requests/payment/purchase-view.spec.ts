import type { Id, ShopProductRecord } from '@core/records';
import { carriedOver } from './purchase-view';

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
