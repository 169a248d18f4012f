import type { WritableSignal } from '@angular/core';
import type { Id, PermissionCode } from '@core/records';

export const permissionCodes: readonly PermissionCode[] = ['PUB', 'COM', 'NTF'];

/** Returns the catalogue key of a permission's name. */
export const nameOf = (code: PermissionCode): string => `global.permissions.${code}`;

/** One permission, of a role or of a person. */
export interface PermissionCell {
  code: PermissionCode;
  isOn: WritableSignal<boolean>;
  /** True if the role may never have the permission, or if the user only inherits it from a role. */
  isFixed: boolean;
  /** Set for a user's own setting. The settings of roles are saved all together. */
  userId?: Id;
}
