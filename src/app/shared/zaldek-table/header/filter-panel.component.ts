/*
 * Offers filtering and sorting outside the table's rows, with the data source as the only holder
 * of both. Each column that has a filter gets its own filter component, and the sortable columns
 * together feed one select. Choosing an entry there calls the source, and the source's sort in
 * turn decides which entry is marked as selected.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TableFilterComponent } from '../body/table-filter.component';
import type { ShownColumn } from '../columns';
import type { Sort } from '../sorting';
import type { TableDataSource } from '../table-data-source';
import { TableTexts } from '../table-texts.service';

/** The filters and the sort order of a stacked table, which has no column headers to hold them. */
@Component({
  selector: 'app-filter-panel',
  imports: [TableFilterComponent, TranslatePipe],
  template: `
    @for (column of columns(); track column.key) {
      @if (column.settings.filter) {
        <app-table-filter
          [class.wide]="column.role === 'name' || column.settings.filterType?.type === 'date'"
          [column]="column"
          [source]="source()"
        />
      }
    }
    @if (orders().length) {
      <label class="wide">
        {{ 'global.table.sorted_by' | translate }}
        <select #order (change)="source().sortBy(orders()[order.selectedIndex - 1]?.sort ?? null)">
          <option [selected]="!source().sort()">-</option>
          @for (option of orders(); track $index) {
            <option [selected]="isCurrent(option.sort)">{{ option.name }}</option>
          }
        </select>
      </label>
    }
  `,
  styleUrl: './filter-panel.component.scss',
})
export class FilterPanelComponent<Row extends object> {
  private readonly texts = inject(TableTexts);

  readonly columns = input.required<readonly ShownColumn<Row>[]>();
  readonly source = input.required<TableDataSource<Row>>();

  /**
   * Each sortable column gives two neighbouring entries, so columns A and B give A ↑, A ↓, B ↑, B
   * ↓. The select puts "-" before them, hence its index minus one: index 3 is B ↑, and index 0
   * finds nothing and passes null, which stands for no sort.
   */
  protected readonly orders = computed(() =>
    this.columns()
      .filter(({ settings }) => settings.sort)
      .flatMap(({ key, settings }) =>
        (['asc', 'desc'] as const).map((direction) => ({
          sort: { column: key, direction },
          name: `${this.texts.label(settings) || key} ${direction === 'asc' ? '↑' : '↓'}`,
        })),
      ),
  );

  /**
   * Compares the fields, because the entries are records of their own and not the object held by
   * the source.
   */
  protected isCurrent({ column, direction }: Sort): boolean {
    const sort = this.source().sort();
    return sort?.column === column && sort.direction === direction;
  }
}
