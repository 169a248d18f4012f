/*
 * Draws one table for each group of columns, one below the other in the markup, and repeats all
 * rows in each of them. The caller decides how the columns are divided; here each group only gets
 * its own header, and its rows are drawn with that group's columns alone.
 */
import { Component, inject, input } from '@angular/core';
import type { ShownColumn } from '../columns';
import type { TableConfigPrototype } from '../table-settings';
import { TableTexts } from '../table-texts.service';
import { TableRowComponent } from './table-row.component';

/** Takes the place of a table on paper, where nobody can scroll sideways to the columns that a page has no room for. */
@Component({
  selector: 'app-paper-tables',
  imports: [TableRowComponent],
  template: `
    @for (columns of parts(); track $index) {
      <table>
        <thead>
          <tr>
            @for (column of columns; track column.key) {
              <th scope="col" [class]="column.classes">{{ texts.columnName(column.settings) }}</th>
            }
          </tr>
        </thead>
        <tbody>
          @for (row of rows(); track row) {
            <tr appTableRow [row]="row" [settings]="settings()" [columns]="columns"></tr>
          }
        </tbody>
      </table>
    }
  `,
  styleUrls: ['./cells.scss', './paper-tables.component.scss'],
})
export class PaperTablesComponent<Row extends object> {
  protected readonly texts = inject(TableTexts);

  readonly settings = input.required<TableConfigPrototype<Row>>();
  /**
   * The tables are tracked by index, so a new division of the columns updates the existing tables
   * in place.
   */
  readonly parts = input.required<readonly (readonly ShownColumn<Row>[])[]>();
  /**
   * Tracked by object identity, so a row replaced by a copy is drawn anew in each table.
   */
  readonly rows = input.required<readonly Row[]>();
}
