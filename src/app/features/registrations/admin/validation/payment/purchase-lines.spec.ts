/*
 * Runs the pure line functions on one registration with one product, which `groupOf` builds and
 * sends through `buildData`. Its payments become lines that the cases then edit, merge or turn
 * into movements. The expected sums pin down where rounding happens: on each due with its tax,
 * before multiplying by the dues or merging.
 */
import type { PaymentMethodCode, PriceOption, ShopProductRecord } from '@core/records';
import {
  addedLine,
  buildData,
  chargedNow,
  createDbTransactions,
  editedLine,
  lacksSection,
  showGroups,
} from './purchase-lines';
import type { Books } from './purchase-lines';

const sections = [
  { id: '1', name: 'Baloncesto' },
  { id: '2', name: 'Fútbol' },
];
/**
 * Tax '1' is the 21 percent entry in the books of `groupOf`, so 1000 is charged as 1210.
 */
const once = (value: number): PriceOption => ({ value, tax: '1', recurrent: false, paymentMethods: [] });
const recurrence = { initDate: '2030-01-05', rrule: 'DTSTART:20300105T110000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;COUNT=3' };
const monthly = (value: number): PriceOption => ({ ...once(value), name: 'Mes', recurrent: true, recurrence });

/**
 * Gives every payment the same `method`, because a line finds its own by the payment's index in
 * the price. `more` is spread last and so replaces whole entries of the books.
 */
function groupOf(payments: PriceOption[], method: PaymentMethodCode = 'CAS', more: Partial<Books> = {}) {
  const option = { name: '{}', productGroupSubPrice: [{ id: '7', data: payments }] };
  const product = { id: '5', savingId: '1', productGroup: [{ name: 'Cuota', productGroupSub: [option] }] };
  const books: Books = {
    methods: (['STR', 'CAS', 'TRA', 'DOM'] as const).map((code) => ({ code, name: code, allow: code !== 'DOM' })),
    savings: [{ id: '1', allowTransfer: false }],
    products: [product as ShopProductRecord],
    taxes: [{ id: '1', title: 'IVA', percent: 21 }],
    sections,
    ...more,
  };
  const registrations = {
    inscriptions: [{ id: '5', title: 'Liga', seasonId: '3', sections: [], purchaseId: '9' }],
    productIds: ['5'],
  };
  return buildData(
    registrations,
    [{ productId: '5', prices: [{ priceId: '7', paymentMethod: payments.map(() => method) }] }],
    books,
  )[0];
}

describe('the lines of a validation', () => {
  it('rounds each due, and sends no free line', () => {
    const { transactions } = groupOf([monthly(99), once(0)]);
    // 99 with 21 percent is 119.79, rounded to 120, and three dues make 360. Rounding only the sum
    // would give 359.
    expect(transactions[0]).toMatchObject({ concept: 'Cuota - Mes', amount: 120, dues: 3, total: 360 });
    expect(transactions.map(lacksSection)).toEqual([true, false]);
    expect(createDbTransactions(transactions)).toMatchObject([{ value: 120, date: '2030-01-05', purchaseId: '9' }]);
  });

  it('offers the methods that club and account allow', () => {
    // The club rules out DOM, and the account's `allowTransfer: false` takes TRA away.
    expect(groupOf([once(1)]).paymentMethods.map(({ code }) => code)).toEqual(['STR', 'CAS']);
  });

  it('asks for no section in a club that has none', () => {
    expect(groupOf([once(1)], 'CAS', { sections: [] }).transactions.some(lacksSection)).toBe(false);
  });

  it('charges only one-off card lines at once', () => {
    // 1000 and 100 give 1210 and 121. The monthly 500 is left out for its recurrence.
    expect(chargedNow(createDbTransactions(groupOf([once(1000), monthly(500), once(100)], 'STR').transactions))).toBe(
      1331,
    );
  });

  it('starts a line that becomes recurrent on its first due', () => {
    const group = groupOf([once(1000)]);
    expect(editedLine(group.transactions[0], { concept: 'A', recurrence })).toMatchObject({
      date: '2030-01-05',
      total: 3630,
    });
    // An added line without a tax is charged at its bare price, and without a method it falls back
    // to CAS.
    expect(addedLine(group, { concept: 'B', price: 500 }, 1)).toMatchObject({
      id: '0_added_1',
      method: 'CAS',
      total: 500,
    });
  });

  it('keeps the sum of merged lines through an edit, and leaves recurrent ones alone', () => {
    const group = groupOf([once(99), monthly(99), once(99), monthly(99), once(99)]);
    const grouped = showGroups([group], sections);
    expect(grouped.map(({ total }) => total)).toEqual([360, 360, 360]);
    // The merged price is 297, which taxed anew would give 359, so the edit has to keep the 360 of
    // three lines rounded apart.
    expect(editedLine(grouped[0], { concept: 'Liga', section: sections[0] })).toMatchObject({
      amount: 360,
      total: 360,
    });
    // Merging builds new objects, so the group's own lines stay as they were.
    expect(group.transactions[0].inscriptions).toBeUndefined();
    expect(showGroups([group], [sections[1]])[0].section).toBe(sections[1]);
  });
});
