/*
 * Turns a stored product into the values that the price form edits, going down from the product
 * through groups, options and prices to single payments. `productValues` is the entry for a whole
 * product and passes the context along, which supplies the coin for converting amounts, the known
 * taxes and the defaults of a blank option. Where the form offers two shapes, the simpler one is
 * chosen just when it can hold everything that is stored.
 */
import { toMajor } from '@core/money';
import type { PriceOption, ProductGroup, ProductGroupSub, ProductPrice, ShopProductRecord } from '@core/records';
import { onPayDay, readSeries } from '@core/days/recurrence';
import type { StoredSeries } from '@core/days/recurrence';
import { isSingleGroup, optionTitle } from '../../payment/products';
import type { PriceContext } from './price-setup.service';
import { newOption, noInstalments } from './price-values';
import type {
  AmountValues,
  GroupValues,
  InstalmentValues,
  OptionValues,
  PaymentValues,
  PriceValues,
  ProductValues,
} from './price-values';

/** Reads a stored product into the values of the form. Throws if an element is missing. */
export function productValues(product: ShopProductRecord, context: PriceContext): ProductValues {
  return {
    savingId: product.savingId,
    mandatory: !!product.mandatory,
    groupsForm: product.productGroup.map((group) => groupValues(group, context)),
  };
}

/**
 * A start that ends in '-15' gives pay day 15, as `slice(8)` skips the eight characters of year
 * and month. Without an `until` the series ends after `count` payments, and that number goes into
 * the field that otherwise holds the last month.
 */
export function instalmentValues(stored: StoredSeries): InstalmentValues {
  const { start, interval, until, count } = readSeries(stored);
  return {
    paymentDay: Number(start.slice(8)),
    repeat: interval,
    firstPaymentMonth: onPayDay(start, 1),
    endPayment: until ? 'month' : 'times',
    endPaymentMonth: until ? onPayDay(until, 1) : (count ?? null),
  };
}

function groupValues(group: ProductGroup, context: PriceContext): GroupValues {
  // A sole option with a title is a list of one, whose title a single group would drop.
  const isList = group.productGroupSub.length > 0 && !isSingleGroup(group);
  // A group stored without options comes out as 'SIM' with one blank option, so the form has
  // something to show.
  const options = group.productGroupSub.map((option) => optionValues(option, context));
  return {
    id: group.id,
    attributesId: isList ? (group.productGroupAttributes[0]?.id ?? null) : null,
    title: group.name,
    description: group.description ?? null,
    mandatory: !!group.mandatory,
    type: isList ? 'VAR' : 'SIM',
    subProductsForm: options.length ? options : [newOption(context)],
  };
}

function optionValues(option: ProductGroupSub, context: PriceContext): OptionValues {
  // The defaults replace undefined, and a stored null stays null, so the tests against null below
  // cover both. A stock of 0 is still a limit: `stockActive` is then true.
  const {
    id,
    stock = null,
    minBirthdate = null,
    maxBirthdate = null,
    gender = null,
    productGroupSubPrice: prices,
  } = option;
  const [first] = prices;
  // The length is tested first: without prices `first` is undefined, and taking it apart would
  // throw.
  const isSimple = prices.length === 1 && hasOnlyAnAmount(first);
  // The blank option fills whichever price form is not in use. It has to come first, since the
  // later entries overwrite it.
  return {
    ...newOption(context),
    id,
    attribute0: optionTitle(option) || null,
    advancedPrice: !isSimple,
    ...(isSimple
      ? { simplePriceForm: { id: first.id, ...amountValues(first.data[0], context) } }
      : { advancedPriceForm: prices.map((price) => priceValues(price, context)) }),
    stockActive: stock !== null,
    stockAvailable: stock ?? 0,
    birthdateActive: minBirthdate !== null || maxBirthdate !== null,
    minBirthdate,
    maxBirthdate,
    genderActive: gender !== null,
    gender,
  };
}

/** The simple form has no place for anything else, so a save would drop it. */
function hasOnlyAnAmount({ name, description, data }: ProductPrice): boolean {
  const [payment] = data;
  return !name && !description && data.length === 1 && !payment.name && !payment.recurrent;
}

function priceValues({ id, name, description, data }: ProductPrice, context: PriceContext): PriceValues {
  const paymentBreakdownForm = data.map((payment) => paymentValues(payment, context));
  return { id, title: name ?? null, description: description ?? null, paymentBreakdownForm };
}

function paymentValues(payment: PriceOption, context: PriceContext): PaymentValues {
  // A rule counts just for a payment that is marked as recurrent; one left on a single payment is
  // read as null.
  const storedRecurrence = (payment.recurrent && payment.recurrence) || null;
  return {
    ...amountValues(payment, context),
    ...(storedRecurrence ? instalmentValues(storedRecurrence) : noInstalments),
    name: payment.name ?? null,
    recurrent: !!payment.recurrent,
    storedRecurrence,
  };
}

/** A tax that the form cannot show any more is left out, so that the form asks for another. */
function amountValues({ value, tax, paymentMethods }: PriceOption, context: PriceContext): AmountValues {
  // Ids are compared as text, so 7 and '7' are the same tax. The id is then taken from the
  // context's list, in the type used there.
  return {
    value: toMajor(value, context.coin),
    tax: context.taxes.find(({ id }) => String(id) === String(tax))?.id ?? null,
    paymentMethodForm: paymentMethods,
  };
}
