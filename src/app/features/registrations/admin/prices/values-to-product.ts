/*
 * Translates the values of the price form into the nested body of a product. The path runs from
 * groups through their options and prices down to single payments, and each level builds its own
 * part and calls the next. The coin is handed all the way down because amounts become minor units
 * only at the bottom, in amountBody. Ids that the form holds go back with their parts, and a
 * recurrence that still describes the same series goes back as it was stored.
 */
import { toMinor } from '@core/money';
import type {
  Id,
  PriceOption,
  ProductGroupBody,
  ProductGroupSubBody,
  ProductPriceBody,
  ProductPrices,
} from '@core/records';
import { onPayDay, priceRecurrence } from '@core/days/recurrence';
import type { PaymentSeries } from '@core/days/recurrence';
import type { PriceContext } from './price-setup.service';
import { shownOptions } from './price-values';
import type {
  AmountValues,
  GroupValues,
  InstalmentValues,
  OptionValues,
  PaymentValues,
  PriceValues,
  ProductValues,
} from './price-values';
import { instalmentValues } from './product-to-values';

type Coin = PriceContext['coin'];

/** Writes the values of a valid form as a product. What the form hides is left out. */
export function productPrices({ savingId, mandatory, groupsForm }: ProductValues, coin: Coin): ProductPrices {
  return { savingId: savingId!, mandatory, productGroup: groupsForm.map((group) => groupBody(group, coin)) };
}

/** Returns the series of a payment, or null while a field of it is empty. */
export function seriesOf(values: InstalmentValues): PaymentSeries | null {
  const { paymentDay, repeat: interval, firstPaymentMonth, endPayment, endPaymentMonth: end } = values;
  // Zero and empty text count as empty too, so an interval of 0 gives null instead of a series.
  if (!paymentDay || !interval || !firstPaymentMonth || !end) return null;
  const start = onPayDay(firstPaymentMonth, paymentDay);
  // With 'times', an end of '3' becomes a count of 3; otherwise the end is a month, and the series
  // runs until the pay day in it.
  if (endPayment === 'times') return { start, interval, count: Number(end) };
  return { start, interval, until: onPayDay(String(end), paymentDay) };
}

/**
 * Spreading false adds nothing, so a part without an id is written without the key, not with a
 * null.
 */
const idOf = (id: Id | null) => id !== null && { id };
const descriptionOf = (description: string | null) => description !== null && { description };

function groupBody(group: GroupValues, coin: Coin): ProductGroupBody {
  const isList = group.type === 'VAR';
  // One list feeds both the attribute values and productGroupSub, so the two agree in content and
  // order.
  const options = shownOptions(group);
  const values = options.map(({ attribute0 }) => attribute0!);
  return {
    ...idOf(group.id),
    name: group.title!,
    ...descriptionOf(group.description),
    mandatory: group.mandatory,
    productGroupAttributes: isList ? [{ ...idOf(group.attributesId), name: 'title', values }] : [],
    productGroupSub: options.map((option) => optionBody(option, isList, coin)),
  };
}

function optionBody(option: OptionValues, isInList: boolean, coin: Coin): ProductGroupSubBody {
  // A simple price is written as one price without a name that holds a single payment, which never
  // recurs.
  const { simplePriceForm: simple } = option;
  return {
    ...idOf(option.id),
    name: isInList ? { title: option.attribute0! } : null,
    productGroupSubPrice: option.advancedPrice
      ? option.advancedPriceForm.map((price) => priceBody(price, coin))
      : [{ ...idOf(simple.id), data: [{ recurrent: false, ...amountBody(simple, coin) }] }],
    stock: option.stockActive ? option.stockAvailable : null,
    minBirthdate: option.birthdateActive ? option.minBirthdate : null,
    maxBirthdate: option.birthdateActive ? option.maxBirthdate : null,
    gender: option.genderActive ? option.gender : null,
  };
}

function priceBody({ id, title, description, paymentBreakdownForm }: PriceValues, coin: Coin): ProductPriceBody {
  const data = paymentBreakdownForm.map((payment) => ({
    recurrent: !!payment.recurrent,
    ...(payment.recurrent && { recurrence: recurrenceOf(payment) }),
    name: payment.name!,
    ...amountBody(payment, coin),
  }));
  return { ...idOf(id), name: title!, ...descriptionOf(description), data };
}

function recurrenceOf(payment: PaymentValues): PriceOption['recurrence'] {
  const series = seriesOf(payment)!;
  const stored = payment.storedRecurrence;
  // The stored recurrence takes the same way through the form's values as the edited one, so equal
  // series give equal JSON. It is then kept untouched instead of being written anew.
  const isUnchanged = stored && JSON.stringify(seriesOf(instalmentValues(stored))) === JSON.stringify(series);
  return isUnchanged ? stored : priceRecurrence(series);
}

function amountBody({ value, tax, paymentMethodForm }: AmountValues, coin: Coin) {
  return { value: toMinor(value, coin), tax: tax!, paymentMethods: paymentMethodForm };
}
