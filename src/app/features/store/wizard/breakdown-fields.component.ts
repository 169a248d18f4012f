/*
 * Takes the form group of one payment, as `createBreakdown` makes it, and the taxes to choose
 * from. It keeps no form state of its own: `ProductConfiguration` decides which of the group's
 * controls are enabled.
 */
import { Component, input } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import type { AccountingTax } from '@core/records';
import { MonthFieldComponent } from '@shared/forms/day-field/month-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import type { BreakdownForm } from './configuration-form';
import { PriceFieldsComponent } from './price-fields.component';

/** One payment of a payment plan, made once or every so many months. */
@Component({
  selector: 'app-breakdown-fields',
  imports: [FormFields, MatOption, MatSelect, MonthFieldComponent, PriceFieldsComponent],
  templateUrl: './breakdown-fields.component.html',
  styleUrl: './wizard.scss',
})
export class BreakdownFieldsComponent {
  readonly breakdown = input.required<BreakdownForm>();
  readonly taxes = input.required<readonly AccountingTax[]>();

  /** Every month has these days. */
  protected readonly days = Array.from({ length: 28 }, (_, index) => index + 1);

  constructor() {
    // Passes the signal itself, since a required input has no value yet in the constructor and
    // reading it would throw.
    redrawWith(this.breakdown);
  }
}
