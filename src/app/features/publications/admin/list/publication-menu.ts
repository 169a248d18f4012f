/*
 * Builds the actions column from two functions of a row: one gives the menu entries, the other the
 * marks. Entries act through the desk that is passed in, so the menu keeps no state. A condition
 * that fails leaves a falsy value in the array instead of an entry.
 */
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type { PublicationDesk } from './publication-desk.service';
import type { PublicationRow } from './publication-row';

/** The menu of a listed publication, and marks for those that visitors do not see. */
export const publicationMenu = (desk: PublicationDesk) =>
  menuColumn<PublicationRow>(
    (row) => [
      row.informed && {
        text: 'module.publications.reject_and_keep',
        icon: 'far fa-flag',
        run: () => desk.rejectReport(row),
      },
      { text: 'module.publications.see_publication', icon: 'fas fa-arrow-up-right-from-square', href: desk.urlOf(row) },
      { text: 'module.publications.edit_publication', icon: 'fas fa-pen', run: () => desk.edit(row, row.languageId) },
      {
        text: row.active ? 'module.publications.hide_publication' : 'module.publications.show_publication',
        icon: row.active ? 'fas fa-eye-slash' : 'fas fa-eye',
        // Passes the opposite of the row's present state: an active row calls setActive(row,
        // false), which asks the "hide-publication" question. The text and icon above depend on
        // the same flag and must stay in step with it.
        run: () => desk.setActive(row, !row.active),
      },
      {
        text: 'module.publications.remove_publication',
        icon: 'far fa-trash-can',
        danger: true,
        run: () => desk.remove(row),
      },
    ],
    (row) => [
      row.isPrivate && { text: 'module.publications.private_publication', icon: 'fas fa-lock' },
      !row.active && { text: 'module.publications.hidden_publication', icon: 'fas fa-eye-slash' },
    ],
  );
