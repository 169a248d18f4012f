import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { numberFormatter } from '@core/money';
import { ClubsService } from '@core/services/clubs.service';
import { ContactTextComponent } from '@shared/text/contact-text.component';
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
import { TableTexts } from '../table-texts.service';

/** The cells of one row. */
@Component({
  selector: 'tr[appTableRow]',
  imports: [
    BoolRowComponent,
    CompositeRowComponent,
    ContactTextComponent,
    CustomTableRowComponent,
    DateRowComponent,
    ImageRowComponent,
    MoneyRowComponent,
    TranslatePipe,
  ],
  templateUrl: './table-row.component.html',
  styleUrls: ['./cells.scss', './table-row.component.scss', './stacked-row.scss'],
  host: { '[class.stacked]': 'stacked()' },
})
export class TableRowComponent<Row extends object> {
  private readonly clubsService = inject(ClubsService);
  private readonly texts = inject(TableTexts);

  readonly row = input.required<Row>();
  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly columns = input.required<readonly ShownColumn<Row>[]>();
  readonly selection = input<RowSelection<Row> | null>(null);
  /** Whether the panel below is open; null without panels. */
  readonly expanded = input<boolean | null>(null);
  readonly stacked = input(false);

  protected readonly cells = computed(() => {
    const row = this.row();
    const classesOfRow = rowClasses(this.settings().conditionalDataClass, row);
    return this.columns().map((column) => {
      const value = valueOf(row, column.key);
      const classes = [cellClasses(column.settings.conditionalClass, value), classesOfRow, column.classes];
      if (this.stacked() && isEmpty(column, value)) classes.push('empty');
      const label = this.stacked() ? this.labelOf(column) : null;
      const text = this.plainTextOf(column, value);
      return { column, options: column.settings, value, text, label, classes: classes.filter(Boolean).join(' ') };
    });
  });

  protected isText(value: unknown): value is string {
    return typeof value === 'string' && value !== '';
  }

  /** Returns null for the types that the template draws itself. */
  private plainTextOf({ settings: { type = 'text' } }: ShownColumn<Row>, value: unknown): string | null {
    if (type === 'number') return String(this.numberOf(value) ?? '-');
    if (type === 'text' || type === 'string') return this.isText(value) ? value : '-';
    return type === 'contact' && !value ? '-' : null;
  }

  /** Whole numbers stay as they are, because years and ids take no separators. */
  private numberOf(value: unknown): unknown {
    const hasDecimals = typeof value === 'number' && !Number.isInteger(value);
    return hasDecimals ? numberFormatter(this.clubsService.getLanguageInUseLocale()).format(value) : value;
  }

  /** A stacked row has no headers above it, so its details carry their own labels. */
  private labelOf({ role, settings }: ShownColumn<Row>): string | null {
    return (role === 'detail' && this.texts.label(settings)) || null;
  }
}

/** A stacked row leaves out empty cells. Cells of some types show something even without a value. */
function isEmpty<Row extends object>({ settings: { type = 'text' } }: ShownColumn<Row>, value: unknown): boolean {
  if (['custom', 'composite', 'image', 'bool', 'money'].includes(type)) return false;
  return value === null || value === undefined || value === '' || (type === 'html' && value === '.');
}
