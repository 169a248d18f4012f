import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { addButton } from '../header/toolbar-buttons';
import type { TableDataSource } from '../table-data-source';
import type { TableConfigPrototype } from '../table-settings';
import { TableTexts } from '../table-texts.service';

/** What a table shows in place of rows: a way to get rid of the filters, or to add the first row. */
@Component({
  selector: 'app-empty-list',
  imports: [CapitalPipe, MatButton, TranslatePipe],
  template: `
    <!-- In some languages the sentence begins with the name of the rows. -->
    <p role="status">{{ message() | capital }}</p>
    @if (source().isFiltered()) {
      <button matButton="outlined" type="button" (click)="source().clearFilters()">
        {{ 'module.user.remove_filters' | translate }}
      </button>
    } @else if (adding(); as button) {
      <button matButton="filled" type="button" (click)="added.emit(button.broadcastKey)">
        <i class="fas fa-plus" aria-hidden="true"></i>
        {{ button.text ?? '' | translate }}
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
    const isUnfilled = !!title && !!this.adding() && !this.source().isFiltered() && !this.source().isSearched();
    return isUnfilled ? this.texts.noneYet(title) : this.texts.noData(noDataMessage);
  });
}
