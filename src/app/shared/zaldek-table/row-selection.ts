import { computed, linkedSignal } from '@angular/core';
import type { Signal } from '@angular/core';
import { countChosen, everything, isChosen, keepOnly, nothing, toggle } from './selection';
import type { Selection } from './selection';
import type { TableDataSource } from './table-data-source';
import type { MultipleSelectSettings } from './table-settings';

/**
 * The rows that a person has chosen. The choice covers rows that are not loaded yet, survives edits of the rows, and
 * ends when the table is filtered or sorted: nobody acts on rows that they did not choose.
 */
export class RowSelection<Row extends object> {
  private readonly made = linkedSignal<unknown, Selection<Row>>({
    source: () => this.source().question(),
    computation: () => nothing,
  });

  private readonly disabled = computed(() => {
    const isDisabled = this.settings()?.disableCondition;
    return new Set(isDisabled ? this.source().matching().filter(isDisabled) : []);
  });
  private readonly total = computed(() => this.source().total() - this.disabled().size);

  private readonly present = computed(() => {
    const source = this.source();
    return new Set(source.matching().map((row) => source.identityOf(row)));
  });
  private readonly chosen = computed(() => keepOnly(this.made(), this.present(), this.total()));

  readonly count = computed(() => countChosen(this.chosen(), this.total()));
  readonly isAll = computed(() => this.chosen().all);
  readonly isPartial = computed(() => this.count() > 0 && this.count() < this.total());

  constructor(
    private readonly source: Signal<TableDataSource<Row>>,
    private readonly settings: Signal<MultipleSelectSettings<Row> | undefined>,
  ) {}

  isDisabled(row: Row): boolean {
    return this.disabled().has(row);
  }

  has(row: Row): boolean {
    return !this.isDisabled(row) && isChosen(this.chosen(), this.source().identityOf(row));
  }

  toggle(row: Row): void {
    this.made.set(toggle(this.chosen(), this.source().identityOf(row), this.total()));
  }

  setAll(all: boolean): void {
    this.made.set(all ? everything : nothing);
  }

  clear(): void {
    this.setAll(false);
  }

  /** The chosen rows that are loaded. */
  loaded(): Row[] {
    return this.source()
      .matching()
      .filter((row) => this.has(row));
  }

  /** All of them. What is chosen is settled now, not when the answer comes. */
  async all(): Promise<readonly Row[]> {
    const { all, rows } = this.chosen();
    const isDisabled = this.settings()?.disableCondition;
    if (!all) return this.loaded();
    const found = await this.source().allBut(rows);
    return isDisabled ? found.filter((row) => !isDisabled(row)) : found;
  }
}
