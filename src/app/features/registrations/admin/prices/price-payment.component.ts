import { Component, computed, input } from '@angular/core';
import type { Day } from '@core/records';
import { dueDays } from '@core/days/recurrence';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { LabelPipe } from '@shared/text/label.pipe';
import { ChoiceFieldComponent } from './choice-field.component';
import type { Choice } from './choice-field.component';
import { MonthFieldComponent } from '@shared/forms/day-field/month-field.component';
import { PriceAmountComponent } from './price-amount.component';
import { activateRecurrence } from './price-controls';
import type { PaymentForm } from './price-controls';
import type { PriceForm } from './price-form';
import { seriesOf } from './values-to-product';

const choices = {
  when: [
    ['module.store.when_validate', false],
    ['module.store.program_periodic_payments', true],
  ],
  days: Array.from({ length: 28 }, (_, index): Choice => [String(index + 1), index + 1]),
  repeats: [
    ['module.accounting.one_month', 1],
    ['module.accounting.two_month', 2],
    ['module.accounting.three_month', 3],
    ['module.accounting.six_month', 6],
    ['module.accounting.one_year', 12],
  ],
} satisfies Record<string, Choice[]>;

const endings: Record<'month' | 'times', Choice> = {
  month: ['module.store.end_month', 'month'],
  times: ['module.store.num_of', 'times'],
};

/** One payment of a price: made once, or a series of instalments. */
@Component({
  selector: 'app-price-payment',
  imports: [ChoiceFieldComponent, FormFields, LabelPipe, MonthFieldComponent, PriceAmountComponent],
  templateUrl: './price-payment.component.html',
})
export class PricePaymentComponent {
  readonly model = input.required<PriceForm>();
  readonly payment = input.required<PaymentForm>();

  protected readonly choices = choices;
  /** A series that ends after a number of payments comes only from a stored rule. */
  protected readonly endings = computed(() =>
    this.payment().value.endPayment === 'times' ? [endings.month, endings.times] : [endings.month],
  );
  protected readonly activateRecurrence = activateRecurrence;

  constructor() {
    redrawWith(this.payment);
  }

  protected endMonth(): Day | null {
    const end = this.payment().controls.endPaymentMonth.value;
    return typeof end === 'string' ? end : null;
  }

  /** The number of instalments of a series that ends in a month, counted as the sign-up counts them. */
  protected dues(): number {
    const series = seriesOf(this.payment().getRawValue());
    return series?.until ? dueDays(series).length : 0;
  }
}
