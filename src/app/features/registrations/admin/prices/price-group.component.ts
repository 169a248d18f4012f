/*
 * Shows one group of a price form, with the choice between a single option and a list of them. The
 * form model, the group's controls and the heading come in as required inputs. The component keeps
 * no values of its own: edits live in the group's controls, which its parent shares.
 */
import { Component, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { HelpTipComponent } from '../widgets/help-tip.component';
import type { GroupForm } from './price-controls';
import type { PriceForm } from './price-form';
import { PriceOptionComponent } from './price-option.component';
import { PricePanelsComponent } from './price-panels.component';
import { PriceTextsComponent } from './price-texts.component';

/** Something that a buyer can take: a single option, or a list of options to choose one from. */
@Component({
  selector: 'app-price-group',
  imports: [
    HelpTipComponent,
    MatCheckbox,
    PriceOptionComponent,
    PricePanelsComponent,
    PriceTextsComponent,
    ReactiveFormsModule,
    SelectFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './price-group.component.html',
  styleUrl: '../widgets/stack.scss',
})
export class PriceGroupComponent {
  readonly model = input.required<PriceForm>();
  readonly group = input.required<GroupForm>();
  readonly heading = input.required<string>();

  /**
   * The ids are the values of `type` in `GroupValues`. With 'SIM', `shownOptions` takes just the
   * first option, however many the group holds.
   */
  protected readonly types = [
    { id: 'SIM', name: 'module.store.single' },
    { id: 'VAR', name: 'module.store.list' },
  ];

  constructor() {
    redrawWith(this.group);
  }
}
