import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { cellClasses, rowClasses } from '../cell-rules';
import { BoolRowComponent } from '../cells/bool-row.component';
import { CompositeRowComponent } from '../cells/composite-row.component';
import { CustomTableRowComponent } from '../cells/custom-table-row.component';
import { DateRowComponent } from '../cells/date-row.component';
import { ImageRowComponent } from '../cells/image-row.component';
import { MoneyRowComponent } from '../cells/money-row.component';
import type { ShownColumn } from '../columns';
import type { RowSelection } from '../row-selection';
import { valueOf } from '../table-settings';
import type { TableConfigPrototype } from '../table-settings';

/** The cells of one row. */
@Component({
  selector: 'tr[appTableRow]',
  imports: [
    BoolRowComponent,
    CompositeRowComponent,
    CustomTableRowComponent,
    DateRowComponent,
    ImageRowComponent,
    MoneyRowComponent,
    TranslatePipe,
  ],
  templateUrl: './table-row.component.html',
  styleUrls: ['./cells.scss', './table-row.component.scss'],
})
export class TableRowComponent<Row extends object> {
  readonly row = input.required<Row>();
  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly columns = input.required<readonly ShownColumn<Row>[]>();
  readonly selection = input<RowSelection<Row> | null>(null);
  /** Whether the panel below is open; null without panels. */
  readonly expanded = input<boolean | null>(null);

  protected readonly cells = computed(() => {
    const row = this.row();
    const classesOfRow = rowClasses(this.settings().conditionalDataClass, row);
    return this.columns().map((column) => {
      const value = valueOf(row, column.key);
      const classes = [cellClasses(column.settings.conditionalClass, value), classesOfRow, column.classes];
      return { column, options: column.settings, value, classes: classes.filter(Boolean).join(' ') };
    });
  });

  protected isText(value: unknown): value is string {
    return typeof value === 'string' && value !== '';
  }
}
