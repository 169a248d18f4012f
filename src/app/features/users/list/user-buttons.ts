/*
 * Decides which buttons and bulk actions a viewer is offered above a user table, by the viewer's
 * rights and the list shown. Both functions write down the candidates in the order of display,
 * with a falsy value where a condition fails, and `offered` drops those. The keys of the buttons
 * are handled in `UserActions.press` and those of the bulk actions in `UserDesk.runOnSelected`, so
 * a key has to be changed on both sides.
 */
import type { Id, UserTableRow } from '@core/records';
import { unless } from '@shared/zaldek-table/selection-actions';
import type { MultipleSelectAction } from '@shared/zaldek-table/selection-actions';
import type { ListButton, TableButton } from '@shared/zaldek-table/table-settings';
import { isVerified } from '../cells/custom-render-user-list-verified.component';
import { blockingRules, keyRefusal, removalRule } from './bulk-rules';

export interface Viewer {
  isAdministrator: boolean;
  isCoordinator: boolean;
  mayNotify: boolean;
}

type MenuOption = ListButton['options'][number];

export const exportOption: MenuOption = {
  icon: 'fas fa-file-export',
  text: 'module.user.export_users',
  broadcastKey: 'export',
};
export const importOption: MenuOption = {
  icon: 'fas fa-file-import',
  text: 'module.user.import_users',
  broadcastKey: 'import',
};
export const notifyOption: MenuOption = {
  icon: 'fas fa-bell',
  text: 'module.user.notification',
  broadcastKey: 'notify',
};
export const sendKeyAllOption: MenuOption = {
  icon: 'fab fa-telegram-plane',
  text: 'module.user.send_key_all',
  broadcastKey: 'send_key_all',
};

/** The lists that people can be added to. `group` is the URL fragment of the page that adds them. */
const additions: Record<string, { group: string; add: string; link?: string; byCoordinators?: boolean }> = {
  full: { group: 'users', add: 'module.user.add_user' },
  coaches: { group: 'coaches', add: 'module.user.add_coach', link: 'module.user.link_coach', byCoordinators: true },
  players: { group: 'players', add: 'module.user.add_player', link: 'module.user.link_player', byCoordinators: true },
  members: { group: 'members', add: 'module.user.add_member', link: 'module.user.link_member' },
  coordinators: { group: 'coordinators', add: 'module.user.add_coordinator', link: 'module.user.link_coordinator' },
};

/**
 * The type admits "" because a condition on a text, such as `addition.link && …`, may yield it.
 * The cast is needed because `filter(Boolean)` does not narrow the element type.
 */
const offered = <Item>(...items: (Item | false | undefined | '')[]) => items.filter(Boolean) as Item[];

/** A phone offers the same actions to the same people as a desktop. */
export function buttonsFor(tableType: string, { isAdministrator, isCoordinator, mayNotify }: Viewer) {
  // Undefined for a list without an entry, such as `tutors`, although the type of `additions` does
  // not say so. Hence the test in `mayAdd`.
  const addition = additions[tableType];
  // Administrators add people to every list in `additions`, coordinators only to coaches and
  // players.
  const mayAdd = !!addition && (isAdministrator || (isCoordinator && !!addition.byCoordinators));
  const add: TableButton | false = mayAdd && {
    type: 'primary',
    icon: 'fa fa-plus',
    text: addition.add,
    broadcastKey: `add_${addition.group}`,
  };
  // `mayAdd` has to come before `addition.link`, since it is false when there is no `addition`.
  const options = offered<MenuOption>(
    isAdministrator && exportOption,
    isAdministrator && tableType === 'full' && importOption,
    mayAdd && addition.link && { icon: 'fa fa-user', text: addition.link, broadcastKey: `link_${addition.group}` },
    mayNotify && notifyOption,
    isAdministrator && sendKeyAllOption,
  );
  // Shared by both layouts: a desktop shows it as an icon of its own, a phone as the last entry of
  // the menu.
  const advanced = { icon: 'fas fa-users-cog', broadcastKey: 'go_to_advanced' };
  const text = 'module.user.go_to_advanced_table';
  // An empty menu is left out. Somebody who may neither add, notify nor administer sees only the
  // filter.
  const menu = (entries: MenuOption[]): TableButton | false => entries.length > 0 && { type: 'list', options: entries };
  return {
    buttonsDesktop: offered<TableButton>(
      isAdministrator && { type: 'custom-icon', tooltip: text, ...advanced },
      { type: 'filter' },
      add,
      menu(options),
    ),
    buttonsMobile: offered<TableButton>(
      { type: 'filter' },
      add,
      menu(isAdministrator ? [...options, { text, ...advanced }] : options),
    ),
  };
}

/**
 * As in the row menu, only administrators block and unblock. Coaches give no role, because a roster would not let them take
 * it back.
 */
export function bulkActionsFor(
  { isAdministrator, isCoordinator }: Viewer,
  myId: Id,
): MultipleSelectAction<UserTableRow>[] {
  // A rule returns null for a row that the action may take, and otherwise the catalogue key of the
  // reason why it is left out.
  const { block, unblock } = blockingRules(myId);
  const isUnverified = (row: UserTableRow) => !isVerified(row);
  // The spelling of `assing_roles` matters, because `runOnSelected` compares it literally. Changed
  // only here, the action would open the category dialog instead.
  return offered<MultipleSelectAction<UserTableRow>>(
    { text: 'module.user.send_key', broadcastKey: 'send_key', refusalOf: keyRefusal },
    isAdministrator && { text: 'module.user.block_users', broadcastKey: 'block_users', refusalOf: block },
    isAdministrator && { text: 'module.user.unblock_users', broadcastKey: 'unblock_users', refusalOf: unblock },
    (isAdministrator || isCoordinator) && { text: 'module.user.assign_rol', broadcastKey: 'assing_roles' },
    { text: 'module.user.add_tag', broadcastKey: 'assing_category' },
    isAdministrator && { text: 'module.user.verify', broadcastKey: 'verify', refusalOf: unless(isVerified) },
    isAdministrator && { text: 'module.user.unverify', broadcastKey: 'unverify', refusalOf: unless(isUnverified) },
    {
      text: 'module.user.remove_users',
      broadcastKey: 'delete_users',
      refusalOf: removalRule(isAdministrator, myId),
    },
  );
}
