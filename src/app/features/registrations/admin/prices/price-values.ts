import type { Day, Id, PaymentMethodCode, PriceOption, ProductGroupSub } from '@core/records';
import type { PriceContext } from './price-setup.service';

/** The values of the price form. It mirrors the product level by level; amounts are in major units. */

export interface AmountValues {
  value: number;
  tax: Id | null;
  /** The codes of the marked methods. */
  paymentMethodForm: PaymentMethodCode[];
}

export interface InstalmentValues {
  paymentDay: number | null;
  repeat: number | null;
  /** A month is held as its first day. */
  firstPaymentMonth: Day | null;
  endPayment: 'month' | 'times' | null;
  /** The last month, or the number of instalments. */
  endPaymentMonth: Day | number | null;
}

export interface PaymentValues extends AmountValues, InstalmentValues {
  name: string | null;
  recurrent: boolean | null;
  /** The rule as it is stored. It is sent back letter for letter unless the series is changed. */
  storedRecurrence: PriceOption['recurrence'] | null;
}

export interface PriceValues {
  id: Id | null;
  title: string | null;
  description: string | null;
  paymentBreakdownForm: PaymentValues[];
}

export interface OptionValues {
  id: Id | null;
  /** The title; only the options of a list have one. */
  attribute0: string | null;
  advancedPrice: boolean | null;
  simplePriceForm: AmountValues & { id: Id | null };
  advancedPriceForm: PriceValues[];
  stockActive: boolean;
  stockAvailable: number;
  birthdateActive: boolean;
  minBirthdate: number | null;
  maxBirthdate: number | null;
  genderActive: boolean;
  gender: ProductGroupSub['gender'];
}

export interface GroupValues {
  id: Id | null;
  attributesId: Id | null;
  title: string | null;
  description: string | null;
  mandatory: boolean;
  /** "SIM" is a single option, "VAR" a list to choose from. */
  type: 'SIM' | 'VAR' | null;
  subProductsForm: OptionValues[];
}

export interface ProductValues {
  savingId: Id | null;
  mandatory: boolean;
  groupsForm: GroupValues[];
}

export const noInstalments: InstalmentValues = {
  paymentDay: null,
  repeat: null,
  firstPaymentMonth: null,
  endPayment: null,
  endPaymentMonth: null,
};

const newAmount = ({ taxes }: PriceContext): AmountValues => ({
  value: 0,
  tax: taxes.at(0)?.id ?? null,
  paymentMethodForm: [],
});

export const newPayment = (context: PriceContext): PaymentValues => ({
  ...newAmount(context),
  ...noInstalments,
  name: null,
  recurrent: null,
  storedRecurrence: null,
});

export const newPrice = (context: PriceContext): PriceValues => ({
  id: null,
  title: null,
  description: null,
  paymentBreakdownForm: [newPayment(context)],
});

export const newOption = (context: PriceContext): OptionValues => ({
  id: null,
  attribute0: null,
  advancedPrice: null,
  simplePriceForm: { ...newAmount(context), id: null },
  advancedPriceForm: [newPrice(context)],
  stockActive: false,
  stockAvailable: 0,
  birthdateActive: false,
  minBirthdate: null,
  maxBirthdate: null,
  genderActive: false,
  gender: null,
});

export const newGroup = (context: PriceContext): GroupValues => ({
  id: null,
  attributesId: null,
  title: null,
  description: null,
  mandatory: false,
  type: null,
  subProductsForm: [newOption(context)],
});

/** A club's only account is chosen already. */
export const newProduct = (context: PriceContext): ProductValues => ({
  savingId: context.savings.length === 1 ? context.savings[0].id : null,
  mandatory: false,
  groupsForm: [newGroup(context)],
});

/** A single group hides all options but its first. */
export const shownOptions = ({ type, subProductsForm }: GroupValues): OptionValues[] =>
  type === 'VAR' ? subProductsForm : subProductsForm.slice(0, 1);

/** A copy has no ids, and takes only what its source shows. */
export const copyOfPayment = (payment: PaymentValues): PaymentValues => ({ ...payment, storedRecurrence: null });

export const copyOfPrice = (price: PriceValues): PriceValues => ({
  ...price,
  id: null,
  paymentBreakdownForm: price.paymentBreakdownForm.map(copyOfPayment),
});

export function copyOfOption(option: OptionValues, context: PriceContext): OptionValues {
  const blank = newOption(context);
  return {
    ...option,
    id: null,
    simplePriceForm: option.advancedPrice ? blank.simplePriceForm : { ...option.simplePriceForm, id: null },
    advancedPriceForm: option.advancedPrice ? option.advancedPriceForm.map(copyOfPrice) : blank.advancedPriceForm,
  };
}

export const copyOfGroup = (group: GroupValues, context: PriceContext): GroupValues => ({
  ...group,
  id: null,
  attributesId: null,
  subProductsForm: shownOptions(group).map((option) => copyOfOption(option, context)),
});
