/*
 * Builds the nested form groups of the price configurator from plain values, and switches their
 * parts on and off. The create functions go down from product to group, option, price and payment,
 * and leave the switches unapplied. The matching function for the switches must therefore run on
 * each new part, and again whenever the type, mode, limit or recurrence that it reads has changed.
 */
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { setEnabledSilently } from '@shared/forms/controls';
import { notBlank } from '@shared/forms/not-blank';
import { birthYearControl, yearsInOrder } from '../widgets/birth-years.component';
import type {
  AmountValues,
  GroupValues,
  OptionValues,
  PaymentValues,
  PriceValues,
  ProductValues,
} from './price-values';

/**
 * The controls of the price form. What a switch hides is disabled, so it keeps its value but is not validated. Enabling
 * a part enables all inside it, so each function that applies switches also applies those below.
 */

const { required } = Validators;
const control = <T>(value: T, ...validators: ValidatorFn[]) =>
  new FormControl<T>(value, { nonNullable: true, validators });

/**
 * Lets a minus sign through, so -1 passes and 0.5 fails; the lower bound is left to leastStock.
 */
const wholeNumber = Validators.pattern(/^-?\d+$/);
/** An option that was sold more often than it had places keeps its negative number. */
const leastStock = (stored: number) => Validators.min(Math.min(stored, 0));
/**
 * Expects a list, never null; an empty list is the error.
 */
const paymentMethodSelected: ValidatorFn = ({ value }) => (value.length ? null : { paymentMethodSelected: true });

/**
 * The last year carries this validator as it is. The first year gets the wrapped one below, which
 * stays silent while the option's title is disabled or the control has no parent yet.
 */
const inOrder = yearsInOrder('minBirthdate', 'maxBirthdate');
/** Only the options of a list, which have a title, report it under the first year too. */
const inOrderInList: ValidatorFn = (year) => (year.parent?.get('attribute0')?.enabled ? inOrder(year) : null);

const amountControls = ({ value, tax, paymentMethodForm }: AmountValues) => ({
  value: control(value, required, Validators.min(0)),
  tax: control(tax, required),
  paymentMethodForm: control(paymentMethodForm, paymentMethodSelected),
});

export const createBreakdown = (payment: PaymentValues) =>
  new FormGroup({
    ...amountControls(payment),
    name: control(payment.name, required, notBlank),
    recurrent: control(payment.recurrent, required),
    paymentDay: control(payment.paymentDay, required),
    repeat: control(payment.repeat, required, Validators.min(1)),
    firstPaymentMonth: control(payment.firstPaymentMonth, required),
    endPayment: control(payment.endPayment, required),
    endPaymentMonth: control(payment.endPaymentMonth, required, Validators.min(1), Validators.pattern(/^[\d-]+$/)),
    storedRecurrence: control(payment.storedRecurrence),
  });

export const createPrice = (price: PriceValues) =>
  new FormGroup({
    id: control(price.id),
    title: control(price.title, required, notBlank),
    description: control(price.description),
    paymentBreakdownForm: new FormArray(price.paymentBreakdownForm.map(createBreakdown)),
  });

/**
 * The lower bound of the stock is fixed here, from the value that the option is created with: -1
 * allows -1 and more, 20 allows 0 and more.
 */
export const createSubProduct = (option: OptionValues) =>
  new FormGroup({
    id: control(option.id),
    attribute0: control(option.attribute0, required, notBlank),
    // Without a mode no price is shown, so this is the only place that can say what is missing.
    advancedPrice: control(option.advancedPrice, required),
    simplePriceForm: new FormGroup({
      id: control(option.simplePriceForm.id),
      ...amountControls(option.simplePriceForm),
    }),
    advancedPriceForm: new FormArray(option.advancedPriceForm.map(createPrice)),
    stockActive: control(option.stockActive),
    stockAvailable: control(option.stockAvailable, required, wholeNumber, leastStock(option.stockAvailable)),
    birthdateActive: control(option.birthdateActive),
    minBirthdate: birthYearControl(option.minBirthdate, inOrderInList),
    maxBirthdate: birthYearControl(option.maxBirthdate, inOrder),
    genderActive: control(option.genderActive),
    gender: control(option.gender, required),
  });

export const createGroup = (group: GroupValues) =>
  new FormGroup({
    id: control(group.id),
    attributesId: control(group.attributesId),
    title: control(group.title, required, notBlank),
    description: control(group.description),
    mandatory: control(group.mandatory),
    type: control(group.type, required),
    subProductsForm: new FormArray(group.subProductsForm.map(createSubProduct)),
  });

export const createProduct = (product: ProductValues) =>
  new FormGroup({
    savingId: control(product.savingId, required),
    mandatory: control(product.mandatory),
    groupsForm: new FormArray(product.groupsForm.map(createGroup)),
  });

export type AmountControls = ReturnType<typeof amountControls>;
export type PaymentForm = ReturnType<typeof createBreakdown>;
export type PlanForm = ReturnType<typeof createPrice>;
export type OptionForm = ReturnType<typeof createSubProduct>;
export type GroupForm = ReturnType<typeof createGroup>;
export type ProductForm = ReturnType<typeof createProduct>;

export function applyGroupType({ controls }: GroupForm): void {
  const isList = controls.type.value === 'VAR';
  for (const [index, option] of controls.subProductsForm.controls.entries()) {
    // Outside VAR only the first option counts. A list of three that changes its type keeps the
    // second and third option, disabled, until VAR returns.
    setEnabledSilently(isList || index === 0, option);
    // Applying the switches inside a disabled option would enable some of its controls again.
    if (option.disabled) continue;
    // Settled before the option's switches, because the validator of the first year looks at
    // whether this title is enabled.
    setEnabledSilently(isList, option.controls.attribute0);
    applyOptionSwitches(option);
  }
}

/** Applies the pricing mode and the three limits. */
export function applyOptionSwitches({ controls }: OptionForm): void {
  // A mode that is not chosen yet counts as simple here, so one of the two price parts is enabled
  // and the other disabled.
  const isAdvanced = !!controls.advancedPrice.value;
  setEnabledSilently(!isAdvanced, controls.simplePriceForm);
  setEnabledSilently(isAdvanced, controls.advancedPriceForm);
  // Must follow the line above, which also enables the series fields of one-off payments. In
  // simple mode the plans stay disabled and are left alone.
  if (isAdvanced) controls.advancedPriceForm.controls.forEach(applyPlanSwitches);
  setEnabledSilently(controls.stockActive.value, controls.stockAvailable);
  setEnabledSilently(controls.birthdateActive.value, controls.minBirthdate, controls.maxBirthdate);
  setEnabledSilently(controls.genderActive.value, controls.gender);
}

export function applyPlanSwitches({ controls }: PlanForm): void {
  controls.paymentBreakdownForm.controls.forEach(activateRecurrence);
}

export function activateRecurrence({ controls }: PaymentForm): void {
  const { recurrent, paymentDay, repeat, firstPaymentMonth, endPayment, endPaymentMonth } = controls;
  // A one-off payment keeps its series values but is valid even if they are empty. The name and
  // the recurrence choice itself stay enabled.
  setEnabledSilently(!!recurrent.value, paymentDay, repeat, firstPaymentMonth, endPayment, endPaymentMonth);
}
