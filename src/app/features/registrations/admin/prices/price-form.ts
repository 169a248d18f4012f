import { signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { offeredMethods } from '@core/payment-methods';
import type {
  PaymentMethodCode,
  PaymentMethodConfigRecord,
  ProductPrices,
  SavingRecord,
  ShopProductRecord,
} from '@core/records';
import {
  activateRecurrence,
  applyGroupType,
  applyOptionSwitches,
  applyPlanSwitches,
  createBreakdown,
  createGroup,
  createPrice,
  createProduct,
  createSubProduct,
} from './price-controls';
import type { GroupForm, OptionForm, PaymentForm, PlanForm, ProductForm } from './price-controls';
import type { PriceContext } from './price-setup.service';
import {
  copyOfGroup,
  copyOfOption,
  copyOfPayment,
  copyOfPrice,
  newGroup,
  newOption,
  newPayment,
  newPrice,
  newProduct,
} from './price-values';
import { productValues } from './product-to-values';
import { productPrices } from './values-to-product';

/** A method that the club has given up has no entry in its configuration, and so no name. */
type MethodChoice = Pick<PaymentMethodConfigRecord, 'code'> &
  Partial<Pick<PaymentMethodConfigRecord, 'name' | 'description'>>;

/** The form of the price configurator and all that changes its structure. A copy goes to the end of its list. */
export class PriceForm {
  readonly configurationForm: ProductForm;
  /** The account that the prices are paid into. */
  private readonly saving = signal<SavingRecord | undefined>(undefined);
  /** The groups, options, prices and payments whose panels are unfolded. */
  readonly openPanels = signal<readonly AbstractControl[]>([]);

  constructor(
    readonly context: PriceContext,
    readonly product: ShopProductRecord | null = null,
    values = product ? productValues(product, context) : newProduct(context),
  ) {
    this.configurationForm = createProduct(values);
    this.groups.controls.forEach(applyGroupType);
    this.chooseSaving();
    this.openPanels.set(this.groups.controls.slice(0, 1));
  }

  get groups(): ProductForm['controls']['groupsForm'] {
    return this.configurationForm.controls.groupsForm;
  }

  /** Whether people may register without choosing, and so paying, anything. */
  get isVoluntary(): boolean {
    const { mandatory, groupsForm } = this.configurationForm.getRawValue();
    return !mandatory && groupsForm.every((group) => !group.mandatory);
  }

  /** Returns what the account offers, and what a price has had before: only the office takes a method from it. */
  methodsWith(marked: readonly PaymentMethodCode[]): MethodChoice[] {
    const configured = this.context.paymentMethods;
    const saving = this.saving();
    const offered = saving ? offeredMethods(configured, saving) : [];
    const givenUp = marked.filter((marking) => !configured.some(({ code }) => code === marking));
    return [
      ...configured.filter((method) => offered.includes(method) || marked.includes(method.code)),
      ...givenUp.map((code) => ({ code })),
    ];
  }

  prices(): ProductPrices {
    return productPrices(this.configurationForm.getRawValue(), this.context.coin);
  }

  /** Another account offers other methods, so every mark is cleared, in hidden options too. */
  changeSaving(): void {
    this.chooseSaving();
    for (const { controls } of this.groups.controls.flatMap((group) => group.controls.subProductsForm.controls)) {
      const payments = controls.advancedPriceForm.controls.flatMap(
        (price) => price.controls.paymentBreakdownForm.controls,
      );
      for (const amount of [controls.simplePriceForm, ...payments]) amount.controls.paymentMethodForm.setValue([]);
    }
  }

  private chooseSaving(): void {
    const { savingId } = this.configurationForm.controls;
    this.saving.set(this.context.savings.find(({ id }) => id === savingId.value));
  }

  changeGroupType(group: GroupForm): void {
    const { type, subProductsForm } = group.controls;
    if (type.value === 'VAR' && subProductsForm.length < 2)
      subProductsForm.push(createSubProduct(newOption(this.context)));
    applyGroupType(group);
  }

  addGroup(values = newGroup(this.context)): void {
    const group = createGroup(values);
    applyGroupType(group);
    this.groups.push(group);
  }

  addSubProduct(group: GroupForm, values = newOption(this.context)): void {
    const option = createSubProduct(values);
    applyOptionSwitches(option);
    group.controls.subProductsForm.push(option);
  }

  addPrice(option: OptionForm, values = newPrice(this.context)): void {
    const price = createPrice(values);
    applyPlanSwitches(price);
    option.controls.advancedPriceForm.push(price);
  }

  addBreakdown(price: PlanForm, values = newPayment(this.context)): void {
    const payment = createBreakdown(values);
    activateRecurrence(payment);
    price.controls.paymentBreakdownForm.push(payment);
  }

  duplicateGroup(group: GroupForm): void {
    this.addGroup(copyOfGroup(group.getRawValue(), this.context));
  }

  duplicateSubProduct(group: GroupForm, option: OptionForm): void {
    this.addSubProduct(group, copyOfOption(option.getRawValue(), this.context));
  }

  duplicatePrice(option: OptionForm, price: PlanForm): void {
    this.addPrice(option, copyOfPrice(price.getRawValue()));
  }

  duplicateBreakdown(price: PlanForm, payment: PaymentForm): void {
    this.addBreakdown(price, copyOfPayment(payment.getRawValue()));
  }

  setOpen(panel: AbstractControl, isOpen: boolean): void {
    this.openPanels.update((panels) => (isOpen ? [...panels, panel] : panels.filter((other) => other !== panel)));
  }

  /** Unfolds exactly the panels on the way to the first invalid element. */
  openFirstInvalid(): void {
    const isInvalid = ({ invalid }: AbstractControl) => invalid;
    const group = this.groups.controls.find(isInvalid);
    const option = group?.controls.subProductsForm.controls.find(isInvalid);
    const price = option?.controls.advancedPriceForm.controls.find(isInvalid);
    const payment = price?.controls.paymentBreakdownForm.controls.find(isInvalid);
    this.openPanels.set([group, option, price, payment].filter((panel) => panel !== undefined));
  }
}
