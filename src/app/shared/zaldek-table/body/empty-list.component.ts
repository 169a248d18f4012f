/*
 * Tells people that a table has no rows and offers the buttons that fit the case. The settings
 * decide the wording and whether rows can be added, while the filter state of the source decides
 * which buttons appear. Filters set by hand hide the add button; a list that is filtered in
 * another way can show both. Adding is left to the parent, which gets a key, but clearing the
 * filters goes straight to the source.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { addButton } from '../header/toolbar-buttons';
import type { TableDataSource } from '../table-data-source';
import type { FilterOption, TableConfigPrototype } from '../table-settings';
import { TableTexts } from '../table-texts.service';

/** What a table shows in place of rows: a way to get rid of the filters, or to add the first row. */
@Component({
  selector: 'app-empty-list',
  imports: [CapitalPipe, MatButton, TranslatePipe],
  template: `
    <!-- In some languages the sentence begins with the name of the rows. -->
    <p role="status">{{ message() | capital }}</p>
    @if (!source().isFilteredByHand() && adding(); as button) {
      <button matButton="filled" type="button" (click)="added.emit(button.broadcastKey)">
        <i class="fas fa-plus" aria-hidden="true"></i>
        {{ button.text ?? '' | translate }}
      </button>
    }
    @if (source().isFiltered()) {
      <button matButton="outlined" type="button" (click)="source().clearFilters()">
        {{ (source().isFilteredByHand() ? 'module.user.remove_filters' : 'global.button.show_all') | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      padding: var(--space-7) var(--space-4);
      color: var(--ink-soft);
      text-align: center;
    }
  `,
})
export class EmptyListComponent<Row extends object> {
  private readonly texts = inject(TableTexts);

  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly source = input.required<TableDataSource<Row>>();
  /** Emits the key of the toolbar's own button. */
  readonly added = output<string>();

  protected readonly adding = computed(() => addButton(this.settings()));
  /** Only a list that people fill themselves is empty "so far". */
  protected readonly message = computed(() => {
    const { title, noDataMessage } = this.settings();
    // All three must hold, so a table without a title or an add button gets the text for no data.
    const isUnfilled = !!title && !!this.adding() && !this.source().isNarrowed();
    return isUnfilled ? this.texts.noneYet(title) + this.opening() : this.texts.noData(noDataMessage);
  });
  /** What the list has opened with, such as " (2026/2027)". */
  private readonly opening = computed(() => {
    const { filters, presets } = this.source();
    // Only the column keys come from the presets; the values are the filters in force now.
    // `flatMap` splits a filter that holds several options, so single and multiple choices end up
    // in one flat list.
    const values: unknown[] = Object.keys(presets()).flatMap((column) => filters()[column] as unknown);
    // Drops empty and primitive values, which are no option objects to take a name from.
    const options = values.filter((value) => !!value && typeof value === 'object') as FilterOption[];
    const names = options.map((option) => this.texts.optionName(option));
    // Options named A and B give " (A, B)". Without names there are no empty brackets either.
    return names.length ? ` (${names.join(', ')})` : '';
  });
}
