import type {
  AmountValues,
  GroupValues,
  OptionValues,
  PaymentValues,
  PriceValues,
  ProductValues,
} from './price-values';

/** What one price charges. It counts as a whole, so that the payments of two people never mix. */
interface Charge<Values> {
  /** How a question names it. */
  title: string;
  values: Values;
}

type EditedPrice = Omit<PriceValues, 'paymentBreakdownForm'> & { payments: Charge<PaymentValues[]> };
type EditedOption = Omit<OptionValues, 'simplePriceForm' | 'advancedPriceForm'> & {
  price: Charge<OptionValues['simplePriceForm']>;
  prices: EditedPrice[];
};
type EditedGroup = Omit<GroupValues, 'subProductsForm'> & { options: EditedOption[] };

/** The values of the price form, as two people may change them at once. */
export type EditedPrices = Omit<ProductValues, 'groupsForm'> & { groups: EditedGroup[] };

/** `money` writes an amount in major units. */
export function editedPrices(
  { groupsForm, ...product }: ProductValues,
  money: (amount: number) => string,
): EditedPrices {
  const textOf = ({ name, value }: AmountValues & { name?: string | null }) =>
    [name, money(value)].filter(Boolean).join(' ');
  const optionOf = ({ simplePriceForm, advancedPriceForm, ...option }: OptionValues): EditedOption => ({
    ...option,
    price: { title: textOf(simplePriceForm), values: simplePriceForm },
    prices: advancedPriceForm.map(({ paymentBreakdownForm: values, ...price }) => ({
      ...price,
      payments: { title: values.map(textOf).join(' + '), values },
    })),
  });
  return {
    ...product,
    groups: groupsForm.map(({ subProductsForm, ...group }) => ({ ...group, options: subProductsForm.map(optionOf) })),
  };
}

export function priceValuesOf({ groups, ...product }: EditedPrices): ProductValues {
  const valuesOf = ({ price, prices, ...option }: EditedOption): OptionValues => ({
    ...option,
    simplePriceForm: price.values,
    advancedPriceForm: prices.map(({ payments, ...plan }) => ({ ...plan, paymentBreakdownForm: payments.values })),
  });
  return {
    ...product,
    groupsForm: groups.map(({ options, ...group }) => ({ ...group, subProductsForm: options.map(valuesOf) })),
  };
}

/** Names the prices' fields in a question. */
export const priceLabels = {
  savingId: 'module.store.select_saving',
  groups: 'module.registrations.prices',
  'groups.title': 'global.placeholder.title',
  'groups.description': 'global.placeholder.description',
  'groups.options.attribute0': 'global.placeholder.title',
  'groups.options.price': 'module.registrations.price',
  'groups.options.stockAvailable': 'module.store.available_seats',
  'groups.options.prices.title': 'global.placeholder.title',
  'groups.options.prices.description': 'global.placeholder.description',
  'groups.options.prices.payments': 'module.registrations.price',
};
