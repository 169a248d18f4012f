import { signal } from '@angular/core';
import type { Day, Id, PermissionCode, UserPermissionsEntry } from '@core/records';
import type { ItemImage } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import type { PermissionCell } from './permission-cell';
import type { PermissionSettings } from './placed-permissions';

/** A user with settings of their own, and their effective permissions. */
export interface UserPermissionRow extends Record<PermissionCode, PermissionCell> {
  id: Id;
  username: string;
  name: string;
  birthdate: Day;
  image: ItemImage;
}

/** Returns one row per user, even if the API lists a user twice. */
export const userRows = (entries: readonly UserPermissionsEntry[]): UserPermissionRow[] => [
  ...new Map(entries.map((entry) => [entry.user.id, userRow(entry)])).values(),
];

function userRow({ user, rolePermission, userPermission }: UserPermissionsEntry): UserPermissionRow {
  const { id, username, birthdate } = user;
  const cell = (code: PermissionCode): PermissionCell => {
    const own = userPermission?.[code] ?? null;
    return { code, userId: id, isFixed: own === null, isOn: signal(own ?? !!rolePermission?.[code]) };
  };
  return {
    ...{ id, username, birthdate },
    name: [user.first_name, user.last_name].filter(Boolean).join(' '),
    image: { item: 'userClub', id },
    PUB: cell('PUB'),
    COM: cell('COM'),
    NTF: cell('NTF'),
  };
}

/** Returns the user's own settings with their current values. */
export function settingsOf(row: UserPermissionRow): PermissionSettings {
  const allow = (code: PermissionCode) => (row[code].isFixed ? null : row[code].isOn());
  return { PUB: allow('PUB'), COM: allow('COM'), NTF: allow('NTF') };
}
