/*
 * Checks which price changes are reported for requests that still wait, and with which totals.
 * Products are built from a map of price ids to payments, and each result is flattened to one line
 * of text, so that an empty string means nothing is reported.
 */
import type { AccountingTax, PaymentMethodCode, PriceOption, ShopProductRecord } from '@core/records';
import { changesForRequests } from './waiting-requests';

const taxes = [{ id: '1', title: 'IVA', percent: 21 }] as AccountingTax[];
const rrule = 'DTSTART:20300105T110000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;COUNT=3';
const once = (value: number): PriceOption => ({ value, tax: '1', recurrent: false, paymentMethods: [] });
/**
 * The rule has a COUNT of 3, so this stands for three payments of the value.
 */
const monthly = (value: number) => ({ ...once(value), recurrent: true, recurrence: { initDate: '2030-01-05', rrule } });
const product = (prices: Record<string, PriceOption[]>) => ({
  productGroup: Object.entries(prices).map(([id, data]) => ({
    name: `Fee ${id}`,
    productGroupSub: [{ name: null, productGroupSubPrice: [{ id, data }] }],
  })) as unknown as ShopProductRecord['productGroup'],
});
const request = (status: number, ...ids: string[]) => ({
  status,
  purchase: { productPrices: ids.map((priceId) => ({ priceId, paymentMethod: [] as PaymentMethodCode[] })) },
});

describe('a changed price is named with the requests that wait for it', () => {
  // Two requests wait for a and one for b. Status 5 does not count as waiting, and a missing
  // purchase or list counts for no price.
  const requests = [
    request(2, 'a'),
    request(2, 'a', 'b'),
    request(5, 'c'),
    { status: 2, purchase: null },
    { status: 2, purchase: {} },
  ];
  // Totals include 21 % tax: 3000 gives 3630. Three instalments of 1000 also come to 3630, so the
  // last case reports nothing.
  it.each([
    ['nothing has changed', { a: [once(1000)] }, { a: [once(1000)] }, ''],
    ['dearer', { a: [once(3000)], b: [once(100)] }, { a: [once(4500)], b: [once(100)] }, '2 × Fee a: 3630 → 5445'],
    ['cheaper', { b: [once(1000)] }, { b: [once(500)] }, '1 × Fee b: 1210 → 605'],
    ['nobody waits for it', { c: [once(1000)] }, { c: [once(500)] }, ''],
    ['no longer sold', { a: [once(1000)], b: [once(100)] }, { b: [once(100)] }, '2 × Fee a: 1210 → undefined'],
    ['in instalments of the same sum', { b: [once(3000)] }, { b: [monthly(1000)] }, ''],
  ])('%s', (_, stored, edited, expected) => {
    const changes = changesForRequests(product(stored), product(edited), requests, taxes);
    expect(changes.map(({ count, name, before, now }) => `${count} × ${name}: ${before} → ${now}`).join()).toBe(
      expected,
    );
  });
});
