import { Component, computed, inject, input } from '@angular/core';
import type { ShownColumn } from '../columns';
import { InputDateComponent } from '../filter-inputs/input-date.component';
import { InputDelayMoneyComponent } from '../filter-inputs/input-delay-money.component';
import { InputDelayNumberComponent } from '../filter-inputs/input-delay-number.component';
import { InputDelayComponent } from '../filter-inputs/input-delay.component';
import { InputSelectorComponent } from '../filter-inputs/selector.component';
import type { TableDataSource } from '../table-data-source';
import type { FilterValue } from '../table-settings';
import { TableTexts } from '../table-texts.service';

/** Shows the filter input of a column, unless the screen sets that filter itself. */
@Component({
  selector: 'app-table-filter',
  imports: [
    InputDateComponent,
    InputDelayComponent,
    InputDelayMoneyComponent,
    InputDelayNumberComponent,
    InputSelectorComponent,
  ],
  templateUrl: './table-filter.component.html',
})
export class TableFilterComponent<Row extends object> {
  private readonly texts = inject(TableTexts);

  readonly column = input.required<ShownColumn<Row>>();
  readonly source = input.required<TableDataSource<Row>>();

  protected readonly isOffered = computed(() => {
    const { filter, customFilter } = this.column().settings;
    return filter && customFilter === undefined && !this.source().isFilteredOutside(this.column().settings);
  });
  protected readonly type = computed(() => this.column().settings.filterType?.type ?? 'text');
  protected readonly placeholder = computed(() => {
    const { settings } = this.column();
    return this.texts.columnName(settings, settings.title || settings.filterPlaceholder);
  });
  /** Copied at each redraw, because a screen may push options into the same list. */
  protected readonly options = computed(() => this.column().settings.filterType?.options?.slice(), {
    equal: (a, b) => a?.length === b?.length && !a?.some((option, i) => option !== b?.[i]),
  });
  /** The cast is safe: each input only gets back values that it has reported. */
  protected readonly value = computed(() => this.source().filters()[this.column().key] as never);

  protected filter(value: FilterValue): void {
    this.source().filterColumn(this.column().key, value);
  }
}
