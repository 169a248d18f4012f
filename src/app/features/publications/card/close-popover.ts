/** Closes the menu that contains an entry. */
export function closePopover(entry: Element): void {
  entry.closest<HTMLElement>('[popover]')?.hidePopover();
}
