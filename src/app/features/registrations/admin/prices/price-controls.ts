import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { setEnabledSilently } from '@shared/forms/controls';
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

const wholeNumber = Validators.pattern(/^-?\d+$/);
const paymentMethodSelected: ValidatorFn = ({ value }) => (value.length ? null : { paymentMethodSelected: true });

const yearsInOrder: ValidatorFn = ({ parent }) => {
  const [min, max] = ['minBirthdate', 'maxBirthdate'].map((name) => parent?.get(name)?.value ?? null);
  return min !== null && max !== null && max < min ? { yearsInOrder: true } : null;
};
/** Only the options of a list, which have a title, report it under the first year too. */
const yearsInOrderInList: ValidatorFn = (year) => (year.parent?.get('attribute0')?.enabled ? yearsInOrder(year) : null);

const amountControls = ({ value, tax, paymentMethodForm }: AmountValues) => ({
  value: control(value, required),
  tax: control(tax, required),
  paymentMethodForm: control(paymentMethodForm, paymentMethodSelected),
});

export const createBreakdown = (payment: PaymentValues) =>
  new FormGroup({
    ...amountControls(payment),
    name: control(payment.name, required),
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
    title: control(price.title, required),
    description: control(price.description),
    paymentBreakdownForm: new FormArray(price.paymentBreakdownForm.map(createBreakdown)),
  });

export const createSubProduct = (option: OptionValues) =>
  new FormGroup({
    id: control(option.id),
    attribute0: control(option.attribute0, required),
    // Without a mode no price is shown, so this is the only place that can say what is missing.
    advancedPrice: control(option.advancedPrice, required),
    simplePriceForm: new FormGroup({
      id: control(option.simplePriceForm.id),
      ...amountControls(option.simplePriceForm),
    }),
    advancedPriceForm: new FormArray(option.advancedPriceForm.map(createPrice)),
    stockActive: control(option.stockActive),
    stockAvailable: control(option.stockAvailable, required, wholeNumber),
    birthdateActive: control(option.birthdateActive),
    minBirthdate: control(option.minBirthdate, wholeNumber, yearsInOrderInList),
    maxBirthdate: control(option.maxBirthdate, wholeNumber, yearsInOrder),
    genderActive: control(option.genderActive),
    gender: control(option.gender, required),
  });

export const createGroup = (group: GroupValues) =>
  new FormGroup({
    id: control(group.id),
    attributesId: control(group.attributesId),
    title: control(group.title, required),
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
    setEnabledSilently(isList || index === 0, option);
    if (option.disabled) continue;
    setEnabledSilently(isList, option.controls.attribute0);
    applyOptionSwitches(option);
  }
}

/** Applies the pricing mode and the three limits. */
export function applyOptionSwitches({ controls }: OptionForm): void {
  const isAdvanced = !!controls.advancedPrice.value;
  setEnabledSilently(!isAdvanced, controls.simplePriceForm);
  setEnabledSilently(isAdvanced, controls.advancedPriceForm);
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
  setEnabledSilently(!!recurrent.value, paymentDay, repeat, firstPaymentMonth, endPayment, endPaymentMonth);
}
