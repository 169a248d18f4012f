/*
 * Checks how offered products become the entries of the payment step, and what is read back from
 * them: payments, totals, purchases, agreements and lost choices. The helpers build plain records,
 * from the payment up to the product, and `entry` passes them through the real `entryOf`. Tests
 * then read or set the signals of the result directly, without any component or service.
 */
import type { PriceOption, ProductGroupSub, ShopProductRecord } from '@core/records';
import {
  agreementOf,
  entryOf,
  isSameAgreement,
  lacksProduct,
  lostChoices,
  paymentsOf,
  purchaseOf,
  totalOf,
} from './payment-choices';
import type { Pricing } from './payment-choices';

/**
 * With a tax of 21 percent, a value of 1000 is charged as 1210. `translate` returns its key, so
 * tests can compare keys instead of texts.
 */
const pricing: Pricing = { taxes: [{ id: '1', percent: 21 }], methods: [], translate: (key) => key };
/**
 * A rule makes the payment recurrent and supplies the end of the series, such as `COUNT=3`. The
 * start, 23:00 UTC on 31 December, is midnight on 1 January at UTC+1, which matches `initDate`.
 */
const payment = (value: number, rule?: string): PriceOption => ({
  value,
  tax: '1',
  paymentMethods: ['CAS', 'DOM'],
  recurrent: !!rule,
  recurrence: rule
    ? { initDate: '2025-01-01', rrule: `DTSTART:20241231T230000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;${rule}` }
    : undefined,
});
/**
 * Every option has two prices with the same payments, so option `a` has the price ids `a1` and
 * `a2`.
 */
const option = (id: string, more: Partial<ProductGroupSub> = {}, data = [payment(1000)]) => ({
  id,
  name: { title: id },
  productGroupSubPrice: [
    { id: `${id}1`, data },
    { id: `${id}2`, data },
  ],
  ...more,
});
/**
 * The first group is mandatory and the others are not, so the order of the groups decides what is
 * taken from the start.
 */
const entry = (groups: object[][], more: Partial<Pricing> = {}) => {
  const productGroup = groups.map((productGroupSub, index) => ({ mandatory: !index, productGroupSub }));
  return entryOf({ id: '7', productGroup } as ShopProductRecord, 'Campus', { ...pricing, ...more });
};

describe('the choices of the payment step', () => {
  it.each([
    [[payment(1000)], 1210],
    [[payment(1000, 'COUNT=10')], 12100],
    [[payment(1000, 'UNTIL=20250430T220000Z')], 6050],
    [[payment(99, 'COUNT=3'), payment(99)], 480],
  ])('add what is charged for the chosen groups: case %#', (data, total) => {
    // Option `b` is in an optional group and adds nothing, and the null entry is skipped. The
    // `UNTIL` case has five monthly charges, 5 × 1210 = 6050. In the last case each charge is
    // rounded by itself: 99 with tax is 119.79, so 120, and four of them make 480, while rounding
    // the sum would give 479.
    expect(totalOf(paymentsOf([entry([[option('a', {}, data)], [option('b')]]), null]))).toBe(total);
  });

  it.each([
    [null, 'simple'],
    ['{}', 'simple'],
    [{ title: 'Only' }, 'multiple'],
  ] as const)('take a sole option named %j for a %s group', (name, type) => {
    // A null name and the text `{}` both count as no name, and a sole option without a name makes
    // the group simple.
    expect(entry([[option('a', { name })]]).groups[0].type).toBe(type);
  });

  it('start on the first option that suits the buyer, while the office may take any', () => {
    const options = [
      option('a', { stock: -1 }),
      option('b', { maxBirthdate: 2012 }),
      option('c', { gender: 'male' }),
      option('d'),
    ];
    // Each of the first three options fails this buyer for one reason: `a` for its stock, `b` for
    // the year of birth and `c` for the gender.
    const girl = { birthdate: '2013-01-01', gender: 'female' };
    const group = (more: Partial<Pricing>, offered = options) => entry([offered], more).groups[0];
    expect(group({ buyer: girl }).product()?.name).toBe('d');
    // Unknown traits rule nothing out, so `b` suits a buyer without a birthdate, but `a` is still
    // passed over for its stock.
    expect(group({ buyer: {} }).product()?.name).toBe('b');
    expect(group({ buyer: girl }, options.slice(0, 3)).product()).toBeUndefined();
    const atTheCounter = { buyer: girl, isOffice: true };
    // The office may take any option, yet the preselection still looks for one that suits the
    // buyer.
    expect(group(atTheCounter).product()?.name).toBe('d');
    expect(group(atTheCounter).products.filter(({ cannotPurchase }) => cannotPurchase)).toEqual([]);
    const unnamed = option('a', { name: null, stock: 0 });
    const unsuitable = [options.slice(0, 3), options.slice(0, 1), [unnamed], []];
    const groups = unsuitable.map((offered) => group(atTheCounter, offered));
    expect(groups.map(({ product }) => product()?.name)).toEqual([undefined, undefined, '', undefined]);
    // A group lacks its product when it has options to choose from and none is taken. The unnamed
    // sole option is taken even with a stock of 0, and a group without options has nothing to
    // lack.
    expect(groups.map(lacksProduct)).toEqual([true, true, false, false]);
  });

  it('keep the way of paying when another price is taken', () => {
    const bought: Pricing['bought'] = [{ priceId: 'a1', paymentMethod: ['DOM'] }];
    const changed = entry([[option('a'), option('b')]], { bought, isOffice: true });
    changed.groups[0].product.set(changed.groups[0].products[1]);
    // `CAS` comes first among the methods of the new price, so `DOM` here shows that the earlier
    // choice was carried over.
    expect(purchaseOf(changed).prices).toEqual([{ priceId: 'b1', paymentMethod: ['DOM'] }]);
  });

  const dues = payment(1000, 'COUNT=2');
  // Moves both the first day and the start of the rule by one month, leaving amount and count
  // alone, so that only the days differ.
  const later = { initDate: '2025-02-01', rrule: dues.recurrence!.rrule.replace('20241231', '20250131') };
  it.each<[string, boolean, Partial<ProductGroupSub>, PriceOption?, Partial<Pricing>?]>([
    ['another amount', false, {}, payment(2000, 'COUNT=2')],
    ['other days', false, {}, { ...dues, recurrence: later }],
    ['another name', false, { name: { title: 'Afternoon' } }],
    ['no place left', false, { stock: 0 }],
    ['no place left but the one that the buyer may hold', true, { stock: 0 }, dues, { held: ['a2'] }],
    ['nothing but what else is offered', true, {}],
  ])('tell whether the buyer still gets what they agreed to: %s', (_, isSame, more, data = dues, pricing = {}) => {
    const agreed = agreementOf([entry([[option('a', {}, [dues])]])]);
    // Option `b` and the group with `c` were not part of the agreement, and must not count as a
    // change. In the case with a held place, `a2` is held while `a1` was agreed to: both belong to
    // option `a`.
    const present = entry([[option('a', more, [data]), option('b')], [option('c')]], {
      ...pricing,
      bought: agreed.purchases[0].prices,
    });
    expect(isSameAgreement(agreed, agreementOf([present]))).toBe(isSame);
  });

  it('show during a validation what was bought, and nothing else', () => {
    const twoPayments = [payment(1), payment(2)];
    const bought: Pricing['bought'] = [{ priceId: 'c2', paymentMethod: ['DOM', 'CAS'] }];
    const validated = entry([[option('a')], [option('b'), option('c', {}, twoPayments)]], { bought, isOffice: true });
    // The mandatory first group is left out because nothing in it was bought. The two methods
    // belong to the two payments of `c2` in this order, and a null entry gives an empty purchase.
    expect([validated, null].map(purchaseOf)).toEqual([{ productId: '7', prices: bought }, {}]);
  });

  // The order of the methods counts: where `DOM` is no longer possible, the cases expect the
  // remaining `CAS`.
  const paidBy = (...paymentMethods: PriceOption['paymentMethods']) => ({ ...payment(1000), paymentMethods });
  const debitsAreGivenUp = [{ code: 'DOM', name: 'Debit', description: null, allow: false }] as const;
  it.each<[string, PriceOption[], Partial<Pricing>, method: string | undefined, lost: string]>([
    ['nothing', [paidBy('CAS', 'DOM')], {}, 'DOM', ''],
    ['a deleted price', [], {}, undefined, 'chosen_gone'],
    ['a method that the price no longer names', [paidBy('CAS')], {}, 'CAS', 'method_gone'],
    [
      'a method that the club has given up',
      [paidBy('DOM', 'CAS')],
      { methods: debitsAreGivenUp },
      'CAS',
      'method_gone',
    ],
    [
      'a method that the account no longer takes',
      [paidBy('DOM', 'CAS')],
      { savings: [{ allowDom: false }] },
      'CAS',
      'method_gone',
    ],
    ['the only method', [paidBy('DOM')], { methods: debitsAreGivenUp }, 'DOM', 'method_gone'],
    ['a method for what is free', [{ ...paidBy('CAS'), value: 0 }], {}, 'CAS', ''],
  ])('name what a family has chosen and the club no longer offers: %s', (_, data, more, method, lost) => {
    const sent: Pricing['bought'] = [{ priceId: 'a1', paymentMethod: ['DOM'] }];
    // Without data the offer holds just option `b`, so the price `a1` that was sent no longer
    // exists.
    const groups = data.length ? [[option('a', {}, data)]] : [[option('b')]];
    const validated = entry(groups, { bought: sent, isOffice: true, ...more });
    expect(paymentsOf([validated])[0]?.method()?.code).toBe(method);
    // Compares the last part of each message key. An empty text means that nothing was lost, as
    // for a free payment whose method changed, and a sole method stays selected although it is
    // reported.
    expect(
      lostChoices([validated], [{ bought: sent }])
        .map(({ key }) => key.split('.').at(-1))
        .join(),
    ).toBe(lost);
  });

  it('name each registration of which an option has been deleted, although another one offers the same', () => {
    const shared = [option('b'), option('c')];
    const bought = (...ids: string[]) => ids.map((priceId) => ({ priceId, paymentMethod: [] }));
    const inscriptions = [
      { title: 'First week', bought: bought('b1') },
      { title: 'Second week', bought: bought('b1', 'a1') },
      { title: 'Third week', bought: [] },
    ];
    // Entries and registrations are paired by position. `a1` is missing from the second offer,
    // while `b1` is still there, and the array must match in length, so the other two
    // registrations may not be named.
    expect(lostChoices([entry([shared]), entry([shared]), null], inscriptions)).toMatchObject([
      { values: { name: 'Second week' } },
    ]);
  });
});
