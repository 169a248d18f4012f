/*
 * Draws one language cell of a publication's row. A row without a language gets a dash; otherwise
 * a pen opens the existing version and a plus starts a translation, both through the shared
 * PublicationDesk. Clicks stop at the cell, because they would otherwise also reach the table's
 * row click, which opens the row's own version.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { LabelPipe } from '@shared/text/label.pipe';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';
import type { CellOptions } from '@shared/zaldek-table/table-settings';
import { PublicationDesk } from './publication-desk.service';
import { isWrittenIn } from './publication-row';
import type { PublicationRow } from './publication-row';

/** Opens a publication in the column's language, or starts its translation into that language. */
@Component({
  selector: 'app-publication-languages',
  imports: [LabelPipe, MatIconButton, NamedAfterRowDirective, TranslatePipe],
  template: `
    @if (!rowData().languageId) {
      -
    } @else if (exists()) {
      <button
        appNamedAfterRow
        matIconButton
        type="button"
        [attr.aria-label]="'module.publications.edit_publication' | translate | label: header().title"
        (click)="desk.edit(rowData(), header().languageId!)"
      >
        <i class="fas fa-pen" aria-hidden="true"></i>
      </button>
    } @else {
      <button
        appNamedAfterRow
        matIconButton
        type="button"
        [attr.aria-label]="'global.common.translate' | translate | label: header().title"
        (click)="desk.translate(rowData(), header().languageId!)"
      >
        <i class="fas fa-plus" aria-hidden="true"></i>
      </button>
    }
  `,
  host: { '(click)': '$event.stopPropagation()' },
})
export class PublicationLanguagesComponent {
  /**
   * PublicationDesk isn't provided in root, so this cell can only be created beneath a component
   * that provides it, as the list does.
   */
  protected readonly desk = inject(PublicationDesk);

  readonly rowData = input.required<PublicationRow>();
  readonly header = input.required<CellOptions & { title?: string }>();

  /**
   * For a row in language "1" with a related version in "2", the column for "2" gives true and
   * shows the pen, while the column for "3" gives false and shows the plus.
   */
  protected readonly exists = computed(() => isWrittenIn(this.rowData(), this.header().languageId));
}
