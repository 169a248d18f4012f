/*
 * Takes one price form and the taxes from its parent and edits that form in place, so nothing is
 * emitted back.
 */
import { Component, inject, input } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import type { AccountingTax } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import type { PriceForm } from './configuration-form';

/** A price with its tax and its optional sale. */
@Component({
  selector: 'app-price-fields',
  imports: [DayFieldComponent, FormFields, MatSlideToggle, SelectFieldComponent, TypedAmountDirective],
  templateUrl: './price-fields.component.html',
  styleUrl: './wizard.scss',
})
export class PriceFieldsComponent {
  readonly price = input.required<PriceForm>();
  readonly taxes = input.required<readonly AccountingTax[]>();

  /**
   * Read once at creation, so a later change of the club's coin does not reach this field.
   */
  protected readonly coinIcon = inject(ClubsService).getCoin().symbol;

  constructor() {
    // Hands over the signal and not its value, because a required input cannot be read yet in the
    // constructor.
    redrawWith(this.price);
  }
}
