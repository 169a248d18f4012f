import { DOCUMENT } from '@angular/core';
import type { Injector, Type } from '@angular/core';
import { OverlayContainer } from '@angular/cdk/overlay';
import { Platform } from '@angular/cdk/platform';
import { MatDialog, MatDialogState } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { nextTask } from '@core/next-task';

/** The widths are 360, 440, 600, 860 and 1140 pixels. */
export type DialogSize = `modal-${'xs' | 'sm' | 'md' | 'lg' | 'xl'}`;

export interface DialogOptions {
  /** The default is "modal-md". */
  size?: DialogSize;
  /** Set this for a long form or a table: on a phone the dialog then takes the whole screen. */
  fillsPhone?: boolean;
  /** The id of the text that a screen reader reads out when this dialog interrupts the user with a question. */
  question?: string;
  /** Hides the page and any other dialog behind this one. */
  coversPage?: boolean;
}

/**
 * The library hides the siblings of its container from screen readers just when the focus moves into a dialog. In Firefox
 * a reader whose place in the page then vanishes reads out nothing. Without siblings the page stays until `openDialog`
 * hides it.
 */
function keepPageForNow(container: HTMLElement): void {
  if (container.parentElement !== container.ownerDocument.body) return;
  const shell = container.ownerDocument.createElement('div');
  container.before(shell);
  shell.append(container);
}

/**
 * Opens a dialog and resolves with its result, or with undefined if it is dismissed. If the same component is already
 * open, as after a double click, nothing opens and the second caller gets undefined, so only the first one acts.
 */
export async function openDialog<Result = void>(
  injector: Injector,
  component: Type<unknown>,
  data?: unknown,
  { size = 'modal-md', fillsPhone, question, coversPage }: DialogOptions = {},
): Promise<Result | undefined> {
  const document = injector.get(DOCUMENT);
  // The entry of a menu will be gone when the dialog closes, so the menu first gives the focus back.
  if (document.activeElement?.closest('[role=menu]')) await nextTask();
  const opener = document.activeElement as HTMLElement | null;
  const dialogs = injector.get(MatDialog);
  const isOpen = dialogs.openDialogs.some(
    (open) => open.componentInstance instanceof component && open.getState() === MatDialogState.OPEN,
  );
  if (isOpen) return undefined;
  const page = document.querySelector<HTMLElement>('app-root');
  const hidesPageLater = injector.get(Platform).FIREFOX;
  if (hidesPageLater) keepPageForNow(injector.get(OverlayContainer).getContainerElement());
  const dialog = dialogs.open<unknown, unknown, Result>(component, {
    data: data ?? null,
    injector,
    ...(question && { role: 'alertdialog', ariaDescribedBy: question }),
    ...(coversPage && { backdropClass: 'covers-page' }),
    // The browser's back button closes the dialog too, but only after its question. See `UnsavedChangesGuard`.
    closeOnNavigation: false,
    panelClass: ['app-dialog', size, ...(fillsPhone ? ['fills-phone'] : [])],
    // The library would scroll the page to the opener.
    restoreFocus: false,
    // By default the focus moves after the animation, away from a field in which the user may already be typing.
    delayFocusTrap: false,
  });
  const coverPage = () => {
    if (page) page.inert = dialogs.openDialogs.some((open) => open.getState() === MatDialogState.OPEN);
  };
  dialog.afterOpened().subscribe(() => {
    // Unless the page is covered, Tab reaches it whenever the dialog has lost the focus, as when its content changes.
    if (hidesPageLater) setTimeout(coverPage, 1000);
    else coverPage();
    // A dialog without other controls opens with the focus on its close button, and nothing else would be read out.
    const { activeElement } = document;
    if (activeElement?.matches('.close')) activeElement.closest<HTMLElement>('mat-dialog-container')?.focus();
  });
  dialog.beforeClosed().subscribe(() => {
    coverPage();
    const container = document.getElementById(dialog.id);
    const hasFocus = container?.contains(document.activeElement);
    // While it fades out, nothing in it can be pressed again.
    container?.toggleAttribute('inert', true);
    if (hasFocus) opener?.focus({ preventScroll: true });
  });
  return firstValueFrom(dialog.afterClosed(), { defaultValue: undefined });
}

/** Closes every dialog as if it was cancelled. */
export function closeDialogs(injector: Injector): void {
  for (const dialog of injector.get(MatDialog).openDialogs) {
    if (dialog.getState() === MatDialogState.OPEN) dialog.close();
  }
}
