import type { Injector, Type } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import type { MatDialogConfig, MatDialogRef } from '@angular/material/dialog';

export type DialogSize = 'modal-xs' | 'modal-sm' | 'modal-md' | 'modal-lg';

const widths: Record<DialogSize, number> = { 'modal-xs': 360, 'modal-sm': 440, 'modal-md': 600, 'modal-lg': 860 };

/** Opens a dialog in one of the house's widths; on a phone each fills the screen's width but a margin. */
export function openDialog<Data, Result>(
  injector: Injector,
  screen: Type<unknown>,
  data: Data,
  size: DialogSize = 'modal-md',
  more: MatDialogConfig<Data> = {},
): MatDialogRef<unknown, Result> {
  return injector.get(MatDialog).open<unknown, Data, Result>(screen, {
    data,
    panelClass: size,
    width: '100%',
    maxWidth: `min(${widths[size]}px, calc(100vw - 32px))`,
    maxHeight: 'calc(100dvh - 32px)',
    ...more,
  });
}
