import { computed, signal } from '@angular/core';
import type { PermissionCode } from '@core/records';
import { permissionCodes } from './permission-cell';

export interface PlacedPermission {
  code: PermissionCode;
  allow: boolean;
}

/** Permissions laid into two columns, allowed and blocked, in the order in which they got there. */
export class PlacedPermissions {
  private readonly placed = signal<readonly PlacedPermission[]>([]);
  /** All of one column. */
  readonly selected = signal<readonly PlacedPermission[]>([]);

  readonly allowed = computed(() => this.placed().filter(({ allow }) => allow));
  readonly blocked = computed(() => this.placed().filter(({ allow }) => !allow));
  readonly available = computed(() => permissionCodes.filter((code) => !this.has(code)));

  constructor(placed: readonly PlacedPermission[] = []) {
    this.placed.set(placed);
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

  /** Selects a permission or lets it go. One of the other column is left alone. */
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
