import type { Provider } from '@angular/core';
import { MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { EMPTY } from 'rxjs';
import type { Observable } from 'rxjs';

/** Lets a test create a dialog's component without a dialog around it. */
export function provideOpenDialog(close: (result?: unknown) => void): Provider {
  const useValue: Partial<MatDialogRef<unknown>> = {
    id: 'dialog',
    close,
    getState: () => MatDialogState.OPEN,
    backdropClick: () => EMPTY,
    keydownEvents: () => EMPTY,
    beforeClosed: () => EMPTY,
  };
  return { provide: MatDialogRef, useValue };
}

/** What `MatDialog.open` returns in a test that opens no real dialog. */
export const dialogThatClosesWith = (result: Observable<unknown>) =>
  ({
    afterOpened: () => EMPTY,
    beforeClosed: () => EMPTY,
    afterClosed: () => result,
  }) as unknown as MatDialogRef<never>;
