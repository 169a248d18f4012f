/*
 * Connects one column's filter input to the data source of the table. The column's settings give
 * the type, the placeholder and any options, while the current value is read from the source and
 * each change is written back there, so that no filter state is kept here. Choices come from a
 * fixed list or a loader, or else from the texts in the rows.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ClientDataSource } from '../client-data-source';
import type { ShownColumn } from '../columns';
import { InputDateComponent } from '../filter-inputs/input-date.component';
import { InputDelayMoneyComponent } from '../filter-inputs/input-delay-money.component';
import { InputDelayNumberComponent } from '../filter-inputs/input-delay-number.component';
import { InputDelayComponent } from '../filter-inputs/input-delay.component';
import { InputSelectorComponent, isSameOption } from '../filter-inputs/selector.component';
import type { TableDataSource } from '../table-data-source';
import { valueOf } from '../table-settings';
import type { FilterOption, FilterValue } from '../table-settings';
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

  /**
   * Only `undefined` means that there is no `customFilter`: a value of `false` or `null` also
   * keeps the input away.
   */
  protected readonly isOffered = computed(() => {
    const { filter, customFilter } = this.column().settings;
    return filter && customFilter === undefined && !this.source().isFilteredOutside(this.column().settings);
  });
  protected readonly type = computed(() => this.column().settings.filterType?.type ?? 'text');
  protected readonly placeholder = computed(() => {
    const { settings } = this.column();
    // With `||`, an empty title gives way to `filterPlaceholder`.
    return this.texts.columnName(settings, settings.title || settings.filterPlaceholder);
  });
  /**
   * A fixed list wins over the loader. With a loader alone, `options` stays undefined and the rows
   * are not searched for texts.
   */
  protected readonly loader = computed(() => this.column().settings.filterType?.loadOptions);
  /** Copied at each redraw, because a screen may push options into the same list. */
  protected readonly options = computed(
    () => this.column().settings.filterType?.options?.slice() ?? (this.loader() ? undefined : this.textsInRows()),
    { equal: (a, b) => a?.length === b?.length && !a?.some((option, i) => !isSameOption(option, b![i])) },
  );
  /** The cast is safe: each input only gets back values that it has reported. */
  protected readonly value = computed(() => this.source().filters()[this.column().key] as never);

  protected filter(value: FilterValue): void {
    this.source().filterColumn(this.column().key, value);
  }

  private textsInRows(): FilterOption[] | undefined {
    const source = this.source();
    // Undefined means that the rows are no source of choices, whereas a `ClientDataSource` without
    // any values gives an empty list.
    if (!(source instanceof ClientDataSource)) return undefined;
    // Falsy values go before the conversion, or `null` would become the text "null". The set then
    // merges equal texts: 3, '3', `null` and '' leave just '3'.
    const texts = new Set(
      source.data
        .map((row) => valueOf(row, this.column().key))
        .filter(Boolean)
        .map(String),
    );
    // A set cannot be sorted, hence the array. Numeric comparison puts "2" before "10".
    return [...texts]
      .sort((a, b) => a.localeCompare(b, undefined, { numeric: true }))
      .map((text) => ({ nameValue: text, searchValue: text }));
  }
}
