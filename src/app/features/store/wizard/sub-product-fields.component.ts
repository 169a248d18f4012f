/*
 * Edits one SubProductForm in place, for a simple product or for a variation, and hands the taxes
 * on to its price fields. The factories for further prices and breakdowns come from the same
 * module as the form, so added entries have the shape that the form expects.
 */
import { Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import type { AccountingTax } from '@core/records';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { BreakdownFieldsComponent } from './breakdown-fields.component';
import { createBreakdown, createPrice } from './configuration-form';
import type { SubProductForm } from './configuration-form';
import { PriceFieldsComponent } from './price-fields.component';
import { WizardPanelComponent } from './wizard-panel.component';

/** The price and the stock of a simple product or of one variation. */
@Component({
  selector: 'app-sub-product-fields',
  imports: [
    BreakdownFieldsComponent,
    FormFields,
    MatButton,
    MatSlideToggle,
    PriceFieldsComponent,
    WizardPanelComponent,
  ],
  templateUrl: './sub-product-fields.component.html',
  styleUrl: './wizard.scss',
})
export class SubProductFieldsComponent {
  readonly subProduct = input.required<SubProductForm>();
  readonly taxes = input.required<readonly AccountingTax[]>();
  readonly isVariation = input(false);

  /**
   * The default for new entries: the id of the first tax in the list, or null for an empty list,
   * the same choice with which the parent wizard creates the configuration.
   */
  protected readonly firstTax = computed(() => this.taxes().at(0)?.id ?? null);
  /**
   * Repeated as members because the template cannot reach imported functions.
   */
  protected readonly createPrice = createPrice;
  protected readonly createBreakdown = createBreakdown;

  constructor() {
    redrawWith(this.subProduct);
  }
}
