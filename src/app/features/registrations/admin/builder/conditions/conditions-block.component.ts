/*
 * Presents the rows of one ConditionTable, combining a cell that selects the condition with one
 * for whether it is required.
 */
import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButtonComponent } from '@shared/icon-button.component';
import { FieldRequirementCellComponent } from '../fields/field-requirement-cell.component';
import { ConditionSelectorCellComponent } from './condition-selector-cell.component';
import type { ConditionTable } from './condition-table';

/** The conditions that applicants must or may accept. */
@Component({
  selector: 'app-conditions-block',
  imports: [
    ConditionSelectorCellComponent,
    FieldRequirementCellComponent,
    IconButtonComponent,
    MatButton,
    TranslatePipe,
  ],
  templateUrl: './conditions-block.component.html',
  styles: `
    @use '../../widgets/card';
    @use '../../widgets/check-table';

    .field-error {
      padding: 0;
    }
  `,
})
export class ConditionsBlockComponent {
  /**
   * The table changes in place through its signals, so this input stays the same while rows come
   * and go. withLinks() returns another table, which has to be passed in anew.
   */
  readonly table = input.required<ConditionTable>();
}
