import { NgTemplateOutlet } from '@angular/common';
import { Component, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { MatOption, MatSelect } from '@angular/material/select';
import { FormFields } from '@shared/forms/form-fields';
import { DueDaysComponent } from './due-days.component';
import { lacksProduct } from './payment-choices';
import type { OptionGroupChoice } from './payment-choices';
import { PricePipe } from './price.pipe';

/** One group of a product: whether it is taken, which of its options, and at which price. */
@Component({
  selector: 'app-option-group',
  imports: [
    DueDaysComponent,
    FormFields,
    MatCheckbox,
    MatOption,
    MatRadioButton,
    MatRadioGroup,
    MatSelect,
    NgTemplateOutlet,
    PricePipe,
  ],
  templateUrl: './option-group.component.html',
  styleUrl: './option-group.component.scss',
})
export class OptionGroupComponent {
  readonly group = input.required<OptionGroupChoice>();
  /** People who sign up by themselves cannot leave a required group out. */
  readonly isSelfService = input.required<boolean>();

  protected readonly lacksProduct = lacksProduct;
}
