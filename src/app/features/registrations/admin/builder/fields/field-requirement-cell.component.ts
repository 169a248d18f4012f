import { Component, input, output } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { LabelPipe } from '@shared/text/label.pipe';
import type { CheckCellValue } from './field-tables';

/** The box of a "show" or "mandatory" column. */
@Component({
  selector: 'app-field-requirement-cell',
  imports: [LabelPipe, MatCheckbox, TranslatePipe],
  template: `
    <mat-checkbox
      [checked]="value().val"
      [disabled]="value().disabled"
      [aria-label]="column() | translate | label: name()"
      (change)="changeRequired.emit($event.checked)"
    />
  `,
})
export class FieldRequirementCellComponent {
  readonly value = input.required<CheckCellValue>();
  /** The catalogue key of its column and the name of its row, which together name the box. */
  readonly column = input.required<string>();
  readonly name = input.required<string>();
  readonly changeRequired = output<boolean>();
}
