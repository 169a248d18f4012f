/*
 * Draws a table's headers and keeps no sort state of its own. A header's direction comes from the
 * source's current sort, and a request to sort builds the next state from that same value and
 * hands it back to the source, so the two cannot drift apart. Pinning goes out as an event with
 * the column, for the parent to carry out.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { LabelPipe } from '@shared/text/label.pipe';
import { opensPanels } from '../columns';
import type { ShownColumn } from '../columns';
import type { RowSelection } from '../row-selection';
import { nextSort } from '../sorting';
import type { TableDataSource } from '../table-data-source';
import type { TableConfigPrototype } from '../table-settings';
import { TableTexts } from '../table-texts.service';
import { TableFilterComponent } from './table-filter.component';

/** The headers, which sort and pin their columns, and the row of filters below them. Its content follows the select-all box. */
@Component({
  selector: 'thead[appTableHead]',
  imports: [LabelPipe, MatTooltip, NgTemplateOutlet, TableFilterComponent, TranslatePipe],
  templateUrl: './table-head.component.html',
  styleUrls: ['./cells.scss', './table-head.component.scss'],
  host: { '[class.stacked]': 'stacked()' },
})
export class TableHeadComponent<Row extends object> {
  protected readonly texts = inject(TableTexts);

  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly columns = input.required<readonly ShownColumn<Row>[]>();
  readonly source = input.required<TableDataSource<Row>>();
  /** Null when rows cannot be selected. */
  readonly selection = input<RowSelection<Row> | null>(null);
  /** Stacked rows have no columns, so only the select-all box is drawn. */
  readonly stacked = input(false);
  readonly filtersExpanded = input(true);
  readonly pinned = output<ShownColumn<Row>>();

  /**
   * Asks the settings, not the shown columns, so a column with a filter counts unless its settings
   * hide it, even if it is absent from `columns`.
   */
  protected readonly hasFilters = computed(() =>
    Object.values(this.settings().columns).some(({ filter, hidden }) => filter && !hidden),
  );
  protected readonly hasPanel = computed(() => opensPanels(this.settings()));

  /**
   * Null for a column that is not sorted by. With a sort of `name` and `asc`, the column `name`
   * gives 'ascending' and `age` gives null; a direction other than `asc` reads as descending.
   */
  protected directionOf({ key }: ShownColumn<Row>): 'ascending' | 'descending' | null {
    const sort = this.source().sort();
    if (sort?.column !== key) return null;
    return sort.direction === 'asc' ? 'ascending' : 'descending';
  }

  protected sort({ key }: ShownColumn<Row>): void {
    this.source().sortBy(nextSort(this.source().sort(), key));
  }
}
