import { computed, linkedSignal } from '@angular/core';
import type { Signal } from '@angular/core';
import { carryOver, countSelected, everything, isSelected, nothing, toggle } from './selection';
import type { Listed, Selection } from './selection';
import { identityOf } from './table-data-source';
import type { TableDataSource } from './table-data-source';
import type { MultipleSelectSettings } from './table-settings';

interface List<Row extends object> extends Listed<unknown> {
  source: TableDataSource<Row>;
  version: number;
}

/**
 * The selection of a table. It can cover rows that are not loaded yet, stays when the list is read again, and is
 * cleared when the table is filtered or sorted, so that no action gets rows that nobody selected.
 */
export class RowSelection<Row extends object> {
  private readonly disabled = computed(() => {
    const isDisabled = this.settings()?.disableCondition;
    return new Set(isDisabled ? this.source().matching().filter(isDisabled) : []);
  });
  private readonly total = computed(() => this.source().total() - this.disabled().size);

  private readonly list = computed<List<Row>>(() => {
    const source = this.source();
    const disabled = this.disabled();
    const selectable = new Set<unknown>();
    for (const row of source.matching()) if (!disabled.has(row)) selectable.add(identityOf(row));
    return { source, version: source.listVersion(), selectable, isWhole: selectable.size >= this.total() };
  });
  private readonly selected = linkedSignal<List<Row>, Selection<unknown>>({
    source: this.list,
    computation: (list, previous) =>
      previous?.source.source === list.source && previous.source.version === list.version
        ? carryOver(previous.value, previous.source, list)
        : nothing,
  });

  readonly count = computed(() => countSelected(this.selected(), this.total()));
  /** Whether the select-all box is ticked. */
  readonly isAll = computed(() => this.selected().all || (this.count() > 0 && this.count() >= this.total()));
  readonly isPartial = computed(() => this.count() > 0 && this.count() < this.total());

  constructor(
    private readonly source: Signal<TableDataSource<Row>>,
    private readonly settings: Signal<MultipleSelectSettings<Row> | undefined>,
  ) {}

  isDisabled(row: Row): boolean {
    return this.disabled().has(row);
  }

  has(row: Row): boolean {
    return !this.isDisabled(row) && isSelected(this.selected(), identityOf(row));
  }

  toggle(row: Row): void {
    this.selected.set(toggle(this.selected(), identityOf(row), this.total()));
  }

  setAll(all: boolean): void {
    this.selected.set(all ? everything : nothing);
  }

  clear(): void {
    this.setAll(false);
  }

  /** Returns the selected rows that are loaded. */
  loaded(): Row[] {
    return this.source()
      .matching()
      .filter((row) => this.has(row));
  }

  /** Whether "all" covers rows that nobody has loaded yet. */
  isPartlyUnknown(): boolean {
    return this.selected().all && !this.list().isWhole;
  }

  /** Returns all selected rows. The selection is read now, not when the server responds. The signal ends the request. */
  async all(signal?: AbortSignal): Promise<readonly Row[]> {
    const { all, rows } = this.selected();
    const isDisabled = this.settings()?.disableCondition;
    if (!all) return this.loaded();
    const found = await this.source().allBut(rows, signal);
    return isDisabled ? found.filter((row) => !isDisabled(row)) : found;
  }
}
