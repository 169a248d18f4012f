/*
 * Checks the helpers of the user list without rendering it. The buttons are compared by broadcast
 * key for a list name and a kind of viewer, and the export texts are built from hand-made roles
 * and a row.
 */
import type { UserTableRow } from '@core/records';
import type { TableButton } from '@shared/zaldek-table/table-settings';
import { rolesText, stateColumnsOf, statusText } from './export-texts';
import { buttonsFor } from './user-buttons';

/**
 * A button of type 'list' counts through its options, and one without a broadcastKey drops out.
 * Sorting hides differences in order, but a key offered twice stays twice and fails the
 * comparison.
 */
const keysOf = (buttons: TableButton[]) =>
  buttons
    .flatMap((button) => (button.type === 'list' ? button.options : [button]) as { broadcastKey?: string }[])
    .flatMap(({ broadcastKey }) => broadcastKey ?? [])
    .sort();

it.each([
  ['full', 'administrator', ['add_users', 'export', 'go_to_advanced', 'import', 'notify', 'send_key_all']],
  ['members', 'administrator', ['add_members', 'export', 'go_to_advanced', 'link_members', 'notify', 'send_key_all']],
  ['players', 'coordinator', ['add_players', 'link_players']],
  ['coordinators', 'coordinator', []],
  ['players', 'coach', []],
])('the list "%s" offers its %s the same actions on a desktop and a phone', (list, who, keys) => {
  const viewer = {
    isAdministrator: who === 'administrator',
    isCoordinator: who === 'coordinator',
    mayNotify: who === 'administrator',
  };
  const { buttonsDesktop, buttonsMobile } = buttonsFor(list, viewer);
  expect(keysOf(buttonsDesktop)).toEqual(keys);
  expect(keysOf(buttonsMobile)).toEqual(keys);
});

it('exports roles without the technical ones, and the state of the prefixed columns', () => {
  // Takes the translator's place, so 'a.b.active' gives 'active' and no catalogue is needed.
  const lastPart = (key: string) => key.split('.').at(-1)!;
  const roles = ['SDM', 'PLA', 'TFN', 'FAN'].map((role_code) => ({ role_code }));
  expect(rolesText(roles, lastPart)).toBe('PLA/FAN');
  const row = { lockedStatus: 3, state_registrationStatus: 3, state_lockedStatus: 2, state_dataProtection: false };
  expect(statusText(stateColumnsOf(row as UserTableRow), lastPart)).toBe('active');
});
