import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, model, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import type { TableDataSource } from '../table-data-source';
import type { TableConfigPrototype } from '../table-settings';
import { TableTexts } from '../table-texts.service';
import { FilterChipsComponent } from './filter-chips.component';
import { TableButtonsComponent } from './table-buttons.component';
import type { ButtonEvent } from './table-buttons.component';

/** The line above a table: how many rows there are, what orders and filters them, and the buttons. */
@Component({
  selector: 'app-table-header',
  imports: [FilterChipsComponent, NgTemplateOutlet, TableButtonsComponent, TranslatePipe],
  templateUrl: './table-header.component.html',
  styleUrl: './table-header.component.scss',
})
export class TableHeaderComponent<Row extends object> {
  private readonly globalVars = inject(GlobalVars);
  private readonly texts = inject(TableTexts);

  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly source = input.required<TableDataSource<Row>>();
  readonly selectedCount = input(0);
  readonly filtersExpanded = model(true);
  readonly pressed = output<ButtonEvent>();
  readonly configure = output();

  protected readonly isNarrow = computed(() => this.globalVars.isMobile());
  protected readonly sortedBy = computed(() => {
    const { columns, showOrderColumn } = this.settings();
    const sort = this.source().sort();
    return sort && showOrderColumn !== false ? this.texts.columnName(columns[sort.column]) : '';
  });
}
