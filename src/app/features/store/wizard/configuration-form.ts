/*
 * Builds the form for a product's prices, attributes and variations and keeps it consistent while
 * it is edited. The create functions make the groups, and `ProductConfiguration` joins them. On
 * each change it first renews the checks of the picked values, then enables the parts that the
 * switches select. Both steps run inside `valueChanges`, so they must not raise events or they
 * would trigger themselves. Pick i of a variation belongs to attribute i, so both arrays have to
 * grow and shrink together.
 */
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import { distinctUntilChanged } from 'rxjs';
import type { Day, Id } from '@core/records';
import { requiredText, setEnabledSilently } from '@shared/forms/controls';

/**
 * `Validators.required` accepts 0 but not null, so amounts are valid from the start while dates
 * and choices must be filled in.
 */
const required = <T>(value: T | null = null) => new FormControl(value, Validators.required);
const text = () => requiredText();
const toggle = () => new FormControl(false, { nonNullable: true });

/** Amounts are in major units, as typed. */
const priceFields = (tax: Id | null) => ({
  value: required(0),
  tax: required(tax),
  salePriceActive: toggle(),
  salePrice: required(0),
  saleStart: required<Day>(),
  saleEnd: required<Day>(),
});

export function createBreakdown(tax: Id | null) {
  const breakdown = new FormGroup({
    name: text(),
    price: new FormGroup(priceFields(tax)),
    recurrent: toggle(),
    recurrence: new FormGroup({
      paymentDay: required<number>(),
      repeat: required<number>(),
      firstPaymentMonth: required<Day>(),
      endPayment: required<'month' | 'times'>(),
      /** The last month or the number of payments, by `endPayment`. */
      endPaymentMonth: required<Day | number>(),
    }),
  });
  const { endPayment, endPaymentMonth } = breakdown.controls.recurrence.controls;
  // A month makes no sense as a count, so a new choice clears the field, while a repeated one
  // leaves it alone. Code that sets the whole group has to list `endPayment` before
  // `endPaymentMonth`, or this reset wipes the value just set.
  endPayment.valueChanges.pipe(distinctUntilChanged()).subscribe(() => endPaymentMonth.reset());
  return breakdown;
}

export const createPrice = (tax: Id | null) =>
  new FormGroup({ title: text(), description: text(), paymentBreakdowns: new FormArray([createBreakdown(tax)]) });

export const createAttribute = () => new FormGroup({ name: text(), values: text() });

/**
 * Pass the current number of attributes: `validatePicks` looks up an attribute for each pick and
 * would fail on one too many.
 */
export const createSubProduct = (tax: Id | null, attributes: number) =>
  new FormGroup({
    /** The value picked for each attribute, in the order of the attributes. */
    attributes: new FormArray(Array.from({ length: attributes }, () => required<string>())),
    advancedPrice: toggle(),
    simplePriceForm: new FormGroup(priceFields(tax)),
    advancedPrices: new FormArray([createPrice(tax)]),
    stockActive: toggle(),
    stockAvailable: required(0),
  });

export type PriceForm = FormGroup<ReturnType<typeof priceFields>>;
export type BreakdownForm = ReturnType<typeof createBreakdown>;
export type SubProductForm = ReturnType<typeof createSubProduct>;

/** The form of the second phase. Only the controls that the switches turn on take part; the others keep their values. */
export class ProductConfiguration {
  readonly form;

  /** New prices start with `tax`. */
  constructor(readonly tax: Id | null) {
    this.form = new FormGroup({
      type: required<'SIM' | 'VAR'>(),
      attributes: new FormArray([createAttribute()]),
      subProducts: new FormArray([createSubProduct(tax, 1)]),
    });
    // The subscription runs only on changes, so the initial state is set here.
    this.applyEnabling();
    this.form.valueChanges.subscribe(() => {
      this.validatePicks();
      this.applyEnabling();
    });
  }

  get attributes() {
    return this.form.controls.attributes.controls;
  }

  get subProducts() {
    return this.form.controls.subProducts.controls;
  }

  addAttribute(): void {
    // The picks are added first and silently. An event at this point would have `validatePicks`
    // look for an attribute that does not exist yet; the push below raises it once both arrays
    // match.
    for (const { controls } of this.subProducts) controls.attributes.push(required<string>(), { emitEvent: false });
    this.form.controls.attributes.push(createAttribute());
  }

  removeAttribute(index: number): void {
    // Silent for the same reason: the later picks have moved up one place and would be checked
    // against the wrong attribute.
    for (const { controls } of this.subProducts) controls.attributes.removeAt(index, { emitEvent: false });
    this.form.controls.attributes.removeAt(index);
  }

  addSubProduct(): void {
    this.form.controls.subProducts.push(createSubProduct(this.tax, this.attributes.length));
  }

  /** Returns an attribute's values as typed. A value that another variation holds is taken. */
  optionsOf(attribute: number, variation: SubProductForm): { value: string; isTaken: boolean }[] {
    // With the values "S,M" and another variation on M, S is free and M is taken. The variation's
    // own pick is left out, so it stays selectable.
    const held = this.subProducts
      .filter((other) => other !== variation)
      .map(({ controls }) => controls.attributes.at(attribute).value);
    return this.valuesOf(attribute).map((value) => ({ value, isTaken: held.includes(value) }));
  }

  /**
   * Splits at commas and drops duplicates without trimming: "S, M,S" gives "S" and " M".
   */
  private valuesOf(attribute: number): string[] {
    return [...new Set(this.attributes[attribute].controls.values.value.split(','))];
  }

  /** A picked value that is no longer listed counts as missing. It is kept, since it may return as the list is typed. */
  private validatePicks(): void {
    for (const { controls } of this.subProducts) {
      controls.attributes.controls.forEach((pick, attribute) => {
        const values = this.valuesOf(attribute);
        // `setValidators` replaces the earlier ones, so `required` is repeated, and it does not
        // check by itself, hence the update after it.
        pick.setValidators([Validators.required, ({ value }) => (values.includes(value) ? null : { required: true })]);
        pick.updateValueAndValidity({ emitEvent: false });
      });
    }
  }

  private applyEnabling(): void {
    const hasVariations = this.form.controls.type.value === 'VAR';
    setEnabledSilently(hasVariations, this.form.controls.attributes);
    // Without variations only the first entry counts, and it holds the price of the simple
    // product.
    this.subProducts.forEach((subProduct, index) => {
      setEnabledSilently(hasVariations || index === 0, subProduct);
      // A disabled entry is skipped, because enabling a control inside it would make Angular count
      // the whole group as enabled again.
      if (subProduct.enabled) enableSubProduct(subProduct, hasVariations);
    });
  }
}

/**
 * Works from the outside in, since enabling a group also enables all its children; the inner
 * switches then turn off what they exclude. The early return keeps the disabled advanced prices
 * untouched.
 */
function enableSubProduct({ controls }: SubProductForm, hasVariations: boolean): void {
  setEnabledSilently(hasVariations, controls.attributes);
  setEnabledSilently(controls.stockActive.value, controls.stockAvailable);
  setEnabledSilently(!controls.advancedPrice.value, controls.simplePriceForm);
  setEnabledSilently(controls.advancedPrice.value, controls.advancedPrices);
  if (!controls.advancedPrice.value) return enableSale(controls.simplePriceForm);
  for (const breakdown of controls.advancedPrices.controls.flatMap(
    (price) => price.controls.paymentBreakdowns.controls,
  )) {
    enableSale(breakdown.controls.price);
    setEnabledSilently(breakdown.controls.recurrent.value, breakdown.controls.recurrence);
  }
}

/**
 * The sale dates start empty and required, so they would keep the form invalid if they stayed
 * enabled without a sale.
 */
function enableSale({ controls }: PriceForm): void {
  setEnabledSilently(controls.salePriceActive.value, controls.salePrice, controls.saleStart, controls.saleEnd);
}
