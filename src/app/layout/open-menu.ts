import { controlsIn } from './focus-heir';

/**
 * Closes an open menu when Tab moves the focus on, because it would hide what gets it. The arrow keys move within the
 * menu.
 */
export function watchOpenMenu(document: Document): void {
  // A page that has just opened takes the focus by itself, and leaves a menu that was opened meanwhile.
  let isTabbing = false;
  document.addEventListener('keydown', ({ key }) => (isTabbing = key === 'Tab'), true);
  document.addEventListener('keyup', () => (isTabbing = false), true);
  document.addEventListener('focusin', ({ target }) => isTabbing && closeLeftMenu(target as HTMLElement));
  document.addEventListener('keydown', moveInMenu);
}

const openMenu = (document: Document) =>
  document.querySelector<HTMLElement>('[popover]:not([popover=manual]):popover-open');

/** Moves the focus by arrow keys, which would else scroll the page below an open menu. */
function moveInMenu(event: KeyboardEvent): void {
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  const focused = event.target as HTMLElement;
  const menu = openMenu(focused.ownerDocument);
  if (!step || !menu) return;
  const entries = controlsIn(menu);
  const place = entries.indexOf(focused);
  if (place < 0 && focused.getAttribute('popovertarget') !== menu.id) return;
  event.preventDefault();
  entries.at(place < 0 && step < 0 ? -1 : (place + step) % entries.length)?.focus();
}

/** Closes the open menu, unless its own button does so. Safari focuses what lies around an entry that is pressed. */
function closeLeftMenu(entered: HTMLElement): void {
  const menu = openMenu(entered.ownerDocument);
  if (!menu || menu.contains(entered) || entered.contains(menu)) return;
  if (entered.getAttribute('popovertarget') !== menu.id) menu.hidePopover();
}
