import type { TableButton, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { idColumn } from '../cells/columns';
import type { Translate } from '../list/export-texts';
import { exportOption, importOption, notifyOption, sendKeyAllOption } from '../list/user-buttons';
import { userTableLook } from '../list/user-table-settings';
import { advancedColumns } from './advanced-columns';
import type { AdvancedOptions } from './advanced-columns';
import type { AdvancedRow } from './advanced-row';

const defaultColumns = [
  ...['actions', 'image', 'firstName', 'surnames', 'username', 'dataPrivacy', 'birthdate', 'email', 'lastLogin'],
  ...['roles', 'tutor', 'state'],
];

const buttons: TableButton[] = [
  {
    type: 'custom-icon',
    icon: 'fas fa-list-ul',
    tooltip: 'module.user.go_to_simplified_table',
    broadcastKey: 'go_to_simplified',
  },
  { type: 'filter' },
  { type: 'configuration' },
  { type: 'primary', icon: 'fa fa-plus', text: 'module.user.add_user', broadcastKey: 'add_users' },
];

/** The route admits only administrators, so the other buttons test no role. */
export function advancedSettings(
  options: AdvancedOptions,
  { isSuperAdmin, mayNotify }: { isSuperAdmin: boolean; mayNotify: boolean },
  translate: Translate,
): TableConfigPrototype<AdvancedRow> {
  const exchange = [exportOption, importOption, ...(mayNotify ? [notifyOption] : [])];
  return {
    ...userTableLook(),
    title: 'users',
    columns: { ...(isSuperAdmin && { id: idColumn() }), ...advancedColumns(options, translate) },
    columnsVisible: isSuperAdmin ? ['id', ...defaultColumns] : defaultColumns,
    buttonsDesktop: [...buttons, { type: 'list', options: [...exchange, sendKeyAllOption] }],
    buttonsMobile: [...buttons, { type: 'list', options: exchange }],
  };
}
