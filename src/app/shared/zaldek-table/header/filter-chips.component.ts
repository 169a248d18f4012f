/*
 * Turns the filter values held by the table's data source into removable chips. A computed list
 * walks the columns in the settings, looks up each value by column key and writes it as text, so
 * it follows both the settings and the source. No filter state is kept here: a click hands the
 * reduced value to the source, and the list is computed again from the source's filters.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { DateService } from '@core/services/date.service';
import { LabelPipe } from '@shared/text/label.pipe';
import { isActive } from '../filters';
import type { TableDataSource } from '../table-data-source';
import type { FilterOption, FilterTypeConfig, TableConfigPrototype } from '../table-settings';
import { TableTexts } from '../table-texts.service';

interface Chip {
  text: string;
  /** One of several selected options; without it the chip stands for the whole filter. */
  option?: FilterOption;
}

/** The active filters, each with a button that removes it. */
@Component({
  selector: 'app-filter-chips',
  imports: [LabelPipe, TranslatePipe],
  template: `
    @for (filter of filters(); track filter.key) {
      <div class="filter" [class.filter-array]="filter.chips[0].option">
        <span class="filter-name">{{ filter.name }}</span>
        @for (chip of filter.chips; track chip.option) {
          <span class="filter-content">
            <span class="filter-value">{{ chip.text }}</span>
            <button
              type="button"
              [attr.aria-label]="'global.button.remove' | translate | label: filter.name + ', ' + chip.text"
              (click)="remove(filter.key, chip.option)"
            >
              <i class="fas fa-xmark" aria-hidden="true"></i>
            </button>
          </span>
        }
      </div>
    }
  `,
  styleUrl: './filter-chips.component.scss',
})
export class FilterChipsComponent<Row extends object> {
  private readonly dateService = inject(DateService);
  private readonly globalVars = inject(GlobalVars);
  private readonly texts = inject(TableTexts);

  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly source = input.required<TableDataSource<Row>>();

  /** The filter of a hidden column has no chip. */
  protected readonly filters = computed(() =>
    Object.entries(this.settings().columns).flatMap(([key, column]) => {
      const value = this.source().filters()[key];
      // An empty array makes flatMap drop the column. The template reads the first chip of each
      // filter, so a filter returned below needs at least one.
      if (column.hidden || !isActive(value)) return [];
      // Two selected options give two chips, each with its option. A plain value gives one chip
      // without an option, so removing it clears the whole filter.
      const chips: Chip[] = Array.isArray(value)
        ? value.map((option) => ({ text: this.texts.optionName(option), option }))
        : [{ text: this.write(value, column.filterType) }];
      return [{ key, name: this.texts.label(column), chips }];
    }),
  );

  protected remove(key: string, option?: FilterOption): void {
    const value = this.source().filters()[key];
    // Options are compared by identity, which works because a chip holds the very object from the
    // source's array. Removing one of three gives a new array of two; a plain value becomes null.
    const left = Array.isArray(value) && option ? value.filter((one) => one !== option) : null;
    this.source().filterColumn(key, left);
  }

  private write(value: string | number | boolean, { type }: FilterTypeConfig = {}): string {
    // Only the first ten characters are formatted, so a time after a yyyy-mm-dd date is dropped.
    if (type === 'date') return this.dateService.getLocalDate(String(value).slice(0, 10), 'string', 'L');
    return type === 'money' ? this.globalVars.getFormattedStringMoney(Number(value)) : String(value);
  }
}
