/*
 * Describes the table of pages as one settings object: header buttons, multiple selection, columns
 * and a menu for each row. The menu's actions call the given desk directly, while the add button
 * and the bulk removal carry only broadcast keys for the component around the table to act on. The
 * menu's edit link and a click on a row both use `editorOf`, so they open the same editor.
 */
import type { ClubLanguage } from '@core/services/clubs.service';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import { languageColumns, languageSelector } from '@shared/zaldek-table/language-controls';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { isBuilderPage } from '../content-page';
import type { PageDesk } from './page-desk.service';
import { PageLanguagesCellComponent } from './page-languages-cell.component';
import { editorOf } from './page-row';
import type { PageRow } from './page-row';

/**
 * With a single language the condition in `columns` is false, and spreading false adds no keys;
 * language columns appear from two languages on.
 */
export const tableSettings = (desk: PageDesk, languages: readonly ClubLanguage[]): TableConfigPrototype<PageRow> => ({
  title: 'pages',
  class: 'full-height-padding-zaldek-table',
  rowClickEvent: true,
  noDataMessage: 'no_pages_found',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
  buttonsDesktop: [
    languageSelector(languages, desk.languageId),
    { type: 'filter' },
    { type: 'primary', icon: 'fas fa-plus', text: 'module.wordpress.new_page', broadcastKey: 'add' },
  ],
  multipleSelect: {
    sections: [{ actions: [{ type: 'custom', text: 'global.common.remove', broadcastKey: 'remove' }] }],
  },
  columns: {
    actions: pageMenu(desk),
    title: { title: 'title', sort: true, filter: true },
    date: { ...dateColumn('publication_date', 'LL'), timezone: false },
    status: { title: 'state', sort: true, filter: true },
    ...(languages.length > 1 && languageColumns<PageRow>(languages, PageLanguagesCellComponent)),
  },
});

/**
 * A constant may stand below its use here because `tableSettings` is called only after the module
 * has been evaluated. The link for showing a page takes the master id that all versions share, the
 * edit link the id of this version.
 */
const pageMenu = (desk: PageDesk) =>
  menuColumn<PageRow>((row) => {
    // For a builder page the duplicate entry becomes `false` instead of an object, and the edit
    // entry is named after the advanced editor.
    const isBuilt = isBuilderPage(row.page.content.rendered);
    return [
      { text: 'module.wordpress.show_page', icon: 'fas fa-arrow-right', link: ['/content/pages', row.pageMasterId] },
      {
        text: isBuilt ? 'module.wordpress.advanced_editor' : 'global.common.edit',
        icon: 'fas fa-pen',
        link: editorOf(row.page),
      },
      !isBuilt && { text: 'module.wordpress.duplicate_page', icon: 'far fa-clone', run: () => desk.duplicate(row) },
      { text: 'module.wordpress.delete_page', icon: 'far fa-trash-can', danger: true, run: () => desk.remove(row) },
    ];
  });
