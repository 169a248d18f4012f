import { computed, signal } from '@angular/core';
import type { PermissionCode } from '@core/records';
import { permissionCodes } from './permission-cell';

export interface PlacedPermission {
  code: PermissionCode;
  allow: boolean;
}

/** Null for a permission that is in neither column, and so follows the user's roles. */
export type PermissionSettings = Record<PermissionCode, boolean | null>;

export const placed = (settings: Partial<PermissionSettings>): PlacedPermission[] =>
  permissionCodes.flatMap((code) => {
    const allow = settings[code];
    return typeof allow === 'boolean' ? [{ code, allow }] : [];
  });

/** Permissions sorted into two columns, allowed and blocked, in the order in which they were added. */
export class PlacedPermissions {
  private readonly placed = signal<readonly PlacedPermission[]>([]);
  /** The selected permissions, which are all in the same column. */
  readonly selected = signal<readonly PlacedPermission[]>([]);

  readonly allowed = computed(() => this.placed().filter(({ allow }) => allow));
  readonly blocked = computed(() => this.placed().filter(({ allow }) => !allow));
  readonly available = computed(() => permissionCodes.filter((code) => !this.has(code)));

  constructor(placed: readonly PlacedPermission[] = []) {
    this.reset(placed);
  }

  reset(placed: readonly PlacedPermission[]): void {
    this.placed.set(placed);
    this.selected.set([]);
  }

  settings(): PermissionSettings {
    const allowOf = (code: PermissionCode) => this.placed().find((permission) => permission.code === code)?.allow;
    return { PUB: allowOf('PUB') ?? null, COM: allowOf('COM') ?? null, NTF: allowOf('NTF') ?? null };
  }

  has(code: PermissionCode): boolean {
    return this.placed().some((permission) => permission.code === code);
  }

  place(code: PermissionCode, allow: boolean): void {
    this.placed.update((placed) => [...placed, { code, allow }]);
  }

  takeOut(permission: PlacedPermission): void {
    this.placed.update((placed) => placed.filter((other) => other !== permission));
    this.selected.set([]);
  }

  /** Toggles the selection of a permission. It is ignored if the current selection is in the other column. */
  select(permission: PlacedPermission): void {
    const selected = this.selected();
    if (selected.includes(permission)) this.selected.set(selected.filter((other) => other !== permission));
    else if (selected.every(({ allow }) => allow === permission.allow)) this.selected.set([...selected, permission]);
  }

  /** Moves what is selected into the other column. */
  invert(): void {
    const selected = this.selected();
    this.placed.update((placed) => [
      ...placed.filter((permission) => !selected.includes(permission)),
      ...selected.map(({ code, allow }) => ({ code, allow: !allow })),
    ]);
    this.selected.set([]);
  }
}
