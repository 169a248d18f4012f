/*
 * Turns one table row and one language column into a single icon link: a pen to the existing
 * version's editor, or a plus to the add page with the translation described in the query. The
 * search runs over the record the row already carries and its related pages, so a cell makes no
 * request. A row without a language shows a dash, and the link is then not computed at all.
 */
import { Component, computed, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';
import type { CellOptions } from '@shared/zaldek-table/table-settings';
import { addPage, editorOf, languageOf, versionsOf } from './page-row';
import type { PageRow } from './page-row';

/** Leads to a page's version in the column's language, or to its translation into that language. */
@Component({
  selector: 'app-page-languages-cell',
  imports: [AppLinkDirective, LabelPipe, MatIconButton, NamedAfterRowDirective, TranslatePipe],
  template: `
    @if (rowData().languageId) {
      <a
        appNamedAfterRow
        matIconButton
        [appLink]="action().link"
        [attr.aria-label]="action().text | translate | label: header().title"
      >
        <i [class]="action().icon" aria-hidden="true"></i>
      </a>
    } @else {
      -
    }
  `,
  host: { '(click)': '$event.stopPropagation()' },
})
export class PageLanguagesCellComponent {
  readonly rowData = input.required<PageRow>();
  readonly header = input.required<CellOptions & { title?: string }>();

  protected readonly action = computed(() => {
    const { id, page, pageMasterId } = this.rowData();
    // `languageOf` returns text, so the column's id is made text too; a number would never be
    // strictly equal to it.
    const languageId = String(this.header().languageId);
    const version = versionsOf(page).find((other) => languageOf(other) === languageId);
    if (version) return { link: editorOf(version, page), text: 'module.wordpress.edit_page', icon: 'fas fa-pen' };
    // Version 12 of master 7 in the column of language 3 gives
    // `languageId=3&translate=7&original=12`, the names the add page reads from its query.
    const link = `${addPage}?${new URLSearchParams({ languageId, translate: pageMasterId, original: String(id) })}`;
    return { link, text: 'global.common.translate', icon: 'fas fa-plus' };
  });
}
