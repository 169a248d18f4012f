// Part of the initial bundle, so this file must not import Material.
import { DOCUMENT } from '@angular/core';
import type { Injector } from '@angular/core';

/** Material's dialogs, menus and lists of options, and the photo viewer. Tool tips and snack bars do not count. */
const layers = '.cdk-overlay-pane :is([role$=dialog], [role=menu], [role=listbox])';
/** A layer that still fades away has been closed. */
const closing = ":is([class*='-exit'], .mdc-dialog--closing)";
const closedByEscape = `${layers}:not(${closing}, ${closing} *), .pswp--open`;

/** Returns whether a dialog, a menu or a list of options is open. */
export const hasTopLayer = (document: Document): boolean => !!document.querySelector(closedByEscape);

/** Dismisses whatever lies over the page, as Escape does on a keyboard. Returns whether there was anything. */
export function closeTopLayer(document: Document): boolean {
  // The browser closes its own popovers and dialogs for a real key only.
  const popover = document.querySelector<HTMLElement>('[popover]:not([popover=manual]):popover-open');
  const dialog = document.querySelector<HTMLDialogElement>('dialog[open]');
  if (popover) popover.hidePopover();
  else if (dialog) dialog.close();
  else if (hasTopLayer(document)) pressEscape(document.activeElement ?? document.body);
  else return false;
  return true;
}

/**
 * Closes the drawer and every dialog, which would hide a page that opens under them. They do not ask, so the caller must
 * have asked about unsent changes.
 */
export async function closeDrawerAndDialogs(injector: Injector): Promise<void> {
  const document = injector.get(DOCUMENT);
  document.querySelector<HTMLDialogElement>('dialog[open]')?.close();
  if (!document.querySelector('mat-dialog-container')) return;
  const { closeDialogs } = await import('./open-dialog');
  closeDialogs(injector);
}

/** Each widget applies its own rule: a dialog, for instance, asks before changes are lost. */
function pressEscape(target: Element): void {
  // eslint-disable-next-line @typescript-eslint/no-deprecated -- The overlays compare the key code.
  target.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true, cancelable: true }));
}
