/*
 * Runs PriceForm on a fixed stored product and checks what prices() returns after edits, along
 * with validity, copies, offered methods and unfolded panels. Most tests start from open(), which
 * builds the model and hands out the parts that they edit. No component is rendered, so a test
 * that changes a type, an account or a limit also calls the function that applies the change. The
 * last test goes further and merges the edits of two people before it converts the values back.
 */
import type { PaymentMethodCode, PriceOption, SavingRecord, ShopProductRecord } from '@core/records';
import { dueDays } from '@core/days/recurrence';
import { merge } from '@shared/forms/merge';
import { editedPrices, priceValuesOf } from './edited-prices';
import { applyOptionSwitches } from './price-controls';
import { PriceForm } from './price-form';
import type { PriceContext } from './price-setup.service';
import { productPrices } from './values-to-product';

/**
 * The account "all" accepts every kind that it is asked about, while "transfer" refuses STR and
 * DOM. INT is configured and allowed, yet the lists expected below leave it out.
 */
const context: PriceContext = {
  savings: [
    { id: 'all', allowTransfer: true, allowDom: true, allowStripe: true },
    { id: 'transfer', allowTransfer: true, allowDom: false, allowStripe: false },
  ] as SavingRecord[],
  taxes: [{ id: 'vat', title: 'IVA', percent: 21, deleteable: true }],
  paymentMethods: (['STR', 'TRA', 'INT', 'DOM', 'CAS'] as const).map((code) => ({
    code,
    name: code,
    description: null,
    allow: true,
  })),
  coin: { symbol: '€', decimals: 2 },
};

/**
 * The record counts in minor units: 1999 here is 19.99 in the form, as the coin has two decimals.
 */
const once: PriceOption = { recurrent: false, value: 1999, tax: 'vat', paymentMethods: ['STR', 'CAS'] };
/** Written at midnight in Spain, which is still December in UTC. */
const monthly = (end: string): PriceOption => ({
  ...once,
  name: 'Cuota',
  recurrent: true,
  recurrence: { initDate: '2027-01-01', rrule: `DTSTART:20261231T230000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;${end}` },
});
/**
 * Null means that a limit is off, and switching a limit off in the form must send exactly this
 * null again.
 */
const noLimits = { stock: null, minBirthdate: null, maxBirthdate: null, gender: null };
/**
 * An only price without a title, whose one payment has no name and no series, opens in the simple
 * mode. The id of the price follows from the option, such as A1 for A.
 */
const simple = (id: string) => ({
  id,
  name: { title: id },
  ...noLimits,
  productGroupSubPrice: [{ id: `${id}1`, data: [once] }],
});

/**
 * Builds a new product on each call, so a test may change one and still compare with an untouched
 * one. A has simple pricing with limits, among them a stock of 0, which must not be taken for no
 * limit. B has two titled prices, one of them with two series. The second group has no attributes
 * and a nameless option, so it opens as a single group.
 */
const stored = () =>
  ({
    savingId: 'all',
    mandatory: true,
    productGroup: [
      {
        ...{ id: 'list', name: 'Categoría', description: '', mandatory: true },
        productGroupAttributes: [{ id: 'titles', name: 'title', values: ['A', 'B', 'C'] }],
        productGroupSub: [
          { ...simple('A'), stock: 0, gender: 'female', minBirthdate: 2010 },
          {
            ...simple('B'),
            stock: 20,
            productGroupSubPrice: [
              { id: 'B1', name: 'Entero', description: 'Con descuento', data: [{ ...once, name: 'Pago' }] },
              { id: 'B2', name: 'Por meses', data: [monthly('COUNT=4'), monthly('UNTIL=20270430T220000Z')] },
            ],
          },
          { ...simple('C'), stock: 5 },
        ],
      },
      {
        ...{ id: 'single', name: 'Balón', mandatory: false, productGroupAttributes: [] },
        productGroupSub: [{ ...simple('D'), name: null }],
      },
    ],
  }) as ShopProductRecord;

/**
 * The handles lead to the list group and to B's second price, which holds the series that ends by
 * count and the one that ends by date.
 */
function open(product = stored()) {
  const model = new PriceForm(context, product);
  const group = model.groups.at(0);
  const options = group.controls.subProductsForm;
  const price = options.at(1).controls.advancedPriceForm.at(1);
  const setType = (type: 'SIM' | 'VAR') => {
    group.patchValue({ type });
    // Patching the type alone would leave the options enabled as before.
    model.changeGroupType(group);
  };
  // Converts the form anew on each call, so it shows the edits made up to then.
  const savedOptions = () => model.prices().productGroup[0].productGroupSub;
  return { model, group, options, price, payments: price.controls.paymentBreakdownForm, setType, savedOptions };
}

/**
 * Without marks only the methods that the account offers come back.
 */
const codesOf = (model: PriceForm, marked: PaymentMethodCode[] = []) =>
  model.methodsWith(marked).map(({ code }) => code);

describe('PriceForm', () => {
  it('saves a stored product unchanged if nothing is touched', () => {
    const { model } = open();
    expect(model.configurationForm.valid).toBe(true);
    // The strict comparison also fails on a key that is present but undefined, such as a name for
    // the untitled price of A.
    expect(model.prices()).toStrictEqual(stored());
  });

  // Each of these shapes has something that the simple mode cannot show: a second payment, a
  // series or a payment's name. The price must open as an advanced one, where a title is required.
  it.each([
    [
      'two payments',
      [
        { ...once, name: 'Señal' },
        { ...once, name: 'Resto', value: 500 },
      ],
    ],
    ['a series', [monthly('COUNT=4')]],
    ['a named payment', [{ ...once, name: 'Señal' }]],
  ])('keeps %s of a price without a title, and asks for the title', (_, data) => {
    const product = stored();
    const [price] = product.productGroup[1].productGroupSub[0].productGroupSubPrice;
    price.data = data;
    const { model } = open(product);
    const saved = () => model.prices().productGroup[1].productGroupSub[0].productGroupSubPrice;
    // The data must survive even while the form is invalid for want of a title.
    expect(saved()).toMatchObject([{ id: price.id, data }]);
    expect(model.configurationForm.valid).toBe(false);
    model.groups.at(1).controls.subProductsForm.at(0).controls.advancedPriceForm.at(0).patchValue({ title: 'Plan' });
    expect(model.configurationForm.valid).toBe(true);
  });

  // The name survives here although a single group does not ask for it. A list that is turned into
  // a single group sends null instead, as a later test expects.
  it('keeps the title of the only option of a group', () => {
    const product = stored();
    product.productGroup[1].productGroupSub[0].name = { title: 'Autonómica' };
    expect(open(product).model.prices().productGroup[1].productGroupSub[0].name).toEqual({ title: 'Autonómica' });
  });

  // In floating point 8.575 times 100 comes out just under 857.5, so rounding the bare product
  // would give 857. With no decimals, 2.5 rounds up to 3.
  it.each([
    { value: 19.99, decimals: 2, minor: 1999 },
    { value: 8.575, decimals: 2, minor: 858 },
    { value: 2.5, decimals: 0, minor: 3 },
  ])('sends $value with $decimals decimals as $minor', ({ value, decimals, minor }) => {
    const model = new PriceForm({ ...context, coin: { symbol: '¤', decimals } }, stored());
    model.groups.at(1).controls.subProductsForm.at(0).controls.simplePriceForm.patchValue({ value });
    expect(model.prices().productGroup[1].productGroupSub[0].productGroupSubPrice[0].data[0].value).toBe(minor);
  });

  // The last month counts in full. From January to December, every month gives 12 dues and every
  // third month gives 4, in January, April, July and October. Day 28 still falls due if January is
  // also the last month.
  it.each([
    { paymentDay: 1, repeat: 1, endPaymentMonth: '2027-12-01', dues: 12 },
    { paymentDay: 1, repeat: 1, endPaymentMonth: '2027-06-01', dues: 6 },
    { paymentDay: 5, repeat: 3, endPaymentMonth: '2027-12-01', dues: 4 },
    { paymentDay: 28, repeat: 1, endPaymentMonth: '2027-01-01', dues: 1 },
  ])('writes $dues dues on day $paymentDay from January to $endPaymentMonth', ({ dues, ...series }) => {
    const { payments, savedOptions } = open();
    payments.at(1).patchValue(series);
    const recurrence = savedOptions()[1].productGroupSubPrice[1].data[1].recurrence!;
    expect(dueDays(recurrence)).toHaveLength(dues);
    expect(Number(recurrence.initDate.slice(8))).toBe(series.paymentDay);
  });

  // The form has a field for the last month but none for a count, so the end must come through
  // from the stored rule while the start moves to 10 January.
  it('keeps a series that ends by count when another of its fields changes', () => {
    const { payments, savedOptions } = open();
    payments.at(0).patchValue({ paymentDay: 10 });
    expect(savedOptions()[1].productGroupSubPrice[1].data[0].recurrence?.rrule).toMatch(
      /^DTSTART:20270110T.*\n.*;COUNT=4$/,
    );
  });

  it('neither sends nor validates the options that a single group hides, and brings them back as they were', () => {
    const { model, options, setType, savedOptions } = open();
    // The empty title makes the third option invalid, which must not matter while the option is
    // hidden.
    options.at(2).patchValue({ attribute0: '' });
    setType('SIM');
    expect(model.configurationForm.valid).toBe(true);
    expect(model.prices().productGroup[0].productGroupAttributes).toEqual([]);
    expect(savedOptions().map(({ id, name }) => [id, name])).toEqual([['A', null]]);

    setType('VAR');
    // The error is back because the option kept its empty title while it was disabled.
    expect(model.configurationForm.valid).toBe(false);
    options.at(2).patchValue({ attribute0: 'C' });
    expect(model.configurationForm.valid).toBe(true);
    expect(model.prices()).toEqual(stored());
  });

  // The switches are only patched, not applied, so this shows that prices() goes by their values
  // and not by which controls are disabled.
  it('sends only the pricing mode and the limits that are switched on', () => {
    const { options, savedOptions } = open();
    options.at(0).patchValue({ stockActive: false, genderActive: false, birthdateActive: false });
    options.at(1).patchValue({ advancedPrice: false });
    expect(savedOptions()[0]).toEqual(simple('A'));
    // B was stored with advanced prices, so its simple price starts afresh: no id, an amount of 0
    // and no methods.
    expect(savedOptions()[1].productGroupSubPrice).toEqual([{ data: [{ ...once, value: 0, paymentMethods: [] }] }]);
  });

  it('refuses a last year of birth before the first, until the limit is switched off', () => {
    const option = open().options.at(0);
    option.patchValue({ maxBirthdate: 2009 });
    expect(option.valid).toBe(false);
    option.patchValue({ birthdateActive: false });
    // Patching the switch does not disable the two years by itself.
    applyOptionSwitches(option);
    // The validity must be brought up to date as far as the root, not just in the option.
    expect(option.root.valid).toBe(true);
  });

  // Option A is stored with a stock of 0 and a first year of 2010. So -3 is below its bound, and
  // 2010 as the last year shows that equal years are in order.
  it.each([
    ['stockAvailable', [0, 8], [0.5, -3]],
    ['minBirthdate', [2010, null], [2010.5, 17, 20101]],
    ['maxBirthdate', [2010, null], [2010.5, 17, 20101]],
  ] as const)('takes only possible numbers as %s', (name, good, bad) => {
    const field = open().options.at(0).controls[name];
    const isTaken = (value: number | null) => {
      field.setValue(value!);
      return field.valid;
    };
    expect(good.map(isTaken)).toEqual([true, true]);
    expect(bad.some(isTaken)).toBe(false);
  });

  it('refuses a negative price and a blank title, but keeps the negative stock of an oversold option', () => {
    const product = stored();
    product.productGroup[0].productGroupSub[0].stock = -1;
    const { model, options } = open(product);
    expect(model.configurationForm.valid).toBe(true);
    expect(model.prices().productGroup[0].productGroupSub[0].stock).toBe(-1);
    options.at(0).controls.simplePriceForm.patchValue({ value: -5 });
    expect(options.at(0).valid).toBe(false);
    // Two spaces satisfy the required validator, so it takes the check for blanks to refuse them.
    model.groups.at(1).patchValue({ title: '  ' });
    expect(model.groups.at(1).valid).toBe(false);
  });

  it('makes copies that are valid, have no ids and share nothing with their source', () => {
    const { model, group } = open();
    model.duplicateGroup(group);
    const copy = model.groups.at(2).controls.subProductsForm.at(1).controls.advancedPriceForm.at(1);
    // Changing a payment deep inside the copy would show up in the original if the two shared any
    // control.
    copy.controls.paymentBreakdownForm.at(1).patchValue({ firstPaymentMonth: '2027-03-01' });
    const [original, , copied] = model.prices().productGroup;
    expect(model.configurationForm.valid).toBe(true);
    expect(original).toEqual(stored().productGroup[0]);
    expect(copied.productGroupSub).toHaveLength(3);
    expect(JSON.stringify(copied)).not.toContain('"id"');
  });

  it('clears every method, in hidden options too, when the account changes', () => {
    const { model, setType } = open();
    expect(codesOf(model)).toEqual(['STR', 'TRA', 'DOM', 'CAS']);
    // Hides B and C before the account changes, so that the clearing has to reach disabled
    // options.
    setType('SIM');
    model.configurationForm.patchValue({ savingId: 'transfer' });
    model.changeSaving();
    setType('VAR');
    expect(codesOf(model)).toEqual(['TRA', 'CAS']);
    // CAS is offered by the new account too, yet it must be gone: the marks are cleared, not
    // filtered.
    expect(JSON.stringify(model.prices())).not.toMatch(/STR|CAS/);
  });

  // Every price of the stored product takes cards and cash.
  it.each<[string, Partial<PriceContext>, PaymentMethodCode[]]>([
    [
      'the account refuses cards',
      { savings: [{ id: 'all', allowStripe: false }] as SavingRecord[] },
      ['TRA', 'DOM', 'CAS'],
    ],
    ['the account has never been asked', { savings: [{ id: 'all' }] as SavingRecord[] }, ['STR', 'TRA', 'DOM', 'CAS']],
    ['the account is gone', { savings: [] }, []],
    [
      'the club has switched cards off',
      { paymentMethods: context.paymentMethods.map((method) => ({ ...method, allow: method.code !== 'STR' })) },
      ['TRA', 'DOM', 'CAS'],
    ],
    ['the club has given up cards', { paymentMethods: context.paymentMethods.slice(1) }, ['TRA', 'DOM', 'CAS']],
  ])('keeps the methods of all prices while %s', (_, changes, offered) => {
    const model = new PriceForm({ ...context, ...changes }, stored());
    expect(model.configurationForm.valid).toBe(true);
    // Opening and saving must not drop a method merely because it is no longer offered.
    expect(model.prices()).toStrictEqual(stored());
    expect(codesOf(model)).toEqual(offered);
    // Methods that are already marked are added to the offered ones, even if the configuration has
    // no entry for them.
    expect(codesOf(model, ['STR', 'CAS'])).toEqual(expect.arrayContaining([...offered, 'STR', 'CAS']));
  });

  it('opens exactly the panels that lead to the first invalid element', () => {
    const { model, group, options, price, payments } = open();
    // The second group starts unfolded and is invalid as well, but it comes later, so its panel
    // must be closed again.
    model.setOpen(model.groups.at(1), true);
    payments.at(1).patchValue({ name: '' });
    model.groups.at(1).patchValue({ title: '' });
    model.openFirstInvalid();
    const path = [group, options.at(1), price, payments.at(1)];
    // Turns each open panel into its place on the path; a panel that is not on it would give -1.
    expect(model.openPanels().map((panel) => path.findIndex((step) => step === panel))).toEqual([0, 1, 2, 3]);
  });

  it('keeps sold the places that were sold meanwhile, and the prices that somebody else has set', () => {
    const { model, options } = open();
    // The amounts only go into the titles of the charges, so plain String is enough here.
    const valuesOf = (form: PriceForm) => editedPrices(form.configurationForm.getRawValue(), String);
    const before = valuesOf(model);
    // This person sets C to 9 places and 25.00, while the other sets B and C to 3 places, raises
    // B's first price to 30.00 and adds E.
    options.at(2).patchValue({ stockAvailable: 9 });
    options.at(2).controls.simplePriceForm.patchValue({ value: 25 });
    const present = stored();
    const [, plans, last] = present.productGroup[0].productGroupSub;
    plans.stock = last.stock = 3;
    plans.productGroupSubPrice[0].data = [{ ...once, name: 'Pago', value: 3000 }];
    present.productGroup[0].productGroupSub.push({ ...simple('E'), stock: null });
    const { values } = merge({
      stored: before,
      shown: before,
      typed: valuesOf(model),
      present: valuesOf(new PriceForm(context, present)),
    });

    const [group] = productPrices(priceValuesOf(values), context.coin).productGroup;
    expect(group.productGroupAttributes[0].values).toEqual(['A', 'B', 'C', 'E']);
    // C was changed by both, and the typed 9 wins over 3. B takes the other person's 3, and the
    // new E comes along without a limit.
    expect(group.productGroupSub.map(({ stock }) => stock)).toEqual([0, 3, 9, null]);
    expect(group.productGroupSub.map((option) => option.productGroupSubPrice[0].data[0].value)).toEqual([
      ...[1999, 3000, 2500, 1999],
    ]);
  });
});
