/*
 * Builds the toolbar buttons and the table settings for the category list. Both are plain
 * functions that take the desk, so menu entries and the language selector act on the same state as
 * the page. Buttons with a broadcast key only report that key, and the page decides what happens,
 * whereas row menu entries call the desk directly.
 */
import type { ClubLanguage } from '@core/services/clubs.service';
import { categoryRules } from '@shared/ordering/categories';
import { orderButton } from '@shared/ordering/order-toolbar.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { languageSelector } from '@shared/zaldek-table/language-controls';
import { selectionActions } from '@shared/zaldek-table/selection-actions';
import type { TableButton, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import type { CategoryDesk } from './category-desk.service';
import type { CategoryRow } from './category-tree';

/** The controls that both the list and the order view offer. */
export const commonButtons = (desk: CategoryDesk, languages: readonly ClubLanguage[]): TableButton[] => [
  languageSelector(languages, desk.languageId),
  { type: 'primary', icon: 'fas fa-plus', text: 'module.publications.add_category', broadcastKey: 'add' },
];

/**
 * The order button goes in front of the buttons passed in, so it appears in the list's toolbar but
 * is not part of the shared ones. Apart from actions, the column keys are the names of CategoryRow
 * fields, so renaming a field means renaming its column too. categoryMenu is declared further
 * down, which works because it is read only when this function is called.
 */
export const tableSettings = (desk: CategoryDesk, buttons: TableButton[]): TableConfigPrototype<CategoryRow> => ({
  title: 'categories',
  noDataMessage: 'no_categories_found',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
  class: 'full-height-padding-zaldek-table',
  rowClickEvent: true,
  buttonsDesktop: [orderButton, ...buttons],
  multipleSelect: {
    sections: [{ actions: selectionActions(categoryRules) }],
  },
  columns: {
    actions: categoryMenu(desk),
    name: { title: 'name', configTitle: 'name', sort: true, filter: true },
    description: { title: 'description', configTitle: 'description', class: 'long-text', sort: true, filter: true },
    numPublications: {
      title: 'publications',
      configTitle: 'publication_number',
      type: 'number',
      sort: true,
      filter: true,
      filterType: { type: 'number' },
    },
  },
});

/** A category with sub-categories can be neither hidden nor removed. */
const categoryMenu = (desk: CategoryDesk) =>
  menuColumn<CategoryRow>(
    ({ id, slug, show, children }) => [
      {
        text: show ? 'global.common.hide' : 'global.common.show',
        icon: show ? 'fas fa-eye-slash' : 'fas fa-eye',
        disabled: children.length > 0,
        // Passes the opposite of the current state: a shown category has show = true, so the call
        // is setVisible(id, false). With even one child the entry is disabled, for hiding and
        // showing alike.
        run: () => desk.setVisible(id, !show),
      },
      { text: 'module.publications.show_category', icon: 'fas fa-arrow-right', link: ['/category', slug] },
      { text: 'global.common.edit', icon: 'fas fa-pen', run: () => desk.edit(id) },
      children.length
        ? { text: 'global.common.cant_remove_subcategory', icon: 'far fa-trash-can', disabled: true }
        : { text: 'global.common.remove', icon: 'far fa-trash-can', danger: true, run: () => desk.remove(id) },
    ],
    ({ show }) => [!show && { text: 'global.table.hidden_row', icon: 'fas fa-eye-slash' }],
  );
