/*
 * Edits the ProductConfiguration that its parent made and keeps, so the input outlives this
 * component when the user goes back a phase. Submitting runs the form through the shared
 * submission helper with an action that does nothing. The outcome lands in a signal for the
 * template, and no request or output follows from here.
 */
import { Component, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import type { AccountingTax } from '@core/records';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { submission } from '@shared/forms/submission';
import { IconButtonComponent } from '@shared/icon-button.component';
import type { ProductConfiguration } from './configuration-form';
import { NotStoredNoticeComponent } from './not-stored-notice.component';
import { SubProductFieldsComponent } from './sub-product-fields.component';
import { WizardPanelComponent } from './wizard-panel.component';

/** The wizard's second phase: the product's type, prices, stock and variations. It only validates. */
@Component({
  selector: 'app-product-create-configuration',
  imports: [
    FormActionsComponent,
    FormFields,
    IconButtonComponent,
    MatButton,
    MatOption,
    MatSelect,
    NotStoredNoticeComponent,
    SubProductFieldsComponent,
    WizardPanelComponent,
  ],
  templateUrl: './product-create-configuration.component.html',
  styleUrl: './wizard.scss',
})
export class ProductCreateConfigurationComponent {
  readonly configuration = input.required<ProductConfiguration>();
  readonly taxes = input.required<readonly AccountingTax[]>();

  /**
   * The arrow function puts off reading the required input until a submission needs it; reading it
   * while the fields are set up would throw.
   */
  protected readonly sending = submission(() => this.configuration().form);
  protected readonly isComplete = signal(false);

  constructor() {
    redrawWith(() => this.configuration().form);
  }

  protected async submit(): Promise<void> {
    // The action is empty, so the result of run is all that counts here. Each submission
    // overwrites the former outcome.
    this.isComplete.set(await this.sending.run(() => undefined));
  }
}
