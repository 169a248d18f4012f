import { signal } from '@angular/core';
import type { PermissionCode, RolePermissions } from '@core/records';
import { permissionCodes } from './permission-cell';
import type { PermissionCell } from './permission-cell';

type Role = keyof RolePermissions['PUB'];

/** The state of one permission for each role. */
export type RoleRow = Record<Role, PermissionCell> & { code: PermissionCode };

/** The catalogue keys of the roles' headers, in column order. */
export const roleTitles: Record<Role, string> = {
  ACC: 'accountant',
  EDI: 'editor',
  COA: 'coach',
  COO: 'coordinator',
  TUT: 'tutor',
  PLA: 'player',
  MEM: 'member',
  FAN: 'fan',
};
const roles = Object.keys(roleTitles) as Role[];

/** Only the club's staff may send notifications. */
const neverNotify: readonly Role[] = ['FAN', 'PLA', 'TUT', 'MEM'];

const eachRole = <T>(valueOf: (role: Role) => T) =>
  Object.fromEntries(roles.map((role) => [role, valueOf(role)])) as Record<Role, T>;

export const gridOf = (permissions: RolePermissions): RoleRow[] =>
  permissionCodes.map((code) => ({
    code,
    ...eachRole((role) => {
      const isFixed = code === 'NTF' && neverNotify.includes(role);
      return { code, isFixed, isOn: signal(!isFixed && !!permissions[code]?.[role]) };
    }),
  }));

/** Each switch has a name of its own, so that two people may change different ones. */
const switchName = (code: PermissionCode, role: Role) => `${code} ${role}`;

export const switchesOf = (grid: readonly RoleRow[]): Record<string, boolean> =>
  Object.fromEntries(grid.flatMap((row) => roles.map((role) => [switchName(row.code, role), row[role].isOn()])));

export const permissionsOf = (switches: Record<string, boolean>): RolePermissions =>
  Object.fromEntries(
    permissionCodes.map((code) => [code, eachRole((role) => switches[switchName(code, role)])]),
  ) as RolePermissions;
