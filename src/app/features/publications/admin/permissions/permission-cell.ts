import type { WritableSignal } from '@angular/core';
import type { Id, PermissionCode } from '@core/records';

export const permissionCodes: readonly PermissionCode[] = ['PUB', 'COM', 'NTF'];

/** The key of a permission's name. */
export const nameOf = (code: PermissionCode): string => `global.permissions.${code}`;

/** One permission, of a role or of a person. */
export interface PermissionCell {
  code: PermissionCode;
  isOn: WritableSignal<boolean>;
  /** Cannot be changed: the role may never have it, or the person only has it from their role. */
  isFixed: boolean;
  /** Whose setting it is; of a role, all of them are saved together. */
  userId?: Id;
}
