import { Component, computed, inject, input, model, output } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import type { TableDataSource } from '../table-data-source';
import type { TableConfigPrototype } from '../table-settings';
import { TableTexts } from '../table-texts.service';
import { FilterChipsComponent } from './filter-chips.component';
import { TableButtonsComponent } from './table-buttons.component';
import type { ButtonEvent } from './table-buttons.component';

/** The toolbar of a table: counts, sort order and filter chips at the left, the screen's controls at the right. */
@Component({
  selector: 'app-table-header',
  imports: [FilterChipsComponent, TableButtonsComponent, TranslatePipe],
  templateUrl: './table-header.component.html',
  styleUrl: './table-header.component.scss',
})
export class TableHeaderComponent<Row extends object> {
  private readonly globalVars = inject(GlobalVars);
  private readonly translate = inject(TranslateService);
  protected readonly texts = inject(TableTexts);

  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly source = input.required<TableDataSource<Row>>();
  /** The table is about as wide as a phone. */
  readonly narrow = input(false);
  /** The filters are in a panel behind the filter button, not in a row of the table. */
  readonly hasFilterPanel = input(false);
  readonly filtersExpanded = model(true);
  readonly pressed = output<ButtonEvent>();
  readonly configure = output();

  /** On paper nothing else tells that rows are missing. */
  protected countOf(total: number): string {
    const shown = this.source().renderedData().length;
    const isPart = this.source().isPrinted() && shown < total;
    const [part, all] = [shown, total].map((count) => this.texts.number(count));
    return isPart ? this.translate.instant('global.table.part_of', { shown: part, total: all }) : all;
  }

  protected readonly isMobile = computed(() => this.narrow() || this.globalVars.isMobile());
  protected readonly sortedBy = computed(() => {
    const { columns, showOrderColumn } = this.settings();
    const sort = this.source().sort();
    return sort && showOrderColumn !== false ? this.texts.columnName(columns[sort.column]) : '';
  });
}
