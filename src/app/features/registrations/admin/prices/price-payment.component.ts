import { Component, computed, input } from '@angular/core';
import type { Day } from '@core/records';
import { dueDays } from '@core/days/recurrence';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { LabelPipe } from '@shared/text/label.pipe';
import { MonthFieldComponent } from '@shared/forms/day-field/month-field.component';
import { dueIntervals } from '@features/accounting/shared/series-choices';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { PriceAmountComponent } from './price-amount.component';
import { activateRecurrence } from './price-controls';
import type { PaymentForm } from './price-controls';
import type { PriceForm } from './price-form';
import { seriesOf } from './values-to-product';

const choices = {
  when: [
    { id: false, name: 'module.store.when_validate' },
    { id: true, name: 'module.store.program_periodic_payments' },
  ],
  days: Array.from({ length: 28 }, (_, index) => ({ id: index + 1, name: String(index + 1) })),
  repeats: dueIntervals,
};

const endings = {
  month: { id: 'month', name: 'module.store.end_month' },
  times: { id: 'times', name: 'module.store.num_of' },
};

/** One payment of a price: made once, or a series of instalments. */
@Component({
  selector: 'app-price-payment',
  imports: [FormFields, LabelPipe, MonthFieldComponent, PriceAmountComponent, SelectFieldComponent],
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

  /** Whoever moves a copied series to the next season begins with its first month, and has to choose the last one anew. */
  protected dropEarlierEnd(firstMonth: Day): void {
    const { endPaymentMonth } = this.payment().controls;
    if (typeof endPaymentMonth.value === 'string' && endPaymentMonth.value < firstMonth) endPaymentMonth.setValue(null);
  }

  /** The number of instalments of a series that ends in a month, counted as the sign-up counts them. */
  protected dues(): number {
    const series = seriesOf(this.payment().getRawValue());
    return series?.until ? dueDays(series).length : 0;
  }
}
