/*
 * Shows the settings of one option: its price, either as one amount or as a list of prices, and
 * the limits on who may take it. The option's controls are shared with the parent, so edits need
 * no output. When a switch changes, `applySwitches` passes the whole option to a helper that sees
 * to the controls depending on it.
 */
import { Component, input } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { BirthYearsComponent } from '../widgets/birth-years.component';
import { HelpTipComponent } from '../widgets/help-tip.component';
import { PriceAmountComponent } from './price-amount.component';
import { applyOptionSwitches } from './price-controls';
import type { OptionForm } from './price-controls';
import type { PriceForm } from './price-form';
import { PricePanelsComponent } from './price-panels.component';
import { PricePaymentComponent } from './price-payment.component';
import { PriceTextsComponent } from './price-texts.component';

/**
 * The ids of `modes` are booleans because they match `advancedPrice`: false stands for the one
 * amount in `simplePriceForm`, true for the prices in `advancedPriceForm`.
 */
const choices = {
  modes: [
    { id: false, name: 'module.store.single_payment' },
    { id: true, name: 'module.store.advanced_payment' },
  ],
  genders: [
    { id: 'male', name: 'global.common.male' },
    { id: 'female', name: 'global.common.female' },
  ],
};

/** One option of a group: what it costs, and who may choose it. */
@Component({
  selector: 'app-price-option',
  imports: [
    BirthYearsComponent,
    FormFields,
    HelpTipComponent,
    MatSlideToggle,
    PriceAmountComponent,
    PricePanelsComponent,
    PricePaymentComponent,
    PriceTextsComponent,
    SelectFieldComponent,
  ],
  templateUrl: './price-option.component.html',
  styleUrl: '../widgets/stack.scss',
  styles: '.limit { gap: var(--space-1); padding-top: var(--space-2); border-top: 1px solid var(--line); }',
})
export class PriceOptionComponent {
  readonly model = input.required<PriceForm>();
  readonly option = input.required<OptionForm>();
  /** The title of the option's panel, or of its group's if it is the only one. */
  readonly heading = input.required<string>();
  /**
   * May be left out, unlike the other inputs; the option then counts as standing alone.
   */
  readonly isInList = input(false);

  protected readonly choices = choices;

  constructor() {
    // Takes the signal, not its value: a required input is not set yet while the constructor runs,
    // and reading it here would throw.
    redrawWith(this.option);
  }

  protected applySwitches(): void {
    applyOptionSwitches(this.option());
  }
}
