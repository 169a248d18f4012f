/*
 * Describes the registrations table as data: its buttons, selection actions, row menu and columns.
 * The functions in it receive a row and decide by its active and hasRequests values, while the
 * work itself is done by the desk handed in. The row menu and the group actions share one rule for
 * removal, so both refuse the same rows.
 */
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import { selectionActions, visibilityRules } from '@shared/zaldek-table/selection-actions';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import type { RegistrationDesk, RegistrationListRow } from './registration-desk.service';

const isActive = ({ active }: RegistrationListRow) => active;
/**
 * Gives the key of the reason why a row can't be removed, or null if it can. The same key is used
 * for the error that the server may return.
 */
const removalRefusal = (row: RegistrationListRow) =>
  row.hasRequests ? 'module.registrations.inscription_remove_exists' : null;

/**
 * The menu is worked out for each row. A visible registration with requests offers hide, edits
 * only its information in the "info" view, and has removal disabled with the reason as a hint. A
 * hidden one without requests offers show, opens the "edit" view and can be removed. The second
 * function marks hidden rows; for visible ones its entry is false.
 */
const actionsColumn = (desk: RegistrationDesk) =>
  menuColumn<RegistrationListRow>(
    (row) => [
      { text: 'module.registrations.show_inscription', icon: 'fas fa-eye', run: () => desk.open(row) },
      { text: 'module.registrations.show_public_page', icon: 'fas fa-eye', link: ['/registrations/public', row.id] },
      row.active
        ? { text: 'global.common.hide', icon: 'fas fa-eye-slash', run: () => desk.setActive(row, false) }
        : { text: 'global.common.show', icon: 'fas fa-eye', run: () => desk.setActive(row, true) },
      row.hasRequests
        ? { text: 'module.registrations.edit_information', icon: 'fas fa-pen', run: () => desk.open(row, 'info') }
        : { text: 'module.registrations.edit_inscription', icon: 'fas fa-pen', run: () => desk.open(row, 'edit') },
      { text: 'module.registrations.duplicate_registration', icon: 'fas fa-copy', run: () => desk.duplicate(row) },
      {
        text: 'global.common.remove',
        icon: 'fas fa-trash',
        danger: true,
        disabled: !!removalRefusal(row),
        hint: removalRefusal(row) ?? undefined,
        // The desk does not look at hasRequests itself, so requests that came in after the rows
        // were loaded show up only as the server's error.
        run: () => desk.remove(row),
      },
    ],
    (row) => [!row.active && { text: 'global.common.hidden', icon: 'fas fa-eye-slash' }],
  );

/**
 * isSuperAdmin is passed on uncalled, so the condition is evaluated when the table asks for it and
 * not when the settings are built. The buttons carry a broadcastKey in place of a callback, so
 * renaming one means changing its listener too.
 */
export const tableSettings = (
  desk: RegistrationDesk,
  isSuperAdmin: () => boolean,
): TableConfigPrototype<RegistrationListRow> => ({
  title: 'forms',
  class: 'full-height-zaldek-table',
  noDataMessage: 'no_registrations_found',
  paginator: { size: 20, paginatorType: 'vertical' },
  rowClickEvent: true,
  buttonsDesktop: [
    { type: 'filter' },
    {
      type: 'primary',
      icon: 'fas fa-plus',
      text: 'module.registrations.new_inscription',
      broadcastKey: 'add_inscription',
    },
    {
      type: 'list',
      condition: isSuperAdmin,
      options: [
        {
          icon: 'fas fa-plus',
          text: 'module.registrations.example_inscription_create',
          broadcastKey: 'create_example',
        },
      ],
    },
  ],
  multipleSelect: {
    showMultipleSelect: true,
    selectAllMessage: 'users',
    sections: [{ actions: selectionActions({ ...visibilityRules(isActive), remove: removalRefusal }) }],
  },
  columns: {
    actions: actionsColumn(desk),
    title: { title: 'registration', type: 'text', sort: true, filter: true },
    season: { title: 'season', type: 'text', role: 'line', sort: true, filter: true },
    initialDate: dateColumn('start_date'),
    finalDate: dateColumn('end_date'),
    validated: { title: 'validated_registrations', type: 'number', sort: true },
    pending: {
      title: 'pending_registrations',
      type: 'number',
      role: 'line',
      sort: true,
    },
  },
});
